#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

// Something that a scene file can have done to an object: "Show", "Hide", or an operation of one of
// its components, "VnTimer.Fire". CALLABLE(VnTimer, Fire) in the class's source makes one known.
struct SceneOperation {
    std::string name;
    void (*run)(SceneObject& target);

    static const SceneOperation& Add(std::string name, void (*run)(SceneObject& target));
    static const SceneOperation* Find(std::string_view name);
    static void TellMissing(const SceneObject& target, std::string_view component);
};

#define CALLABLE(Class, Operation)                                                            \
    [[maybe_unused]] static const SceneOperation& callOf##Class##Operation =                  \
        SceneOperation::Add(#Class "." #Operation, [](SceneObject& target) {                  \
            Class* component = target.GetComponent<Class>();                                  \
            component ? component->Operation() : SceneOperation::TellMissing(target, #Class); \
        });

template <>
struct CustomFieldType<const SceneOperation*> {
    static FieldType Make();
};

struct SceneCall {
    FIELDS(SceneCall, target, call)

    Ref<SceneObject> target;
    const SceneOperation* call = nullptr;
};

// An event that scene files can answer too, before those who listen in code. It belongs among the
// fields of its component; each tag of its name adds one call:
//
//     <VnTimer autoFire="true" time="3">
//         <timeout target="../Hint" call="Show"/>
//     </VnTimer>
template <class... Args>
class SceneEvent : public Event<Args...> {
    FIELDS(SceneEvent, calls)

    std::vector<SceneCall> calls;

    void operator()(Args... args) const {
        for (const SceneCall& answer : calls)
            if (answer.target && answer.call)
                answer.call->run(*answer.target);
        Event<Args...>::operator()(args...);
    }
};

// Files see nothing but the list of its calls.
template <class... Args>
struct CustomFieldType<SceneEvent<Args...>> {
    static std::vector<SceneCall>& Calls(const void* event) {
        return static_cast<SceneEvent<Args...>*>(const_cast<void*>(event))->calls;
    }
    static FieldType Make() {
        FieldType type = FieldTypeOf<std::vector<SceneCall>>();
        type.size = [](const void* event) { return Calls(event).size(); };
        type.clear = [](void* event) { Calls(event).clear(); };
        type.append = [](void* event) -> void* { return &Calls(event).emplace_back(); };
        type.at = [](void* event, size_t i) -> void* { return &Calls(event)[i]; };
        return type;
    }
};
