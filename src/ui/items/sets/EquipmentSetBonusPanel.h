#pragma once

#include "data/tables/EquipmentCsvData.h"
#include "ui/framework/widgets/NoticeChild.h"
#include "ui/items/sets/EquipmentSetBonusItem.h"
#include "ui/items/sets/SetBonusList.h"

// The sets of equipment. The game has no table of sets, so no door leads here.
class EquipmentSetBonusPanel : public Component {
    COMPONENT(EquipmentSetBonusPanel, Component, noticeChild, setBonusParent)
    REQUIRED(noticeChild, setBonusParent)

    Ref<NoticeChild> noticeChild;
    Ref<SceneObject> setBonusParent;
    SetBonusList<EquipmentSetBonusItem> setBonusItems{"setEquipment"};

    void RefreshNotice() { noticeChild->SetNotice(setBonusItems.AnyNotice()); }
    void OnChangeEquipment(EquipmentCsvData::Type type, int idx);  // `idx` counts the rows
    void OnChangeSetBonus(const std::string& uniqueId, const std::string& idxId);

    void OnCreated() override;
};
