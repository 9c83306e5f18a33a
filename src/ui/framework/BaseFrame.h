#pragma once

#include "engine/anim/Animator.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"

// Every full screen and every popup: how it opens, closes, is confirmed, and answers the back key
// and a tap on what lies around it. A full screen (a child of "FrameGroup") hides the battle
// behind it.
class BaseFrame : public Component {
    COMPONENT(BaseFrame, Component, buttonClose, buttonCancel, buttonConfirm)

    Ref<Button> buttonClose;  // none: the child "ButtonClose"
    Ref<Button> buttonCancel, buttonConfirm;
    Event<> eventOnConfirm;
    // Components of its own object, each of which may be missing: the backdrop, the animator that
    // closes the frame with "Off", and the group that hides it while its object stays active.
    Ref<Button> buttonBlank;
    Ref<Animator> popupAnimator;
    Ref<CanvasGroup> canvasGroup;
    bool useCloseConfirm = false;  // closing it counts as confirming
    bool offing = false;           // the closing animation runs
    static inline int showCount = 0;

    // Binds the buttons, once. A frame that can be shown before its first run does it when created.
    virtual void RefreshSetup();
    virtual void OnClickConfirm() { eventOnConfirm(); }
    virtual void OnClickClose() { SetOff(); }
    virtual void SetButtonsInteractable(bool value);

    virtual void SetOn(bool _useCloseConfirm = false);
    virtual void SetOff(bool _useCloseConfirm);
    virtual void SetOff() { SetOff(true); }
    bool IsHidden() const;
    bool IsFullScreen() const;

    // What the back key and the backdrop do: as if the close, cancel or confirm button was clicked,
    // the first that there is.
    void InvokeClose();
    void PopupClose();  // the closing animation has ended

    // Shows or hides the battle as the open screens ask; power saving has left it alone meanwhile.
    static void RefreshInGameUIAndCamera();

    virtual void AddBackButtonStack();
    virtual void RemoveBackButtonStack();

    void OnFirstRun() override { RefreshSetup(); }
    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override;

protected:
    // A window that closes, or is about to, answers no more taps, but looks as ever.
    void EnableButtons(bool value);

private:
    void _SetOff(bool _useCloseConfirm);
    void OnClipEnd(Animator& animator, const std::string& state);
    void AfterOpening();
    void KeepLastPicture();
    static void SetActiveInGameUIAndCamera(bool value);

    bool _refreshBind = false;
    std::vector<Ref<Button>> silenced;
};
