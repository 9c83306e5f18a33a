#pragma once

#include "engine/scene/Component.h"
#include "net/requests/Promise.h"

// One request of a guild screen. A refusal is told in a toast; the handlers are for a success.
//
//     GuildRequest{.action = "outGuild", .body = GuildRequest::OwnGuild(), .show = ...}.Send(this);
struct GuildRequest {
    std::string action;  // without its slash
    Json body = Json::Object();
    std::function<void()> settle{};   // pays and logs, with or without the screen
    Promise::OnReply show{};          // what the screen does
    std::function<void()> refused{};  // after the toast

    Promise Send(SceneItem* owner) const;
    // Sends it when the player agrees.
    void Ask(Component* owner, const std::string& title, const std::string& question) const;

    static Json OwnGuild();  // a body that names the player's guild
    // A row of the player's log.
    static void Log(const char* type, const char* cause, const std::string& guildName,
                    const std::string& result = {});
};
