#pragma once

#include <cstdint>

// Whatever a scene holds: objects and their components. It has a number of its own for the whole
// run and a slot through which a Ref finds it, or finds that it is gone.
class SceneItem {
public:
    SceneItem();
    virtual ~SceneItem();
    SceneItem(const SceneItem&) = delete;
    SceneItem& operator=(const SceneItem&) = delete;

    int32_t InstanceId() const { return instanceId; }
    bool IsDestroyed() const { return destroyed; }

protected:
    // From now on every Ref to it reads none. The memory stays until the frame ends.
    void MarkDestroyed();

private:
    template <class T>
    friend class Ref;
    friend class CloneMap;

    uint32_t slot;
    int32_t instanceId;
    bool destroyed = false;
    uint32_t cloneRun = 0;  // the copying run in which `copy` was made
    SceneItem* copy = nullptr;
};

struct SceneItemSlot {
    SceneItem* item = nullptr;
    uint32_t generation = 1;
};
inline SceneItemSlot* sceneItemSlots = nullptr;

[[noreturn]] void ThrowMissing(const char* type);

// A reference that never dangles: once its object is destroyed it reads none. Using none with ->
// throws, which ends the running hook with an error line.
template <class T>
class Ref {
public:
    using Target = T;

    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* item) {
        if (item && !static_cast<SceneItem*>(item)->IsDestroyed()) {
            slot = static_cast<SceneItem*>(item)->slot;
            generation = sceneItemSlots[slot].generation;
        }
    }
    template <class U>
        requires requires(U* u, T*& t) { t = u; }
    Ref(const Ref<U>& other) : slot(other.slot), generation(other.generation) {}

    T* Get() const {
        if (!generation)
            return nullptr;
        const SceneItemSlot& entry = sceneItemSlots[slot];
        return entry.generation == generation ? static_cast<T*>(entry.item) : nullptr;
    }
    operator T*() const { return Get(); }
    T* operator->() const {
        T* item = Get();
        if (!item)
            ThrowMissing(__PRETTY_FUNCTION__);
        return item;
    }
    T& operator*() const { return *operator->(); }

    // The same without its class, for code that only has T declared.
    SceneItem* Item() const {
        const SceneItemSlot* entry = generation ? &sceneItemSlots[slot] : nullptr;
        return entry && entry->generation == generation ? entry->item : nullptr;
    }
    void PointTo(SceneItem* item) {  // of class T, or null
        Ref<SceneItem> found = item;
        slot = found.slot;
        generation = found.generation;
    }

    // True only for a reference that was never set; one to a destroyed object answers false.
    bool IsNullReference() const { return !generation; }

private:
    template <class U>
    friend class Ref;
    uint32_t slot = 0;
    uint32_t generation = 0;
};
