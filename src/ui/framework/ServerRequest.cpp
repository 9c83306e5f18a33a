/*
 * Sends one request and spreads its answer over the handlers. Send blocks the buttons, hands the
 * request to the network and hangs the handlers on the promise: first the part that runs without
 * regard to the owner, then the parts tied to it. Ask puts a question before Send. The remaining
 * functions build texts and handlers for refusals and errors.
 */
#include "ui/framework/ServerRequest.h"

#include "core/log/Trace.h"
#include "engine/ui/EventSystem.h"
#include "net/HttpNetworkManager.h"
#include "player/Pledge.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/PopupConfirm.h"

// Whoever reads the log finds the same words in it, whatever the player speaks.
static void LogUntranslated(const std::string& what, const std::string& error) {
    vn::traceError(what + "(연결이 원활하지 않습니다.): " + error);
}

Promise ServerRequest::Send(SceneItem* owner) const {
    HttpNetworkManager* network = HttpNetworkManager::instance.Get();
    if (!owner)
        owner = network;  // no answer outlives it
    if (allow)
        allow(false);
    Promise promise = network->ReqInfo(action, body, saveFirst);
    // The handlers hold copies of the fields, because a ServerRequest is often a temporary that is
    // gone before the answer comes.
    promise.ThenAlways([pledge = pledge, settle = settle,
                        answered = EventSystem::AwaitAnswer()](const Json& reply) {
        answered();
        if (pledge)
            pledge->Release();
        if (settle && GetFieldBool(reply, "success"))
            settle(reply);
    });
    // Bound to the owner, since `allow` usually captures the screen and must not run after it.
    if (allow)
        promise.Finally(owner, [allow = allow] { allow(true); });
    promise.Then(owner, [show = show, refused = refused](const Json& reply) {
        // An empty handler is skipped, so a request may leave out `show` or clear `refused`.
        if (const OnReply& handler = GetFieldBool(reply, "success") ? show : refused)
            handler(reply);
    });
    if (failed)
        promise.Catch(owner, failed);
    return promise.CatchAlways([action = action](const std::string& error) {
        // The comparison counts as 1 or 0, so one leading slash is cut off: "/getGift" is logged
        // as "getGift 실패.".
        LogUntranslated(action.substr(action.starts_with('/')) + " 실패.", error);
    });
}

void ServerRequest::Ask(Component* owner, const std::string& title,
                        const std::string& question) const {
    // The dialog keeps a copy of the request until the player answers. If the asker is gone by
    // then, nothing is sent; passing null on to Send would instead make the network the owner.
    PopupConfirm::instance->SetTitleAndDesc(title, question, false,
                                            [request = *this, asker = Ref<Component>(owner)] {
                                                if (asker)
                                                    request.Send(asker.Get());
                                            });
}

void ServerRequest::TellReason(const Json& reply) {
    // What has stopped the game is told by a notice of its own.
    if (AlertUI::instance && !HttpNetworkManager::instance->isFinishedNetwork)
        AlertUI::instance->ShowAlert(GetFieldString(reply, "failReason"));
}

std::string ServerRequest::FailureText(std::string_view what, const std::string& error) {
    // An empty `what` leaves just the connection text and the error.
    return (what.empty() ? "" : LC(what)) + LC("(연결이 원활하지 않습니다.)") + ": " + error;
}

ServerRequest::OnError ServerRequest::Logs(const char* what) {
    // Only the pointer is captured, so the text must outlive the handler, as a literal does. The
    // same holds for both texts of Tells.
    return [what](const std::string& error) { vn::traceError(FailureText(what, error)); };
}

ServerRequest::OnError ServerRequest::Tells(const char* what) { return Tells(what, what); }

ServerRequest::OnError ServerRequest::Tells(const char* logged, const char* told) {
    return [=](const std::string& error) {
        LogUntranslated(logged, error);
        if (AlertUI::instance)
            AlertUI::instance->ShowAlert(FailureText(told, error));
    };
}
