#pragma once

#include "core/Error.h"
#include "engine/base/Fields.h"
#include "engine/scene/Component.h"

// Reads and writes the fields of a record or component by name. Fields of its base count as its
// own.
namespace ReflectionUtil {

template <class T>
const Record& RecordOfObject(const T& object) {
    if constexpr (std::is_base_of_v<Component, T>)
        return *object.ClassType().record;
    else
        return RecordOf<T>();
}

inline const Field* __FindField(const Record& record, std::string_view fieldName) {
    return record.Find(fieldName);
}

// None when there is no such field; fails when it is of another type.
template <class V, class T>
V* FindFieldValue(T& object, std::string_view fieldName) {
    const Field* field = __FindField(RecordOfObject(object), fieldName);
    if (!field)
        return nullptr;
    if (field->type != &FieldTypeOf<V>())
        throw Error(ErrorKind::invalidCast,
                    std::string(fieldName) + " is a " + std::string(field->type->name));
    return static_cast<V*>(field->address(&object));
}

template <class V, class T>
V& __GetInstanceFieldValue(T& object, std::string_view fieldName) {
    if (V* value = FindFieldValue<V>(object, fieldName))
        return *value;
    throw Error(ErrorKind::argument,
                "Not Found Instance Field: " + std::string(RecordOfObject(object).name) + "." +
                    std::string(fieldName));
}
template <class T, class V>
void __SetInstanceFieldValue(T& object, std::string_view fieldName, V value) {
    __GetInstanceFieldValue<V>(object, fieldName) = std::move(value);
}

template <class T>
void CopyFields(const T& from, T& to) {
    EachField<T>([&](const char*, auto member) { to.*member = from.*member; });
}

// Every field whose name both have; they must be of one type.
template <class From, class To>
void CopyFieldsWhenExist(const From& from, To& to) {
    EachField<From>([&](const char* name, auto member) {
        using V = std::decay_t<decltype(from.*member)>;
        if (V* target = FindFieldValue<V>(to, name))
            *target = from.*member;
    });
}

}  // namespace ReflectionUtil
