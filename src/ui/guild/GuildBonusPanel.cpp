/*
 * Builds one item for each row of the type, then marks each by comparing the guild's level with
 * the row's.
 */
#include "ui/guild/GuildBonusPanel.h"

#include "player/User.h"
#include "ui/social/SocialWidgets.h"

REGISTER_COMPONENT(GuildBonusPanel)

void GuildBonusPanel::Init() {
    if (!bonusItems.empty())
        return;
    auto rows = GuildBonusCsvData::typeDictList.Find(type);
    SocialWidgets::FillRows<GuildBonusItem>(
        *bonusItemParent, rows ? *rows : std::vector<GuildBonusCsvData*>(),
        [this](GuildBonusItem& item, const GuildBonusCsvData* row) {
            item.SetCsvData(*row);
            bonusItems.emplace_back(&item);
        });
    if (objectEmpty)
        objectEmpty->SetActive(bonusItems.empty());
}

void GuildBonusPanel::RefreshInfo() {
    // Makes the call valid before OnCreated; once there are items, Init returns at once.
    Init();
    const GuildInfo* guild = User::instance->guildInfo.get();
    for (const Ref<GuildBonusItem>& item : bonusItems) {
        // A guild of level 5 has reached a row of level 5. Without a guild both marks are off.
        item->objectLock->SetActive(guild && guild->level < item->csvData->level);
        item->objectApplyed->SetActive(guild && guild->level >= item->csvData->level);
    }
}
