/*
 * Makes, describes, corrects and removes player accounts. Create builds and saves a new player,
 * perhaps from a record file, and UserInfo writes the whole record that the game reads.
 * NoteRequest keeps track of absence and repairs times after the clock was set back. Many of the
 * functions only change the Player they are given, so their callers must save it; all work on the
 * database belongs to the caller's transaction.
 */
#include "server/actions/Accounts.h"

#include "core/io/FJson.h"
#include "data/rules/AccountRules.h"
#include "data/rules/HeroRules.h"
#include "data/tables/CharacterUpgradeCsvData.h"
#include "data/tables/ShopCsvData.h"
#include "engine/base/Log.h"
#include "engine/text/Utf.h"
#include "server/actions/FirstRecord.h"
#include "server/actions/GuildLife.h"
#include "server/actions/SaveKeys.h"
#include "server/rules/Access.h"
#include "server/rules/Schedule.h"
#include "server/store/Players.h"

namespace server::accounts {
namespace {
// The hero who is given, the profile image and the first place of the chapter team must agree, so
// all three use this name.
constexpr const char* firstHero = "ArcherR";

// Only builds the value; Create saves it.
Player NewPlayer(const Context& context, int userIdx) {
    Player player;
    player.userIdx = userIdx;
    player.userId = ToUpper(RandomHex(8));
    player.loginKeyNum = DrawNumber();
    player.name = "Player" + std::to_string(userIdx);
    player.profileImageId = firstHero;
    player.teamCharacters["chapter"] = {firstHero, "", "", "", ""};
    player.autoSellOption.resize(GameConst::EquipmentRankStrs.size());
    player.counters["pushAgree"] = 1;
    for (std::string_view key : SavedCounters())
        if (key.starts_with("summonLevel"))
            player.counters[std::string(key)] = 1;
    // Comes after the built-in values, so the operator's settings win.
    for (const auto& [key, value] : context.settings.newPlayer)
        player.counters[key] = value;
    player.createdDate = player.savedDateTime = player.adventureRewardTime = player.lastSeen =
        context.now;
    // So the attendance, the day's reset and a turn of the wheel all come on the first day.
    player.lastAttendanceDate = player.lastAttendanceClientDate = player.lastVillageRewardDate =
        context.now - day;
    // Starts in the current round, so RenewGemBonus finds nothing to renew until the round
    // changes.
    player.gemBonusRound = context.settings.shop.gemBonusRound;
    // The reply to a first login may be lost; the account that it made is never used then.
    player.dropAt = context.now + day;
    return player;
}

void WriteNumbers(Json& record, const Player& player) {
    for (std::span<const std::string_view> keys : {SavedCounters(), KeptCounters()})
        for (std::string_view key : keys)
            record.Set(key, player.Counter(key));
    for (std::string_view key : KeptDamages()) {
        // A damage that was never noted is still written, as 0, so the record has the same keys
        // for everyone.
        const double* damage = player.damages.Find(key);
        record.Set(key, damage ? *damage : 0.0);
    }
}

void WriteDates(Json& record, const Player& player, Time now) {
    for (auto [name, member] : RecordDates())
        record.Set(name, DateText(player.*member));
    // The absence is told as a moment in the past: after 600 seconds away this is ten minutes
    // before now.
    record.Set("savedCombatDateTime", DateText(now - player.away));
    record.Set("lastGoldAdTime", DateText(never));
    Json named = Json::Object();
    for (const auto& [key, time] : player.myDateTimes)
        named.Set(key, DateText(time));
    record.Set("myDateTimes", std::move(named));
}

Json ChatBlocksJson(const Player& player) {
    Json list = Json::Array();
    for (const auto& [userIdx, name] : player.chatBlocks)
        list.Add(Json::Object({{"userNickName", name}, {"blockUserIdx", userIdx}}));
    return list;
}
}  // namespace

Player Create(Context& context) {
    Player player = NewPlayer(context, players::TakeUserIdx(context.db));
    // Puts the player into the database before a record, a hero or mail is attached to it. The
    // second Save below keeps what those steps changed in the player.
    players::Save(context.db, player);
    // The account numbered firstUserIdx gets place 0 and so the first file. Accounts beyond the
    // list start without a record.
    size_t place = size_t(player.userIdx - firstUserIdx);
    const Json record = place < context.firstRecords.size() ? context.firstRecords[place] : Json();
    if (!record.IsNull())
        StartFromRecord(context, player, record);
    // Holds without a record as well as for a record that has no heroes, so no account starts
    // without one.
    if (record["userInfo"]["myCharacters"].Count() == 0)
        context.PossessionsOf(player).Put(*ReadHero(firstHero, Json::Object()));
    context.MailboxOf(player).Send(context.settings, "환영 선물",
                                   "뚜껑마을에 오신 것을 환영합니다!",
                                   context.settings.mails.welcome);
    players::Save(context.db, player);
    context.standings = {};  // a record from a file may have a place in the rankings
    return player;
}

void Remove(Context& context, int userIdx) {
    // The guild is dealt with while the player still exists. The dismissal goes through the outbox
    // and takes effect after the commit.
    guildLife::Abandon(context, userIdx);
    players::Remove(context.db, userIdx);
    context.outbox.dismissed.push_back(userIdx);
}

int DaysOfGrace(const Player& player) {
    return AccountRules::DaysOfGrace(player.Counter("gdprAgree") == 1);
}

Time EndOfGrace(const Player& player, Time asked) {
    // Counts from the start of the day: if the grace were 7 days, asking at any hour of the 1st
    // would end it as the 8th begins.
    return DayStart(asked) + DaysOfGrace(player) * day;
}

Json UserInfo(const Context& context, const Player& player) {
    const Settings& settings = context.settings;
    auto member = guilds::FindMember(context.db, player.userIdx);
    Json record = Json::Object(
        {{"userIdx", player.userIdx},
         {"userId", player.userId},
         {"loginKey", context.secrets.LoginKey(player.userIdx, player.loginKeyNum)},
         {"authKey", context.secrets.AuthKey(player.userIdx, player.authKeyNum)},
         {"firebaseId", player.firebaseId},
         {"email", player.email},
         {"userNickName", player.name},
         {"nickChangeCount", player.nickChangeCount},
         {"profileImageId", player.profileImageId},
         {"calledTitleKey", player.calledTitleKey.empty() ? Json() : Json(player.calledTitleKey)},
         {"removeAccountState", int(player.IsLeaving())},
         {"chatBlock", int(ChatBan(context.db, settings, player, context.now).has_value())},
         {"chatBlocks", ChatBlocksJson(player)},
         {"guildIdx", member ? member->guildIdx : 0},
         {"powerAll", player.powerAll},
         {"power5", player.power5},
         {"power1", player.power1},
         {"teamCharacters", HeroRules::TeamsJson(player.teamCharacters)},
         {"adventures", HeroRules::TeamsJson(player.adventures)},
         {"autoSellOption", FJson::Write(player.autoSellOption)},
         {"randomShopIdxs", FJson::Write(player.randomShopIdxs)},
         {"purchasedProducts", FJson::Write(player.purchasedProducts)},
         {"periodProducts", FJson::Write(player.periodProducts)},
         {"totalPurchasedCash", player.totalPurchasedCash},
         {"attendanceDay", player.attendanceDay},
         {"sevenDayNum", player.sevenDayNum},
         {"passSeason", SeasonJson(player.passSeason)},
         {"serverEvent", SeasonJson(player.serverEvent)},
         {"serverEvents", ServerEvents(settings, context.now)},
         {"pickUpInfos", PickUps(settings, context.now)},
         {"hotTimes", HotTimes(settings, player, context.now)},
         {"notices", Notices(settings, player.language, context.now)}});
    WriteNumbers(record, player);
    // Set after the numbers so that it has the last word. A developer with a saved 0 gets 1, and a
    // higher saved grade stays.
    record.Set("devGrade",
               std::max<int64_t>(player.Counter("devGrade"), IsDeveloper(settings, player)));
    WriteDates(record, player, context.now);
    context.PossessionsOf(player).WriteInto(record);
    return record;
}

namespace {
// Research notes when it began, other entries when they end, which is why the two are pulled back
// differently.
bool IsResearch(const std::string& key) {
    auto row = CharacterUpgradeCsvData::dict.Find(key);
    return row && (*row)->type == CharacterUpgradeCsvData::Type::dungeon;
}

// The machine's clock was ahead and has been corrected. What was begun meanwhile keeps the time
// that it has run, or that it had left.
bool PullBackTimes(Player& player, Time now) {
    // Must be read before lastSeen is changed. In ordinary play it is zero or negative and nothing
    // is corrected.
    Time ahead = player.lastSeen - now;
    if (ahead <= clockLead)
        return false;
    // Say lastSeen is 10000 and now 6400, so the clock was 3600 ahead. A timer ending at 10500
    // moves to 6900 and still has 500 left; one that ended at 9000 becomes 6400 and stays over.
    // Research begun at 8000 moves to 4400, so it has still run 2000.
    for (auto& [key, time] : player.myDateTimes)
        if (time > (IsResearch(key) ? now : player.lastSeen))
            time -= ahead;
        else
            time = std::min(time, now);  // what was over stays so
    if (player.adventureRewardTime > now)
        player.adventureRewardTime -= ahead;
    PullBackStamps(player, now);
    return true;
}
}  // namespace

void PullBackStamps(Player& player, Time now) {
    // Stamps slightly ahead are left alone, within clockLead. Later ones become now, since no run
    // time hangs on them that would have to be kept.
    for (auto [name, member] : RecordDates())
        if (player.*member > now + clockLead)
            player.*member = now;
    for (auto& [key, time] : player.myDateTimes)
        if (IsResearch(key))
            time = std::min(time, now);
    // The end of the grace may only come nearer: it is at most what asking now would give.
    if (player.IsLeaving())
        player.dropAt = std::min(player.dropAt, EndOfGrace(player, now));
}

bool NoteRequest(Player& player, Time now) {
    // Needs the old lastSeen, which is overwritten at the end.
    bool isPutBack = PullBackTimes(player, now);
    // A gap of exactly a minute doesn't count. Longer ones add up in away, to at most
    // longestAbsence, once a chapter is cleared.
    if (Time gap = Elapsed(player.lastSeen, now);
        gap > minute && player.Counter("clearedChapterNum") > 0)
        player.away = std::min(player.away + gap, longestAbsence);
    player.lastSeen = now;
    return isPutBack;
}

void TakeLanguage(Player& player, const Json& body) {
    // An unknown language is ignored and the old one stays; likewise an empty token doesn't erase
    // the known one.
    if (std::ranges::count(Languages(), body["language"].AsText()))
        player.language = body["language"].AsText();
    if (const std::string& token = body["fcm_token"].AsText(); !token.empty())
        player.fcmToken = CutUtf16(token, 512);
    if (!body["timeOffsetHours"].IsNumber())
        return;
    // The hours span the world's time zones, from 12 behind UTC to 14 ahead. Minutes may be
    // negative too, and are read only if the hours are there.
    player.timeOffset = std::clamp(body["timeOffsetHours"].AsInt(), -12, 14);
    player.timeOffsetMinutes = std::clamp(body["timeOffsetMinutes"].AsInt(), -59, 59);
}

void TakeConsents(Player& player, const Json& body) {
    // Consents that the body doesn't name as numbers stay as they are. Any number above 0 counts
    // as 1.
    for (std::string consent : {"adPushAgree", "nightPushAgree", "gdprAgree"})
        if (body[consent].IsNumber()) {
            player.counters[consent] = body[consent].AsInt() > 0;
            player.consentTimes[consent] = CutUtf16(body[consent + "Time"].AsText(), 64);
        }
    // Consent for the night can't outlast the general one, even when the body speaks of only one
    // of them.
    if (player.Counter("adPushAgree") == 0)
        player.counters["nightPushAgree"] = 0;
}

void DeliverGifts(Context& context, Player& player) {
    for (const Settings::Gift& gift : context.settings.gift)
        if (IsRunning(gift, context.now) && player.MarkOnce("gift " + gift.id))
            context.MailboxOf(player).Send(context.settings, gift.title, gift.message,
                                           gift.rewards);
}

void WatchGifts(const Context& context) {
    for (const Settings::Gift& gift : context.settings.gift) {
        std::string fact = "gift " + gift.id;
        // The running time isn't part of the contents, so moving a gift's dates gives no warning.
        std::string contents = gift.title + '\n' + gift.message + RewardsJson(gift.rewards).Text();
        // 15 hex digits are 60 bits, which fit into int64_t; with 16 stoll could overflow and
        // throw.
        int64_t mark = std::stoll(Sha256Hex(contents).substr(0, 15), nullptr, 16);
        int64_t before = facts::Get(context.db, fact);
        // One that nobody has had yet may still change.
        if (before == mark || (before == 0 && !IsRunning(gift, context.now)))
            continue;
        // The new mark is kept, so one change is warned of once and not at each upkeep.
        facts::Set(context.db, fact, mark);
        if (before != 0)
            Log::Warning("The gift " + (gift.id.empty() ? "without an id" : '"' + gift.id + '"') +
                         " has changed. Who had it before gets nothing now: a new gift needs a "
                         "new id");
    }
}

bool RenewGemBonus(Context& context, Player& player) {
    int round = context.settings.shop.gemBonusRound;
    // Any other round counts as new, a lower one too. The player takes it over at once, so a
    // second call returns false.
    if (std::exchange(player.gemBonusRound, round) == round)
        return false;
    Possessions owned = context.PossessionsOf(player);
    for (const auto& [id, product] : ShopCsvData::dict)
        if (product->category == ShopCsvData::Category::dia &&
            product->priceType != ShopCsvData::PriceType::ad)
            if (auto quest = owned.FindQuest(id))
                owned.Put(id, Quest{quest->level, 0});
    return true;
}

}  // namespace server::accounts
