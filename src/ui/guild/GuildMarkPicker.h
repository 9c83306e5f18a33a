#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"

// Steps through the guild marks: with two buttons, and forward by a tap on the mark itself.
class GuildMarkPicker : public Component {
    COMPONENT(GuildMarkPicker, Component, guildMarkSetupImg, buttonPrevGuildMark,
              buttonNextGuildMark)
    REQUIRED(guildMarkSetupImg, buttonPrevGuildMark, buttonNextGuildMark)

    Ref<Image> guildMarkSetupImg;  // its object has a PointerEventDetector
    Ref<Button> buttonPrevGuildMark, buttonNextGuildMark;
    int curGuildMarkIdx = 0;

    void Select(int markIdx);  // the nearest that there is
    void OnClickPrevGuildMark() { Step(-1); }
    void OnClickNextGuildMark() { Step(1); }

    void OnCreated() override;

private:
    void Step(int by);
};
