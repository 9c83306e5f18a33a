#pragma once

#include <map>

#include "core/present/TweenVnExtension.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Mask.h"
#include "ui/guide/GuideItem.h"

class BaseFrame;
class GuideCharacterSpeechFrame;
class TabItem;

// Leads a new player through the lessons of the table Guide. The player's `guideQuestIdx` says
// which one is next; events of the game offer it, and its steps are shown one after the other over
// a dark panel while the fight stands still. GuideManager.cpp decides, GuideDisplay.cpp draws.
class GuideManager : public Component {
    COMPONENT(GuideManager, Component, targetRects, popupOffLineReward, darkPanel, mask, mask2,
              maskCircle, imageHighlight, imageHighlightCircle, imageHighlightAni,
              imageHighlightAniCircle, imageInputFieldHighLight, pointer, textBox, textGuide,
              imageMonster, imageMaterial, characterSpeechShort, characterSpeechLong)
    REQUIRED(darkPanel, mask, mask2, maskCircle, imageHighlight, imageHighlightCircle,
             imageHighlightAni, imageHighlightAniCircle, imageInputFieldHighLight, pointer, textBox,
             textGuide, imageMonster, imageMaterial, characterSpeechShort, characterSpeechLong)
    using OpenEvent = GuideCsvData::OpenEvent;

    std::vector<Ref<RectTransform>> targetRects;  // what rows may name, by its object's name
    Ref<BaseFrame> popupOffLineReward;            // gives way to a step
    Ref<SceneObject> darkPanel;         // a click on it goes on where nothing but that is asked
    Ref<Mask> mask, mask2, maskCircle;  // the holes; the dark lies inside all three
    Ref<RectTransform> imageHighlight, imageHighlightCircle, imageInputFieldHighLight;  // buttons
    Ref<SceneObject> imageHighlightAni, imageHighlightAniCircle;
    Ref<SceneObject> pointer;  // an arrow over the highlight
    Ref<RectTransform> textBox;
    Ref<Label> textGuide;
    Ref<Image> imageMonster, imageMaterial;
    Ref<GuideCharacterSpeechFrame> characterSpeechShort, characterSpeechLong;

    static inline Ref<GuideManager> instance;
    std::map<std::string, GuideComponent> guideDict;
    int guideQuestIdx = -1;  // the lesson taken last
    GuideComponent* currentGuide = nullptr;
    GuideItem* currentGuideItem = nullptr;
    int currentShowGuideItemIdx = -1;
    int confirmedSpeechItemIdx = -1;  // the last step that the player has answered
    Event<int> eventChangeConfirmedSpeechItemIdx;
    Event<const SceneObject&> eventNeeds;  // a screen that has pushed it aside brings it back

    // Offers the player's next lesson; true when a lesson is open afterwards.
    bool RefreshGuideQuest(OpenEvent openEvent);
    void AddGuideQuestIdx(bool needRefresh, OpenEvent openEvent);
    // Looks for the step to show, in the next frame.
    void RefreshGuide();
    void SetConfirmedSpeechItemIdx(int idx);
    bool IsIng() const { return darkPanel->ActiveSelf(); }
    bool IsPadGuide() const { return padSiblingIdx >= 0; }
    // Leaving the stick's area does not let go of it then.
    bool HoldsPad() const { return IsIng() && padParent; }
    bool IsCompleteAll() const;
    bool IsSkillButtonGuide() const { return true; }
    // Whether the event and the player's state open the lesson that begins with this row.
    bool Opens(const GuideCsvData& first, OpenEvent openEvent) const;

    // What screens report.
    void OnPadPressed();
    void OnSkillPicked();
    void OnNameRefused();
    void OnNameChosen();

    void ShowGuideItem(GuideItem& guideItem, int idx);

    void OnCreated() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void OnDestroyed() override;

    // --- no caller in the game yet
    // For menus, which may bring or hide what a step points at.
    void OnClickMenu() {
        if (currentGuideItem)
            RefreshGuide();
    }
    // For developers: as if the stick were touched; the same for any lesson.
    void TestSetConfirmedSpeechItemIdx() { OnPadPressed(); }
    void TestSetConfirmedSpeechItemIdx2() { PassLastStep(); }

private:
    void BuildGuides();
    GuideItem MakeGuideItem(const GuideCsvData& row, int idx) const;
    RectTransform* FindTarget(const std::string& name) const;
    bool CanPay(int64_t balance, int conditionValue) const;
    bool IsForeignFrameOpen() const;
    bool IsFinished() const;
    bool WasLeftBehind() const;
    void Walk();
    bool CanBeSeen(const GuideItem& step) const;
    void TurnTo(const GuideItem& step) const;
    void WaitFor(const GuideItem* step);
    void Forget();
    void Finish();
    void PassLastStep();
    void SetBattlePaused(bool paused);

    void OnClickButtonHighlight();
    void OnClickButtonHighlightCircle();
    void OnClickButtonInputFieldHighlight();
    void OnClickButton();
    void GoOn();
    void PressPointed();
    bool HasBeenSeen() const;
    void AnswerByKeys();
    void OnActivateTabItem(TabItem&);
    void OnStartTeleport();
    void OnEndTeleport();
    void OnChangeStageLevel(int level, bool skillEvent);
    void OnChangeStack();

    void ListenTo(const GuideItem& guideItem);
    void StopListening();
    void Show(GuideItem& guideItem);
    void RefreshText(GuideItem& guideItem);
    void ShowTextBox(const GuideItem& guideItem);
    void LowerWords();
    void ShowCircle(GuideItem& guideItem);
    void Reveal();
    void HideOverlay();
    void HoldPad();
    void ReturnPad();
    void Pulse(SceneObject& part, Vec2 size, ClockKind clock);
    void Place(RectTransform& overlay, const RectTransform* target, GuideCsvData::Padding padding);
    void PointAt(const RectTransform& highlight);
    void OnResizeScreen();

    std::map<std::string, Ref<RectTransform>> targetRectDict;
    Ref<TabItem> currentTabItem;
    Ref<Button> currentButton;
    const GuideItem* awaited = nullptr;  // what it points at is out of sight for now
    bool travelling = false;             // no step is shown then
    int64_t refreshFrameCount = -1;
    float reservedPostDelay = 0;
    Ref<SceneObject> padParent;
    int padSiblingIdx = -1;
    bool _started = false;
    Tween tween;
    Vec3 prevMaskTargetPosition;
    bool checkMaskTargetStop = false;
    float seenFor = 0;  // seconds since the step was revealed, as far as anybody could see it
};
