/*
 * Keeps a hero's portrait and its growth dot up to date. SetAttributeContainer binds the hero and
 * listens to its level and grade; these events only set a flag, which OnLateFrame turns into one
 * redraw. The dot is worked out at once instead, on the player's events for gear, currency and
 * research. The chosen hero and its change event are static, so all buttons share them.
 */
#include "ui/heroes/CharacterButton.h"

#include <algorithm>

#include "data/tables/CharacterUpgradeCsvData.h"
#include "engine/base/ProgramLoad.h"
#include "player/AttributeContainer.h"
#include "player/CharacterInfo.h"
#include "player/EquipmentInfo.h"
#include "player/User.h"
#include "ui/framework/widgets/NoticeChild.h"
#include "ui/heroes/HeroGrowth.h"
#include "ui/items/EquipmentGrowth.h"

REGISTER_COMPONENT(CharacterButton)

static const AtProgramLoad reset(100, [] {
    // Both belong to no single button, so none of them could clear these on its own.
    CharacterButton::currentAttr = nullptr;
    CharacterButton::eventChangeAttr.Clear();
});

void CharacterButton::OnCreated() {
    button->eventClick.Add(this, &CharacterButton::OnClick);
    // Without a dot there is nothing to keep current. The handlers below rely on this and use
    // iconNotice unchecked.
    if (!iconNotice)
        return;
    User& user = *User::instance;
    user.eventChangeEquipment.Add(this, &CharacterButton::OnChangeEquipment);
    user.eventChangeEquipOrUnEquip.Add(this, &CharacterButton::OnChangeEquipOrUnEquip);
    user.EventUpdateUserInfoLong.Add(this, &CharacterButton::OnChangeGold);
    user.EventUpdateUserInfoInt.Add(this, &CharacterButton::OnChangeExtraction);
    user.eventChangeUpgrade.Add(this, &CharacterButton::OnChangeUpgrade);
}

// Falls back to the first hero and remembers it, without raising eventChangeAttr. Null while the
// player has no hero.
AttributeContainer* CharacterButton::GetCurrentAttr() {
    if (!currentAttr && !User::instance->myAttrs.empty())
        currentAttr = User::instance->myAttrs.begin()->second;
    return currentAttr;
}

void CharacterButton::SetAttributeContainer(AttributeContainer* hero) {
    // The old hero must be let go first, or its changes would still redraw this button, and
    // setting the same hero twice would subscribe twice.
    if (attributeContainer) {
        attributeContainer->eventChangeLevel.Remove(this, &CharacterButton::RefreshInfo);
        attributeContainer->eventChangeGrade.Remove(this, &CharacterButton::RefreshInfo);
    }
    attributeContainer = hero;
    if (hero) {
        hero->eventChangeLevel.Add(this, &CharacterButton::RefreshInfo);
        hero->eventChangeGrade.Add(this, &CharacterButton::RefreshInfo);
    }
    // Drawn at once, not reserved, so a button dealt a new hero doesn't show the old one until the
    // frame ends.
    _RefreshInfo();
    if (iconNotice)
        RefreshNotice();
}

// Several changes of one frame are drawn once.
void CharacterButton::OnLateFrame() {
    if (_reserverRefresh)
        _RefreshInfo();
}

void CharacterButton::_RefreshInfo() {
    _reserverRefresh = false;
    if (const AttributeContainer* hero = attributeContainer)
        characterSimple->SetData(hero->UniqueId(), hero->Level(), hero->Grade(), 0, 0, 0, 0);
    else
        characterSimple->SetNull();
}

bool CharacterButton::CanGrow(const AttributeContainer& hero) {
    const CharacterInfo& info = *hero.characterInfo;
    return HeroGrowth::CanRaiseStar(info) || HeroGrowth::CanLevelUp(info) ||
           std::ranges::any_of(hero.equippedEquipments, [](const auto& piece) {
               // An empty slot holds null and is skipped.
               return piece && (EquipmentGrowth::CanEnchant(*piece) ||
                                EquipmentGrowth::CanBreakThrough(*piece));
           });
}

void CharacterButton::RefreshNotice() {
    if (attributeContainer && attributeContainer->characterInfo)
        iconNotice->SetNotice(CanGrow(*attributeContainer));
}

void CharacterButton::OnChangeEquipment(EquipmentInfo& item) {
    if (!attributeContainer || !attributeContainer->characterInfo)
        return;
    const CharacterInfo& info = *attributeContainer->characterInfo;
    // Items count if they bear the hero's own id or are tied to it by characterIdx; the rest are
    // ignored.
    if (item.uniqueId == info.uniqueId || item.characterIdx == info.characterIdx)
        RefreshNotice();
}

void CharacterButton::OnChangeEquipOrUnEquip(EquipmentInfo&, int64_t characterIdx, bool) {
    if (attributeContainer && attributeContainer->characterInfo &&
        attributeContainer->characterInfo->characterIdx == characterIdx)
        RefreshNotice();
}

void CharacterButton::OnChangeGold(const std::string& key, int64_t) {
    // The event reports any long value of the player; only these two refresh the dot. The int
    // values arrive through OnChangeExtraction.
    if (key == "gold" || key == "ingot")
        RefreshNotice();
}

void CharacterButton::OnChangeExtraction(const std::string& key, int) {
    if (key == "extraction")
        RefreshNotice();
}

// Research of the dungeons moves the level that heroes can reach.
void CharacterButton::OnChangeUpgrade(const std::string& key, int) {
    if (CharacterUpgradeCsvData::IsOfType(key, CharacterUpgradeCsvData::Type::dungeon))
        RefreshNotice();
}
