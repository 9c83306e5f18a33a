/*
 * Fills a new world with made-up players and guilds and moves them on as time passes. MakeFor does
 * its work only once, guarded by the fact "worldMade", and makes the players before the guilds,
 * whose members are taken by userIdx from 1 up to the number of players. Advance does only what is
 * due, judged by the facts "grownUntil" and "lastTalk" and by when each guild was last visited.
 * What has to last between calls is kept in the database of the context, as facts or as saved
 * players and guilds.
 */
#include "server/world/World.h"

#include <numeric>

#include "data/tables/GuildBonusCsvData.h"
#include "server/actions/GuildLife.h"
#include "server/base/Dice.h"
#include "server/rules/GameTables.h"
#include "server/store/Players.h"
#include "server/world/MadeUp.h"

namespace server::world {
namespace {
constexpr Time approvalTakes = minute, visitEvery = 10 * minute, talkEvery = 3 * minute;
constexpr int mostWaiting = 3;  // applicants of a guild, before another made-up one comes
constexpr int mostLines = 6;    // of theirs in a channel, or friends would read nothing else

// Each channel gets them in its own language.
constexpr std::string_view smallTalk[] = {
    "안녕하세요! 오늘도 달려 봅시다.",      "방금 A등급 영웅을 영입했어요!",
    "막히면 연구부터 올려 보세요.",         "같이 할 길드원을 찾고 있어요.",
    "이번 보스는 정말 단단하네요.",         "치유사 한 명은 꼭 데려가세요.",
    "자고 일어났더니 보상이 한가득이에요.", "지하 상가 열쇠는 매일 챙기세요.",
    "드디어 다음 챕터에 도착했어요!",       "우편함 확인하는 것 잊지 마세요."};

// A guild's own words stand as they are for players of every language.
constexpr std::string_view mottos[] = {
    "누구나 환영해요. 채팅에서 인사해 주세요!", "매일 출석하는 분 환영합니다.",
    "느긋하게, 꾸준히. 의무는 없어요.",         "초보도 환영! 같이 성장해요.",
    "밤늦게까지 노는 모험가들의 모임이에요.",   "정상을 노리는 길드입니다. 편하게 오세요!"};

// Those of the language and behind them the English ones, as people are named everywhere.
std::vector<std::string> NamesFor(const Settings& settings, const std::string& language,
                                  std::vector<std::string> Settings::Names::* kind) {
    // Without an entry for the language own stays empty and the English names stand alone. For
    // "EN" itself the first test catches the entry, so its names do not come twice.
    std::vector<std::string> own, english;
    for (const Settings::Names& names : settings.names)
        if (names.language == language)
            own = names.*kind;
        else if (names.language == "EN")
            english = names.*kind;
    own.insert(own.end(), english.begin(), english.end());
    return own;
}

// The list goes round again with a number when it is too short.
std::string NameFrom(const std::vector<std::string>& names, size_t place, const char* without) {
    // Place 0 gives "Guild 1" here. Leaving early also keeps the division below from dividing by
    // zero.
    if (names.empty())
        return without + std::to_string(place + 1);
    // With 10 names, place 23 is in round 2 and takes names[3] with a "3" behind it. Round 0 adds
    // no number.
    size_t round = place / names.size();
    return names[place % names.size()] + (round ? std::to_string(round + 1) : "");
}

// Number 1 is the weakest.
void MakePlayers(Context& context, Dice& dice, const std::string& language) {
    const Settings::World& world = context.settings.world;
    std::vector<std::string> names = world.playerNames;
    if (names.empty())
        names = NamesFor(context.settings, language, &Settings::Names::players);
    // A shuffled list of all places gives each rung a different one, so names do not follow
    // strength.
    std::vector<size_t> places(size_t(world.players));
    std::iota(places.begin(), places.end(), 0);
    dice.Shuffle(places);
    for (int rung = 0; rung < world.players; ++rung) {
        Player player;
        // Numbers run from 1 without a gap, in order of strength. Grow, Talk and NextVisitor rely
        // on this to reach the made-up players by counting alone.
        player.userIdx = rung + 1;
        player.name = NameFrom(names, places[size_t(rung)], "Hood");
        // Each turn makes the name longer, so the search ends. It looks in the database, which is
        // why a player is saved before the next one is named.
        while (players::IsNameTaken(context.db, player.name, 0))
            player.name += '_';
        madeUp::SetStrength(player, rung, world.players, 0);
        players::Save(context.db, player);
    }
}

// Place 0 is the highest guild; a larger place gives a lower level. The level in turn decides the
// range of the experience, which bonuses have votes, and the age.
Guild MakeGuild(Context& context, Dice& dice, int place, const std::string& language) {
    const Settings::World& world = context.settings.world;
    std::vector<std::string> names = world.guildNames;
    if (names.empty())
        names = NamesFor(context.settings, language, &Settings::Names::guilds);
    Guild guild;
    guild.name = NameFrom(names, size_t(place), "Guild ");
    while (guilds::IsNameTaken(context.db, guild.name, 0))
        guild.name += '_';
    guild.description = Translate(mottos[size_t(place) % std::size(mottos)], language);
    guild.notice = Translate("환영합니다! 즐겁게 지내요.", language);
    guild.mark = place % GuildRules::markCount;
    guild.joinType = int(place % 2 ? GuildJoinType::byApproval : GuildJoinType::atOnce);
    // Multiplied before dividing, as these are whole numbers. With 10 guilds, place 0 gives 2 + 28
    // = 30 and place 9 gives 2 + 2 = 4, each less 0 or 1 by the dice.
    guild.level = 2 + 28 * (world.guilds - place) / world.guilds - dice.Below(2);
    guild.exp = dice.Below(size_t(guild.level) * GameConst::GuildNeedExpPerLevel);
    // Ends at the first idx that has no bonus. Votes are stored by that idx, so a bonus above the
    // guild's level still needs its 0 to keep the later ones in place.
    for (int idx = 0; const GuildBonusCsvData* bonus = FindVotedBonus(idx); ++idx)
        guild.votes.push_back(bonus->level > guild.level
                                  ? 0
                                  : dice.Below(size_t(GuildRules::PermanentVotes(idx)) / 2));
    // Higher guilds are older: level 30 was founded 10 + 360 = 370 days ago, level 2 only 34.
    guild.created = context.now - (10 + 12 * guild.level) * day;
    guilds::Save(context.db, guild);
    return guild;
}

// The strongest are the masters. Every fifth stays outside, to knock at real players' guilds.
void MakeGuilds(Context& context, Dice& dice, const std::string& language) {
    const Settings::World& world = context.settings.world;
    std::vector<Guild> made;
    // Counts down from the strongest. The first world.guilds players each get a new guild, the
    // others are dealt out to these in turn: with 3 guilds, the fourth to join goes to the first
    // guild again.
    for (int joined = 0, userIdx = world.players; userIdx > 0 && world.guilds > 0; --userIdx) {
        // Skips nobody until each guild has been made, so that no guild has to wait for its first
        // member.
        if (joined >= world.guilds && userIdx % 5 == 0)
            continue;
        if (joined < world.guilds)
            made.push_back(MakeGuild(context, dice, joined, language));
        // The count goes up even if the guild turns out to be full, so the next player tries the
        // next guild. The reference holds for this turn only, as a later push_back may move the
        // guilds.
        Guild& guild = made[size_t(joined++ % world.guilds)];
        // Leaves at least five places free: with room for 20, the last one is added at 14 members
        // and makes 15.
        if (guild.memberCount + 5 >= GuildRules::MaxMembers(guild.level))
            continue;
        // The count before the raise is the rank: the first to join gets rank 0, the next 1, and
        // so on until all others are plain members.
        auto rank = GuildRank(std::min(guild.memberCount++, int(GuildRank::member)));
        guilds::AddMember(context.db, guild.guildIdx, userIdx, rank);
        // Points are given twice, once dated a week back and once now, so that both weeks have
        // some.
        guilds::AddPoints(context.db, userIdx, dice.Below(size_t(guild.level) * 900),
                          context.now - week);
        guilds::AddPoints(context.db, userIdx, 10 + dice.Below(300), context.now);
    }
}

// Says one line in the public channel of each language. The running number "said" picks the line
// and, with the language's place, seeds the dice for the speaker, so all channels get the same
// line from speakers of their own.
void Talk(Context& context) {
    int64_t count = facts::Get(context.db, "madeUpPlayers"), said = facts::Get(context.db, "said");
    facts::Set(context.db, "said", said + 1);
    facts::Set(context.db, "lastTalk", context.now);
    for (int64_t place = 0; const std::string& language : Languages()) {
        // Players are numbered from 1, so 0 stands for nobody when there are none.
        int speaker = count > 0 ? 1 + Dice{said, place++}.Below(size_t(count)) : 0;
        auto standing = StandingOf(context.db, speaker);
        if (!standing)
            continue;
        const std::string channel = chatLines::PublicChannel(language);
        // One less than the limit, to make room for the line that follows.
        chatLines::KeepMadeUp(context.db, channel, mostLines - 1);
        context.Say(channel,
                    LineOf(*standing, context.standings.PowerRank(speaker, context.db, context.now),
                           Translate(smallTalk[size_t(said) % std::size(smallTalk)], language)));
    }
}

}  // namespace

// Records its facts before making anything. Talk needs "madeUpPlayers" to find speakers, and later
// calls read this count instead of the settings.
void MakeFor(Context& context, const std::string& language) {
    if (facts::Get(context.db, "worldMade") != 0)
        return;
    // The seed comes from the settings, so the same settings and language draw the same numbers.
    Dice dice{context.settings.world.seed};
    // Holds the time and not just a mark: Grow counts the days from it.
    facts::Set(context.db, "worldMade", context.now);
    // Today counts as done, so the first growth comes with the next day.
    facts::Set(context.db, "grownUntil", DayStart(context.now));
    facts::Set(context.db, "madeUpPlayers", context.settings.world.players);
    MakePlayers(context, dice, language);
    MakeGuilds(context, dice, language);
    for (const std::string& language : Languages())
        context.Say(chatLines::SystemChannel(language),
                    {.message = Translate("서로 배려하며 즐겁게 대화해 주세요.", language)});
    for (int line = 0; line < mostLines; ++line)
        Talk(context);
}

namespace {
// A new day: they are stronger, and have attended in their guilds.
void Grow(Context& context) {
    // Strength is worked out from all days since the world was made, not added to the last value.
    // After a week without a call, one growth therefore catches up, while attendance is given
    // once.
    facts::Set(context.db, "grownUntil", DayStart(context.now));
    int64_t days = PeriodsSince(DayStart(facts::Get(context.db, "worldMade")), context.now, day);
    int count = int(facts::Get(context.db, "madeUpPlayers"));
    for (int rung = 0; rung < count; ++rung) {
        Player player = players::Find(context.db, rung + 1).value();
        madeUp::SetStrength(player, rung, count, days);
        players::Save(context.db, player);
        guildLife::Contribute(context, player.userIdx, context.settings.guilds.attendanceExp);
    }
}

void ApproveRequests(Context& context) {
    for (JoinRequest request :
         guilds::RequestsToMadeUpMasters(context.db, context.now, approvalTakes)) {
        // A request that came earlier in this list may have ended this one.
        if (guilds::FindMember(context.db, request.userIdx))
            continue;
        // Read anew for each request, since one admitted just before may have taken the last
        // place.
        Guild guild = guilds::Find(context.db, request.guildIdx).value();
        if (guild.HasRoom())
            guildLife::Admit(context, guild, request.userIdx, 0);
        else
            guildLife::Reject(context, guild, request.userIdx, 0);
    }
}

// The next who has no guild and has not been at this one. Each comes once, in an order of the
// guild's own, so that neither the refused nor the expelled are back.
std::optional<int> NextVisitor(Context& context, const Guild& guild) {
    // Seeded by the guild's number, the order comes out the same at each call while the count of
    // players stays. That is why a single position is enough to remember who has been here.
    std::vector<int> order(size_t(facts::Get(context.db, "madeUpPlayers")));
    std::iota(order.begin(), order.end(), 1);
    Dice{guild.guildIdx}.Shuffle(order);
    std::vector<int> free = guilds::MadeUpWithoutGuild(context.db);
    const std::string fact = "visitorsOf" + std::to_string(guild.guildIdx);
    for (size_t place = size_t(facts::Get(context.db, fact)); place < order.size(); ++place)
        if (std::ranges::count(free, order[place])) {
            // Stores the place behind the one found: starting at 4, with 4 and 5 in guilds and 6
            // free, it becomes 7, and 4 and 5 are passed over for good. If nobody is free the fact
            // stays as it was.
            facts::Set(context.db, fact, int64_t(place) + 1);
            return order[place];
        }
    return std::nullopt;
}

void Visit(Context& context, Guild guild) {
    // Set and saved before the tests below, so a guild that gets no visitor also waits the full
    // time for the next try.
    guild.nextVisit = context.now + visitEvery;
    guilds::Save(context.db, guild);
    int waiting = int(guilds::Applicants(context.db, guild.guildIdx).size());
    // A third of the places is for the players' friends.
    int mostMembers = GuildRules::MaxMembers(guild.level) * 2 / 3;
    // Applicants count as if they were in: with room for 30 the limit is 20, so 18 members and 2
    // waiting keep further ones away.
    if (waiting >= mostWaiting || guild.memberCount + waiting >= mostMembers)
        return;
    std::optional<int> visitor = NextVisitor(context, guild);
    if (!visitor)
        return;
    if (guild.Joins(GuildJoinType::atOnce))
        guildLife::Admit(context, guild, *visitor, 0);
    else
        guildLife::Apply(context, {*visitor, guild.guildIdx});
}
}  // namespace

void Advance(Context& context) {
    if (facts::Get(context.db, "worldMade") == 0)
        return;
    // Further ahead than the next day was a clock that has been corrected since.
    if (Time last = facts::Get(context.db, "grownUntil"), today = DayStart(context.now);
        last < today || last > today + day)
        Grow(context);
    // The distance counts in both directions, so a clock that was set back does not silence them
    // until it has caught up.
    if (std::abs(context.now - facts::Get(context.db, "lastTalk")) >= talkEvery)
        Talk(context);
    ApproveRequests(context);
    for (const Guild& guild : guilds::DueForVisit(context.db, context.now, visitEvery))
        Visit(context, guild);
}

}  // namespace server::world
