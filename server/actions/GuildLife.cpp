/*
 * Carries out changes to a guild's members, requests and standing, and spreads the word about
 * them. A change is written to the database first; then the player concerned is told, then the
 * other members, and last the guild's chat gets its line. The lists of who is to be told are read
 * from the database at that moment, so the order of writing and telling decides who hears. The
 * larger events are built from the smaller ones: Abandon uses Release, Appoint or Dissolve, and
 * Dissolve uses Reject.
 */
#include "server/actions/GuildLife.h"

#include "core/io/FJson.h"
#include "server/store/Players.h"
#include "server/world/MadeUp.h"

namespace server::guildLife {
namespace {
// A player who is not connected gets the latest with the next reply.
void TellPlayer(Context& context, int userIdx, const Json& news,
                std::optional<int> newGuildIdx = {}) {
    // For a made-up player nothing is pushed and nothing is kept, so callers need not tell the two
    // kinds apart.
    if (madeUp::Is(userIdx))
        return;
    if (!context.hub.IsConnected(userIdx))
        return guilds::KeepNews(context.db, userIdx, news);
    // Takes out whatever news still waits and drops it, so that older news can't arrive after the
    // newer one that is pushed below.
    guilds::TakeNews(context.db, userIdx);
    // The test is whether a number was given, not whether it is zero: Release passes 0, which
    // clears the guild in the player's game.
    if (newGuildIdx)
        context.Push(userIdx, "setUserInfo", Json::Object({{"guildIdx", *newGuildIdx}}));
    context.Push(userIdx, newsEvent, news);
}

// Both numbers travel as text. The same shape serves for a real change of rank and as a mere
// signal to fetch a list again.
Json RankNews(int userIdx, GuildRank rank) {
    return Json::Object({{"changeRank", std::to_string(int(rank))},
                         {"changeRankUserIdx", std::to_string(userIdx)}});
}

// News of somebody else's rank makes a game fetch the list of members.
void TellOthers(Context& context, const Guild& guild, int userIdx, GuildRank rank, int actor) {
    // The one concerned is left out because the callers tell that player separately, through
    // TellPlayer or the reply.
    for (const Member& member : guilds::Members(context.db, guild.guildIdx, context.now))
        if (member.userIdx != userIdx && member.userIdx != actor)
            context.Push(member.userIdx, newsEvent, RankNews(userIdx, rank));
}

// The same news make an open list of applicants fetch itself.
void TellOfficers(Context& context, JoinRequest request, int actor) {
    // An applicant has no rank yet, so member only fills the field.
    for (const Member& member : guilds::Members(context.db, request.guildIdx, context.now))
        if (GuildRules::MayManage(member.rank) && member.userIdx != actor)
            context.Push(member.userIdx, newsEvent, RankNews(request.userIdx, GuildRank::member));
}
}  // namespace

void Apply(Context& context, JoinRequest request) {
    guilds::AddRequest(context.db, request, context.now);
    TellOfficers(context, request, request.userIdx);
}

// Officers hear only when a request was really there, so withdrawing twice sends one round of
// pushes. Reject uses the result to decide whether the applicant is told.
bool Withdraw(Context& context, JoinRequest request, int actor) {
    bool wasThere = guilds::RemoveRequest(context.db, request);
    if (wasThere)
        TellOfficers(context, request, actor);
    return wasThere;
}

void WithdrawAll(Context& context, int userIdx) {
    for (int guildIdx : guilds::GuildsAskedBy(context.db, userIdx))
        Withdraw(context, {userIdx, guildIdx}, userIdx);
}

// Checks neither for room nor for another membership; ApproveMember does both before it calls.
// Requests to other guilds go first, since a member must have none left: Reject relies on that.
void Admit(Context& context, const Guild& guild, int userIdx, int actor) {
    WithdrawAll(context, userIdx);
    guilds::AddMember(context.db, guild.guildIdx, userIdx, GuildRank::member);
    if (userIdx != actor)
        TellPlayer(context, userIdx, Json::Object({{"approve", guild.name}}), guild.guildIdx);
    TellOthers(context, guild, userIdx, GuildRank::member, actor);
    Announce(context, guild, "[{0}] 님이 길드에 가입하였습니다.",
             {players::NameOf(context.db, userIdx)});
}

// Only a player without a guild can have a request; to any other this news would clear the guild.
void Reject(Context& context, const Guild& guild, int userIdx, int actor) {
    if (Withdraw(context, {userIdx, guild.guildIdx}, actor))
        TellPlayer(context, userIdx, Json::Object({{"reject", guild.name}}));
}

void Release(Context& context, const Guild& guild, int userIdx, int actor) {
    // The member goes before anybody is told, so the lists read below no longer contain whoever
    // has left. No successor is chosen here; when a master goes, Abandon does that afterwards.
    guilds::RemoveMember(context.db, userIdx);
    if (userIdx != actor)
        TellPlayer(context, userIdx, Json::Object({{"kickOut", guild.name}}), 0);
    TellOthers(context, guild, userIdx, GuildRank::member, actor);
    Announce(
        context, guild,
        userIdx == actor ? "[{0}] 님이 길드를 떠났습니다." : "[{0}] 님이 길드에서 추방되었습니다.",
        {players::NameOf(context.db, userIdx)});
}

void Appoint(Context& context, const Guild& guild, int userIdx, GuildRank rank, int actor) {
    // The guild is the caller's copy from before the change, so masterIdx still names the old
    // master here.
    if (rank == GuildRank::master)
        guilds::SetRank(context.db, guild.masterIdx, GuildRank::vice);
    guilds::SetRank(context.db, userIdx, rank);
    if (userIdx != actor)
        TellPlayer(context, userIdx, RankNews(userIdx, rank));
    TellOthers(context, guild, userIdx, rank, actor);
    // The rank's number is the index into the names, so their order must match the enum. The final
    // true marks the rank's name for translation, while the player's name stays as it is.
    Announce(context, guild, "[{0}] 님이 {1}이 되었습니다.",
             {players::NameOf(context.db, userIdx), GameConst::GuildRankStrs[size_t(rank)]}, true);
}

// The rank is sent unchanged, only to make the other games fetch the list. The player is both
// subject and actor, and so gets the reply instead of a push.
void TellNewName(Call& call) {
    auto own = guilds::FindMember(call.db, call.player.userIdx);
    if (!own)
        return;
    Guild guild = guilds::Find(call.db, own->guildIdx).value();
    TellOthers(call, guild, own->userIdx, own->rank, own->userIdx);
    TellGuild(call, guild.guildIdx);
}

void Dissolve(Context& context, const Guild& guild) {
    // Applicants are refused before the guild is removed, because Reject tells only those whose
    // request it could take out. With the master as actor, the refusals send that player no
    // pushes.
    for (const Member& applicant : guilds::Applicants(context.db, guild.guildIdx))
        Reject(context, guild, applicant.userIdx, guild.masterIdx);
    guilds::Remove(context.db, guild.guildIdx);
    chatLines::Clear(context.db, chatLines::GuildChannel(guild.guildIdx));
}

void Abandon(Context& context, int userIdx) {
    auto own = guilds::FindMember(context.db, userIdx);
    if (!own)
        return;
    Guild guild = guilds::Find(context.db, own->guildIdx).value();
    // The count still includes the one who goes, so 1 means that nobody would be left. Past this
    // point there is another member, which is why the heir below can be used without a check.
    if (guild.memberCount == 1)
        return Dissolve(context, guild);
    // Has to come before the members are read, or the player who goes could be chosen as heir.
    Release(context, guild, userIdx, userIdx);
    if (own->rank != GuildRank::master)
        return;
    // Real players before made-up ones, then by rank, then who joined first.
    std::vector<Member> members = guilds::Members(context.db, guild.guildIdx, context.now);
    // Pairs compare from the left and false sorts before true, so a real plain member comes before
    // a made-up vice master. Among equals min_element takes the first, which leaves the choice to
    // the order of the list.
    auto heir = std::ranges::min_element(members, {}, [](const Member& member) {
        return std::pair(madeUp::Is(member.userIdx), member.rank);
    });
    Appoint(context, guild, heir->userIdx, GuildRank::master, userIdx);
}

// Loads, changes and saves a guild of its own. A caller that holds a changed copy must save it
// before this call, as Vote does, and must not save it afterwards, or the experience added here is
// lost.
bool Contribute(Context& context, int userIdx, int64_t points) {
    auto member = guilds::FindMember(context.db, userIdx);
    if (!member)
        return false;
    guilds::AddPoints(context.db, userIdx, points, context.now);
    Guild guild = guilds::Find(context.db, member->guildIdx).value();
    int before = guild.level;
    GuildRules::AddExp(guild.level, guild.exp, points);
    guilds::Save(context.db, guild);
    if (guild.level != before) {
        PushToMembers(context, guild.guildIdx, userIdx, newsEvent,
                      Json::Object({{"changeLevel", std::to_string(guild.level)}}));
        // The level alone redraws no screen.
        PushGuild(context, guild, userIdx);
    }
    return true;
}

// The payload is built from the guild that is passed, not from the database, so pass it with the
// changes already made.
void PushGuild(Context& context, const Guild& guild, int actor) {
    PushToMembers(context, guild.guildIdx, actor, "guildInfoChanged",
                  Json::Object({{"guildInfo", GuildJson(guild)}}));
}

void PushToMembers(Context& context, int guildIdx, int actor, const std::string& event,
                   const Json& payload) {
    for (const Member& member : guilds::Members(context.db, guildIdx, context.now))
        if (member.userIdx != actor)
            context.Push(member.userIdx, event, payload);
}

void Announce(Context& context, const Guild& guild, std::string_view format,
              const Json::List& arguments, bool translateLast) {
    // Holds the index of the last argument: with two arguments that is 1. translateLast needs at
    // least one argument, because the size is unsigned and 0 - 1 would wrap round.
    Json translated = translateLast ? Json::Array({arguments.size() - 1}) : Json::Array();
    Json line = Json::Object({{"type", "guild"},
                              {"format", format},
                              {"args", arguments},
                              {"localizeRequiredArgIdxs", translated}});
    // The whole object travels as text inside the message, behind the prefix. A guild without a
    // mark sends -1 here, whereas GuildJson leaves the field out.
    context.Say(chatLines::GuildChannel(guild.guildIdx), {.guildName = guild.name,
                                                          .guildMark = guild.mark.value_or(-1),
                                                          .message = "<localize>-" + line.Text()});
}

Json GuildJson(const Guild& guild) {
    Json json = Json::Object({{"guildIdx", guild.guildIdx},
                              {"guildName", guild.name},
                              {"guildDesc", guild.description},
                              {"notice", guild.notice},
                              {"masterName", guild.masterName},
                              {"level", guild.level},
                              {"exp", guild.exp},
                              {"joinType", guild.joinType},
                              {"humanNum", guild.memberCount},
                              {"buffs", FJson::Write(guild.votes)},
                              {"createDate", DateText(guild.created)}});
    if (guild.mark)
        json.Set("guildMarkIdx", *guild.mark);
    return json;
}

Json MembersJson(const Context& context, const std::vector<Member>& members) {
    Json list = Json::Array();
    for (const Member& member : members) {
        bool isMadeUp = madeUp::Is(member.userIdx);
        Time seen = isMadeUp ? madeUp::LastSeen(member.userIdx, context.now) : member.lastSeen;
        std::string portrait = isMadeUp ? madeUp::Portrait(member.userIdx) : member.portrait;
        // Logging out outweighs everything else. Otherwise an open connection is enough, or a sign
        // of life within the last minute: seen 40 seconds ago is online, 90 seconds ago is not.
        bool isOnline = !member.loggedOut && (context.hub.IsConnected(member.userIdx) ||
                                              Elapsed(seen, context.now) <= minute);
        list.Add(Json::Object({{"userNickName", member.name},
                               {"userIdx", member.userIdx},
                               {"profileImageId", portrait},
                               {"power", member.power},
                               {"point", member.point},
                               {"weekPoint", member.weekPoint},
                               {"rank", int(member.rank)},
                               {"isLogin", int(isOnline)},
                               {"lastTime", DateText(seen)}}));
    }
    return list;
}

void TellGuild(Call& call, int guildIdx) {
    // The list reads the row of the one who asks, so that must be up to date.
    players::Save(call.db, call.player);
    call.reply.Set("guildMemberInfos",
                   MembersJson(call, guilds::Members(call.db, guildIdx, call.now)));
    // Read afresh, so that a change made earlier in the same request, such as a new master, shows
    // in the reply. The guild must still exist, since value() throws on an empty result.
    call.reply.Set("guildInfo", GuildJson(guilds::Find(call.db, guildIdx).value()));
    call.session.showsGuild = true;
}

}  // namespace server::guildLife
