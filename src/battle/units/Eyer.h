#pragma once

#include <vector>

#include "battle/skills/TargetSearcherCircle.h"
#include "battle/units/ActionBehaviour.h"

class Life;
class SectorEntity;

// The sight of a unit, renewed twice a second. Monsters see the whole party, the leader looks
// around, and the party sees what its leader sees.
class Eyer : public ActionBehaviour {
    COMPONENT(Eyer, ActionBehaviour, targetSearcher)

    TargetSearcherCircle targetSearcher;
    std::vector<Ref<SectorEntity>> seeingEntities;
    float remainSeeTime = 0;
    Ref<Life> life;

    void See();
    void Reset() { seeingEntities.clear(); }
    static bool isIncludeTeam1(const std::vector<Ref<SectorEntity>>& entities);

    void OnCreated() override;
    void OnEnabled() override;
    void OnStep() override;
    void OnDisabled() override;

private:
    void SeeParty();
    void LookAround();
    void OnLifeDie(Life&) { enabled = false; }
    void OnLifeResurrect(Life&) { enabled = true; }
};
