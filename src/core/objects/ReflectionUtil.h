#pragma once

#include <optional>

#include "core/objects/DeclaredMembers.h"

// Reaches the members of a record or component by name: the fields of its list and whatever it has
// declared. Those of its bases count as its own. A name that isn't there is an argument error, a
// value of another type an invalid cast.
namespace ReflectionUtil {

// Which members a lookup sees.
constexpr int InstanceBit = 4, StaticBit = 8;
constexpr int FULL_BINDING = 124, FULL_INSTANCE_BINDING = 116, FULL_STATIC_BINDING = 120;

using Arguments = std::vector<std::any>;

// --- Lookups; null when there is none

const Member* __FindField(const Record& type, std::string_view fieldName, int flags = FULL_BINDING);
const Member* __FindProperty(const Record& type, std::string_view propertyName,
                             int flags = FULL_BINDING);
// By types it takes the method whose parameters are exactly these, else the narrowest that accepts
// them. By the name alone it fails when the class has several methods of that name.
const Member* __FindMethod(const Record& type, std::string_view methodName,
                           const std::optional<TypeArr>& paramTypes = {}, int flags = FULL_BINDING);
const Member* __FindMember(const Record& type, std::string_view memberName,
                           int flags = FULL_BINDING);
std::vector<const Record*> __GetAllBaseTypes(const Record& type);  // the nearest first

// An object with the class it really has, or a class alone for its static members.
class Owner {
public:
    Owner(const Record& type) : type(type), flags(FULL_STATIC_BINDING) {}
    template <HasFields T>
    Owner(T& object) : type(TypeOfObject(object)), object(&object), flags(FULL_INSTANCE_BINDING) {}

    // These fail with "Not Found Static Field: Hero.count" and its like.
    const Member& Field(std::string_view name) const;
    const Member& Property(std::string_view name) const;
    const Member& FieldOrProperty(std::string_view name) const;
    const Member& Method(std::string_view name, const TypeArr& types, bool byTypes,
                         const char* separator) const;

    void* AddressOf(const Member& field, const FieldType& type) const;  // any other type fails
    template <class V>
    V& ValueOf(const Member& field) const {
        return *static_cast<V*>(AddressOf(field, FieldTypeOf<V>()));
    }
    template <class V>
    V Read(const Member& member) const {
        return member.kind == Member::Kind::field ? ValueOf<V>(member)
                                                  : Unbox<V>(member.get(object));
    }
    template <class V>
    void Write(const Member& member, V value) const {
        if (member.kind == Member::Kind::field)
            ValueOf<V>(member) = std::move(value);
        else if (member.set)
            member.set(object, std::move(value));
        else
            throw Error(ErrorKind::argument, member.name + " can only be read");
    }

    const Record& type;
    void* object = nullptr;
    int flags;

private:
    template <class T>
    static const Record& TypeOfObject(const T& object) {
        if constexpr (std::is_base_of_v<Component, T>)
            return *object.ClassType().record;
        else
            return RecordOf<T>();
    }
    const Member& Found(const Member* member, const char* kind, std::string_view name) const;
};

// "Exact" leaves the bases out.
bool HasMethod(const Owner& owner, std::string_view methodName, bool exact);

// The same operations for a class's static members and for an object's:
// __GetStaticFieldValue<int>(type, "count"), __SetInstancePropertyValue(hero, "Level", 3),
// __InvokeInstanceMethod(hero, "Attack", {2}). A method is chosen by the types of the arguments, or
// with "NoParamTypes" by its name alone.
#define VN_VALUE_BY_NAME(Scope, Target, Kind, Find)                                 \
    template <class V>                                                              \
    V __Get##Scope##Kind##Value(Target target, std::string_view name) {             \
        Owner owner(target);                                                        \
        return owner.Read<V>(owner.Find(name));                                     \
    }                                                                               \
    template <class V>                                                              \
    void __Set##Scope##Kind##Value(Target target, std::string_view name, V value) { \
        Owner owner(target);                                                        \
        owner.Write(owner.Find(name), std::move(value));                            \
    }
#define VN_MEMBERS_BY_NAME(Scope, Target)                                                         \
    VN_VALUE_BY_NAME(Scope, Target, Field, Field)                                                 \
    VN_VALUE_BY_NAME(Scope, Target, Property, Property)                                           \
    VN_VALUE_BY_NAME(Scope, Target, Member, FieldOrProperty)                                      \
    inline bool __Has##Scope##Method(Target target, std::string_view name) {                      \
        return HasMethod(target, name, false);                                                    \
    }                                                                                             \
    inline bool __HasExact##Scope##Method(Target target, std::string_view name) {                 \
        return HasMethod(target, name, true);                                                     \
    }                                                                                             \
    template <class V = std::any>                                                                 \
    V __Invoke##Scope##Method(Target target, std::string_view name, const Arguments& args = {}) { \
        return Unbox<V>(Invoke(target, name, args, true));                                        \
    }                                                                                             \
    template <class V = std::any>                                                                 \
    V __Invoke##Scope##Method_NoParamTypes(Target target, std::string_view name,                  \
                                           const Arguments& args = {}) {                          \
        return Unbox<V>(Invoke(target, name, args, false));                                       \
    }
std::any Invoke(const Owner& owner, std::string_view methodName, const Arguments& args,
                bool byTypes);
VN_MEMBERS_BY_NAME(Static, const Record&)
VN_MEMBERS_BY_NAME(Instance, const Owner&)
#undef VN_MEMBERS_BY_NAME
#undef VN_VALUE_BY_NAME

Event<>& GetEvent(const Owner& obj, std::string_view eventName);

// --- Methods as callables: the result type first, then those of the parameters

template <class Result, class... Params>
std::function<Result(Params...)> CreateDelegateFromMethodInfo(const Member& methodInfo,
                                                              void* target = nullptr) {
    return [&methodInfo, target](Params... args) {
        return Unbox<Result>(methodInfo.invoke(target, {std::any(args)...}));
    };
}
template <class Result, class... Params>
std::function<Result(Params...)> __FindInstanceMethodDelegate(const Owner& obj,
                                                              std::string_view methodName) {
    return CreateDelegateFromMethodInfo<Result, Params...>(
        obj.Method(methodName, TypeArr::Of<Params...>(), true, ","), obj.object);
}
template <class Result, class... Params>
std::function<Result(Params...)> __FindStaticMethodDelegate(const Record& type,
                                                            std::string_view methodName) {
    return __FindInstanceMethodDelegate<Result, Params...>(Owner(type), methodName);
}
// Its first parameter is the object.
template <class T, class Result, class... Params>
std::function<Result(T&, Params...)> __FindUnboundInstanceMethodDelegate(
    std::string_view methodName) {
    Owner anyObject(TypeOf<T>());
    anyObject.flags = FULL_INSTANCE_BINDING;
    const Member& method = anyObject.Method(methodName, TypeArr::Of<Params...>(), true, ",");
    return [&method](T& object, Params... args) {
        return CreateDelegateFromMethodInfo<Result, Params...>(method, &object)(args...);
    };
}

// --- Copies and conversions

template <class T>
void CopyFields(const T& from, T& to) {
    EachField<T>([&](const char*, auto member) { to.*member = from.*member; });
}

void CopyStaticFields(const Record& from, const Owner& to, int toFlags);

// Every field whose name both have; they must be of one type. The flags choose between the fields
// of the objects and the static ones of their classes.
template <class From, class To>
void CopyFieldsWhenExist(const From& from, To& to, int fromBidingFlag = FULL_BINDING,
                         int toBidingFlags = FULL_BINDING) {
    Owner target(to);
    if (fromBidingFlag & InstanceBit)
        EachField<From>([&](const char* name, auto member) {
            if (const Member* field = __FindField(target.type, name, toBidingFlags))
                target.Write(*field, from.*member);
        });
    if (fromBidingFlag & StaticBit)
        CopyStaticFields(TypeOf<From>(), target, toBidingFlags);
}

// Between bool, int, int64_t, float, double and text. Halves round to the even whole number; what
// doesn't fit or doesn't read fails.
template <class V>
V Cast(const std::any& value) {
    return Unbox<V>(Cast(value, typeid(V)));
}

}  // namespace ReflectionUtil
