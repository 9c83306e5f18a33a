/*
 * Closes an open popup when the guild becomes null, and passes member changes on to the derived
 * popup.
 */
#include "ui/guild/GuildPopup.h"

#include "engine/ui/RectTransform.h"
#include "player/User.h"

REGISTER_COMPONENT(GuildPopup)

void GuildPopup::OnCreated() {
    frameRect = object->Find("Frame")->rect;
    // Taken before any SetFrameSize, so derived popups can work out sizes from the template's own.
    baseFrameRectSize = frameRect->SizeDelta();
    User::instance->eventChangeGuildInfo.Add(this, [this](GuildInfo* guild) {
        if (!guild && !IsHidden())
            SetOff();
    });
    User::instance->eventChangeGuildMemberInfos.Add(
        this, [this](const std::vector<GuildMemberInfo>& members) {
            // An empty list, a hidden popup or one that is closing gets no call.
            if (!members.empty() && !IsHidden() && !offing)
                OnChangeMembers();
        });
}

void GuildPopup::SetFrameSize(Vec2 size) { frameRect->SetSizeDelta(size); }
