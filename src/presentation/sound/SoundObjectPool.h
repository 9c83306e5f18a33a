#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

class SoundObjectPool;
class SoundObjectPoolUI;

// Marks what a pool has made.
class SoundPooledObject : public Component {
    COMPONENT(SoundPooledObject, Component)
    Ref<SoundObjectPool> pool;
};
class SoundPooledObjectUI : public Component {
    COMPONENT(SoundPooledObjectUI, Component)
    Ref<SoundObjectPoolUI> pool;
};

// Sound objects that wait for their next clip; the one returned last is taken first.
class SoundObjectPool : public Component {
    COMPONENT(SoundObjectPool, Component, prefab, initialSize)
    REQUIRED(prefab)

    Ref<SceneObject> prefab;
    int initialSize = 0;
    std::vector<Ref<SceneObject>> instances;  // the free ones

    void Initialize();
    SceneObject& GetObject();
    void ReturnObject(SceneObject* returned);
    void Reset();  // every active one comes back
    const std::vector<Ref<SceneObject>>& GetObjects() const { return instances; }
    virtual SceneObject& CreateInstance();

protected:
    SceneObject& CreateFor(bool forUI);
};

// The same for the sounds of the interface.
class SoundObjectPoolUI : public SoundObjectPool {
    COMPONENT(SoundObjectPoolUI, SoundObjectPool)
    SceneObject& CreateInstance() override;
};
