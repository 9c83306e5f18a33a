#pragma once

#include "engine/ui/InputField.h"
#include "engine/ui/Label.h"
#include "ui/framework/RadioMenu.h"
#include "ui/guild/GuildForm.h"
#include "ui/guild/GuildMarkPicker.h"

// The form with which a player founds a guild, for gems.
class GuildSetUpPanel : public Component {
    COMPONENT(GuildSetUpPanel, Component, inputGuildName, inputDesc, textPrice, textGuildNameLength,
              textDescLength, buttonSetUp, joinTypeRadioMenu, markPicker)
    REQUIRED(inputGuildName, inputDesc, textPrice, textGuildNameLength, textDescLength, buttonSetUp,
             joinTypeRadioMenu, markPicker)
    ENUM_MEMBER(JoinType, JoinNow, JoinApprove, JoinHidden)

    Ref<InputField> inputGuildName, inputDesc;
    Ref<Label> textPrice, textGuildNameLength, textDescLength;
    Ref<Button> buttonSetUp;
    Ref<RadioMenu> joinTypeRadioMenu;
    Ref<GuildMarkPicker> markPicker;
    int joinType = int(JoinType::JoinNow);

    void OnClickSetUp();
    void OnSelectItem(int idx);

    void OnCreated() override;

private:
    void SetUp(const GuildForm& form);

    bool isPaying = false;  // the server would agree twice, and the player pay twice
};
