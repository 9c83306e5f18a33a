#pragma once

#include "ui/framework/RadioMenu.h"

class GuildInfoPanel;

// The members of the player's guild, in the chosen order.
class GuildMemberPanel : public Component {
    COMPONENT(GuildMemberPanel, Component, memberItemParent, guildInfoPanel, sortTypeRadioMenu)
    REQUIRED(memberItemParent, sortTypeRadioMenu)

    Ref<SceneObject> memberItemParent;
    Ref<GuildInfoPanel> guildInfoPanel;  // fetches the guild anew
    Ref<RadioMenu> sortTypeRadioMenu;    // in the order of GuildMemeberSortType

    void RefreshInfo();
    void OnChangeSortType(int idx);

    void OnCreated() override;
    void OnEnabled() override { ReserveReqInfo(); }

private:
    void ReserveReqInfo();
};
