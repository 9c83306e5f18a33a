/*
 * Keeps the single BattleContext and builds it anew at each program load, dropping whatever a
 * stage or a test of a fight had written into it.
 */
#include "battle/units/BattleContext.h"

#include <algorithm>
#include <optional>

#include "engine/base/ProgramLoad.h"
#include "engine/scene/SceneObject.h"
#include "player/AttributeContainer.h"

namespace {
std::optional<BattleContext>& Current() {
    // Holds a value from the start, so Get() may dereference it before any reset has run.
    static std::optional<BattleContext> context(std::in_place);
    return context;
}
const AtProgramLoad reset(2, [] { Current().emplace(); });
}  // namespace

BattleContext& BattleContext::Get() { return *Current(); }

bool BattleContext::IsLeader(const AttributeContainer& attr) const {
    return leaderCharacter.Get() == &attr;
}

void BattleContext::RemoveMonster(AttributeContainer& attr) {
    // A stage's callback replaces the default removal entirely, list entry and object included.
    if (removeMonster) {
        removeMonster(attr);
        return;
    }
    std::erase(battleCharacters[1], &attr);
    attr.object->Destroy();
}
