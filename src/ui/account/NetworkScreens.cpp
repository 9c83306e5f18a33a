/*
 * Switches the waiting overlay and the notices as the network layer orders. The waiting texts are
 * all set from one reason, so a new reason replaces the old one. Both notices are locked through
 * BanClose, and the server info has a second phase in which the player may close it. OnFrame
 * watches the two popups to catch the moment they vanish, which ends the quit question and runs
 * the stored callback.
 */
#include "ui/account/NetworkScreens.h"

#include <utility>

#include "data/text/LocalizeManager.h"
#include "engine/res/DataFolder.h"
#include "engine/res/Resources.h"
#include "engine/scene/SceneObject.h"
#include "net/LocalServer.h"
#include "presentation/sound/AudioClips.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/BackButtonManager.h"
#include "ui/framework/PopupConfirm.h"
#include "ui/framework/PopupSimpleConfirm.h"
#include "ui/power/PowerSaving.h"

REGISTER_COMPONENT(NetworkScreens)

namespace {
void BanClose(ConfirmFrame& popup, const NetworkView::StopNotice& notice) {
    // Behind the dark screen nobody would see it.
    if (PowerSaving* dark = PowerSaving::Instance; dark && dark->object->ActiveSelf())
        dark->EndPowerSaving();
    popup.BanClose(notice.staysOpen, true, notice.confirmsOnce);
    popup.buttonClose->object->SetActive(false);
}
}  // namespace

void NetworkScreens::ShowWaiting(Waiting reason) {
    // The question whether to quit lies above, and has been answered.
    BackButtonManager* keys = BackButtonManager::instance;
    if (reason == Waiting::saving && keys && keys->popupTerminate)
        keys->popupTerminate->object->SetActive(false);
    // Each text compares itself with the one reason, so at most one of these three is on, and
    // Waiting::none clears them all.
    textDelay->SetActive(reason == Waiting::delay);
    textServerUpdate->SetActive(reason == Waiting::serverUpdate);
    textSaving->SetActive(reason == Waiting::saving);
    // The game's own server waits for room on this very machine.
    bool isDiskFull =
        reason == Waiting::delay && LocalServer::IsStarted() && IsDiskFull(DataFolder::Path());
    textDiskFull->SetActive(isDiskFull);
    // A delay on a full disk shows the delay and disk texts without the hint. A server update
    // keeps the hint even if the disk is full, since the disk is looked at for a delay only.
    textHint->SetActive(reason != Waiting::saving && !isDiskFull);
    networkLoadingUI->SetActive(reason != Waiting::none);
}

void NetworkScreens::ShowStopNotice(const StopNotice& notice) {
    popupStop->SetTitleAndDesc(notice.title, notice.text, false, notice.onConfirm);
    BanClose(*popupStop, notice);
}

void NetworkScreens::ShowServerInfo(const StopNotice& notice) {
    // Drops the callback of an earlier notice, which would otherwise run when this one closes.
    onServerInfoClosed = {};
    popupServerInfo->SetTitleAndDesc(notice.title, notice.text, false, notice.onConfirm);
    // Leaves only the confirm button until EndServerInfo swaps it for close and cancel.
    OfferClosing(false);
    BanClose(*popupServerInfo, notice);
}

void NetworkScreens::EndServerInfo(Action onClosed) {
    popupServerInfo->textTitle->text = LocalizeManager::GetString("알림");
    OfferClosing(true);
    popupServerInfo->EndBan();
    // Kept rather than called here: OnFrame runs it once the popup is no longer active.
    onServerInfoClosed = std::move(onClosed);
}

void NetworkScreens::OfferClosing(bool offered) {
    popupServerInfo->buttonConfirm->object->SetActive(!offered);
    for (Button* button :
         {popupServerInfo->buttonClose.Get(), popupServerInfo->buttonCancel.Get()}) {
        button->object->SetActive(offered);
        button->enabled = offered;
        button->interactable = offered;
    }
}

void NetworkScreens::OnFrame() {
    bool stands = popupStop->object->ActiveSelf() || popupServerInfo->object->ActiveSelf();
    // Over a notice the back key asks whether to quit; that question ends with it.
    BackButtonManager* keys = BackButtonManager::instance;
    // The exchange stores this frame's state and returns the last one's, so the branch is taken
    // once, when true turns to false. If one notice closes while the other is still up, nothing
    // happens yet.
    if (std::exchange(noticeStands, stands) && !stands && keys && keys->popupTerminate)
        keys->popupTerminate->SetOff(false);
    // The member is emptied before the call, so the callback runs once and may itself set a new
    // one through EndServerInfo.
    if (onServerInfoClosed && !popupServerInfo->object->ActiveSelf())
        std::exchange(onServerInfoClosed, {})();
}

void NetworkScreens::ShowGuildNews(const std::string& text, bool isGood) {
    if (isGood)
        AlertUI::instance->ShowAlert(text, 5, Color{0, 1, 0, 1},
                                     AudioClips::Instance->hotTimeBuffStartSound);
    else
        AlertUI::instance->ShowAlert(text);
}

void NetworkScreens::ShowDarkPanelForGameClose() { darkPanelForGameClose->SetActive(true); }
