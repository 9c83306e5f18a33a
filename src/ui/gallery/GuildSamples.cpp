// What fills the gallery's list of guild bonuses.

#include "ui/guild/GuildBonusPanel.h"

// Loads the table of bonuses, which the game leaves alone.
class GuildBonusSample : public Component {
    COMPONENT(GuildBonusSample, Component)

    void OnFirstRun() override {
        if (GuildBonusCsvData::list.empty())
            GuildBonusCsvData::Load();
        GetComponent<GuildBonusPanel>()->RefreshInfo();
    }
};
REGISTER_COMPONENT(GuildBonusSample)
