#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "player/GuildMemberInfo.h"

// Who a member is: picture, name, power, grade, and when it was last seen.
class GuildMemberLook : public Component {
    COMPONENT(GuildMemberLook, Component, textUserNickName, textPower, textRank, imageRank,
              textConnect, imageConnect, spriteMaster, spriteSubMaster, spriteOnline, spriteOffline,
              imagePortrait)
    REQUIRED(textUserNickName, textPower, textRank, imageRank, textConnect, imageConnect,
             imagePortrait)

    Ref<Label> textUserNickName, textPower, textRank, textConnect;
    Ref<Image> imageRank, imageConnect;
    Ref<Image> imagePortrait;  // its parent covers a plain figure, and is hidden without a picture
    const Sprite* spriteMaster = nullptr;
    const Sprite* spriteSubMaster = nullptr;
    const Sprite* spriteOnline = nullptr;
    const Sprite* spriteOffline = nullptr;

    void Show(const GuildMemberInfo& info);
};
