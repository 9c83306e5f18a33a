#pragma once

#include "net/NetworkView.h"

class PopupConfirm;
class PopupSimpleConfirm;

// The waiting overlay, the notices that end the game and the darkness in which it is left.
class NetworkScreens : public NetworkView {
    COMPONENT(NetworkScreens, NetworkView, networkLoadingUI, textDelay, textServerUpdate,
              textSaving, textHint, textDiskFull, popupStop, popupServerInfo, darkPanelForGameClose)
    REQUIRED(networkLoadingUI, textDelay, textServerUpdate, textSaving, textHint, textDiskFull,
             popupStop, popupServerInfo, darkPanelForGameClose)

    Ref<SceneObject> networkLoadingUI, textDelay, textServerUpdate, textSaving, textHint,
        textDiskFull;
    Ref<PopupSimpleConfirm> popupStop;  // its own: it lies over the title, and nothing replaces it
    Ref<PopupConfirm> popupServerInfo;
    Ref<SceneObject> darkPanelForGameClose;

    void ShowWaiting(Waiting reason) override;
    void ShowStopNotice(const StopNotice& notice) override;
    void ShowServerInfo(const StopNotice& notice) override;
    void EndServerInfo(Action onClosed) override;
    void ShowGuildNews(const std::string& text, bool isGood) override;
    void ShowDarkPanelForGameClose() override;

    void OnFrame() override;

private:
    void OfferClosing(bool offered);

    Action onServerInfoClosed;
    bool noticeStands = false;
};
