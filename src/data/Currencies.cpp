/*
 * Holds one constant table that describes each kind of reward with its purse, icon and Korean
 * texts, and answers lookups from it. Find scans the table by type, and IsCounted builds on Find;
 * All hands out the whole table for callers that want to go through it. Nothing is copied or
 * changed at run time, so the pointers and spans given out stay valid as long as the program runs.
 */
#include "data/Currencies.h"

#include <algorithm>

namespace {
using enum RewardType;
using enum Currency::Purse;

// Shared by the free gems, the paid gems and their sum, so that all three read the same.
constexpr const char* gems = "보석\n소환에 쓰임\n(퀘스트나 상점에서 획득 가능)";
// A pattern, not a finished text: each row that uses it must also set tab. For the dice, "{0}"
// stands for "주사위".
constexpr const char* eventTab = "이벤트의 [{0}] 탭에서 상품 획득 가능";

// Rows without field names depend on the order of the fields in Currency: type, purse, icon, name,
// description, logName, tab. A field in the middle that has no value still needs its "", as
// logName does for eventCoin, or the tab would land in it. Fields left out at the end keep their
// defaults, which makes the rows that name their fields Purse::shown. Give each type one row only,
// since Find stops at the first.
constexpr Currency currencies[] = {
    {gold, wide, "ui_icon_gold", "돈",
     "Brannic의 레벨업과 연구에 쓰임\n(몬스터를 처치하면 획득 가능)"},
    {ingot, wide, "ui_icon_ingot", "강화석",
     "장비의 강화와 재련에 쓰임\n(몬스터를 처치하면 획득 가능)"},
    {dia, counted, "ui_icon_crystal", "보석", gems, "무료보석"},
    {cashDia, counted, "ui_icon_crystal", "보석", gems, "유료보석"},
    {allDia, shown, "", "보석", gems},
    {extraction, counted, "ui_icon_extraction", "돌파석",
     "장비의 돌파에 쓰임\n장비를 판매하면 획득 가능", "돌파석"},
    {abilityCoin, counted, "ui_icon_abilityCoin", "어빌리티 티켓",
     "어빌리티 티켓\nBrannic -  어빌리티에 쓰임\n(던전에서 획득 가능)"},
    {darkMatter, counted, "ui_icon_darkMatter", "암흑물질",
     "암흑물질\n상점 - [암흑물질] 탭에서 상품 구입 가능\n"
     "(SSS+ 등급 Brannic의 남는 조각을 교환하여 획득 가능)"},
    {mileage, counted, "ui_icon_mileage", "마일리지",
     "마일리지\n상점의 [마일리지] 탭에서 열쇠 구입 가능", "마일리지"},
    {guildCoin, counted, "ui_icon_guildCoin", "길드 코인",
     "길드 코인\n길드의 [길드 상점] 탭에서 상품 구입 가능", "길드 코인"},
    // The mission coin bears the second coin's picture, the event's coin the first one's.
    {missionCoin, counted, "ui_icon_missionCoin2", "미션 코인", "", "미션 코인"},
    {missionCoin2, counted, "ui_icon_missionCoin2", "", "", "미션 코인2"},
    {eventCoin, counted, "ui_icon_missionCoin", "이벤트 코인", eventTab, "", "교환"},
    {rouletteTicket, counted, "ui_icon_rouletteTicket", "룰렛 티켓", eventTab, "룰렛 티켓", "룰렛"},
    {dice, counted, "ui_icon_dice", "주사위", eventTab, "주사위", "주사위"},
    {moonTicket, counted, "ui_icon_moonTicket", "크리스마스 쿠키", "", "할로윈 사탕"},
    {costumeTicket, counted, "ui_icon_costumeTicket", "꾸미기 교환권",
     "꾸미기 교환권\n꾸미기에서 꾸미기 상품 교환 가능", "꾸미기 교환권"},

    // What opens the modes
    {arcadeTicket, counted, "ui_icon_arcadeTicket", "지하 상가 열쇠",
     "지하 상가 열쇠\n전투 - 지하 상가 입장에 쓰임\n(퀘스트나 상점에서 획득 가능)",
     "지하 상가 열쇠"},
    {vrTicket, counted, "ui_icon_vrTicket", "가상 공간 열쇠",
     "가상 공간 열쇠\n전투 - 가상 공간 입장에 쓰임\n(퀘스트나 상점에서 획득 가능)",
     "가상 공간 열쇠"},
    {dungeonTicket, counted, "ui_icon_dungeonTicket", "지하 무덤 열쇠",
     "지하 무덤 열쇠\n전투 - 지하 무덤 입장에 쓰임\n(퀘스트나 상점에서 획득 가능)",
     "지하 무덤 열쇠"},
    {defenseTicket, counted, "ui_icon_defenseTicket", "도시 침공 열쇠",
     "도시 침공 열쇠\n전투 - 도시 침공 입장에 쓰임\n(퀘스트나 상점에서 획득 가능)",
     "도시 침공 열쇠"},
    {bossTicket, counted, "ui_icon_bossTicket", "월드 보스 열쇠",
     "월드 보스 열쇠\n전투 - 월드 보스 입장에 쓰임\n(퀘스트나 상점에서 획득 가능)",
     "월드 보스 열쇠"},
    {guildBattleTicket, counted, "ui_icon_guildBattleTicket", "길드 전투 입장권", "",
     "길드 전투 입장권"},
    {guildDefenseTicket, daily, "", "길드 방어전 입장권"},

    // What summons without gems
    {summonBox11Equipment, counted, "summonBox11Equipment", "장비 10회 소환 큐브",
     "장비 10회 소환 큐브\n소환에서 보석대신 소환 가능", "장비 10회 소환 큐브"},
    {summonBox11Character, counted, "summonBox11Character", "Brannic 10회 영입권",
     "Brannic 10회 영입권\n영입에서 보석대신 소환 가능", "Brannic 10회 영입권"},
    {summonBox11Drone, counted, "summonBox11Drone", "드론 11회 소환 큐브", "",
     "드론 11회 소환 큐브"},
    {summonBox34Equipment, counted, "summonBox34Equipment", "장비 50회 소환 큐브",
     "장비 50회 소환 큐브\n소환에서 보석대신 소환 가능", "장비 50회 소환 큐브"},
    {summonBox34Character, counted, "summonBox34Character", "Brannic 50회 영입권",
     "Brannic 50회 영입권\n영입에서 보석대신 소환 가능", "Brannic 50회 영입권"},
    {summonBox34Drone, counted, "summonBox34Drone", "드론 34회 소환 큐브", "",
     "드론 34회 소환 큐브"},

    // Only shown
    {.type = adRemove, .icon = "adRemove"},
    {.type = stamina, .icon = "ui_icon_gpu", .name = "컴퓨터 부품"},
    {.type = powerCoin, .icon = "ui_icon_powerCoin", .name = "해탈석"},
    {.type = quantum, .icon = "ui_icon_quantum", .name = "양자 에너지"},
    {.type = patternCoin, .icon = "ui_icon_patternCoin", .name = "문양석"},
    {.type = dummyWeapon, .icon = "ui_icon_weapon_q", .description = "장비 - 무기"},
    {.type = dummyArmor, .icon = "ui_icon_armor_q", .description = "장비 - 방어구"},
    {.type = dummyAccessory, .icon = "ui_icon_accessory_q", .description = "장비 - 장신구"},
};
}  // namespace

std::span<const Currency> Currency::All() { return currencies; }

// Gives null for a type without a row, so check the result before use. Otherwise it points into
// the table itself and must not be deleted.
const Currency* Currency::Find(RewardType type) {
    auto found = std::ranges::find(currencies, type, &Currency::type);
    return found == std::end(currencies) ? nullptr : found;
}

// True only for Purse::counted: dice pass, but gold (wide), guildDefenseTicket (daily) and allDia
// (shown) don't, and neither does a type without a row.
bool Currency::IsCounted(RewardType type) {
    const Currency* currency = Find(type);
    return currency && currency->purse == counted;
}
