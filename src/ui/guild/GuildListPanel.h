/*
 * Shared base of guild lists: a derived panel fetches, hands the reply to TakeList, and overrides
 * ButtonTitle and OnAction to decide what each row's button says and does.
 */
#pragma once

#include "core/io/Json.h"
#include "ui/guild/GuildItem.h"

// A list of guilds from the server, each with one button.
class GuildListPanel : public Component {
    COMPONENT(GuildListPanel, Component, guildItemParent, objectEmpty)
    REQUIRED(guildItemParent, objectEmpty)

    Ref<SceneObject> guildItemParent, objectEmpty;
    std::vector<GuildInfo> guildInfos;

    void RefreshInfo();

    void OnCreated() override;

protected:
    virtual std::string ButtonTitle() const { return {}; }
    virtual void OnAction(GuildItem&) {}
    void TakeList(const Json& reply);
    void Remove(int guildIdx);

private:
    void Listen(GuildItem& row);
};
