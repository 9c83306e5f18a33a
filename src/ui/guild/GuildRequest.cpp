/*
 * Sends a guild action to the server and sorts the reply into callbacks: settle on success, then
 * show or refused for the owner. Ask puts a confirmation before Send.
 */
#include "ui/guild/GuildRequest.h"

#include "core/log/Trace.h"
#include "net/HttpNetworkManager.h"
#include "player/User.h"
#include "ui/framework/PopupConfirm.h"
#include "ui/social/SocialWidgets.h"

Promise GuildRequest::Send(SceneItem* owner) const {
    return HttpNetworkManager::instance->ReqInfo("/" + action, body, true)
        .ThenAlways([settle = settle](const Json& reply) {
            if (settle && GetFieldBool(reply, "success"))
                settle();
        })
        .Then(owner,
              [show = show, refused = refused](const Json& reply) {
                  // A refused reply ends here even without a refused callback; show sees accepted
                  // replies only.
                  if (!SocialWidgets::Accepted(reply)) {
                      if (refused)
                          refused();
                  } else if (show) {
                      show(reply);
                  }
              })
        .CatchAlways([action = action](const std::string& error) {
            vn::traceError(action + " 실패.(연결이 원활하지 않습니다.): " + error);
        });
}

void GuildRequest::Ask(Component* owner, const std::string& title,
                       const std::string& question) const {
    PopupConfirm::instance->SetTitleAndDesc(title, question, false,
                                            [request = *this, asker = Ref<Component>(owner)] {
                                                if (asker)
                                                    request.Send(asker.Get());
                                            });
}

Json GuildRequest::OwnGuild() {
    return Json::Object({{"guildIdx", User::instance->GetGuildIdx()}});
}

void GuildRequest::Log(const char* type, const char* cause, const std::string& guildName,
                       const std::string& result) {
    HttpNetworkManager::instance->ReqInfoUserLog(
        {.eventName = "길드", .type = type, .cause = cause, .detail = guildName, .result = result});
}
