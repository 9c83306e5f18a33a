#pragma once

#include <deque>
#include <string>
#include <string_view>
#include <vector>

#include "core/collections/LazySequence.h"
#include "engine/scene/Scene.h"

// Searches the active scene, inactive objects included. Objects by name come level by level, roots
// first; components with each root's whole tree before the next one's.
namespace vn {

// Lookups by name remember what they found under that text until the scene changes. The text alone
// counts: a cached answer stays although the flags differ.
inline bool UseCacheForFindSceneObject = false;
void forgetFoundObjects();

SceneItem* FindObjectFromInstanceID(int aObjectID);  // also among objects kept across loads
std::vector<SceneObject*> GetRootObjects();

// Calls `use` for each object until it answers true.
template <class Use>
void EachSceneObject(Use&& use) {
    std::deque<SceneObject*> open;
    for (SceneObject* root : GetRootObjects()) {
        if (use(*root))
            return;
        open.push_back(root);
    }
    for (; !open.empty(); open.pop_front())
        for (SceneObject* child : open.front()->Children()) {
            if (use(*child))
                return;
            open.push_back(child);
        }
}
LazySequence<SceneObject*> GetAllSceneObjects();

SceneObject* FindRootObject(std::string_view name);

// With `checkPath` the name may be the end of a path, "Panel/Button"; only then do the other flags
// count.
SceneObject* FindSceneObject(std::string_view name, bool containsName = false,
                             bool ignoreCase = false, bool checkPath = true, bool useCache = false);
std::vector<SceneObject*> FindSceneObjectsAll(std::string_view name, bool containsName = false,
                                              bool ignoreCase = false, bool checkPath = true);
SceneObject* FindSceneObjectWithTag(std::string_view tag);
std::vector<SceneObject*> FindSceneObjectsWithTagAll(std::string_view tag);
// The engine's own search: active objects of all scenes.
SceneObject* FindSceneObjectEngine(std::string_view name, bool useCache = false);

bool CheckSceneObjectPath(const SceneObject& go, std::string_view goPath, bool containsName = false,
                          bool ignoreCase = false);
inline std::string GetSceneObjectPath(const SceneObject& go) { return go.Path(); }
int GetSiblingCount(const SceneObject& go);  // itself included

// At most one component of an object.
template <class T>
void CollectComponents(const SceneObject& object, std::vector<T*>& found, bool onlyFirst) {
    if (T* component = object.GetComponent<T>())
        found.push_back(component);
    for (const SceneObject* child : object.Children())
        if (!onlyFirst || found.empty())
            CollectComponents(*child, found, onlyFirst);
}
template <class T>
std::vector<T*> FindComponentsOfTypeAll() {
    std::vector<T*> found;
    for (SceneObject* root : GetRootObjects())
        CollectComponents(*root, found, false);
    return found;
}
template <class T>
LazySequence<T*> GetAllComponents() {
    return LazySequence<T*>(FindComponentsOfTypeAll<T>);
}
template <class T>
T* FindComponentOfType() {
    std::vector<T*> found;
    for (SceneObject* root : GetRootObjects())
        if (found.empty())
            CollectComponents(*root, found, true);
    return found.empty() ? nullptr : found.front();
}

// Active ones of all scenes, as the engine finds them: components of a class, or all objects.
std::vector<SceneObject*> FindActiveObjects();
template <class T>
std::vector<T*> FindObjectsOfType() {
    if constexpr (std::same_as<T, SceneObject>)
        return FindActiveObjects();
    else
        return Scenes::FindComponents<T>();
}
template <class T>
T* FindObjectOfType() {
    std::vector<T*> all = FindObjectsOfType<T>();
    return all.empty() ? nullptr : all.front();
}

template <class T>
T& GetOrAddComponent(SceneObject& go) {
    T* component = go.GetComponent<T>();
    return component ? *component : go.AddComponent<T>();
}

}  // namespace vn
