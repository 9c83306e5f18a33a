#pragma once

#include "engine/ui/Label.h"
#include "player/OtherUserInfo.h"
#include "ui/battle/SkillButton.h"
#include "ui/framework/BaseFrame.h"
#include "ui/items/Item.h"

// Another player's profile. The server tells neither skills nor equipment, so the game's own popup
// has no places for them.
class PopupOtherUserInfo : public BaseFrame {
    COMPONENT(PopupOtherUserInfo, BaseFrame, textTitle, textGuildName, textUserNickName, textPower,
              textChapter, equipedSkills, equipedItems)

    static inline Ref<PopupOtherUserInfo> instance;
    Ref<Label> textTitle, textGuildName, textUserNickName, textPower, textChapter;
    std::vector<Ref<SkillButton>> equipedSkills;
    std::vector<Ref<Item>> equipedItems;
    OtherUserInfo otherUserInfo;

    void SetOtherUserInfo(const OtherUserInfo& info);  // opens it
    // Asks the server for a player, and shows what it answers if `asker` is still to be seen.
    static void Ask(Component& asker, int userIdx);
    void OnConfirm() { SetOff(); }

    void OnCreated() override;
};
