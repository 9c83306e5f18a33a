#pragma once

#include <string>

#include "core/io/Json.h"
#include "engine/base/Fields.h"
#include "engine/text/DateTime.h"

// What any reply or push may say about the player, beside what was asked. Whatever can't be read
// fails with a format error; what was applied before stays.
namespace ReplySections {

void Apply(const Json& reply);

// Sets plain fields of the player's record by their names, and saves none of them.
void OnUpdateUserInfo(const Json& updateUserInfo);
// Sets one such field of `record`. Lists and nested records are left alone.
void SetField(const Field& field, void* record, const Json& value);
// The kind of item that a section is named after: "material" for "materials". Empty for any other.
std::string GetPluralToSingular(const std::string& plural);
// Tells the player what happened in the guild meanwhile.
void OnReservedGuildInfos(const Json& reservedGuildInfos);

DateTimeOffset ReadDate(const Json& date);  // at the game's offset; a missing one fails
// The server writes a line break as a backslash and an "n".
std::string WithLineBreaks(std::string text);

}  // namespace ReplySections
