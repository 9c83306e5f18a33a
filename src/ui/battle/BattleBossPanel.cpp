/*
 * Fills the page before a boss fight with the player's damage, rank, best reward and chapter lock,
 * and turns taps into sweeps, rankings and starts. One component serves both the world boss and
 * the guild's boss, and IsGuild() picks which user fields, ticket and server messages apply.
 * OnCreated subscribes once to the user, the stage and the sweep popup, while OnEnabled redraws
 * everything and, for the guild, joins the room's events. OnDisabled undoes the room part, so the
 * two must stay paired.
 */
#include "ui/battle/BattleBossPanel.h"

#include "battle/stage/StageSystem.h"
#include "core/present/VnWidgetExtension.h"
#include "data/GameConst.h"
#include "data/text/KoreanUtil.h"
#include "data/text/NumberHelper.h"
#include "player/User.h"
#include "ui/battle/BattleMode.h"
#include "ui/battle/PopupBattleStart.h"
#include "ui/battle/PopupBattleSweep.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/ServerRequest.h"
#include "ui/framework/StageLock.h"
#include "ui/framework/UiSound.h"
#include "ui/social/GuildBattleMemberItem.h"

REGISTER_COMPONENT(BattleBossPanel)

void BattleBossPanel::OnCreated() {
    User& user = *User::instance;
    buttonStart->eventClick.Add(this, &BattleBossPanel::OnClickStart);
    buttonRanking->eventClick.Add(this, [this] { popupRanking->SetOn(); });
    // The sweep button and its popup are not among the REQUIRED members, so both are tested before
    // use.
    if (buttonComplete)
        buttonComplete->eventClick.Add(this, &BattleBossPanel::OnClickComplete);
    if (popupBattleSweep)
        popupBattleSweep->eventComplteSweep.Add(this, &BattleBossPanel::OnCompleteSweep);
    user.eventClearedChapter.Add(this, &BattleBossPanel::SetChapterLock);
    user.EventUpdateUserInfoInt.Add(this, &BattleBossPanel::OnUpdateUserInfoInt);
    user.EventUpdateUserInfoDouble.Add(this, &BattleBossPanel::OnUpdateUserInfoDouble);
    // The boss may be beaten behind this page.
    StageSystem::instance->eventClearStage.Add(this, [this](const ChapterCsvData& chapter) {
        // A hidden page skips this, since OnEnabled redraws it when it is next shown.
        if (chapter.IsChapterWorldBoss() && IsActiveAndEnabled())
            RefreshInfo();
    });
    // The handler is called by hand so that the ticket label has a value before the first change
    // is told.
    OnUpdateUserInfoInt("guildBattleTicket", user.userInfo->guildBattleTicket);
    textMyRank->text = "-";

    if (SceneObject* close = object->Find("../ButtonClose"))
        buttonClose = close->GetComponent<Button>();
    // Only tabs that are interactable now are kept. SetButtonInteractables(true) would otherwise
    // switch on a tab that was meant to stay off.
    if (SceneObject* tabs = object->Find("../TabButtons"))
        for (const Ref<TabItem>& tab : tabs->GetComponent<TabMenu>()->tabItems)
            if (Button* button = tab->GetComponent<Button>(); button && button->interactable)
                tabButtons.emplace_back(button);
    ShowMask(false);
}

// Also serves as the full redraw when a boss record changes, so it may run several times without
// OnDisabled in between. Everything here has to bear repeating.
void BattleBossPanel::OnEnabled() {
    RefreshInfo();
    SetChapterLock();
    roomStarted = false;
    if (!IsGuild())
        return;
    ShowMask(false);
    ListenToRoom(true);
    // Called directly so that the start button is off from the moment the page opens, whether or
    // not a connection event follows. OnGuildBattleRoomInfo decides when it comes back on.
    OnConnected();
}

void BattleBossPanel::OnDisabled() {
    // The lock panel is an object of its own, reached by reference, so it is taken down here
    // explicitly.
    if (chapterLockPanel)
        chapterLockPanel->SetVisible(false, "");
    if (IsGuild())
        LeaveRoom();
}

// The guild's boss counts damage by the week, the world boss by the day. Above zero it also means
// that there is a rank to ask for.
double BattleBossPanel::PeriodDamage() const {
    const UserInfo& info = *User::instance->userInfo;
    return IsGuild() ? info.guildWeekDamage : info.bossTodayDamage;
}

void BattleBossPanel::RefreshInfo() {
    const User& user = *User::instance;
    // Without damage the server is not asked at all. With damage the old text stays until the
    // reply arrives.
    if (PeriodDamage() > 0)
        RequestRank();
    else
        textMyRank->text = LC("미등록");
    if (textCleared)
        textCleared->text = Format(LC("{0} 단계"), BattleMode::ClearedOf(BattleType::boss));
    textLimitTime->text = Format(
        LC("{0}초"), int(IsGuild() ? GameConst::BattleGuildTime : GameConst::BattleBossTime));
    textTodayDamage->text = NumberHelper::GetNumString(PeriodDamage(), 0);
    textBestDamage->text = NumberHelper::GetNumString(
        IsGuild() ? user.userInfo->guildBestDamage : user.userInfo->bossBestDamage, 0);
    textBestReward->text = std::to_string(user.GetBattleBestReward(IsGuild() ? "Guild" : "boss"));
}

void BattleBossPanel::RequestRank() {
    ServerRequest request{.action = "/bossMyRank",
                          .body = Json::Object({{"type", EnumName(type)}}),
                          .failed = ServerRequest::Tells("등수 가져오기 실패.")};
    request.show = [this](const Json& reply) {
        if (!reply.Has("myRank"))
            return;
        // The damage is read again here because it may have changed while the request was under
        // way. A rank of 3 shows as "3위", while 0 or less counts as unregistered.
        int rank = GetFieldInt(reply, "myRank");
        textMyRank->text =
            PeriodDamage() > 0 && rank > 0 ? Format(LC("{0}위"), rank) : LC("미등록");
    };
    request.Send(this);
}

void BattleBossPanel::SetChapterLock() {
    // The caption is built only when the chapter is locked; otherwise the panel is hidden with an
    // empty one.
    if (bool locked = StageLock::IsLocked(needChapterNum); chapterLockPanel)
        chapterLockPanel->SetVisible(locked, locked ? StageLock::Caption(needChapterNum) : "");
}

void BattleBossPanel::OnUpdateUserInfoInt(const std::string& key, int value) {
    // Boss records redraw the page only while it is visible. The ticket label is written even when
    // hidden, because RefreshInfo doesn't touch it and would not catch up later.
    if ((key == "bossBestReward" || key == "bossDayCount") && IsActiveAndEnabled())
        OnEnabled();
    else if (key == "guildBattleTicket" && textTicket)
        textTicket->text = Format("{0}/{1}", value, GameConst::GuildBattleMaxTicket);
}

void BattleBossPanel::OnUpdateUserInfoDouble(const std::string& key, double) {
    if ((key == "bossTodayDamage" || key == "bossBestDamage") && IsActiveAndEnabled())
        OnEnabled();
}

void BattleBossPanel::OnClickComplete() {
    if (!popupBattleSweep || !BattleEntry::CheckNoDungeonRuns())
        return;
    // A sweep repeats a victory, so there has to be one.
    if (!IsGuild() && User::instance->userInfo->bossNum < 1)
        return AlertUI::instance->ShowAlert(
            KoreanUtil::MustClearFirst(Format("{0} 1", LC("월드 보스"))));
    popupBattleSweep->SetType(GetBattlePanelType());
}

void BattleBossPanel::OnCompleteSweep(BattleType swept) {
    // The popup reports the type it swept, and a sweep of another type must not take guild tickets
    // here.
    if (swept != GetBattlePanelType())
        return;
    // The stage takes only the tickets of dungeons.
    if (IsGuild())
        User::instance->AddInt("guildBattleTicket", -popupBattleSweep->currentItem->count);
    RefreshInfo();
}

void BattleBossPanel::OnClickStart() {
    // The world boss goes straight to the start popup at the highest level won. The guild's boss
    // asks the server first whether it is open.
    if (!IsGuild())
        return popupBattleStart->SetBattleInfo(BattleType::boss, User::instance->userInfo->bossNum);
    UiSound::Play(&AudioClips::costumeSelectSound);
    ServerRequest{.action = "/checkBossTime",
                  .body = Json::Object({{"type", EnumName(type)}}),
                  .allow = [this](bool value) { SetButtonInteractables(value); },
                  .show = [this](const Json&) { CheckTicket(); },
                  .failed = ServerRequest::Logs("보스 전투 시작 실패.")}
        .Send(this);
}

bool BattleBossPanel::CheckTicket() const {
    // Membership is tested before tickets, so a player without a guild is told to join one and not
    // that tickets are short.
    if (IsGuild() && !User::instance->guildInfo) {
        AlertUI::Show("먼저 길드에 가입해야 합니다.");
        return false;
    }
    return BattleEntry::CheckTickets(BattleMode::TicketsOf(GetBattlePanelType()));
}

void BattleBossPanel::SetButtonInteractables(bool value) {
    // The close button and the tabs go along with the others, so while they are off the player
    // can't leave the page through them. Missing buttons are skipped.
    std::vector<Ref<Button>> buttons{buttonComplete, buttonStart, buttonRanking, buttonClose};
    buttons.insert(buttons.end(), tabButtons.begin(), tabButtons.end());
    for (const Ref<Button>& button : buttons)
        if (button)
            VnWidgetExtension::SetInteractableExt(button, value);
}
