#pragma once

#include <string>
#include <vector>

#include "battle/effects/SkillEffectDuration.h"
#include "battle/skills/Skill.h"
#include "battle/units/ActionBehaviour.h"
#include "engine/base/Event.h"

class AttributeContainer;
class CreatedStuff;
class Eyer;
class Life;
class Mover;
class SectorEntity;
struct SkillUseInfo;

// The skills of a unit by slot: 0 "Basic", 1, 2, and 3 the roll. Slots may be empty.
struct SkillContainer {
    FIELDS(SkillContainer, skills)
    std::vector<Ref<Skill>> skills;

    Skill* At(int slot) const {
        return slot >= 0 && slot < int(skills.size()) ? skills[slot].Get() : nullptr;
    }
};

// Chooses what its unit does next, starts and cancels skills, and tells everybody about them.
class SkillUser : public ActionBehaviour {
    COMPONENT(SkillUser, ActionBehaviour, skillContainer, uniqueSkills)

    // Carries the own object, the other unit's object and the use. Of a pair of these events the
    // one in "-ed" is raised on the unit acted upon.
    using UseEvent = Event<SceneObject*, SceneObject*, SkillUseInfo&>;

    SkillContainer skillContainer;
    bool researchSkillForMixedRange = false;             // looks for a better skill while one waits
    std::vector<Ref<SkillEffectDuration>> uniqueSkills;  // by grade, from 1
    // Both lists run from the last slot to the first.
    std::vector<Ref<Skill>> equippedSkills, equippedFriendlySkills;
    std::vector<Ref<SceneObject>> provocateurs;  // oldest first
    Ref<Skill> currentActiveSkill;
    Ref<AttributeContainer> attr;
    Ref<Mover> mover;
    Ref<Eyer> eyer;
    Ref<Life> life;
    bool isSilenced = false;
    Ref<SceneObject> fxCharge;

    Event<Skill&> eventStartSkill, eventEndRecoverSkill, eventCompleteSkill;
    Event<Skill&, const std::string&, bool> eventChangeSkillAni;  // name, loop
    Event<Skill&, int, int, bool> eventChangeSkillAniNum;         // trigger, number, loop
    Event<SkillUser&> eventCancelSkillByForcer;
    UseEvent eventTryHarmfulSkill, eventTryHarmfuledSkill, eventHarmfulHitSkill,
        eventHarmfulHittedSkill, eventUsefulHitSkill, eventUsefulHittedSkill, eventHitSkill,
        eventHittedSkill, eventDodgeSkill, eventDodgedSkill, eventHealSkill, eventHealedSkill,
        eventDamageSkill, eventDamagedSkill, eventDamageWithStunSkill, eventDamagedWithStunSkill,
        eventPhysicalDamageSkill, eventPhysicalDamagedSkill, eventMagicalDamageSkill,
        eventMagicalDamagedSkill, eventMeleeDamageSkill, eventMeleeDamagedSkill,
        eventRangeDamageSkill, eventRangeDamagedSkill, eventPeriodicDamageSkill,
        eventPeriodicDamagedSkill, eventCriticalHitSkill, eventCriticalHittedSkill;
    Event<SceneObject*, SceneObject*, Skill&> eventUseSkill;  // caster, target or null
    Event<SceneObject*, SceneObject*> eventUseBasic;

    std::vector<Ref<CreatedStuff>> applyedUniqueSkills;
    float remainResearchSkillTime = 0;

    void Reset(bool resetCool);
    void SetSkillIdx();
    void SetEquipState();
    void ApplyPassives() {}
    void DeapplyPassives() {}
    int GetTotalBaseCost() const;
    SectorEntity* GetProvocateur() const;  // the newest one that lives
    void AddProvocateur(SceneObject* unit);
    void RemoveProvocateur(SceneObject* unit);
    void CancelCurrentSpecialSkill();
    void CancelSkillByForcer() { eventCancelSkillByForcer(*this); }
    Skill* GetSkill(const std::string& name) const;
    void StartSkillByTrigger(Skill* skill);
    void UseSkillByInput(int slot, bool useFx, bool useForce);
    void RollFrontByInput(AttributeContainer* leader);
    void SearchSkill();
    void ResetWithRandomLevel();
    void AddRandomLevelFromGrade();
    void GetUpgradeSkills(std::vector<std::string>& names) const;
    void ResetCool(float needOrUnderCooltime);
    void AddCool(float time);
    int GetCoolSkillCount() const;
    CreatedStuff* CreateUniqueSkillEffect(SceneObject& creator, CreatedStuff& pref,
                                          SkillUseInfo& info);
    void EventUseSkill(SceneObject* caster, SceneObject* target, Skill& skill) {
        eventUseSkill(caster, target, skill);
    }
    void EventUseBasic(SceneObject* caster, SceneObject* target) { eventUseBasic(caster, target); }
    // EventHitSkill raises eventHitSkill, and so on.
    using RaiseUse = void (SkillUser::*)(SceneObject* own, SceneObject* other, SkillUseInfo&);
#define RAISES(name)                                                             \
    void Event##name(SceneObject* own, SceneObject* other, SkillUseInfo& info) { \
        event##name(own, other, info);                                           \
    }
    FOR_EACH(RAISES, TryHarmfulSkill, TryHarmfuledSkill, HarmfulHitSkill, HarmfulHittedSkill,
             UsefulHitSkill, UsefulHittedSkill, HitSkill, HittedSkill, DodgeSkill, DodgedSkill,
             HealSkill, HealedSkill, DamageSkill, DamagedSkill, DamageWithStunSkill,
             DamagedWithStunSkill, PhysicalDamageSkill, PhysicalDamagedSkill, MagicalDamageSkill,
             MagicalDamagedSkill, MeleeDamageSkill, MeleeDamagedSkill, RangeDamageSkill,
             RangeDamagedSkill, PeriodicDamageSkill, PeriodicDamagedSkill, CriticalHitSkill,
             CriticalHittedSkill)
#undef RAISES

    void OnCreated() override;
    void OnFirstRun() override;
    void OnStep() override;
    void OnDisabled() override;

    // --- no caller in the game yet
    void ApplyUniqueSkills();
    void DeapplyUniqueSkills();

private:
    bool IsPartyHero() const;
    void Select(Skill& skill, bool byInput, float researchTime);
    void ShowCharge();
    void AddMonsterEffect();
    void ApplyBossProtection();
    void OnSkillEnd(Skill& skill);
    void OnSkillCancel(Skill& skill, bool resetCool);
    void OnLifeDie(Life&);
    void OnLifeResurrect(Life&) { enabled = true; }
};
