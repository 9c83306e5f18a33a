#pragma once

#include <vector>

#include "core/Error.h"
#include "core/log/Trace.h"
#include "core/objects/Lookup.h"

// Components of an object, its children and everything below. All take an object or one of its
// components.
namespace VnSceneObjectExtension {

inline SceneObject* ObjectOf(SceneObject* object) { return object; }
inline SceneObject* ObjectOf(const Component* component) { return component->object; }

template <class T, class Target>
T* comp(Target* obj) {
    return ObjectOf(obj)->template GetComponent<T>();
}
template <class T, class Target>
T* compOrAdd(Target* obj) {
    return &vn::GetOrAddComponent<T>(*ObjectOf(obj));
}

// An error line, and none, when it is missing.
template <class T, class Target>
T* GetSafeComponent(Target* obj) {
    T* found = comp<T>(obj);
    if (!found)
        vn::traceWithContext("Expected to find component of type " + std::string(T::FieldsName()) +
                                 " but found none",
                             ObjectOf(obj), TraceType::Error);
    return found;
}
template <class T, class Target>
T* GetInterfaceComponent(Target* obj) {
    return comp<T>(obj);
}

// The match of each component's object: an object with several components comes up several times.
template <class T>
std::vector<T*> FindObjectsOfInterface() {
    std::vector<T*> found;
    for (Component* component : Scenes::FindComponents<Component>())
        if (T* match = component->GetComponent<T>())
            found.push_back(match);
    return found;
}

// At most one an object.
template <class T, class Target>
std::vector<T*> compsInChildren(Target* obj, bool includeSelf = false) {
    std::vector<T*> found;
    auto add = [&found](SceneObject* object) {
        if (T* match = object->template GetComponent<T>())
            found.push_back(match);
    };
    if (includeSelf)
        add(ObjectOf(obj));
    for (SceneObject* child : ObjectOf(obj)->Children())
        add(child);
    return found;
}
template <class T, class Target>
std::vector<T*> compsInDescendants(Target* obj, bool includeSelf = false) {
    std::vector<T*> found;
    if (includeSelf)
        vn::CollectComponents(*ObjectOf(obj), found, false);
    else
        for (SceneObject* child : ObjectOf(obj)->Children())
            vn::CollectComponents(*child, found, false);
    return found;
}

inline void toggleActive(SceneObject* object) { object->SetActive(!object->ActiveSelf()); }

}  // namespace VnSceneObjectExtension

namespace VnComponentUtil {

template <class T>
T& AddOrGetComponent(SceneObject& sceneObject) {
    return vn::GetOrAddComponent<T>(sceneObject);
}

// A new component of the source's own class with its fields; its first hooks see default values.
template <class T>
T* CopyComponent(const T* source, SceneObject* destination) {
    ComponentType& type = source->ClassType();
    Component& copy = destination->AddComponent(type);
    type.copyFields(copy, *source);
    return SceneObject::As<T>(&copy);
}

}  // namespace VnComponentUtil
