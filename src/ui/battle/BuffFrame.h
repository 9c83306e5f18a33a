#pragma once

#include <array>

#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

class PopupBuffs;

// The four buffs on the battle screen: lit, with their time, while they run. A tap opens their
// popup, and they stay visible above its dark backdrop.
class BuffFrame : public Component {
    COMPONENT(BuffFrame, Component, textTimes, images, timeEffects, buttons, popupBuffs)
    REQUIRED(textTimes, images, timeEffects, buttons)

    // Each in the order of AdBuff::all.
    std::vector<Ref<Label>> textTimes;
    std::vector<Ref<Image>> images;
    std::vector<Ref<SceneObject>> timeEffects;
    std::vector<Ref<Button>> buttons;
    Ref<PopupBuffs> popupBuffs;

    // Also brings the heroes' stats up to date when a buff has begun or ended.
    void RefreshInfo(bool first = false);
    void OnClickButton();

    void OnCreated() override;
    void OnFrame() override;

private:
    void ShowLit(size_t index);

    std::array<bool, 4> lit{};
    float remainUpdateTime = 1;  // game time
};
