#pragma once

#include "ui/account/RemovalFrame.h"

// The removal for players under the European rules. The game ends after it.
class PopupGDPRAccountRemoval : public RemovalFrame {
    COMPONENT(PopupGDPRAccountRemoval, RemovalFrame, GDPRAccountRemovalProcessNotice)

    Ref<SceneObject> GDPRAccountRemovalProcessNotice;

    void OnClickConfirm() override;
};
