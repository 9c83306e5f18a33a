/*
 * Fills the village's board from the chapter ranking and lights the hologram beside each filled
 * row that has one. It has no row for the player's own place, so only the list in the reply is
 * used.
 */
#include "ui/social/ranking/VillageRankingManager.h"
#include "ui/framework/ServerRequest.h"

REGISTER_COMPONENT(VillageRankingManager)

using namespace SocialWidgets;

static void FillWithHologram(RankingItem& row, const RankingInfo& info) {
    row.SetRanking(info);
    if (!row.hologram)
        return;
    // The figure is switched on here, once a record has filled its row; a row without a hologram
    // shows its texts alone.
    row.hologram->object->SetActive(true);
    Material& material = row.hologram->OwnMaterial();
    material.SetColor("_HologramStripeColor", Color::Rgb(0x092253));
    material.SetFloat("_HologramBlend", .7f);
}

void VillageRankingManager::OnCreated() { rankingItems = HiddenRowsOf<RankingItem>(*itemParent); }

void VillageRankingManager::RefreshRankings() {
    ServerRequest{.action = "/chapterRanking",
                  .body = Json::Object({{"rankType", 0}}),
                  .show =
                      [this](const Json& reply) {
                          FillFixedRows<RankingInfo>(rankingItems, reply["rankings"],
                                                     FillWithHologram);
                      },
                  .failed = TellsRankingFailure()}
        .Send(this);
}
