#pragma once

#include <string>
#include <vector>

#include "battle/skills/SectorEntity.h"
#include "battle/skills/SkillSelectCondition.h"
#include "battle/skills/SkillUseInfo.h"
#include "battle/skills/TargetSearcherCircle.h"
#include "battle/skills/TargetType.h"
#include "battle/units/EffectCreator.h"
#include "battle/units/ObjectCreators.h"

class CreatedStuff;
class ISkillState;
class SkillEffect;
class SkillEffectCharacterInstant;
class SkillEffectDamage;
class SkillEffectSkill;
class SkillMover;
class SkillStateCasting;
class TargetTypeCreator;

// One ability of a unit, on a child object whose name is the skill's. It knows its charges and
// cooldown, finds its targets, walks its unit into reach and fires its creators when its casting
// state says so.
class Skill : public Component {
    COMPONENT(Skill, Component, type, skillIcon, skillName, skillDesc, randomUpgradeTypes,
              animationName, animationNum, animatorTrigger, endTrigger, linkedStartParticles,
              linkedCreateParticles, startEffectCreators, startCoolTime, coolTime, maxStack,
              rangeType, coolApplyType, fireSearchType, targetSearcher, researchTarget, sortType,
              sortOrder, targetCheckType, skillSelectConditions, disregardSilence, isConcentration,
              isHarmful, canReflex, canParry, canDodge, canSplash, fixedHaste,
              additionalCriticalRate, objectCreators, createType, nextComboSkill)
    using Type = SkillType;
    // What becomes of the targets after a creation: kept, searched again, or searched again without
    // those already served in this use.
    ENUM_MEMBER(FireSearchType, Keep, Search, UniqueSearchDone)
    // What takes a charge: each creation, or the start.
    ENUM_MEMBER(CoolApplyType, Create, Start)
    // A creation fires every creator, or only that of the skill mover that asks.
    ENUM_MEMBER(CreateType, All, One)
    ENUM_MEMBER(RandomUpgradeType, haste, radius, targetCount, valueMultiply, shootCountRange,
                shootCountRotation, shootCountChanneling, valueMultiply2)
    ENUM_MEMBER(TargetCheckType, Normal, Position)
    static constexpr float defaultResearchTargetTime = 1;
    static constexpr int attackTrigger = 4;
    inline static const std::string rollName = "RollFront";

    // --- set by the template
    Type type = Type::Basic;
    std::string skillIcon;
    std::string skillName;  // localized when the skill is set up
    std::string skillDesc;
    std::vector<RandomUpgradeType> randomUpgradeTypes;
    std::string animationName = "Attack";  // the unit's clip; a number becomes `animationNum`
    int animationNum = 0;
    int animatorTrigger = attackTrigger;
    int endTrigger = 0;
    std::vector<Ref<SceneObject>> linkedStartParticles;
    std::vector<Ref<SceneObject>> linkedCreateParticles;
    std::vector<EffectCreator> startEffectCreators;
    float startCoolTime = 0;
    float coolTime = 0;
    int maxStack = 1;
    RangeType rangeType{};
    CoolApplyType coolApplyType = CoolApplyType::Create;
    FireSearchType fireSearchType = FireSearchType::Keep;
    TargetSearcherCircle targetSearcher;  // its radius is the reach
    bool researchTarget = false;
    SortType sortType = SortType::Distance;
    int sortOrder = 0;
    TargetCheckType targetCheckType = TargetCheckType::Normal;
    std::vector<SkillSelectCondition> skillSelectConditions;
    bool disregardSilence = false;
    bool isConcentration = false;
    bool isHarmful = true;
    bool canReflex = true;
    bool canParry = true;
    bool canDodge = true;
    bool canSplash = true;
    bool fixedHaste = false;
    float additionalCriticalRate = 0;
    ObjectCreators objectCreators;
    CreateType createType = CreateType::All;
    Ref<Skill> nextComboSkill;

    // --- now
    bool useByInput = false;
    int level = 1;
    bool isEquipped = false;
    int skillNum = 0;
    int idx = -1;  // its slot, the same for a whole combo chain
    int remainStack = 1;
    float remainCoolTime = 0;
    float hasteMultiply = 1;
    float valueMultiply = 1;
    Ref<SectorEntity> target;
    EntityList targets;  // the main target first
    bool usingSkill = false;
    bool selected = false;
    bool movingForStart = false;
    int randomBaseLevel = 1;
    int randomLevel = 1;
    Ref<SectorEntity> owner;
    Ref<AttributeContainer> ownerAttr;
    Ref<Mover> mover;
    Ref<ISkillState> skillState;
    Ref<SkillStateCasting> skillStateCasting;
    std::vector<Ref<SkillMover>> skillMovers;
    SkillUseInfo skillUseInfo;

    Event<Skill&> eventStartSkill;
    Event<Skill&, const std::string&, bool> eventChangeSkillAni;  // clip, whether it loops
    Event<Skill&, int, int, bool> eventChangeSkillAniNum;         // trigger, action number, loop
    Event<Skill&> eventUse;
    Event<Skill&, bool> eventCancelSkill;  // whether the cooldown was reset
    Event<Skill&> eventEndRecover;
    Event<Skill&> eventEndSkill;
    Event<Skill&> eventUpgradeSkill;
    Event<Skill&, SkillEffectDamage&> eventKill;
    Event<Skill&, SkillEffectCharacterInstant&> eventApplyInstantEffect;

    // 0: cannot be used now; 1: usable; 2: usable and in reach (only when asked for).
    int CanSelectSkill(const EntityList& entities, bool checkDistanceToTargetForStart);
    bool CanStart() const;
    bool CanCancel() const;
    void SelectSkill(bool byInput);
    bool SetTargets(const EntityList& entities, const EntityList* exceptObjects, SortType order,
                    bool forSeeing);
    bool CheckDistanceToTarget() const;
    // `createCount` counts the creations of this use, `channelingIdx` names the mover that asks.
    void Create(int createCount, int channelingIdx, EntityList* exceptObjects);
    void EndRecover() { eventEndRecover(*this); }
    void EndSkill();
    void CancelSkill(bool resetCool);
    void Reset(bool resetCool);
    void ResetCool(float needOrUnderCooltime);
    void AddCool(float time);
    bool isMovingSkill() const { return !skillMovers.empty(); }
    bool isBackMoving() const;
    void CancelMoving();
    void SetSkillIdx(int slot);
    void AddCreators(const ObjectCreators& creators, int overrideSkillLevel);
    void RemoveCreators(const ObjectCreators& creators);
    // Asks for the animation of a stretch of the use.
    void RequestAnimation(bool loop);
    void ChangeSkillAni(const std::string& aniName, bool loop);
    void ChangeSkillAniNum(int trigger, int actionNum, bool loop);
    // Fires the creators on the unit itself, and ends what they made.
    void ApplyPassive();
    void DeapplyPassive() { objectCreators.EndStuffs(); }

    // --- random levels: how far the skill has grown in this stage
    // What reaching a level brings in one respect: so many times as much, or so many more.
    struct Gain {
        float factor = 1;
        int more = 0;
    };
    static Gain GainAt(RandomUpgradeType upgrade, int level);
    static constexpr int fullGrown = 6;
    int GetBaseRandomLevel() const;
    void ResetRandomLevel();
    void AddRandomLevel(int addLevel);
    void ResetAndRevertRandomLevelIncludeCombo();

    // --- effects that change this skill while they last
    void AddSkillValue(SkillEffectSkill& effector, float value);
    void ModifySkillValue(SkillEffectSkill& effector, float fromValue, float toValue);
    void RemoveSkillValue(SkillEffectSkill& effector, float value);
    void ChangeTargetType(SkillEffectSkill& effector, TargetType targetType);
    void RollbackTargetType(SkillEffectSkill& effector);
    void ChangeRequireCheckerCheckType(SkillEffectSkill& effector, ValueChecker::CheckType check);
    void RollbackRequireCheckerCheckType(SkillEffectSkill& effector);
    void ChangeTargetLimitCount(SkillEffectSkill& effector, int targetLimitCount);
    void RollbackTargetLimitCount(SkillEffectSkill& effector);

    void OnCreated() override;
    void OnStep() override;

private:
    static constexpr int modifierKinds = 5;

    void StepCooldown();
    void StepUse();
    void StepWaiting();
    void WalkIntoReach();
    void WalkTo(Vec3 position);
    void StopWalking();
    void FaceTarget();
    bool IsTargetValid() const;
    bool CheckOrSetTargetForCombo(SectorEntity* previousTarget);
    const EntityList& SeenEntities() const;

    void StartSkill();
    SkillUseInfo DescribeUse() const;
    void CreateSkillUseInfo();
    void ShowStartEffects() const;
    void SpeakName() const;
    float CooldownLength() const;
    void TakeCharge();
    void TellUseToTargets();
    void ConsumeSkillValues();

    void OnCreateStuff(CreatedStuff& stuff);
    void OnDisableCreatedStuff(CreatedStuff& stuff);
    void OnApplyInstantEffect(SkillEffectCharacterInstant& effect);
    void OnKill(SkillEffectDamage& effect);

    void ApplyRandomLevel(int newLevel);
    void RevertRandomLevel();
    void ScaleLinkedParticles(float factor);
    void SpeedUpStartParticles(float factor);  // 1: as at first
    void AddShots(int count, bool atOnce);
    TargetTypeCreator* FirstTargetTypeCreator() const;
    std::vector<TargetTypeCreator*> TargetTypeCreators() const;
    void Register(SkillEffectSkill& effector);
    void Unregister(SkillEffectSkill& effector);

    EntityList firedTargets;
    Vec3 prevTargetPosition;
    float remainResearchTargetTime = 0;
    EntityList tempEntities;

    // Values from when the skill was set up, to which it returns when its upgrades are taken back.
    float oriCoolTime = 0;
    float oriRecoverTime = 0;
    float oriRadius = 0;
    TargetType oriTargetTypeForRandom{};
    int oriTargetLimitCountForRandom = 0;
    float oriCreatorRadius = 0;

    std::vector<Ref<SkillEffectSkill>> skillModValueEffectors[modifierKinds];
    float skillModValues[modifierKinds] = {};
    TargetType oriTargetType{};
    ValueChecker::CheckType oriCheckType{};
    int oriTargetLimitCount = 0;
};
