/*
 * Makes an entry for each upgrade row of the dungeon type and keeps the panel's notice in step
 * with them. Changes to equipment of the essence type and to dungeon upgrades both lead to
 * RefreshNotice, which refreshes the entries' dots and passes the joint result on.
 */
#include "ui/heroes/research/ResearchDungeonPanel.h"

#include "data/tables/CharacterUpgradeCsvData.h"
#include "player/User.h"
#include "ui/framework/ListEntries.h"
#include "ui/heroes/HeroWidgets.h"

REGISTER_COMPONENT(ResearchDungeonPanel)

void ResearchDungeonPanel::OnCreated() {
    using Row = CharacterUpgradeCsvData;
    const std::vector<Row*>& rows = Row::typeListDict.at(Row::Type::dungeon);
    researchDungeonItems =
        ListEntries::For<ResearchDungeonItem>(*researchDungeonParent, rows.size());
    for (size_t i = 0; i < rows.size(); ++i)
        researchDungeonItems[i]->SetResearchDungeon(*rows[i]);
    User::instance->eventChangeEquipment.Add(this, [this](EquipmentInfo& item) {
        if (item.csvData && item.csvData->type == EquipmentCsvData::Type::essence)
            RefreshNotice();
    });
    User::instance->eventChangeUpgrade.Add(this, [this](const std::string& uniqueId, int) {
        if (Row::IsOfType(uniqueId, Row::Type::dungeon))
            RefreshNotice();
    });
    // The events tell only of later changes, so the first state is worked out here, once the
    // entries have their rows.
    RefreshNotice();
}

void ResearchDungeonPanel::RefreshNotice() {
    noticeChild->SetNotice(HeroWidgets::RefreshDots(researchDungeonItems));
}
