#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/SceneObject.h"

// A tree of objects that is loaded and thrown away as one.
class Scene {
public:
    explicit Scene(std::string name) : name(std::move(name)) {}
    ~Scene();

    const std::string name;
    const std::vector<SceneObject*>& Roots() const { return roots; }

private:
    friend class SceneObject;
    friend class Scenes;
    std::vector<SceneObject*> roots;
};

// A scene on its way, shown when it is allowed to.
class SceneLoad {
public:
    float Progress() const { return progress; }  // 0.9 while it waits for `activate`
    bool Done() const { return done; }
    bool activate = true;

private:
    friend class Scenes;
    std::string name;
    float progress = 0;
    bool done = false;
};

// All scenes: the active one, and the one of objects that are kept across loads. Loads take place
// between two frames, in this order: the old objects' last hooks, eventUnloaded, the new objects'
// first hooks, eventLoaded, first runs.
class Scenes {
public:
    static Scene& Active();
    static Scene& Kept();

    static void Load(std::string name);
    static std::shared_ptr<SceneLoad> LoadInBackground(std::string name);

    // Moves the whole tree of the object out of the active scene, so that it survives loads.
    static void Keep(SceneObject& object);

    inline static Event<const std::string&> eventUnloaded;
    inline static Event<const std::string&> eventLoaded;

    // Active objects of both scenes; a name with "/" is a path from a root.
    static SceneObject* Find(std::string_view nameOrPath);
    template <class T>
    static T* FindComponent(bool inactiveToo = false) {
        for (Scene* scene : {&Active(), &Kept()})
            for (SceneObject* root : scene->Roots())
                if (inactiveToo || root->ActiveSelf())
                    if (T* found = root->GetComponentInChildren<T>(inactiveToo))
                        return found;
        return nullptr;
    }
    template <class T>
    static std::vector<T*> FindComponents(bool inactiveToo = false) {
        std::vector<T*> all;
        for (Scene* scene : {&Active(), &Kept()})
            for (SceneObject* root : scene->Roots())
                if (inactiveToo || root->ActiveSelf()) {
                    auto some = root->GetComponentsInChildren<T>(inactiveToo);
                    all.insert(all.end(), some.begin(), some.end());
                }
        return all;
    }
    static int CountObjects();

    // Scenes come from their files unless a test brings a builder of its own, which makes roots in
    // no scene and calls `add` for each.
    using Builder =
        std::function<void(const std::string& name, const std::function<void(SceneObject*)>& add)>;
    static void SetBuilder(Builder builder);

    // Between frames: loads what was asked for, and frees what was destroyed.
    static void RunLoads();
    static void ReleaseDestroyed();
    // Ends both scenes at once; the state in which a program starts.
    static void Clear();

    static void Bury(SceneObject* object);
    static void Bury(Component* component);

private:
    static void Replace(const std::string& name);
};
