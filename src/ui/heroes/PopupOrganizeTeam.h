#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/ui/Label.h"
#include "ui/framework/BaseFrame.h"

class AttributeContainer;
class ChapterCsvData;
class CharacterButton;

// Fills the five places of a team from all of the player's heroes. The team of a battle goes to
// whoever listens to `eventChangeTeam`; that of an adventure is stored here.
class PopupOrganizeTeam : public BaseFrame {
    COMPONENT(PopupOrganizeTeam, BaseFrame, selectCharacterParent, teamCharacterParent, textTitle,
              textChapterTitle, textTeamType, textAdventureReward, textAdventureMaxReward,
              textNeedPower, textRecommendPower, textMyPower, buttonAdventure, buttonSort, textSort,
              textHint)
    REQUIRED(selectCharacterParent, teamCharacterParent, textTitle, textChapterTitle, textTeamType,
             textAdventureReward, textAdventureMaxReward, textNeedPower, textRecommendPower,
             textMyPower, buttonAdventure, buttonSort, textSort, textHint)

    Ref<SceneObject> selectCharacterParent;  // its first child is the pattern of the others
    Ref<SceneObject> teamCharacterParent;
    Ref<Label> textTitle, textChapterTitle, textTeamType;
    Ref<Label> textAdventureReward, textAdventureMaxReward;
    Ref<Label> textNeedPower, textRecommendPower, textMyPower, textSort, textHint;
    Ref<Button> buttonAdventure, buttonSort;
    static inline Ref<PopupOrganizeTeam> instance;

    // The ids by place; an empty text is an empty place.
    Event<const std::vector<std::string>&> eventChangeTeam;
    std::vector<Ref<CharacterButton>> teamCharacters;
    std::vector<std::string> teamCharacterIds;
    std::vector<Ref<AttributeContainer>> attrsForSort;
    int sortType = 0, sortOrder = 1;
    // Where each hero is busy: "chapter", the number of an adventure, or nowhere.
    std::map<std::string, std::string> adventureDict;
    std::string type;  // of the battle: "chapter", "arcade", ...; empty for an adventure
    int battleNum = 0;
    const ChapterCsvData* adventureChapterData = nullptr;
    int adventureNum = 0;

    // Each of them opens the popup. The number is a stage's, or that of a dungeon's run.
    void SetType(const std::string& _type, int _battleNum);
    void SetBattleNum(int num);  // while it is open: the team is for another stage now
    void SetAdventure(int teamNum);
    void SetAdventureDep(const ChapterCsvData& csvData);

    bool IsAdventure() const { return adventureChapterData || adventureNum > 0; }
    // The place that holds a hero; for none, the first empty one.
    CharacterButton* CheckEquippedCharacter(const AttributeContainer* attr) const;
    bool IsTeamButtonCharacter(const AttributeContainer& attr) const;
    static bool IsTeamCharacter(const std::string& teamType, const AttributeContainer& attr);

    void OnClickSelectCharacterButton(CharacterButton& characterButton);
    void OnClickTeamCharacterButton(CharacterButton& characterButton);
    void OnClickConfirm() override;
    void OnClickAdventure();
    void OnClickSort();
    void OnChangeSort(int _sortType);

    void OnCreated() override;

private:
    void Init();
    void Prepare(bool adventure);
    void OpenAdventure(int teamNum, const std::string& teamName);
    void SetSelectCharacters();
    // Who stands in an empty place today, and can come back there.
    AttributeContainer* FormerMember(const CharacterButton& place) const;
    std::string CaptionOf(const AttributeContainer& hero) const;
    void RefreshBattlePower();
    void ShowAdventureReward();
    bool ReadTeam();  // into teamCharacterIds; false when nobody is in it

    std::vector<std::string> formerTeam;
    bool bInit = false;
};
