#pragma once

#include "engine/ui/Button.h"
#include "ui/guild/GuildMemberLook.h"

// One member in a list, or one player who asks to become one.
class GuildMemberItem : public GuildMemberLook {
    COMPONENT(GuildMemberItem, GuildMemberLook, imageMe, textPoint, textManage, buttonManage,
              buttonApproveJoin, buttonRejectJoin)
    REQUIRED(textPoint, textManage, buttonManage)

    Ref<Image> imageMe;  // marks the player's own row
    Ref<Label> textPoint, textManage;
    Ref<Button> buttonManage, buttonApproveJoin, buttonRejectJoin;
    GuildMemberInfo guildMemberInfo;

    void SetGuildMemberInfo(const GuildMemberInfo& info, bool showPoint);
    void OnClickManage();

    void OnCreated() override {
        buttonManage->eventClick.Add(this, &GuildMemberItem::OnClickManage);
    }
};
