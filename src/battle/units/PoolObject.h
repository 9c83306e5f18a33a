#pragma once

#include <map>
#include <vector>

#include "engine/scene/Component.h"

// What every pooled copy knows of itself.
class PooledComponent : public Component {
    COMPONENT(PooledComponent, Component, despawnTime, dontDespawn)

    float despawnTime = 0;     // seconds until it returns by itself; 0: never
    bool dontDespawn = false;  // its end only hides it
    int poolObjectIdx = 0;
    float remainDespawnTime = 0;
    bool isVisible = false;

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
