#pragma once

#include "data/tables/CharacterUpgradeCsvData.h"
#include "ui/framework/widgets/NoticeChild.h"
#include "ui/heroes/research/ResearchHunterItem.h"

// The researches by the levels of heroes, or those by their stars.
class ResearchHunterPanel : public Component {
    COMPONENT(ResearchHunterPanel, Component, type, noticeChild, researchDungeonParent)
    REQUIRED(noticeChild, researchDungeonParent)

    CharacterUpgradeCsvData::Type type = CharacterUpgradeCsvData::Type::hunter_level;
    Ref<NoticeChild> noticeChild;
    Ref<SceneObject> researchDungeonParent;  // its first child is the pattern of the entries
    std::vector<Ref<ResearchHunterItem>> researchHunterItems;

    void _RefreshNotice();

    void OnCreated() override;
    void OnEnabled() override;

private:
    void OnChangeHeroes();
};
