/*
 * Hands out copies of a template and takes them back when they are deactivated, instead of
 * creating and destroying one for each use. ObjectList holds the pool's copies and
 * AvailableObjects the free ones; Take moves a copy out, and the hooks of VnPooledObject put it
 * back on disable. SetProperties comes before InstantiatePool, which fills the pool. Shared pools
 * can also be found by name, until the marker object is gone.
 */
#include "core/objects/VnObjectPool.h"

#include <algorithm>

#include "core/collections/OrderedMap.h"
#include "engine/base/Log.h"
#include "engine/base/ProgramLoad.h"

REGISTER_COMPONENT(VnPooledObject)

REGISTER_COMPONENT(VnObjectPool)

// Pools made by code hang below one object that goes with its scene, and all shared ones with it.
static Ref<SceneObject> Marker;
// An entry may outlive its pool, so a lookup tests the reference too and a dead one is replaced by
// a new pool.
static OrderedMap<std::string, Ref<VnObjectPool>> SharedPools;
static const AtProgramLoad reset(30, [] {
    Marker = nullptr;
    SharedPools.clear();
});

static void RequireMarker() {
    if (Marker)
        return;
    Marker = &SceneObject::Create("VnObjectPools Container");
    SharedPools.clear();
}

VnObjectPool* VnObjectPool::CreateObjectPool(SceneObject* poolTemplate, const std::string& name,
                                             int size, bool autoResize, bool instantiateImmediate,
                                             bool shared, bool worldPositionStays) {
    RequireMarker();
    // A live shared pool of this name is returned as it is; the template, size and other arguments
    // are then ignored.
    if (shared)
        if (const Ref<VnObjectPool>* known = SharedPools.Find(name); known && *known)
            return *known;
    VnObjectPool& pool = SceneObject::Create(name).AddComponent<VnObjectPool>();
    pool.SetProperties(poolTemplate, size, name, autoResize, worldPositionStays);
    if (shared) {
        pool.Shared = true;
        SharedPools[name] = &pool;
    }
    if (instantiateImmediate)
        pool.InstantiatePool();
    pool.object->SetParent(Marker);
    return &pool;
}

void VnObjectPool::OnCreated() {
    // Comes first because a missing marker makes it empty SharedPools, which would wipe an entry
    // added before.
    RequireMarker();
    if (InstantiateOnAwake)
        InstantiatePool();
    if (Shared)
        SharedPools.Add(PoolName, this);
}

// Empties the lists without destroying the copies in them, so it belongs before InstantiatePool.
// The size must not be negative: as a size_t it would be huge and reserve would throw.
void VnObjectPool::SetProperties(SceneObject* objectTemplate, int size, const std::string& name,
                                 bool autoResize, bool worldPositionStays, bool) {
    Template = objectTemplate;
    PoolSize = size;
    PoolName = name;
    AutoResize = autoResize;
    WorldPositionStays = worldPositionStays;
    ObjectList.clear();
    AvailableObjects.clear();
    ObjectList.reserve(size_t(size));
    AvailableObjects.reserve(size_t(size));
}

void VnObjectPool::InstantiatePool() {
    if (!Template) {
        Log::Error("VnObject Pool: " + object->name +
                   ": Template SceneObject is null! Make sure you assigned a template either in "
                   "the inspector or in your scripts.");
        return;
    }
    ClearPool();
    for (int i = 0; i < PoolSize; i++) {
        SceneObject* copy = NewActiveObject(WorldPositionStays);
        ObjectList.push_back(copy);
        // Deactivation runs OnDisabled, which puts the copy on the free list: a PoolSize of 3 ends
        // with three copies in both lists.
        copy->SetActive(false);
    }
}

SceneObject* VnObjectPool::NewActiveObject(bool stays, const Place* place) {
    SceneObject& copy =
        place ? Instantiate(*Template, place->position, place->rotation) : Instantiate(*Template);
    copy.SetParent(object, stays);
    VnPooledObject* pooled = copy.GetComponent<VnPooledObject>();
    if (!pooled)
        pooled = &copy.AddComponent<VnPooledObject>();
    pooled->ParentPool = this;
    return &copy;
}

SceneObject* VnObjectPool::Take(const Place* place, SceneObject* parent, bool stays, bool active) {
    if (ObjectList.empty())
        Log::Error(
            "VnObject Pool " + PoolName +
            ", the pool has not been instantiated but you are trying to retrieve an object!");
    SceneObject* obj = nullptr;
    // A deleted pool fails here even if copies are left. Otherwise the copy freed last goes out
    // first; with none free, AutoResize adds one for good, else the result is null.
    if (deleted || !AvailableObjects.empty()) {
        obj = deleted ? nullptr : AvailableObjects.back().Get();
        if (!obj) {
            Log::Error("VnObjectPool " + PoolName +
                       " has missing objects in its pool! Are you accidentally destroying any "
                       "SceneObjects retrieved from the pool?");
            return nullptr;
        }
        // Off the list before it wakes: its hooks may already look at the pool.
        AvailableObjects.pop_back();
        // Cleared before SetActive, so OnEnabled returns at once instead of searching the list the
        // copy has left.
        obj->GetComponent<VnPooledObject>()->isFree = false;
        if (place) {
            obj->SetPosition(place->position);
            obj->SetRotation(place->rotation);
        }
        obj->SetActive(active);
    } else if (AutoResize) {
        obj = NewActiveObject(stays, place);
        ObjectList.push_back(obj);
    }
    if (obj && parent)
        obj->SetParent(parent, stays);
    return obj;
}

bool VnObjectPool::TryGetNextObject(Vec3 pos, Quat rot, SceneObject*& obj, SceneObject* parent,
                                    std::optional<bool> _worldPositionStays, bool active) {
    Place place{pos, rot};
    obj = Take(&place, parent, _worldPositionStays.value_or(WorldPositionStays), active);
    return obj;
}
bool VnObjectPool::TryGetNextObject(SceneObject*& obj, SceneObject* parent,
                                    std::optional<bool> _worldPositionStays, bool active) {
    obj = Take(nullptr, parent, _worldPositionStays.value_or(WorldPositionStays), active);
    return obj;
}
void VnObjectPool::TryGetNextObject(Vec3 pos, Quat rot, std::optional<bool> _worldPositionStays,
                                    bool active) {
    Place place{pos, rot};
    Take(&place, nullptr, _worldPositionStays.value_or(WorldPositionStays), active);
}

// It is the deactivation that frees the copy; SetActive(false) by other code does so too, but
// leaves it under its current parent.
void VnObjectPool::ReturnObject(SceneObject* obj) {
    obj->SetParent(object);
    obj->SetActive(false);
}

void VnObjectPool::ReturnObjectAll() {
    // Walks a copy of the list, as a hook run by SetActive may take from the pool and grow it.
    for (const Ref<SceneObject>& copy : std::vector(ObjectList))
        if (copy && copy->ActiveSelf())
            copy->SetActive(false);
}

void VnObjectPool::DestroyCopies(bool activeOnesToo) {
    for (const Ref<SceneObject>& copy : std::vector(ObjectList)) {
        if (!copy || (copy->ActiveInHierarchy() && !activeOnesToo))
            continue;
        // Keeps OnDisabled from putting the copy on the free list while it is being destroyed.
        if (auto* pooled = copy->GetComponent<VnPooledObject>())
            pooled->isLeaving = true;
        copy->Destroy();
    }
}

void VnObjectPool::ClearPool() {
    DestroyCopies(true);
    ObjectList.clear();
    AvailableObjects.clear();
    deleted = false;
}

// Take refuses from here on, until InstantiatePool or ClearPool resets the flag. A shared pool's
// name becomes free for a new one.
void VnObjectPool::DeletePool(bool deleteActiveObjects) {
    DestroyCopies(deleteActiveObjects);
    deleted = true;
    if (Shared)
        SharedPools.erase(PoolName);
}

// Needed when a copy wakes without Take; left on the list, it would be handed out while in use.
void VnObjectPool::RemoveFromAvailableObjects(SceneObject* obj) {
    std::erase_if(AvailableObjects, [obj](const auto& free) { return free.Get() == obj; });
}

// A copy that only its parent's deactivation had freed is in use again.
void VnPooledObject::OnEnabled() {
    if (!isFree)
        return;
    isFree = false;
    if (ParentPool)
        ParentPool->RemoveFromAvailableObjects(object);
}

void VnPooledObject::OnDisabled() {
    object->SetPosition({});
    if (isFree || isLeaving || !ParentPool)
        return;
    isFree = true;
    ParentPool->AddToAvailableObjects(object);
}
