#include "data/VEKReward.h"
#include "data/tables/CraftCsvData.h"
#include "data/text/LocalizeManager.h"
#include "engine/text/Format.h"

namespace {
struct KindText {
    RewardType type;
    const char* name;         // "" when the kind is shown without one
    const char* description;  // "" likewise
    const char* tab = "";     // fills "{0}" of the description
};

constexpr const char* eventTab = "이벤트의 [{0}] 탭에서 상품 획득 가능";
constexpr const char* gems = "보석\n소환에 쓰임\n(퀘스트나 상점에서 획득 가능)";

// Kinds whose tooltip begins with their name have only the rest of it here.
const KindText namedFirst[] = {
    {RewardType::gold, "돈", "Brannic의 레벨업과 연구에 쓰임\n(몬스터를 처치하면 획득 가능)"},
    {RewardType::ingot, "강화석", "장비의 강화와 재련에 쓰임\n(몬스터를 처치하면 획득 가능)"},
    {RewardType::eventCoin, "이벤트 코인", eventTab, "교환"},
    {RewardType::rouletteTicket, "룰렛 티켓", eventTab, "룰렛"},
    {RewardType::dice, "주사위", eventTab, "주사위"},
    {RewardType::extraction, "돌파석", "장비의 돌파에 쓰임\n장비를 판매하면 획득 가능"},
};

const KindText whole[] = {
    {RewardType::dia, "보석", gems},
    {RewardType::cashDia, "보석", gems},
    {RewardType::allDia, "보석", gems},
    {RewardType::stamina, "컴퓨터 부품", ""},
    {RewardType::abilityCoin, "어빌리티 티켓",
     "어빌리티 티켓\nBrannic -  어빌리티에 쓰임\n(던전에서 획득 가능)"},
    {RewardType::powerCoin, "해탈석", ""},
    {RewardType::darkMatter, "암흑물질",
     "암흑물질\n상점 - [암흑물질] 탭에서 상품 구입 가능\n"
     "(SSS+ 등급 Brannic의 남는 조각을 교환하여 획득 가능)"},
    {RewardType::quantum, "양자 에너지", ""},
    {RewardType::arcadeTicket, "지하 상가 열쇠",
     "지하 상가 열쇠\n전투 - 지하 상가 입장에 쓰임\n(퀘스트나 상점에서 획득 가능)"},
    {RewardType::vrTicket, "가상 공간 열쇠",
     "가상 공간 열쇠\n전투 - 가상 공간 입장에 쓰임\n(퀘스트나 상점에서 획득 가능)"},
    {RewardType::dungeonTicket, "지하 무덤 열쇠",
     "지하 무덤 열쇠\n전투 - 지하 무덤 입장에 쓰임\n(퀘스트나 상점에서 획득 가능)"},
    {RewardType::defenseTicket, "도시 침공 열쇠",
     "도시 침공 열쇠\n전투 - 도시 침공 입장에 쓰임\n(퀘스트나 상점에서 획득 가능)"},
    {RewardType::bossTicket, "월드 보스 열쇠",
     "월드 보스 열쇠\n전투 - 월드 보스 입장에 쓰임\n(퀘스트나 상점에서 획득 가능)"},
    {RewardType::mileage, "마일리지", "마일리지\n상점의 [마일리지] 탭에서 열쇠 구입 가능"},
    {RewardType::missionCoin, "미션 코인", ""},
    {RewardType::summonBox11Equipment, "장비 10회 소환 큐브",
     "장비 10회 소환 큐브\n소환에서 보석대신 소환 가능"},
    {RewardType::summonBox11Character, "Brannic 10회 영입권",
     "Brannic 10회 영입권\n영입에서 보석대신 소환 가능"},
    {RewardType::summonBox11Drone, "드론 11회 소환 큐브", ""},
    {RewardType::summonBox34Equipment, "장비 50회 소환 큐브",
     "장비 50회 소환 큐브\n소환에서 보석대신 소환 가능"},
    {RewardType::summonBox34Character, "Brannic 50회 영입권",
     "Brannic 50회 영입권\n영입에서 보석대신 소환 가능"},
    {RewardType::summonBox34Drone, "드론 34회 소환 큐브", ""},
    {RewardType::costumeTicket, "꾸미기 교환권", "꾸미기 교환권\n꾸미기에서 꾸미기 상품 교환 가능"},
    {RewardType::guildCoin, "길드 코인", "길드 코인\n길드의 [길드 상점] 탭에서 상품 구입 가능"},
    {RewardType::moonTicket, "크리스마스 쿠키", ""},
    {RewardType::guildBattleTicket, "길드 전투 입장권", ""},
    {RewardType::guildDefenseTicket, "길드 방어전 입장권", ""},
    {RewardType::patternCoin, "문양석", ""},
    {RewardType::dummyWeapon, "", "장비 - 무기"},
    {RewardType::dummyArmor, "", "장비 - 방어구"},
    {RewardType::dummyAccessory, "", "장비 - 장신구"},
};
}  // namespace

std::string VEKReward::GetShopRewardText() const {
    if (type == Type::adRemove)
        return LocalizeManager::GetString("광고 제거\n구입시 광고 제거");
    if (type == Type::craft) {
        CraftCsvData* const* craft = CraftCsvData::dict.Find(id);
        return (craft ? (*craft)->name : id) + " +" + NumberText(amount, "N0");
    }
    return GetShopRewardTextFromType(type, amount);
}

std::string VEKReward::GetShopRewardTextFromType(Type type, int) {
    for (const KindText& kind : namedFirst)
        if (kind.type == type) {
            std::string rest = LocalizeManager::GetString(kind.description);
            if (*kind.tab)
                rest = Format(rest, LocalizeManager::GetString(kind.tab));
            return LocalizeManager::GetString(kind.name) + "\n" + rest;
        }
    for (const KindText& kind : whole)
        if (kind.type == type)
            return LocalizeManager::GetString(kind.description);
    return {};
}

std::string VEKReward::GetShopRewardName(Type type) {
    for (const KindText& kind : namedFirst)
        if (kind.type == type)
            return LocalizeManager::GetString(kind.name);
    for (const KindText& kind : whole)
        if (kind.type == type)
            return LocalizeManager::GetString(kind.name);
    return {};
}
