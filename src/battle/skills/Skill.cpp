/*
 * Drives one skill of a unit from selection to end, one step at a time. Once selected, the skill
 * waits for its target and walks the unit into reach, then starts; a use by input skips that wait.
 * Starting snapshots the use's numbers in `skillUseInfo`, which `Create` later copies for the
 * things it makes, and a use closes through `EndSkill` or `CancelSkill`, both by way of `Reset`.
 * Charges and cooldown run beside this, selected or not. `target` and `targets` are replaced by
 * nearly every search, so code that needs the old target must read it before `SetTargets`.
 */
#include "battle/skills/Skill.h"

#include <algorithm>
#include <charconv>

#include "battle/BattleView.h"
#include "battle/effects/SkillEffectDamage.h"
#include "battle/effects/SkillEffectSkill.h"
#include "battle/skills/SkillMover.h"
#include "battle/skills/SkillStateCasting.h"
#include "battle/units/CapsuleCollider.h"
#include "battle/units/CreatedStuff.h"
#include "battle/units/Eyer.h"
#include "battle/units/Life.h"
#include "battle/units/Mover.h"
#include "battle/units/SkillUser.h"
#include "battle/units/TargetTypeCreator.h"
#include "data/text/LocalizeManager.h"
#include "engine/loop/Clock.h"
#include "engine/text/Format.h"
#include "player/AttributeContainer.h"

REGISTER_COMPONENT(Skill)

namespace {
constexpr float stopShort = 2.1f;  // how far from its target a unit stops

// Off and then on, since switching on an object that is already active would change nothing and
// the effect would not play anew.
void Restart(SceneObject* particle) {
    if (particle) {
        particle->SetActive(false);
        particle->SetActive(true);
    }
}

void SwitchOff(const std::vector<Ref<SceneObject>>& particles) {
    for (const auto& particle : particles)
        if (particle)
            particle->SetActive(false);
}
}  // namespace

void Skill::OnCreated() {
    // Only a string that is a number from end to end is taken: "12" becomes `animationNum` 12 and
    // empties the name, while "12a", an empty string or a number too large for an int stays a
    // name.
    int number = 0;
    const char* end = animationName.data() + animationName.size();
    if (auto [rest, error] = std::from_chars(animationName.data(), end, number);
        error == std::errc() && rest == end) {
        animationNum = number;
        animationName.clear();
    }
    // The key is overwritten by its text, so after this neither field can be used for a lookup
    // again.
    skillName = LocalizeManager::GetString(skillName);
    skillDesc = LocalizeManager::GetString(skillDesc);

    skillState = GetComponent<ISkillState>();
    // The owner comes first because the mover and the attributes are looked up on it. A skill must
    // therefore sit below a `SectorEntity`.
    owner = object->GetComponentInParent<SectorEntity>();
    mover = owner->GetComponent<Mover>();
    ownerAttr = owner->GetComponent<AttributeContainer>();
    // Movers rest until a use needs them; `Reset` puts them back to rest.
    for (SkillMover* skillMover : object->GetComponents<SkillMover>()) {
        skillMover->enabled = false;
        skillMovers.push_back(skillMover);
    }
    skillStateCasting = GetComponent<SkillStateCasting>();
    for (const auto& creator : objectCreators.creators) {
        creator->eventCreateStuff.Add(this, &Skill::OnCreateStuff);
        creator->eventOnDisableCreatedStuff.Add(this, &Skill::OnDisableCreatedStuff);
    }
    // Baselines must be read here, before any upgrade touches the live values. `DescribeUse` also
    // divides by `oriRadius` to scale effects: a reach grown from 5 to 6 gives 1.2.
    remainStack = maxStack;
    oriCoolTime = coolTime;
    oriRecoverTime = skillStateCasting ? skillStateCasting->recoverTime : 0;
    oriRadius = targetSearcher.radius;
    if (TargetTypeCreator* first = FirstTargetTypeCreator()) {
        oriTargetTypeForRandom = first->targetType;
        oriTargetLimitCountForRandom = first->targetSearcher.targetLimitCount;
        oriCreatorRadius = first->targetSearcher.radius;
    }
}

// Whoever listens to this skill hears of what its effects do.
void Skill::OnCreateStuff(CreatedStuff& stuff) {
    if (auto* instant = stuff.GetComponent<SkillEffectCharacterInstant>())
        instant->eventApplyInstantEffect.Add(this, &Skill::OnApplyInstantEffect);
    if (auto* damage = stuff.GetComponent<SkillEffectDamage>())
        damage->eventKill.Add(this, &Skill::OnKill);
}

// Mirror of `OnCreateStuff`: both must look at the same components, or a listener would be left
// behind on an object whose stuff is disabled.
void Skill::OnDisableCreatedStuff(CreatedStuff& stuff) {
    if (auto* instant = stuff.GetComponent<SkillEffectCharacterInstant>())
        instant->eventApplyInstantEffect.Remove(this, &Skill::OnApplyInstantEffect);
    if (auto* damage = stuff.GetComponent<SkillEffectDamage>())
        damage->eventKill.Remove(this, &Skill::OnKill);
}

void Skill::OnApplyInstantEffect(SkillEffectCharacterInstant& effect) {
    eventApplyInstantEffect(*this, effect);
}

void Skill::OnKill(SkillEffectDamage& effect) { eventKill(*this, effect); }

// --- each step

void Skill::OnStep() {
    // Runs before the check for selection, so an idle skill regains its charges too.
    StepCooldown();
    if (!selected)
        return;
    if (usingSkill) {
        StepUse();
    } else if (useByInput) {
        // The result is ignored on purpose of the flow: a use by input starts without a target and
        // without a check of the distance, and then strikes from the owner's position.
        SetTargets(SeenEntities(), nullptr, sortType, true);
        StartSkill();
    } else {
        StepWaiting();
    }
}

void Skill::StepCooldown() {
    if (remainCoolTime > 0)
        remainCoolTime -= float(Clock::Step);
    if (remainCoolTime > 0)
        return;
    // Run out, reset, or without length: one charge comes back each time.
    remainCoolTime = 0;
    // With `maxStack` 3 and 1 charge left, the first run-out gives 2 and begins a new cooldown;
    // the next gives 3 and leaves the time at 0. A cooldown of length 0 returns a charge on every
    // step.
    if (remainStack < maxStack && ++remainStack < maxStack)
        remainCoolTime = CooldownLength();
}

// The flat bonus comes off before the rate applies: 10 with a bonus of 2 and a rate of 0.5 gives
// 4. A bonus above `coolTime` would turn negative and is held at 0.
float Skill::CooldownLength() const {
    auto bonus = float(ownerAttr->GetStatValue(AttributeType::coolBonus));
    auto rate = float(ownerAttr->GetStatValue(AttributeType::coolBonusRate));
    return std::max(0.0f, (coolTime - bonus) * rate);
}

void Skill::StepUse() {
    // The target check stands last because it may change the next skill's target, which should
    // happen only once the state allows a combo.
    if (nextComboSkill && skillState->CanComboStart() &&
        nextComboSkill->CheckOrSetTargetForCombo(target)) {
        // Cancelling must precede the selection, as `Reset` walks the whole chain and would
        // deselect the next skill again. Passing false keeps the target that the next skill has
        // just been given.
        CancelSkill(false);
        ownerAttr->skillUser->currentActiveSkill = nextComboSkill;
        nextComboSkill->SelectSkill(false);
    } else if (!useByInput && targetCheckType == TargetCheckType::Normal && !fixedHaste &&
               !IsTargetValid() && skillState->CanCancel()) {
        CancelSkill(false);
    }
}

void Skill::StepWaiting() {
    if (researchTarget || ownerAttr->isMoveInput) {
        remainResearchTargetTime -= float(Clock::Step);
        if (remainResearchTargetTime <= 0) {
            // Adding the interval instead of assigning it keeps the overshoot, so the searches
            // don't drift: at -0.02 the next wait is 0.98.
            remainResearchTargetTime += defaultResearchTargetTime;
            SetTargets(SeenEntities(), nullptr, sortType, true);
        }
    }
    // This asks the casting state alone; charges and cooldown were looked at when the skill was
    // chosen.
    if (skillState->CanStart()) {
        if (CheckDistanceToTarget()) {
            StopWalking();
            StartSkill();
            FaceTarget();
        } else if (IsTargetValid()) {
            WalkIntoReach();
        } else {
            StopWalking();
            CancelSkill(false);
        }
    } else if (!IsTargetValid()) {
        StopWalking();
        CancelSkill(false);
    } else if (!CheckDistanceToTarget()) {
        // Still recovering: it keeps close meanwhile.
        if (ownerAttr->CanAutoMoveForSkillTarget())
            WalkTo(target->Position());
    } else {
        StopWalking();
        FaceTarget();
    }
}

void Skill::WalkIntoReach() {
    if (!ownerAttr->CanAutoMoveForSkillTarget())
        return;
    // With the unit at 0 and the target at 10 on one axis, the destination is 7.9. A zero
    // direction gives no side to stop on, so no destination is set.
    Vec3 direction = (target->Position() - owner->Position()).Normalized();
    if (direction != Vec3{})
        WalkTo(target->Position() - direction * stopShort);
}

void Skill::WalkTo(Vec3 position) {
    mover->SetDestination(position);
    mover->enabled = true;
    movingForStart = true;
}

// While the player steers, the mover is left running, or the skill would cut off the movement by
// hand.
void Skill::StopWalking() {
    if (!ownerAttr->isMoveInput)
        mover->enabled = false;
}

void Skill::FaceTarget() {
    if (!target)
        return;
    Vec3 way = target->Position() - owner->Position();
    // A vector of almost no length has no direction to look in, so the unit keeps its rotation.
    if (!Near(way, {}))
        owner->object->SetRotation(Quat::Look(way));
}

// --- being chosen

int Skill::CanSelectSkill(const EntityList& entities, bool checkDistanceToTargetForStart) {
    if (Name() == rollName || (randomLevel < 1 && !ownerAttr->isMonster) || !CanStart() ||
        type == Type::Passive)
        return 0;
    if (type == Type::Special && !disregardSilence && ownerAttr->skillUser->isSilenced)
        return 0;
    if (remainCoolTime > 0 && remainStack <= 0)
        return 0;
    if (!SetTargets(entities, nullptr, sortType, true))
        return 0;
    for (const SkillSelectCondition& condition : skillSelectConditions)
        if (!condition.Check(targets))
            return 0;
    return checkDistanceToTargetForStart && CheckDistanceToTarget() ? 2 : 1;
}

// A running cooldown doesn't block while a charge is left: with 1 of 2 charges the skill may start
// as the other one is still coming back.
bool Skill::CanStart() const {
    return (remainCoolTime <= 0 || remainStack > 0) && skillState->CanStart();
}

bool Skill::CanCancel() const { return skillState->CanCancel(); }

// Nothing starts here; the next `OnStep` takes over. The timer is refilled, so a repeated search
// comes a full interval later.
void Skill::SelectSkill(bool byInput) {
    selected = true;
    movingForStart = false;
    remainResearchTargetTime = defaultResearchTargetTime;
    useByInput = byInput;
}

// --- targets

const EntityList& Skill::SeenEntities() const { return ownerAttr->eyer->seeingEntities; }

bool Skill::IsTargetValid() const { return targetSearcher.IsValidTarget(owner, target); }

bool Skill::SetTargets(const EntityList& entities, const EntityList* exceptObjects, SortType order,
                       bool forSeeing) {
    targets.clear();
    // A provoker overrides everything for a harmful skill: neither validity, nor the exceptions,
    // nor the limit is consulted.
    if (isHarmful)
        if (SectorEntity* provoker = ownerAttr->skillUser->GetProvocateur()) {
            target = provoker;
            targets.push_back(provoker);
            return true;
        }
    target = nullptr;

    const EntityList* candidates = &entities;
    // What a unit sees is in order already.
    if (order != SortType::Distance || !forSeeing || sortOrder != 0) {
        // For any other target state the passed entities are not used at all; the searcher
        // collects its own candidates around the skill.
        if (targetSearcher.targetCondition.targetState != TargetCondition::State::Normal) {
            targetSearcher.Search(owner, Position(), tempEntities, rangeType == RangeType::Melee);
        } else {
            tempEntities = entities;
            // Empty references are dropped before sorting, which works on the entities themselves.
            std::erase_if(tempEntities, [](const auto& entity) { return !entity; });
        }
        SortEntities(tempEntities, order, sortOrder, owner->Position());
        candidates = &tempEntities;
    }
    for (const auto& entity : *candidates) {
        if (!targetSearcher.IsValidTarget(owner, entity))
            continue;
        if (exceptObjects &&
            std::find(exceptObjects->begin(), exceptObjects->end(), entity) != exceptObjects->end())
            continue;
        targets.push_back(entity);
        // The count is compared after adding, so it is at least 1 here. A limit of 3 stops at the
        // third target, while 0 or less never matches and takes all valid ones.
        if (int(targets.size()) == targetSearcher.targetLimitCount)
            break;
    }
    if (!targets.empty())
        target = targets[0];
    return !targets.empty();
}

bool Skill::CheckDistanceToTarget() const {
    if (!target)
        return false;
    // Measured between centres, but a melee unit reaches for the target's edge. At distance 3,
    // with a collider radius of 0.8 and a reach of 2.5, melee is in reach at 2.2 and other ranges
    // are not.
    float distance = Distance(target->Position(), owner->Position());
    if (rangeType == RangeType::Melee)
        distance -= target->life->attr->attrCollider->radius;
    return distance <= targetSearcher.radius;
}

bool Skill::CheckOrSetTargetForCombo(SectorEntity* previousTarget) {
    if (!previousTarget || previousTarget->life->died)
        SetTargets(SeenEntities(), nullptr, sortType, true);
    else
        target = previousTarget;
    return CheckDistanceToTarget();
}

// --- a use

// What an ordinary use and a passive one have in common.
SkillUseInfo Skill::DescribeUse() const {
    SkillUseInfo info;
    info.skillName = Name();
    info.skillType = type;
    info.applyedSkillLevel = level;
    // Modifiers are added to 1 before multiplying, so 0 means unchanged: a modifier of 0.5 with
    // `valueMultiply` 2 gives 3.
    info.valueRate = (skillModValues[int(SkillEffectSkill::Type::ValueRate)] + 1) * valueMultiply;
    info.haste = hasteMultiply * ((skillModValues[int(SkillEffectSkill::Type::Haste)] + 1) *
                                  float(ownerAttr->GetRate(AttributeType::haste)));
    info.radiusRateForFx = targetSearcher.radius / oriRadius;
    info.rangeType = rangeType;
    info.isHarmful = isHarmful;
    info.additionalCriticalRate = additionalCriticalRate;
    return info;
}

void Skill::CreateSkillUseInfo() {
    skillUseInfo = DescribeUse();
    // Must follow `DescribeUse`, which has filled in the unit's haste. Passive uses don't come
    // through here and keep that haste.
    if (fixedHaste || isConcentration)
        skillUseInfo.haste = 1;
    skillUseInfo.canReflex = canReflex;
    skillUseInfo.canParry = canParry;
    skillUseInfo.canDodge = canDodge;
    skillUseInfo.canSplash = canSplash;
    skillUseInfo.applyPeriodicHaste =
        ownerAttr->GetStatValue(AttributeType::applyPeriodicHaste) > 0;
}

void Skill::ApplyPassive() {
    SkillUseInfo info = DescribeUse();
    info.isPassive = true;
    SceneObject& unit = *owner->object;
    objectCreators.Create(unit, &unit, &unit, unit.Position(), nullptr, info);
}

void Skill::StartSkill() {
    CreateSkillUseInfo();
    firedTargets.clear();
    // Whoever loses its target before the first creation still knows where to strike.
    prevTargetPosition = (target ? target : owner)->Position();
    movingForStart = false;
    usingSkill = true;
    // With `CoolApplyType::Create` this whole block is left to `Create`, so a use is not charged
    // or announced in both places.
    if (coolApplyType == CoolApplyType::Start && remainStack >= 1) {
        SpeakName();
        TakeCharge();
        SceneObject* targetObject = target ? target->object : nullptr;
        if (type == Type::Basic)
            ownerAttr->skillUser->EventUseBasic(owner->object, targetObject);
        else if (type == Type::Special)
            ownerAttr->skillUser->EventUseSkill(owner->object, targetObject, *this);
        if (type == Type::Basic || type == Type::Special)
            eventUse(*this);
    }
    ShowStartEffects();
    eventStartSkill(*this);
}

void Skill::SpeakName() const {
    if (BattleView::fxOn && Name() != rollName && type != Type::Basic)
        BattleView::eventSpeechBubble(*ownerAttr,
                                      Format(LocalizeManager::GetString("{0}!"), skillName));
}

void Skill::TakeCharge() {
    // A cooldown already under way is not restarted by taking a second charge. The exact
    // comparison works because `StepCooldown`, `ResetCool` and `AddCool` all land on precisely 0.
    if (remainCoolTime == 0)
        remainCoolTime = CooldownLength();
    --remainStack;
    if (ownerAttr->GetStatValue(AttributeType::hasteCoolBonus) > 0)
        remainCoolTime /= float(ownerAttr->GetRate(AttributeType::haste));
}

void Skill::ShowStartEffects() const {
    if (!BattleView::fxOn)
        return;
    for (const auto& particle : linkedStartParticles)
        Restart(particle);
    SceneObject* targetObject = target ? target->object : nullptr;
    for (const EffectCreator& entry : startEffectCreators) {
        if (!entry.effectPref)
            continue;
        EffectCreator::Turn turn = entry.TurnFor(*owner->object, targetObject);
        // The offset is the base for every entry; a body position is added for the types below,
        // and the rest are placed by the offset alone.
        Vec3 place = turn.offSet;
        if (entry.positionType == EffectPositionType::Creator) {
            place += ObjectCreator::GetEffectBodyPos(entry, *owner->object);
        } else if (entry.positionType == EffectPositionType::CurTarget ||
                   entry.positionType == EffectPositionType::TargetPosition) {
            if (!targetObject)
                continue;
            place += ObjectCreator::GetEffectBodyPos(entry, *targetObject);
        }
        ObjectCreator::SpawnEffect(entry, place, turn);
    }
}

void Skill::Create(int createCount, int channelingIdx, EntityList* exceptObjects) {
    if (createCount == 0)
        ConsumeSkillValues();
    // A copy, so that the number of this creation doesn't stay in the snapshot shared by the whole
    // use.
    SkillUseInfo info = skillUseInfo;
    info.channelingIdx = createCount;
    SceneObject* targetObject = target ? target->object : nullptr;
    // If the target vanished between two creations, the strike goes to where it was last fired at.
    Vec3 place = target ? target->Position() : prevTargetPosition;
    SceneObject& caster = *owner->object;
    if (createType == CreateType::One)
        objectCreators.CreateOne(createCount, channelingIdx, caster, targetObject, &caster, place,
                                 exceptObjects, info);
    else
        objectCreators.Create(caster, targetObject, &caster, place, exceptObjects, info);

    if (createCount < int(linkedCreateParticles.size()))
        Restart(linkedCreateParticles[createCount]);
    // Has to happen before the new search, which replaces `target`. With `UniqueSearchDone` and A,
    // B in view, the first creation serves A, and the search then passes over A and finds B. A
    // provoker is still chosen again.
    if (target) {
        prevTargetPosition = target->Position();
        firedTargets.push_back(target);
    }
    if (fireSearchType != FireSearchType::Keep)
        SetTargets(SeenEntities(),
                   fireSearchType == FireSearchType::UniqueSearchDone ? &firedTargets : nullptr,
                   sortType, false);

    // Each creation that finds a charge takes one. Without a charge the things above have been
    // made all the same, but nobody is told of a use.
    if (coolApplyType != CoolApplyType::Create || remainStack < 1)
        return;
    if (createCount == 0)
        SpeakName();
    TakeCharge();
    if (type != Type::Basic && type != Type::Special)
        return;
    TellUseToTargets();
    eventUse(*this);
}

void Skill::TellUseToTargets() {
    SkillUser& user = *ownerAttr->skillUser;
    for (size_t i = 0; i < objectCreators.creators.size(); ++i) {
        // A handler may fire the same creator again.
        EntityList served = objectCreators.creators[i]->targetList;
        // A unit served by two creators is told twice, once for each.
        for (const auto& unit : served) {
            if (!unit)
                continue;
            if (type == Type::Special)
                user.EventUseSkill(owner->object, unit->object, *this);
            else
                user.EventUseBasic(owner->object, unit->object);
        }
    }
}

void Skill::EndSkill() {
    // Listeners find the skill already idle, yet can still read from `useByInput` how it was
    // begun, as that is cleared after the event. `CancelSkill` keeps the same order.
    Reset(false);
    eventEndSkill(*this);
    useByInput = false;
}

void Skill::CancelSkill(bool resetCool) {
    Reset(resetCool);
    eventCancelSkill(*this, resetCool);
    useByInput = false;
}

void Skill::Reset(bool resetCool) {
    // The loop ends at a skill without a successor, so a combo chain must not lead back into
    // itself.
    for (Skill* skill = this; skill; skill = skill->nextComboSkill) {
        skill->prevTargetPosition = {};
        skill->firedTargets.clear();
        skill->selected = skill->movingForStart = skill->usingSkill = false;
        SwitchOff(skill->linkedStartParticles);
        SwitchOff(skill->linkedCreateParticles);
        for (const auto& skillMover : skill->skillMovers)
            skillMover->enabled = false;
        if (skill->isConcentration)
            skill->objectCreators.EndStuffs();
        // Otherwise charges, cooldown and targets survive, which the handover to a combo skill in
        // `StepUse` relies on.
        if (resetCool) {
            skill->remainStack = skill->maxStack;
            skill->remainCoolTime = std::max(0.0f, skill->startCoolTime);
            skill->targets.clear();
            skill->target = nullptr;
        }
    }
}

// Judged by the full `coolTime`, not by what remains: a limit of 10 resets a skill of 8 and leaves
// one of 12. The charge itself returns in the next `StepCooldown`.
void Skill::ResetCool(float needOrUnderCooltime) {
    if (coolTime <= needOrUnderCooltime)
        remainCoolTime = 0;
}

// A negative time shortens the wait. Taking 5 from 2 gives 0, and the excess is not carried over
// to the next charge.
void Skill::AddCool(float time) { remainCoolTime = std::max(0.0f, remainCoolTime + time); }

// The first mover speaks for the skill; later ones are not looked at.
bool Skill::isBackMoving() const {
    return !skillMovers.empty() && skillMovers[0]->type == SkillMover::Type::ToBack;
}

void Skill::CancelMoving() {
    for (const auto& skillMover : skillMovers)
        skillMover->EndMove();
}

void Skill::SetSkillIdx(int slot) {
    for (Skill* skill = this; skill; skill = skill->nextComboSkill)
        skill->idx = slot;
}

void Skill::AddCreators(const ObjectCreators& creators, int overrideSkillLevel) {
    objectCreators.AddCreators(creators, overrideSkillLevel);
}

void Skill::RemoveCreators(const ObjectCreators& creators) {
    objectCreators.RemoveCreators(creators);
}

void Skill::RequestAnimation(bool loop) {
    // A positive number wins over a name, so the default clip name does no harm beside it. With
    // neither, no event is raised.
    if (animationNum > 0)
        ChangeSkillAniNum(animatorTrigger, animationNum, loop);
    else if (!animationName.empty())
        ChangeSkillAni(animationName, loop);
}

void Skill::ChangeSkillAni(const std::string& aniName, bool loop) {
    eventChangeSkillAni(*this, aniName, loop);
}

void Skill::ChangeSkillAniNum(int trigger, int actionNum, bool loop) {
    eventChangeSkillAniNum(*this, trigger, actionNum, loop);
}
