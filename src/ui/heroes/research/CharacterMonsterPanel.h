#pragma once

#include "ui/framework/widgets/NoticeChild.h"
#include "ui/heroes/research/CharacterMonsterItem.h"

struct EquipmentInfo;

// The research of monsters: an entry for each that drops a material, and a button that spends all
// materials at once.
class CharacterMonsterPanel : public Component {
    COMPONENT(CharacterMonsterPanel, Component, buttonUpgradeAll, buttonDetail, noticeChild,
              iconNoticeUpgradeAll, characterMonsterParent)
    REQUIRED(buttonUpgradeAll, noticeChild, iconNoticeUpgradeAll, characterMonsterParent)

    static inline Ref<CharacterMonsterPanel> Instance;

    Ref<Button> buttonUpgradeAll, buttonDetail;
    Ref<NoticeChild> noticeChild;
    Ref<SceneObject> iconNoticeUpgradeAll;
    Ref<SceneObject> characterMonsterParent;  // its first child is the pattern of the entries
    std::vector<Ref<CharacterMonsterItem>> monsterItems;

    void OnClickUpgradeAll();
    void OnClickDetail();
    void OnChangeEquipment(const EquipmentInfo* info);  // null: all materials
    void RefreshNotice();
    void ShowClickCombineAllEffectAni();
    // Scrolls to the entry of that monster, if it has one, and lets it light up.
    void ShowMonster(const std::string& uniqueId);

    void OnCreated() override;

private:
    void BuildNextEntries();
    CharacterMonsterItem* EntryOf(const std::string& uniqueId) const;
};
