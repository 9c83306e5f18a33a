#pragma once

#include <string>
#include <vector>

#include "battle/units/ActionBehaviour.h"
#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

class AttributeContainer;
class CapsuleCollider;
class SectorEntity;
class SkillEffectDuration;
struct SkillUseInfo;

class Life;

// Sees a hit before it counts and answers the damage to go on with. All handlers share the damage;
// the answer of the last one counts.
using ApplyDamageHook = Hook<double, SceneObject*, Life&, double&, SkillUseInfo&>;

// The life points of a unit and everything that changes them: blows, healing, death, coming back.
class Life : public ActionBehaviour {
    COMPONENT(Life, ActionBehaviour, resurrectTime, destroyTime)

    // Layers of battle objects.
    static constexpr int livingLayer = 8, deadLayer = 9, deadSummonLayer = 10;

    double life = 0;
    double maxLife = 0;
    bool died = false;
    float lifeTime = 0;  // seconds a summoned unit lives; 0 for all others
    float lifeRate = 1;
    Event<Life&> eventChangeLife, eventDie, eventLifeDestroy, eventResurrect;
    float resurrectTime = 20;  // a dead hero comes back after this
    float destroyTime = 10;    // a dead monster is taken away after this
    ApplyDamageHook eventBeforeApplyDamageReduce, eventBeforeApplyDamagePre, eventBeforeApplyDamage,
        eventBeforeApplyDamageNext;
    Hook<double, Life&> eventBeforeApplyDead;  // above 0: it does not die
    Event<Life&> eventKill;                    // the one it killed
    Event<Life&, SceneObject*> eventKilled;    // itself, and who did it

    struct BuffIcon {
        Ref<SkillEffectDuration> effect;
        std::string icon;  // sprite name
    };
    std::vector<BuffIcon> buffIcons;
    std::string fixedBuffStr;
    Event<> eventStartBuffIcon, eventEndBuffIcon;

    Ref<CapsuleCollider> capsule;
    Ref<Life> spreadObject;
    float radius = 0;
    Ref<AttributeContainer> attr;
    // Whom a summon's damage counts for: the first of its line. The line itself can't be walked, as
    // summons are used again and may be called by their own offspring.
    Ref<AttributeContainer> meterOwner;
    bool isAdvantageDead = false;  // the last blow had the better element
    Ref<SectorEntity> sectorEntity;
    float remainLifeTime = 0;
    Ref<SceneObject> lifeBar;
    float remainResurrectTime = 0;
    Vec3 spreadForce;  // push away from neighbours, added to each step of the way

    // Answers the damage taken; `killed` says whether it ended the life and is left alone when no
    // damage came through.
    double ApplyDamage(SceneObject& sender, double damage, SkillUseInfo& info, bool& killed,
                       bool isAdvantage, bool isDisadvantage);
    void CalcAfterDamage(SceneObject& sender, double damage, SkillUseInfo& info);
    void ApplyHeal(SceneObject& sender, double amount, SkillUseInfo& info, bool bySurvive = false,
                   bool ignoreHealBan = false);
    // True when this emptied the life of a living unit.
    bool AddLife(double amount, bool isAdvantage);
    void SetLife(double value);
    void SetDead(bool checkDeadEvent);
    void Resurrect(SceneObject& sender, double amount);
    bool IsDead() const { return died; }
    void SetLifeTime(float seconds) { lifeTime = remainLifeTime = seconds; }
    void CureDebuff(int count);
    void RemoveBuff(int count);
    void AddBuffIcon(SkillEffectDuration& effect, const std::string& icon,
                     const std::string& fixedText);
    void RemoveBuffIcon(SkillEffectDuration& effect, const std::string& fixedText);
    void SetTeamColor(int teamIdx);
    bool CanSpread() const;
    SceneObject* GetLifeBarObject() const { return lifeBar; }

    void OnCreated() override;
    void OnFirstRun() override;
    void OnEnabled() override;
    void OnStep() override;
    void OnDisabled() override;
    void OnDestroyed() override;

    // --- no caller in the game yet
    void EventKill(Life& dead) { eventKill(dead); }

private:
    double Reduce(const AttributeContainer& attacker, double damage,
                  const SkillUseInfo& info) const;
    void CountForMeter(const AttributeContainer& attacker, double damage) const;
    void RaiseDamageEvents(SceneObject& sender, SkillUseInfo& info);
    void ChangeLife(double value);
};
