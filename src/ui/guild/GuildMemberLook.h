#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "player/GuildMemberInfo.h"

// Who a member is: name, power, grade, and when it was last seen.
class GuildMemberLook : public Component {
    COMPONENT(GuildMemberLook, Component, textUserNickName, textPower, textRank, imageRank,
              textConnect, imageConnect, spriteMaster, spriteSubMaster, spriteOnline, spriteOffline)
    REQUIRED(textUserNickName, textPower, textRank, imageRank, textConnect, imageConnect)

    Ref<Label> textUserNickName, textPower, textRank, textConnect;
    Ref<Image> imageRank, imageConnect;
    const Sprite* spriteMaster = nullptr;
    const Sprite* spriteSubMaster = nullptr;
    const Sprite* spriteOnline = nullptr;
    const Sprite* spriteOffline = nullptr;

    void Show(const GuildMemberInfo& info);
};
