#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

// An enumeration is written once and known by its names as well:
//
//     ENUM(Element, none, fire, water = 5, nature)            at namespace scope
//     ENUM_MEMBER(Type, weapon, armor)                        inside a class
//
//     EnumName(Element::fire) == "fire"      ParseEnum<Element>("water") == Element::water
//
// Numbers without a member are allowed values; they print as digits.
class EnumInfo {
public:
    // From the text between the brackets; values behind "=" are plain whole numbers.
    EnumInfo(std::string_view typeName, std::string_view members);

    std::string_view typeName;
    struct Member {
        std::string name;
        int value;
    };
    std::vector<Member> members;

    const std::string* Name(int value) const;
    std::optional<int> Value(std::string_view name) const;
};

#define BRANNIC_ENUM(Prefix, Type, ...)                  \
    enum class Type : int { __VA_ARGS__ };               \
    Prefix const EnumInfo& EnumInfoOf(Type) {            \
        static const EnumInfo info(#Type, #__VA_ARGS__); \
        return info;                                     \
    }
#define ENUM(Type, ...) BRANNIC_ENUM(inline, Type, __VA_ARGS__)
#define ENUM_MEMBER(Type, ...) BRANNIC_ENUM(friend, Type, __VA_ARGS__)

template <class E>
const EnumInfo& EnumOf() {
    return EnumInfoOf(E{});
}

template <class E>
std::string EnumName(E value) {
    const std::string* name = EnumOf<E>().Name(int(value));
    return name ? *name : std::to_string(int(value));
}

template <class E>
std::optional<E> ParseEnum(std::string_view name) {
    if (auto value = EnumOf<E>().Value(name))
        return E(*value);
    return std::nullopt;
}

// All members in the order they were written.
template <class E>
std::vector<E> EnumValues() {
    std::vector<E> values;
    for (const auto& member : EnumOf<E>().members)
        values.push_back(E(member.value));
    return values;
}
