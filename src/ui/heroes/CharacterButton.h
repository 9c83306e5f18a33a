#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "ui/heroes/CharacterSimple.h"

class AttributeContainer;
class NoticeChild;
struct EquipmentInfo;

// The portrait of one of the player's heroes as a button. With a red dot it tells whenever the hero
// can grow: a star, a level, or a piece it wears.
class CharacterButton : public Component {
    COMPONENT(CharacterButton, Component, textCoverInfo, iconNotice, imageSelected, characterSimple,
              button)
    REQUIRED(characterSimple, button)

    Ref<Label> textCoverInfo;  // written by whoever picks a team
    Ref<NoticeChild> iconNotice;
    Ref<SceneObject> imageSelected;
    Ref<CharacterSimple> characterSimple;
    Ref<Button> button;
    Event<CharacterButton&> eventClick;
    Ref<AttributeContainer> attributeContainer;  // none: an empty place

    static inline Ref<AttributeContainer> currentAttr;
    static inline Event<AttributeContainer&> eventChangeAttr;
    static AttributeContainer* GetCurrentAttr();  // at first the player's first hero

    void SetAttributeContainer(AttributeContainer* hero);
    void RefreshInfo() { _reserverRefresh = true; }
    void RefreshNotice();
    void OnClick() { eventClick(*this); }

    // Whether a hero can grow with what the player owns.
    static bool CanGrow(const AttributeContainer& hero);

    void OnCreated() override;
    void OnLateFrame() override;

private:
    void _RefreshInfo();
    void OnChangeEquipment(EquipmentInfo& item);
    void OnChangeEquipOrUnEquip(EquipmentInfo& item, int64_t characterIdx, bool equip);
    void OnChangeGold(const std::string& key, int64_t value);
    void OnChangeExtraction(const std::string& key, int value);
    void OnChangeUpgrade(const std::string& key, int level);

    bool _reserverRefresh = false;
};
