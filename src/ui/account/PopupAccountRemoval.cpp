/*
 * Shows the description that fits the account type and asks the server for the removal. Afterwards
 * a guest is forgotten on this device, while for a linked account the game only stops; both leave
 * for the title.
 */
#include "ui/account/PopupAccountRemoval.h"

#include "net/FirebaseManager.h"
#include "ui/account/AccountMessages.h"
#include "ui/account/Logout.h"
#include "ui/framework/LocalizeString.h"

REGISTER_COMPONENT(PopupAccountRemoval)

namespace {
bool IsGuest() {
    return FirebaseManager::instance->GetLoginAccountType() == LoginAccountType::GuestId;
}
}  // namespace

void PopupAccountRemoval::OnEnabled() {
    RemovalFrame::OnEnabled();
    textDescGuest->object->SetActive(IsGuest());
    textDesc->object->SetActive(!IsGuest());
}

void PopupAccountRemoval::OnClickConfirm() {
    // Kept from before the request, because forgetting the account signs out before the message is
    // chosen.
    const bool guest = IsGuest();
    AskForRemoval(guest, false, [guest] {
        if (guest)
            Logout::ForgetAccountAndStopGame();
        else
            FirebaseManager::StopGame(true);
        AccountMessages::LeaveForTitle(guest ? LC("게스트 계정 삭제 완료.")
                                             : LC("회원 탈퇴 신청 완료."));
    });
}
