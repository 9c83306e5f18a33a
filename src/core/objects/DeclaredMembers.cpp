/*
 * Keeps a table of declared members by class name and answers from it which members a class has of
 * its own and which record a name stands for. Declarations must come before the first question
 * about their class, because the member list is built once and then kept.
 */
#include "core/objects/DeclaredMembers.h"

#include <map>
#include <unordered_map>

#include "engine/base/TypeName.h"

namespace {
struct Declared {
    const Record& (*type)();
    std::vector<Member> members;
};

// Made on first use, so declarations can run during program start in whatever order the source
// files are initialised.
std::map<std::string, Declared, std::less<>>& Classes() {
    static std::map<std::string, Declared, std::less<>> classes;
    return classes;
}

std::string NameOf(std::type_index type) {
    return type == typeid(std::string) ? "string" : TypeName(type);
}
}  // namespace

TypeArr TypeArr::Of(const std::vector<std::any>& values) {
    TypeArr list;
    for (const std::any& value : values)
        list.types.emplace_back(value.type());
    return list;
}

int TypeArr::HasCodeCombine(int value1, int value2) {
    // Unsigned arithmetic lets large hashes wrap round, where int would overflow; 1 and 2 give 31
    // + 2 + 16337 = 16370.
    return int(31u * unsigned(value1) + unsigned(value2) + 16337u);
}

int TypeArr::GetHashCode() const {
    int hash = types.empty() ? -1 : int(types[0].hash_code());
    for (size_t i = 1; i < types.size(); i++)
        hash = HasCodeCombine(hash, int(types[i].hash_code()));
    return hash;
}

std::string TypeArr::Names(std::string_view separator) const {
    std::string text;
    for (std::type_index type : types)
        text.append(text.empty() ? "" : separator).append(NameOf(type));
    return text;
}

void ReflectionUtil::Declare(std::string_view className, const Record& (*type)(),
                             std::vector<Member> members) {
    Classes()[std::string(className)] = {type, std::move(members)};
}

const std::vector<Member>& ReflectionUtil::OwnMembers(const Record& type) {
    static std::unordered_map<const Record*, std::vector<Member>> known;
    // References to the entries stay valid as this map grows, so callers may keep the returned
    // list.
    auto [entry, isNew] = known.try_emplace(&type);
    std::vector<Member>& members = entry->second;
    if (!isNew)
        return members;
    // The base's fields stand first in the list: with 3 of them among 5, only entries 3 and 4 are
    // taken.
    for (size_t i = type.base ? type.base->fields.size() : 0; i < type.fields.size(); i++) {
        Member& member = members.emplace_back();
        member.name = type.fields[i].name;
        member.type = type.fields[i].type;
        member.address = type.fields[i].address;
    }
    // The records are compared as well, so a different class of the same name does not receive
    // these members.
    if (auto declared = Classes().find(type.name);
        declared != Classes().end() && &declared->second.type() == &type)
        members.insert(members.end(), declared->second.members.begin(),
                       declared->second.members.end());
    return members;
}

const Record* vn::GetGlobalType(std::string_view s) {
    auto declared = Classes().find(s);
    return declared != Classes().end() ? &declared->second.type() : ComponentRecord(s);
}
