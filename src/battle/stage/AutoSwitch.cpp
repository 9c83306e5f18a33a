/*
 * Keeps the player's automatic modes as numbers in Preferences and decides when they count. Some
 * checks add the guide's progress to the stored value, so a switch can be stored as on and still
 * have no effect. The toggles for buttons answer with an empty text or with a refusal or warning
 * to show. A defeat turns the advance off and leaves a record in Preferences, which
 * HasOutgrownDefeat later compares with the party's power.
 */
#include "battle/stage/AutoSwitch.h"

#include "battle/stage/StageSystem.h"
#include "data/GameConst.h"
#include "data/tables/ChapterCsvData.h"
#include "data/text/KoreanUtil.h"
#include "data/text/LocalizeManager.h"
#include "data/text/NumberHelper.h"
#include "engine/base/ProgramLoad.h"
#include "engine/res/Preferences.h"
#include "engine/text/Format.h"
#include "player/GuidePort.h"
#include "player/User.h"

AutoSwitch AutoSwitch::battle{"_auto_", 0};
// On by default. Its toggle is locked below guide quest 5, and switching it on also needs chapter
// 10200 cleared.
AutoSwitch AutoSwitch::next{"_autoNext_", 1, 5, 10200};
AutoSwitch AutoSwitch::nextDungeon{"_autoNextDungeon_", 0, 7, 10300};
AutoSwitch AutoSwitch::skill{"_autoSkill_", 0};

namespace {
const AtProgramLoad reset(100, [] { AutoSwitch::eventChange.Clear(); });

int GuideQuestIdx() { return User::instance ? User::instance->userInfo->guideQuestIdx : 0; }

std::string NotYet() { return LocalizeManager::GetString("아직 사용할 수 없습니다."); }

// Whose party a defeat has stopped, and how strong it was. Without these it goes on, or the player
// has stopped it himself.
constexpr const char *beatenPlayer = "_beatenPlayer_", *beatenPower = "_beatenPower_";

// The stage that is next to clear, if the party isn't there already.
const ChapterCsvData* StageAhead() {
    const ChapterCsvData* target = User::instance->GetTargetChapterDataWithoutPower();
    return target == StageSystem::instance->currentChapterData ? nullptr : target;
}
}  // namespace

int AutoSwitch::Value() const { return Preferences::GetInt(key, fallback); }

void AutoSwitch::Toggle() const {
    // 0 becomes 1, while 1 and 2 both become 0, so a toggle never stores 2.
    int value = Value();
    Preferences::SetInt(key, value >= 1 ? 0 : value + 1);
    eventChange();
}

bool AutoSwitch::IsLocked() const {
    return needGuideQuestIdx >= 1 && GuideQuestIdx() < needGuideQuestIdx;
}

bool AutoSwitch::IsFullAutoOn() { return !GameConst::cheatUseTestChar || battle.Value() == 1; }

bool AutoSwitch::IsAutoNextOn() {
    constexpr int lastLessonWithout = 4;
    return next.IsOn() && GuideQuestIdx() > lastLessonWithout;
}

bool AutoSwitch::IsAutoNextDungeonOn() {
    return nextDungeon.IsOn() && GuideQuestIdx() > nextDungeon.needGuideQuestIdx;
}

// The guide's first lesson ends with the first skill.
bool AutoSwitch::IsSkillLocked() {
    constexpr int skillStep = 4;
    int lesson = GuideQuestIdx();
    // Lesson 0 is locked. Lesson 1 opens once the speech item is at 4 or later and the port's
    // quest index is at least 1. From lesson 2 on nothing is locked.
    return lesson == 0 || (lesson == 1 && (GuidePort::confirmedSpeechItemIdx() < skillStep ||
                                           GuidePort::guideQuestIdx() < 1));
}

int AutoSwitch::SkillMode() { return IsSkillLocked() ? 0 : skill.Value(); }

std::string AutoSwitch::ToggleOrRefuse() const {
    if (IsLocked())
        return NotYet();
    // The chapter is asked for only when switching on from 0, so a switch that is on can be turned
    // off without it.
    if (Value() == 0 && needChapterNum >= 1 &&
        User::instance->userInfo->clearedChapterNum < needChapterNum)
        return KoreanUtil::MustClearFirst(ChapterCsvData::chapterNumDict.at(needChapterNum)->name);
    Toggle();
    return {};
}

std::string AutoSwitch::ToggleAutoNext() {
    std::string refusal = next.ToggleOrRefuse();
    if (!refusal.empty() || next.Value() != 1)
        return refusal;
    Preferences::DeleteKey(beatenPower);
    StageSystem& stage = *StageSystem::instance;
    const ChapterCsvData* target = StageAhead();
    if (!target || (stage.currentChapterData && stage.currentChapterData->IsChapterDungeon()))
        return {};
    // The switch is already on here: this answer only warns, and the teleport is left out.
    if (User::instance->GetTeamPower("chapter") < target->needPower)
        return Format(LocalizeManager::GetString("전투력이 부족합니다.\n필요 전투력 : {0}"),
                      NumberHelper::GetNumString(target->needPower, 0));
    stage.TeleportByUI(*target, 1);
    return {};
}

void AutoSwitch::StopAfterDefeat() {
    // Turning it off leads to a new record. If it was off already, an existing record marks an
    // earlier defeat and is renewed with the present power.
    if (IsAutoNextOn())
        next.Toggle();
    else if (!Preferences::HasKey(beatenPower))
        return;  // the player had stopped it
    Preferences::SetString(beatenPlayer, User::instance->userInfo->userId);
    Preferences::SetFloat(beatenPower, float(User::instance->GetTeamPower("chapter")));
}

bool AutoSwitch::HasOutgrownDefeat() {
    if (!Preferences::HasKey(beatenPower) ||
        Preferences::GetString(beatenPlayer) != User::instance->userInfo->userId)
        return false;
    // Beaten at power 1000, the party needs about 1100 and also the target's needPower. With no
    // stage ahead the answer is no.
    constexpr double grown = 1.1;
    const ChapterCsvData* target = StageAhead();
    double power = User::instance->GetTeamPower("chapter");
    return target && power >= target->needPower &&
           power >= grown * Preferences::GetFloat(beatenPower);
}

std::string AutoSwitch::ToggleAutoNextDungeon() { return nextDungeon.ToggleOrRefuse(); }

void AutoSwitch::StopWithoutTickets(const std::string& chapterId) {
    const auto* dungeon = StageRules::FindDungeon(chapterId);
    // An unknown chapter counts as no tickets, so it ends the repeat too.
    int tickets = dungeon ? User::instance->userInfo->GetIntValue(dungeon->ticket) : 0;
    if (tickets <= 1 && nextDungeon.Value() == 1)
        ToggleAutoNextDungeon();
}

std::string AutoSwitch::ToggleAutoSkill() {
    if (IsSkillLocked())
        return NotYet();
    skill.Toggle();
    return {};
}
