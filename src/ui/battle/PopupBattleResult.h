#pragma once

#include "data/VEKReward.h"
#include "engine/ui/Label.h"
#include "ui/framework/BaseFrame.h"
#include "ui/framework/widgets/ReturnKey.h"

class ChapterCsvData;
class Item;

// Ends every run of a dungeon and every sweep: what was won, and after a run the way on to the next
// level or back to the field. The game's clock stands still behind a run's result.
class PopupBattleResult : public BaseFrame {
    COMPONENT(PopupBattleResult, BaseFrame, textResult, textTime, textKill, textCloseInfo, confetti,
              objectDefeat, layoutRect, basicBaseItem)
    REQUIRED(textResult, textTime, textKill, textCloseInfo, confetti, objectDefeat, layoutRect,
             basicBaseItem)
    ENUM_MEMBER(CloseType, Close, NeedTicket, NeedPower, Next)

    static constexpr float defaultCloseTime = 10, defaultCloseTimeForAutoNext = 3;

    Ref<Label> textResult, textTime, textKill, textCloseInfo;
    Ref<CanvasGroup> confetti;
    Ref<SceneObject> objectDefeat;
    Ref<RectTransform> layoutRect;  // grows for many rewards; its child "Frame" is the board
    Ref<Item> basicBaseItem;        // the first slot, and the pattern of the others

    float remainCloseTime = 0;  // real seconds; 0: no countdown
    bool isSweep = false;
    CloseType closeType = CloseType::Close;

    // `kill` is the number of runs for a sweep.
    void OnBattleResult(const ChapterCsvData& chapter, const std::vector<VEKReward>& rewards,
                        int result, int time, int kill);
    void OnClickConfirm() override { SetOff(); }
    void SetOff(bool _useCloseConfirm) override;
    using BaseFrame::SetOff;

    void OnCreated() override;
    void OnFrame() override;
    void OnDisabled() override;

private:
    static CloseType ChooseCloseType();
    void ShowTexts(int result, int time, int kill);
    void ShowRewards(const std::vector<VEKReward>& rewards);
    void Celebrate(bool won);
    void RefreshCloseInfo();
    void CloseForNextOrBack();

    bool runWaits = false;  // for CloseForNextOrBack
    float baseHeight = 0;
    ReturnKey returnKey;
};
