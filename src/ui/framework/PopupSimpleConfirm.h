#pragma once

#include <string>

#include "ui/framework/ConfirmFrame.h"
#include "ui/framework/widgets/ReturnKey.h"

// Tells the player something: a title, a text, one button. For help texts its frame takes the size
// that the text needs.
class PopupSimpleConfirm : public ConfirmFrame {
    COMPONENT(PopupSimpleConfirm, ConfirmFrame)

    Ref<RectTransform> frameRect, frameImageRect;  // the child "Frame" and its child "Image"
    Vec2 baseFrameRectSize, baseImageFrameRectSize;
    static inline Ref<PopupSimpleConfirm> instance;

    void SetTitleAndDesc(const std::string& title, const std::string& desc,
                         bool useCloseConfirm = false, Action _confirmFunc = {});
    void SetTitleAndDesc(const std::string& title, const std::string& desc, bool useCloseConfirm,
                         Action _confirmFunc, Vec2 sizeDelta, TextAlign alignmentOptions);

    void OnCreated() override;
    void OnFrame() override;
    void OnDestroyed() override;

private:
    ReturnKey returnKey;
    void Tell(const std::string& title, const std::string& desc, bool useCloseConfirm,
              Action confirm, Vec2 frameSize, Vec2 imageSize, TextAlign align);
};
