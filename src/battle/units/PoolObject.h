#pragma once

#include <algorithm>
#include <map>
#include <string>
#include <vector>

#include "engine/loop/Clock.h"
#include "engine/scene/SceneObject.h"

// What every pooled copy knows of itself.
class PooledComponent : public Component {
    COMPONENT(PooledComponent, Component, despawnTime, dontDespawn)

    float despawnTime = 0;     // seconds until it returns by itself; 0: never
    bool dontDespawn = false;  // its end only hides it
    int poolObjectIdx = 0;
    float remainDespawnTime = 0;
    bool isVisible = false;
    int uses = 0;  // how often it was handed out; tells one use from the next

    virtual void SetVisible(bool show) {}
    virtual void End() {}  // back to the pool, now
};

// Copies that come and go often: visual effects, projectiles, floating numbers. Each class of them
// has its own pools, one for each template; copies are used again, never destroyed.
//
//     class Effect : public PoolObject<Effect> { COMPONENT(Effect, PooledComponent, ...)
//     Effect& effect = Effect::Spawn(pref, position, rotation);
template <class T>
class PoolObject : public PooledComponent {
public:
    // Run-time place of new and returned copies; a new object of that name without `parent`.
    static void StaticInit(const std::string& poolName, SceneObject* parent = nullptr);
    static T& Spawn(T& pref, Vec3 position = {}, Quat rotation = {}, SceneObject* parent = nullptr);
    // Free copies in advance; none when there are `maxCount` already (0: no limit).
    static void Preload(T& pref, int count, int maxCount = 0);
    static void Despawn(T& pref, T& copy);
    static void DespawnImmediate(T& pref, T& copy);
    static void DisableAll();

    void End() override;
    void OnFrame() override;
    void OnDestroyed() override { keyTemplate = nullptr; }

    Ref<T> keyTemplate;

    struct PoolObjects {
        std::vector<Ref<T>> poolObjects;  // every copy ever made, each at its own place
        std::vector<int> reusableIdx;     // places of the free ones, the last returned last
    };
    static inline Ref<SceneObject> poolParent;
    static inline std::map<int32_t, PoolObjects> allObjects;  // by the template's number
    static inline std::vector<Ref<T>> spawnedObjects;

private:
    static T& MakeCopy(PoolObjects& pool, T& pref, Vec3 position, Quat rotation,
                       SceneObject* parent);
};

template <class T>
void PoolObject<T>::StaticInit(const std::string& poolName, SceneObject* parent) {
    poolParent = parent ? parent : &SceneObject::Create(poolName);
    allObjects.clear();
    spawnedObjects.clear();
}

template <class T>
T& PoolObject<T>::MakeCopy(PoolObjects& pool, T& pref, Vec3 position, Quat rotation,
                           SceneObject* parent) {
    SceneObject& copy =
        Instantiate(*pref.object, position, rotation, parent ? parent : poolParent.Get());
    T& made = *copy.template GetComponent<T>();
    made.keyTemplate = &pref;
    made.poolObjectIdx = int(pool.poolObjects.size());
    pool.poolObjects.push_back(&made);
    return made;
}

template <class T>
T& PoolObject<T>::Spawn(T& pref, Vec3 position, Quat rotation, SceneObject* parent) {
    PoolObjects& pool = allObjects[pref.InstanceId()];
    while (!pool.reusableIdx.empty()) {
        Ref<T> copy = pool.poolObjects[pool.reusableIdx.back()];
        pool.reusableIdx.pop_back();
        if (!copy)
            continue;
        if (parent)
            copy->object->SetParent(parent);
        copy->object->SetPosition(position);
        copy->object->SetRotation(rotation);
        copy->remainDespawnTime = copy->despawnTime;
        ++copy->uses;
        spawnedObjects.push_back(copy);
        copy->object->SetActive(true);
        copy->SetVisible(true);
        return *copy;
    }
    T& made = MakeCopy(pool, pref, position, rotation, parent);
    made.remainDespawnTime = made.despawnTime;
    made.SetVisible(true);
    spawnedObjects.push_back(&made);
    return made;
}

template <class T>
void PoolObject<T>::Preload(T& pref, int count, int maxCount) {
    PoolObjects& pool = allObjects[pref.InstanceId()];
    if (maxCount >= 1 && int(pool.poolObjects.size()) >= maxCount)
        return;
    for (int i = 0; i < count; ++i) {
        T& made = MakeCopy(pool, pref, {}, {}, nullptr);
        made.remainDespawnTime = 0;
        made.object->SetActive(false);
        pool.reusableIdx.push_back(made.poolObjectIdx);
    }
}

template <class T>
void PoolObject<T>::Despawn(T& pref, T& copy) {
    if (copy.despawnTime == 0)
        DespawnImmediate(pref, copy);
    else
        copy.remainDespawnTime = copy.despawnTime;
}

template <class T>
void PoolObject<T>::DespawnImmediate(T& pref, T& copy) {
    auto spawned = std::find(spawnedObjects.begin(), spawnedObjects.end(), &copy);
    // Whoever is not out is free already, and must not be handed to two users.
    if (spawned == spawnedObjects.end())
        return;
    spawnedObjects.erase(spawned);
    copy.remainDespawnTime = 0;
    if (copy.object->Parent() && copy.object->Parent() != poolParent.Get())
        copy.object->SetParent(poolParent);
    copy.object->SetActive(false);
    allObjects[pref.InstanceId()].reusableIdx.push_back(copy.poolObjectIdx);
}

template <class T>
void PoolObject<T>::DisableAll() {
    for (size_t i = 0; i < spawnedObjects.size();) {
        Ref<T> copy = spawnedObjects[i];
        if (!copy) {
            spawnedObjects.erase(spawnedObjects.begin() + i);
            continue;
        }
        copy->End();
        // An ended copy has left the list; one that is only hidden stays in it.
        if (i < spawnedObjects.size() && spawnedObjects[i].Get() == copy.Get())
            ++i;
    }
}

template <class T>
void PoolObject<T>::End() {
    if (keyTemplate)
        DespawnImmediate(*keyTemplate, static_cast<T&>(*this));
}

template <class T>
void PoolObject<T>::OnFrame() {
    if (remainDespawnTime <= 0)
        return;
    remainDespawnTime -= Clock::GameDelta();
    if (remainDespawnTime <= 0) {
        remainDespawnTime = 0;
        if (keyTemplate)
            DespawnImmediate(*keyTemplate, static_cast<T&>(*this));
    }
}
