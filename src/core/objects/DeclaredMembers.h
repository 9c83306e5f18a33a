#pragma once

#include <any>
#include <functional>
#include <string>
#include <typeindex>
#include <vector>

#include "core/Error.h"
#include "engine/scene/Component.h"

// The types of a method's parameters, in their order.
struct TypeArr {
    std::vector<std::type_index> types;

    template <class... Types>
    static TypeArr Of() {
        return {{typeid(std::decay_t<Types>)...}};
    }
    static TypeArr Of(const std::vector<std::any>& values);

    bool operator==(const TypeArr&) const = default;
    int GetHashCode() const;
    static int HasCodeCombine(int value1, int value2);
    std::string Names(std::string_view separator) const;  // "int,string"
    std::string ToString() const { return "[" + Names(", ") + "]"; }
};

// One member of a class that can be reached by its name. The functions take the object, or null for
// a static member.
struct Member {
    enum class Kind { field, property, method, event };

    std::string name;
    Kind kind = Kind::field;
    bool isStatic = false;

    const FieldType* type = nullptr;                     // of a field
    std::function<void*(void*)> address;                 // of a field or event
    void (*copy)(const void* from, void* to) = nullptr;  // of a static field
    std::function<std::any(void*)> get;                  // of a property
    std::function<void(void*, const std::any&)> set;     // none when it is only read
    TypeArr parameters;                                  // of a method
    std::function<std::any(void*, const std::vector<std::any>&)> invoke;
};

namespace ReflectionUtil {

template <class T>
const Record& TypeOf() {
    if constexpr (std::is_base_of_v<Component, T>)
        return *T::StaticType().record;
    else
        return RecordOf<T>();
}

// The value as a V; another type fails.
template <class V>
V Unbox(const std::any& value) {
    if constexpr (std::is_same_v<V, std::any>) {
        return value;
    } else if constexpr (!std::is_void_v<V>) {
        if (const V* typed = std::any_cast<V>(&value))
            return *typed;
        throw Error(ErrorKind::invalidCast,
                    TypeArr::Of({value}).Names("") + " is no " + TypeArr::Of<V>().Names(""));
    }
}

// How much wider the second type is than the first: 0 for the same one, below 0 when a value of the
// first can't stand for one of the second. Whole numbers widen to fractions, literals to texts.
int Widening(std::type_index from, std::type_index to);
std::any Cast(const std::any& value, std::type_index type);

// The value for a parameter of type V.
template <class V>
V Argument(const std::any& value) {
    return Unbox<V>(Widening(value.type(), typeid(V)) > 0 ? Cast(value, typeid(V)) : value);
}

void Declare(std::string_view className, const Record& (*type)(), std::vector<Member> members);
// The fields of the class's own list and what it has declared; nothing of its base.
const std::vector<Member>& OwnMembers(const Record& type);

}  // namespace ReflectionUtil

// What a class offers by name beyond its field list: methods, static fields, properties, events.
// Nothing else can be reached, so a text from outside calls only what stands here. It stands once,
// in the class's source file:
//
//     const DeclaredMembers<Hero> members{{"Attack", &Hero::Attack},
//                                         {"count", &Hero::count},
//                                         {"Level", &Hero::GetLevel, &Hero::SetLevel}};
template <class T>
class DeclaredMembers {
public:
    struct Entry : Member {
        template <class Result, class C, class... Args>
        Entry(const char* name, Result (C::*method)(Args...)) {
            Method<Result, Args...>(name, method);
        }
        template <class Result, class C, class... Args>
        Entry(const char* name, Result (C::*method)(Args...) const) {
            Method<Result, Args...>(name, method);
        }
        template <class Result, class... Args>
        Entry(const char* name, Result (*method)(Args...)) {
            Method<Result, Args...>(name, method);
        }
        template <class V>
            requires std::is_object_v<V>
        Entry(const char* name, V* field) {
            Named(name, Kind::field, true);
            type = &FieldTypeOf<V>();
            address = [field](void*) { return field; };
            copy = [](const void* from, void* to) {
                *static_cast<V*>(to) = *static_cast<const V*>(from);
            };
        }
        template <class C>
        Entry(const char* name, Event<> C::* event) {
            Named(name, Kind::event, false);
            address = [event](void* object) { return &(static_cast<T*>(object)->*event); };
        }
        // A property; its setter may be nullptr.
        template <class Getter, class Setter>
        Entry(const char* name, Getter getter, Setter setter) {
            Named(name, Kind::property, !std::is_member_pointer_v<Getter>);
            using V = std::decay_t<decltype(Call(getter, nullptr))>;
            get = [getter](void* object) { return std::any(Call(getter, object)); };
            if constexpr (!std::is_null_pointer_v<Setter>)
                set = [setter](void* object, const std::any& value) {
                    Call(setter, object, ReflectionUtil::Unbox<V>(value));
                };
        }

    private:
        void Named(const char* text, Kind ofKind, bool ofClass) {
            name = text;
            kind = ofKind;
            isStatic = ofClass;
        }
        template <class Function, class... Args>
        static auto Call(Function function, void* object, Args... args) {
            if constexpr (std::is_member_pointer_v<Function>)
                return (static_cast<T*>(object)->*function)(args...);
            else
                return function(args...);
        }
        template <class Result, class... Args, class Function>
        void Method(const char* text, Function function) {
            Named(text, Kind::method, !std::is_member_pointer_v<Function>);
            parameters = TypeArr::Of<Args...>();
            invoke = [function](void* object, const std::vector<std::any>& args) -> std::any {
                if (args.size() != sizeof...(Args))
                    throw Error(ErrorKind::argument, "Parameter count mismatch.");
                auto call = [&]<size_t... i>(std::index_sequence<i...>) {
                    return Call(function, object,
                                ReflectionUtil::Argument<std::decay_t<Args>>(args[i])...);
                };
                if constexpr (std::is_void_v<Result>) {
                    call(std::index_sequence_for<Args...>());
                    return {};
                } else {
                    return call(std::index_sequence_for<Args...>());
                }
            };
        }
    };

    DeclaredMembers(std::initializer_list<Entry> entries) {
        ReflectionUtil::Declare(T::FieldsName(), ReflectionUtil::TypeOf<T>,
                                {entries.begin(), entries.end()});
    }
};

namespace vn {
// A component class, or another one that has declared members; null when none has that name.
const Record* GetGlobalType(std::string_view s);
}  // namespace vn
