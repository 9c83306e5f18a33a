/*
 * Fetches the ranking of one rankType and fills the rows, the podium and the player's own entry.
 * OnEnabled only sets a flag, and OnLateFrame sends the request; until the reply comes, the list
 * keeps what it had.
 */
#include "ui/guild/GuildRankingPanel.h"

#include "core/io/FJson.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/ServerRequest.h"
#include "ui/social/SocialWidgets.h"

REGISTER_COMPONENT(GuildRankingPanel)

void GuildRankingPanel::OnCreated() {
    ShowList({});
    myRankingItem->SetRanking(nullptr);
    // Must follow SetRanking, which writes the no-guild text into the same label.
    myRankingItem->textGuildName->text = LC("로딩중");
}

void GuildRankingPanel::OnLateFrame() {
    if (std::exchange(reserveRefresh, false))
        RefreshRankings();
}

void GuildRankingPanel::RefreshRankings() {
    ServerRequest{.action = "/guildRanking",
                  .body = Json::Object({{"rankType", int(rankType)}}),
                  .show = [this](const Json& reply) { ShowReply(reply); },
                  .failed = SocialWidgets::TellsRankingFailure()}
        .Send(this);
}

void GuildRankingPanel::ShowReply(const Json& reply) {
    // Stays empty if the reply names no guild for the player, and the own entry then shows the
    // no-guild state.
    std::optional<GuildRankingInfo> mine;
    FJson::Read(reply["myRank"], mine);
    myRankingItem->SetRanking(mine ? &*mine : nullptr);

    std::vector<GuildRankingInfo> rankings;
    FJson::Read(reply["rankings"], rankings);
    // Set here and not in ShowList, so that the empty list drawn in OnCreated doesn't claim there
    // are no guilds.
    objectEmpty->SetActive(rankings.empty());
    ShowList(rankings);
}

void GuildRankingPanel::ShowList(const std::vector<GuildRankingInfo>& rankings) {
    SocialWidgets::FillRows<GuildRankingItem>(
        *itemParent, rankings,
        [](GuildRankingItem& row, const GuildRankingInfo& info) { row.SetRanking(&info); });
    // The podium repeats the head of the list. With 2 guilds and 3 places, the third place is
    // hidden and never reads past the end.
    for (size_t i = 0; i < podiumItems.size(); ++i) {
        podiumItems[i]->object->SetActive(i < rankings.size());
        if (i < rankings.size())
            podiumItems[i]->SetRanking(&rankings[i]);
    }
}
