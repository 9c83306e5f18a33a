#pragma once

#include "engine/ui/Button.h"

// Makes its object's button lead to the village once a stage is cleared.
class ButtonVillage : public Component {
    COMPONENT(ButtonVillage, Component, needChapterNum)

    int needChapterNum = 0;

    void OnClickTown();

    void OnCreated() override;
};
