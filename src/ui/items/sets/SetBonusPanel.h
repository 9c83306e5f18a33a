#pragma once

#include "ui/framework/widgets/NoticeChild.h"

class SetBonusCsvData;

// One set in a list of sets.
class SetBonusItem : public Component {
    COMPONENT(SetBonusItem, Component, iconNotice)
    REQUIRED(iconNotice)

    Ref<SceneObject> iconNotice;  // shows while there is something to claim
    const SetBonusCsvData* csvData = nullptr;

    virtual void SetSetBonus(const SetBonusCsvData& row) = 0;
    virtual void RefreshInfo() = 0;
};

// Gives the sets of one family to the entries that its layout has, and gathers their dots. The game
// has no table of sets, so no door leads to such a list.
class SetBonusPanel : public Component {
    COMPONENT(SetBonusPanel, Component, noticeChild, setBonusParent)
    REQUIRED(noticeChild, setBonusParent)

    Ref<NoticeChild> noticeChild;
    Ref<SceneObject> setBonusParent;
    std::vector<Ref<SetBonusItem>> setBonusItems;  // those that have a set; the others are hidden

    void RefreshNotice();
    void OnChangeSetBonus(const std::string& uniqueId, const std::string& idxId);

    void OnCreated() override;

protected:
    virtual std::string Family() const = 0;
};

class EquipmentSetBonusPanel : public SetBonusPanel {
    COMPONENT(EquipmentSetBonusPanel, SetBonusPanel)

    void OnChangeEquipment(int idx);  // of the entry

    void OnCreated() override;

protected:
    std::string Family() const override { return "setEquipment"; }
};

class MonsterSetBonusPanel : public SetBonusPanel {
    COMPONENT(MonsterSetBonusPanel, SetBonusPanel)

protected:
    std::string Family() const override { return "setMonster"; }
};
