/*
 * Holds the ways in which the account screens speak: short alerts, a popup to confirm and the
 * notice that leads to the title. One text can wait to be shown a second time.
 */
#include "ui/account/AccountMessages.h"

#include "core/log/Trace.h"
#include "core/present/VnColor.h"
#include "engine/base/ProgramLoad.h"
#include "net/NetworkView.h"
#include "player/User.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/PopupSimpleConfirm.h"

namespace {
std::string comesAlong;
const AtProgramLoad reset(100, [] { comesAlong.clear(); });
}  // namespace

void AccountMessages::GoodNewsOnLeaving(const std::string& text) {
    GoodNews(text);
    comesAlong = text;
}

void AccountMessages::TellWhatCameAlong() {
    // The text is emptied as it is handed over, so a second call says nothing.
    if (!comesAlong.empty())
        GoodNews(std::exchange(comesAlong, {}));
}

void AccountMessages::Toast(const std::string& text) { AlertUI::instance->ShowAlert(text); }

void AccountMessages::GoodNews(const std::string& text) {
    AlertUI::instance->ShowAlert(text, 3, VnColor::PastelYellowBright);
}

void AccountMessages::UnknownError(const std::string& error, bool logged) {
    const std::string text = "qd unknown error: " + error;
    Toast(text);
    // Without `logged` the player still sees the text.
    if (logged)
        vn::traceError(text);
}

void AccountMessages::Notice(const std::string& text) {
    PopupSimpleConfirm::instance->SetTitleAndDesc(LC("안내"), text);
}

// Callers pass the reason only; the line about going back to the title is added below it.
void AccountMessages::LeaveForTitle(const std::string& text) {
    NetworkView::instance->ShowStopNotice(
        {LC("알림"), text + "\n" + LC("시작 화면으로 돌아갑니다."), User::ForceGotoTitle});
}
