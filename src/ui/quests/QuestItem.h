#pragma once

#include "data/tables/QuestCsvData.h"
#include "ui/framework/widgets/NoticeChild.h"
#include "ui/framework/widgets/SlicedProgressBar.h"
#include "ui/items/Item.h"

// One quest with its progress and reward. A click claims it, or has a daily quest paid once more
// for an advertisement, or else leads to where it advances.
class QuestItem : public Component {
    COMPONENT(QuestItem, Component, buttonGet, buttonGoto, buttonGetTextTitle, buttonGetTextConfirm,
              buttonGotoText, rewardItem, textProgress, textTitle, textDesc, textGet,
              slicedProgressBar, noticeChild, objectReady, readyInk, idleInk, readyFace, idleFace,
              growingBar, fullBar)
    REQUIRED(buttonGet, rewardItem, textProgress, textDesc, slicedProgressBar, noticeChild)

    Ref<Button> buttonGet, buttonGoto;  // without the second, the first does both
    Ref<Label> buttonGetTextTitle, buttonGetTextConfirm, buttonGotoText;
    Ref<Item> rewardItem;
    Ref<Label> textProgress, textTitle, textDesc, textGet;
    Ref<SlicedProgressBar> slicedProgressBar;  // fills its parent, the trough
    Ref<NoticeChild> noticeChild;
    // How it looks with and without something to claim; the sprites may be left out.
    Ref<SceneObject> objectReady;
    Color readyInk, idleInk;  // of `textGet`
    const Sprite *readyFace = nullptr, *idleFace = nullptr;
    const Sprite *growingBar = nullptr, *fullBar = nullptr;

    Event<QuestItem&> eventChangeButtonInteractable;
    Event<bool> eventChangeNotice;
    Event<> eventGetReward;

    const QuestCsvData* csvData = nullptr;  // none: the main line has ended
    int currentCount = 0, currentLevel = 0;
    int offCountForDailyComplete = 0;  // lowers the target
    bool _isNotice = false;            // the reward waits
    bool _isAdNotice = false;          // the extra for an advertisement waits
    bool _buttonGet_Interactable = false;

    virtual void SetQuest(const QuestCsvData* row);
    void RefreshText();
    void RefreshText(int level, int count);
    void RefreshNotice();
    int GetTargetCount(int nextLevel) const;
    void SetOffCount(int value);

    void OnClickGet();
    void OnClickGoto() { OnClickGet(); }
    void RewardAdResultCallback(bool result);

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override { showed = false; }
    void OnLateFrame() override;

    // --- no caller in the game yet
    void SubtractOffCount(int value) { SetOffCount(offCountForDailyComplete - value); }

protected:
    // Redraws; once at the end of a frame, however much has changed in it.
    virtual void _RefreshText();
    bool _reserveRefreshText = false;

private:
    int NextLevel() const;
    bool IsPassComplete() const;
    bool HasItsDayCome() const;
    void Listen();
    void OnChangeMyQuest(QuestType type, int typeIdx);
    void ShowButtons(bool canGet, bool isOver);
    void ShowBar(float share);
    void ShowAllDone();
    void ShowState(const char* text, float alpha);
    void Claim();
    bool AskForAd();

    std::optional<int> levelBeforeAd;  // of a quest whose extra is being watched for
    bool addEvent = false;
    bool showed = false;  // for long enough that its bar moves instead of jumping
    float showedThresholdTime = 0;
    std::optional<float> pressDepth;  // as the template has it
    Tween filling;
};
