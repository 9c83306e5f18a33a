/*
 * Asks the server for the guilds of one joinType, by name if the player searches, and sends the
 * join or the application when a row's button is clicked. ReqInfo is the common path: the first
 * late frame, the refresh button, a search and a refused join all come through it, and each
 * restarts the wait before the next refresh. The reply goes to TakeList in the base class, which
 * redraws the rows; their clicks come back through OnAction to OnClickJoin.
 */
#include "ui/guild/GuildJoinPanel.h"

#include "core/text/StringUtil.h"
#include "data/text/TimeHelper.h"
#include "player/User.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/ServerRequest.h"
#include "ui/framework/UiSound.h"
#include "ui/guild/GuildWidgets.h"
#include "ui/social/SocialWidgets.h"

REGISTER_COMPONENT(GuildJoinPanel)

namespace {
constexpr double refreshSeconds = 10;
}

void GuildJoinPanel::OnCreated() {
    // The base connects the rows that already exist and draws the still empty list.
    GuildListPanel::OnCreated();
    buttonSearch->eventClick.Add(this, &GuildJoinPanel::OnClickSearch);
    buttonRefresh->eventClick.Add(this, &GuildJoinPanel::OnClickRefresh);
    textRemainRefreshTime->text = LC("갱신");
}

std::string GuildJoinPanel::ButtonTitle() const {
    return joinType == 1 ? LC("가입 신청") : LC("가입");
}

// The first list is asked for when the player first sees the panel.
void GuildJoinPanel::OnLateFrame() {
    // The exchange sets the flag before the request goes out, so later frames don't ask again,
    // whether or not a reply has come.
    if (!std::exchange(hasAsked, true))
        ReqInfo();
    if (intRemainRefreshTime >= 1)
        CountDown();
}

void GuildJoinPanel::ReqInfo(const std::string& searchGuildName) {
    RefreshInfo();
    DateTimeOffset now = User::instance->modServerTime;
    // Cut to the whole second. At 12:00:05.4 this stores 12:00:05.0, so 0.4 seconds count as
    // passed already, 9.6 remain and the label starts at 9.
    lastRefreshTime = now - TimeSpan::FromTicks(now.ClockTicks() % TimeSpan::TicksPerSecond);
    // A value that CountDown can't compute, since the wait is at most 10. It therefore sees a
    // change and writes the label, even if the same number stood there before.
    intRemainRefreshTime = 99999;
    CountDown();

    ServerRequest request{.action = "/getGuildsForJoin",
                          .body = Json::Object({{"joinType", joinType}}),
                          .show = [this](const Json& reply) { TakeList(reply); }};
    // Without a name the field is left out of the body instead of being sent empty.
    if (!searchGuildName.empty())
        request.body.Set("searchGuildName", searchGuildName);
    request.Send(this);
}

double GuildJoinPanel::GetRemainRefreshTime() const {
    double passed = (User::instance->modServerTime - lastRefreshTime).TotalSeconds();
    // The clock may have been put back since.
    return passed < 0 ? 0 : std::max(0.0, refreshSeconds - passed);
}

void GuildJoinPanel::CountDown() {
    // The fraction is dropped, so the list may be refreshed as soon as less than one second
    // remains: 9.2 seconds passed leave 0.8, which gives 0.
    int whole = int(GetRemainRefreshTime());
    // Runs every frame during the wait, but the text is formatted only when the whole second
    // changes.
    if (std::exchange(intRemainRefreshTime, whole) != whole)
        textRemainRefreshTime->text = whole > 0 ? TimeHelper::GetTimeString(whole) : LC("갱신");
}

void GuildJoinPanel::OnClickRefresh() {
    if (intRemainRefreshTime >= 1)
        return AlertUI::Show("시간이 더 지나야 할 수 있습니다.");
    UiSound::Play(&AudioClips::costumeSelectSound);
    ReqInfo();
}

void GuildJoinPanel::OnClickSearch() {
    if (inputFieldSearch->Text().empty())
        return AlertUI::Show("길드 이름을 입력해주세요.");
    UiSound::Play(&AudioClips::costumeSelectSound);
    // A search doesn't check the wait, though it starts a new one.
    ReqInfo(inputFieldSearch->Text());
}

void GuildJoinPanel::OnClickJoin(GuildItem& guildItem) {
    int guildIdx = guildItem.guildInfo.guildIdx;
    // Copied here because the callbacks run later, when the row may show another guild.
    std::string name = StringUtil::StripTags(guildItem.guildInfo.guildName);
    ServerRequest request{.action = joinType == 0 ? "/joinGuild" : "/requestGuild",
                          .body = Json::Object({{"guildIdx", guildIdx}}),
                          .refused = [this](const Json& reply) {
                              ServerRequest::TellReason(reply);
                              // The list was evidently out of date or the player's state has
                              // changed, so it is fetched anew, without the search name.
                              ReqInfo();
                          }};
    if (joinType == 0) {
        request.settle = [name](const Json&) {
            SocialWidgets::GoodNews(Format(LC("[{0}] 길드에 가입하였습니다."), name), 5);
            GuildWidgets::Log("가입", "즉시 가입", name);
        };
        request.Ask(this, LC("길드 가입"),
                    Format(LC("가입 요청시 즉시 가입이 되며\n다른 가입 신청중이던 내역은 모두 "
                              "취소됩니다.\n[{0}] 길드에 가입하시겠습니까?"),
                           name));
    } else if (joinType == 1) {
        request.settle = [name](const Json&) {
            SocialWidgets::GoodNews(LC("길드 가입을 신청하였습니다."));
            GuildWidgets::Log("가입", "승인 신청", name);
        };
        // The guild leaves the local list without another fetch. It is found by guildIdx, as the
        // row may have been refilled by then.
        request.show = [this, guildIdx](const Json&) { Remove(guildIdx); };
        request.Ask(this, LC("길드 가입"),
                    Format(LC("[{0}]에 가입 신청하시겠습니까?\n해당 길드의 길드 마스터 또는 부길드 "
                              "마스터가\n승인해야 합니다."),
                           name));
    }
}
