#pragma once

#include <optional>

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

// One seat of the guild's battle room.
class GuildBattleMemberItem : public Component {
    COMPONENT(GuildBattleMemberItem, Component, textName, textPower, imageMe, imageSeat)

    Ref<Label> textName, textPower;
    Ref<Image> imageMe;    // marks the player's own seat
    Ref<Image> imageSeat;  // in the middle while nobody sits there, else above the name
    int userIdx = -1;

    // Without a name the seat is empty; a power of -1 is not shown.
    void SetGuildMember(const std::optional<std::string>& userNickName, int memberIdx,
                        double power);
    void OnClickRankingItem();

    void OnCreated() override;
};
