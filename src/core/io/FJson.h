/*
 * Maps C++ values to a Json tree and back, choosing the treatment by type at compile time. Read
 * and Write each run through a chain of type tests and call themselves for the contents of
 * optionals, lists, maps and records; the last branch walks a record's members through EachField.
 * Serialize and Deserialize add the step between tree and text.
 */
#pragma once

#include <array>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "core/Error.h"
#include "core/collections/OrderedMap.h"
#include "core/io/Json.h"
#include "core/log/Trace.h"
#include "engine/base/Fields.h"
#include "engine/text/DateTime.h"

// Turns records into JSON and back by the field list of their class. Fields that the text does not
// name keep their values; unknown ones are skipped.
//
//     std::string text = FJson::Serialize(hero);
//     auto hero = FJson::Deserialize<CharacterInfo>(text);
//     FJson::Read(json["userInfo"], record);
//
// Dates are written "yyyy-MM-dd HH:mm:ss" as their own clock shows them, and read as Korean time
// unless they say otherwise; a plain DateTime keeps the reading alone. Enumerations are written by
// name and read by name or number.
namespace FJson {

template <class T>
void Read(const Json& json, T& value);
template <class T>
Json Write(const T& value);

namespace detail {
template <class T>
struct IsMap : std::false_type {};
// Matches only the map with its default hash; one with a hash of its own is not taken for a map
// here.
template <class K, class V>
struct IsMap<OrderedMap<K, V>> : std::true_type {};
template <class K, class V>
struct IsMap<std::map<K, V>> : std::true_type {};
template <class T>
struct IsMaybe : std::false_type {};  // may be missing: null in the text
// Make puts in a fresh default value for Read to fill, so T needs a default constructor.
template <class T>
struct IsMaybe<std::optional<T>> : std::true_type {
    static void Make(std::optional<T>& value) { value.emplace(); }
};
template <class T>
struct IsMaybe<std::shared_ptr<T>> : std::true_type {
    static void Make(std::shared_ptr<T>& value) { value = std::make_shared<T>(); }
};
template <class T>
struct IsArray : std::false_type {};
template <class T, size_t n>
struct IsArray<std::array<T, n>> : std::true_type {};

// Field names are texts, so other keys have to be parsed. An enumeration is tried by name first,
// and a text such as "3" that is no name is read as a number. A text that is neither makes
// std::stoi throw its own exception, not an Error.
template <class K>
K KeyFrom(const std::string& text) {
    if constexpr (std::is_enum_v<K>) {
        if (auto key = ParseEnum<K>(text))
            return *key;
        return K(std::stoi(text));
    } else if constexpr (std::is_integral_v<K>) {
        return K(std::stoll(text));
    } else {
        return text;
    }
}
// Must give a text that KeyFrom turns back into the same key.
template <class K>
std::string KeyText(const K& key) {
    if constexpr (std::is_enum_v<K>)
        return EnumName(key);
    else if constexpr (std::is_integral_v<K>)
        return std::to_string(key);
    else
        return key;
}
}  // namespace detail

// The first matching branch wins, and order matters: bool and int64_t are integral too and must
// come before the general integer branch. A throw midway leaves the parts already read changed.
template <class T>
void Read(const Json& json, T& value) {
    using namespace detail;
    if constexpr (IsMaybe<T>::value) {
        if (json.IsNull()) {
            value = {};
        } else {
            // A new object replaces the old one, so fields missing from the text get their
            // defaults and not the old values. Others that share the old pointer keep the old
            // object.
            IsMaybe<T>::Make(value);
            Read(json, *value);
        }
    } else if constexpr (std::is_same_v<T, bool>) {
        value = json.IsNumber() ? json.AsNumber() != 0 : json.AsBool();
    } else if constexpr (std::is_enum_v<T>) {
        if (!json.IsText())
            value = T(json.AsInt());
        else if (auto member = ParseEnum<T>(json.AsText()))
            value = *member;
        else
            throw Error(ErrorKind::format, "unknown " + std::string(EnumOf<T>().typeName) + " \"" +
                                               json.AsText() + "\"");
    } else if constexpr (std::is_same_v<T, int64_t>) {
        value = json.AsLong();
    } else if constexpr (std::is_integral_v<T>) {
        value = T(json.AsInt());
    } else if constexpr (std::is_floating_point_v<T>) {
        value = T(json.AsNumber());
    } else if constexpr (std::is_same_v<T, std::string>) {
        // A number or an object where a text belongs is kept as its JSON text.
        value = json.IsText() || json.IsNull() ? json.AsText() : json.Text();
    } else if constexpr (std::is_base_of_v<DateTimeOffset, T>) {
        auto date = DateTimeOffset::Parse(json.AsText());
        // An unreadable date is an error unless it is null, which falls back to the default date.
        if (!date && !json.IsNull())
            throw Error(ErrorKind::format, "no date: \"" + json.AsText() + "\"");
        value = date.value_or(DateTimeOffset());
    } else if constexpr (IsArray<T>::value) {
        const auto& items = json.Items();
        // Items beyond the array are left out, and places beyond the list keep their values: two
        // items change the first two places of four.
        for (size_t i = 0; i < value.size() && i < items.size(); ++i)
            Read(items[i], value[i]);
    } else if constexpr (IsMap<T>::value) {
        // Maps, like lists below, are emptied first and end up with only what the text holds,
        // unlike records and arrays.
        value = {};
        for (const Json::Field& field : json.GetFields())
            Read(field.value, value[KeyFrom<typename T::key_type>(field.name)]);
    } else if constexpr (IsList<T>::value) {
        value.clear();
        if (!json.IsNull())
            for (const Json& item : json.Items())
                Read(item, value.emplace_back());
    } else {
        static_assert(HasFields<T>, "records need a field list");
        EachField<T>([&](const char* name, auto member) {
            if (const Json* field = json.Find(name))
                Read(*field, value.*member);
        });
    }
}

// Builds the tree that Read takes apart. An empty optional or pointer is written as null and not
// left out, so reading it back empties the target too.
template <class T>
Json Write(const T& value) {
    using namespace detail;
    if constexpr (IsMaybe<T>::value) {
        return value ? Write(*value) : Json();
    } else if constexpr (std::is_enum_v<T>) {
        return EnumName(value);
    } else if constexpr (std::is_arithmetic_v<T> || std::is_same_v<T, std::string>) {
        return value;
    } else if constexpr (std::is_base_of_v<DateTimeOffset, T>) {
        // The pattern ends at whole seconds, so fractions are dropped.
        return value.ToString("yyyy-MM-dd HH:mm:ss");
    } else if constexpr (IsMap<T>::value) {
        Json json = Json::Object();
        for (const auto& [key, item] : value)
            json.Set(KeyText(key), Write(item));
        return json;
    } else if constexpr (IsList<T>::value || IsArray<T>::value) {
        Json json = Json::Array();
        for (const auto& item : value)
            json.Add(Write(item));
        return json;
    } else {
        static_assert(HasFields<T>, "records need a field list");
        Json json = Json::Object();
        EachField<T>([&](const char* name, auto member) { json.Set(name, Write(value.*member)); });
        return json;
    }
}

template <class T>
std::string Serialize(const T& value) {
    return Write(value).Text();
}
// Starts from a default value, so members that the text doesn't name keep the defaults of T. To
// lay a text over an existing record, call Read instead.
template <class T>
T Deserialize(std::string_view text) {
    T value{};
    Read(Json::Parse(text), value);
    return value;
}

// --- no caller in the game yet
template <class... Values>
void DebugLogWarn(const Values&... values) {
    vn::traceWarn("|-FJSON-|", values...);
}

}  // namespace FJson
