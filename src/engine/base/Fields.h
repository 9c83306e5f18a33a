#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/base/Enums.h"
#include "engine/base/ForEach.h"
#include "engine/base/Ref.h"
#include "engine/math/Color.h"
#include "engine/math/Quat.h"

// A class names its fields once; scene files, cloning, tables, JSON records and the checker all
// read that one list.
//
//     struct ChapterRow {
//         FIELDS(ChapterRow, uniqueId, chapterNum, needPower)
//         std::string uniqueId; int chapterNum = 0; double needPower = 0;
//     };
//
// Components use COMPONENT (engine/scene/Component.h) instead. Either comes first in the class and
// leaves it public. `EachField` calls visit(name, pointer to member) for each, which is the fast
// way; `Record` is the same list as data.

struct Record;

enum class FieldKind {
    boolean,
    int32,
    int64,
    float32,
    float64,
    text,
    vec2,
    vec3,
    quat,
    color,
    enumeration,
    reference,  // a Ref; files write the path of the object
    list,
    record,
    other  // a type that only its own room understands
};

// How values of one C++ type are read, written and walked.
struct FieldType {
    FieldKind kind = FieldKind::other;
    std::string_view name;

    // Reads a plain value; throws std::invalid_argument saying what was expected. Null for
    // references, lists and records.
    void (*parse)(void* value, std::string_view text) = nullptr;
    std::string (*write)(const void* value) = nullptr;

    const EnumInfo* enumeration = nullptr;

    // References.
    void (*refer)(void* value, SceneItem* item) = nullptr;  // item is of the right class or null
    SceneItem* (*target)(const void* value) = nullptr;
    const Record* (*targetRecord)() = nullptr;  // null when any SceneObject will do

    // Lists.
    const FieldType* element = nullptr;
    size_t (*size)(const void* list) = nullptr;
    void (*clear)(void* list) = nullptr;
    void* (*append)(void* list) = nullptr;
    void* (*at)(void* list, size_t index) = nullptr;

    const Record* record = nullptr;
};

struct Field {
    std::string_view name;
    const FieldType* type;
    void* (*address)(void* owner);
};

// The fields of a class, those of its base first.
struct Record {
    std::string_view name;
    const Record* base = nullptr;
    std::vector<Field> fields;

    const Field* Find(std::string_view field) const {
        for (const Field& f : fields)
            if (f.name == field)
                return &f;
        return nullptr;
    }
    bool IsA(const Record& other) const {
        for (const Record* r = this; r; r = r->base)
            if (r == &other)
                return true;
        return false;
    }
};

template <class T>
const Record& RecordOf();
template <class T>
const FieldType& FieldTypeOf();

namespace fieldParsing {
void Parse(std::string_view text, bool& value);
void Parse(std::string_view text, int32_t& value);
void Parse(std::string_view text, int64_t& value);
void Parse(std::string_view text, float& value);
void Parse(std::string_view text, double& value);
void Parse(std::string_view text, std::string& value);
void Parse(std::string_view text, Vec2& value);
void Parse(std::string_view text, Vec3& value);
void Parse(std::string_view text, Quat& value);  // Euler angles
void Parse(std::string_view text, Color& value);
int ParseMember(std::string_view text, const EnumInfo& info);

std::string Write(bool value);
std::string Write(int32_t value);
std::string Write(int64_t value);
std::string Write(float value);
std::string Write(double value);
std::string Write(const std::string& value);
std::string Write(Vec2 value);
std::string Write(Vec3 value);
std::string Write(Quat value);
std::string Write(Color value);
}  // namespace fieldParsing

// The name of a class without its namespaces; it may be only declared.
template <class T>
std::string_view ClassName() {
    std::string_view text = __PRETTY_FUNCTION__;  // "... ClassName() [T = Mover]"
    text = text.substr(text.rfind("T = ") + 4);
    text = text.substr(0, text.size() - 1);
    size_t space = text.rfind("::");
    return space == text.npos ? text : text.substr(space + 2);
}
// The fields of a component class; null when no component has that name.
const Record* ComponentRecord(std::string_view className);

template <class T>
struct IsRef : std::false_type {};
template <class T>
struct IsRef<Ref<T>> : std::true_type {};
template <class T>
struct IsList : std::false_type {};
template <class T>
struct IsList<std::vector<T>> : std::true_type {};
template <class T>
concept HasFields = requires { typename T::FieldsOfSelf; };

// Rooms teach the list a type of their own by specialising this: a static `Make()` that returns a
// FieldType of kind `other` (or a plain one with parse and write).
template <class T>
struct CustomFieldType;

template <class T>
FieldType MakeFieldType() {
    FieldType type;
    auto plain = [&type](FieldKind kind, std::string_view name) {
        type.kind = kind;
        type.name = name;
    };
    if constexpr (requires { CustomFieldType<T>::Make(); }) {
        return CustomFieldType<T>::Make();
    } else if constexpr (std::is_enum_v<T>) {
        plain(FieldKind::enumeration, EnumOf<T>().typeName);
        type.enumeration = &EnumOf<T>();
        type.parse = [](void* value, std::string_view text) {
            *static_cast<T*>(value) = T(fieldParsing::ParseMember(text, EnumOf<T>()));
        };
        type.write = [](const void* value) { return EnumName(*static_cast<const T*>(value)); };
    } else if constexpr (IsRef<T>::value) {
        using Target = typename T::Target;
        plain(FieldKind::reference, "reference");
        type.refer = [](void* value, SceneItem* item) { static_cast<T*>(value)->PointTo(item); };
        type.target = [](const void* value) -> SceneItem* {
            return static_cast<const T*>(value)->Item();
        };
        type.targetRecord = [] { return ComponentRecord(ClassName<Target>()); };
    } else if constexpr (IsList<T>::value) {
        using Element = typename T::value_type;
        plain(FieldKind::list, "list");
        type.element = &FieldTypeOf<Element>();
        type.size = [](const void* list) { return static_cast<const T*>(list)->size(); };
        type.clear = [](void* list) { static_cast<T*>(list)->clear(); };
        if constexpr (!std::is_same_v<Element, bool>) {
            type.append = [](void* list) -> void* {
                return &static_cast<T*>(list)->emplace_back();
            };
            type.at = [](void* list, size_t i) -> void* { return &(*static_cast<T*>(list))[i]; };
        }
    } else if constexpr (HasFields<T>) {
        plain(FieldKind::record, RecordOf<T>().name);
        type.record = &RecordOf<T>();
    } else if constexpr (requires(T& v) { fieldParsing::Parse("", v); }) {
        if constexpr (std::is_same_v<T, bool>)
            plain(FieldKind::boolean, "true or false");
        else if constexpr (std::is_same_v<T, int32_t>)
            plain(FieldKind::int32, "whole number");
        else if constexpr (std::is_same_v<T, int64_t>)
            plain(FieldKind::int64, "whole number");
        else if constexpr (std::is_same_v<T, float>)
            plain(FieldKind::float32, "number");
        else if constexpr (std::is_same_v<T, double>)
            plain(FieldKind::float64, "number");
        else if constexpr (std::is_same_v<T, std::string>)
            plain(FieldKind::text, "text");
        else if constexpr (std::is_same_v<T, Vec2>)
            plain(FieldKind::vec2, "x y");
        else if constexpr (std::is_same_v<T, Vec3>)
            plain(FieldKind::vec3, "x y z");
        else if constexpr (std::is_same_v<T, Quat>)
            plain(FieldKind::quat, "angles x y z");
        else
            plain(FieldKind::color, "colour");
        type.parse = [](void* value, std::string_view text) {
            fieldParsing::Parse(text, *static_cast<T*>(value));
        };
        type.write = [](const void* value) {
            return fieldParsing::Write(*static_cast<const T*>(value));
        };
    } else {
        plain(FieldKind::other, ClassName<T>());
    }
    return type;
}

template <class T>
const FieldType& FieldTypeOf() {
    static const FieldType type = MakeFieldType<T>();
    return type;
}

template <class Owner, auto member>
void* FieldAddress(void* owner) {
    return &(static_cast<Owner*>(owner)->*member);
}

template <class T>
const Record& RecordOf() {
    static const Record record = [] {
        Record r;
        r.name = T::FieldsName();
        if constexpr (!std::is_void_v<typename T::FieldsBase>) {
            r.base = &RecordOf<typename T::FieldsBase>();
            r.fields = r.base->fields;
        }
        T::ListFields(r.fields);
        return r;
    }();
    return record;
}

template <class C, class M>
M MemberTypeOf(M C::*);

#define BRANNIC_VISIT(field) visit(#field, &FieldsOfSelf::field);
#define BRANNIC_LIST(field)                                                               \
    list.push_back({#field, &FieldTypeOf<decltype(MemberTypeOf(&FieldsOfSelf::field))>(), \
                    &FieldAddress<FieldsOfSelf, &FieldsOfSelf::field>});

#define BRANNIC_FIELDS(Class, BaseClass, ...)                             \
public:                                                                   \
    using FieldsOfSelf = Class;                                           \
    using FieldsBase = BaseClass;                                         \
    static std::string_view FieldsName() { return #Class; }               \
    /* Own fields only; those of the base have their own list. */         \
    template <class Visitor>                                              \
    static void EachOwnField([[maybe_unused]] Visitor&& visit) {          \
        FOR_EACH(BRANNIC_VISIT, __VA_ARGS__)                              \
    }                                                                     \
    /* A template, so that only those who ask for the list compile it. */ \
    template <class List>                                                 \
    static void ListFields([[maybe_unused]] List& list) {                 \
        FOR_EACH(BRANNIC_LIST, __VA_ARGS__)                               \
    }

#define FIELDS(Class, ...) BRANNIC_FIELDS(Class, void, __VA_ARGS__)
#define FIELDS_WITH_BASE(Class, BaseClass, ...) BRANNIC_FIELDS(Class, BaseClass, __VA_ARGS__)

// Calls visit(name, pointer to member) for each field, those of the base classes first.
template <class T, class Visitor>
void EachField(Visitor&& visit) {
    if constexpr (!std::is_void_v<typename T::FieldsBase>)
        EachField<typename T::FieldsBase>(visit);
    T::EachOwnField(visit);
}
