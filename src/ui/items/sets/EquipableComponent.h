#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

class EquipmentCsvData;

// The faces of the player's heroes who can wear a piece.
class EquipableComponent : public Component {
    COMPONENT(EquipableComponent, Component, baseEquipableCharacter)
    REQUIRED(baseEquipableCharacter)

    // The first of the entries under its parent; an entry's second child shows the face.
    Ref<SceneObject> baseEquipableCharacter;

    void SetEquipmentData(const EquipmentCsvData& equipmentCsvData);
    void SetNull() { object->SetActive(false); }
};
