#pragma once

#include "ui/guild/GuildBonusItem.h"

// The guild bonuses of one type of the table, each marked as locked or reached.
class GuildBonusPanel : public Component {
    COMPONENT(GuildBonusPanel, Component, type, bonusItemParent, objectEmpty)
    REQUIRED(bonusItemParent)

    int type = 1;
    Ref<SceneObject> bonusItemParent;
    Ref<SceneObject> objectEmpty;  // takes the place of a list without rows
    std::vector<Ref<GuildBonusItem>> bonusItems;

    void Init();
    void RefreshInfo();

    void OnCreated() override { Init(); }
};
