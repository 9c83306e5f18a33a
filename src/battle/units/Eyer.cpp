/*
 * Keeps the list of entities that a unit sees. OnStep counts remainSeeTime down and calls See,
 * which fills seeingEntities in one of three ways: the living party for team 1, a search of its
 * own for the leader, a copy of the leader's list for the rest of the party. Death and
 * resurrection, heard through the events of Life, set enabled, and OnDisabled empties the list.
 */
#include "battle/units/Eyer.h"

#include "battle/skills/SectorEntity.h"
#include "battle/skills/SectorSystem.h"
#include "battle/units/BattleContext.h"
#include "battle/units/Life.h"
#include "battle/units/Mover.h"
#include "core/collections/ListExtensions.h"
#include "data/GameConst.h"
#include "engine/loop/Clock.h"
#include "engine/scene/SceneObject.h"
#include "player/AttributeContainer.h"

REGISTER_COMPONENT(Eyer)

namespace {
constexpr float seePeriod = 0.5f, firstSeeTime = 0.1f;
}

void Eyer::OnCreated() {
    life = GetComponent<Life>();
    if (life) {
        life->eventDie.Add(this, &Eyer::OnLifeDie);
        life->eventResurrect.Add(this, &Eyer::OnLifeResurrect);
    }
}

void Eyer::OnEnabled() { remainSeeTime = firstSeeTime; }

void Eyer::OnDisabled() { seeingEntities.clear(); }

void Eyer::OnStep() {
    if (life->attr->mover->isTeleporting || remainSeeTime <= 0)
        return;
    remainSeeTime -= float(Clock::Step);
    if (remainSeeTime <= 0) {
        See();
        // Adding instead of assigning carries the overshoot along: with -0.01 left, the next look
        // comes after 0.49 seconds, so the rhythm does not drift.
        remainSeeTime += seePeriod;
    }
}

bool Eyer::isIncludeTeam1(const std::vector<Ref<SectorEntity>>& entities) {
    for (const auto& entity : entities)
        if (entity && entity->life->attr->teamIdx == 1)
            return true;
    return false;
}

void Eyer::See() {
    const BattleContext& battle = BattleContext::Get();
    AttributeContainer& attr = *life->attr;
    if (attr.teamIdx == 1) {
        SeeParty();
    } else if (AttributeContainer* leader = battle.leaderCharacter) {
        // The copy is only as fresh as the leader's own last look.
        if (leader != &attr)
            seeingEntities = leader->eyer->seeingEntities;
        else
            LookAround();
    }
}

void Eyer::SeeParty() {
    const BattleContext& battle = BattleContext::Get();
    // Returning before the clear leaves the list as it was.
    if (battle.isFirstGuideChapter || GameConst::cheatUseTestChar)
        return;
    seeingEntities.clear();
    for (const auto& hero : battle.battleCharacters[0])
        if (hero && !hero->life->IsDead())
            seeingEntities.push_back(hero->life->sectorEntity);
    ListExtensions::Shuffle(seeingEntities);
}

// Goes from near to far: the circle search, then the nearest enemy known to the sectors, and last
// a walk through the living monsters. A later stage runs only when the earlier ones found nobody
// of team 1.
void Eyer::LookAround() {
    targetSearcher.SearchFromSector(life->sectorEntity, Position(), seeingEntities, false);
    if (isIncludeTeam1(seeingEntities))
        return;
    // Nobody near: the nearest monster, however far it is.
    if (SectorEntity* nearest =
            SectorSystem::instance->GetNearestEnemy(SectorType::Normal, *life->sectorEntity)) {
        seeingEntities.push_back(nearest);
        return;
    }
    SectorEntity* best = nullptr;
    float bestDistance = 9999999;
    for (const auto& monster : BattleContext::Get().battleCharacters[1]) {
        if (!monster || monster->life->IsDead())
            continue;
        float distance = (monster->Position() - Position()).SquaredLength();
        if (distance < bestDistance) {
            bestDistance = distance;
            best = monster->life->sectorEntity;
        }
    }
    if (best)
        seeingEntities.push_back(best);
}
