/*
 * Shows one ability row for whichever hero is passed in. SetCharacterUpgrade must run first,
 * because RefreshInfo and SetLocked read the row it stores. The level is not kept but taken from
 * the hero's info at each refresh.
 */
#include "ui/heroes/research/CharacterSpecialItem.h"

#include "battle/units/CharacterIconSystem.h"
#include "core/present/TweenShortcuts.h"
#include "data/tables/CharacterUpgradeCsvData.h"
#include "data/text/ColorPlaceholders.h"
#include "player/AttributeContainer.h"
#include "player/CharacterInfo.h"
#include "ui/framework/LocalizeString.h"
#include "ui/heroes/HeroWidgets.h"

REGISTER_COMPONENT(CharacterSpecialItem)

void CharacterSpecialItem::SetCharacterUpgrade(const CharacterUpgradeCsvData& row) {
    csvData = &row;
    textTitle->text = Format(row.name, row.value);
    icon->sprite = CharacterIconSystem::GetUIIcon(row.uniqueId);
}

void CharacterSpecialItem::RefreshInfo(const AttributeContainer& attr) {
    int level = attr.characterInfo->GetUpgrade(csvData->uniqueId);
    textDesc->text = GetDesc(attr, *csvData);
    textLevel->text = HeroWidgets::LevelText(level, IsMaxUpgrade(*csvData, level));
}

void CharacterSpecialItem::SetLocked(bool value) {
    locked->SetActive(value);
    // The text matters only while locked, so unlocking leaves it alone.
    if (value)
        textLockedInfo->text = Format(LC("Lv.{0}에 열림"), csvData->unlockLevel);
}

void CharacterSpecialItem::Blink(float delay) {
    auto* group = GetComponent<CanvasGroup>();
    // A blink cut off halfway would leave the entry faint, so alpha goes back to 1 before the new
    // one starts. SetTarget below is what lets this Kill find it.
    Tweens::Kill(group);
    group->alpha = 1;
    TweenVnExtension::DOFade(group, 0, .1f, ClockKind::real)
        .SetLoops(2, TweenLoop::yoyo)
        .SetEase(Ease::OutCubic)
        .SetDelay(delay)
        .SetTarget(group)
        .Link(object, TweenLink::completeOnDisable);
}

bool CharacterSpecialItem::IsMaxUpgrade(const CharacterUpgradeCsvData& csvData, int level) {
    return csvData.IsMaxUpgrade(level);
}

std::string CharacterSpecialItem::GetDesc(const AttributeContainer& attr,
                                          const CharacterUpgradeCsvData& csvData) {
    int level = attr.characterInfo->GetUpgrade(csvData.uniqueId);
    // Colours the placeholder together with its unit and leaves {0} for the Format at the end. A
    // value of 3 at level 4 puts in 12, in green; level 0 gives 0, in red.
    std::string text =
        ReplaceAll(csvData.desc, "{0}%",
                   level ? "<color=#00ff00>{0}%</color>" : "<color=#ff0000>{0}%</color>");
    text = ReplaceAll(text, LC("{0}초"),
                      LC(level ? "<color=#00ff00>{0}초</color>" : "<color=#ff0000>{0}초</color>"));
    return Format(text, csvData.value * level);
}
