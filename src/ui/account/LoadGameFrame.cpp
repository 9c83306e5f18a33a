/*
 * Sends the typed key to the server and, on its reply, puts the received account in the place of
 * the local one. The click handler only checks the input and asks; what changes the device waits
 * in the reply handler. There the old data goes first, then the new identity is stored, and last
 * the game stops and leaves for the title.
 */
#include "ui/account/LoadGameFrame.h"

#include "net/FirebaseManager.h"
#include "net/GameSaveDataManager.h"
#include "ui/account/AccountMessages.h"
#include "ui/account/LoginIdentity.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/LocalizeString.h"

REGISTER_COMPONENT(LoadGameFrame)

void LoadGameFrame::OnCreated() {
    AccountRequestFrame::OnCreated();
    buttonLoad->eventClick.Add(this, &LoadGameFrame::OnClickLoad);
}

void LoadGameFrame::OnClickLoad() {
    if (inputField->Text().empty())
        return AlertUI::Show("KEY를 정확하게 입력해주세요.");
    Ask(buttonLoad, "/loadData",
        Json::Object(
            {{"authKey", inputField->Text()}, {"language", EnumName(LocalizeManager::type)}}),
        [this](const Json& reply) { OnLoaded(reply); });
}

void LoadGameFrame::OnLoaded(const Json& reply) {
    buttonLoad->interactable = false;
    SetOff();
    // Comes before the identity is replaced below, while the stored login is still the old
    // account's.
    FirebaseManager::RemoveFCMTokenFromServer();
    GameSaveDataManager::instance->DeleteAll(true, false);
    const LoginIdentity loaded = LoginIdentity::Read(reply);
    loaded.Store();
    FirebaseManager::RestoreGlobalPrefs();
    FirebaseManager::instance->FBSignOut();
    // With an empty firebaseId the nickname is not stored and the sign-in callback does not run,
    // so the sign-out above stands.
    if (!GetFieldString(reply, "firebaseId").empty()) {
        loaded.StoreWithName();
        FirebaseManager::instance->_FBSignInCallback(
            GetFieldString(reply, "_FBUser_DisplayName"), GetFieldString(reply, "_FBUser_Email"),
            GetFieldString(reply, "_FBUser_ProviderId"), GetFieldString(reply, "_FBUser_UserId"));
    }
    FirebaseManager::StopGame(false);
    AccountMessages::LeaveForTitle(LC("불러오기에 성공했습니다."));
}
