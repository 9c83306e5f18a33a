#pragma once

#include "core/io/Json.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Label.h"
#include "player/GuildInfo.h"

// What the guild screens do alike. Whatever a player has typed is shown without its tags.
namespace GuildWidgets {

const Sprite* Mark(int markIdx);  // none for -1
void ShowMark(Image* image, std::optional<int> markIdx);
std::string NameWithMark(const std::string& guildName, std::optional<int> markIdx);
std::string RankName(int rank);  // "-" for somebody who is no member
void ShowSummary(const GuildInfo& guild, Label& name, Label& level, Label& master, Label& humanNum);

// Keeps markup and emoji out of an input, and counts what is in it.
void WatchInput(Component* owner, InputField& input, Label& counter, int limit);

Json OwnGuild();  // the body of a request about the player's guild
// A row of the player's log.
void Log(const char* type, const char* cause, const std::string& guildName,
         const std::string& result = {});

}  // namespace GuildWidgets
