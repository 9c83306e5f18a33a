/*
 * Answers the requests that members make about their guild. A handler first gets the asker's own
 * guild and rank, then checks the right and the values sent, and leaves the change and its news to
 * guildLife. Most end with TellGuild, so the reply shows the state after the change. Where the
 * wanted state is already reached, as with a member approved or expelled a moment ago, the change
 * is skipped and the reply still goes out.
 */
#include "data/tables/GuildBonusCsvData.h"
#include "engine/text/Format.h"
#include "server/actions/Action.h"
#include "server/actions/GuildFields.h"
#include "server/actions/GuildLife.h"
#include "server/actions/Payments.h"
#include "server/rules/GameTables.h"

// What members do in their guild, each as far as the rank allows.
namespace server {
namespace {
using namespace guildLife;

// Handlers that use this may rely on the right to manage; finer limits, such as who may expel
// whom, they check themselves.
Membership ManagedGuild(const Call& call) {
    Membership own = OwnGuild(call);
    Require(GuildRules::MayManage(own.rank), reasons::noRight);
    return own;
}

// The one whom the body names, if that is a member of the guild.
std::optional<Member> OtherMember(const Call& call, const Guild& guild) {
    // A player of another guild counts as nobody, so an officer's rights end at the own guild.
    auto other = guilds::FindMember(call.db, call.Int("otherUserIdx"));
    return other && other->guildIdx == guild.guildIdx ? other : std::nullopt;
}

void GetGuildInfo(Call& call) { TellGuild(call, OwnGuild(call).guild.guildIdx); }

void GetRequestMembers(Call& call) {
    int guildIdx = ManagedGuild(call).guild.guildIdx;
    call.reply.Set("requestMembers", MembersJson(call, guilds::Applicants(call.db, guildIdx)));
}

void ApproveMember(Call& call) {
    Guild guild = ManagedGuild(call).guild;
    int other = call.Int("otherUserIdx");
    // Somebody who is already in this guild needs no admission, so asking twice, or after another
    // officer, is no error.
    if (!OtherMember(call, guild)) {
        Require(!guilds::FindMember(call.db, other), reasons::inGuild);
        // Removing the request also proves that the player asked to join. WithdrawAll in Admit
        // then finds only the requests to other guilds.
        Require(guilds::RemoveRequest(call.db, {other, guild.guildIdx}), reasons::bad);
        Require(guild.HasRoom(), reasons::guildFull);
        Admit(call, guild, other, call.player.userIdx);
    }
    TellGuild(call, guild.guildIdx);
}

void RejectMember(Call& call) {
    Guild guild = ManagedGuild(call).guild;
    int other = call.Int("otherUserIdx");
    Require(!guilds::FindMember(call.db, other), reasons::inGuild);  // another officer was faster
    Reject(call, guild, other, call.player.userIdx);
    TellGuild(call, guild.guildIdx);
}

void SaveGuildInfo(Call& call) {
    auto [before, rank] = ManagedGuild(call);
    Guild guild = before;
    // A vice master's popup may send the mark along, which is no reason to refuse the rest.
    if (rank == GuildRank::master)
        TakeNameAndMark(call, guild);
    TakeTextsAndJoinType(call, guild);
    guilds::Save(call.db, guild);
    Json info = GuildJson(guild);
    // Compares what the games would see, so saving unchanged values sends no push.
    if (info != GuildJson(before))
        PushGuild(call, guild, call.player.userIdx);
    // Only a name that differs from the stored one costs gems; sending the same form again is
    // free, as the new name is then the stored one.
    if (guild.name != before.name) {
        Announce(call, guild, "길드 이름을 {0}로 변경하였습니다.", {guild.name});
        payments::TakeGems(call, GameConst::GuildRenamePrice);
    }
    call.reply.Set("guildInfo", info);
}

void SaveGuildMember(Call& call) {
    auto [guild, ownRank] = ManagedGuild(call);
    std::optional<Member> other = OtherMember(call, guild);
    // 0 is a valid rank, so a missing or non-numeric one becomes -1 and is refused below.
    int wanted = call.body["rank"].IsNumber() ? call.Int("rank") : -1;
    Require(other && wanted >= 0 && wanted <= int(GuildRank::member), reasons::bad);
    auto rank = GuildRank(wanted);
    // Who has handed the guild over and asks again is a vice master by then.
    bool isHandedOver = rank == GuildRank::master && other->rank == GuildRank::master;
    // Nobody changes their own rank, so a master can step down only by naming another. A repeated
    // hand-over passes here but finds the rank already set, and so changes nothing.
    Require((ownRank == GuildRank::master || isHandedOver) && other->userIdx != call.player.userIdx,
            reasons::noRight);
    if (other->rank != rank) {
        // A hand-over makes a vice master too, unless it goes to one.
        bool addsVice = rank != GuildRank::member && other->rank == GuildRank::member;
        // With two vice masters, making a plain member master gives three, as the old master joins
        // them; making one of the two master leaves two.
        auto vices = std::ranges::count(guilds::Members(call.db, guild.guildIdx, call.now),
                                        GuildRank::vice, &Member::rank);
        Require(!addsVice || vices < GuildRules::maxViceMasters, reasons::vicesFull);
        Appoint(call, guild, other->userIdx, rank, call.player.userIdx);
    }
    TellGuild(call, guild.guildIdx);
}

void KickOutGuildMember(Call& call) {
    auto [guild, rank] = ManagedGuild(call);
    // Whoever is no longer a member is simply gone already, and the reply shows the list without
    // that player.
    if (std::optional<Member> other = OtherMember(call, guild)) {
        Require(GuildRules::MayExpel(rank, other->rank), reasons::noRight);
        Release(call, guild, other->userIdx, call.player.userIdx);
    }
    TellGuild(call, guild.guildIdx);
}

void Vote(Call& call, Guild guild, const GuildBonusCsvData& bonus, const std::string& key) {
    int count = call.Int("count");
    // A reference into this function's own copy of the guild, so the sum below reaches the
    // database only through Save.
    int& votes = guild.votes[size_t(bonus.idx)];
    // Must hold before the other checks: a negative count would pass them and turn the payment
    // round. The limit is compared as a remainder: with 10 allowed and 7 given, up to 3 more pass.
    Require(count >= 1, reasons::bad);
    Require(guild.level >= bonus.level, reasons::guildLevel);
    Require(count <= GuildRules::PermanentVotes(bonus.idx) - votes, reasons::votesFull);
    Require(count <= call.player.Counter("guildCoin"), reasons::coins);
    votes += count;
    // Saved before Contribute, which loads the guild again and would otherwise store it without
    // these votes.
    guilds::Save(call.db, guild);
    payments::TakeGuildCoins(call, count);
    Time& end = call.player.myDateTimes[key];
    // Each vote buys a minute. Time still running is extended, and a bonus that has ended starts
    // from now: 5 votes with 3 minutes left end in 8 minutes.
    end = std::max(call.now, end) + count * minute;
    PushToMembers(call, guild.guildIdx, call.player.userIdx, "reservedGuildInfos",
                  Json::Object({{"changeGuildBuff", Format("{0},{1}", bonus.idx, votes)}}));
    Contribute(call, call.player.userIdx, int64_t(count) * call.settings.guilds.voteExp);
}

void VoteGuildBuff(Call& call) {
    Guild guild = OwnGuild(call).guild;
    const GuildBonusCsvData* bonus = FindVotedBonus(GetFieldInt(call.body, "buffIdx", -1));
    Require(bonus, reasons::bad);
    std::string key = "gbuff_" + std::to_string(bonus->idx);
    // A request sent again neither pays nor votes, but still gets the end time and the guild as
    // they stand.
    if (!call.repeated)
        Vote(call, guild, *bonus, key);
    call.TellDateTime(key);
    TellGuild(call, guild.guildIdx);
}

// A vote adds up when it is run twice, hence its counting kind and the look at call.repeated in
// its handler.
constexpr Action actions[] = {{"/getGuildInfo", GetGuildInfo},
                              {"/getRequestMembers", GetRequestMembers},
                              {"/approveMember", ApproveMember},
                              {"/rejectMember", RejectMember},
                              {"/saveGuildInfo", SaveGuildInfo},
                              {"/saveGuildMember", SaveGuildMember},
                              {"/kickOutGuildMember", KickOutGuildMember},
                              {"/voteGuildBuff", VoteGuildBuff, Action::Kind::counting}};
}  // namespace

Actions GuildOfficeActions() { return actions; }

}  // namespace server
