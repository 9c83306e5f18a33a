#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "player/User.h"

class CharacterAbilityPanel;
class CharacterButton;
class CharacterStoryPanel;
class InventoryPanel;
class LivingHero;
class NoticeChild;
class Skill;
class SkillSimplePanel;
class TabMenu;

// The hero screen: all of the player's heroes in a list, and the chosen one with its stats, the
// buttons that make it grow and the pages that follow the choice. The list is in
// CharacterPanel.cpp, the chosen hero in CharacterPanelDetails.cpp.
class CharacterPanel : public Component {
    COMPONENT(CharacterPanel, Component, characterParent, buttonSort, textSort, buttonExpand,
              imageExpand, infoPanels, rectTabCharacters, rectCharacterPanel, emptyExpandChecker,
              shownWhileWide, inventoryPanel, skillPanel, abilityPanel, storyPanel,
              noticeChildAllCharacter, upgradeStarEffect, levelUpEffect, statParent, textName,
              textPower, textLife, textAttackTitle, textAttack, textPhysicalArmor, textMagicalArmor,
              textCriticalRate, textCriticalValue, textCriticalResist, textHealBonus, textCoolBonus,
              textDamageTitle, textDamage, textReceiveDamage, textHaste, textMoveSpeedRate,
              imageIllust, livingHero, imageElement, imageAttackType, buttonLevelUp, buttonLevelUp2,
              textLevelUpPrice, textLevelUpPrice2, iconNoticeLevelUp, iconNoticeLevelUp2,
              buttonUpgradeStar, textUpgradeStarPrice, imageUpgradeStarPriceIcon,
              iconNoticeUpgradeStar, objectLockUpgradeStar, buttonChangeFragment,
              textChangeFragment, imageChangeFragmentIcon, changeStatShowPosObj, changesBesidePopup,
              pageTabs)
    REQUIRED(characterParent, buttonSort, textSort, buttonExpand, imageExpand, infoPanels,
             rectTabCharacters, rectCharacterPanel, pageTabs, skillPanel, abilityPanel, storyPanel,
             noticeChildAllCharacter, imageIllust, livingHero, buttonLevelUp, buttonLevelUp2,
             buttonUpgradeStar, buttonChangeFragment, changeStatShowPosObj)
    ENUM_MEMBER(SortType, Equip, Power, Rank, Level, Element, Job)
    using Heroes = std::vector<Ref<AttributeContainer>>;

    // --- the list
    Ref<SceneObject> characterParent;  // its first child is the pattern of the others
    Ref<Button> buttonSort, buttonExpand;
    Ref<Label> textSort;
    Ref<Image> imageExpand;
    // Widened, the list takes the room of the pages and pushes the hero aside.
    Ref<RectTransform> infoPanels, rectTabCharacters, rectCharacterPanel;
    Ref<SceneObject> emptyExpandChecker, shownWhileWide;
    Ref<NoticeChild> noticeChildAllCharacter;
    Heroes attrsForSort;
    int sortType = 0, sortOrder = 1;
    bool expand = false;
    float modifiedTabCharactersWidth = 0, modifiedCharacterPanelWidth = 0;
    Ref<CharacterButton> currentButton;
    // The button of the chosen hero may have been given another one by a new order.
    Ref<AttributeContainer> currentAttr;
    static inline Ref<CharacterPanel> instance;

    // --- the pages
    Ref<TabMenu> pageTabs;  // the gear is the first
    Ref<InventoryPanel> inventoryPanel;
    Ref<SkillSimplePanel> skillPanel;
    Ref<CharacterAbilityPanel> abilityPanel;
    Ref<CharacterStoryPanel> storyPanel;

    // --- the chosen hero
    Ref<SceneObject> statParent;
    std::map<AttributeType, Ref<Label>> textStatDict;  // the labels named after a stat
    Ref<Label> textName, textPower, textLife, textAttackTitle, textAttack, textPhysicalArmor,
        textMagicalArmor, textCriticalRate, textCriticalValue, textCriticalResist, textHealBonus,
        textCoolBonus, textDamageTitle, textDamage, textReceiveDamage, textHaste, textMoveSpeedRate;
    Ref<Image> imageIllust, imageElement, imageAttackType;
    Ref<LivingHero> livingHero;
    Ref<Button> buttonLevelUp, buttonLevelUp2, buttonUpgradeStar, buttonChangeFragment;
    Ref<Label> textLevelUpPrice, textLevelUpPrice2, textUpgradeStarPrice, textChangeFragment;
    Ref<SceneObject> iconNoticeLevelUp, iconNoticeLevelUp2, iconNoticeUpgradeStar;
    Ref<Image> imageUpgradeStarPriceIcon, imageChangeFragmentIcon;
    Ref<SceneObject> objectLockUpgradeStar, upgradeStarEffect, levelUpEffect;
    // Where changed stats are told: beside the hero's feet, or beside a popup over the page.
    Ref<SceneObject> changeStatShowPosObj, changesBesidePopup;
    int upgradeStarEffect_iid = -1;
    std::vector<VEKReward> tempRewards;

    // Sorts every list of heroes and names the order in the label. Equal ones keep their places; an
    // order of -1 turns everything round. An unknown type changes nothing.
    static void SortCharacter(Heroes& attrsForSort, int sortType, int sortOrder, Label* textSort);

    // Factors and rates, with more decimals the smaller they are.
    static std::string ToStringForMultiplyForSummonInfo(double value);

    // Drawn at the end of the frame, once however often they are asked for.
    void RefreshCharacters() { _reserveCharacters = true; }
    void RefreshCharaterInfo() { _reserveCharacterInfo = true; }
    void RefreshFragment() { _reserveFragment = true; }
    void RefreshNotice();
    void RefreshExpand();
    void SetExpand(bool value);
    static bool IsLockUpgradeStar();
    CharacterButton* FindButton(const std::string& heroId) const;

    void OnClickCharacterButton(CharacterButton& button);
    const SceneObject& PlaceOfChanges() const;
    void OnClickExpand();
    void OnClickSort();
    void OnChangeSort(int _sortType);
    void OnClickLevelUp();
    void OnClickUpgradeStar();
    void OnClickChangeFragment();
    void OnChangeConfirmedSpeechItemIdx(int idx);
    void OnGuideNeeds(const SceneObject& target);

    void OnCreated() override;
    void OnFirstRun() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnLateFrame() override;
    void OnDestroyed() override;

    // --- no caller in the game yet
    static std::string ToStringForMultiply(double value);
    static std::string ToStringForMultiplySmall(double value);

private:
    void Listen();
    void Adopt(CharacterButton& button);
    void _RefreshCharacters();
    void _OnClickCharacterButton(CharacterButton& button);
    void SetAttributeEvent(AttributeContainer* attr, bool add);
    void HandToPages(AttributeContainer* hero);
    void OnChangeCharacter(CharacterInfo& info);
    void OnChangeEquipment(EquipmentInfo& item);
    void OnChangeTeamCharacters(const std::string& type);
    void OnChangeSkillRandomLevel(Skill& skill);
    void OnStartStage(const ChapterCsvData& chapter);
    void OnChangeUpgrade(const std::string& key, int level);

    void _RefreshCharaterInfo();
    void _RefreshFragment();
    void ShowStats(const AttributeContainer& hero);
    void ShowPower(const AttributeContainer& hero);
    void ShowLevelUp(const CharacterInfo& hero);
    void ShowUpgradeStarEffect();
    void OnChangeUserInfoLong(const std::string& key, int64_t value);
    void OnChangeStat(const StatChanges& changes, AttributeContainer* container,
                      const std::vector<std::string>* skills);

    bool _reserveCharacters = false, _reserveCharacterInfo = false, _reserveFragment = false;
    double shownPower = 0;  // 0 before a hero's first
};
