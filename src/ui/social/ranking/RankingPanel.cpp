/*
 * Asks the server for the power ranking of the chosen tab and fills the fixed rows, and the
 * player's own row where there is one. Choosing a tab only records what to ask for; the request
 * goes out with the visit.
 */
#include "ui/social/ranking/RankingPanel.h"

#include "ui/framework/ServerRequest.h"
#include "ui/social/ranking/OwnRanking.h"

REGISTER_COMPONENT(RankingPanel)

using namespace SocialWidgets;

void RankingPanel::OnCreated() {
    rankingItems = HiddenRowsOf<RankingItem>(*itemParent);
    tabMenu->eventActivate.Add(this, &RankingPanel::OnEventTab);
}

// A door opens the panel and chooses a tab, which is one visit.
void RankingPanel::OnEventTab(TabItem& tabItem) {
    // The tab's position among its siblings is the rankType sent to the server, so moving tabs in
    // the scene changes what they ask for.
    rankType = tabItem.object->SiblingIndex();
    arrived = true;
}

void RankingPanel::RefreshRankings() {
    if (myRankingItem && myRankingItem->userIdx == -1)
        myRankingItem->SetRanking(Unranked<RankingInfo>());
    ServerRequest request{.action = "/powerRanking",
                          .body = Json::Object({{"rankType", rankType}}),
                          .failed = TellsRankingFailure()};
    request.show = [this](const Json& reply) {
        if (myRankingItem && reply["myRank"].IsObject())
            myRankingItem->SetRanking(OwnRanking<RankingInfo>(reply["myRank"]));
        FillFixedRows<RankingInfo>(rankingItems, reply["rankings"],
                                   std::mem_fn(&RankingItem::SetRanking));
    };
    request.Send(this);
}
