#pragma once

#include <vector>

#include "engine/loop/Routine.h"
#include "engine/scene/Component.h"

class AttributeContainer;

// Starts the developers' battle: up to five heroes that stand in the scene fight at once, without
// title, login and record.
class InitializerForTest : public Component {
    COMPONENT(InitializerForTest, Component, fps, preObjectsForInit, objectsForInit)

    static inline Ref<InitializerForTest> Instance;

    Ref<SceneObject> fps;  // the frame counter
    std::vector<Ref<SceneObject>> preObjectsForInit, objectsForInit;
    bool loadResult = false;
    bool reserveInit = false;                       // there is a record of an earlier login
    std::vector<Ref<AttributeContainer>> attrList;  // the party

    // Each is awake for a moment, so that its parts find each other.
    static void WakeOnce(const std::vector<Ref<SceneObject>>& objects);

    void OnCreated() override;
    void OnFirstRun() override;
    void OnDestroyed() override { Instance = nullptr; }

private:
    Routine Start();
    void CollectParty();
};
