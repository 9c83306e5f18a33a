#pragma once

#include "engine/ui/Button.h"
#include "ui/heroes/CharacterSimple.h"
#include "ui/social/SocialWidgets.h"
#include "ui/social/ranking/RankingRecords.h"

// Of two buttons that switch a list, the chosen one is paper.
void ShowSwitch(Button& chosen, Button& other, const Sprite* activate, const Sprite* deactivate);

// A player in the ranking of team battles, with their team.
class BattlePVPRankingItem : public Component {
    COMPONENT(BattlePVPRankingItem, Component, textRank, imageCharacter, textName, textPVPPoint,
              textVictoryDefeat, characterParent, imageMe)
    REQUIRED(textRank, imageCharacter, textName, textPVPPoint, textVictoryDefeat, characterParent)

    Ref<Label> textRank, textName, textPVPPoint, textVictoryDefeat;
    Ref<Image> imageCharacter, imageMe;
    Ref<SceneObject> characterParent;

    void SetRanking(const BattleRankingInfo& info);
};

// The best in team battles, or those around the player.
class BattlePVPRanking : public Visited<Component> {
    COMPONENT(BattlePVPRanking, Component, rankingItemParent, buttonTopRanking, buttonMyRanking,
              spriteActivate, spriteDeactivate)
    REQUIRED(rankingItemParent, buttonTopRanking, buttonMyRanking)

    int rankType = 0;
    Ref<SceneObject> rankingItemParent;
    Ref<Button> buttonTopRanking, buttonMyRanking;
    const Sprite *spriteActivate = nullptr, *spriteDeactivate = nullptr;

    void RefreshRankings();
    void OnClickTopRanking();
    void OnClickMyRanking();
    void SetButtonInteractable(bool value);

    void OnCreated() override;

private:
    void OnVisit() override { RefreshRankings(); }

    std::vector<Ref<BattlePVPRankingItem>> rankingItems;
};
