/*
 * Holds the active scene and the one that outlives loads, and exchanges the active one between
 * frames. Asking for a scene merely queues it; RunLoads later picks the first load that may be
 * activated and passes it to Replace, which ends the old objects, frees them and wakes the new
 * ones together. Destroyed objects and components are marked at once but deleted in
 * ReleaseDestroyed, so pointers to them last until then.
 */
#include "engine/scene/Scene.h"

#include <algorithm>
#include <map>

#include "engine/base/Log.h"
#include "engine/scene/SceneFile.h"
#include "engine/scene/SceneTransitions.h"

namespace {
struct State {
    std::unique_ptr<Scene> active = std::make_unique<Scene>("");
    std::unique_ptr<Scene> kept = std::make_unique<Scene>("kept");
    std::vector<std::shared_ptr<SceneLoad>> loads;
    std::map<std::string, std::vector<SceneObject*>> built;  // of loads that are held back
    std::vector<SceneObject*> deadObjects;
    std::vector<Component*> deadComponents;
    Scenes::Builder builder;
};
State& All() {
    // Not deleted at exit, so the destructors of the scenes run no hooks while other statics are
    // being torn down.
    static auto* state = new State;
    return *state;
}

SceneObject* FindActive(const std::vector<SceneObject*>& objects, std::string_view name) {
    for (SceneObject* object : objects) {
        // An inactive object hides everything below it, so its children are not searched either.
        if (!object->ActiveInHierarchy())
            continue;
        if (object->name == name)
            return object;
        if (SceneObject* found = FindActive(object->Children(), name))
            return found;
    }
    return nullptr;
}

int Count(const std::vector<SceneObject*>& objects) {
    int count = int(objects.size());
    for (const SceneObject* object : objects)
        count += Count(object->Children());
    return count;
}
}  // namespace

Scene::~Scene() {
    while (!roots.empty())
        roots.back()->Destroy();
}

// The reference lasts until the next load, which puts a new Scene in its place.
Scene& Scenes::Active() { return *All().active; }
Scene& Scenes::Kept() { return *All().kept; }

void Scenes::SetBuilder(Builder builder) { All().builder = std::move(builder); }

void Scenes::Load(std::string name) { LoadInBackground(std::move(name)); }

std::shared_ptr<SceneLoad> Scenes::LoadInBackground(std::string name) {
    auto load = std::make_shared<SceneLoad>();
    load->name = std::move(name);
    All().loads.push_back(load);
    return load;
}

void Scenes::RunLoads() {
    auto& loads = All().loads;
    for (size_t i = 0; i < loads.size(); ++i) {
        // A shared copy, since the erase below may drop the last other owner while name and
        // progress are still needed.
        auto load = loads[i];
        if (load->progress < 0.9f) {
            load->progress = 0.9f;
            // Only a load that is held back is read ahead; one that may start is read in Replace.
            // With a builder set, nothing is read from files.
            if (!load->activate && !All().builder && !All().built.contains(load->name))
                All().built.emplace(load->name, SceneFile::Load(load->name));
        }
        // A load that waits does not hold up those queued behind it.
        if (!load->activate)
            continue;
        // Taken out before Replace, whose hooks and events may queue further loads and so change
        // this list.
        loads.erase(loads.begin() + i);
        Replace(load->name);
        load->progress = 1;
        load->done = true;
        return;  // one scene a frame
    }
}

void Scenes::Replace(const std::string& name) {
    State& state = All();
    // Copied, because the scene that owns the name is gone when the event is sent.
    std::string old = state.active->name;
    // Last hooks run in the order of the roots, as they were made.
    while (!state.active->roots.empty())
        state.active->roots.front()->Destroy();
    state.active = std::make_unique<Scene>(name);
    eventUnloaded(old);
    ReleaseDestroyed();

    std::vector<SceneObject*> roots;
    if (state.builder)
        state.builder(name, [&](SceneObject* root) { roots.push_back(root); });
    else if (auto ready = state.built.extract(name))
        roots = std::move(ready.mapped());
    else
        roots = SceneFile::Load(name);
    // All created hooks of a scene come before its first enabled hook: they wake as one tree.
    for (SceneObject* root : roots)
        root->Enter(nullptr, state.active.get());
    // A loop of its own: every root is in the scene before the first one is refreshed.
    for (SceneObject* root : roots)
        root->RefreshActive();
    SceneTransitions::Refresh(roots);
    eventLoaded(name);
}

void Scenes::Keep(SceneObject& object) {
    SceneObject* root = &object;
    while (root->Parent())
        root = root->Parent();
    if (root->scene == &Kept())
        return;
    root->Leave();
    root->Enter(nullptr, &Kept());
}

SceneObject* Scenes::Find(std::string_view path) {
    size_t from = path.starts_with('/') ? 1 : 0;
    size_t slash = path.find('/', from);
    // "Score" is searched at any depth. "/Hud/Score" has its second slash at 4, so the root must
    // be called "Hud" and "Score" is looked up below it. The active scene goes first.
    for (Scene* scene : {&Active(), &Kept()}) {
        if (slash == path.npos && from == 0) {
            if (SceneObject* found = FindActive(scene->roots, path))
                return found;
            continue;
        }
        std::string_view below = slash == path.npos ? "" : path.substr(slash + 1);
        for (SceneObject* root : scene->roots)
            if (root->name == path.substr(from, slash - from))
                if (SceneObject* found = root->Find(below); found && found->ActiveInHierarchy())
                    return found;
    }
    return nullptr;
}

int Scenes::CountObjects() { return Count(Active().roots) + Count(Kept().roots); }

void Scenes::Bury(SceneObject* object) {
    // The list grows while the index walks it, which reaches the whole tree level by level without
    // recursion. Just the top is queued for deletion.
    std::vector<SceneObject*> tree{object};
    for (size_t i = 0; i < tree.size(); ++i) {
        for (Component* component : tree[i]->components)
            component->MarkDestroyed();
        tree[i]->MarkDestroyed();
        tree.insert(tree.end(), tree[i]->children.begin(), tree[i]->children.end());
    }
    All().deadObjects.push_back(object);
}

void Scenes::Bury(Component* component) {
    component->MarkDestroyed();
    All().deadComponents.push_back(component);
}

void Scenes::ReleaseDestroyed() {
    State& state = All();
    // Destructors may bury more, so the lists are emptied before deleting and looked at again
    // afterwards.
    while (!state.deadObjects.empty() || !state.deadComponents.empty()) {
        auto objects = std::exchange(state.deadObjects, {});
        auto components = std::exchange(state.deadComponents, {});
        for (Component* component : components)
            delete component;
        for (SceneObject* object : objects)
            delete object;
    }
}

void Scenes::Clear() {
    State& state = All();
    state.loads.clear();
    // These roots were read ahead and belong to no scene, so the loops below would not reach them.
    for (const auto& [name, roots] : std::exchange(state.built, {}))
        std::ranges::for_each(roots, SceneFile::Remove);
    while (!state.active->roots.empty())
        state.active->roots.front()->Destroy();
    while (!state.kept->roots.empty())
        state.kept->roots.front()->Destroy();
    state.active = std::make_unique<Scene>("");
    ReleaseDestroyed();
}
