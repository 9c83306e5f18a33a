#pragma once

#include "engine/ui/Label.h"

class EquipmentCsvData;
class Item;
class LibraryEquipmentFrame;

// The large picture of the library's chosen item, and what its row says of it: the stats of a new
// piece, or what a material is good for.
class LibraryItemPage : public Component {
    COMPONENT(LibraryItemPage, Component, frame, content, item, textStats, textValues)
    REQUIRED(frame, content, item, textStats, textValues)

    Ref<LibraryEquipmentFrame> frame;
    Ref<SceneObject> content;  // hidden while nothing is chosen
    Ref<Item> item;
    Ref<Label> textStats, textValues;  // line beside line

    void OnCreated() override;

private:
    void Show(const EquipmentCsvData& row);
};
