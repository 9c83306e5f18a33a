#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "player/GuildInfo.h"

// One guild in a list, with the button that joins it, asks it or takes the request back.
class GuildItem : public Component {
    COMPONENT(GuildItem, Component, textGuildName, textGuildDesc, textLevel, textMasterName,
              textHumanNum, buttonAction, textButtonTitle)
    REQUIRED(textGuildName, textGuildDesc, textLevel, textMasterName, textHumanNum, buttonAction,
             textButtonTitle)

    Ref<Label> textGuildName, textGuildDesc, textLevel, textMasterName, textHumanNum;
    Ref<Button> buttonAction;
    Ref<Label> textButtonTitle;
    Event<GuildItem&> eventAction;
    GuildInfo guildInfo;

    void SetGuildInfo(const GuildInfo& info);
    void OnClickButton() { eventAction(*this); }

    void OnCreated() override { buttonAction->eventClick.Add(this, &GuildItem::OnClickButton); }
};
