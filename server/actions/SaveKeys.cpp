/*
 * Turns the keys of a save into changes to the player's record. Apply cuts a known beginning off
 * the key and hands the rest to the method for that kind of record; other keys are tried as
 * stamps, then as numbers or texts. Values are checked or brought into range before they are
 * stored. Heroes, items, quests and upgrade levels go through `owned`, which lives as long as the
 * object. New heroes have to be applied before the keys that name them, because ChangeHero and
 * SetTeams look them up there.
 */
#include "server/actions/SaveKeys.h"

#include <charconv>
#include <cmath>

#include "core/io/FJson.h"
#include "data/rules/BagRules.h"
#include "data/rules/HeroRules.h"
#include "data/tables/CharacterCsvData.h"
#include "data/tables/CharacterUpgradeCsvData.h"
#include "data/tables/EquipmentCsvData.h"
#include "server/actions/GuildLife.h"
#include "server/base/Input.h"
#include "server/rules/Attendance.h"
#include "server/rules/GameTables.h"

namespace server {
namespace {
// Far beyond what a game reaches; they keep one account from filling the disk or holding up
// the others.
constexpr int mostQuests = 5'000;
constexpr size_t mostTeams = 64, longestList = 64, mostClaims = 10'000;
constexpr size_t teamPlaces = 5;

int AtLeast(int lowest, const Json& value) { return std::max(lowest, value.AsInt()); }
// NaN and the infinities become 0, so that sums and comparisons made with the stored value still
// work.
double Finite(const Json& value) { return std::isfinite(value.AsNumber()) ? value.AsNumber() : 0; }

// Takes the beginning off the key if it has it.
bool Cut(std::string_view& key, std::string_view beginning) {
    bool begins = key.starts_with(beginning);
    if (begins)
        key.remove_prefix(beginning.size());
    return begins;
}

bool SetInts(std::vector<int>& numbers, const Json& list) {
    // Checked before the clear, so a refused list leaves the old numbers in place.
    if (!list.IsArray() || list.Count() > longestList)
        return false;
    numbers.clear();
    for (const Json& number : list.Items())
        numbers.push_back(AtLeast(0, number));
    return true;
}

// Replaces the whole map: an id missing from the object is lost. An id that the table lacks is
// passed over without refusing the rest.
template <class Value>
bool SetByUpgrade(OrderedMap<std::string, Value>& map, const Json& object, auto read) {
    if (!object.IsObject())
        return false;
    map.clear();
    for (const auto& [id, value] : object.GetFields())
        if (CharacterUpgradeCsvData::dict.contains(id))
            map[id] = read(value);
    return true;
}

// False means an unknown field or a value of the wrong kind. ChangeHero then refuses the key,
// while ReadHero just goes on to the next field.
bool SetHeroField(Hero& hero, std::string_view field, const Json& value) {
    if ((field == "level" || field == "grade") && value.IsNumber()) {
        (field == "level" ? hero.level : hero.grade) = AtLeast(1, value);
        return true;
    }
    if (field == "abilityLockedInfos" && value.IsArray()) {
        FJson::Read(value, hero.abilityLockedInfos);
        return true;
    }
    if (field == "abilities")
        return SetByUpgrade(hero.abilities, value, Finite);
    return field == "upgrades" &&
           SetByUpgrade(hero.upgrades, value, [](const Json& level) { return AtLeast(0, level); });
}
}  // namespace

std::optional<Hero> ReadHero(std::string_view uniqueId, const Json& json) {
    const CharacterCsvData* row = FindHero(uniqueId);
    if (!row || !json.IsObject())
        return std::nullopt;
    // The characterIdx is not read from the json; AddHero gets it from the possessions.
    Hero hero;
    hero.uniqueId = uniqueId;
    // Stands when the json has no usable grade; otherwise the loop below overwrites it.
    hero.grade = HeroRules::FirstStars(row->rank);
    hero.exp = std::max<int64_t>(0, json["exp"].AsLong());
    hero.equippedSkill1 = AtLeast(0, json["equippedSkill1"]);
    hero.equippedSkill2 = AtLeast(0, json["equippedSkill2"]);
    hero.equippedSkill3 = AtLeast(0, json["equippedSkill3"]);
    for (const auto& [field, value] : json.GetFields())
        SetHeroField(hero, field, value);
    return hero;
}

std::optional<Item> ReadItem(const Json& json) {
    // An unknown id or more than 64 modifies refuses the whole item, whereas negative numbers
    // below are merely raised to 0.
    if (!EquipmentCsvData::dict.contains(json["uniqueId"].AsText()) ||
        json["modifies"].Count() > longestList)
        return std::nullopt;
    Item item;
    item.uniqueId = json["uniqueId"].AsText();
    item.characterIdx = AtLeast(0, json["characterIdx"]);
    item.count = AtLeast(0, json["count"]);
    item.level = AtLeast(0, json["level"]);
    item.breakthrough = AtLeast(0, json["breakthrough"]);
    for (const Json& extra : json["modifies"].Items())
        item.modifies.push_back(Finite(extra));
    return item;
}

// `owned` is built from the member `player`, so `player` has to stay declared before it in the
// class.
SaveKeys::SaveKeys(Call& call)
    : call(call), player(call.player), owned(call.PossessionsOf(player)) {}

bool SaveKeys::Apply(std::string_view key, const Json& value) {
    // Records travel as texts that hold JSON.
    auto inside = [&] { return NestedJson(value.AsText()); };
    if (Cut(key, "ci_"))
        return AddHero(key, inside());
    // A level or grade can come as a bare number, while maps and lists may come as text that must
    // be parsed first.
    if (Cut(key, "cu_"))
        return ChangeHero(key, value.IsText() ? inside() : value);
    // The three beginnings mean the same here. The || stops at the first match, so just one is cut
    // off.
    if (Cut(key, "ei_") || Cut(key, "er_") || Cut(key, "eu_"))
        return SetItem(key, inside());
    if (Cut(key, "quest_"))
        return SetQuest(key, inside());
    if (Cut(key, "upgrade_"))
        return SetUpgrade(std::string(key), value);
    // Stamps come first because they go by the key alone, whatever kind of value it has.
    return Stamp(key) || (value.IsNumber() ? SetNumber(key, value) : SetText(key, value));
}

// Does not get the value that was sent: the times set here come from the server's clock or from
// its own record.
bool SaveKeys::Stamp(std::string_view key) {
    if (key == "adventureRewardTime") {
        player.adventureRewardTime = call.now;
        call.reply.Set(key, DateText(call.now));
    } else if (key == "dateTime_lastAttendanceClientDate") {
        if (TakeOverDay(call.settings, player))
            BeginDay();
    } else if (key == "dateTime_lastVillageRewardDate") {
        // The later date stays, so a repeated key cannot set it back.
        player.lastVillageRewardDate =
            std::max(player.lastVillageRewardDate, player.answeredVillageReward);
    } else {
        // Every save is stamped, whether it asks for that or not.
        return key == "savedDateTime" || key == "savedCombatDateTime" || key == "logout";
    }
    return true;
}

void SaveKeys::BeginDay() {
    if (guildLife::Contribute(call, player.userIdx, call.settings.guilds.attendanceExp))
        call.session.knowsGuild = false;
    // The first day of attendance brings no daily mail, nor does an empty setting.
    if (player.attendanceDay > 1 && !call.settings.mails.daily.empty())
        call.MailboxOf(player).Send(call.settings, "오늘의 열쇠",
                                    "오늘도 던전이 기다리고 있습니다!", call.settings.mails.daily);
}

// A saved gold also settles the away time once the game has heard the answer about it. With 3600
// away and 3000 answered, 600 stay; awayAnswered becomes 0, so the next save of gold takes nothing
// more off.
bool SaveKeys::SetNumber(std::string_view key, const Json& value) {
    for (auto [name, power] : {std::pair{"powerAll", &player.powerAll},
                               {"power5", &player.power5},
                               {"power1", &player.power1}})
        if (key == name) {
            *power = std::max(0.0, Finite(value));
            return true;
        }
    // These two are read as 64-bit numbers, the other counters as int.
    bool isLong = key == "gold" || key == "ingot";
    int64_t number = std::max<int64_t>(0, isLong ? value.AsLong() : value.AsInt());
    // Must come before the write, since counters[] would create an entry for an unknown name.
    if (!IsSavedCounter(key) || !IsPossible(key, number))
        return false;
    player.counters[std::string(key)] = number;
    // The rest that the game was told of has been paid with this.
    if (key == "gold" && call.heard >= player.awayRequest)
        player.away = std::max<Time>(0, player.away - std::exchange(player.awayAnswered, 0));
    return true;
}

bool SaveKeys::SetText(std::string_view key, const Json& value) {
    const std::string& text = value.AsText();
    // An empty text clears the image. An unknown hero matches none of the keys below either and
    // ends in the refusal.
    if (key == "profileImageId" && (text.empty() || FindHero(text))) {
        player.profileImageId = text;
        return true;
    }
    if (key == "calledTitleKey" && (text.empty() || IsPlainId(text))) {
        player.calledTitleKey = text;
        return true;
    }
    Json json = NestedJson(text);
    // A value without a "chapter" list is refused here, before SetTeams can clear the teams.
    if (key == "teamCharacters")
        return json["chapter"].IsArray() && SetTeams(player.teamCharacters, json);
    if (key == "adventures")
        return SetTeams(player.adventures, json);
    if (key == "randomShopIdxs")
        return SetInts(player.randomShopIdxs, json);
    // Brought to one entry for each equipment rank, whatever length was sent: missing ones become
    // 0 and surplus ones fall off.
    if (key == "autoSellOption" && SetInts(player.autoSellOption, json)) {
        player.autoSellOption.resize(GameConst::EquipmentRankStrs.size());
        return true;
    }
    if (key != "mails" || !json.IsArray() || json.Count() > mostClaims)
        return false;
    for (const Json& mailIdx : json.Items())
        call.MailboxOf(player).Claim(mailIdx.AsLong());
    return true;
}

bool SaveKeys::AddHero(std::string_view uniqueId, const Json& json) {
    std::optional<Hero> hero = ReadHero(uniqueId, json);
    if (!hero)
        return false;
    // A hero the player already has is not overwritten. The same key sent again gets the same
    // characterIdx and leaves the hero's later progress alone.
    std::optional<Hero> had = owned.FindHero(hero->uniqueId);
    int64_t characterIdx = had ? had->characterIdx : owned.Put(*hero);
    // The list is taken from the reply and put back longer, so several new heroes in one save are
    // all reported.
    Json heroes = call.reply["characters"];
    heroes.Add(Json::Object({{"uniqueId", uniqueId}, {"characterIdx", characterIdx}}));
    call.reply.Set("characters", std::move(heroes));
    return true;
}

bool SaveKeys::ChangeHero(std::string_view heroAndField, const Json& value) {
    // The id may have a "_" in it, the field has none.
    size_t gap = heroAndField.rfind('_');
    // "a_b_level" gives the hero "a_b" and the field "level". With no "_" at all, gap + 1 wraps to
    // 0, so both parts are the whole text and substr stays in range.
    std::optional<Hero> hero = owned.FindHero(std::string(heroAndField.substr(0, gap)));
    if (!hero || !SetHeroField(*hero, heroAndField.substr(gap + 1), value))
        return false;
    // FindHero gave a copy, so the change counts only once it is put back.
    owned.Put(*hero);
    return true;
}

bool SaveKeys::SetItem(std::string_view number, const Json& json) {
    // Stays -1 when from_chars finds no number or one too large for an int, and is then refused as
    // below 0. "12a" is refused because reading stops before the end.
    int place = -1;
    std::optional<Item> item = ReadItem(json);
    if (std::from_chars(number.begin(), number.end(), place).ptr != number.end() || place < 0 ||
        place >= BagRules::mostItems || !item)
        return false;
    owned.Put(place, *item);
    return true;
}

// No one table holds these ids: products, passes and events keep their state here too.
bool SaveKeys::SetQuest(std::string_view id, const Json& json) {
    if (!IsPlainId(id) || !json.IsObject())
        return false;
    // Only a new quest counts against the limit, so those already held can still change when it is
    // reached.
    if (!owned.FindQuest(id)) {
        // Counted at the first new quest and then kept up by hand, which spares a count for each
        // further one.
        if (!questCount)
            questCount = owned.QuestCount();
        if (++*questCount > mostQuests)
            return false;
    }
    owned.Put(id, Quest{json["level"].AsInt(), json["count"].AsInt()});
    return true;
}

bool SaveKeys::SetUpgrade(const std::string& id, const Json& level) {
    auto row = CharacterUpgradeCsvData::dict.Find(id);
    if (!row || !level.IsNumber())
        return false;
    // A research ends in the transaction that saves its level, so a crash gives that neither twice
    // nor never.
    if ((*row)->type == CharacterUpgradeCsvData::Type::dungeon &&
        level.AsInt() > owned.UpgradeLevel(id))
        player.myDateTimes.erase(id);
    // Has to follow the check above, which compares with the level still held; written earlier, no
    // research would end. A lower level is stored too, but leaves the research running.
    owned.SetUpgradeLevel(id, AtLeast(0, level));
    return true;
}

bool SaveKeys::SetTeams(Player::Teams& teams, const Json& json) {
    // Refused before the clear, so a bad value leaves the old teams standing.
    if (!json.IsObject() || json.Count() > mostTeams)
        return false;
    teams.clear();
    for (const auto& [name, places] : json.GetFields()) {
        if (!IsPlainId(name))
            continue;
        std::vector<std::string>& team = teams[name];
        // A hero the player does not have leaves an empty place, so that the others keep theirs.
        // "a", an unknown id and "b" become "a", "", "b", and the resize adds two more empty
        // places.
        for (const Json& place : places.Items())
            if (team.size() < teamPlaces)
                team.push_back(owned.FindHero(place.AsText()) ? place.AsText() : "");
        team.resize(teamPlaces);
    }
    return true;
}

}  // namespace server
