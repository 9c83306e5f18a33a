#pragma once

#include "ui/framework/BaseFrame.h"

// A popup about the player's guild. Its size follows what the player's grade allows, also while it
// is open, and it closes when the player is no longer in the guild.
class GuildPopup : public BaseFrame {
    COMPONENT(GuildPopup, BaseFrame)

    void OnCreated() override;

protected:
    virtual void OnChangeMembers() {}  // only while it is open
    void SetFrameSize(Vec2 size);

    Vec2 baseFrameRectSize;  // of the child "Frame", as the template has it

private:
    Ref<RectTransform> frameRect;
};
