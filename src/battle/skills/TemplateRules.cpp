/*
 * Inspects templates for settings that would not work in play and turns each finding into a line
 * of text. CheckAll picks the finished unit templates and runs Check on them; a Checker then walks
 * the object tree, sends components to the check for their kind and gathers the findings in
 * problems. CheckAll also compares the names of lasting effects across templates, which a single
 * Check cannot do, and logs the result.
 */
#include "battle/skills/TemplateRules.h"

#include <map>

#include "battle/effects/CharacterEvent.h"
#include "battle/effects/SkillEffectCharacterEvent.h"
#include "battle/effects/SkillEffectCharacterInstant.h"
#include "battle/effects/SkillEffectCreator.h"
#include "battle/effects/SkillEffectDuration.h"
#include "battle/skills/Projectile.h"
#include "battle/skills/ProjectileMove.h"
#include "battle/skills/Skill.h"
#include "battle/skills/SkillMover.h"
#include "battle/skills/SkillStateCasting.h"
#include "battle/units/CapsuleCollider.h"
#include "battle/units/CharacterCreator.h"
#include "battle/units/Eyer.h"
#include "battle/units/ProjectileCreator.h"
#include "battle/units/SkillUser.h"
#include "engine/base/Log.h"
#include "engine/scene/SceneFile.h"

namespace {
constexpr float stopShort = 2.1f;      // where a unit stops before its target
constexpr float smallestBody = 0.35f;  // radius
constexpr float longCooldown = 30;

// Serves one template: its path opens every finding, and problems grows in the order of the walk.
class Checker {
public:
    explicit Checker(std::string path) : path(std::move(path)) {}

    std::vector<std::string> problems;

    // Visits an object before its children, so nested skills, creators and effects are checked as
    // well.
    void CheckTree(const SceneObject& object) {
        // The first matching kind decides, so a component goes through at most one check of this
        // chain.
        for (Component* component : object.Components()) {
            if (auto* skill = SceneObject::As<Skill>(component))
                CheckSkill(*skill);
            else if (auto* creator = SceneObject::As<ObjectCreator>(component))
                CheckCreator(*creator);
            else if (auto* effect = SceneObject::As<SkillEffect>(component))
                CheckEffect(*effect);
            else if (auto* user = SceneObject::As<SkillUser>(component))
                CheckUnit(*user);
            // Stands outside the chain, since a component of whatever kind may have such a field.
            CheckUpgrades(*component);
        }
        if (auto* move = object.GetComponent<ProjectileMove>())
            CheckProjectile(*move);
        for (const SceneObject* child : object.Children())
            CheckTree(*child);
    }

private:
    void Complain(const Component& part, const std::string& what) {
        problems.push_back(path + ": " + part.object->Path() + ": " + what);
    }
    // Takes what must hold, not what is wrong. The walk goes on after a breach, so one run can
    // report several.
    void Demand(bool holds, const Component& part, const std::string& what) {
        if (!holds)
            Complain(part, what);
    }

    void CheckUnit(const SkillUser& user) {
        const auto& skills = user.skillContainer;
        for (const auto& skill : skills.skills)
            Demand(!skill || skill->object->IsChildOf(*user.object), user,
                   "its skills are children of its own");
        // CheckSkill counts on this limit for the reach of melee skills.
        if (auto* body = user.GetComponent<CapsuleCollider>())
            Demand(body->radius >= smallestBody, *body,
                   "blows would not reach a body as thin as that");
        if (!path.starts_with("units/heroes/"))
            return;
        // The search of a hero never looks at the last enemy skill; the roll stands there for it.
        Skill* roll = skills.At(3);
        // Index 3 is the fourth slot. A null there is reported as well, and the tests behind it
        // are not reached.
        Demand(roll && roll->Name() == Skill::rollName &&
                   !roll->targetSearcher.targetCondition.AdmitsFriends(),
               user, "the fourth skill of a hero is the roll, and it looks for enemies only");
        auto* eyer = user.GetComponent<Eyer>();
        Demand(eyer && eyer->targetSearcher.targetCondition.applyAlliance == AllianceType::Any,
               user, "a hero sees friends as well, else nobody is ever healed");
    }

    void CheckSkill(const Skill& skill) {
        Demand(skill.object->GetComponents<ISkillState>().size() == 1, skill,
               "a skill has exactly one casting state");
        for (const auto& creator : skill.objectCreators.creators)
            Demand(creator, skill, "one of its creators is missing");
        if (auto* casting = skill.GetComponent<SkillStateCasting>())
            Demand(!casting->channelingTime.empty(), skill, "channelingTime needs an entry");
        // The roll is exempt from the rules on reach and rangeType.
        if (skill.Name() != Skill::rollName) {
            float reach = skill.targetSearcher.radius;
            bool isMelee = skill.rangeType == RangeType::Melee;
            // Melee searches measure to the edge of the body. A unit that stops 2.1 from the
            // centre of a body of 0.35 is 1.75 from its edge, so a melee radius must exceed 1.75
            // and another one 2.1; equality fails.
            Demand(reach > (isMelee ? stopShort - smallestBody : stopShort), skill,
                   "its unit stops before the target is in reach");
            Demand(int(skill.rangeType) != 0, skill, "needs a rangeType");
        }
        Demand(skill.type != SkillType::Special || skill.coolTime > 0, skill,
               "without a cooldown it would be used all the time");
        Demand(skill.startCoolTime == 0, skill, "a startCoolTime delays nothing");
        Demand(skill.additionalCriticalRate == 0, skill,
               "critical extras belong on its creators (addtionalCritical)");
        if (path.starts_with("units/monsters/"))
            Demand(!skill.targetSearcher.targetCondition.AdmitsFriends(), skill,
                   "monsters see heroes only and would never use it");
        CheckGrowth(skill);
        CheckMovers(skill);
    }

    // Tests that each upgrade the skill may draw has something to act on. The tests are
    // independent, so one upgrade can give several findings.
    void CheckGrowth(const Skill& skill) {
        auto* casting = skill.GetComponent<SkillStateCasting>();
        const auto& creators = skill.objectCreators.creators;
        // Null both when the list is empty and when its first entry is missing, hence the null
        // tests below.
        ObjectCreator* first = creators.empty() ? nullptr : creators[0].Get();
        for (auto upgrade : skill.randomUpgradeTypes) {
            using enum Skill::RandomUpgradeType;
            if (upgrade == radius || upgrade == targetCount)
                Demand(first && SceneObject::As<TargetTypeCreator>(first), skill,
                       EnumName(upgrade) + " needs a first creator with a target rule");
            // An empty list passes here, as the test above has already reported it.
            if (upgrade == radius)
                Demand(creators.size() <= 1, skill,
                       "only the first creator's area grows, so one effect has to do everything");
            if (upgrade == shootCountRange || upgrade == shootCountRotation)
                Demand(first && SceneObject::As<ProjectileCreator>(first), skill,
                       EnumName(upgrade) + " needs a first creator that shoots");
            // Goes by the order of the enum: a kind declared between these two is held to need
            // casting phases as well.
            if (upgrade >= shootCountRange && upgrade <= shootCountChanneling)
                Demand(casting, skill, EnumName(upgrade) + " needs a SkillStateCasting");
            // Two entries, say 0.1 and 0.2, already mean two creations and fail.
            if (upgrade == shootCountRotation)
                Demand(casting && casting->channelingTime.size() == 1, skill,
                       "the fan of shots grows from a single one");
        }
    }

    void CheckMovers(const Skill& skill) {
        auto movers = skill.object->GetComponents<SkillMover>();
        // An endTime equal to endless fails too; movers of other types may go without an end.
        for (SkillMover* mover : movers)
            Demand(
                mover->type != SkillMover::Type::ToTarget || mover->endTime < SkillMover::endless,
                skill, "another blow may hold its movement, which then needs an endTime");
        for (size_t i = 0; i < movers.size(); ++i)
            Demand(i == 0 ? movers[i]->type != SkillMover::Type::RotateToTarget
                          : movers[i]->startTime > 0,
                   skill,
                   i == 0 ? "its first movement knows no target yet to turn to"
                          : "its later movements need a startTime");
    }

    void CheckCreator(const ObjectCreator& creator) {
        for (const EffectCreator& entry : creator.effectCreators)
            Demand(entry.effectPref, creator,
                   "a visual effect without a template keeps the creator from creating");
        // Compares the exact class, so kinds derived from SkillEffectCreator are left out; As
        // would include them.
        if (&creator.ClassType() == &SkillEffectCreator::StaticType()) {
            const auto& effects = static_cast<const SkillEffectCreator&>(creator);
            Demand(effects.skillEffectPref || !effects.damageRates.empty(), creator,
                   "needs a skillEffectPref or damageRates");
        }
        // The const is cast away for the lookup alone; nothing is written.
        if (auto* summons = SceneObject::As<CharacterCreator>(const_cast<ObjectCreator*>(&creator)))
            if (!summons->characterPref) {
                // The clone knows how to clone itself.
                auto* skill = creator.object->GetComponentInParent<Skill>();
                // A copy of the unit brings along the skill that made it, so copies could pile up.
                // A lifeTime ends each one and the cooldown spaces them: 30 passes, 29 does not.
                Demand(summons->lifeTime > 0 && skill && skill->coolTime >= longCooldown, creator,
                       "clones need a lifeTime and a long cooldown");
            }
    }

    void CheckProjectile(const ProjectileMove& move) {
        Demand(move.GetComponent<Projectile>(), move, "belongs on a Projectile");
        // Relies on the order of TargetType: Sender and the two sender splashes come last, so
        // whatever stands before Sender passes.
        for (TargetTypeCreator* creator :
             move.object->GetComponentsInChildren<TargetTypeCreator>(true))
            Demand(creator->targetType < TargetType::Sender, *creator,
                   "a projectile is no unit; whoever stands around it is TargetSplash");
    }

    void CheckEffect(SkillEffect& effect) {
        if (auto* instant = SceneObject::As<SkillEffectCharacterInstant>(&effect))
            Demand(instant->type != SkillEffectCharacterInstant::Type::AddLevel, effect,
                   "AddLevel would raise the hero for good");
        if (auto* event = SceneObject::As<SkillEffectCharacterEvent>(&effect)) {
            using enum CharacterEvent;
            CharacterEvent kind = event->characterEvent;
            // These five kinds may go without a brake; the others are taken to set themselves off
            // again and need one of the two.
            bool cannotAnswerItself = kind == Kill || kind == Killed || kind == UseSkill ||
                                      kind == UseBasic || kind == RegenLife;
            Demand(cannotAnswerItself || event->innerCoolTime > 0 || event->count > 0, effect,
                   "answers itself without end: needs an innerCoolTime or a count");
        }
        // Concerns checkers of type Duration: Burn fails, Burn(Clone) passes.
        if (auto* waits = SceneObject::As<SkillEffectEvent>(&effect))
            for (const RequireChecker& checker : waits->requireCheckers)
                Demand(checker.type != RequireChecker::Type::Duration ||
                           checker.durationName.ends_with("(Clone)"),
                       effect, "durationName is the name of a copy: \"NAME(Clone)\"");
    }

    // The table of skill upgrades is not part of the game.
    void CheckUpgrades(Component& component) {
        // Finds the fields by type through the class record, so a new component with such a field
        // is covered without a change here.
        for (const Field& field : component.ClassType().record->fields)
            if (field.type == &FieldTypeOf<SkillUpgradeType>())
                Demand(*static_cast<SkillUpgradeType*>(field.address(&component)) ==
                           SkillUpgradeType::none,
                       component, std::string(field.name) + " finds no table");
    }

    std::string path;
};
}  // namespace

std::vector<std::string> TemplateRules::Check(const std::string& path, const SceneObject& pref) {
    Checker checker(path);
    checker.CheckTree(pref);
    // A plain return would copy the list, because a member of a local is not moved by itself.
    return std::move(checker.problems);
}

// Returns what it logs; an empty list means that no checked template breaks a rule.
std::vector<std::string> TemplateRules::CheckAll() {
    std::vector<std::string> problems;
    std::map<std::string, std::string> lasting;  // the templates of lasting effects by object name
    for (const std::string& path : Templates::All()) {
        // Kinds that others build on are not whole yet.
        bool isWhole = path.starts_with("units/") && path.find('/', 6) != path.npos;
        // The search for a slash starts at 6, just behind "units/": units/heroes/NAME has one at
        // 12 and is whole, units/NAME has none and is skipped.
        SceneObject* pref = isWhole ? Templates::Get(path) : nullptr;
        if (!pref)
            continue;
        for (std::string& problem : Check(path, *pref))
            problems.push_back(std::move(problem));
        // Looks at the root object alone. emplace keeps the first path of a name, so later ones
        // are reported against it.
        if (pref->GetComponent<SkillEffectDuration>())
            if (auto [known, isNew] = lasting.emplace(pref->name, path); !isNew)
                problems.push_back(path + ": is taken for " + known->second +
                                   " on a unit, because both have one name");
    }
    for (const std::string& problem : problems)
        Log::Error(problem);
    return problems;
}
