/*
 * Draws one bonus row and lets the player buy votes for it with guild coins. SetCsvData binds the
 * row; after that the events of User redraw the labels, and OnFrame does so for the remaining
 * time. A click runs through the checks of OnClickVote, the popup and Vote, which sends the
 * request, and PayVotes takes the coins in its settle step. Nothing here raises the vote count:
 * Votes reads it again from the guild's buffs at each redraw.
 */
#include "ui/guild/GuildBonusItem.h"

#include "core/present/VnWidgetExtension.h"
#include "net/HttpNetworkManager.h"
#include "player/Pledge.h"
#include "player/User.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/ServerRequest.h"
#include "ui/framework/TextReward.h"
#include "ui/shop/PopupShopConfirm.h"
#include "ui/social/SocialWidgets.h"

REGISTER_COMPONENT(GuildBonusItem)

namespace {
std::string Greyed(const std::string& line) { return Format("<color=#555555>{0}</color>", line); }

// One vote costs one coin, so count serves as both. With 10 coins and 3 votes the balance becomes
// 7, and the log gets 7 as resource and -3 as delta.
void PayVotes(int count, int bonusLevel) {
    User& user = *User::instance;
    int coins = user.userInfo->guildCoin -= count;
    user.InvokeEventUpdateUserInfoInt("guildCoin", coins, true);
    HttpNetworkManager::instance->ReqInfoUserLog({.eventName = "길드",
                                                  .type = "길드 정보",
                                                  .cause = "길드 혜택2",
                                                  .detail = std::to_string(bonusLevel),
                                                  .resourceType = "길드 코인",
                                                  .resource = double(coins),
                                                  .resourceDelta = -double(count),
                                                  .count = count});
}
}  // namespace

void GuildBonusItem::OnCreated() {
    // The vote widgets are not among the required ones. Without the button no listener is added,
    // so Refresh is never reached from an event and leaves them alone.
    if (!buttonVote)
        return;
    buttonVote->eventClick.Add(this, &GuildBonusItem::OnClickVote);
    User& user = *User::instance;
    user.eventChangeGuildInfo.Add(this, [this](GuildInfo*) { Refresh(); });
    user.eventChangeGuildBuff.Add(this, [this](int idx, int) {
        if (csvData && idx == csvData->idx)
            Refresh();
    });
    user.eventChangeMyDateTimes.Add(this, [this](const std::string& key) {
        if (key == dateKey)
            Refresh();
    });
}

void GuildBonusItem::OnFrame() {
    // The text changes by itself only while a date of the player's own runs; otherwise the events
    // are enough.
    if (csvData && buttonVote && User::instance->userInfo->myDateTimes.Find(dateKey))
        RefreshBuffTime();
}

void GuildBonusItem::SetCsvData(const GuildBonusCsvData& row) {
    csvData = &row;
    textLevel->text = ToStringLC(row.level, "N0");
    if (!buttonVote) {
        textBonus->text = Effect();
        return;
    }
    // Has to be set before Refresh, which looks the end of the votes up under it. Row 4 gives
    // "gbuff_4".
    dateKey = Format("gbuff_{0}", row.idx);
    Refresh();
}

void GuildBonusItem::Refresh() {
    if (!csvData)
        return;
    // This goes first because it switches textVoteBonus on or off, and RefreshBuffTime returns
    // early when that label is off.
    RefreshVoteBonus();
    RefreshBuffTime();
}

int GuildBonusItem::Votes() const {
    const GuildInfo* guild = User::instance->guildInfo.get();
    // A negative index turns into a huge one here and fails the range check below, so it counts as
    // 0 votes, as does having no guild.
    size_t idx = size_t(csvData->idx);
    return guild && idx < guild->buffs.size() ? guild->buffs[idx] : 0;
}

std::string GuildBonusItem::Effect() const { return Format(csvData->desc, csvData->stat1Value); }

void GuildBonusItem::RefreshVoteBonus() {
    int votes = Votes(), needed = User::GetGuildBuffMaxCount(csvData->idx);
    std::string line = Format(LC("활성화 효과 : {0}"), Effect());
    // With 3 of 10 votes the effect is grey, the gauge stands at 0.3 and the lines about the
    // player's own votes show. At 10 of 10 the effect gets its normal colour and those lines go.
    textBonus->text = votes < needed ? Greyed(line) : line;
    textVoteBonus->object->SetActive(votes < needed);
    textVoteBonusTime->object->SetActive(votes < needed);
    textVoteCount->text = Format("{0}/{1}", votes, needed);
    imageVoteGauge->fillAmount = float(votes) / float(needed);
}

void GuildBonusItem::RefreshBuffTime() {
    if (!textVoteBonus->object->ActiveSelf())
        return;
    const User& user = *User::instance;
    auto ownEnd = user.userInfo->myDateTimes.Find(dateKey);
    // Without an entry of the player's own the last attendance date stands in as the end. An end
    // that is not after the server time greys the line and hides the remaining time.
    DateTimeOffset end = ownEnd ? *ownEnd : user.userInfo->lastAttendanceDate;
    double minutes = (end - user.modServerTime).TotalSeconds() / 60;

    std::string line = Format(LC("투표 효과(개당 1분) : {0}"), Effect());
    textVoteBonus->text = minutes > 0 ? line : Greyed(line);
    textVoteBonusTime->object->SetActive(minutes > 0);
    if (minutes > 0)
        textVoteBonusTime->text =
            Format(LC("(남은 시간 : {0}분)"), ToStringLC(minutes, minutes > 1 ? "N0" : "N1"));
}

void GuildBonusItem::SetButtonsInteractable(bool value) {
    VnWidgetExtension::SetInteractableExt(buttonVote, value);
}

void GuildBonusItem::OnClickVote() {
    const User& user = *User::instance;
    if (!user.guildInfo)
        return;
    if (user.guildInfo->level < csvData->level)
        return AlertUI::Show("길드 레벨이 부족합니다.");
    // This looks at the balance only for the popup to open; Vote takes the pledge for the chosen
    // count later and can still be refused.
    if (Pledge::Spare("guildCoin") < 1)
        return AlertUI::Show("길드 코인이 부족합니다.");
    if (Votes() >= User::GetGuildBuffMaxCount(csvData->idx))
        return AlertUI::Show("더 이상 투표할 수 없습니다.");
    PopupShopConfirm::instance->SetItemAndPrice(*csvData, Effect(), 1,
                                                TextReward::Icon(VEKReward::Type::guildCoin), false,
                                                [this](int count) { Vote(count); });
}

void GuildBonusItem::Vote(int count) {
    auto pledge = Pledge::Take("guildCoin", count);
    if (!pledge)
        return AlertUI::Show("길드 코인이 부족합니다.");
    // The settle step holds copies of the count and the level, so it reads nothing from this item
    // when it runs.
    ServerRequest{
        .action = "/voteGuildBuff",
        .body = Json::Object({{"count", count}, {"buffIdx", csvData->idx}}),
        .pledge = pledge,
        .allow = [this](bool value) { SetButtonsInteractable(value); },
        .settle = [count, level = csvData->level](const Json&) { PayVotes(count, level); },
        .failed = ServerRequest::Logs("길드 혜택 투표 인터넷 연결 실패.")}
        .Send(this);
}
