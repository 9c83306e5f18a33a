/*
 * Heals the target at the moment its life has run out, then triggers the event's creations. The
 * handler is hooked to the life's eventBeforeApplyDead from StartDuration to EndDuration and
 * leaves other cases alone by returning 0.
 */
#include "battle/effects/SkillEffectSurvive.h"

#include "battle/units/Life.h"
#include "player/AttributeContainer.h"

REGISTER_COMPONENT(SkillEffectSurvive)

bool SkillEffectSurvive::StartDuration() {
    if (!SkillEffectEvent::StartDuration())
        return false;
    targetAttr->life->eventBeforeApplyDead.Add(this, &SkillEffectSurvive::OnBeforeApplyDead);
    return true;
}

void SkillEffectSurvive::EndDuration() {
    if (!IsRunning())
        return;
    if (targetAttr)
        targetAttr->life->eventBeforeApplyDead.Remove(this, &SkillEffectSurvive::OnBeforeApplyDead);
    SkillEffectEvent::EndDuration();
}

double SkillEffectSurvive::OnBeforeApplyDead(Life& dying) {
    // Life above 0 means something else, such as an earlier handler, has already saved the unit.
    if (remainInnerCoolTime != 0 || dying.life > 0 || !creator)
        return 0;
    // With Rate, 0.25 of 2000 full life is 500; with Value, surviveLife is itself the amount. The
    // upgrade multiplies either.
    double amount = (subType == SubType::Rate ? dying.maxLife * surviveLife : surviveLife) *
                    UpgradeMultiplier(surviveUpgrade, skillUseInfo.applyedSkillLevel);
    SkillUseInfo info = skillUseInfo;
    info.skillName = "survive";
    info.isDrain = info.isCritical = info.isPassive = false;
    dying.ApplyHeal(*target, amount, info, true, ignoreHealBan);
    // The heal may have added nothing; one point still keeps the unit alive.
    if (dying.life == 0)
        dying.SetLife(1);
    SceneObject* from = sender ? sender.Get() : creator.Get();
    CreateByEvent(*creator, from, target, from->Position(), nullptr, info);
    return amount;
}

std::vector<std::string> SkillEffectSurvive::GetFormatedDesc(int level) const {
    if (surviveUpgrade == UpgradeType::none)
        return {};
    return {ColoredDesc(surviveLife * 100 * UpgradeMultiplier(surviveUpgrade, level))};
}
