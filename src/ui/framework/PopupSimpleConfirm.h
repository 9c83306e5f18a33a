#pragma once

#include <functional>
#include <string>

#include "engine/ui/Label.h"
#include "ui/framework/BaseFrame.h"

// Tells the player something: a title, a text, one key. For help texts its frame takes the size
// that the text needs.
class PopupSimpleConfirm : public BaseFrame {
    COMPONENT(PopupSimpleConfirm, BaseFrame, textTitle, textDesc, isSingleton)
    using Action = std::function<void()>;

    Ref<Label> textTitle, textDesc;
    bool confirmFuncExecOnce = false, banCloseOnConfirm = false;
    bool isSingleton = false;
    Ref<RectTransform> frameRect, frameImageRect;  // the child "Frame" and its child "Image"
    Vec2 baseFrameRectSize, baseImageFrameRectSize;
    static inline Ref<PopupSimpleConfirm> instance;

    void SetTitleAndDesc(const std::string& title, const std::string& desc,
                         bool useCloseConfirm = false, Action _confirmFunc = {});
    void SetTitleAndDesc(const std::string& title, const std::string& desc, bool useCloseConfirm,
                         Action _confirmFunc, Vec2 sizeDelta, TextAlign alignmentOptions);

    // For messages after which the game cannot go on: only the confirm button still answers.
    void BanClose(bool _banCloseOnConfirm = false, bool closeOthers = false,
                  bool _confirmFuncExecOnce = true);

    void OnClickConfirm() override;
    void SetOff(bool _useCloseConfirm) override;
    using BaseFrame::SetOff;

    void OnCreated() override;
    void OnDestroyed() override;

private:
    void Tell(const std::string& title, const std::string& desc, bool useCloseConfirm,
              Action confirm, Vec2 frameSize, Vec2 imageSize, TextAlign align);

    Action confirmFunc;
};
