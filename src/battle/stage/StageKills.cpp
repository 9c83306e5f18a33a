// What happens when a monster falls: experience, the end of a wave, and what it pays.

#include <algorithm>

#include "battle/BattleView.h"
#include "battle/stage/AutoSwitch.h"
#include "battle/stage/StageSystem.h"
#include "battle/stage/StageView.h"
#include "battle/units/Life.h"
#include "battle/units/SkillUser.h"
#include "data/GameConst.h"
#include "data/tables/EquipmentCsvData.h"
#include "data/tables/LevelCsvData.h"
#include "data/tables/SummonRateCsvData.h"
#include "data/text/LocalizeManager.h"
#include "engine/base/Random.h"
#include "engine/ui/Button.h"
#include "player/AdBuff.h"
#include "player/AttributeContainer.h"
#include "player/GuidePort.h"
#include "player/User.h"

// Counts the death, grants experience, settles the wave, then pays. Deaths during a teleport or
// without a chapter are ignored altogether.
void StageSystem::OnDieTeam1(Life& life) {
    if (teleporting || !currentChapterData)
        return;
    const ChapterCsvData& chapter = *currentChapterData;
    const CharacterCsvData& monster = *life.attr->csvData;
    ++totals.kills;
    SetMonsterKillCount(monsterKillCount + 1);
    // The tally has to grow before the wave is checked: CalcResult may run further down in this
    // same call, and it pays out and clears the tally. Counted later, the last monster would go
    // unpaid.
    if (chapter.IsChapterDungeon())
        ++dungeonMonsterKillCounts[monster.uniqueId];
    --currentTeamMemberCount[1];
    // At fever 1.5 with four heroes, a monster of rank rare or above gives 1.5 * 4 * 10 = 60, a
    // lesser one 6.
    AddExp(feverRate * float(battleCharacters[0].size()) * (monster.rank >= Rank::rare ? 10 : 1));

    // Once a run is decided, later deaths only count and pay.
    bool cleared = false;
    if (stageState == StageState::Going) {
        // The boss alone decides this mode, however many other monsters are still alive.
        if (chapter.IsChapterWorldBoss() && monster.IsWorldBoss()) {
            cleared = true;
            CalcResult();
            StageView::eventSound("victorySound");
            Decide();
        } else {
            // A party in full fever does not wait for the last ones.
            constexpr int stragglers = 10;
            // GetFeverRate tops out at 2, so this holds only at full fever. The wave then ends
            // with ten monsters left instead of none, provided another wave may follow.
            bool early = feverRate >= 2 && !chapter.IsChapterWorldBoss() && CanNextWave();
            if (currentTeamMemberCount[1] <= (early ? stragglers : 0)) {
                // Equality matters: waves played on beyond the needed one do not book the clear
                // again.
                cleared = monsterWaveNum == chapter.GetNeedClearWave();
                EndWave(cleared);
            }
        }
    }
    // Field kills pay at once. Dungeon kills were only tallied above and are paid together by
    // GetDungeonRewards.
    if (chapter.IsChapterField())
        GetMonsterKillReward({monster, chapter.mobLevel, chapter}, life.object, nullptr,
                             KillReward::fight);
    if (cleared) {
        ++totals.stagesCleared;
        eventClearStage(chapter);
    }
}

void StageSystem::SetMonsterKillCount(int count) {
    monsterKillCount = count;
    eventChangeMonsterKillCount(count);
}

// Leaving Going is what makes a result final, since both death handlers test for that state before
// they end a wave or declare defeat.
void StageSystem::Decide() {
    stageState = StageState::PreEnd;
    CloseExit();
}

void StageSystem::CloseExit() {
    if (buttonExit)
        buttonExit->interactable = false;
    StageView::eventCloseQuestion();
}

// Books a clear if there is one, then either ends the run or brings the next wave. A cleared
// chapter can go on spawning, in which case the player is merely advised to move on.
void StageSystem::EndWave(bool cleared) {
    bool more = CanNextWave();
    if (cleared) {
        CalcResult();
        StageView::eventSound("victorySound");
    }
    if (!more) {
        Decide();
        // This must be read after CalcResult, which resets the flag and may set it again through
        // JoinHero when a new hero arrives during the guide.
        if (currentChapterData->IsChapterField() && !banTeleportForGuide)
            After(1, ClockKind::game, [this] { MoveToNextChapter(); });
        return;
    }
    SpawnMonsters();
    if (cleared && !AutoSwitch::next.IsLocked() && !GuidePort::isCompleteAll()) {
        StageView::eventToast(
            {LocalizeManager::GetString(
                 "다음 챕터로 이동하는 것이 좋습니다.\n챕터 돌파 버튼을 누르거나, "
                 "챕터 메뉴에서 이동할 수 있습니다."),
             6, Color{0, 1, 0, 1}, false});
        StageView::eventAdviseNext();
    }
}

// Runs after a delay, so the chapter is tested again; the last chapter has no successor and stays
// put.
void StageSystem::MoveToNextChapter() {
    if (currentChapterData && currentChapterData->nextData)
        TeleportByUI(*currentChapterData->nextData, 1);
}

// --- stage level

int StageSystem::AddExp(float addExp) {
    // Returns the number of levels gained, which is 0 under the test cheat.
    if (GameConst::cheatUseTestChar)
        return 0;
    int before = stageLevel;
    auto now = StageRules::AddExp({stageLevel, stageExp}, addExp, GetStageMaxLevel());
    // The level event goes out only on a change and while stageExp still holds the old value; the
    // experience event follows in either case.
    if (now.level != before)
        SetStageLevel(now.level, true);
    SetStageExp(now.exp);
    return now.level - before;
}

void StageSystem::SetStageExp(float exp) {
    stageExp = exp;
    eventChangeStageExp(exp);
}

void StageSystem::SetStageLevel(int level, bool skillEvent) {
    stageLevel = level;
    eventChangeStageLevel(level, skillEvent);
}

// The index runs through the heroes first and their skills second: with four heroes, 6 means hero
// 2 and skill 1. heroCount must not be zero.
Skill* StageSystem::GetSkillByRandomSkillIdx(int idx, int heroCount) const {
    return battleCharacters[0]
        .at(size_t(idx % heroCount))
        ->skillUser->skillContainer.At(idx / heroCount);
}

// --- rewards

int64_t StageSystem::DrawMoney(const Kills& kills, double factor, double bonus) {
    auto base = int64_t(LevelCsvData::At(kills.level).monsterGold);
    double times = factor * double(kills.count);
    // From 1 upwards the factor multiplies the gold; below 1 it is the chance of the full base
    // amount. At factor 0.25 a single kill pays the base about one time in four, while four kills
    // booked together pay it once for certain. The average is the same.
    int64_t amount = times >= 1                      ? int64_t(times * double(base))
                     : Random::rules.Value() < times ? base
                                                     : 0;
    return amount <= 0 ? amount : StageRules::WithBonus(double(amount), bonus);
}

int64_t StageSystem::GetMonsterKillGold(const Kills& kills) {
    return DrawMoney(kills, StageRules::GetKillFactor(kills.chapter, kills.monster.rank),
                     User::instance->GetGoldBonus());
}

// Ingots also start from the monster's gold, scaled by their own rate, and are drawn apart from
// the gold, so a kill may pay one without the other.
int64_t StageSystem::GetMonsterKillIngot(const Kills& kills) {
    double factor = StageRules::GetKillFactor(kills.chapter, kills.monster.rank);
    return DrawMoney(kills, factor * GameConst::IngotRate, User::instance->GetIngotBonus());
}

namespace {
void PayMoney(RewardType type, int64_t amount, SceneObject* textAnchor,
              std::vector<VEKReward>* gained) {
    if (amount <= 0)
        return;
    // The enum's name doubles as the name of the field that is raised, so renaming a RewardType
    // value changes where the money goes.
    User::instance->AddLong(EnumName(type), amount);
    if (textAnchor)
        StageView::eventLoot(VEKReward(type, double(amount)));
    if (textAnchor && BattleView::numbersOn)
        BattleView::eventNumber(*textAnchor,
                                {BattleView::Number::Gain, double(amount), false, {}, type});
    if (!gained)
        return;
    // Money of one type is merged into a single row, so paying for many kinds of monster does not
    // lengthen the list.
    auto known = std::find_if(gained->begin(), gained->end(),
                              [&](const VEKReward& reward) { return reward.type == type; });
    if (known == gained->end())
        gained->emplace_back(type, double(amount));
    else
        known->doubleAmount += double(amount);
}
}  // namespace

void StageSystem::GetMonsterKillReward(const Kills& kills, SceneObject* textAnchor,
                                       std::vector<VEKReward>* gained, KillReward kind) {
    if (GameConst::cheatUseTestChar ||
        (kills.chapter.IsChapterWorldBoss() && !kills.monster.IsWorldBoss()))
        return;
    // Only kills in a fight take the ad factor, cut to a whole number, and only their gold does.
    auto goldFactor = int64_t(kind == KillReward::fight ? AdBuff::reward.Factor() : 1);
    PayMoney(RewardType::gold, GetMonsterKillGold(kills) * goldFactor, textAnchor, gained);
    PayMoney(RewardType::ingot, GetMonsterKillIngot(kills), textAnchor, gained);
    if (kind == KillReward::moneyOnly)
        return;
    auto [chance, pieces] = StageRules::GetKillDrop(kills.chapter, kills.monster.rank);
    double expected = chance * double(kills.count);
    int64_t drops = 0;
    // Whole drops are certain and the rest is a chance: 250 kills at 0.01 expect 2.5, which gives
    // two drops and a third half of the time.
    if (expected > 1) {
        drops = int64_t(expected);
        expected -= double(drops);
    }
    if (expected > 0 && Random::rules.Value() < expected)
        ++drops;
    for (int64_t i = 0; i < drops * pieces; ++i)
        GetDropEquipment(textAnchor, gained, 0);
    if (kind == KillReward::fight)
        User::instance->AddQuestCount(QuestMission::killMonster, int(kills.count));
}

const EquipmentCsvData* StageSystem::GetDropEquipmentData(int dropKind) {
    std::string letter =
        SummonRateCsvData::GetDropSubRank(SummonRateCsvData::Type::equipment, dropKind);
    auto& slots = EquipmentCsvData::subRankEquipmentListDict;
    // The slot is drawn before the row, so slots weigh the same however many rows they hold. A
    // slot without rows for this letter gives nothing and is not drawn again.
    const auto* rows = slots[size_t(Random::rules.Range(0, int(slots.size())))].Find(letter);
    if (!rows || rows->empty())
        return nullptr;
    return (*rows)[size_t(Random::rules.Range(0, int(rows->size())))];
}

// Returns the drawn row even when it was sold on the spot; null means that nothing dropped.
const EquipmentCsvData* StageSystem::GetDropEquipment(SceneObject* textAnchor,
                                                      std::vector<VEKReward>* gained, int dropKind,
                                                      bool autoSellWhenFull) {
    const EquipmentCsvData* drawn = GetDropEquipmentData(dropKind);
    if (!drawn)
        return nullptr;
    const EquipmentCsvData& row = *drawn;

    // A full bag keeps only what is worth it; what the player never wants is sold anyway.
    User& user = *User::instance;
    UserInfo& player = *user.userInfo;
    constexpr int lastCommonLetter = 3;
    int inBag = player.GetUnequippedEquipmentCount();
    // Lower letters stop at the limit, higher ones at twice the limit. If the limit were 100, a
    // bag of 120 would refuse index 3 and still take index 4.
    bool isFull = (row.subRankIdx <= lastCommonLetter && inBag >= GameConst::MaxEquipmentCount) ||
                  inBag >= 2 * GameConst::MaxEquipmentCount;
    const auto& options = player.autoSellOption;
    bool unwanted = row.subRankIdx >= 0 && row.subRankIdx < int(options.size()) &&
                    options[size_t(row.subRankIdx)] >= 1;
    // autoSellWhenFull governs only the full bag; a letter the player has marked is sold
    // regardless. Rows that cannot be equipped are never sold here.
    if (row.IsEquipable() && ((autoSellWhenFull && isFull) || unwanted)) {
        user.GetIngotAndExtractionByEquipment(row, textAnchor, gained);
        return &row;
    }
    user.PickEquipment(row, 1);
    if (textAnchor)
        StageView::eventLoot(VEKReward(RewardType::equipment, 1, row.uniqueId));
    if (textAnchor && BattleView::numbersOn)
        BattleView::eventNumber(
            *textAnchor, {BattleView::Number::Gain, 1, false, row.uniqueId, RewardType::equipment});
    if (gained)
        gained->emplace_back(RewardType::equipment, 1, row.uniqueId);
    return &row;
}
