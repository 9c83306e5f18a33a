/*
 * Folds a menu out and in by scaling it along x, y or both. OnClickButton flips isOn, tells the
 * back key and starts a tween for each axis in use; when a tween ends, EndIngAndRefreshSprite sets
 * the icon, rebuilds the layout and, if folded, moves the notice to the button. SetOnImmediate
 * sets the end state without tweens. ing marks a fold in progress, and RebuildLayout does nothing
 * without it.
 */
#include "ui/navigation/BurgerButton.h"

#include "engine/loop/Tween.h"
#include "engine/ui/Layout.h"
#include "ui/framework/BackButtonManager.h"
#include "ui/framework/UiSound.h"
#include "ui/framework/widgets/PointerEventDetector.h"
#include "ui/power/PowerSaving.h"

REGISTER_COMPONENT(BurgerButton)

void BurgerButton::OnCreated() {
    // The notice's own place is recorded before it first moves to the button, so that LoadOriInfo
    // can put it back.
    if (inheritMenuNotice)
        inheritMenuNoticeInfo.SaveInfo(*inheritMenuNotice);
    button->eventClick.Add(this, &BurgerButton::OnClickButton);
    isOn = defaultIsOn;
    Vec3 scale = burgerMenu->LocalScale();
    burgerMenu->SetLocalScale({scale.x, isOn ? 1.f : 0.f, scale.z});
    // The other mouse button puts the game to rest.
    if (auto* detector = button->GetComponent<PointerEventDetector>())
        detector->onPointerClick.Add(this, [](PointerEvent& event) {
            if (event.IsSecondary() && PowerSaving::Instance)
                PowerSaving::Instance->StartPowerSaving();
        });
}

void BurgerButton::FoldAxis(int axis, float end) {
    Ref<SceneObject> menu = burgerMenu;
    auto part = [axis](Vec3& v) -> float& { return axis == 0 ? v.x : v.y; };
    Ref<BurgerButton> self = this;
    // Reads the scale afresh and changes one part of it, so the tweens for x and y can run
    // together without undoing each other.
    Tween::To(
        [menu, part] {
            Vec3 scale = menu->LocalScale();
            return part(scale);
        },
        [menu, part](float value) {
            Vec3 scale = menu->LocalScale();
            part(scale) = value;
            menu->SetLocalScale(scale);
        },
        end, .2f, ClockKind::real)
        .SetEase(Ease::InOutCubic)
        .SetTarget(menu.Get())
        .OnComplete([self] {
            if (self)
                self->EndIngAndRefreshSprite();
        });
    ing = true;
}

void BurgerButton::OnClickButton() {
    isOn = !isOn;
    // Put back at once on opening, so that it unfolds with the menu; on closing it moves only when
    // the fold has ended.
    if (isOn && inheritMenuNotice) {
        inheritMenuNoticeInfo.LoadOriInfo(*inheritMenuNotice);
        inheritMenuNotice->object->SetLocalScale({1, 1, 1});
    }
    TellBackKey();
    UiSound::Play(isOn ? &AudioClips::popupUI : &AudioClips::closeSound);
    Tweens::Kill(burgerMenu.Get());
    if (useX)
        FoldAxis(0, isOn ? 1 : 0);
    if (useY)
        FoldAxis(1, isOn ? 1 : 0);
}

// Folded in, the menu is still active.
void BurgerButton::TellBackKey() {
    // The back key runs the same click, which folds the menu and comes back here to report it
    // closed.
    if (isOn)
        BackButtonManager::PartOpened(*burgerMenu, [this] { OnClickButton(); });
    else
        BackButtonManager::PartClosed(*burgerMenu);
}

void BurgerButton::RebuildLayout() {
    if (!ing || !layoutRect)
        return;
    Layout::Rebuild(*layoutRect);
    Layout::RebuildAll();
}

void BurgerButton::PutNoticeOnButton() {
    inheritMenuNotice->object->SetParent(button->object);
    inheritMenuNotice->object->SetLocalScale({1, 1, 1});
    inheritMenuNotice->SetAnchoredPosition({0, 0});
}

void BurgerButton::EndIngAndRefreshSprite() {
    RefreshSprite();
    RebuildLayout();
    if (inheritMenuNotice && !isOn)
        PutNoticeOnButton();
    // Cleared last, because RebuildLayout needs it. With both axes in use, the second tween to end
    // finds it false and rebuilds nothing.
    ing = false;
}

void BurgerButton::RefreshSprite() {
    if (imageSprite && spriteOn && spriteOff)
        imageSprite->sprite = isOn ? spriteOn : spriteOff;
}

void BurgerButton::RefreshInheritMenuNotice() {
    if (!inheritMenuNotice)
        return;
    if (isOn) {
        inheritMenuNoticeInfo.LoadOriInfo(*inheritMenuNotice);
        inheritMenuNotice->object->SetLocalScale({1, 1, 1});
    } else {
        PutNoticeOnButton();
    }
}

void BurgerButton::SetOnImmediate(bool value) {
    Tweens::Kill(burgerMenu.Get(), true);
    isOn = value;
    TellBackKey();
    if (useX || useY)
        burgerMenu->SetLocalScale(value ? Vec3{1, 1, 1}
                                        : Vec3{useX ? 0.f : 1.f, useY ? 0.f : 1.f, 1});
    // Raised for a moment only to let RebuildLayout through.
    ing = true;
    RefreshSprite();
    RebuildLayout();
    RefreshInheritMenuNotice();
    ing = false;
}

void BurgerButton::OnDestroyed() {
    if (button)
        button->eventClick.Clear();
}
