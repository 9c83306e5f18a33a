#pragma once

#include "data/enums/BattleType.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "ui/framework/BaseFrame.h"

class ChapterCsvData;
class PopupBattleSweep;
class PopupOrganizeTeam;

// The last screen before a battle: where it goes, who fights, and whether they are strong enough.
class PopupBattleStart : public BaseFrame {
    COMPONENT(PopupBattleStart, BaseFrame, buttonStartNormal, buttonTeam, buttonPrev, buttonNext,
              buttonSweep, buttonSellEquipment, popupBattleSweep, popupOrganizeTeam, textTitle,
              textNeedPower, textRecommendPower, textMyPower, textTeamType, imageContent,
              imageKeyIcon, teamCharacterParent)
    REQUIRED(buttonStartNormal, buttonTeam, buttonPrev, buttonNext, buttonSweep, textTitle,
             textNeedPower, textRecommendPower, textMyPower, textTeamType, imageContent,
             imageKeyIcon, teamCharacterParent)

    Ref<Button> buttonStartNormal, buttonTeam, buttonPrev, buttonNext, buttonSweep;
    Ref<Button> buttonSellEquipment;  // a door to the alchemy, shown before dungeons
    Ref<PopupBattleSweep> popupBattleSweep;
    Ref<PopupOrganizeTeam> popupOrganizeTeam;
    Ref<Label> textTitle, textNeedPower, textRecommendPower, textMyPower, textTeamType;
    Ref<Image> imageContent;
    Ref<Image> imageKeyIcon;  // its parent is shown and hidden with it
    Ref<SceneObject> teamCharacterParent;

    BattleType battleType = BattleType::arcade;
    int currentNum = 1, clearedNum = 0;  // levels of a dungeon, or numbers of stages
    // Edited since the popup opened; it becomes the team when the battle starts.
    std::vector<std::string> tempTeamCharacters;

    // Opened for the fight that goes on: when the party moves up, so does this, unless the player
    // has chosen something else.
    bool followsParty = false;

    // Opens it: at the stage of that number, or at the level after the cleared level `num`.
    void SetBattleInfo(BattleType type, int num);

    void OnClickStart();
    void OnClickPrev();
    void OnClickNext();
    void OnClickSweep();
    void OnClickTeam();
    void OnClickClose() override;
    void SetButtonsInteractable(bool value) override;

    void OnCreated() override;
    void OnDisabled() override;

private:
    bool IsChapter() const { return battleType == BattleType::chapter; }
    const ChapterCsvData& Row() const;
    double TeamPower() const;
    void OnChangeTeam(const std::vector<std::string>& teamCharacters);
    void OnCompleteSweep(BattleType type);
    int ClearedNum() const;
    void FollowParty(const ChapterCsvData& stage, int level);
    void RefreshInfo();
    void RefreshButtons();
    void StartBattle();
};
