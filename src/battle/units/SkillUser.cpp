/*
 * Drives the skills of one unit. OnCreated listens to the events of its skills and of its life;
 * SetEquipState sorts the slots into friendly and other skills, the two lists that the search, the
 * cooldown methods and Reset walk, so it has to run before these can find anything. OnStep
 * searches for a skill that can be chosen, while input and triggers cancel the current one and put
 * their own in its place. Each of these ways goes through Select, which sets currentActiveSkill;
 * the skill's end or cancel event clears it again.
 */
#include "battle/units/SkillUser.h"

#include <algorithm>

#include "battle/effects/SkillEffectCreator.h"
#include "battle/effects/SkillEffectSystem.h"
#include "battle/skills/SectorEntity.h"
#include "battle/units/BattleContext.h"
#include "battle/units/CapsuleCollider.h"
#include "battle/units/CharacterIconSystem.h"
#include "battle/units/Eyer.h"
#include "battle/units/Life.h"
#include "battle/units/Mover.h"
#include "data/tables/CharacterCsvData.h"
#include "data/text/LocalizeManager.h"
#include "engine/loop/Clock.h"
#include "player/AttributeContainer.h"
#include "player/User.h"

REGISTER_COMPONENT(SkillUser)

namespace {
constexpr float researchPeriod = 0.5f;
// A skill chosen by input that still waits for its target is left alone this long before a search
// may replace it.
constexpr float researchPauseAfterInput = 5;
constexpr int rollSlot = 3;
constexpr float monsterEffectRate = 0.1f;
}  // namespace

void SkillUser::OnCreated() {
    mover = GetComponent<Mover>();
    eyer = GetComponent<Eyer>();
    life = GetComponent<Life>();
    attr = GetComponent<AttributeContainer>();
    if (life) {
        life->eventDie.Add(this, &SkillUser::OnLifeDie);
        life->eventResurrect.Add(this, &SkillUser::OnLifeResurrect);
    }
    researchSkillForMixedRange = false;
    for (int slot = 0; slot < int(skillContainer.skills.size()); ++slot) {
        // The whole combo chain is subscribed, not just its head, so that the end or cancel of a
        // follow-up clears currentActiveSkill too.
        for (Skill* skill = skillContainer.At(slot); skill; skill = skill->nextComboSkill) {
            skill->eventCancelSkill.Add(this, &SkillUser::OnSkillCancel);
            skill->eventEndSkill.Add(this, &SkillUser::OnSkillEnd);
            skill->eventStartSkill.Add(this, [this](Skill& s) { eventStartSkill(s); });
            skill->eventChangeSkillAni.Add(this,
                                           [this](Skill& s, const std::string& name, bool loop) {
                                               eventChangeSkillAni(s, name, loop);
                                           });
            skill->eventChangeSkillAniNum.Add(this,
                                              [this](Skill& s, int trigger, int n, bool loop) {
                                                  eventChangeSkillAniNum(s, trigger, n, loop);
                                              });
            skill->eventEndRecover.Add(this, [this](Skill& s) { eventEndRecoverSkill(s); });
        }
        // A skill beyond slot 0 means there is a choice, and so a reason to search again while one
        // waits.
        if (slot > 0 && skillContainer.At(slot))
            researchSkillForMixedRange = true;
    }
}

void SkillUser::OnFirstRun() {
    if (attr->isMonster && attr->csvData)
        AddMonsterEffect();
}

// Each use of a monster's first skill may also leave the monster's own effect on those it hits.
void SkillUser::AddMonsterEffect() {
    CreatedStuff* pref = CharacterIconSystem::GetSkillEffectMonster(attr->csvData->monsterSkillId);
    Skill* first = skillContainer.At(0);
    if (!pref || !first || first->objectCreators.creators.empty())
        return;
    auto& creators = first->objectCreators.creators;
    // Only a SkillEffectCreator can serve as the model for the copy; with a first creator of
    // another kind nothing is added.
    if (auto* original = SceneObject::As<SkillEffectCreator>(creators[0]))
        creators.push_back(&original->CopyWith(*pref, monsterEffectRate));
}

void SkillUser::OnSkillEnd(Skill& skill) {
    // Cleared before the event is raised, so that a skill started by a listener is not wiped out
    // afterwards.
    currentActiveSkill = nullptr;
    eventCompleteSkill(skill);
}

void SkillUser::OnSkillCancel(Skill& skill, bool) {
    currentActiveSkill = nullptr;
    // A skill cancelled while the unit is dead does not count as completed.
    if (!life->IsDead())
        eventCompleteSkill(skill);
}

void SkillUser::OnLifeDie(Life&) {
    Reset(false);
    enabled = false;
}

void SkillUser::OnDisabled() {
    if (currentActiveSkill)
        currentActiveSkill->CancelSkill(false);
}

void SkillUser::Reset(bool resetCool) {
    for (auto* list : {&equippedFriendlySkills, &equippedSkills})
        for (size_t i = 0; i < list->size(); ++i)
            if (Skill* skill = (*list)[i])
                skill->CancelSkill(resetCool);
}

void SkillUser::SetSkillIdx() {
    for (int slot = 0; slot < int(skillContainer.skills.size()); ++slot)
        if (Skill* skill = skillContainer.At(slot)) {
            skill->SetSkillIdx(slot);
            // Whoever is set up again must not grow on top of what it has.
            skill->ResetAndRevertRandomLevelIncludeCombo();
        }
}

void SkillUser::SetEquipState() {
    equippedSkills.clear();
    equippedFriendlySkills.clear();
    // Going from the last slot to the first gives the search its preference for higher slots. With
    // four skills that do not admit friends, equippedSkills holds slots 3, 2, 1, 0: the roll is
    // entry 0 and "Basic" is tried last.
    for (int slot = int(skillContainer.skills.size()) - 1; slot >= 0; --slot) {
        Skill* skill = skillContainer.At(slot);
        if (!skill)
            continue;
        skill->isEquipped = true;
        skill->skillNum = slot + 1;
        skill->level = 1;
        bool friendly = skill->targetSearcher.targetCondition.AdmitsFriends();
        (friendly ? equippedFriendlySkills : equippedSkills).push_back(skill);
    }
}

// For such a unit entry 0 of equippedSkills is passed over as the roll, which relies on slot 3
// being filled with a skill that does not admit friends.
bool SkillUser::IsPartyHero() const { return !attr->isMonster && !attr->summoner; }

int SkillUser::GetTotalBaseCost() const {
    int cost = 0;
    for (const auto& skill : equippedFriendlySkills)
        cost += skill->randomBaseLevel;
    // The roll of a party hero adds nothing to the cost, just as the search passes it over.
    for (size_t i = IsPartyHero() ? 1 : 0; i < equippedSkills.size(); ++i)
        if (equippedSkills[i])
            cost += equippedSkills[i]->randomBaseLevel;
    return cost;
}

// Dead or vanished provocateurs are passed over but stay listed until RemoveProvocateur takes them
// out, so an older one that still lives takes over.
SectorEntity* SkillUser::GetProvocateur() const {
    for (auto unit = provocateurs.rbegin(); unit != provocateurs.rend(); ++unit)
        if (SceneObject* provocateur = *unit)
            if (Life* other = provocateur->GetComponent<Life>(); other && !other->IsDead())
                return other->sectorEntity;
    return nullptr;
}

void SkillUser::AddProvocateur(SceneObject* unit) {
    if (!unit)
        return;
    provocateurs.push_back(unit);
    // Harmful skills turn to the newcomer at once, whatever target they had. Only the skill in
    // each slot is reached, not its combo follow-ups.
    for (const auto& skill : skillContainer.skills)
        if (skill && skill->isHarmful)
            skill->target = unit->GetComponent<SectorEntity>();
}

void SkillUser::RemoveProvocateur(SceneObject* unit) {
    // Only the oldest entry goes, so a unit added twice still provokes after one removal. Targets
    // already given to skills are not touched here.
    auto found = std::find(provocateurs.begin(), provocateurs.end(), unit);
    if (found != provocateurs.end())
        provocateurs.erase(found);
}

void SkillUser::CancelCurrentSpecialSkill() {
    if (currentActiveSkill && currentActiveSkill->type == SkillType::Special)
        currentActiveSkill->CancelSkill(false);
}

Skill* SkillUser::GetSkill(const std::string& name) const {
    // "Basic" means slot 0 whatever that skill's own name is; any other name gives the lowest slot
    // that matches, or null.
    if (name == "Basic")
        return skillContainer.At(0);
    for (const auto& skill : skillContainer.skills)
        if (skill && skill->Name() == name)
            return skill;
    return nullptr;
}

void SkillUser::Select(Skill& skill, bool byInput, float researchTime) {
    // Set before SelectSkill, so that a skill which ends within that call leaves the field cleared
    // instead of being set again afterwards.
    currentActiveSkill = &skill;
    skill.SelectSkill(byInput);
    remainResearchSkillTime = researchTime;
}

// With no current skill this searches on every step. With one, it searches only if there is a
// choice and the skill is not yet in use, and then only when the timer set by Select runs out.
void SkillUser::OnStep() {
    if (currentActiveSkill) {
        // A better skill may turn up while the chosen one still waits for its target.
        if (!researchSkillForMixedRange || currentActiveSkill->usingSkill)
            return;
        remainResearchSkillTime -= float(Clock::Step);
        if (remainResearchSkillTime > 0)
            return;
        // Added rather than assigned, to keep the overshoot: at -0.01 the next search is due in
        // 0.49 seconds. If the search below selects a skill, Select sets the full period instead.
        remainResearchSkillTime += researchPeriod;
    }
    SearchSkill();
}

// Takes the first skill that can be chosen, friendly ones before all others, and within each list
// the higher slot first.
void SkillUser::SearchSkill() {
    auto tryOne = [&](Skill* skill) {
        if (!skill || !skill->CanSelectSkill(eyer->seeingEntities, researchSkillForMixedRange))
            return false;
        Select(*skill, false, researchPeriod);
        return true;
    };
    for (size_t i = 0; i < equippedFriendlySkills.size(); ++i)
        if (tryOne(equippedFriendlySkills[i]))
            return;
    // The first of a hero's is the roll, which only the player uses.
    for (size_t i = IsPartyHero() ? 1 : 0; i < equippedSkills.size(); ++i)
        if (tryOne(equippedSkills[i]))
            return;
}

void SkillUser::StartSkillByTrigger(Skill* skill) {
    // All checks come before the cancel, so a trigger that cannot start its skill leaves the
    // current one alone. Null, which GetSkill gives for an unknown name, is accepted and does
    // nothing.
    if (!skill || skill == currentActiveSkill.Get() ||
        skill->CanSelectSkill(eyer->seeingEntities, false) < 1)
        return;
    if (currentActiveSkill)
        currentActiveSkill->CancelSkill(false);
    Select(*skill, false, researchPeriod);
}

void SkillUser::UseSkillByInput(int slot, bool useFx, bool useForce) {
    Skill* skill = skillContainer.At(slot);
    if (!skill)
        return;
    // A cooling skill is refused only when no stack is left: 3 seconds remaining with 1 stack
    // passes, with 0 stacks it does not. Force skips this and also lets the current skill be
    // cancelled and selected anew.
    if (!useForce && ((skill->remainCoolTime > 0 && skill->remainStack < 1) ||
                      skill == currentActiveSkill.Get()))
        return;
    // The cancel has to come before Select, because OnSkillCancel clears currentActiveSkill and
    // would wipe out the new choice.
    if (currentActiveSkill)
        currentActiveSkill->CancelSkill(false);
    Select(*skill, true, researchPauseAfterInput);
    if (useFx)
        ShowCharge();
}

void SkillUser::ShowCharge() {
    // One charge effect is kept for the unit and shown again by switching it off and on.
    if (fxCharge) {
        fxCharge->SetActive(false);
        fxCharge->SetActive(true);
        return;
    }
    SceneObject* pref = BattleContext::Get().fxChargeTemplate;
    if (!pref)
        return;
    fxCharge = &Instantiate(*pref, Position() + Vec3{0, 0.9f, 0}, object->Rotation(), object);
    // Scaled only when made; doing it on each use would shrink the kept effect to a sixteenth the
    // second time.
    fxCharge->SetLocalScale(fxCharge->LocalScale() * 0.25f);
}

void SkillUser::RollFrontByInput(AttributeContainer* leader) {
    // The unit turns to the leader's direction even if the roll then cannot start.
    if (leader)
        object->SetRotation(Quat::Look(leader->object->Forward()));
    Skill* roll = skillContainer.At(rollSlot);
    if (!roll || !roll->CanStart())
        return;
    // While a skill moves the unit, a roll in use is not started again; otherwise the movements of
    // the other slots are cancelled first, so that they do not run on beside the roll.
    if (mover->isSkillMoving) {
        if (roll->usingSkill)
            return;
        for (const auto& skill : skillContainer.skills)
            if (skill && skill.Get() != roll)
                skill->CancelMoving();
    }
    UseSkillByInput(rollSlot, true, false);
}

void SkillUser::ResetWithRandomLevel() {
    if (attr->isMonster)
        return;
    for (const auto& skill : skillContainer.skills)
        if (skill) {
            skill->CancelSkill(true);
            skill->ResetAndRevertRandomLevelIncludeCombo();
        }
}

void SkillUser::AddRandomLevelFromGrade() {
    if (attr->isMonster)
        return;
    for (const auto& skill : skillContainer.skills) {
        if (!skill || skill->Name() == Skill::rollName)
            continue;
        int base = skill->GetBaseRandomLevel();
        // Only a base that has risen above the one in use leads to a cancel and reset; otherwise
        // the skill goes on undisturbed.
        if (base <= skill->randomBaseLevel)
            continue;
        // Read before the reset, so that levels gained beyond the base can be given back: base 3
        // and level 5 make two calls of AddRandomLevel(1), while a level at or below the base
        // makes none.
        int current = skill->randomLevel;
        skill->CancelSkill(true);
        skill->ResetAndRevertRandomLevelIncludeCombo();
        for (int level = base; level < current; ++level)
            skill->AddRandomLevel(1);
    }
}

void SkillUser::GetUpgradeSkills(std::vector<std::string>& names) const {
    // Which slots each star raises.
    static const std::vector<int> slotsByGrade[] = {{},  {0}, {1},    {2},    {0},
                                                    {1}, {2}, {0, 1}, {2, 0}, {1, 2}};
    // Entry 0 of the table is empty, so the grade is the index itself: grade 7 names slots 0 and
    // 1, grade 8 slots 2 and 0, in that order. Names are appended to what the caller's list
    // already holds.
    int grade = attr->Grade();
    if (grade < 1 || grade > 9)
        return;
    for (int slot : slotsByGrade[grade])
        if (Skill* skill = skillContainer.At(slot))
            names.push_back(LocalizeManager::GetString(skill->skillName));
}

// The lists are walked whole here and in AddCool, so a hero's roll is included, unlike in the
// search.
void SkillUser::ResetCool(float needOrUnderCooltime) {
    for (auto* list : {&equippedFriendlySkills, &equippedSkills})
        for (const auto& skill : *list)
            if (skill)
                skill->ResetCool(needOrUnderCooltime);
}

void SkillUser::AddCool(float time) {
    for (auto* list : {&equippedFriendlySkills, &equippedSkills})
        for (const auto& skill : *list)
            if (skill)
                skill->AddCool(time);
}

// Counts by the rule UseSkillByInput refuses by: a cooling skill that has a stack left is not
// counted.
int SkillUser::GetCoolSkillCount() const {
    int count = 0;
    for (auto* list : {&equippedFriendlySkills, &equippedSkills})
        for (const auto& skill : *list)
            count += skill && skill->remainCoolTime > 0 && skill->remainStack < 1;
    return count;
}

void SkillUser::ApplyBossProtection() {
    const BattleContext& battle = BattleContext::Get();
    int chapter = User::CurrentChapterNum();
    if (!attr->csvData || !attr->csvData->IsWorldBoss() || battle.isInfinityMode ||
        battle.currentDungeonNum > 0 || chapter % 10 != 0)
        return;
    // Only multiples of 10 get this far, so the two kinds alternate: chapters 10 and 30 give the
    // physical one, 20 and 40 the magical one.
    bool physical = chapter % 20 != 0;
    CreatedStuff* pref = physical ? battle.physicalProtectSkillEffectPref.Get()
                                  : battle.magicalProtectSkillEffectPref.Get();
    SkillUseInfo info;
    info.skillName = physical ? "physicalProtect" : "magicalProtect";
    info.skillType = SkillType::Special;
    info.rangeType = RangeType::Any;
    CreatedStuff* stuff = pref ? CreateUniqueSkillEffect(*object, *pref, info) : nullptr;
    SceneObject* shown = stuff ? stuff->object->Child(0) : nullptr;
    if (!shown)
        return;
    // Grows with the unit: a collider 1.6 high gives a scale of 1, one 3.2 high gives 1.5.
    float scale = 0.5f + attr->attrCollider->height / 3.2f;
    shown->SetLocalScale({scale, scale, scale});
    // The height above the unit is scaled along with the size, while x and z stay as they are.
    Vec3 place = shown->LocalPosition();
    shown->SetLocalPosition({place.x, place.y * scale, place.z});
}

void SkillUser::ApplyUniqueSkills() {
    if (attr->isMonster) {
        ApplyBossProtection();
        return;
    }
    // Grades count from 1 and entries from 0, so grade 1 reads entry 0; a grade of 0 or beyond the
    // list has no unique skill.
    int entry = attr->Grade() - 1;
    if (entry < 0 || entry >= int(uniqueSkills.size()) || !uniqueSkills[entry])
        return;
    SkillUseInfo info;
    info.skillName = Name();
    info.skillType = SkillType::Unique;
    info.rangeType = RangeType::Melee;
    info.isPassive = true;
    CreatedStuff& pref = *uniqueSkills[entry]->GetComponent<CreatedStuff>();
    // Remembered so that DeapplyUniqueSkills can end it; the boss protection is not listed there.
    if (CreatedStuff* stuff = CreateUniqueSkillEffect(*object, pref, info))
        applyedUniqueSkills.push_back(stuff);
}

CreatedStuff* SkillUser::CreateUniqueSkillEffect(SceneObject& creator, CreatedStuff& pref,
                                                 SkillUseInfo& info) {
    // Both callers in this class leave these two fields to be filled in here, in their own info.
    info.additionalCriticalRate = 0;
    info.duplicateCount = 1;
    // The same unit is passed for all three roles, since the effect is its own.
    return SkillEffectSystem::Bind(Instantiate(Ref<CreatedStuff>(&pref)), creator, creator,
                                   &creator, info);
}

void SkillUser::DeapplyUniqueSkills() {
    // Effects are ended through their durations instead of being destroyed here, and those already
    // gone are skipped.
    for (const auto& stuff : applyedUniqueSkills)
        if (stuff)
            for (SkillEffectDuration* duration :
                 stuff->object->GetComponents<SkillEffectDuration>())
                duration->End();
    applyedUniqueSkills.clear();
}
