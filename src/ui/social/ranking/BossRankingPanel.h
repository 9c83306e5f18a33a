#pragma once

#include "engine/ui/Button.h"
#include "ui/social/SocialWidgets.h"
#include "ui/social/ranking/BossRankingItem.h"

// The best against the world boss, in the guild's battle, or in one level of the defense.
class BossRankingPanel : public Visited<Component> {
    COMPONENT(BossRankingPanel, Component, type, rankType, battleNum, itemParent, myRankingItem,
              textTitle, objectEmpty, buttonPrev, buttonNext)
    REQUIRED(itemParent, myRankingItem, objectEmpty)
    ENUM_MEMBER(BossRankType, Boss, GuildMember, Guild, Defense)

    BossRankType type = BossRankType::Boss;
    int rankType = 0;
    int battleNum = 0;  // the level of the defense; the player's best on the first visit
    Ref<SceneObject> itemParent, objectEmpty;
    Ref<BossRankingItem> myRankingItem;
    Ref<Label> textTitle;
    Ref<Button> buttonPrev, buttonNext;  // to the other levels, for a defense

    void RefreshTitle();
    void RefreshRankings();
    void SetBattleNum(int num) { battleNum = num; }

    void OnCreated() override;

private:
    void OnVisit() override;
    void StepLevel(int step);
    template <class Record>
    void Ask(const char* path, Json body);

    std::vector<Ref<BossRankingItem>> rankingItems;
};
