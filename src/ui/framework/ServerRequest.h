#pragma once

#include <memory>

#include "engine/scene/Component.h"
#include "net/requests/Promise.h"

class Pledge;

// How a screen asks the server. A refusal is an answer too, so a success has handlers of its own:
// what they pay and grant can't happen after a refusal.
//
//     ServerRequest{.action = "/getGift",
//                   .body = Json::Object({{"id", id}}),
//                   .allow = [this](bool value) { SetButtonsInteractable(value); },
//                   .settle = Grant,
//                   .show = [this](const Json&) { Refresh(); }}
//         .Send(this);
struct ServerRequest {
    using OnReply = Promise::OnReply;
    using OnError = Promise::OnError;

    std::string action;
    Json body = Json::Object();
    std::shared_ptr<Pledge> pledge{};   // the price; it is free again just before the handlers
    std::function<void(bool)> allow{};  // gets false at once and true with the answer: for buttons

    // After a success, in this order.
    OnReply settle{};  // pays, grants and logs, with or without the screen
    OnReply show{};    // what the screen does

    OnReply refused = TellReason;
    OnError failed{};       // something above has thrown; without it, that is logged
    bool saveFirst = true;  // what waits to be saved goes ahead

    // `settle` apart, nothing runs when the owner is gone. Without an owner everything does.
    Promise Send(SceneItem* owner = nullptr) const;
    // Sends it when the player agrees.
    void Ask(Component* owner, const std::string& title, const std::string& question) const;

    // Handlers for `refused`.
    static void TellReason(const Json& reply);
    static void SayNothing(const Json&) {}
    // Handlers for `failed`. They take Korean texts, such as "소환 실패.", and add the error.
    static OnError Logs(const char* what);
    static OnError Tells(const char* what);
    static OnError Tells(const char* logged, const char* told);
    static std::string FailureText(std::string_view what, const std::string& error);
};
