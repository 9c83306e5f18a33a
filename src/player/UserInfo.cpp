/*
 * Reads and changes the player's record by name: counters, gems, upgrades and teams. FieldOf
 * resolves a field name against the record's field list and throws if name or type do not fit,
 * while the Get...Value functions give 0 for names they do not offer. GetTeamCharacters adds a
 * missing team, whereas GetAdventure and GetAttrChapterTeam only look. Saving is left to the
 * callers; SubtractDia alone announces and logs what it changes.
 */
#include "player/UserInfo.h"

#include <algorithm>
#include <stdexcept>

#include "data/Currencies.h"
#include "data/rules/HeroRules.h"
#include "data/tables/EquipmentCsvData.h"
#include "player/AttributeContainer.h"
#include "player/User.h"

const std::vector<std::string> UserInfo::intKeys = [] {
    std::vector<std::string> keys{"allDia",
                                  "dicePosIdx",
                                  "guideQuestIdx",
                                  "memoryMarbles",
                                  "summonRewardedCharacter",
                                  "summonRewardedWeapon",
                                  "summonRewardedArmor",
                                  "summonRewardedAccessory",
                                  "summonRewardedDrone"};
    // GetIntValue hands these names on to IntField, so each counted currency needs an int field
    // named exactly like its enum value, or reading it throws.
    for (const Currency& currency : Currency::All())
        if (currency.purse == Currency::Purse::counted)
            keys.push_back(EnumName(currency.type));
    return keys;
}();

const std::vector<std::string> UserInfo::doubleKeys;

namespace {
template <class Number>
Number& FieldOf(UserInfo& info, const std::string& name, const char* kind) {
    const Field* field = RecordOf<UserInfo>().Find(name);
    // The cast below is valid only because the type is compared here. An int64_t field asked for
    // as int throws instead of being read wrongly.
    if (!field || field->type != &FieldTypeOf<Number>())
        throw std::invalid_argument("the player's record has no " + std::string(kind) + " \"" +
                                    name + "\"");
    return *static_cast<Number*>(field->address(&info));
}
}  // namespace

int& UserInfo::IntField(const std::string& name) { return FieldOf<int>(*this, name, "int"); }

int64_t& UserInfo::LongField(const std::string& name) {
    return FieldOf<int64_t>(*this, name, "long");
}

double& UserInfo::DoubleField(const std::string& name) {
    return FieldOf<double>(*this, name, "double");
}

int UserInfo::GetIntValue(const std::string& key) const {
    // There is no field of this name, so it has to be answered before IntField would throw.
    if (key == "allDia")
        return AllDia();
    // These two are counters for the screens' lists only.
    if (key == "guideQuestIdx" || key == "memoryMarbles")
        return 0;
    // ceilingCount can be read although it is not among the listed counters. The const_cast is
    // needed because IntField is not const; the value is only read.
    if (key != "ceilingCount" && std::find(intKeys.begin(), intKeys.end(), key) == intKeys.end())
        return 0;
    return const_cast<UserInfo*>(this)->IntField(key);
}

int64_t UserInfo::GetLongValue(const std::string& key) const {
    return key == "gold" ? gold : key == "ingot" ? ingot : 0;
}

// Each kind of gem spent gets its own announcement and log row. With 30 free and 100 paid gems, a
// price of 50 logs -30 with 0 left, then -20 with 80 left. A price of 0 covered by free gems still
// logs a row.
void UserInfo::SubtractDia(int price, UserLogRow log) {
    auto spend = [&](const char* key, int& gems, int amount, const char* resourceType,
                     bool logsRest) {
        gems -= amount;
        User::AnnounceInt(key, gems, true);
        log.resourceType = resourceType;
        log.resource = logsRest ? gems : 0;
        log.resourceDelta = -amount;
        SavePort::log(log);
    };
    int free = std::min(dia, price);
    if (free > 0 || dia >= price)
        spend("dia", dia, free, "무료보석", dia >= price);
    if (price > free)
        spend("cashDia", cashDia, price - free, "유료보석", true);
}

int UserInfo::GetUnequippedEquipmentCount() {
    // The count is kept until unequippedCount is below 0 again. Whatever changes the items, their
    // counts or their wearers has to reset it, or the old number is returned.
    if (unequippedCount < 0)
        unequippedCount = int(std::count_if(equipments.begin(), equipments.end(), [](auto& item) {
            return item->csvData && item->csvData->IsEquipable() && item->count > 0 &&
                   item->characterIdx <= 0;
        }));
    return unequippedCount;
}

int UserInfo::GetUpgrade(const std::string& key) const {
    auto upgrade = myUpgrades.find(key);
    return upgrade == myUpgrades.end() ? 0 : upgrade->second.level;
}

// The main team is asked first, and only if findChapter is set. After that the first adventure
// with the hero in it wins.
std::string UserInfo::GetAttrChapterTeam(const AttributeContainer& attr, bool findChapter) const {
    auto holds = [&](const Team& team) {
        return std::find(team.begin(), team.end(), attr.UniqueId()) != team.end();
    };
    auto main = teamCharacters.find("chapter");
    if (findChapter && main != teamCharacters.end() && holds(main->second))
        return "chapter";
    for (const auto& [chapter, team] : adventures)
        if (holds(team))
            return chapter;
    return {};
}

UserInfo::Team& UserInfo::GetTeamCharacters(const std::string& type) {
    auto team = teamCharacters.find(type);
    if (team != teamCharacters.end())
        return team->second;
    // A new team of another type starts as a copy of the main one, which is created first if need
    // be. The main team's five places matter, because SetTeamCharacters never changes a team's
    // size.
    Team fresh = type == "chapter" ? Team{"ArcherR", "", "", "", ""} : GetTeamCharacters("chapter");
    return teamCharacters[type] = fresh;
}

// Null when nobody is on that adventure. The pointer leads into the map, so do not keep it across
// changes to adventures.
const UserInfo::Team* UserInfo::GetAdventure(int chapterNum) const {
    auto team = adventures.find(std::to_string(chapterNum));
    return team == adventures.end() ? nullptr : &team->second;
}

std::string UserInfo::TeamsText(const OrderedMap<std::string, Team>& teams) {
    return HeroRules::TeamsJson(teams).Text();
}
