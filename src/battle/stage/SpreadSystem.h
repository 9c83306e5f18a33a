#pragma once

#include <array>
#include <vector>

#include "engine/scene/Component.h"

class AttributeContainer;
class Life;

// Keeps each team readable: whoever stands on a friend's spot is pushed away a little, step by
// step. Those who walk take the push along on their way.
class SpreadSystem : public Component {
    COMPONENT(SpreadSystem, Component, baseBoundMod, moveBoundMod, maxSpreadForce)

    static inline Ref<SpreadSystem> instance;

    float baseBoundMod = 1.5f;                          // how much room a unit wants, in its radius
    float moveBoundMod = 1.3333f;                       // and more of it on the way
    float maxSpreadForce = 0.1f;                        // world units a step
    std::array<std::vector<Ref<Life>>, 2> battleLifes;  // heroes, monsters

    void AddBattleCharacters(int teamIdx, AttributeContainer& unit);
    void RemoveBattleCharacters(int teamIdx, AttributeContainer& unit);
    void RemoveBattleCharacters();
    void SetSpreadObject(const std::vector<Ref<Life>>& lifes) const;  // one pass over a team

    void OnCreated() override;
    void OnStep() override;
    void OnDestroyed() override;

    // --- no caller in the game yet
    void RemoveBattleCharacters1() { battleLifes[1].clear(); }
    void SetBattleCharacters(int teamIdx, const std::vector<Ref<AttributeContainer>>& units);

private:
    Vec3 PushOf(const Life& unit) const;
    float RoomOf(const Life& unit) const;
};
