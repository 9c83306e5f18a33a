#pragma once

#include "ui/items/Item.h"
#include "ui/luck/Dice.h"
#include "ui/luck/EventGamePanel.h"

// The dice event: a marker goes round 16 cells, and the cell where it stops pays. Each roll is
// granted and saved before the marker walks; walk and pauses wait while the page is hidden.
class DicePanel : public EventGamePanel {
    COMPONENT(DicePanel, EventGamePanel, dice, marker, diceGoalEffect, itemParent, textResource)
    REQUIRED(dice, marker, diceGoalEffect, itemParent, textResource)

    Ref<Dice> dice;
    Ref<RectTransform> marker;  // stands on the cell where the player is, above all cells
    Ref<SceneObject> diceGoalEffect, itemParent;  // each cell has a child "Select"
    Ref<Label> textResource;

    void OnCreated() override;
    void OnEnabled() override { ShowGoalEffect(); }
    void OnFrame() override;

    // --- no caller in the game yet
    // Ends the wait for an advertisement; one that was watched pays for a roll. Without a wait it
    // is late, or heard twice, and does nothing.
    void StartDiceByAd(bool result);

private:
    Game Rules() const override;
    void Start(int count) override { StartDice(1, count); }
    void Finish() override;
    void StartDice(int fee, int count);
    void ResultDice(int resultNum, int fee);
    void ShowDicePos();
    void BatchNextStartDice();
    void ShowPopupResult();
    void ShowGoalEffect();
    void MoveMarker(int cell);
    void After(float seconds, void (DicePanel::*step)());

    std::vector<Ref<Item>> items;
    std::vector<VEKReward> resultRewards;
    int batchCount = 0, currentPosIdx = 0;
    int _curFee = 1;  // dice for one roll
    float MoveTime = .2f, remainTime = 0, remainGoalTime = 0;
    void (DicePanel::*nextStep)() = nullptr;
};
