#pragma once

#include "engine/ui/Label.h"
#include "player/GuildInfo.h"
#include "ui/framework/BaseFrame.h"
#include "ui/framework/widgets/SlicedProgressBar.h"

// What everybody may know of a guild.
class PopupOtherGuildInfo : public BaseFrame {
    COMPONENT(PopupOtherGuildInfo, BaseFrame, textGuildName, textGuildDesc, textLevel, textExp,
              imageExp, textMasterName, textHumanNum, textJoinType)
    REQUIRED(textGuildName, textGuildDesc, textLevel, textExp, imageExp, textMasterName,
             textHumanNum, textJoinType)

    static inline Ref<PopupOtherGuildInfo> instance;
    Ref<Label> textGuildName, textGuildDesc, textLevel, textExp, textMasterName, textHumanNum,
        textJoinType;
    Ref<SlicedProgressBar> imageExp;

    void SetOtherGuildInfo(const GuildInfo* info);  // opens it; empty without one
    // Opens it with what the server tells, unless the asker has been closed meanwhile.
    static void Ask(Component& asker, int guildIdx);
    void OnConfirm() { SetOff(); }

    void OnCreated() override;
};
