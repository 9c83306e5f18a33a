#pragma once

#include "ui/framework/widgets/SlicedProgressBar.h"
#include "ui/summon/SummonRules.h"
#include "ui/summon/SummonTabButton.h"

class AlchemistInfoPanel;
class Json;
class NoticeChild;
class PopupSummonOneRateInfo;
class PopupSummonResult;
class PopupSummonReward;
class TabItem;
class TabMenu;

// Where heroes or equipment are summoned, 1, 10 or 50 at once; in names, 11 and 34 stand for the
// last two. The server only says whether the player may: the device draws, grants and takes the
// price.
class SummonPanel : public Component {
    COMPONENT(SummonPanel, Component, type, buttonSummonRate, buttonSummon1, buttonSummon11,
              buttonSummon34, buttonRewardInfo, buttonSellEquipment, alchemistInfoPanel, textPrice1,
              textPrice11, textPrice34, textMileage1, textMileage11, textMileage34, textMyBox11,
              textMyBox34, textExp, textLevel, textTitle, textRemainDay, textRateCharacter,
              textCeilingCount, imagePriceIcon11, imagePriceIcon34, imageGauge, imageGaugeCeiling,
              imageIllust1, imageIllust2, objectRegular, objectCostsGems, iconNoticeForRewardButton,
              noticeChild, equipmentSubTabNoticeChildren, popupSummonReward, popupSummonResult,
              popupSummonOneRateInfo, equipmentSubTabMenu, objectStage, objectLevel,
              summonTabButtons)
    REQUIRED(buttonSummonRate, buttonSummon1, buttonSummon11, buttonRewardInfo, textPrice1,
             textPrice11, textMileage11, textMyBox11, textMyBox34, textExp, textLevel,
             imagePriceIcon11, imageGauge, iconNoticeForRewardButton)
    using Type = SummonType;

    Type type = Type::character;
    Ref<Button> buttonSummonRate, buttonSummon1, buttonSummon11, buttonSummon34, buttonRewardInfo,
        buttonSellEquipment;
    Ref<AlchemistInfoPanel> alchemistInfoPanel;
    Ref<Label> textPrice1, textPrice11, textPrice34, textMileage1, textMileage11, textMileage34,
        textMyBox11, textMyBox34, textExp, textLevel, textCeilingCount;
    Ref<Image> imagePriceIcon11, imagePriceIcon34;
    Ref<SlicedProgressBar> imageGauge, imageGaugeCeiling;
    Ref<SceneObject> objectCostsGems;  // shows while ten at once are neither free nor in a box
    Ref<SceneObject> iconNoticeForRewardButton;
    Ref<NoticeChild> noticeChild;
    Ref<PopupSummonReward> popupSummonReward;
    Ref<PopupSummonResult> popupSummonResult;
    Ref<PopupSummonOneRateInfo> popupSummonOneRateInfo;

    // --- of equipment; a tab's place among its siblings is its type, and so is its dot's
    Ref<TabMenu> equipmentSubTabMenu;
    std::vector<Ref<NoticeChild>> equipmentSubTabNoticeChildren;
    Ref<SceneObject> objectStage, objectLevel;  // have the tabs' room while there is one tab only

    // --- of heroes: two banners of the server and the regular one
    std::vector<Ref<SummonTabButton>> summonTabButtons;
    Ref<SummonTabButton> currentTabButton;
    Ref<Label> textTitle, textRemainDay, textRateCharacter;
    Ref<Image> imageIllust1, imageIllust2;
    Ref<SceneObject> objectRegular;  // shows in the place of the title

    std::array<int, 3> prices{};
    std::vector<int> idxList;  // the result's slots, in the order of the last pull

    const SummonKind& Kind() const { return SummonKind::Of(type); }
    Button* SummonButton(int summonIdx) const;
    int GetSummonBox(int summonIdx) const;
    bool IsFirstHunterScout(int level, int exp) const;
    // These tell the player what is missing.
    bool CheckPrice(int summonIdx) const;
    bool CheckInventory(int addCount) const;
    bool CheckBoxOrPrice(int summonIdx) const;
    bool CheckBanner() const;  // whether the last pull's heroes are still the likely ones

    // One that repeats itself costs nothing if the player has stopped that until the answer comes.
    void ReqSummon(int idx, bool isRepeated = false);
    void ShowSummonListAni();
    void SetButtonInteractables(bool value);
    void RefreshInfo() { needRefresh = true; }
    void RefreshNotice();
    void OnClickPickUpTab(SummonTabButton& tab);

    static std::string GetTypeKoStr(Type type) { return SummonKind::Of(type).logName; }
    static std::string GetBoxKoStr(const std::string& key);

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnLateFrame() override;

private:
    void OnClickSummon(int summonIdx);
    void OnActivateSubTab(TabItem& tab);
    void OnUpdateUserInfoInt(const std::string& key, int value);
    void _RefreshInfo();
    void ShowPrice(int summonIdx, Label& text, Image& icon) const;
    void ShowGauges(float seconds);
    void ShowShine(bool shown);
    void RefreshSubTabs();
    void BindPickUps();
    void _OnClickPickUpTab(SummonTabButton& tab);
    const PickUpInfo* CurrentPickUp() const;
    bool IsFree(int summonIdx) const;
    bool PaysWithBox(int summonIdx) const;
    int GemPrice(int summonIdx) const {
        return IsFree(summonIdx) ? 0 : prices.at(size_t(summonIdx));
    }

    // In SummonPanelDraw.cpp.
    // What was tapped. The player may look at other tabs until the server answers.
    struct Pull {
        int idx;
        Type type;
        Ref<SummonTabButton> banner;
        std::optional<PickUpInfo> pickUp;
        bool isRepeated;
    };
    void ReturnToTabOf(const Pull& pull);
    void RollSummon(const Pull& pull);
    // Granting answers the names of what came.
    std::string GrantHeroes(int count, const PickUpInfo* pickUp);
    std::string GrantEquipment(int count);
    void Pay(int idx, bool withBox, int gems, const std::string& names);
    void Present();

    std::optional<PickUpInfo> lastPickUp;  // of the results that show
    bool needRefresh = false, shining = false, hasOneSubTab = false;
};
