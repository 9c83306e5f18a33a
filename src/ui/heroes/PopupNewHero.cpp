/*
 * Fills in the hero's icon and name, shows one of two descriptions depending on whether a battle
 * is on, opens the frame and then starts a sparkle and two enchant effects at the picture. The
 * sparkle ignores the time scale, so a paused game doesn't hold it up.
 */
#include "ui/heroes/PopupNewHero.h"

#include "battle/units/CharacterIconSystem.h"
#include "core/present/Sparkle.h"
#include "data/tables/CharacterCsvData.h"
#include "player/AttributeContainer.h"
#include "ui/framework/effects/FxUiEnchant.h"

REGISTER_COMPONENT(PopupNewHero)

void PopupNewHero::Show(const AttributeContainer& attr, bool isInBattle) {
    imgCharacter->sprite = CharacterIconSystem::GetChracterIcon(attr.UniqueId());
    textDescBatttle->object->SetActive(isInBattle);
    textDescUnlock->object->SetActive(!isInBattle);
    textCharName->text = "[ " + attr.csvData->name + " ]";
    SetOn();
    TweenVnExtension::DOSparkle(
        imgCharacter->object,
        {.duration = 1, .scale = 1.1f, .ease = Ease::InCubic, .ignoreTimeScale = true});
    FxUiEnchant::Instance->UIEnchantEffect(1, .3f, 1, {}, imgCharacter->Position());
    FxUiEnchant2::Instance->UIEnchantEffect(2, 1, 85.40315f, imgCharacter->Position());
}
