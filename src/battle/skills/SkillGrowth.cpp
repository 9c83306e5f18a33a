// How a skill grows within a stage, and how effects change it while they last.

#include <algorithm>
#include <array>

#include "battle/effects/SkillEffectSkill.h"
#include "battle/skills/Skill.h"
#include "battle/skills/SkillStateCasting.h"
#include "battle/units/BattleContext.h"
#include "battle/units/Effect.h"
#include "battle/units/ProjectileCreator.h"
#include "engine/world/EffectPlayer.h"
#include "player/AttributeContainer.h"

namespace {
// GainAt and ShotsAddedUpTo both depend on this level, and RevertRandomLevel can only take off the
// right number of shots while the two agree.
constexpr int lastLevel = 6;  // it counts for three

// What a level adds.
constexpr float faster = 1.15f, wider = 1.1f;
constexpr Vec3 scatter{0.5f, 0, 0.5f};

// Each level above the first adds one shot, the last one three.
int ShotsAddedUpTo(int level) { return level == lastLevel ? level + 1 : level - 1; }

// The fan of shots of a level, each turned by so many degrees.
const std::vector<float>* FanOf(int level) {
    // The first fan belongs to level 2. Each has an angle for every shot of a skill that starts
    // with one: level 5 has 1 + 4 = 5, level 6 has 1 + 7 = 8.
    static const std::array<std::vector<float>, 5> fans{{
        {-10, 10},
        {0, -15, 15},
        {-6.6666f, 6.6666f, 20, -20},
        {0, -12.5f, 12.5f, -25, 25},
        {-5, 5, -15, 15, -25, 25, -35, 35},
    }};
    return level >= 2 && level <= lastLevel ? &fans[level - 2] : nullptr;
}
}  // namespace

// Gives what this one level adds, not the sum up to it, so levels have to be applied one after
// another. With valueMultiply, levels 2 to 5 bring 1.2 each and level 6 brings 1.5, together about
// 3.11.
Skill::Gain Skill::GainAt(RandomUpgradeType upgrade, int level) {
    bool isLast = level == lastLevel;
    switch (upgrade) {
        case RandomUpgradeType::haste:
            return {.factor = faster};
        case RandomUpgradeType::radius:
            return {.factor = wider};
        case RandomUpgradeType::valueMultiply:
            return {.factor = isLast ? 1.5f : 1.2f};
        case RandomUpgradeType::valueMultiply2:
            return {.factor = isLast ? 1.87f : 1.35f};
        // More targets and the three kinds of extra shots share this count. Up to level 6 it adds
        // up to 1 + 1 + 1 + 1 + 3 = 7, the number ShotsAddedUpTo gives.
        default:
            return {.more = isLast ? 3 : 1};
    }
}

int Skill::GetBaseRandomLevel() const {
    // The row is the owner's grade and the column the skill's idx: grade 7 starts the skill with
    // idx 2 at level 2.
    static constexpr int levels[10][4] = {{0, 0, 0, 0}, {1, 0, 0, 0}, {1, 1, 0, 0}, {1, 1, 1, 0},
                                          {2, 1, 1, 1}, {2, 2, 1, 1}, {2, 2, 2, 1}, {3, 3, 2, 2},
                                          {4, 3, 3, 3}, {4, 4, 4, 3}};
    int grade = ownerAttr->Grade();
    // A grade outside 1 to 9 gives level 0. An idx below 0 reads the first column, one above 3 the
    // last.
    return grade >= 1 && grade <= 9 ? levels[grade][std::clamp(idx, 0, 3)] : 0;
}

void Skill::ResetRandomLevel() {
    // The skill named rollName keeps its level and values untouched.
    if (Name() == rollName)
        return;
    // The gains multiply what is already there, so the values must be at their base before this
    // runs; ResetAndRevertRandomLevelIncludeCombo sees to that.
    int base = GetBaseRandomLevel();
    randomLevel = randomBaseLevel = base;
    // ApplyRandomLevel passes levels on to the next combo skill, but below level 2 the loop
    // doesn't run, and without this line that skill would keep its old level.
    if (nextComboSkill)
        nextComboSkill->randomLevel = base;
    // Every level is replayed in turn because each brings its own gain: a base of 4 applies 2, 3
    // and 4.
    for (int newLevel = 2; newLevel <= base; ++newLevel)
        ApplyRandomLevel(newLevel);
}

void Skill::AddRandomLevel(int addLevel) {
    ApplyRandomLevel(randomLevel + addLevel);
    // Sent last, when the combo skills behind this one have been raised too, so that listeners
    // read the new values.
    BattleContext::Get().eventChangeSkillRandomLevel(*this);
}

void Skill::ResetAndRevertRandomLevelIncludeCombo() {
    if (idx < 0)
        return;
    // The whole chain is reverted first. Each skill needs its own old randomLevel to know how much
    // to take off, and ResetRandomLevel overwrites that level and builds new gains on the values
    // it finds.
    for (Skill* skill = this; skill; skill = skill->nextComboSkill)
        skill->RevertRandomLevel();
    ResetRandomLevel();
}

// Null if the list is empty or its first entry is empty or of another type. Upgrades of radius,
// target count, range and rotation work on the result directly, so a skill with one of them must
// have a fitting creator in first place.
TargetTypeCreator* Skill::FirstTargetTypeCreator() const {
    const auto& creators = objectCreators.creators;
    return creators.empty() || !creators[0] ? nullptr
                                            : SceneObject::As<TargetTypeCreator>(creators[0]);
}

void Skill::ScaleLinkedParticles(float factor) {
    for (const auto* particles : {&linkedStartParticles, &linkedCreateParticles})
        for (const auto& particle : *particles)
            particle->SetLocalScale(particle->LocalScale() * factor);
}

void Skill::SpeedUpStartParticles(float factor) {
    // A factor of exactly 1 is the reset, not a multiplication: after two levels of haste the
    // speed is 1.3225, and 1 sets it back to 1.
    for (const auto& particle : linkedStartParticles)
        for (EffectPlayer* effect : particle->GetComponentsInChildren<EffectPlayer>(true))
            effect->playbackSpeed = factor == 1 ? 1 : effect->playbackSpeed * factor;
}

void Skill::AddShots(int count, bool atOnce) {
    auto& steps = skillStateCasting->channelingTime;
    float last = atOnce ? 0 : steps.back();
    steps.insert(steps.end(), count, last);
    float& recover = skillStateCasting->recoverTime;
    recover = std::max(0.0f, recover - last * float(count));
}

void Skill::ApplyRandomLevel(int newLevel) {
    randomLevel = newLevel;
    // Level 1 is the skill as it was made; gains begin with the second.
    if (newLevel < 2)
        return;
    TargetTypeCreator* creator = FirstTargetTypeCreator();
    for (RandomUpgradeType upgrade : randomUpgradeTypes) {
        auto [factor, count] = GainAt(upgrade, newLevel);
        switch (upgrade) {
            case RandomUpgradeType::haste:
                // Cooldown and speed change by the same factor in opposite directions: at level 3
                // a cooldown of 10 is about 7.56.
                coolTime /= factor;
                hasteMultiply *= factor;
                SpeedUpStartParticles(factor);
                break;
            case RandomUpgradeType::radius:
                ScaleLinkedParticles(factor);
                // The skill's own search and that of its creator grow together, so that it doesn't
                // choose targets its creator can't reach.
                targetSearcher.radius *= factor;
                creator->targetSearcher.radius *= factor;
                break;
            case RandomUpgradeType::targetCount: {
                creator->targetType = TargetType::SelfSplash;
                int& limit = creator->targetSearcher.targetLimitCount;
                // A limit of 0 is counted as one target here, so level 2 makes it 2, while a limit
                // of 3 becomes 4.
                limit = limit ? limit + count : count + 1;
                // The search now starts at the unit itself and takes over the skill's radius. If
                // the skill also has the radius upgrade, the result is the same whichever of the
                // two comes first.
                creator->targetSearcher.radius = targetSearcher.radius;
                break;
            }
            case RandomUpgradeType::valueMultiply:
            case RandomUpgradeType::valueMultiply2:
                valueMultiply *= factor;
                break;
            case RandomUpgradeType::shootCountRange:
                AddShots(count, false);
                // The cast isn't checked: a skill with this upgrade needs a ProjectileCreator in
                // first place. One scatter is added per level, which is what RevertRandomLevel
                // counts on.
                static_cast<ProjectileCreator*>(creator)->shootAddRandomRange += scatter;
                break;
            case RandomUpgradeType::shootCountRotation:
                AddShots(count, true);
                // The fan replaces the former one as a whole, since it holds the angles of all
                // shots and not just of the new ones.
                if (const auto* fan = FanOf(newLevel))
                    static_cast<ProjectileCreator*>(creator)->shotRotations = *fan;
                break;
            case RandomUpgradeType::shootCountChanneling:
                AddShots(count, false);
                break;
        }
    }
    if (nextComboSkill)
        nextComboSkill->ApplyRandomLevel(newLevel);
}

void Skill::RevertRandomLevel() {
    // Below the second level nothing was raised.
    if (randomLevel < 2)
        return;
    auto removeShots = [this] {
        auto& steps = skillStateCasting->channelingTime;
        // AddShots appends at the end, so cutting the tail leaves the original steps: at level 6 a
        // skill with 8 steps loses 7 and keeps 1. The smaller of both numbers keeps the unsigned
        // size from wrapping around.
        steps.resize(steps.size() - std::min<size_t>(steps.size(), ShotsAddedUpTo(randomLevel)));
        // Taken from the stored value, because AddShots stops at 0 and adding the time back could
        // give too much.
        skillStateCasting->recoverTime = oriRecoverTime;
    };
    TargetTypeCreator* creator = FirstTargetTypeCreator();
    for (RandomUpgradeType upgrade : randomUpgradeTypes) {
        switch (upgrade) {
            case RandomUpgradeType::haste:
                hasteMultiply = 1;
                coolTime = oriCoolTime;
                SpeedUpStartParticles(1);
                break;
            case RandomUpgradeType::radius:
                // This must come before the radius is restored, since the particles shrink by the
                // ratio of old to present radius: 2 / 2.2 undoes one level. Afterwards the ratio
                // would be 1 and they would stay large.
                ScaleLinkedParticles(oriRadius / targetSearcher.radius);
                targetSearcher.radius = oriRadius;
                creator->targetSearcher.radius = oriCreatorRadius;
                break;
            case RandomUpgradeType::targetCount:
                // Levels keep their stored type and limit apart from oriTargetType and
                // oriTargetLimitCount, which belong to effects.
                creator->targetType = oriTargetTypeForRandom;
                creator->targetSearcher.targetLimitCount = oriTargetLimitCountForRandom;
                creator->targetSearcher.radius = oriCreatorRadius;
                break;
            case RandomUpgradeType::valueMultiply:
            case RandomUpgradeType::valueMultiply2:
                valueMultiply = 1;
                break;
            case RandomUpgradeType::shootCountRange:
                removeShots();
                // Level 4 has added the scatter three times, at levels 2, 3 and 4, so three are
                // taken off.
                static_cast<ProjectileCreator*>(creator)->shootAddRandomRange -=
                    scatter * float(randomLevel - 1);
                break;
            case RandomUpgradeType::shootCountRotation:
                removeShots();
                static_cast<ProjectileCreator*>(creator)->shotRotations.clear();
                break;
            case RandomUpgradeType::shootCountChanneling:
                removeShots();
                break;
        }
    }
}

// --- effects that change the skill

void Skill::Register(SkillEffectSkill& effector) {
    auto& effectors = skillModValueEffectors[int(effector.type)];
    // An effect stands in the list of its type once, however often it registers, so
    // ConsumeSkillValues doesn't use it up twice in one pass.
    if (std::find(effectors.begin(), effectors.end(), &effector) == effectors.end())
        effectors.push_back(&effector);
}

void Skill::Unregister(SkillEffectSkill& effector) {
    std::erase(skillModValueEffectors[int(effector.type)], &effector);
}

void Skill::ConsumeSkillValues() {
    // The index moves on only past an entry that stays. When one leaves, the next has moved into
    // its place and would otherwise be skipped.
    for (auto& effectors : skillModValueEffectors)
        for (size_t i = 0; i < effectors.size();) {
            // One that is used up takes itself out of the list.
            if (!effectors[i])
                effectors.erase(effectors.begin() + int(i));
            else if (!effectors[i]->Consume())
                ++i;
        }
}

void Skill::AddSkillValue(SkillEffectSkill& effector, float value) {
    Register(effector);
    // The sum per type is all that is kept, not each effect's share, so RemoveSkillValue must be
    // given the amount the effect has last: added with 5 and modified from 5 to 8, it is removed
    // with 8.
    skillModValues[int(effector.type)] += value;
}

void Skill::ModifySkillValue(SkillEffectSkill& effector, float fromValue, float toValue) {
    skillModValues[int(effector.type)] += toValue - fromValue;
}

void Skill::RemoveSkillValue(SkillEffectSkill& effector, float value) {
    Unregister(effector);
    skillModValues[int(effector.type)] -= value;
}

std::vector<TargetTypeCreator*> Skill::TargetTypeCreators() const {
    std::vector<TargetTypeCreator*> found;
    // Additional creators count as well, so an effect on the targets also reaches those that were
    // added to the skill.
    for (const auto* creators : {&objectCreators.creators, &objectCreators.additionalCreators})
        for (const auto& creator : *creators)
            if (auto* targetTypeCreator = SceneObject::As<TargetTypeCreator>(creator))
                found.push_back(targetTypeCreator);
    return found;
}

void Skill::ChangeTargetType(SkillEffectSkill& effector, TargetType targetType) {
    for (TargetTypeCreator* creator : TargetTypeCreators())
        oriTargetType = std::exchange(creator->targetType, targetType);
    Register(effector);
}

void Skill::RollbackTargetType(SkillEffectSkill& effector) {
    for (TargetTypeCreator* creator : TargetTypeCreators())
        creator->targetType = oriTargetType;
    Unregister(effector);
}

void Skill::ChangeTargetLimitCount(SkillEffectSkill& effector, int targetLimitCount) {
    // Works as for the target type: the limit saved is the one in force now, with what levels have
    // added to it.
    for (TargetTypeCreator* creator : TargetTypeCreators())
        oriTargetLimitCount =
            std::exchange(creator->targetSearcher.targetLimitCount, targetLimitCount);
    Register(effector);
}

void Skill::RollbackTargetLimitCount(SkillEffectSkill& effector) {
    for (TargetTypeCreator* creator : TargetTypeCreators())
        creator->targetSearcher.targetLimitCount = oriTargetLimitCount;
    Unregister(effector);
}

void Skill::ChangeRequireCheckerCheckType(SkillEffectSkill& effector,
                                          ValueChecker::CheckType check) {
    // Only the first checker is changed. Without one the effect isn't registered either, and the
    // rollback leaves by the same test.
    if (targetSearcher.requireCheckers.empty())
        return;
    oriCheckType = std::exchange(targetSearcher.requireCheckers[0].checkType, check);
    Register(effector);
}

void Skill::RollbackRequireCheckerCheckType(SkillEffectSkill& effector) {
    if (targetSearcher.requireCheckers.empty())
        return;
    targetSearcher.requireCheckers[0].checkType = oriCheckType;
    Unregister(effector);
}
