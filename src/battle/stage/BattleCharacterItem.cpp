/*
 * Fills a portrait with picture and level and remembers the fighter, by which BattleSystem finds
 * the portrait to grey out when he falls. A null fighter gets the illustration of uniqueId.
 */
#include "battle/stage/BattleCharacterItem.h"

#include "battle/units/CharacterIconSystem.h"
#include "engine/text/Format.h"
#include "player/AttributeContainer.h"

REGISTER_COMPONENT(BattleCharacterItem)

void BattleCharacterItem::SetCharacter(const std::string& uniqueId, int level,
                                       AttributeContainer* fighter) {
    // Only heroes have an illustration.
    imageCharacter->sprite = fighter && fighter->isMonster
                                 ? CharacterIconSystem::GetMonster(uniqueId)
                                 : CharacterIconSystem::GetIllust(uniqueId);
    textLevel->text = Format("Lv.{0}", level);
    attr = fighter;
}
