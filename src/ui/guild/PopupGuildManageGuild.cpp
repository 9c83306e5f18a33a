/*
 * Lets a player edit, leave or dissolve the guild, with the controls that the rank permits.
 * SetGuildInfo opens the popup and fills the inputs through Follow, which notes in untouched what
 * it has put there. While the popup is open, later changes of the guild reach just those inputs
 * that still match untouched. A save sends the differing fields, and a new name first needs the
 * player's consent to its price. Leaving and dissolving share AskToLeave, which clears the
 * player's guild on success.
 */
#include "ui/guild/PopupGuildManageGuild.h"

#include "data/GameConst.h"
#include "data/rules/GuildRules.h"
#include "player/Pledge.h"
#include "player/User.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/PopupConfirm.h"
#include "ui/framework/PopupSimpleConfirm.h"
#include "ui/framework/ServerRequest.h"
#include "ui/framework/TextReward.h"
#include "ui/framework/UiSound.h"
#include "ui/guild/GuildForm.h"
#include "ui/guild/GuildWidgets.h"
#include "ui/social/SocialWidgets.h"

REGISTER_COMPONENT(PopupGuildManageGuild)

namespace {
constexpr Vec2 memberFrameSize{680, 360};
}

void PopupGuildManageGuild::OnCreated() {
    GuildPopup::OnCreated();
    instance = this;
    User::instance->eventChangeGuildInfo.Add(this, [this](GuildInfo* guild) {
        // A hidden popup needs no update, since SetGuildInfo fills it afresh when it opens.
        if (guild && !IsHidden())
            Follow(*guild);
    });
    joinTypeRadioMenu->eventSelectItem.Add(this, &PopupGuildManageGuild::OnSelectItem);
    buttonOut->eventClick.Add(this, &PopupGuildManageGuild::OnClickOut);
    buttonDestroy->eventClick.Add(this, &PopupGuildManageGuild::OnClickDestroy);
    buttonSave->eventClick.Add(this, &PopupGuildManageGuild::OnClickSave);
    GuildWidgets::WatchInput(this, *inputGuildName, *textGuildNameLength,
                             GameConst::GuildNameLength);
    GuildWidgets::WatchInput(this, *inputDesc, *textDescLength, GameConst::GuildDescLength);
    GuildWidgets::WatchInput(this, *inputNotice, *textNoticeLength, GameConst::GuildNoticeLength);
}

void PopupGuildManageGuild::OnSelectItem(int idx) {
    joinType = idx;
    UiSound::Play(&AudioClips::costumeSelectSound);
}

// Runs at opening and again whenever the members change, so a promotion or demotion while the
// popup is open changes the controls at once. Each row is switched through the parent of its
// input. Somebody who may not manage the guild gets the smaller frame, as the rows for editing are
// gone.
void PopupGuildManageGuild::OfferByRank() {
    auto rank = GuildRank(User::instance->GetMyGuildRank());
    bool isMaster = rank == GuildRank::master;
    bool isOfficer = GuildRules::MayManage(rank);

    inputGuildName->object->Parent()->SetActive(isMaster);
    for (SceneObject* field : {inputDesc->object, inputNotice->object, joinTypeRadioMenu->object})
        field->Parent()->SetActive(isOfficer);
    buttonOut->object->SetActive(!isMaster);
    buttonDestroy->object->SetActive(isMaster);
    buttonSave->object->SetActive(isOfficer);
    SetFrameSize(isOfficer ? baseFrameRectSize : memberFrameSize);
}

void PopupGuildManageGuild::SetGuildInfo(const GuildInfo& guildInfo) {
    OfferByRank();
    // Must come before Follow: empty entries make it overwrite every input, so edits left from the
    // last opening vanish.
    untouched = {};
    Follow(guildInfo);
    SetOn(false);
}

// Another officer may change the guild meanwhile. What the player has edited stays; the rest would
// undo that change with the next save.
void PopupGuildManageGuild::Follow(const GuildInfo& guild) {
    auto follow = [](InputField& input, std::optional<std::string>& filled,
                     const std::string& text) {
        // The input no longer holds what was filled in, so the player has edited it. An empty
        // entry means that nothing was filled in yet, and the text is taken.
        if (filled && input.Text() != *filled)
            return;
        input.SetText(text);
        // Read back from the input, not taken from text: the input strips emoji, and a comparison
        // with the raw text would then look like an edit.
        filled = input.Text();
    };
    follow(*inputGuildName, untouched.name, guild.guildName);
    follow(*inputDesc, untouched.desc, guild.guildDesc);
    follow(*inputNotice, untouched.notice, guild.notice);
    // With no entry the value is compared with itself and the guild's type is taken. If 0 was
    // filled in and the player has chosen 1, the two differ and the choice stays.
    if (joinType == untouched.joinType.value_or(joinType)) {
        joinType = std::clamp(guild.joinType, 0, int(GuildJoinType::closed));
        joinTypeRadioMenu->SetSelectItemByIdx(joinType);
        untouched.joinType = joinType;
    }
    if (markPicker->curGuildMarkIdx == untouched.mark.value_or(markPicker->curGuildMarkIdx)) {
        markPicker->Select(guild.guildMarkIdx.value_or(-1));
        // Noted as the picker reports it after the selection, for the same reason as with the
        // texts.
        untouched.mark = markPicker->curGuildMarkIdx;
    }
    ShowSummary(guild);
}

void PopupGuildManageGuild::ShowSummary(const GuildInfo& guild) {
    GuildWidgets::ShowSummary(guild, *textGuildName, *textLevel, *textMasterName, *textHumanNum);
}

void PopupGuildManageGuild::OnClickSave() {
    const User& user = *User::instance;
    if (!user.guildInfo || isPaying)
        return;
    // The master may have renamed the guild since a vice master opened this.
    bool mayRename = GuildRank(user.GetMyGuildRank()) == GuildRank::master;
    // The rank is read at the click, not at opening. Whoever is not master sends the guild's
    // current name instead of the text in the input.
    GuildForm form{mayRename ? inputGuildName->Text() : user.GetGuildName(), inputDesc->Text(),
                   inputNotice->Text(), markPicker->curGuildMarkIdx, joinType};
    GuildForm::Changes changes = form.ChangesOf(*user.guildInfo, Pledge::Spare("allDia"));
    if (!changes.refusal.empty())
        return AlertUI::instance->ShowAlert(changes.refusal);
    // Without a new name the save is free and needs no question.
    if (!changes.fields.Has("guildName"))
        return Save(changes.fields);
    // The changes are copied into the handler, so what gets saved is what was checked, even if an
    // input is edited afterwards.
    PopupConfirm::instance->SetTitleAndDescAndPrice(
        LC("길드 이름 변경"), LC("보석을 소모하여\n길드 이름을 변경 하시겠습니까?"),
        ToStringLC(GameConst::GuildRenamePrice, "N0"), TextReward::Icon(VEKReward::Type::dia),
        false, [this, changes] { Save(changes.fields); });
}

PopupGuildManageGuild::Inputs PopupGuildManageGuild::InputsNow() const {
    return {inputGuildName->Text(), inputDesc->Text(), inputNotice->Text(), joinType,
            markPicker->curGuildMarkIdx};
}

// Whatever differs by now has been written since, and stays.
void PopupGuildManageGuild::TakeAsUntouched(const Inputs& sent) {
    // Goes through pointers to members, so one lambda serves the texts and the numbers. If "A" was
    // sent and the input now reads "AB", the entry is left alone and Follow goes on treating the
    // input as edited.
    auto take = [&, now = InputsNow()](auto input) {
        if (now.*input == sent.*input)
            untouched.*input = sent.*input;
    };
    take(&Inputs::name);
    take(&Inputs::desc);
    take(&Inputs::notice);
    take(&Inputs::joinType);
    take(&Inputs::mark);
}

// Sends the given fields together with the guild's index. Gems are involved just when guildName is
// among them; the pledge is then for the rename price, otherwise for 0. isPaying is set first
// because it chooses that amount, and must be taken back if the pledge fails.
void PopupGuildManageGuild::Save(const Json& changes) {
    ServerRequest request{.action = "/saveGuildInfo", .body = changes};
    request.body.Set("guildIdx", User::instance->GetGuildIdx());
    isPaying = changes.Has("guildName");
    request.pledge = Pledge::Take("allDia", isPaying ? GameConst::GuildRenamePrice : 0);
    if (!request.pledge) {
        isPaying = false;
        return AlertUI::Show("보석이 부족합니다.");
    }
    // Kept apart from show and free of this, because the gems are due even if the popup is gone by
    // the time of the reply.
    if (isPaying)
        request.settle = [name = GetFieldString(changes, "guildName")](const Json&) {
            // The server drops the new name of somebody who has ceased to be master meanwhile.
            if (GuildRank(User::instance->GetMyGuildRank()) == GuildRank::master)
                User::instance->userInfo->SubtractDia(GameConst::GuildRenamePrice,
                                                      {.eventName = LC("길드"),
                                                       .type = LC("길드 정보"),
                                                       .cause = LC("길드 관리"),
                                                       .detail = LC("이름 변경"),
                                                       .result = name});
        };
    bool turnsPrivate = GetFieldInt(changes, "joinType") == int(GuildJoinType::closed);
    // The inputs are remembered as they were at sending, so that the reply can tell later edits
    // from saved ones.
    request.show = [this, turnsPrivate, sent = InputsNow()](const Json&) {
        // Has to precede Follow: the saved inputs count as untouched again and can take the
        // guild's values.
        TakeAsUntouched(sent);
        if (User::instance->guildInfo && !IsHidden())
            Follow(*User::instance->guildInfo);
        SocialWidgets::GoodNews(LC("길드 정보를 변경하였습니다."), 5);
        if (turnsPrivate)
            PopupSimpleConfirm::instance->SetTitleAndDesc(
                LC("안내"),
                LC("비공개 설정시, 다른 유저들이 가입하거나\n 가입 신청할 수 없습니다.\n단, 이미 "
                   "신청한 내역은\n승인하거나 거절할 수 있습니다."));
    };
    request.Send(this).Finally(this, [this] { isPaying = false; });
}

void PopupGuildManageGuild::OnClickOut() {
    AskToLeave("/outGuild", "탈퇴", LC("길드 탈퇴"), LC("정말로 길드에서 탈퇴하시겠습니까?"),
               LC("길드에서 탈퇴하였습니다."));
}

void PopupGuildManageGuild::OnClickDestroy() {
    // The master counts too, so a guild of 1 may be dissolved and one of 2 may not.
    if (User::instance->guildInfo && User::instance->guildInfo->humanNum > 1)
        return AlertUI::Show("먼저 자신을 제외한 모든 길드원들을 추방해야 합니다.");
    AskToLeave("/destroyGuild", "해체", LC("길드 해체"), LC("정말로 길드를 해체하시겠습니까?"),
               LC("길드를 해체하였습니다."));
}

void PopupGuildManageGuild::AskToLeave(const char* action, const char* logCause,
                                       const std::string& title, const std::string& question,
                                       const std::string& farewell) {
    ServerRequest request{.action = action, .body = GuildWidgets::OwnGuild()};
    // The guild's name is copied now, because the log row is written after SetGuildInfo(nullptr)
    // has removed the guild.
    request.settle = [logCause, farewell, name = User::instance->GetGuildName()](const Json&) {
        AlertUI::instance->ShowAlert(farewell, 5);
        User::instance->SetGuildInfo(nullptr);
        GuildWidgets::Log("길드 정보", logCause, name);
    };
    request.Ask(this, title, question);
}
