#include "ui/framework/PopupSimpleConfirm.h"

#include <utility>

#include "engine/input/Input.h"
#include "engine/loop/Clock.h"
#include "engine/ui/Canvas.h"
#include "presentation/ViewSettings.h"

REGISTER_COMPONENT(PopupSimpleConfirm)

void PopupSimpleConfirm::OnCreated() {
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

// Return means the only button there is, unless it was pressed for what lay there before.
void PopupSimpleConfirm::OnFrame() {
    constexpr double glance = .3;
    SceneObject& button = *buttonConfirm->object;
    const SceneObject* seen = Canvas::Hit(button.rect->WorldBox().Center());
    if (!seen || !seen->IsChildOf(button) || Input::textActive || ViewSettings::IsPowerSaving())
        seenSince = Clock::RealTime();
    else if (Input::KeyPressed(Key::Return) && Clock::RealTime() > seenSince + glance)
        buttonConfirm->Click();
}

void PopupSimpleConfirm::SetTitleAndDesc(const std::string& title, const std::string& desc,
                                         bool useCloseConfirm, Action _confirmFunc) {
    Tell(title, desc, useCloseConfirm, std::move(_confirmFunc), baseFrameRectSize,
         baseImageFrameRectSize, TextAlign::center);
}

void PopupSimpleConfirm::SetTitleAndDesc(const std::string& title, const std::string& desc,
                                         bool useCloseConfirm, Action _confirmFunc, Vec2 sizeDelta,
                                         TextAlign alignmentOptions) {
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
    seenSince = Clock::RealTime();
    Open(useCloseConfirm, std::move(confirm));
}

void PopupSimpleConfirm::OnDestroyed() {
    frameRect = frameImageRect = nullptr;
    ConfirmFrame::OnDestroyed();
}
