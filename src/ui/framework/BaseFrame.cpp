/*
 * Runs the life of a frame from opening to closing, through callbacks that follow its object's
 * active state. Becoming active enters the frame on the back button stack, counts it in showCount
 * and, a frame later, lets a full screen switch the battle off; going inactive undoes this. SetOff
 * starts the "Off" animation if there is an animator, and the end of that clip calls PopupClose,
 * which does the actual hiding; without an animator the frame is hidden at once. The offing flag
 * ties the two halves together, and SetOn clears it to take back a close that is under way.
 */
#include "ui/framework/BaseFrame.h"

#include "core/async/DelayCall.h"
#include "core/objects/DeviceServices.h"
#include "core/present/VnWidgetExtension.h"
#include "engine/base/ProgramLoad.h"
#include "engine/world/Camera.h"
#include "presentation/ViewSettings.h"
#include "presentation/view/VfxUtil.h"
#include "ui/framework/BackButtonManager.h"
#include "ui/framework/UiSound.h"

REGISTER_COMPONENT(BaseFrame)

static const AtProgramLoad reset(50, [] { BaseFrame::showCount = 0; });

void BaseFrame::RefreshSetup() {
    // Each binding adds a listener, so a second pass would answer a click twice. A second call
    // does come: PopupConfirm binds when created, and OnFirstRun calls this again.
    if (_refreshBind)
        return;
    _refreshBind = true;
    canvasGroup = GetComponent<CanvasGroup>();
    popupAnimator = GetComponent<Animator>();
    buttonBlank = GetComponent<Button>();
    if (popupAnimator)
        popupAnimator->eventClipEnd.Add(this, &BaseFrame::OnClipEnd);
    if (buttonBlank)
        buttonBlank->eventClick.Add(this, [this] {
            // As long as the frame comes in, a tap beside it was meant for what lay there before.
            if (!popupAnimator || popupAnimator->NormalizedTime() >= 1)
                InvokeClose();
        });
    if (!buttonClose)
        if (SceneObject* child = object->Find("ButtonClose"))
            buttonClose = child->GetComponent<Button>();
    if (buttonClose) {
        if (Graphic* graphic = buttonClose->GetComponent<Graphic>())
            graphic->raycastTarget = true;
        buttonClose->eventClick.Add(this, &BaseFrame::OnClickClose);
    }
    if (buttonCancel)
        buttonCancel->eventClick.Add(this, &BaseFrame::OnClickClose);
    if (buttonConfirm)
        buttonConfirm->eventClick.Add(this, &BaseFrame::OnClickConfirm);
}

void BaseFrame::EnableButtons(bool value) {
    // Gives back what an earlier call silenced before anything else, so two calls with false in a
    // row still remember the right buttons. A child button that was already off is not recorded
    // and stays off when the frame opens again.
    for (const Ref<Button>& button : std::exchange(silenced, {}))
        if (button)
            button->enabled = true;
    for (Button* button :
         {buttonBlank.Get(), buttonClose.Get(), buttonCancel.Get(), buttonConfirm.Get()})
        if (button)
            button->enabled = value;
    if (value)
        return;
    for (Button* button : object->GetComponentsInChildren<Button>())
        if (button->enabled) {
            button->enabled = false;
            silenced.emplace_back(button);
        }
}

void BaseFrame::SetButtonsInteractable(bool value) {
    if (buttonBlank)
        buttonBlank->interactable = value;
    for (Button* button : {buttonConfirm.Get(), buttonCancel.Get(), buttonClose.Get()})
        if (button)
            VnWidgetExtension::SetInteractableExt(button, value);
}

bool BaseFrame::IsHidden() const {
    return canvasGroup ? !canvasGroup->blocksRaycasts : !object->ActiveSelf();
}

void BaseFrame::SetOn(bool _useCloseConfirm) {
    // Opened again while it was closing: the object is still active, so OnEnabled won't come to
    // switch the buttons on.
    if (offing) {
        offing = false;
        if (popupAnimator)
            popupAnimator->Rebind();
        EnableButtons(true);
    }
    if (canvasGroup) {
        canvasGroup->alpha = 1;
        canvasGroup->blocksRaycasts = true;
        if (popupAnimator)
            popupAnimator->Rebind();
    } else {
        object->SetActive(true);
    }
    useCloseConfirm = _useCloseConfirm;
}

void BaseFrame::SetOff(bool _useCloseConfirm) {
    // A second close during the animation stops here, so it can't confirm or sound twice.
    if (offing || IsHidden())
        return;
    _SetOff(_useCloseConfirm);
    UiSound::Play(&AudioClips::closeSound);
}

void BaseFrame::_SetOff(bool _useCloseConfirm) {
    if (popupAnimator) {
        if (object->ActiveInHierarchy()) {
            offing = true;
            popupAnimator->SetTrigger("Off");
        } else {
            object->SetActive(false);
        }
        EnableButtons(false);
    } else if (canvasGroup) {
        canvasGroup->alpha = 0;
        canvasGroup->blocksRaycasts = false;
    } else {
        object->SetActive(false);
    }
    // Both sides must agree: the opener through SetOn, and whoever closes it. ConfirmFrame passes
    // false after a confirm click, which has raised the event already.
    if (_useCloseConfirm && useCloseConfirm)
        eventOnConfirm();
    // The battle is back before the animation ends.
    if (IsFullScreen())
        RefreshInGameUIAndCamera();
}

void BaseFrame::OnClipEnd(Animator&, const std::string& state) {
    if (offing && state == "Off")
        PopupClose();
}

void BaseFrame::PopupClose() {
    offing = false;
    if (canvasGroup) {
        canvasGroup->alpha = 0;
        canvasGroup->blocksRaycasts = false;
    } else {
        object->SetActive(false);
    }
    EnableButtons(true);
}

void BaseFrame::InvokeClose() {
    for (Button* button : {buttonClose.Get(), buttonCancel.Get(), buttonConfirm.Get()})
        if (button)
            return button->Click();
}

void BaseFrame::AddBackButtonStack() {
    if (BackButtonManager::instance)
        BackButtonManager::instance->AddBackButtonStack(object, buttonClose, this);
}

void BaseFrame::RemoveBackButtonStack() {
    if (BackButtonManager::instance)
        BackButtonManager::instance->RemoveBackButtonStack(this);
}

// The backdrop of a full screen fades in over the last picture of the fight.
void BaseFrame::KeepLastPicture() {
    constexpr float longerThanFading = .2f;
    BackButtonManager* manager = BackButtonManager::instance.Get();
    Camera* battle = manager && manager->mainCameraObj
                         ? manager->mainCameraObj->GetComponent<Camera>()
                         : nullptr;
    // Only worth it while the battle camera is still on; AfterOpening may turn it off a frame
    // later.
    if (!IsFullScreen() || !battle || !battle->enabled)
        return;
    battle->KeepPicture();
    // Runs on unscaled time, so the picture goes even when the game is paused. The Ref shows
    // whether the camera was destroyed meanwhile.
    vn::delayCallIgnoreTimeScale(longerThanFading, [camera = Ref(battle)] {
        if (camera)
            camera->ForgetPicture();
    });
}

void BaseFrame::OnEnabled() {
    AddBackButtonStack();
    EnableButtons(true);
    ++showCount;
    KeepLastPicture();
    Ref<BaseFrame> self = this;
    // The frame may be closed or destroyed before this runs, hence the check.
    vn::delayCallIgnoreTimeScale(0, [self] {
        if (self && self->object->ActiveInHierarchy())
            self->AfterOpening();
    });
    UiSound::Play(&AudioClips::popupUI);
}

void BaseFrame::AfterOpening() {
    // A leader who is being steered stops.
    BackButtonManager::eventFrameOpened();
    if (showCount == 1 && IsFullScreen())
        RefreshInGameUIAndCamera();
}

void BaseFrame::OnDisabled() {
    // If the object is switched off in the middle of the animation, PopupClose won't clear this,
    // and SetOff would ignore the next close.
    offing = false;
    RemoveBackButtonStack();
    showCount = std::max(showCount - 1, 0);
    VnGlobalEvent::Trigger(0, "BaseFrameOff");
    if (IsFullScreen())
        RefreshInGameUIAndCamera();
}

void BaseFrame::OnDestroyed() {
    for (Ref<Button>* button : {&buttonBlank, &buttonClose, &buttonCancel, &buttonConfirm})
        if (*button)
            (*button)->eventClick.Clear();
    buttonBlank = nullptr;
    popupAnimator = nullptr;
}

bool BaseFrame::IsFullScreen() const {
    // Only the direct parent's name decides, so moving a frame elsewhere in the tree makes it a
    // popup.
    return object->Parent() && object->Parent()->name == "FrameGroup";
}

void BaseFrame::RefreshInGameUIAndCamera() {
    SetActiveInGameUIAndCamera(!BackButtonManager::IsBattleCovered());
}

void BaseFrame::SetActiveInGameUIAndCamera(bool value) {
    if (ViewSettings::IsPowerSaving())
        return;
    // The empty camera works opposite to the battle camera: false turns it on.
    if (VfxUtil::Instance && VfxUtil::Instance->emptyCamera)
        VfxUtil::Instance->emptyCamera->object->SetActive(!value);
    BackButtonManager* manager = BackButtonManager::instance.Get();
    if (!manager)
        return;
    // Only the camera component is switched, not its object, whereas the in-game UI goes as a
    // whole.
    if (manager->mainCameraObj)
        manager->mainCameraObj->GetComponent<Camera>()->enabled = value;
    if (manager->inGameUI)
        manager->inGameUI->SetActive(value);
}
