#pragma once

#include <array>
#include <utility>

#include "engine/loop/Tween.h"
#include "engine/ui/ScrollRect.h"
#include "ui/battle/TeleportDrag.h"
#include "ui/framework/TabMenu.h"
#include "ui/framework/widgets/LongPressButton.h"

class ChapterCsvData;
class PopupBattleStart;

// Where the player picks the stage to fight: a tab for each chapter, a strip of its stages, and a
// large card that describes the chosen one. Starting is left to the start popup.
class TeleportPanel : public Component {
    COMPONENT(TeleportPanel, Component, teleportDrag, buttonPrev, buttonNext, characterWhere,
              imageCharacterProfile, buttonTown, buttonAdventure, tabMenu, textMyPower, textTitle,
              textNeedPower, textRecommendPower, imageBackground, imageCleared, textTitle_prev,
              textNeedPower_prev, textRecommendPower_prev, imageBackground_prev, imageCleared_prev,
              itemParent, clearItemParent, buttonStart, objectClearRewards, popupBattleStart,
              swipeDetector, cardPrev, cardCur, teleportScrollRect, tabScrollRect)
    REQUIRED(teleportDrag, buttonPrev, buttonNext, characterWhere, imageCharacterProfile,
             buttonTown, buttonAdventure, tabMenu, textMyPower, textTitle, textNeedPower,
             textRecommendPower, imageBackground, imageCleared, textTitle_prev, textNeedPower_prev,
             textRecommendPower_prev, imageBackground_prev, imageCleared_prev, itemParent,
             clearItemParent, buttonStart, objectClearRewards, swipeDetector, cardPrev, cardCur,
             teleportScrollRect, tabScrollRect)

    static constexpr int needChapterNum = 10300;  // for the town

    Ref<TeleportDrag> teleportDrag;
    Ref<Button> buttonPrev, buttonNext, buttonStart, buttonTown, buttonAdventure;
    Ref<RectTransform> characterWhere;  // marks the stage that is being played
    Ref<Image> imageCharacterProfile;
    Ref<TabMenu> tabMenu;
    // The large card, and the one that slides out when another stage is chosen.
    Ref<CanvasGroup> cardCur, cardPrev;
    Ref<Label> textMyPower, textTitle, textNeedPower, textRecommendPower;
    Ref<Label> textTitle_prev, textNeedPower_prev, textRecommendPower_prev;
    Ref<Image> imageBackground, imageCleared, imageBackground_prev, imageCleared_prev;
    Ref<SceneObject> itemParent, clearItemParent, objectClearRewards;
    Ref<PopupBattleStart> popupBattleStart;
    Ref<SwipeDetector> swipeDetector;
    Ref<ScrollRect> teleportScrollRect, tabScrollRect;

    int chapterIdx = 0;
    const ChapterCsvData* chapterData = nullptr;  // on the large card

    static TeleportPanel* Instance();  // wakes it when nobody has yet
    void GotoUI(int chapter, int num);
    void GotoUI(const std::vector<std::pair<int, int>>& stages);  // shows the first
    void SetChapterData(const ChapterCsvData& stage);

    void OnClickStart();
    void OnClickTown();
    void OnClickAdventure();
    void OnClickPrev() { Step(-1); }
    void OnClickNext() { Step(1); }
    void OnClickChapter(int idx);

    void OnCreated() override;
    void OnEnabled() override;
    void OnFirstRun() override;

private:
    const std::vector<ChapterCsvData*>& Stages() const;
    const ChapterCsvData& SelectedStage() const;
    void OnActivateTab(TabItem& tab);
    void OnSwipe(DraggedDirection direction);
    void Step(int by);
    void SetTeleportCurrentIdx(int idx);
    void RefreshInfo(bool scrollToTarget);
    void PlaceMarker(SceneObject* slot);
    void ScrollTo(int idx);
    void DragCardAni(bool toNext, float dur);
    void ResetCardAni();

    static inline Ref<TeleportPanel> _instance;
    float cardOriX = 0;
    int targetScrollIdx = -1;
    std::array<Tween, 4> cardTweens;
};
