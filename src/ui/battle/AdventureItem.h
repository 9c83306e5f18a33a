#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "ui/framework/widgets/NoticeChild.h"

// One team that is out on its own: who is in it and what it earns. Its red dot asks for a hero who
// has nothing to do.
class AdventureItem : public Component {
    COMPONENT(AdventureItem, Component, buttonAdventure, characterParent, textNum, textReward,
              textPower, noticeChild)
    REQUIRED(buttonAdventure, characterParent, textNum, textReward, textPower, noticeChild)

    static constexpr int needChapterNum = 20100;  // for the dot
    static constexpr double minute = 60;

    Ref<Button> buttonAdventure;
    Ref<SceneObject> characterParent;
    Ref<Label> textNum, textReward, textPower;
    Ref<NoticeChild> noticeChild;
    int num = 0;  // from 1

    void SetNum(int _num);
    void RefreshInfo();
    void RefreshNotice();

    void OnCreated() override;
    void OnEnabled() override { RefreshInfo(); }
};
