/*
 * Quits at once if no user id exists; otherwise it requests the removal, stops the game, shows the
 * notice and quits after a pause.
 */
#include "ui/account/PopupGDPRAccountRemoval.h"

#include "core/async/DelayCall.h"
#include "core/present/VnEngineUtil.h"
#include "net/FirebaseManager.h"
#include "player/User.h"
#include "ui/account/RemovalNotice.h"

REGISTER_COMPONENT(PopupGDPRAccountRemoval)

void PopupGDPRAccountRemoval::OnClickConfirm() {
    // Who disagrees before the first login has nothing on the server.
    if (!FirebaseManager::IsUserIdExist())
        return VnEngineUtil::Quit();
    AskForRemoval(false, true, [this] {
        constexpr float readingSeconds = 3;
        FirebaseManager::StopGame(false);
        ShowRemovalNotice(*GDPRAccountRemovalProcessNotice, User::instance->userInfo->userId);
        // Ignores the time scale, so the game ends after 3 real seconds even if game time stands
        // still.
        vn::delayCallIgnoreTimeScale(readingSeconds, VnEngineUtil::Quit);
    });
}
