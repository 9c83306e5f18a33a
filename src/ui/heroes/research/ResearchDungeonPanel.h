#pragma once

#include "ui/framework/widgets/NoticeChild.h"
#include "ui/heroes/research/ResearchDungeonItem.h"

// The researches of the dungeons, in the entries that its layout has.
class ResearchDungeonPanel : public Component {
    COMPONENT(ResearchDungeonPanel, Component, noticeChild, researchDungeonParent)
    REQUIRED(noticeChild, researchDungeonParent)

    Ref<NoticeChild> noticeChild;
    Ref<SceneObject> researchDungeonParent;
    std::vector<Ref<ResearchDungeonItem>> researchDungeonItems;

    void RefreshNotice();

    void OnCreated() override;
};
