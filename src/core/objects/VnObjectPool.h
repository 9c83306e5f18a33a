#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/math/Quat.h"
#include "engine/scene/SceneObject.h"

class VnPooledObject;

// Copies of a template that are kept and used again: effects, bubbles, pets, the stage's enemies.
// Giving a copy back is nothing but deactivating it; the one freed last is taken first.
//
//     VnObjectPool* pool = VnObjectPool::CreateObjectPool(enemy, enemy->name + " Pool", 30, true,
//                                                         true, true);
//     SceneObject* copy;
//     if (pool->TryGetNextObject(position, rotation, copy)) ...
class VnObjectPool : public Component {
    COMPONENT(VnObjectPool, Component, Template, PoolName, PoolSize, AutoResize, InstantiateOnAwake,
              Shared, WorldPositionStays)

    // A shared pool is found by its name again; then the other arguments don't matter.
    static VnObjectPool* CreateObjectPool(SceneObject* poolTemplate,
                                          const std::string& name = "Default Object Pool",
                                          int size = 10, bool autoResize = true,
                                          bool instantiateImmediate = true, bool shared = false,
                                          bool worldPositionStays = true);

    void SetProperties(SceneObject* objectTemplate, int size, const std::string& name,
                       bool autoResize, bool worldPositionStays, bool active = true);
    void InstantiatePool();  // empties and refills it

    // False, and no object, when none is free and the pool may not grow.
    bool TryGetNextObject(Vec3 pos, Quat rot, SceneObject*& obj, SceneObject* parent = nullptr,
                          std::optional<bool> _worldPositionStays = {}, bool active = true);
    bool TryGetNextObject(SceneObject*& obj, SceneObject* parent = nullptr,
                          std::optional<bool> _worldPositionStays = {}, bool active = true);
    void TryGetNextObject(Vec3 pos, Quat rot, std::optional<bool> _worldPositionStays = {},
                          bool active = true);

    void ReturnObject(SceneObject* obj);
    void ReturnObjectAll();
    void ClearPool();
    void DeletePool(bool deleteActiveObjects);

    int ActiveObjectCount() const { return int(ObjectList.size() - AvailableObjects.size()); }
    int AvailableObjectCount() const { return int(AvailableObjects.size()); }
    const std::vector<Ref<SceneObject>>& Objects() const { return ObjectList; }

    Ref<SceneObject> Template;
    std::string PoolName;
    int PoolSize = 10;
    bool AutoResize = false;  // makes a new copy when none is free
    bool InstantiateOnAwake = false;
    bool Shared = false;
    bool WorldPositionStays = true;  // when a copy changes its parent

    void OnCreated() override;

private:
    friend class VnPooledObject;
    struct Place {
        Vec3 position;
        Quat rotation;
    };

    SceneObject* NewActiveObject(bool stays, const Place* place = nullptr);
    SceneObject* Take(const Place* place, SceneObject* parent, bool stays, bool active);
    void DestroyCopies(bool activeOnesToo);
    void AddToAvailableObjects(SceneObject* obj) { AvailableObjects.push_back(obj); }
    void RemoveFromAvailableObjects(SceneObject* obj);

    std::vector<Ref<SceneObject>> ObjectList;        // every copy since the last filling
    std::vector<Ref<SceneObject>> AvailableObjects;  // the free ones, the last is taken first
    bool deleted = false;                            // nothing to take until it is filled again
};

// Puts its object back among the free ones of its pool whenever it is deactivated.
class VnPooledObject : public Component {
    COMPONENT(VnPooledObject, Component)

    virtual void Disable() { object->SetActive(false); }

    Ref<VnObjectPool> ParentPool;

    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class VnObjectPool;
    bool isFree = false;
    bool isLeaving = false;  // its pool destroys it
};
