/*
 * Turns stage levels into offers of skill cards and lets one card's skill grow. A level that comes
 * while cards lie open waits in a queue. ShowRandomSkills deals the cards, Choose raises the skill
 * at once and OnFrame closes the offer a little later, then takes the next waiting level. Cards
 * being present is what counts as open, so clearing them closes the offer.
 */
#include "battle/stage/SkillPick.h"

#include <algorithm>

#include "battle/skills/Skill.h"
#include "battle/stage/AutoSwitch.h"
#include "battle/stage/StageSystem.h"
#include "battle/units/SkillUser.h"
#include "core/collections/ListExtensions.h"
#include "engine/base/Random.h"
#include "engine/loop/Clock.h"
#include "player/AttributeContainer.h"
#include "player/User.h"

REGISTER_COMPONENT(SkillPick)

namespace {
constexpr int mostCards = 3;
constexpr float timeBeforeAutoSelect = 0.001f;
constexpr float timeToShowOwnChoice = 0.1f, timeToShowAutoChoice = 1;
}  // namespace

void SkillPick::OnCreated() {
    instance = this;
    // The stage system has to exist before this component is created.
    StageSystem& stage = *StageSystem::instance;
    stage.eventChangeStageLevel.Add(this, &SkillPick::OnChangeStageLevel);
    stage.eventStageReset.Add(this, &SkillPick::OnStageReset);
}

std::vector<int> SkillPick::GetCandidates(const Question& question,
                                          const std::function<int(int)>& levelOf) {
    std::vector<int> candidates;
    // The guide shows the second pick: one new skill for each hero.
    constexpr int lastGuidedLesson = 2;
    if (question.level == 2 && question.guideQuestIdx <= lastGuidedLesson) {
        // With three heroes this gives 3, 4 and 5: the second skill of each hero, in party order
        // and without a shuffle.
        for (int idx = question.heroCount; idx < 2 * question.heroCount; ++idx)
            candidates.push_back(idx);
        return candidates;
    }
    // A missing skill reports -1 and a full-grown one is left out, so neither can be offered.
    for (int idx = 0; idx < 3 * question.heroCount; ++idx)
        if (int level = levelOf(idx); level >= 0 && level < Skill::fullGrown)
            candidates.push_back(idx);
    // Seeding has to come before the shuffle, or a field stage would not repeat its cards.
    if (question.isField)
        Random::rules.Seed(uint64_t(question.seed));
    ListExtensions::Shuffle(candidates);
    return candidates;
}

void SkillPick::OnChangeStageLevel(int level, bool skillEvent) {
    if (!skillEvent)
        return;
    if (IsOpen())
        randomSkillStacks.push_back(level);
    else
        ShowRandomSkills(level);
}

void SkillPick::OnStageReset() {
    randomSkillStacks.clear();
    if (IsOpen())
        Close();
}

void SkillPick::ShowNextLevel() {
    if (randomSkillStacks.empty())
        return;
    int next = randomSkillStacks.front();
    randomSkillStacks.pop_front();
    ShowRandomSkills(next);
}

void SkillPick::ShowRandomSkills(int newLevel, bool test) {
    level = newLevel;
    StageSystem& stage = *StageSystem::instance;
    const UserInfo& player = *User::instance->userInfo;
    const ChapterCsvData& chapter = *stage.currentChapterData;
    int heroCount = int(stage.battleCharacters[0].size());
    // Level and chapter are added to the player's seed: 1000 at level 4 of chapter 10203 gives
    // 11207, and level 5 gives 11208.
    Question question{level, heroCount, player.guideQuestIdx, chapter.IsChapterField(),
                      player.chapterRandomSkillSeed + level + chapter.chapterNum};
    auto candidates = GetCandidates(question, [&](int idx) {
        Skill* skill = stage.GetSkillByRandomSkillIdx(idx, heroCount);
        return skill ? skill->randomLevel : -1;
    });
    bool isAuto = AutoSwitch::SkillMode() == 1;
    // Seven candidates and two heroes give two cards by hand, one in automatic mode and three in a
    // test by hand.
    size_t count = std::min(
        {candidates.size(), size_t(isAuto ? 1 : mostCards), size_t(test ? mostCards : heroCount)});
    cards.clear();
    // With three heroes, candidate 4 is hero 1 and skill 1, both counted from 0.
    for (size_t i = 0; i < count; ++i)
        cards.push_back({candidates[i] % heroCount, candidates[i] / heroCount});
    clicking = byAutoSelect = false;
    remainSelectTime = isAuto ? timeBeforeAutoSelect : 0;
    if (IsOpen())
        eventOffer();
    else
        ShowNextLevel();  // all skills are full grown, so there is nothing to choose
}

Skill& SkillPick::SkillOf(const Card& card) const {
    const auto& party = StageSystem::instance->battleCharacters[0];
    return *party.at(size_t(card.characterIdx))->skillUser->skillContainer.At(card.skillIdx);
}

void SkillPick::Choose(int card) {
    if (clicking || card < 0 || card >= int(cards.size()))
        return;
    clicking = true;
    Skill& skill = SkillOf(cards[size_t(card)]);
    // The skill grows now; the time until closing only shows the choice, so a stage reset in
    // between does not take it back.
    skill.AddRandomLevel(1);
    remainCloseTime = byAutoSelect ? timeToShowAutoChoice : timeToShowOwnChoice;
    eventChoose(card, skill);
}

void SkillPick::Close() {
    cards.clear();
    clicking = byAutoSelect = false;
    remainSelectTime = 0;
    eventClose();
}

void SkillPick::OnFrame() {
    if (!IsOpen())
        return;
    if (clicking) {
        // Closing runs on real time, while the automatic choice below waits in game time.
        remainCloseTime -= Clock::RealDelta();
        if (remainCloseTime > 0)
            return;
        // Close comes first because it empties the cards; after the next offer it would wipe that
        // out.
        Close();
        ShowNextLevel();
        return;
    }
    if (AutoSwitch::SkillMode() != 1) {
        // Leaving automatic mode before the time is up drops the wait and leaves the cards to the
        // player.
        remainSelectTime = 0;
        return;
    }
    // Switched on while cards lie open: it takes the first one.
    if (remainSelectTime == 0)
        remainSelectTime = timeBeforeAutoSelect;
    remainSelectTime -= Clock::GameDelta();
    if (remainSelectTime <= 0) {
        remainSelectTime = 0;
        // Set before Choose, which reads it to show the card for 1 instead of 0.1.
        byAutoSelect = true;
        Choose(0);
    }
}
