#pragma once

#include "engine/ui/Label.h"
#include "player/OtherUserInfo.h"
#include "ui/battle/SkillButton.h"
#include "ui/framework/BaseFrame.h"
#include "ui/items/Item.h"

// The frame for another player's profile. The server tells neither skills nor equipment, and no
// screen of the game opens it.
class PopupOtherUserInfo : public BaseFrame {
    COMPONENT(PopupOtherUserInfo, BaseFrame, textTitle, textGuildName, textUserNickName, textPower,
              textChapter, equipedSkills, equipedItems)

    Ref<Label> textTitle, textGuildName, textUserNickName, textPower, textChapter;
    std::vector<Ref<SkillButton>> equipedSkills;
    std::vector<Ref<Item>> equipedItems;
    OtherUserInfo otherUserInfo;

    void OnConfirm() { SetOff(); }

    void OnCreated() override;
};
