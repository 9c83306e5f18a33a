/*
 * Finds scene objects by name, path, tag or instance id. First and All walk the active scene
 * through EachSceneObject and differ in whether a match ends the walk; the searches by tag and by
 * name or path are built on them. FindSceneObject and FindSceneObjectEngine share one cache, keyed
 * by the text alone: Cached reads it before a search and Remember fills it afterwards. An entry
 * lasts until its object is gone or forgetFoundObjects() is called.
 */
#include "core/objects/Lookup.h"

#include "core/collections/OrderedMap.h"
#include "engine/text/Utf.h"

namespace vn {

static OrderedMap<std::string, Ref<SceneObject>> _findSceneObjectCache;

void forgetFoundObjects() { _findSceneObjectCache.clear(); }

static SceneObject* Cached(std::string_view name, bool useCache) {
    // Either the caller's flag or the global switch is enough to read the cache.
    if (!useCache && !UseCacheForFindSceneObject)
        return nullptr;
    const Ref<SceneObject>* known = _findSceneObjectCache.Find(name);
    if (!known)
        return nullptr;
    if (*known)
        return *known;
    // The object is gone. Dropping its entry lets the caller search again and remember a new
    // object of that name.
    _findSceneObjectCache.erase(name);
    return nullptr;
}

static SceneObject* Remember(std::string_view name, SceneObject* found) {
    // Stored even if the caller did not ask for the cache, so a later cached lookup can use it. A
    // miss is not stored, so an object that appears later can still be found.
    if (found)
        _findSceneObjectCache[std::string(name)] = found;
    return found;
}

// Depth first: an object, its components, then everything below it, before the next sibling.
static SceneItem* FindBelow(const std::vector<SceneObject*>& objects, int id) {
    for (SceneObject* object : objects) {
        if (object->InstanceId() == id)
            return object;
        for (Component* component : object->Components())
            if (component->InstanceId() == id)
                return component;
        if (SceneItem* found = FindBelow(object->Children(), id))
            return found;
    }
    return nullptr;
}

SceneItem* FindObjectFromInstanceID(int aObjectID) {
    SceneItem* found = FindBelow(Scenes::Active().Roots(), aObjectID);
    return found ? found : FindBelow(Scenes::Kept().Roots(), aObjectID);
}

std::vector<SceneObject*> GetRootObjects() { return Scenes::Active().Roots(); }

template <class Test>
static std::vector<SceneObject*> All(Test test) {
    std::vector<SceneObject*> found;
    EachSceneObject([&](SceneObject& object) {
        if (test(object))
            found.push_back(&object);
        // False keeps the walk going, so all matches are collected.
        return false;
    });
    return found;
}

LazySequence<SceneObject*> GetAllSceneObjects() {
    return LazySequence<SceneObject*>([] { return All([](auto&) { return true; }); });
}

std::vector<SceneObject*> FindActiveObjects() {
    std::vector<SceneObject*> all = Scenes::Active().Roots();
    const std::vector<SceneObject*>& kept = Scenes::Kept().Roots();
    all.insert(all.end(), kept.begin(), kept.end());
    // The list grows while it is walked: the children of each entry go to the end, which gives
    // level order. An index is used because insert may move the elements and would invalidate
    // iterators.
    for (size_t i = 0; i < all.size(); i++)
        all.insert(all.end(), all[i]->Children().begin(), all[i]->Children().end());
    // Inactive objects are removed only now, after the walk has used them to reach their children.
    std::erase_if(all, [](const SceneObject* object) { return !object->ActiveInHierarchy(); });
    return all;
}

SceneObject* FindRootObject(std::string_view name) {
    for (SceneObject* root : GetRootObjects())
        if (root->name == name)
            return root;
    return nullptr;
}

template <class Test>
static SceneObject* First(Test test) {
    SceneObject* found = nullptr;
    EachSceneObject([&](SceneObject& object) {
        if (test(object))
            found = &object;
        // True ends the walk at the first match, which is the one nearest to the roots.
        return found != nullptr;
    });
    return found;
}

static bool Matches(const SceneObject& object, std::string_view name, bool containsName,
                    bool ignoreCase, bool checkPath) {
    return checkPath ? CheckSceneObjectPath(object, name, containsName, ignoreCase)
                     : object.name == name;
}

SceneObject* FindSceneObject(std::string_view name, bool containsName, bool ignoreCase,
                             bool checkPath, bool useCache) {
    if (SceneObject* known = Cached(name, useCache))
        return known;
    return Remember(name, First([&](const SceneObject& object) {
                        return Matches(object, name, containsName, ignoreCase, checkPath);
                    }));
}

SceneObject* FindSceneObjectWithTag(std::string_view tag) {
    return First([&](const SceneObject& object) { return object.tag == tag; });
}

std::vector<SceneObject*> FindSceneObjectsWithTagAll(std::string_view tag) {
    return All([&](const SceneObject& object) { return object.tag == tag; });
}

std::vector<SceneObject*> FindSceneObjectsAll(std::string_view name, bool containsName,
                                              bool ignoreCase, bool checkPath) {
    return All([&](const SceneObject& object) {
        return Matches(object, name, containsName, ignoreCase, checkPath);
    });
}

SceneObject* FindSceneObjectEngine(std::string_view name, bool useCache) {
    SceneObject* known = Cached(name, useCache);
    // Shares entries with FindSceneObject, so each may answer with what the other remembered under
    // the same text.
    return known ? known : Remember(name, Scenes::Find(name));
}

bool CheckSceneObjectPath(const SceneObject& go, std::string_view goPath, bool containsName,
                          bool ignoreCase) {
    // "/Panel/Button" means the same as "Panel/Button": a leading slash does not tie the path to a
    // root. A text of slashes alone becomes empty.
    goPath.remove_prefix(std::min(goPath.find_first_not_of('/'), goPath.size()));
    // From the object upwards, the path from its end.
    for (const SceneObject* object = &go; object; object = object->Parent()) {
        // For "Panel/Button" the object itself must be called Button, then its parent Panel.
        // Without a slash the whole rest is the last part.
        size_t slash = goPath.rfind('/');
        std::string part(goPath.substr(slash == goPath.npos ? 0 : slash + 1));
        std::string name = object->name;
        if (ignoreCase) {
            part = ToLower(part);
            name = ToLower(name);
        }
        // With containsName every part is tested against its own level, so "Pan/But" fits
        // Panel/Button.
        if (containsName ? name.find(part) == name.npos : name != part)
            return false;
        // The path is used up, so whatever lies above in the scene does not matter.
        if (slash == goPath.npos)
            return true;
        goPath = goPath.substr(0, slash);
    }
    // The parents ran out before the path did, as when "Panel/Button" is tested on a root called
    // Button.
    return false;
}

int GetSiblingCount(const SceneObject& go) {
    // A root has no parent to ask, so the roots of the active scene are counted.
    return go.Parent() ? go.Parent()->ChildCount() : int(GetRootObjects().size());
}

}  // namespace vn
