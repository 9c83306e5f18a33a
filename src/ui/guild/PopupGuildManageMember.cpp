/*
 * Shows one guild member and, depending on the player's rank, offers to change the grade or to
 * expel. SetGuildMemberInfo is the single way in: it stores a copy of the member, fills the texts,
 * lays out the frame and, on opening, asks the server for the profile. Replies may arrive when the
 * popup shows another member, so their show handlers compare the userIdx first. When the member
 * list changes, OnChangeMembers refreshes the popup or closes it.
 */
#include "ui/guild/PopupGuildManageMember.h"

#include "core/io/FJson.h"
#include "core/text/StringUtil.h"
#include "data/rules/GuildRules.h"
#include "data/tables/ChapterCsvData.h"
#include "data/tables/SkillCsvData.h"
#include "engine/ui/RectTransform.h"
#include "player/User.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/ServerRequest.h"
#include "ui/framework/SpeechBubbleUI.h"
#include "ui/framework/Tooltips.h"
#include "ui/framework/UiSound.h"
#include "ui/guild/GuildWidgets.h"
#include "ui/social/SocialWidgets.h"

REGISTER_COMPONENT(PopupGuildManageMember)

namespace {
// Height given back to the frame when the expel button is shown without the controls for the
// grade.
constexpr float expelButtonRoom = 45;

void ExplainSkill(const SkillButton& slot) {
    if (!slot.csvData || slot.csvData->GetTooltipString(1).empty())
        return;
    if (SpeechBubbleUI* bubble = Tooltips::ShowFor(*slot.object, slot.csvData->GetTooltipString(1)))
        bubble->SetSyncPosUITarget(slot.object, {});
}

// Moves the rect vertically and keeps its x; its size does not change.
void SetHeight(RectTransform& rect, float y) {
    rect.SetAnchoredPosition({rect.AnchoredPosition().x, y});
}
}  // namespace

void PopupGuildManageMember::OnCreated() {
    GuildPopup::OnCreated();
    instance = this;
    // The designed positions are kept before LayOut first moves anything, as it computes each
    // position from them.
    oriSkillGroupY = skillGroup->AnchoredPosition().y;
    oriCharacterY = CharacterRect().AnchoredPosition().y;
    buttonOut->eventClick.Add(this, &PopupGuildManageMember::OnClickOut);
    buttonSave->eventClick.Add(this, &PopupGuildManageMember::OnClickSave);
    modifyRankRadioMenu->eventSelectItem.Add(
        this, [](int) { UiSound::Play(&AudioClips::costumeSelectSound); });
    for (const Ref<SkillButton>& slot : equipedSkills)
        slot->button->eventClick.Add(this, [slot] { ExplainSkill(*slot); });
}

RectTransform& PopupGuildManageMember::CharacterRect() const {
    return *skeletonGraphic->object->Parent()->rect;
}

// With refreshCostume the popup opens and the profile is requested. Without it the member is
// updated in place, which OnChangeMembers and a finished save rely on. Either way the menu is set
// back to the member's stored grade.
void PopupGuildManageMember::SetGuildMemberInfo(const GuildMemberInfo& info, bool refreshCostume) {
    guildMemberInfo = info;
    look->Show(info);
    textPoint->text =
        Format(LC("<color=#3fc6f7>길드 점수 : </color>{0}"), ToStringLC(info.point, "N0"));

    auto myRank = GuildRank(User::instance->GetMyGuildRank());
    bool isMe = info.userIdx == User::instance->userInfo->userIdx;
    // Nobody changes their own grade or expels themselves here, whatever their rank.
    bool canChangeRank = !isMe && GuildRules::MayAppoint(myRank);
    textTitle->text = canChangeRank ? LC("길드원 관리") : LC("길드원 보기");
    modifyRankRadioMenu->SetSelectItemByIdx(
        std::clamp(info.rank, int(GuildRank::master), int(GuildRank::member)));
    LayOut(canChangeRank, !isMe && GuildRules::MayExpel(myRank, GuildRank(info.rank)));
    if (!refreshCostume)
        return;
    skeletonGraphic->object->SetActive(false);
    SetOn(false);
    ReqProfile();
}

void PopupGuildManageMember::OnChangeMembers() {
    const std::vector<GuildMemberInfo>& members = User::instance->guildMemberInfos;
    auto member = std::ranges::find(members, guildMemberInfo.userIdx, &GuildMemberInfo::userIdx);
    // The member has left or was expelled, so there is nobody to show.
    if (member == members.end())
        return SetOff();
    // A grade that is chosen and not yet saved stays.
    int chosen = modifyRankRadioMenu->GetCurrentIdx();
    // Both this and the chosen grade must be read before SetGuildMemberInfo, which overwrites the
    // stored member and the menu. If the player has picked vice master for a plain member and the
    // refresh still says member, the pick returns; if the grade itself has changed, the new one is
    // shown.
    bool isSameGrade = member->rank == guildMemberInfo.rank;
    SetGuildMemberInfo(*member, false);
    if (isSameGrade)
        modifyRankRadioMenu->SetSelectItemByIdx(chosen);
}

void PopupGuildManageMember::LayOut(bool canChangeRank, bool canExpel) {
    buttonOut->object->SetActive(canExpel);
    buttonSave->object->SetActive(canChangeRank);
    modifyRankRadioMenu->object->Parent()->SetActive(canChangeRank);

    // No shift for somebody who can change grades, as the full layout fits. Otherwise the delta
    // applies, less the room of the expel button: a delta of -100 becomes -55 with the button.
    // Starting from the original values each time keeps repeated calls from adding up.
    auto shift = [&](float delta) {
        return canChangeRank ? 0 : delta + (canExpel ? expelButtonRoom : 0);
    };
    SetFrameSize(baseFrameRectSize + Vec2{0, shift(nonManagerPanelDeltaHeight)});
    SetHeight(*skillGroup, oriSkillGroupY + shift(nonManagerSkillDeltaY));
    SetHeight(CharacterRect(), oriCharacterY + shift(nonManagerCharacterDeltaY));
}

void PopupGuildManageMember::ReqProfile() {
    // Clears the chapter of the member shown before, which would otherwise stand there until the
    // reply, or for good if the request fails.
    textChapter->text = "-";
    ServerRequest request{.action = "/getOtherUserInfo",
                          .body = Json::Object({{"otherUserIdx", guildMemberInfo.userIdx}})};
    request.show = [this, asked = guildMemberInfo.userIdx](const Json& reply) {
        if (guildMemberInfo.userIdx != asked)  // it may show somebody else by now
            return;
        // Emptied first, so that a field absent from the reply does not keep the value of the
        // previous member.
        otherUserInfo = {};
        FJson::Read(reply["otherUserInfo"], otherUserInfo);
        auto chapter = ChapterCsvData::chapterNumDict.Find(otherUserInfo.clearedChapterNum);
        textChapter->text = chapter ? (*chapter)->name : "-";
    };
    request.Send(this);
}

// Built at the click, so the request keeps its target even if the popup moves on to another member
// while the question is open.
Json PopupGuildManageMember::AboutMember() const {
    Json body = GuildWidgets::OwnGuild();
    body.Set("otherUserIdx", guildMemberInfo.userIdx);
    return body;
}

void PopupGuildManageMember::OnClickSave() {
    // A copy with the new grade; the stored member stays as it is until the server has agreed.
    GuildMemberInfo changed = guildMemberInfo;
    changed.rank = modifyRankRadioMenu->GetCurrentIdx();
    if (changed.rank == guildMemberInfo.rank)
        return AlertUI::Show("변경할 정보가 없습니다.");

    // Choosing master for another member makes the player vice master, hence the two names in the
    // log row, the longer message and the question before sending.
    bool handsOver = GuildRank(changed.rank) == GuildRank::master;
    std::string name = StringUtil::StripTags(changed.userNickName);
    std::string result = handsOver ? Format("길드 마스터: {0}, 부길드 마스터 : {1}", name,
                                            User::instance->userInfo->userNickName)
                                   : Format("{0}: {1}", GuildWidgets::RankName(changed.rank), name);
    ServerRequest request{.action = "/saveGuildMember", .body = AboutMember()};
    request.body.Set("rank", changed.rank);
    // Works on copied values without touching the popup, so the message and the log row do not
    // need it to be open.
    request.settle = [handsOver, result](const Json&) {
        SocialWidgets::GoodNews(
            handsOver ? LC("길드 마스터를 변경하였습니다.") : LC("길드원 등급을 변경하였습니다."),
            handsOver ? 5 : 3);
        GuildWidgets::Log("길드 정보", "등급 조정", User::instance->GetGuildName(), result);
    };
    request.show = [this, changed](const Json&) {
        // Stores the new grade, so a second click on save finds nothing to change. The false
        // avoids opening the popup again and a second profile request.
        if (guildMemberInfo.userIdx == changed.userIdx)
            SetGuildMemberInfo(changed, false);
    };
    if (handsOver)
        request.Ask(this, LC("길드 마스터 변경"),
                    Format(LC("정말로 길드 마스터를\n[{0}]님으로 변경 하시겠습니까?\n자신은 부길드 "
                              "마스터가 됩니다."),
                           name));
    else
        request.Send(this);
}

void PopupGuildManageMember::OnClickOut() {
    std::string name = StringUtil::StripTags(guildMemberInfo.userNickName);
    ServerRequest request{.action = "/kickOutGuildMember", .body = AboutMember()};
    // The name is copied without its tags, since the popup may hold another member when the reply
    // comes.
    request.settle = [name](const Json&) {
        AlertUI::instance->ShowAlert(Format(LC("[{0}]님을 길드에서 추방하였습니다."), name));
        GuildWidgets::Log("길드 정보", "추방", User::instance->GetGuildName());
    };
    request.show = [this, expelled = guildMemberInfo.userIdx](const Json&) {
        if (guildMemberInfo.userIdx == expelled)  // it may show somebody else by now
            SetOff();
    };
    request.Ask(this, LC("길드원 추방"),
                Format(LC("정말로 [{0}]님을 길드에서 추방하시겠습니까?"), name));
}
