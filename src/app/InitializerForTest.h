#pragma once

#include <vector>

#include "engine/loop/Routine.h"
#include "engine/scene/Component.h"

class AttributeContainer;
class Camera;
class Canvas;

// Starts the developers' battle: up to five heroes that stand in the scene fight at once, without
// title, login and record.
class InitializerForTest : public Component {
    COMPONENT(InitializerForTest, Component, mainCanvas, mainCamera, fps, developerUserId,
              preObjectsForInit, objectsForInit)
    REQUIRED(mainCanvas, mainCamera, fps)

    static inline Ref<InitializerForTest> Instance;

    Ref<Canvas> mainCanvas;
    Ref<Camera> mainCamera;
    Ref<SceneObject> fps;  // the frame counter, shown to the developer's account only
    std::string developerUserId;
    std::vector<Ref<SceneObject>> preObjectsForInit, objectsForInit;
    bool loadResult = false;
    bool reserveInit = false;                       // there is a record of an earlier login
    std::vector<Ref<AttributeContainer>> attrList;  // the party

    // Each is awake for a moment, so that its parts find each other.
    static void WakeOnce(const std::vector<Ref<SceneObject>>& objects);
    void PreObjectsForInit() { WakeOnce(preObjectsForInit); }
    void ObjectsForInitAfterStart() { WakeOnce(objectsForInit); }

    void OnCreated() override;
    void OnFirstRun() override;
    void OnDestroyed() override;

private:
    Routine AwaitTables();
    void __Start();
    void CollectParty();
};
