/*
 * Keeps the tree of objects that makes up a scene: who is whose child, what is active, where
 * things stand, and how trees are copied and ended. Parents own their children and components,
 * while a root hangs in the list of its scene. Changes to the tree go through Leave and Enter,
 * then RefreshActive works out activeInHierarchy, and only after that does SceneTransitions act on
 * the result. World matrices are computed when asked for, from local values and the moved flag.
 * Destroyed objects and components are handed to Scenes::Bury and not deleted on the spot.
 */
#include "engine/scene/SceneObject.h"

#include <algorithm>

#include "engine/loop/Clock.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneTransitions.h"
#include "engine/ui/RectTransform.h"

SceneObject::SceneObject(std::string name) : name(std::move(name)) {}

// Deletes the whole tree below but doesn't take the object out of its parent's or scene's list, so
// Leave must come first or that list keeps a dead pointer.
SceneObject::~SceneObject() {
    for (SceneObject* child : children)
        delete child;
    for (Component* component : components)
        delete component;
}

SceneObject& SceneObject::Create(std::string name, SceneObject* parent) {
    auto* object = new SceneObject(std::move(name));
    object->Enter(parent, parent ? parent->scene : &Scenes::Active());
    // No transitions are needed here: a new object has no components yet, and AddComponent starts
    // those that come later.
    object->RefreshActive();
    return *object;
}

// --- being active

void SceneObject::RefreshActive() {
    // An object counts as active only if it and everything above it is switched on, and only
    // inside a scene. Trees without a scene, such as prototypes, therefore stay inactive.
    bool active = activeSelf && !dying && scene && (!parent || parent->activeInHierarchy);
    if (active == activeInHierarchy && !active)
        return;  // nothing below an inactive object is active
    activeInHierarchy = active;
    for (SceneObject* child : children)
        child->RefreshActive();
}

void SceneObject::SetActive(bool active) {
    if (activeSelf == active || dying)
        return;
    activeSelf = active;
    bool before = activeInHierarchy;
    RefreshActive();
    // Under an inactive parent only activeSelf changes. The object then becomes active by itself
    // once the parent does, through the parent's RefreshActive.
    if (activeInHierarchy != before)
        SceneTransitions::Refresh(*this);
}

// --- hierarchy

SceneObject* SceneObject::Child(int index) const {
    return index >= 0 && index < int(children.size()) ? children[index] : nullptr;
}

void SceneObject::SetSceneOfTree(Scene* newScene) {
    scene = newScene;
    for (SceneObject* child : children)
        child->SetSceneOfTree(newScene);
}

// Expects an object that is in no list, so Leave comes before it for one that already has a place.
// With neither parent nor scene the object stands alone.
void SceneObject::Enter(SceneObject* newParent, Scene* newScene) {
    parent = newParent;
    if (parent)
        parent->children.push_back(this);
    else if (newScene)
        newScene->roots.push_back(this);
    if (scene != newScene)
        SetSceneOfTree(newScene);
    MarkMoved();
    if (rect)
        rect->Refresh();
}

void SceneObject::Leave() {
    if (parent)
        std::erase(parent->children, this);
    else if (scene)
        std::erase(scene->roots, this);
    parent = nullptr;
}

void SceneObject::SetParent(SceneObject* newParent, bool keepWorldPlace) {
    // IsChildOf counts the object itself, so this also refuses a parent from its own tree. Such a
    // ring would keep the recursive methods from ever ending.
    if (newParent == parent || dying || (newParent && newParent->IsChildOf(*this)))
        return;
    // The world place has to be read before Leave, while the old parent still takes part in it.
    Vec3 position = Position(), scale = WorldScale();
    Quat rotation = Rotation();
    Scene* oldScene = scene;
    // beforeStep was measured from the old parent and means nothing under the new one.
    movedInStep = -1;
    Leave();
    Enter(newParent, newParent ? newParent->scene : oldScene);
    if (keepWorldPlace) {
        Vec3 outer = parent ? parent->WorldScale() : Vec3{1, 1, 1};
        // Undoes the product in WorldScale, axis by axis: a world scale of 6 under an outer scale
        // of 2 gives a local 3. An outer scale of 0 can't be undone and gives 0.
        auto part = [](float whole, float by) { return by == 0 ? 0 : whole / by; };
        localScale = {part(scale.x, outer.x), part(scale.y, outer.y), part(scale.z, outer.z)};
        SetRotation(rotation);
        SetPosition(position);
    }
    bool before = activeInHierarchy;
    RefreshActive();
    if (activeInHierarchy != before)
        SceneTransitions::Refresh(*this);
}

int SceneObject::SiblingIndex() const {
    // Without parent and scene it searches its own children, where it can't be found, so the
    // answer is 0.
    const auto& siblings = parent ? parent->children : scene ? scene->roots : children;
    auto found = std::find(siblings.begin(), siblings.end(), this);
    return found == siblings.end() ? 0 : int(found - siblings.begin());
}

void SceneObject::SetSiblingIndex(int index) {
    if (!parent && !scene)
        return;
    auto& siblings = parent ? parent->children : scene->roots;
    std::erase(siblings, this);
    // The index counts the siblings without this object, as it has just been taken out. In A, B,
    // C, moving A to 1 gives B, A, C, and an index of 10 is clamped to 2, the end.
    siblings.insert(siblings.begin() + std::clamp(index, 0, int(siblings.size())), this);
}

bool SceneObject::IsChildOf(const SceneObject& ancestor) const {
    for (const SceneObject* o = this; o; o = o->parent)
        if (o == &ancestor)
            return true;
    return false;
}

// Takes the path step by step; among children of the same name the first wins. An empty path gives
// the object itself, and ".." above a root gives null. Empty steps are skipped, so "/Frame" means
// the same as "Frame" and doesn't start at the top.
SceneObject* SceneObject::Find(std::string_view path) const {
    const SceneObject* at = this;
    while (at && !path.empty()) {
        size_t slash = path.find('/');
        std::string_view step = path.substr(0, slash);
        path.remove_prefix(slash == path.npos ? path.size() : slash + 1);
        if (step == "..") {
            at = at->parent;
        } else if (step != "." && !step.empty()) {
            auto found = std::find_if(at->children.begin(), at->children.end(),
                                      [&](SceneObject* child) { return child->name == step; });
            at = found == at->children.end() ? nullptr : *found;
        }
    }
    return const_cast<SceneObject*>(at);
}

std::string SceneObject::Path() const {
    return (parent ? parent->Path() : std::string()) + "/" + name;
}

// --- components

Component& SceneObject::Attach(ComponentType& type) {
    // Abstract classes have no create function.
    if (!type.create)
        throw std::logic_error(std::string(type.Name()) + " is abstract and can't be added");
    Component* component = type.create();
    component->object = this;
    components.push_back(component);
    if (&type == &RectTransform::StaticType())
        rect = static_cast<RectTransform*>(component);
    if (rect)
        rect->ForgetParts();
    return *component;
}

Component& SceneObject::AddComponent(ComponentType& type) {
    Component& component = Attach(type);
    if (activeInHierarchy) {
        // The hooks run by CreateAdded may destroy the component, so it is watched through a Ref
        // before it is used again.
        Ref<Component> alive = &component;
        SceneTransitions::CreateAdded(component);
        if (alive)
            SceneTransitions::Refresh(component);
    }
    return component;
}

// --- the end

void SceneObject::Destroy() {
    if (dying || IsDestroyed())
        return;
    // Set before any hook runs: it makes RefreshActive switch the tree off, and a second Destroy
    // from a hook returns at once.
    dying = true;
    RefreshActive();
    SceneTransitions::Refresh(*this);
    // The parts are collected before the hooks run, since a hook may change the tree or destroy
    // other parts. Those gone by their turn are skipped.
    std::vector<Ref<Component>> parts;
    DestroyTree(parts);
    for (const Ref<Component>& part : parts)
        if (part)
            SceneTransitions::RunDestroyed(*part);
    Leave();
    Scenes::Bury(this);
}

// Marks the whole tree as dying, which makes SetActive and SetParent do nothing on it. An object's
// components are listed before those of its children.
void SceneObject::DestroyTree(std::vector<Ref<Component>>& parts) {
    dying = true;
    for (Component* component : components)
        parts.push_back(component);
    for (SceneObject* child : children)
        child->DestroyTree(parts);
}

void SceneObject::Destroy(Component& component) {
    if (component.IsDestroyed())
        return;
    SceneObject& object = *component.object;
    component.enabled = false;
    SceneTransitions::RunDestroyed(component);
    if (component.IsDestroyed())
        return;  // by one of its own hooks
    std::erase(object.components, &component);
    if (object.rect == &component)
        object.rect = nullptr;
    if (object.rect)
        object.rect->ForgetParts();
    Scenes::Bury(&component);
}

// --- place

void SceneObject::MarkMoved() {
    // An object that is marked has all its descendants marked too, so the walk can stop here.
    // World keeps this true by bringing the parent up to date before it clears its own flag.
    if (moved)
        return;
    moved = true;
    for (SceneObject* child : children)
        child->MarkMoved();
}

const Affine& SceneObject::World() const {
    if (moved) {
        Affine local = Affine::From(localPosition, localRotation, localScale);
        world = parent ? parent->World() * local : local;
        moved = false;
    }
    return world;
}

void SceneObject::SetLocalPosition(Vec3 position) {
    if (position == localPosition)
        return;
    if (!Clock::InStep() || !activeInHierarchy) {
        // -1 stands for no step: the object is drawn at its new place at once.
        movedInStep = -1;
    } else if (movedInStep != Clock::Steps()) {
        // Only the first move in a step notes the start. Going from 0 to 0.2 and on to 0.5 in one
        // step leaves beforeStep at 0.
        movedInStep = Clock::Steps();
        beforeStep = localPosition;
    }
    localPosition = position;
    MarkMoved();
    if (rect)
        rect->FollowObject();
}

void SceneObject::SetLocalRotation(Quat rotation) {
    if (rotation == localRotation)
        return;
    localRotation = rotation;
    MarkMoved();
}

void SceneObject::SetLocalScale(Vec3 scale) {
    if (scale == localScale)
        return;
    localScale = scale;
    MarkMoved();
}

void SceneObject::SetPosition(Vec3 position) {
    SetLocalPosition(parent ? parent->InverseTransformPoint(position) : position);
}

Vec3 SceneObject::DrawnShift() const {
    // Who gets farther in one step was put there: nobody sees it on the way.
    constexpr float jump = 1;
    Vec3 shift = aside;
    if (movedInStep == Clock::Steps()) {
        Vec3 back = beforeStep - localPosition;
        // Going from 0 to 0.5 with a StepShare of 0.25 gives a shift of -0.5 * 0.75 = -0.375, so
        // it is drawn at 0.125. A move of length 1 or more gets no such shift.
        if (back.SquaredLength() < jump * jump)
            shift += back * (1 - Clock::StepShare());
    }
    // The shift is in the parent's space, so the parent's matrix turns it into world space before
    // the parent's own shift is added.
    return parent ? parent->DrawnShift() + parent->World().Direction(shift) : shift;
}

Quat SceneObject::Rotation() const {
    return parent ? parent->Rotation() * localRotation : localRotation;
}

void SceneObject::SetRotation(Quat rotation) {
    // Rotation is parent times local, so the parent's inverse has to stand on the left.
    SetLocalRotation(parent ? parent->Rotation().Inverse() * rotation : rotation);
}

Vec3 SceneObject::WorldScale() const {
    return parent ? parent->WorldScale() * localScale : localScale;
}

// --- copies

SceneObject* SceneObject::CopyTree() const {
    auto* copy = new SceneObject(name);
    // First pass of a copy: it builds objects and components and notes the pairs, but leaves
    // component fields alone. CopyFieldsTo follows when CloneMap knows the counterpart of
    // everything in the tree.
    CloneMap::Note(*this, *copy);
    copy->layer = layer;
    copy->tag = tag;
    copy->activeSelf = activeSelf;
    copy->localPosition = localPosition;
    copy->localRotation = localRotation;
    copy->localScale = localScale;
    copy->moved = true;
    copy->components.reserve(components.size());
    for (const Component* component : components) {
        Component& part = copy->Attach(component->ClassType());
        part.enabled.on = component->enabled.on;
        CloneMap::Note(*component, part);
    }
    copy->children.reserve(children.size());
    for (const SceneObject* child : children) {
        SceneObject* below = child->CopyTree();
        below->parent = copy;
        copy->children.push_back(below);
    }
    return copy;
}

// Pairs originals and copies by index alone, so nothing may be added, removed or reordered since
// CopyTree.
void SceneObject::CopyFieldsTo(SceneObject& copy) const {
    for (size_t i = 0; i < components.size(); ++i)
        components[i]->ClassType().copyFields(*copy.components[i], *components[i]);
    for (size_t i = 0; i < children.size(); ++i)
        children[i]->CopyFieldsTo(*copy.children[i]);
}

SceneObject& CopyObject(const SceneObject& original, SceneObject* parent, const Vec3* position,
                        const Quat* rotation) {
    CloneMap::Begin();
    SceneObject* copy = original.CopyTree();
    original.CopyFieldsTo(*copy);
    copy->name += "(Clone)";
    // A copy that loses its parent takes over the world values as local ones, so that it appears
    // where the original stands. With a new parent the local values stay as they were.
    if (!parent && original.parent) {
        copy->localPosition = original.Position();
        copy->localRotation = original.Rotation();
        copy->localScale = original.WorldScale();
    }
    copy->moved = false;
    copy->Enter(parent, parent ? parent->scene : &Scenes::Active());
    // Both values are in world space, so they can be set only after Enter has given the copy its
    // parent.
    if (rotation)
        copy->SetRotation(*rotation);
    if (position)
        copy->SetPosition(*position);
    copy->RefreshActive();
    // Comes last, so that hooks find the copy complete, in its scene and at its final place.
    if (copy->activeInHierarchy)
        SceneTransitions::Refresh(*copy);
    return *copy;
}

SceneObject& Instantiate(const SceneObject& original, SceneObject* parent) {
    return CopyObject(original, parent, nullptr, nullptr);
}

SceneObject& Instantiate(const SceneObject& original, Vec3 position, Quat rotation,
                         SceneObject* parent) {
    return CopyObject(original, parent, &position, &rotation);
}
