#include "ui/framework/PopupSimpleConfirm.h"

#include <utility>

#include "ui/framework/BackButtonManager.h"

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
    confirmFuncExecOnce = true;
    banCloseOnConfirm = false;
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
    confirmFunc = std::move(confirm);
    confirmFuncExecOnce = true;
    banCloseOnConfirm = false;
    if (frameRect)
        frameRect->SetSizeDelta(frameSize);
    if (frameImageRect)
        frameImageRect->SetSizeDelta(imageSize);
    SetOn(useCloseConfirm);
}

void PopupSimpleConfirm::OnClickConfirm() {
    BaseFrame::OnClickConfirm();
    Action action = confirmFuncExecOnce ? std::exchange(confirmFunc, {}) : confirmFunc;
    if (action)
        action();
    if (!banCloseOnConfirm)
        SetOff(false);
}

void PopupSimpleConfirm::SetOff(bool _useCloseConfirm) {
    BaseFrame::SetOff(_useCloseConfirm);
    confirmFunc = {};
}

void PopupSimpleConfirm::BanClose(bool _banCloseOnConfirm, bool closeOthers,
                                  bool _confirmFuncExecOnce) {
    BaseFrame::RemoveBackButtonStack();
    for (Button* button : {buttonBlank.Get(), buttonClose.Get(), buttonCancel.Get()})
        if (button)
            button->enabled = false;
    if (closeOthers && BackButtonManager::instance)
        BackButtonManager::instance->CloseAll();
    confirmFuncExecOnce = _confirmFuncExecOnce;
    banCloseOnConfirm = _banCloseOnConfirm;
}

void PopupSimpleConfirm::OnDestroyed() {
    frameRect = frameImageRect = nullptr;
    BaseFrame::OnDestroyed();
}
