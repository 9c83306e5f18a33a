/*
 * Keeps idle sound objects as inactive children of the pool's object and lists them in instances.
 * GetObject takes from the end of that list and makes a new object when it is empty, so the pool
 * has no upper limit. CreateInstance is virtual, so the shared code makes the right kind for
 * either pool.
 */
#include "presentation/sound/SoundObjectPool.h"

#include <algorithm>

#include "presentation/sound/SoundFx.h"

REGISTER_COMPONENT(SoundObjectPoolUI)

REGISTER_COMPONENT(SoundObjectPool)

REGISTER_COMPONENT(SoundPooledObjectUI)

REGISTER_COMPONENT(SoundPooledObject)

void SoundObjectPool::Initialize() {
    for (int i = 0; i < initialSize; ++i) {
        SceneObject& made = CreateInstance();
        made.SetActive(false);
        instances.push_back(&made);
    }
}

SceneObject& SoundObjectPool::CreateFor(bool forUI) {
    SceneObject& made = Instantiate(*prefab, object);
    made.GetComponent<SoundFx>()->forUI = forUI;
    return made;
}

SceneObject& SoundObjectPool::CreateInstance() {
    SceneObject& made = CreateFor(false);
    made.AddComponent<SoundPooledObject>().pool = this;
    return made;
}

SceneObject& SoundObjectPoolUI::CreateInstance() {
    SceneObject& made = CreateFor(true);
    made.AddComponent<SoundPooledObjectUI>().pool = this;
    return made;
}

SceneObject& SoundObjectPool::GetObject() {
    SceneObject* taken = nullptr;
    // Empty references are dropped on the way until a live object turns up.
    while (!taken && !instances.empty()) {
        taken = instances.back();
        instances.pop_back();
    }
    if (!taken)
        taken = &CreateInstance();
    taken->SetActive(true);
    return *taken;
}

void SoundObjectPool::ReturnObject(SceneObject* returned) {
    if (returned->Parent() != object)
        returned->SetParent(object);
    returned->SetActive(false);
    // An object returned twice must be listed once, or two later sounds would get the same object.
    if (std::find(instances.begin(), instances.end(), returned) == instances.end())
        instances.push_back(returned);
}

void SoundObjectPool::Reset() {
    // Active children without a SoundFx are left alone.
    for (SceneObject* child : std::vector(object->Children()))
        if (child->ActiveSelf() && child->GetComponent<SoundFx>())
            ReturnObject(child);
}
