#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

class AttributeContainer;
class CharacterSpecialItem;
class NoticeChild;

// The special abilities of one hero, bought level by level with dark matter and taken back for
// gems. It does nothing until it is given a hero.
class CharacterSpecialPanel : public Component {
    COMPONENT(CharacterSpecialPanel, Component, textCurrentItem, textCurrentItemDesc, textPrice,
              buttonUpgrade, buttonReset, characterUpgradeParent, iconNoticeButton, noticeChild,
              imageCurrentItem)
    REQUIRED(textCurrentItem, textCurrentItemDesc, textPrice, buttonUpgrade, buttonReset,
             characterUpgradeParent, iconNoticeButton, noticeChild, imageCurrentItem)

    Ref<Label> textCurrentItem, textCurrentItemDesc, textPrice;
    Ref<Image> imageCurrentItem;
    Ref<Button> buttonUpgrade, buttonReset;
    Ref<SceneObject> characterUpgradeParent;  // holds an entry for every row
    Ref<SceneObject> iconNoticeButton;
    Ref<NoticeChild> noticeChild;
    std::vector<Ref<CharacterSpecialItem>> characterSpecialItems;
    Ref<CharacterSpecialItem> currentItem;
    Ref<AttributeContainer> currentAttr;
    int allMaxTotalLevel = 0;
    Event<> eventChangeLevels;  // bought or taken back

    void SetCurrentAttr(AttributeContainer* attr);
    void RefreshInfo();
    void RefreshNotice();

    void OnClickItem(int idx);
    void OnClickUpgrade();
    void OnClickReset();

private:
    void Init();
    void ShowCurrentItem();
    void Buy(int price);
    bool CanReset(int totalLevel) const;  // a refusal is told
    void Reset(AttributeContainer& hero, int totalLevel);
    void OnChangeDarkMatter(const std::string& key, int value);
    void OnChangeUpgrade(const std::string& uniqueId, int level);
};
