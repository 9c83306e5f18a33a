#pragma once

#include <concepts>
#include <exception>
#include <ranges>
#include <sstream>
#include <string>
#include <string_view>
#include <tuple>
#include <vector>

#include <memory>
#include "core/io/Crypto.h"
#include "engine/base/Fields.h"
#include "engine/math/Rect.h"

class BigDouble;
struct Vec2Int;

// The text of any value as the log shows it: [1,2], [{key:value}], v3(1, 2.5, 0), and records with
// their fields.
namespace valueText {

std::string OfNumber(double value);
std::string OfNumber(float value);
std::string OfBytes(ByteView bytes, std::string_view separator);
std::string OfField(const FieldType& type, const void* value);  // a reference or a room's own type

// Deeper than this only "..." is written, so containers that hold themselves come to an end.
constexpr int MaxDepth = 8;

template <class T>
concept Text = std::convertible_to<const T&, std::string_view>;
template <class T>
concept Pair = requires(const T& pair) {
    pair.first;
    pair.second;
};
// Holds one value or none: an optional or a shared record.
template <class T>
concept Holder = requires(const T& holder) {
    static_cast<bool>(holder);
    sizeof(*holder);
};

// Of a list "[a,b]", of a map "[{key:value}]".
template <class T, class TextOf>
std::string OfItems(const T& items, std::string_view separator, TextOf textOf) {
    std::string text = "[";
    std::string_view between;
    for (const auto& item : items) {
        text += between;
        between = separator;
        if constexpr (Pair<std::ranges::range_value_t<const T>> &&
                      requires { typename T::key_type; })
            text += "{" + textOf(item.first) + ":" + textOf(item.second) + "}";
        else
            text += textOf(item);
    }
    return text + "]";
}

}  // namespace valueText

namespace vn {

// A tuple or pair; with `checkBaseTypes` also a class that is derived from a tuple.
template <class T>
constexpr bool isValueTupleType(bool checkBaseTypes = false) {
    return requires { std::tuple_size<T>::value; } ||
           (checkBaseTypes &&
            requires(const T& derived) { []<class... V>(const std::tuple<V...>&) {}(derived); });
}
// A tuple that is held by a pointer.
template <class T>
constexpr bool isTupleType(bool checkBaseTypes = false) {
    if constexpr (requires { typename std::pointer_traits<T>::element_type; })
        return isValueTupleType<typename std::pointer_traits<T>::element_type>(checkBaseTypes);
    else
        return false;
}

template <class T>
std::string I(const T& o, std::string_view separator = ",", int depth = 0) {
    using namespace valueText;
    if (depth > MaxDepth)
        return "...";
    if constexpr (std::same_as<T, std::nullptr_t>) {
        return "null";
    } else if constexpr (std::same_as<T, bool>) {
        return o ? "True" : "False";
    } else if constexpr (std::same_as<T, char>) {
        return std::string(1, o);
    } else if constexpr (std::floating_point<T>) {
        return OfNumber(o);
    } else if constexpr (std::integral<T>) {
        return std::to_string(o);
    } else if constexpr (std::is_pointer_v<T> && !Text<T>) {
        if constexpr (!Holder<T>)
            return std::is_function_v<std::remove_pointer_t<T>> ? "function" : "object";
        else
            return o ? I(*o, separator, depth) : "null";
    } else if constexpr (IsRef<T>::value || requires { CustomFieldType<T>::Make(); }) {
        return OfField(FieldTypeOf<T>(), &o);
    } else if constexpr (Text<T>) {
        if constexpr (std::is_pointer_v<T>)
            return o ? std::string(o) : "null";
        else
            return std::string(std::string_view(o));
    } else if constexpr (std::is_enum_v<T>) {
        if constexpr (requires { EnumInfoOf(o); })
            return EnumName(o);
        else
            return std::to_string(int(o));
    } else if constexpr (std::same_as<T, Bytes>) {
        return OfBytes(o, separator);
    } else if constexpr (std::same_as<T, Vec3>) {
        return "v3(" + I(o.x) + ", " + I(o.y) + ", " + I(o.z) + ")";
    } else if constexpr (std::same_as<T, Vec2> || std::same_as<T, Vec2Int>) {
        return "v2(" + I(o.x) + ", " + I(o.y) + ")";
    } else if constexpr (std::same_as<T, Rect>) {
        return "rect(" + I(o.x) + ", " + I(o.y) + ", " + I(o.width) + ", " + I(o.height) + ")";
    } else if constexpr (std::same_as<T, Quat> || std::same_as<T, Color>) {
        return fieldParsing::Write(o);
    } else if constexpr (std::same_as<T, BigDouble>) {
        return "Big(" + o.ToString() + ")";
    } else if constexpr (requires { o.Text(); }) {
        return o.Text();
    } else if constexpr (requires { o.ToString(); }) {
        return o.ToString();
    } else if constexpr (requires { o.what(); }) {
        return o.what();
    } else if constexpr (requires { o.string(); }) {
        return o.string();  // a path, which is also a list of paths
    } else if constexpr (requires { o.Get(); }) {
        return I(o.Get(), separator, depth);
    } else if constexpr (requires { o.Name(); }) {
        return std::string(o.Name());  // a component goes by its object
    } else if constexpr (std::ranges::range<const T>) {
        return OfItems(o, separator,
                       [&](const auto& item) { return I(item, separator, depth + 1); });
    } else if constexpr (HasFields<T>) {
        if (depth > 2)
            return std::string(T::FieldsName());
        std::string text = std::string(T::FieldsName()) + "{ ", between;
        EachField<T>([&](const char* name, auto member) {
            text += between + name + " = " + I(o.*member, separator, depth + 1);
            between = std::string(separator) + " ";
        });
        return text + " }";
    } else if constexpr (Holder<T>) {
        return o ? I(*o, separator, depth) : "null";
    } else if constexpr (isValueTupleType<T>()) {
        std::string text = "(", between;
        std::apply(
            [&](const auto&... items) {
                ((text += between + I(items, separator, depth + 1), between = separator), ...);
            },
            o);
        return text + ")";
    } else if constexpr (requires(std::ostream& out) { out << o; }) {
        std::ostringstream text;
        text << o;
        return text.str();
    } else if constexpr (requires { std::string_view(o.name); }) {
        return std::string(o.name);
    } else {
        return "object";
    }
}

}  // namespace vn
