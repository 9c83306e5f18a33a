/*
 * Answers the requests by which a player founds, finds, joins, asks for, leaves or dissolves a
 * guild. The handlers look up the present membership in the database, check the rules, and leave
 * most changes to guildLife. An entry ends by telling the game its new guild, an exit by setting
 * its `guildIdx` to 0. Founding, joining, asking and leaving first look whether the deed is
 * already done, and then answer without doing it twice.
 */
#include "engine/text/Utf.h"
#include "server/actions/Action.h"
#include "server/actions/GuildFields.h"
#include "server/actions/GuildLife.h"
#include "server/actions/Payments.h"
#include "server/base/Dice.h"
#include "server/base/Input.h"

// Into a guild and out of it again.
namespace server {
namespace {
using namespace guildLife;

constexpr size_t mostListed = 50;

std::optional<Member> OwnMember(const Call& call) {
    return guilds::FindMember(call.db, call.player.userIdx);
}

Guild GuildNamedBy(const Call& call, std::string_view field) {
    auto guild = guilds::Find(call.db, call.Int(field));
    Require(guild.has_value(), reasons::guildGone);
    return *guild;
}

// The game does not count itself a member before it has the number.
void TellNewGuild(Call& call, int guildIdx) {
    call.UpdateUserInfo("guildIdx", guildIdx);
    TellGuild(call, guildIdx);
}

void SetUpGuild(Call& call) {
    // A master whose guild already bears the requested name is asking again, so the guild is only
    // told once more and no gems are taken. Anyone else in a guild is refused.
    if (auto own = OwnMember(call)) {
        Require(own->rank == GuildRank::master &&
                    guilds::Find(call.db, own->guildIdx)->name == Trimmed(call.Text("guildName")),
                reasons::inGuild);
        return TellNewGuild(call, own->guildIdx);
    }
    Guild guild;
    TakeNameAndMark(call, guild);
    TakeTextsAndJoinType(call, guild);
    guild.created = call.now;
    guild.nextVisit = call.now + minute;
    // The save has to come before AddMember and TellNewGuild, which need the number of the new
    // guild.
    guilds::Save(call.db, guild);
    // A member may not ask to join elsewhere, so the founder's open requests go.
    WithdrawAll(call, call.player.userIdx);
    guilds::AddMember(call.db, guild.guildIdx, call.player.userIdx, GuildRank::master);
    Announce(call, guild, "[{0}] 길드가 창설되었습니다.", {guild.name});
    payments::TakeGems(call, GameConst::GuildSetUpPrice);
    TellNewGuild(call, guild.guildIdx);
}

void TellGuilds(Call& call, const std::vector<Guild>& found) {
    Json list = Json::Array();
    for (const Guild& guild : found)
        list.Add(GuildJson(guild));
    call.reply.Set("guildInfos", std::move(list));
}

void GetGuildsForJoin(Call& call) {
    std::vector<int> asked = guilds::GuildsAskedBy(call.db, call.player.userIdx);
    // An empty search text is found in every name, so it filters nothing; "FOX" finds "Red Foxes",
    // since both sides are lowered.
    std::string part = ToLower(Trimmed(CutUtf16(call.Text("searchGuildName"), 64)));
    std::vector<Guild> found = guilds::ByLevel(call.db);
    // A guild stays only if it passes every test. One that the player has already asked is
    // dropped, and a search for the closed type finds nothing.
    std::erase_if(found, [&](const Guild& guild) {
        return guild.joinType != call.Int("joinType") || guild.Joins(GuildJoinType::closed) ||
               !guild.HasRoom() || std::ranges::count(asked, guild.guildIdx) ||
               ToLower(guild.name).find(part) == std::string::npos;
    });
    // Shuffled before the cut, so that with more than fifty matches it isn't always the highest
    // levels that are shown. The dice start from the player and the time.
    Dice{call.player.userIdx, call.now}.Shuffle(found);
    // The smaller number matters: resizing twelve matches to fifty would add 38 blank guilds.
    found.resize(std::min(found.size(), mostListed));
    TellGuilds(call, found);
}

void JoinGuild(Call& call) {
    auto own = OwnMember(call);
    Require(!own || own->guildIdx == call.Int("guildIdx"), reasons::inGuild);
    Guild guild = GuildNamedBy(call, "guildIdx");
    // Someone already in this guild skips the checks, as his own joining may have taken the last
    // place.
    if (!own) {
        Require(guild.Joins(GuildJoinType::atOnce), reasons::joinTypeChanged);
        Require(guild.HasRoom(), reasons::guildFull);
        Admit(call, guild, call.player.userIdx, call.player.userIdx);
    }
    TellNewGuild(call, guild.guildIdx);
}

void RequestGuild(Call& call) {
    Require(!OwnMember(call), reasons::inGuild);
    Guild guild = GuildNamedBy(call, "guildIdx");
    std::vector<int> asked = guilds::GuildsAskedBy(call.db, call.player.userIdx);
    // A request that is still open is left alone before the other checks, so asking again succeeds
    // even if the guild has filled up or the player is at the limit since.
    if (std::ranges::count(asked, guild.guildIdx))
        return;
    Require(guild.Joins(GuildJoinType::byApproval), reasons::joinTypeChanged);
    Require(guild.HasRoom(), reasons::guildFull);
    Require(asked.size() < GuildRules::maxOpenRequests, reasons::requestsFull);
    Apply(call, {call.player.userIdx, guild.guildIdx});
}

void CancelRequestGuild(Call& call) {
    Withdraw(call, {call.player.userIdx, call.Int("guildIdx")}, call.player.userIdx);
}

void GetGuildsJoinRequest(Call& call) {
    std::vector<Guild> asked;
    // Relies on each open request naming a guild that still exists; value() throws otherwise.
    for (int guildIdx : guilds::GuildsAskedBy(call.db, call.player.userIdx))
        asked.push_back(guilds::Find(call.db, guildIdx).value());
    TellGuilds(call, asked);
}

// The notice is for the members.
void GetOtherGuildInfo(Call& call) {
    call.reply.Set("otherGuildInfo",
                   GuildJson(GuildNamedBy(call, "otherGuildIdx")).Set("notice", ""));
}

void OutGuild(Call& call) {
    // Without a guild there is nothing to leave, and the game is just told so.
    if (OwnMember(call)) {
        auto [guild, rank] = OwnGuild(call);
        Require(rank != GuildRank::master, reasons::noRight);
        Release(call, guild, call.player.userIdx, call.player.userIdx);
    }
    call.UpdateUserInfo("guildIdx", 0);
}

void DestroyGuild(Call& call) {
    if (OwnMember(call)) {
        auto [guild, rank] = OwnGuild(call);
        Require(rank == GuildRank::master, reasons::noRight);
        // With one member left that is the master himself, so dissolving puts nobody else out.
        Require(guild.memberCount == 1, reasons::membersFirst);
        Dissolve(call, guild);
    }
    call.UpdateUserInfo("guildIdx", 0);
}

// All are of the ordinary kind, so each handler has to bear being asked again by itself.
constexpr Action actions[] = {{"/setUpGuild", SetUpGuild},
                              {"/getGuildsForJoin", GetGuildsForJoin},
                              {"/joinGuild", JoinGuild},
                              {"/requestGuild", RequestGuild},
                              {"/cancelRequestGuild", CancelRequestGuild},
                              {"/getGuildsJoinRequest", GetGuildsJoinRequest},
                              {"/getOtherGuildInfo", GetOtherGuildInfo},
                              {"/outGuild", OutGuild},
                              {"/destroyGuild", DestroyGuild}};
}  // namespace

Actions GuildEntryActions() { return actions; }

}  // namespace server
