/*
 * Holds the life points of a unit and leads it through damage, healing, death and return.
 * ApplyDamage runs the amount through hooks and Reduce, AddLife and ChangeLife book it, SetDead
 * carries out a death, and CalcAfterDamage then raises the events. The flag died is kept apart
 * from life: it is set in SetDead and cleared in Resurrect, so life can be 0 before the death is
 * settled. OnStep runs the clocks for summons that expire and for the dead that return or are
 * removed.
 */
#include "battle/units/Life.h"

#include <algorithm>
#include <limits>

#include "battle/BattleView.h"
#include "battle/effects/HitRules.h"
#include "battle/effects/SkillEffectDuration.h"
#include "battle/effects/SkillEffectSystem.h"
#include "battle/skills/SectorEntity.h"
#include "battle/units/BattleContext.h"
#include "battle/units/CapsuleCollider.h"
#include "battle/units/CharacterIconSystem.h"
#include "battle/units/Forcer.h"
#include "battle/units/Mover.h"
#include "battle/units/SkillUser.h"
#include "engine/gfx/SpriteLibrary.h"
#include "engine/loop/Clock.h"
#include "engine/ui/Image.h"
#include "player/AttributeContainer.h"
#include "player/User.h"

REGISTER_COMPONENT(Life)

using enum AttributeType;

void Life::OnCreated() {
    attr = GetComponent<AttributeContainer>();
    capsule = GetComponent<CapsuleCollider>();
    sectorEntity = GetComponent<SectorEntity>();
    if (capsule)
        radius = capsule->radius;
    object->layer = livingLayer;
}

void Life::OnFirstRun() {
    // The bar depends on the team and may have no prefab, so the other methods check lifeBar
    // before they use it.
    SceneObject* pref = attr->teamIdx == 0 ? CharacterIconSystem::lifeBar.Get()
                                           : CharacterIconSystem::lifeBarEnemy.Get();
    if (pref)
        lifeBar = &Instantiate(*pref, object);
}

void Life::OnEnabled() {
    if (lifeBar)
        lifeBar->SetActive(true);
}

void Life::OnDisabled() {
    if (lifeBar)
        lifeBar->SetActive(false);
}

void Life::OnDestroyed() {
    // Listeners are told first, while the bar still exists.
    eventLifeDestroy(*this);
    if (lifeBar)
        lifeBar->Destroy();
}

double Life::Reduce(const AttributeContainer& attacker, double damage,
                    const SkillUseInfo& info) const {
    // Multiplies what the attacker deals by what this unit receives: 1.2 given and 0.5 received
    // make 0.6.
    auto both = [&](AttributeType given, AttributeType received) {
        return attacker.GetStatValue(given) * attr->GetStatValue(received);
    };
    auto ofElement = [&] {
        switch (info.element) {
            case Element::fire:
                return both(fireDamage, receivedFireDamage);
            case Element::water:
                return both(waterDamage, receivedWaterDamage);
            case Element::nature:
                return both(natureDamage, receivedNatureDamage);
            case Element::dark:
                return both(darkDamage, receivedDarkDamage);
            case Element::light:
                return both(lightDamage, receivedLightDamage);
            case Element::none:
                break;
        }
        return 1.0;
    };
    bool isPhysical = info.attackType == AttackType::physical;
    // Tests a bit, so a physical attack that is both melee and ranged gets both factors, while any
    // other attack gets 1 for each.
    auto reaches = [&](RangeType type) { return isPhysical && HasCommonBit(info.rangeType, type); };
    double armor = attr->GetStatValue(isPhysical ? physicalArmor : magicalArmor);
    // Only for monsters of team 1 that strike team 0: the armor is adjusted by the user's bonus
    // against this particular monster.
    if (attacker.teamIdx == 1 && attacker.isMonster && attr->teamIdx == 0)
        armor = HitRules::Learnt(armor, User::MonsterBonusOf(attacker.UniqueId()));
    return HitRules::Taken(
        {.damage = damage,
         .ignoresArmor = info.ignoreArmor,
         .armor = armor,
         .skill = info.valueRate,
         .stats = {both(AttributeType::damage, receivedDamage),
                   reaches(RangeType::Melee) ? both(meleeDamage, receivedMeleeDamage) : 1,
                   reaches(RangeType::Range) ? both(rangeDamage, receivedRangeDamage) : 1,
                   ofElement(), info.isPeriodic ? 1 + attacker.GetStatValue(dotBonus) : 1},
         .critical = info.isCritical ? HitRules::CriticalFactor(attacker.GetRate(criticalValue),
                                                                attr->GetRate(criticalResist))
                                     : 1});
}

// Books the damage of a summon on its meterOwner. Nothing is counted without an owner, for other
// teams than 0 or for an index outside the meters.
void Life::CountForMeter(const AttributeContainer& attacker, double damage) const {
    const AttributeContainer* owner =
        attacker.summoner ? attacker.life->meterOwner.Get() : &attacker;
    if (!owner)
        return;
    auto& meters = BattleContext::Get().dealedDamageForDPSMeters;
    int idx = owner->battleCharacterIdx;
    if (owner->teamIdx == 0 && idx >= 0 && idx < int(meters.size()))
        meters[idx] += damage;
}

// Returns the damage after all reductions, not cut to the life that was left: 50 dealt to a unit
// with 30 returns 50. The early returns leave killed untouched, so the caller has to set it
// beforehand. The sender must have an AttributeContainer.
double Life::ApplyDamage(SceneObject& sender, double damage, SkillUseInfo& info, bool& killed,
                         bool isAdvantage, bool isDisadvantage) {
    if (life <= 0 || attr->GetStatValue(AttributeType::invincible) > 0)
        return 0;
    // This hook sees the raw damage and can stop the hit before armor and the meter come into
    // play.
    if (!eventBeforeApplyDamageReduce.Empty()) {
        damage = eventBeforeApplyDamageReduce(damage, &sender, *this, damage, info);
        if (damage <= 0)
            return 0;
    }
    const AttributeContainer& attacker = *sender.GetComponent<AttributeContainer>();
    damage = Reduce(attacker, damage, info);
    // Counted before the next three hooks, so what they take away or add does not show in the
    // meter.
    CountForMeter(attacker, damage);
    for (auto* hook :
         {&eventBeforeApplyDamagePre, &eventBeforeApplyDamage, &eventBeforeApplyDamageNext})
        damage = (*hook)(damage, &sender, *this, damage, info);
    if (damage <= 0)
        return 0;
    killed = AddLife(-damage, isAdvantage);
    CalcAfterDamage(sender, damage, info);
    return damage;
}

// Raises each event as a pair, first for the attacker and then for the struck unit, with the two
// objects swapped. If either has no SkillUser, neither hears anything.
void Life::RaiseDamageEvents(SceneObject& sender, SkillUseInfo& info) {
    SkillUser* attacker = sender.GetComponent<SkillUser>();
    SkillUser* struck = attr->skillUser;
    if (!attacker || !struck)
        return;
    auto raise = [&](SkillUser::RaiseUse given, SkillUser::RaiseUse received) {
        (attacker->*given)(&sender, object, info);
        (struck->*received)(object, &sender, info);
    };
    raise(&SkillUser::EventDamageSkill, &SkillUser::EventDamagedSkill);
    if (attr->forcer && attr->forcer->IsAppliedForce(ForcerType::Stun))
        raise(&SkillUser::EventDamageWithStunSkill, &SkillUser::EventDamagedWithStunSkill);
    if (info.isPeriodic)
        raise(&SkillUser::EventPeriodicDamageSkill, &SkillUser::EventPeriodicDamagedSkill);
    if (info.isCritical)
        raise(&SkillUser::EventCriticalHitSkill, &SkillUser::EventCriticalHittedSkill);
    raise(&SkillUser::EventPhysicalDamageSkill, &SkillUser::EventPhysicalDamagedSkill);
    if (info.rangeType == RangeType::Range)
        raise(&SkillUser::EventRangeDamageSkill, &SkillUser::EventRangeDamagedSkill);
    if (info.rangeType == RangeType::Melee)
        raise(&SkillUser::EventMeleeDamageSkill, &SkillUser::EventMeleeDamagedSkill);
}

void Life::CalcAfterDamage(SceneObject& sender, double damage, SkillUseInfo& info) {
    if (BattleView::numbersOn)
        BattleView::eventNumber(*object, {BattleView::Number::Damage, damage, info.isCritical, {}});
    if (info.canEvent) {
        // Set before the events, so that their handlers can read how much was dealt.
        info.damagedValue = damage;
        RaiseDamageEvents(sender, info);
    }
    // Life is looked at again here because the handlers just called may have healed or destroyed
    // the unit; only one still at 0 counts as killed.
    if (life > 0 || IsDestroyed())
        return;
    if (Life* killer = sender.GetComponent<Life>())
        killer->eventKill(*this);
    // A lifeTime above 0 marks a unit that lives for a limited time, and it gets a layer of its
    // own when dead.
    object->layer = lifeTime > 0 ? deadSummonLayer : deadLayer;
    if (SkillEffectSystem::instance)
        SkillEffectSystem::instance->RemoveTargetSkilllEffectsExceptPassives(*object);
    eventKilled(*this, &sender);
}

void Life::ApplyHeal(SceneObject& sender, double amount, SkillUseInfo& info, bool bySurvive,
                     bool ignoreHealBan) {
    // With bySurvive a heal also reaches a unit at 0 life. It raises life but leaves died as it
    // is; Resurrect is what clears that.
    if (life <= 0 && !bySurvive)
        return;
    if (!ignoreHealBan)
        amount -= attr->GetStatValue(AttributeType::healBan) * amount;
    AddLife(amount, false);
    if (BattleView::numbersOn)
        BattleView::eventNumber(*object, {BattleView::Number::Heal, amount, info.isCritical, {}});
    // Life that was drained raises no heal events, though its number is shown.
    if (info.isDrain || !info.canEvent)
        return;
    if (SkillUser* healer = sender.GetComponent<SkillUser>())
        healer->EventHealSkill(&sender, object, info);
    if (attr->skillUser)
        attr->skillUser->EventHealedSkill(object, &sender, info);
}

void Life::ChangeLife(double value) {
    // Keeps life between 0 and maxLife, so callers may pass too much or even infinity to fill it
    // up.
    life = std::min(std::max(value, 0.0), maxLife);
    // A maxLife of 0 would divide by zero, so the rate is 0 then.
    lifeRate = maxLife > 0 ? float(life / maxLife) : 0;
    // On a deadly change listeners hear this before SetDead runs: life is 0 but died is still
    // false.
    eventChangeLife(*this);
}

bool Life::AddLife(double amount, bool isAdvantage) {
    if (amount == 0)
        return false;
    ChangeLife(life + amount);
    // A unit that has already died does not die a second time, even if life reaches 0 again.
    if (life != 0 || died)
        return false;
    // Set before SetDead, so that listeners of eventDie find the right value.
    isAdvantageDead = isAdvantage;
    SetDead(true);
    return true;
}

void Life::SetLife(double value) {
    ChangeLife(value);
    if (life == 0 && !died) {
        isAdvantageDead = false;
        // No protection is asked here: setting life to 0 directly means death.
        SetDead(false);
    }
}

void Life::SetDead(bool checkDeadEvent) {
    spreadObject = nullptr;
    // The first protection that saves it is enough; the next one waits for the next death.
    auto saves = [](double amount) { return amount > 0; };
    if (checkDeadEvent && saves(eventBeforeApplyDead.AskUntil(saves, 0, *this)))
        return;
    // Must be set before the effects end: their ends may change life, and AddLife and SetLife
    // would start another death if died were still false.
    died = true;
    // Ends may end others, so each is asked for again in its turn.
    std::vector<Ref<SkillEffectDuration>> durations;
    for (SkillEffectDuration* duration : object->GetComponentsInChildren<SkillEffectDuration>())
        if (!duration->isPassive)
            durations.push_back(duration);
    for (auto& duration : durations)
        if (duration)
            duration->End();
    if (Mover* mover = attr->mover; mover && mover->enabled) {
        // Its own place as the destination drops the old way, so the unit doesn't walk on when the
        // mover is switched on again.
        mover->SetDestination(Position());
        mover->enabled = false;
    }
    eventDie(*this);
    // The same clock serves both ends: for a monster it runs until removal, for others until they
    // return.
    remainResurrectTime = attr->isMonster ? destroyTime : resurrectTime;
    if (lifeTime > 0) {
        object->layer = deadSummonLayer;
        object->SetActive(false);
    } else {
        object->layer = deadLayer;
    }
}

void Life::Resurrect(SceneObject& sender, double amount) {
    // With a maxLife of 0, ChangeLife would cut any amount back to 0 and the unit would return
    // without life.
    if (maxLife == 0)
        maxLife = 1;
    ChangeLife(life + amount);
    died = false;
    // Undoes the layer given at death. Listeners of eventResurrect come last and find life, flag,
    // layer and place already set.
    object->layer = livingLayer;
    // Raised by another, the unit appears just in front of that one; returning by itself, it stays
    // where it is.
    if (&sender != object)
        attr->mover->SetPosition(sender.Position() + sender.Forward().Flat(), false);
    eventResurrect(*this);
}

void Life::OnStep() {
    float step = float(Clock::Step);
    if (lifeTime > 0 && remainLifeTime > 0) {
        remainLifeTime -= step;
        if (remainLifeTime <= 0) {
            isAdvantageDead = false;
            // A summon whose time is up dies without its protections being asked.
            SetDead(false);
            return;
        }
    }
    // The clock stands still unless the stage is going, and a time of 0 or less from the start
    // means that the unit stays dead.
    if (!died || remainResurrectTime <= 0 || BattleContext::Get().stageState != StageState::Going)
        return;
    remainResurrectTime -= step;
    if (remainResurrectTime > 0)
        return;
    if (attr->isMonster)
        BattleContext::Get().RemoveMonster(*attr);
    else
        Resurrect(*object, std::numeric_limits<double>::infinity());
}

namespace {
// Lasting effects on the children of a unit that may be taken off, in order.
std::vector<Ref<SkillEffectDuration>> RemovableDurations(const SceneObject& unit, bool harmful,
                                                         int count) {
    // Collected before anything ends, because ending an effect may change the children being
    // walked through. A count of 0 or less is taken as 1.
    std::vector<Ref<SkillEffectDuration>> found;
    for (SceneObject* child : unit.Children())
        for (SkillEffectDuration* duration : child->GetComponents<SkillEffectDuration>())
            if (int(found.size()) < std::max(count, 1) && duration->canRemove && duration->target &&
                duration->skillUseInfo.isHarmful == harmful)
                found.push_back(duration);
    return found;
}
}  // namespace

void Life::CureDebuff(int count) {
    for (auto& duration : RemovableDurations(*object, true, count))
        if (duration)
            duration->End();
}

void Life::RemoveBuff(int count) {
    for (auto& duration : RemovableDurations(*object, false, count))
        if (duration)
            duration->End();
}

void Life::AddBuffIcon(SkillEffectDuration& effect, const std::string& icon,
                       const std::string& fixedText) {
    // Checked before anything changes, so a refused icon leaves the list and the text as they
    // were.
    for (const BuffIcon& known : buffIcons)
        if (known.effect.Get() == &effect)
            throw std::logic_error("buff icon: an effect shows its icon only once");
    buffIcons.push_back({&effect, icon});
    // There is one text for the whole unit, and the latest effect that brings one replaces it.
    if (!fixedText.empty())
        fixedBuffStr = fixedText;
    eventStartBuffIcon();
}

void Life::RemoveBuffIcon(SkillEffectDuration& effect, const std::string& fixedText) {
    std::erase_if(buffIcons, [&](const BuffIcon& icon) {
        // Also sweeps out icons whose effect no longer exists.
        return !icon.effect || icon.effect.Get() == &effect;
    });
    // Clears the text only if it is still this effect's own: if another has replaced "A" with "B",
    // removing "A" leaves "B" standing.
    if (!fixedText.empty() && fixedText == fixedBuffStr)
        fixedBuffStr.clear();
    eventEndBuffIcon();
}

void Life::SetTeamColor(int teamIdx) {
    SceneObject* frame = lifeBar ? lifeBar->Child(0) : nullptr;
    // Only team 0 gets the green frame; without a bar, a first child or an Image on it nothing
    // happens.
    if (Image* image = frame && teamIdx == 0 ? frame->GetComponent<Image>() : nullptr)
        image->sprite = SpriteLibrary::Shared().Get("Images/UiNew/ui_frame_gauge_green");
}

// Tells whether the unit may be moved aside. The dead, the leader, units under a force or moved by
// a skill, and those in a skill that can't be cancelled stay where they are.
bool Life::CanSpread() const {
    const BattleContext& battle = BattleContext::Get();
    if (died || (!battle.battleCharacters[0].empty() && battle.IsLeader(*attr)))
        return false;
    const Mover& mover = *attr->mover;
    if (mover.force.SquaredLength() > 0 || mover.isSkillMoving)
        return false;
    Skill* skill = attr->skillUser ? attr->skillUser->currentActiveSkill.Get() : nullptr;
    return !skill || skill->CanCancel();
}
