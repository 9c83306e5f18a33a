#pragma once

#include "ui/social/SocialWidgets.h"
#include "ui/social/ranking/BossRankingItem.h"

// The best against the world boss, in the guild's battle, or in one level of the defense.
class BossRankingPanel : public Visited<Component> {
    COMPONENT(BossRankingPanel, Component, type, rankType, battleNum, itemParent, myRankingItem,
              textTitle, objectEmpty)
    REQUIRED(itemParent, myRankingItem, objectEmpty)
    ENUM_MEMBER(BossRankType, Boss, GuildMember, Guild, Defense)

    BossRankType type = BossRankType::Boss;
    int rankType = 0;
    int battleNum = 0;  // the level of the defense
    Ref<SceneObject> itemParent, objectEmpty;
    Ref<BossRankingItem> myRankingItem;
    Ref<Label> textTitle;

    void RefreshTitle();
    void RefreshRankings();

    void OnCreated() override;

    // --- no caller in the game yet
    void SetBattleNum(int num) { battleNum = num; }

private:
    void OnVisit() override { RefreshRankings(); }
    template <class Record>
    void Ask(const char* path, Json body);

    std::vector<Ref<BossRankingItem>> rankingItems;
};
