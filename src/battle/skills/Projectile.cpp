/*
 * Takes a projectile through the moves found on its object, one after another. Init starts the
 * first; each move reports its end through eventEndMove, whereupon OnEndMove disables it and
 * starts the next, or ends the shot after the last. The life time is a second way to end, counted
 * down in OnStep.
 */
#include "battle/skills/Projectile.h"

#include "battle/effects/SkillEffectCreator.h"
#include "battle/skills/ProjectileMove.h"
#include "battle/units/CharacterIconSystem.h"
#include "battle/units/Mover.h"
#include "data/tables/CharacterCsvData.h"
#include "player/AttributeContainer.h"

REGISTER_COMPONENT(Projectile)

namespace {
constexpr float monsterEffectRate = 0.05f;
}

void Projectile::OnCreated() {
    for (ProjectileMove* move : object->GetComponents<ProjectileMove>()) {
        projectileMoves.push_back(move);
        move->eventEndMove.Add(this, &Projectile::OnEndMove);
    }
}

void Projectile::OnEnabled() { remainLifeTime = lifeTime; }

void Projectile::Init(SceneObject* newCreator, SceneObject* newTarget, const SkillUseInfo& info) {
    creator = newCreator;
    target = newTarget;
    createInfo = info;
    // A shot that ended in mid-flight may still have a move enabled, and two moves at once would
    // steer the same mover.
    for (const auto& move : projectileMoves)
        move->enabled = false;
    AddMonsterEffect();
    // Has to be set before the first move starts: a shot of endless speed arrives inside Init, and
    // OnEndMove then reads the index.
    currentMoveIdx = 0;
    projectileMoves[0]->Init(creator, target);
}

// What monsters throw may also leave their own effect; the copy that does it stays in the pool.
void Projectile::AddMonsterEffect() {
    auto* attr = creator->GetComponent<AttributeContainer>();
    auto& creators = projectileMoves[0]->arriveCreators.creators;
    // The size check also keeps a reused shot from growing: after the first copy there are two
    // creators, so no further one is added.
    if (!attr || !attr->isMonster || !attr->csvData || createInfo.skillType != SkillType::Basic ||
        creators.size() != 1)
        return;
    CreatedStuff* pref = CharacterIconSystem::GetSkillEffectMonster(attr->csvData->monsterSkillId);
    auto* original = SceneObject::As<SkillEffectCreator>(creators[0]);
    if (pref && original)
        creators.push_back(&original->CopyWith(*pref, monsterEffectRate));
}

void Projectile::DisableTeam1All() {
    // Walks a copy of the list, so that ending a shot may change the original.
    for (const Ref<Projectile>& shot : std::vector(spawnedObjects))
        if (shot &&
            (!shot->creator || shot->creator->GetComponent<AttributeContainer>()->teamIdx == 1))
            shot->End();
}

void Projectile::MoveAll(float diffX) {
    const Vec3 shift{diffX, 0, 0};
    for (const Ref<Projectile>& shot : std::vector(spawnedObjects)) {
        if (!shot)
            continue;
        for (const Ref<ProjectileMove>& move : shot->projectileMoves)
            if (move->enabled) {
                move->mover->SetPosition(shot->Position() + shift, false);
                move->mover->SetDestination(shot->Position() + shift);
            }
    }
}

void Projectile::OnEndMove() {
    projectileMoves[currentMoveIdx]->enabled = false;
    if (++currentMoveIdx < int(projectileMoves.size()))
        projectileMoves[currentMoveIdx]->Init(creator, target);
    else
        End();
}

void Projectile::OnStep() {
    // Zero or less means no countdown, just like infinity, so a lifeTime of 0 does not end the
    // shot.
    if (remainLifeTime <= 0 || remainLifeTime == std::numeric_limits<float>::infinity())
        return;
    remainLifeTime -= float(Clock::Step);
    if (remainLifeTime <= 0)
        End();
}
