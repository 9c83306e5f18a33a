/*
 * Lets the player pick a language and changes to it only when the server has agreed. Until then
 * the choice lives in selectedType alone. On success RestartIn changes the local language, saves,
 * stops the game and returns to the title; on failure a message appears and the language stays.
 */
#include "ui/account/PopupLanguage.h"

#include "engine/res/Preferences.h"
#include "engine/ui/Label.h"
#include "net/HttpNetworkManager.h"
#include "player/User.h"
#include "ui/account/AccountMessages.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/PopupConfirm.h"
#include "ui/framework/ServerRequest.h"
#include "ui/framework/UiSound.h"

REGISTER_COMPONENT(PopupLanguage)

namespace {
void RestartIn(LocalizeManager::Type language) {
    // Both flags are set ahead of ChangeLanguage, so that they already hold while it runs.
    LocalizeManager::reloadCSV = LocalizeManager::disableChangeEvent = true;
    LocalizeManager::ChangeLanguage(language);
    Preferences::Save();
    HttpNetworkManager::instance->StopGame(true, true, false);
    User::ForceGotoTitle();
}
}  // namespace

void PopupLanguage::OnCreated() {
    for (size_t i = 0; i < buttons.size(); ++i) {
        // The position of a button is its language, so the list has to follow the order of the
        // enum.
        const auto type = LocalizeManager::Type(i);
        buttons[i]->object->GetComponentInChildren<Label>()->text =
            LocalizeManager::GetLangStr(type);
        buttons[i]->eventClick.Add(this, [this, type] {
            SetSelectedType(type);
            UiSound::Play(&AudioClips::costumeSelectSound);
        });
    }
    SetSelectedType(LocalizeManager::type);
}

void PopupLanguage::SetSelectedType(LocalizeManager::Type type) {
    // The old image goes off before the new one comes on, so picking the same language twice still
    // leaves it marked. at() throws if a language has no radio image.
    radioImages.at(size_t(selectedType))->sprite = spriteRadioOff;
    selectedType = type;
    radioImages.at(size_t(selectedType))->sprite = spriteRadioOn;
}

void PopupLanguage::OnClickConfirm() {
    BaseFrame::OnClickConfirm();
    // Compared with the language in use, so confirming an unchanged choice asks and sends nothing.
    if (selectedType != LocalizeManager::type)
        PopupConfirm::instance->SetTitleAndDesc(LC("안내"), LC("언어를 변경하시겠습니까?"), false,
                                                [this] { RequestChange(); });
}

void PopupLanguage::RequestChange() {
    Json body = Json::Object({{"language", EnumName(selectedType)}});
    // Without a stored token the body holds the language alone.
    if (Preferences::HasKey("__fcm_token__"))
        body.Set("fcm_token", Preferences::GetString("__fcm_token__"));
    // The reply handler holds its own copy of the language, so a selection made while waiting
    // cannot change which one is applied.
    ServerRequest{.action = "/changeLanguage",
                  .body = std::move(body),
                  .show = [language = selectedType](const Json&) { RestartIn(language); },
                  .failed = ServerRequest::Tells("언어 변경 실패.", "")}
        .Send(this);
}
