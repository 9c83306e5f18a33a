/*
 * Summons units out of pools and keeps two shared lists: the pools in use and the units created.
 * Create has TakeUnit fetch a unit, then gives it the caster's team, level, grade and bonuses
 * before listing it. The static methods act on those lists for all casters at once. RemoveAll
 * empties the list of units, while ClearPetPools and DestroyPetPools empty only that of the pools.
 */
#include "battle/units/CharacterCreator.h"

#include <algorithm>

#include "battle/skills/SkillUseInfo.h"
#include "battle/units/BattleContext.h"
#include "battle/units/CharacterIconSystem.h"
#include "battle/units/Eyer.h"
#include "battle/units/Life.h"
#include "battle/units/Mover.h"
#include "battle/units/SkillUser.h"
#include "core/objects/VnObjectPool.h"
#include "data/tables/CharacterCsvData.h"
#include "engine/base/ProgramLoad.h"
#include "player/AttributeContainer.h"
#include "player/CharacterInfo.h"

REGISTER_COMPONENT(CharacterCreator)

namespace {
constexpr int poolSize = 30;

// The pools used since the last refill, in the order of their first use.
std::vector<Ref<VnObjectPool>> pools;

const AtProgramLoad reset(100, [] {
    pools.clear();
    CharacterCreator::createdCharacters.clear();
});

VnObjectPool* PoolFor(SceneObject& pref, int size) {
    VnObjectPool* pool =
        VnObjectPool::CreateObjectPool(&pref, pref.name + " Pool", size, true, true, true, true);
    // Asking again for the same prefab can return a pool already listed, which must stay there
    // once only.
    if (std::find(pools.begin(), pools.end(), pool) == pools.end())
        pools.push_back(pool);
    return pool;
}
}  // namespace

VnObjectPool* CharacterCreator::CreatePetPool(SceneObject& pref) { return PoolFor(pref, poolSize); }

// Uses the pet template if there is one, otherwise the hero prefab found by the caster's id.
// Without a prefab it gives null, and Create then summons nothing.
SceneObject* CharacterCreator::TakeUnit(const AttributeContainer& caster, Vec3 position) const {
    SceneObject* pref = characterPref
                            ? characterPref->object
                            : CharacterIconSystem::GetAttributeContainerPrefab(caster.UniqueId());
    if (!pref)
        return nullptr;
    // Clones are rare: their pool starts with one and grows to as many as ever lived at once.
    VnObjectPool* pool = characterPref ? CreatePetPool(*pref) : PoolFor(*pref, 1);
    SceneObject* unit = nullptr;
    pool->TryGetNextObject(position, caster.object->Rotation(), unit,
                           BattleContext::Get().levelItems);
    return unit;
}

CreatedStuff* CharacterCreator::Create(SceneObject& creator, SceneObject*, SceneObject*, Vec3,
                                       SkillUseInfo& info) {
    AttributeContainer& caster = *creator.GetComponent<AttributeContainer>();
    // The angle turns the caster's own forward direction: with the defaults, angle 0 and distance
    // 1.5, the summon stands 1.5 straight ahead.
    Vec3 offset = Quat::Yaw(angle) * creator.Forward() * distance;
    Vec3 position = Mover::ClampWorldPos(creator.Position() + offset);
    // Clamping serves the ground plane only; the height stays that of the caster.
    position.y = creator.Position().y;
    SceneObject* unit = TakeUnit(caster, position);
    if (!unit)
        return nullptr;
    AttributeContainer& summon = *unit->GetComponent<AttributeContainer>();
    // A pet's row is looked up by the name of its template object, so that name has to be an id in
    // the character table.
    const CharacterCsvData& row =
        characterPref ? *CharacterCsvData::dict.at(characterPref->object->name) : *caster.csvData;
    summon.teamIdx = caster.teamIdx;
    if (characterPref) {
        summon.SetCharacterInfo(std::make_shared<CharacterInfo>(row, caster.Level()));
    } else {
        // A clone takes over the caster's user info and gets a CharacterInfo object of its own, so
        // later writes to it do not reach the caster.
        summon.CopyUserInfo(caster);
        summon.SetCharacterInfo(
            std::make_shared<CharacterInfo>(CharacterInfo::CopyForSummon(*caster.characterInfo)));
        summon.myCharacterIdx = caster.myCharacterIdx;
    }
    // Set after both branches, because each of them has just replaced the character info.
    summon.characterInfo->grade = caster.Grade();
    summon.life->SetLifeTime(lifeTime);
    // Passes the first owner down a chain of summons: hero A calls B, whose owner is A; B calls C,
    // and C's owner is again A, not B.
    summon.life->meterOwner = caster.summoner ? caster.life->meterOwner.Get() : &caster;
    summon.summoner = &caster;
    summon.offsetBySummoner = offset;
    summon.SetCsvData(row, false);
    // The rate strengthens the summon either way: a rate of 2 doubles its damage, or halves the
    // damage it receives through 1 / 2. The second case needs a rate other than 0.
    if (row.summonedBonus == AttributeType::damage)
        summon.MultiplyStatValue(ValueType::Multiply1Level, AttributeType::damage, info.valueRate);
    else if (row.summonedBonus == AttributeType::receivedDamage)
        summon.MultiplyStatValue(ValueType::Multiply1Level, AttributeType::receivedDamage,
                                 1 / info.valueRate);
    summon.Reset(true, true);
    // One that is used again keeps its place in the list.
    if (std::find(createdCharacters.begin(), createdCharacters.end(), unit) ==
        createdCharacters.end())
        createdCharacters.push_back(unit);
    return unit->GetComponent<CreatedStuff>();
}

void CharacterCreator::RemoveAll() {
    // The list is emptied first, so nothing set off by switching a unit off can disturb the loop.
    // The units themselves are not destroyed.
    for (const auto& unit : std::exchange(createdCharacters, {}))
        if (unit)
            unit->SetActive(false);
}

void CharacterCreator::ClearPetPools() {
    for (const auto& pool : std::exchange(pools, {}))
        if (pool)
            pool->InstantiatePool();
}

void CharacterCreator::DestroyPetPools() {
    for (const auto& pool : std::exchange(pools, {}))
        if (pool)
            pool->DeletePool(true);
}

// Switches off the summons of the monsters' side but leaves them listed, unlike RemoveAll.
void CharacterCreator::SetOffTeam1() {
    for (const auto& unit : createdCharacters)
        if (unit && unit->GetComponent<AttributeContainer>()->teamIdx == 1)
            unit->SetActive(false);
}

// Turns skill use back on after FollowSummoner; units that are switched off stay as they are.
void CharacterCreator::EnableSkillUser() {
    for (const auto& unit : createdCharacters)
        if (unit && unit->ActiveInHierarchy())
            unit->GetComponent<SkillUser>()->enabled = true;
}

// Breaks off what the active summons are doing and sends them after their summoners. Without a
// living summoner a unit gets no destination, yet its skills are off as well.
void CharacterCreator::FollowSummoner() {
    for (const auto& unit : createdCharacters) {
        if (!unit || !unit->ActiveInHierarchy())
            continue;
        AttributeContainer& summon = *unit->GetComponent<AttributeContainer>();
        summon.skillUser->Reset(false);
        summon.skillUser->enabled = false;
        summon.eyer->Reset();
        if (summon.summoner && !summon.summoner->life->IsDead()) {
            // Aims at where the summoner is heading, not where it stands: target (10, 0, 5) with
            // offset (1.5, 0, 0) gives (11.5, 0, 5).
            summon.mover->SetDestination(summon.summoner->mover->targetPosition +
                                         summon.offsetBySummoner);
            summon.mover->enabled = true;
        }
    }
}
