#pragma once

#include <memory>
#include <string>
#include <vector>

#include "core/log/Trace.h"
#include "engine/base/ProgramLoad.h"
#include "engine/scene/Scene.h"

// Bases for classes of which there is one. Each differs in how the one comes into being and how
// long it lives. A derived class names itself: class VnKey : public BehaviourSingleton<VnKey>.

template <class T>
T& MakeKeptObject(const std::string& name) {
    SceneObject& object = SceneObject::Create(name);
    Scenes::Keep(object);
    return object.AddComponent<T>();
}

// A plain object, made when it is first asked for, from any thread.
template <class T>
class Singleton {
public:
    static T& Instance() {
        static T instance;
        return instance;
    }
};

// Found in the scenes or made on the first read, and kept across scene changes when made. Reading
// it again after its destruction makes a new one: code that only says goodbye asks IsDestroyed.
template <class T>
class BehaviourSingleton : public Component {
    BRANNIC_FIELDS(BehaviourSingleton, Component)

    static T* Instance() {
        (void)&reset;
        if (!_instance)
            _instance = Scenes::FindComponent<T>();
        if (!_instance) {
            _instance = &MakeKeptObject<T>("[" + std::string(T::FieldsName()) + "]");
            _instance->IsMultiton = false;
        }
        IsDestroyed = false;
        return _instance;
    }

    // One more, beside the single one; its number counts up.
    static T* CreateMultitonInstance() {
        (void)&reset;
        int n = int(Instances.size());
        T& made =
            MakeKeptObject<T>("[" + std::string(T::FieldsName()) + "] (" + std::to_string(n) + ")");
        made.IsMultiton = true;
        made.MultitonIdx = n;
        Instances.push_back(&made);
        return &made;
    }
    static void ClearMultitons() {
        for (const Ref<T>& instance : Instances)
            if (instance)
                instance->object->Destroy();
    }
    static void StaticInit() {
        _instance = nullptr;
        Instances.clear();
        IsDestroyed = false;
    }

    inline static bool IsDestroyed = false;
    inline static std::vector<Ref<T>> Instances;
    bool IsMultiton = false;
    int MultitonIdx = 0;

    // A class that replaces this calls it last.
    void OnDestroyed() override {
        if (IsMultiton)
            return;
        if (T* held = _instance; held && held != this)
            SceneObject::Destroy(*held);
        _instance = nullptr;
        IsDestroyed = true;
    }

private:
    inline static Ref<T> _instance;
    inline static const AtProgramLoad reset{30, StaticInit};
};

// Placed in a scene and gone with it.
template <class T>
class SceneSingleton : public Component {
    BRANNIC_FIELDS(SceneSingleton, Component)

    // None, and an error line, when the scene has none.
    static T* Instance() {
        if (!_instance)
            _instance = Scenes::FindComponent<T>();
        if (!_instance)
            vn::traceError("== 인스턴스($" + std::string(T::FieldsName()) +
                           "), 씬에 있어야만 합니다. ==");
        return _instance;
    }
    static void StaticInit() { _instance = nullptr; }

private:
    inline static Ref<T> _instance;
};

// Placed in a scene and kept from then on; later copies remove themselves.
template <class T>
class SceneDontDestroyedSingleton : public Component {
    BRANNIC_FIELDS(SceneDontDestroyedSingleton, Component)

    inline static Ref<T> Instance;
    static void StaticInit() { Instance = nullptr; }

    // A class that replaces this calls it.
    void OnCreated() override {
        if (Instance) {
            object->Destroy();
            return;
        }
        Instance = static_cast<T*>(this);
        Scenes::Keep(*object);
    }
};

// Made once by Initialize, before the first scene, and kept.
template <class T>
class BootSingleton : public Component {
    BRANNIC_FIELDS(BootSingleton, Component)

    inline static Ref<T> Instance;
    inline static bool Available = false;

    static void Initialize() {
        if (Instance)
            return;
        Instance = &MakeKeptObject<T>("<[" + std::string(T::FieldsName()) + "]>");
        Available = true;
    }
    static void StaticInit() {
        Instance = nullptr;
        Available = false;
    }
};
