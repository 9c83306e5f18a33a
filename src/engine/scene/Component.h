#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Event.h"
#include "engine/base/Fields.h"
#include "engine/base/Ref.h"

class Component;
class ComponentType;
class Routine;
class RoutineHandle;
class SceneObject;

// First line of every component class: its name, its base and the fields that files may set and
// that copies take over.
//
//     class Mover : public ActionBehaviour {
//         COMPONENT(Mover, ActionBehaviour, currentSpeed, shotAngle)
//
// Everything after it is public until said otherwise; the hooks have to be. The source file makes
// the class known with REGISTER_COMPONENT(Mover), so that only one file compiles what that takes.
#define COMPONENT(Class, BaseClass, ...)          \
    BRANNIC_FIELDS(Class, BaseClass, __VA_ARGS__) \
    static ComponentType& StaticType();           \
    ComponentType& ClassType() const override;

#define REGISTER_COMPONENT(Class)                                    \
    ComponentType& Class::StaticType() {                             \
        static ComponentType& type = ComponentTypeOf<Class>();       \
        return type;                                                 \
    }                                                                \
    ComponentType& Class::ClassType() const { return StaticType(); } \
    [[maybe_unused]] static const ComponentType& typeOf##Class = Class::StaticType();

// Fields that a scene must set for the component to work: REQUIRED(textTitle, buttonClose).
// The checker of the tests names those that a file leaves empty.
#define REQUIRED(...) \
    static std::string_view RequiredFields() { return #__VA_ARGS__; }

template <class T>
ComponentType& ComponentTypeOf();

// A part of a scene object: what it is and does. All hooks are plain virtual methods; a subclass
// replaces them without calling the base unless it wants what the base does there.
//
//   OnCreated    once, inside the call that first makes the object active in the hierarchy; all of
//                a newly active subtree before its first OnEnabled. Also when `enabled` is off.
//   OnEnabled    whenever it starts to work: enabled, and its object active in the hierarchy
//   OnFirstRun   once, before its first step or frame, after the code that made it; not at all
//                while the object is inactive again
//   OnStep       each physics step of 0.02 s of game time
//   OnFrame      each frame;  OnLateFrame after everything else of the frame, before layout
//   OnDisabled   when it stops to work, inside the deactivating call
//   OnDestroyed  once, if it was ever created; afterwards every Ref to it reads none
class Component : public SceneItem {
    BRANNIC_FIELDS(Component, void)
public:
    ~Component() override;

    virtual void OnCreated() {}
    virtual void OnEnabled() {}
    virtual void OnFirstRun() {}
    virtual void OnStep() {}
    virtual void OnFrame() {}
    virtual void OnLateFrame() {}
    virtual void OnDisabled() {}
    virtual void OnDestroyed() {}

    // An attribute of a scene file that is no field, such as a shorthand. False: not understood.
    virtual bool SetAttribute(std::string_view name, std::string_view value) { return false; }

    static ComponentType& StaticType();
    virtual ComponentType& ClassType() const = 0;

    // The object it belongs to, from its first hook to its last.
    SceneObject* object = nullptr;

    // Its own switch; assigning it runs OnEnabled or OnDisabled at once where that applies.
    class Switch {
    public:
        operator bool() const { return on; }
        Switch& operator=(bool value);

    private:
        friend class Component;
        friend class SceneObject;
        explicit Switch(Component& owner) : owner(owner) {}
        Component& owner;
        bool on = true;
    };
    Switch enabled{*this};

    // Enabled, and active in the hierarchy.
    bool IsActiveAndEnabled() const;

    // Short ways to what its object offers.
    template <class T>
    T* GetComponent() const;
    template <class T>
    T& AddComponent() const;
    const std::string& Name() const;
    Vec3 Position() const;
    void SetPosition(Vec3 position) const;

    // Starts a routine that ends with this component or when its object goes inactive. Its first
    // step runs inside this call. On an inactive object: an error line and an empty handle.
    RoutineHandle StartRoutine(Routine routine);

private:
    friend class SceneObject;
    friend class Loop;
    friend class SceneTransitions;
    friend class Scenes;

    bool created = false;
    bool waking = false;                                  // OnEnabled waits for others' OnCreated
    bool working = false;                                 // OnEnabled has run, OnDisabled not yet
    bool started = false;                                 // OnFirstRun has run
    int stepIndex = -1, frameIndex = -1, lateIndex = -1;  // places in the lists of its type
};

// Working components of one class that want to be called each step or frame, in the order in which
// they began to work. Entries that leave during a pass become holes.
struct LoopList {
    std::vector<Component*> entries;
    int holes = 0;
    bool running = false;
};

// What is known of a component class: its fields, how to make one, which hooks it has.
class ComponentType {
public:
    const Record* record = nullptr;
    const ComponentType* base = nullptr;
    Component* (*create)() = nullptr;  // null for abstract classes
    // Takes over every field of another component of the same class.
    void (*copyFields)(Component& to, const Component& from) = nullptr;
    std::vector<std::string_view> requiredFields;

    bool hasStep = false, hasFrame = false, hasLateFrame = false;
    LoopList steps, frames, lateFrames;

    std::string_view Name() const { return record->name; }
    bool IsA(const ComponentType& other) const {
        for (const ComponentType* type = this; type; type = type->base)
            if (type == &other)
                return true;
        return false;
    }

    static ComponentType* Find(std::string_view name);
    static const std::vector<ComponentType*>& All();  // by name

    // The order of classes inside a physics step; a class that is not named steps where its base
    // does, or before the first that is named. Set once at program start.
    static void SetStepOrder(std::vector<std::string_view> classes);
    int stepOrder = 0;

private:
    template <class T>
    friend ComponentType& ComponentTypeOf();
    static void Register(ComponentType& type);
};

// Values inside a copy that pointed into the original's subtree are pointed into the copy's.
class CloneMap {
public:
    static SceneItem* CopyOf(SceneItem* original);
    static void Begin();
    static void Note(const SceneItem& original, SceneItem& copy);

private:
    static uint32_t run;
};

template <class T>
void CopyFieldValue(T& to, const T& from) {
    if constexpr (IsRef<T>::value) {
        SceneItem* target = from.Item();
        to.PointTo(target ? CloneMap::CopyOf(target) : nullptr);
    } else if constexpr (IsList<T>::value) {
        using Element = typename T::value_type;
        if constexpr (IsRef<Element>::value || HasFields<Element> || IsList<Element>::value) {
            to.resize(from.size());
            for (size_t i = 0; i < from.size(); ++i)
                CopyFieldValue(to[i], from[i]);
        } else {
            to = from;
        }
    } else if constexpr (HasFields<T>) {
        to = from;
        EachField<T>([&](const char*, auto member) { CopyFieldValue(to.*member, from.*member); });
    } else {
        to = from;
    }
}

std::vector<std::string_view> SplitNames(std::string_view names);

template <class T>
ComponentType& ComponentTypeOf() {
    static ComponentType type;
    static Record record;
    record.name = T::FieldsName();
    if constexpr (!std::is_same_v<T, Component>) {
        type.base = &T::FieldsBase::StaticType();
        type.requiredFields = type.base->requiredFields;
        record.base = type.base->record;
        record.fields = record.base->fields;
        type.hasStep = !std::is_same_v<decltype(&T::OnStep), void (Component::*)()>;
        type.hasFrame = !std::is_same_v<decltype(&T::OnFrame), void (Component::*)()>;
        type.hasLateFrame = !std::is_same_v<decltype(&T::OnLateFrame), void (Component::*)()>;
        if constexpr (!std::is_abstract_v<T>)
            type.create = []() -> Component* { return new T; };
    }
    T::ListFields(record.fields);
    type.record = &record;
    if constexpr (requires { T::RequiredFields(); })
        for (std::string_view field : SplitNames(T::RequiredFields()))
            type.requiredFields.push_back(field);
    type.copyFields = [](Component& to, const Component& from) {
        if constexpr (!std::is_same_v<T, Component>)
            T::FieldsBase::StaticType().copyFields(to, from);
        T::EachOwnField([&](const char*, auto member) {
            CopyFieldValue(static_cast<T&>(to).*member, static_cast<const T&>(from).*member);
        });
    };
    ComponentType::Register(type);
    return type;
}
