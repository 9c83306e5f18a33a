#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/Affine.h"
#include "engine/scene/Component.h"

class RectTransform;
class Scene;

// A thing in a scene: a name, a place, components and children. It owns both; everybody else holds
// a Ref. Objects outside every scene (templates) are never active in the hierarchy, so none of
// their hooks run.
class SceneObject : public SceneItem {
public:
    explicit SceneObject(std::string name = "");
    ~SceneObject() override;

    // Makes an active, empty object at the end of `parent`, or of the active scene.
    static SceneObject& Create(std::string name, SceneObject* parent = nullptr);

    std::string name;
    int layer = 0;
    std::string tag;  // a word that objects of one kind share, to be found by

    // --- being active
    bool ActiveSelf() const { return activeSelf; }
    bool ActiveInHierarchy() const { return activeInHierarchy; }
    // Runs the hooks of everything that changes inside this call.
    void SetActive(bool active);

    // Runs OnDisabled and OnDestroyed of the whole subtree now; afterwards nobody finds it.
    void Destroy();
    static void Destroy(Component& component);

    // --- hierarchy
    SceneObject* Parent() const { return parent; }
    Scene* GetScene() const { return scene; }
    const std::vector<SceneObject*>& Children() const { return children; }
    int ChildCount() const { return int(children.size()); }
    SceneObject* Child(int index) const;  // null outside the range
    // Becomes the last child of the new parent; null makes it a root of its scene.
    void SetParent(SceneObject* newParent, bool keepWorldPlace = true);
    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    void SetAsLastSibling() { SetSiblingIndex(1 << 30); }
    bool IsChildOf(const SceneObject& ancestor) const;  // also true for itself
    // A descendant by its path "Frame/Items", inactive ones included; null when there is none.
    // "." is the object itself, ".." its parent.
    SceneObject* Find(std::string_view path) const;
    std::string Path() const;  // "/Canvas/Frame", for messages

    // --- components, in the order of their adding
    const std::vector<Component*>& Components() const { return components; }
    // An active object runs OnCreated and OnEnabled before this returns.
    Component& AddComponent(ComponentType& type);
    template <class T>
    T& AddComponent() {
        return static_cast<T&>(AddComponent(T::StaticType()));
    }
    template <class T>
    T* GetComponent() const {
        for (Component* component : components)
            if (T* found = As<T>(component))
                return found;
        return nullptr;
    }
    template <class T>
    std::vector<T*> GetComponents() const {
        std::vector<T*> found;
        for (Component* component : components)
            if (T* match = As<T>(component))
                found.push_back(match);
        return found;
    }
    // Itself and everything below, parents before children.
    template <class T>
    T* GetComponentInChildren(bool inactiveToo = false) const {
        if (!inactiveToo && !activeInHierarchy && scene)
            return nullptr;
        if (T* found = GetComponent<T>())
            return found;
        for (SceneObject* child : children)
            if (inactiveToo || child->activeSelf)
                if (T* found = child->GetComponentInChildren<T>(inactiveToo))
                    return found;
        return nullptr;
    }
    template <class T>
    std::vector<T*> GetComponentsInChildren(bool inactiveToo = false) const {
        std::vector<T*> found;
        if (inactiveToo || activeInHierarchy || !scene)
            Collect(found, inactiveToo);
        return found;
    }
    template <class T>
    T* GetComponentInParent() const {
        for (const SceneObject* o = this; o; o = o->parent)
            if (T* found = o->GetComponent<T>())
                return found;
        return nullptr;
    }

    // --- place
    Vec3 LocalPosition() const { return localPosition; }
    void SetLocalPosition(Vec3 position);
    Quat LocalRotation() const { return localRotation; }
    void SetLocalRotation(Quat rotation);
    Vec3 LocalScale() const { return localScale; }
    void SetLocalScale(Vec3 scale);
    Vec3 Position() const { return World().origin; }
    void SetPosition(Vec3 position);
    Quat Rotation() const;
    void SetRotation(Quat rotation);
    Vec3 WorldScale() const;  // as seen in the world
    const Affine& World() const;
    // Where it is to be drawn: on its way between its last two steps, so that whoever walks moves
    // in every frame, and beside its place by `aside`. The rules know neither.
    Vec3 DrawnPosition() const { return Position() + DrawnShift(); }
    Vec3 DrawnShift() const;
    Vec3 aside;
    Vec3 Forward() const { return Rotation() * Vec3{0, 0, 1}; }
    Vec3 TransformPoint(Vec3 local) const { return World().Point(local); }
    Vec3 InverseTransformPoint(Vec3 world) const { return World().InversePoint(world); }

    // Its rectangle when it is part of an interface, else null.
    RectTransform* rect = nullptr;

    template <class T>
    static T* As(Component* component) {
        if constexpr (requires { requires std::is_same_v<typename T::FieldsOfSelf, T>; })
            return component->ClassType().IsA(T::StaticType()) ? static_cast<T*>(component)
                                                               : nullptr;
        else
            return dynamic_cast<T*>(component);  // an interface that components share
    }

private:
    friend class Scene;
    friend class Scenes;
    friend class SceneFile;
    friend class RectTransform;
    friend SceneObject& CopyObject(const SceneObject& original, SceneObject* parent,
                                   const Vec3* position, const Quat* rotation);

    template <class T>
    void Collect(std::vector<T*>& found, bool inactiveToo) const {
        for (Component* component : components)
            if (T* match = As<T>(component))
                found.push_back(match);
        for (SceneObject* child : children)
            if (inactiveToo || child->activeSelf)
                child->Collect(found, inactiveToo);
    }

    Component& Attach(ComponentType& type);
    SceneObject* CopyTree() const;
    void CopyFieldsTo(SceneObject& copy) const;
    void Enter(SceneObject* newParent, Scene* newScene);
    void Leave();
    void SetSceneOfTree(Scene* newScene);
    void MarkMoved();
    void RefreshActive();
    void DestroyTree(std::vector<Ref<Component>>& parts);

    SceneObject* parent = nullptr;
    Scene* scene = nullptr;
    std::vector<SceneObject*> children;
    std::vector<Component*> components;
    bool activeSelf = true;
    bool activeInHierarchy = false;
    bool dying = false;

    Vec3 localPosition;
    Vec3 beforeStep;           // where the step of this number found it
    int64_t movedInStep = -1;  // none, once anything else has moved it
    Vec3 localScale{1, 1, 1};
    Quat localRotation;
    mutable bool moved = false;  // `world` is out of date; then so is that of all below
    mutable Affine world;
};

// A copy of a template or object, its whole subtree with the fields of all components. References
// inside the subtree point into the copy, others stay. It keeps the original's place below its new
// parent (or in the active scene), its own active flag, and is named "NAME(Clone)". Hooks of an
// active copy run before this returns.
SceneObject& Instantiate(const SceneObject& original, SceneObject* parent = nullptr);
SceneObject& Instantiate(const SceneObject& original, Vec3 position, Quat rotation,
                         SceneObject* parent = nullptr);

// The same, answering the copy of a component of the template.
template <class T>
T& Instantiate(const Ref<T>& original, SceneObject* parent = nullptr) {
    SceneObject& copy = Instantiate(*original->object, parent);
    const auto& all = original->object->Components();
    for (size_t i = 0; i < all.size(); ++i)
        if (all[i] == original.Get())
            return static_cast<T&>(*copy.Components()[i]);
    ThrowMissing("component of a copy");
}

template <class T>
T* Component::GetComponent() const {
    return object->GetComponent<T>();
}
template <class T>
T& Component::AddComponent() const {
    return object->AddComponent<T>();
}
inline const std::string& Component::Name() const { return object->name; }
inline Vec3 Component::Position() const { return object->Position(); }
inline void Component::SetPosition(Vec3 position) const { object->SetPosition(position); }
inline bool Component::IsActiveAndEnabled() const {
    return enabled && object && object->ActiveInHierarchy();
}
