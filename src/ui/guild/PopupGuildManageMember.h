#pragma once

#include "core/io/Json.h"
#include "player/OtherUserInfo.h"
#include "ui/battle/SkillButton.h"
#include "ui/framework/RadioMenu.h"
#include "ui/guild/GuildMemberLook.h"
#include "ui/guild/GuildPopup.h"

// One member of the guild. The master can change its grade, and those above it can expel it.
class PopupGuildManageMember : public GuildPopup {
    COMPONENT(PopupGuildManageMember, GuildPopup, textTitle, look, textPoint, textChapter,
              buttonOut, buttonSave, modifyRankRadioMenu, skeletonGraphic, equipedSkills,
              skillGroup, nonManagerPanelDeltaHeight, nonManagerSkillDeltaY,
              nonManagerCharacterDeltaY)
    REQUIRED(textTitle, look, textPoint, textChapter, buttonOut, buttonSave, modifyRankRadioMenu,
             skeletonGraphic, skillGroup)

    Ref<Label> textTitle;
    Ref<GuildMemberLook> look;
    Ref<Label> textPoint, textChapter;
    Ref<Button> buttonOut, buttonSave;
    Ref<RadioMenu> modifyRankRadioMenu;  // by grade; its parent is its row
    Ref<Graphic> skeletonGraphic;        // the member's hero; its parent is moved
    std::vector<Ref<SkillButton>> equipedSkills;
    Ref<RectTransform> skillGroup;
    // Without the master's controls the frame is lower, and what is on it moves.
    float nonManagerPanelDeltaHeight = -110;
    float nonManagerSkillDeltaY = -100, nonManagerCharacterDeltaY = -20;

    GuildMemberInfo guildMemberInfo;
    OtherUserInfo otherUserInfo;

    static inline Ref<PopupGuildManageMember> instance;

    // With `refreshCostume` it opens and fetches the member's profile.
    void SetGuildMemberInfo(const GuildMemberInfo& info, bool refreshCostume);
    void OnClickSave();
    void OnClickOut();

    void OnCreated() override;

private:
    void OnChangeMembers() override;
    void LayOut(bool canChangeRank, bool canExpel);
    void ReqProfile();
    Json AboutMember() const;
    RectTransform& CharacterRect() const;

    float oriSkillGroupY = 0, oriCharacterY = 0;
};
