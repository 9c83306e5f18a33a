/*
 * Turns lists of mixed classes into JSON and back by way of a table from class name to a pair of
 * functions. `Register` fills the table, writing tries the entries until one accepts the element,
 * and reading looks up the name stored under "__type__". The reading side therefore needs the same
 * classes registered as the writing side. The free functions add the step between JSON and text or
 * bytes.
 */
#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "core/io/FJson.h"
#include "core/io/VnSecurity.h"

// Lists whose elements are of several classes: each is marked with the name of its own. Only
// classes that were registered for the list's base can be made.
template <class Base>
class TypedList {
public:
    using Items = std::vector<std::shared_ptr<Base>>;

    // T must derive from Base and be default-constructible. Returns the list itself so that calls
    // can be chained; registering a class again just replaces its entry.
    template <class T>
    TypedList& Register() {
        types[std::string(T::FieldsName())] = {Write<T>, Read<T>};
        return *this;
    }

    // Keeps the order of the items. No pointer may be null, as each is dereferenced.
    Json GenerateJSONObjectArrayFromTypedList(const Items& items) const {
        Json array = Json::Array();
        for (const auto& item : items)
            array.Add(Tagged(*item));
        return array;
    }

    // None when it is no array. An element that names no class is a Base; an unknown name fails.
    std::optional<Items> FromJson(const Json& json) const {
        if (!json.IsArray())
            return std::nullopt;
        Items items;
        for (const Json& element : json.Items()) {
            // Decided at compile time: an abstract Base, or one without fields, can't be made, so
            // `Read<Base>` must not even be instantiated for it.
            if constexpr (HasFields<Base> && !std::is_abstract_v<Base>)
                if (!element.Has("__type__")) {
                    items.push_back(Read<Base>(element));
                    continue;
                }
            auto type = types.find(GetFieldString(element, "__type__"));
            if (type == types.end())
                throw Error(ErrorKind::format,
                            "Not a known type: \"" + GetFieldString(element, "__type__") + "\"");
            items.push_back(type->second.read(element));
        }
        return items;
    }

private:
    // Plain function pointers whose signatures don't mention T, so entries for different classes
    // fit into one map.
    struct Type {
        std::optional<Json> (*write)(const Base&);
        std::shared_ptr<Base> (*read)(const Json&);
    };

    template <class T>
    static std::optional<Json> Write(const Base& item) {
        // Compares the exact class. An element of a class derived from T is turned down here,
        // since writing it as T would lose its own fields. The cast below relies on this test.
        if (typeid(item) != typeid(T))
            return std::nullopt;
        return FJson::Write(static_cast<const T&>(item));
    }
    template <class T>
    static std::shared_ptr<Base> Read(const Json& json) {
        auto item = std::make_shared<T>();
        FJson::Read(json, *item);
        return item;
    }

    Json Tagged(const Base& item) const {
        // The test in `Write` is exact, so at most one entry answers and the order of the map
        // doesn't matter.
        for (const auto& [name, type] : types)
            if (auto json = type.write(item)) {
                json->Set("__type__", name);
                return *json;
            }
        throw Error(ErrorKind::argument, "The class of an element is not registered.");
    }

    std::map<std::string, Type> types;
};

namespace VnJsonUtil {

// From a file that may be enciphered.
template <class T>
T ParseJsonBytes(ByteView bytes) {
    return FJson::Deserialize<T>(TextOf(VnSecurity::InstanceForLocal().DecryptJsonFile(bytes)));
}

template <class Base>
std::string SerializeTypedList(const TypedList<Base>& types,
                               const typename TypedList<Base>::Items& list) {
    return types.GenerateJSONObjectArrayFromTypedList(list).Text();
}
template <class Base>
std::optional<typename TypedList<Base>::Items> DeserializeTypedList(const TypedList<Base>& types,
                                                                    std::string_view s) {
    return types.FromJson(Json::Parse(s));
}

}  // namespace VnJsonUtil
