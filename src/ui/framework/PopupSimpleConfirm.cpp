/*
 * Fills a popup that has a title, a text and one button, and sizes its frame before it opens. Both
 * forms of SetTitleAndDesc end in Tell: the short one goes back to the sizes and centring of the
 * scene, the long one brings its own. OnCreated must have run before either, since it records
 * those sizes.
 */
#include "ui/framework/PopupSimpleConfirm.h"

#include <utility>

REGISTER_COMPONENT(PopupSimpleConfirm)

void PopupSimpleConfirm::OnCreated() {
    // A copy that is not the singleton leaves `instance` alone, so it can't take the place of the
    // shared popup.
    if (isSingleton)
        instance = this;
    if (SceneObject* frame = object->Find("Frame")) {
        frameRect = frame->rect;
        baseFrameRectSize = frameRect->SizeDelta();
        if (SceneObject* image = frame->Find("Image")) {
            frameImageRect = image->rect;
            baseImageFrameRectSize = frameImageRect->SizeDelta();
        }
    }
    RefreshSetup();
}

void PopupSimpleConfirm::OnFrame() { returnKey.Watch(*buttonConfirm); }

void PopupSimpleConfirm::SetTitleAndDesc(const std::string& title, const std::string& desc,
                                         bool useCloseConfirm, Action _confirmFunc) {
    // Passing the recorded sizes undoes what an earlier help text has set on the same popup.
    Tell(title, desc, useCloseConfirm, std::move(_confirmFunc), baseFrameRectSize,
         baseImageFrameRectSize, TextAlign::center);
}

void PopupSimpleConfirm::SetTitleAndDesc(const std::string& title, const std::string& desc,
                                         bool useCloseConfirm, Action _confirmFunc, Vec2 sizeDelta,
                                         TextAlign alignmentOptions) {
    // Frame and image get the same size here, whatever difference the scene has between them.
    Tell(title, desc, useCloseConfirm, std::move(_confirmFunc), sizeDelta, sizeDelta,
         alignmentOptions);
}

void PopupSimpleConfirm::Tell(const std::string& title, const std::string& desc,
                              bool useCloseConfirm, Action confirm, Vec2 frameSize, Vec2 imageSize,
                              TextAlign align) {
    textTitle->text = title;
    textDesc->text = desc;
    textDesc->align = align;
    if (frameRect)
        frameRect->SetSizeDelta(frameSize);
    if (frameImageRect)
        frameImageRect->SetSizeDelta(imageSize);
    returnKey.LookAgain();
    Open(useCloseConfirm, std::move(confirm));
}

void PopupSimpleConfirm::OnDestroyed() {
    frameRect = frameImageRect = nullptr;
    ConfirmFrame::OnDestroyed();
}
