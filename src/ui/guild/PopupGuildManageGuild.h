#pragma once

#include "core/io/Json.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Label.h"
#include "player/GuildInfo.h"
#include "ui/framework/RadioMenu.h"
#include "ui/guild/GuildMarkPicker.h"
#include "ui/guild/GuildPopup.h"

// Where the master changes or dissolves the guild, a vice master changes its texts and join type,
// and everybody but the master can leave it.
class PopupGuildManageGuild : public GuildPopup {
    COMPONENT(PopupGuildManageGuild, GuildPopup, inputGuildName, inputDesc, inputNotice,
              textGuildNameLength, textDescLength, textNoticeLength, joinTypeRadioMenu,
              textGuildName, textLevel, textMasterName, textHumanNum, buttonOut, buttonDestroy,
              buttonSave, markPicker)
    REQUIRED(inputGuildName, inputDesc, inputNotice, textGuildNameLength, textDescLength,
             textNoticeLength, joinTypeRadioMenu, textGuildName, textLevel, textMasterName,
             textHumanNum, buttonOut, buttonDestroy, buttonSave, markPicker)

    // The parent of each input and of the menu is its row.
    Ref<InputField> inputGuildName, inputDesc, inputNotice;
    Ref<Label> textGuildNameLength, textDescLength, textNoticeLength;
    Ref<RadioMenu> joinTypeRadioMenu;
    Ref<Label> textGuildName, textLevel, textMasterName, textHumanNum;
    Ref<Button> buttonOut, buttonDestroy, buttonSave;
    Ref<GuildMarkPicker> markPicker;
    int joinType = 0;

    static inline Ref<PopupGuildManageGuild> instance;

    void SetGuildInfo(const GuildInfo& guildInfo);  // opens it
    void OnClickSave();
    void OnClickOut();
    void OnClickDestroy();
    void OnSelectItem(int idx);

    void OnCreated() override;

private:
    void OnChangeMembers() override { OfferByRank(); }
    void OfferByRank();
    void Follow(const GuildInfo& guild);
    void ShowSummary(const GuildInfo& guild);
    void Save(const Json& changes);

    struct Inputs {
        std::optional<std::string> name, desc, notice;
        std::optional<int> joinType, mark;
    };
    Inputs InputsNow() const;
    void TakeAsUntouched(const Inputs& sent);

    void AskToLeave(const char* action, const char* logCause, const std::string& title,
                    const std::string& question, const std::string& farewell);

    Inputs untouched;       // what the guild has put into them
    bool isPaying = false;  // a new name is on its way, and is to be paid once
};
