/*
 * Turns the source text of an enumeration's member list into a table of names and numbers, then
 * searches it in both directions. The constructor fills `members`; Name and Value only read it.
 */
#include "engine/base/Enums.h"

#include <charconv>

namespace {
std::string_view Trim(std::string_view text) {
    size_t first = text.find_first_not_of(" \t\n\\"), last = text.find_last_not_of(" \t\n\\");
    return first == text.npos ? std::string_view() : text.substr(first, last - first + 1);
}
}  // namespace

EnumInfo::EnumInfo(std::string_view typeName, std::string_view text) : typeName(typeName) {
    int next = 0;
    while (!text.empty()) {
        size_t comma = text.find(',');
        std::string_view entry = text.substr(0, comma);
        text.remove_prefix(comma == text.npos ? text.size() : comma + 1);
        if (size_t equals = entry.find('='); equals != entry.npos) {
            std::string_view number = Trim(entry.substr(equals + 1));
            // A written number moves the counter: "none, fire, water = 5, nature" gives 0, 1, 5,
            // 6.
            std::from_chars(number.data(), number.data() + number.size(), next);
            entry = entry.substr(0, equals);
        }
        // A blank entry, as after a trailing comma, uses up no number.
        if (entry = Trim(entry); !entry.empty())
            members.push_back({std::string(entry), next++});
    }
}

const std::string* EnumInfo::Name(int value) const {
    // Shortcut for members whose number equals their position; others, like 5 above, need the
    // search.
    if (value >= 0 && value < int(members.size()) && members[value].value == value)
        return &members[value].name;
    for (const Member& member : members)
        if (member.value == value)
            return &member.name;
    return nullptr;
}

std::optional<int> EnumInfo::Value(std::string_view name) const {
    for (const Member& member : members)
        if (member.name == name)
            return member.value;
    return std::nullopt;
}
