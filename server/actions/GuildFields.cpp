/*
 * Finds the guild of the player who asks, and takes a guild's name, mark, texts and join type from
 * the request body. A field that the body leaves out stays as it was.
 */
#include "server/actions/GuildFields.h"

#include "server/base/Input.h"

namespace server {

Membership OwnGuild(const Call& call) {
    auto member = guilds::FindMember(call.db, call.player.userIdx);
    // A body without a `guildIdx` passes, as the member's own number stands in for it.
    if (!member || GetFieldInt(call.body, "guildIdx", member->guildIdx) != member->guildIdx)
        throw Refusal{reasons::noGuild,
                      Json::Object({{"updateUserInfo", Json::Object({{"guildIdx", 0}})},
                                    {"guildInfo", nullptr}})};
    return {guilds::Find(call.db, member->guildIdx).value(), member->rank};
}

void TakeNameAndMark(const Call& call, Guild& guild) {
    // A new guild has no name yet, so for it the name is required even if the body lacks one.
    if (call.body.Has("guildName") || guild.name.empty()) {
        guild.name = Trimmed(call.Text("guildName"));
        Require(!guild.name.empty(), reasons::nameEmpty);
        Require(IsProperName(guild.name, GameConst::GuildNameLength), reasons::nameBad);
        Require(!guilds::IsNameTaken(call.db, guild.name, guild.guildIdx), reasons::nameTaken);
    }
    if (call.body["guildMarkIdx"].IsNumber())
        guild.mark = std::clamp(call.Int("guildMarkIdx"), 0, GuildRules::markCount - 1);
}

void TakeTextsAndJoinType(const Call& call, Guild& guild) {
    if (call.body.Has("guildDesc"))
        guild.description = CleanText(call.Text("guildDesc"), GameConst::GuildDescLength);
    // Checked outside the condition, so a new guild without a description is refused too, while
    // one that has a description may omit it.
    Require(!guild.description.empty(), reasons::textEmpty);
    if (call.body.Has("notice"))
        guild.notice = CleanText(call.Text("notice"), GameConst::GuildNoticeLength);
    guild.joinType = GetFieldInt(call.body, "joinType", guild.joinType);
    Require(guild.joinType >= 0 && guild.joinType <= int(GuildJoinType::closed), reasons::bad);
}

}  // namespace server
