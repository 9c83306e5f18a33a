/*
 * Fills a ranking list and the player's own row from a server reply, with the record type chosen
 * by the kind of ranking. A visit settles the level of a defense, then RefreshRankings sets the
 * title and sends the request, and the reply fills the rows that OnCreated collected. For a
 * defense, a step to another level asks the server anew.
 */
#include "ui/social/ranking/BossRankingPanel.h"

#include "player/User.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/ServerRequest.h"
#include "ui/framework/UiSound.h"
#include "ui/social/ranking/OwnRanking.h"

REGISTER_COMPONENT(BossRankingPanel)

using namespace SocialWidgets;

void BossRankingPanel::OnCreated() {
    rankingItems = HiddenRowsOf<BossRankingItem>(*itemParent);
    if (type == BossRankType::Defense) {
        buttonPrev->eventClick.Add(this, [this] { StepLevel(-1); });
        buttonNext->eventClick.Add(this, [this] { StepLevel(1); });
    }
}

void BossRankingPanel::OnVisit() {
    // Zero means that no level has been chosen yet, so a later visit keeps the level the player
    // stepped to. A defenseNum of 0 opens level 1.
    if (type == BossRankType::Defense && battleNum == 0)
        SetBattleNum(std::max(1, User::instance->userInfo->defenseNum));
    RefreshRankings();
}

void BossRankingPanel::StepLevel(int step) {
    SetBattleNum(battleNum + step);
    RefreshRankings();
    UiSound::Play(&AudioClips::costumeSelectSound);
}

void BossRankingPanel::RefreshTitle() {
    if (type != BossRankType::Defense)
        return;
    SetText(textTitle, Format(LC("도시 침공 {0}단계 최단 시간 클리어 랭킹"), battleNum));
    // StepLevel checks no range; these two limits do it. With a defenseNum of 5 the next button
    // still works at level 5 and stops at 6.
    buttonPrev->interactable = battleNum > 1;
    buttonNext->interactable = battleNum <= User::instance->userInfo->defenseNum;
}

template <class Record>
void BossRankingPanel::Ask(const char* action, Json body) {
    // A row that already shows a rank keeps it while the request is under way.
    if (myRankingItem->textRank->text.empty())
        myRankingItem->SetRanking(Unranked<Record>());
    body.Set("rankType", rankType);
    ServerRequest request{.action = action, .body = body, .failed = TellsRankingFailure()};
    request.show = [this](const Json& reply) {
        if (reply["myRank"].IsObject())
            myRankingItem->SetRanking(OwnRanking<Record>(reply["myRank"]));
        objectEmpty->SetActive(reply["rankings"].Count() == 0);
        FillFixedRows<Record>(
            rankingItems, reply["rankings"],
            [](BossRankingItem& row, const Record& info) { row.SetRanking(info); });
    };
    request.Send(this);
}

void BossRankingPanel::RefreshRankings() {
    RefreshTitle();
    if (type == BossRankType::Defense)
        Ask<DefenseRankingInfo>("/defenseRanking", Json::Object({{"defenseNum", battleNum}}));
    else if (type == BossRankType::Guild)
        Ask<GuildBattleRankingInfo>("/bossRanking", Json::Object({{"type", EnumName(type)}}));
    else
        Ask<BossRankingInfo>("/bossRanking", Json::Object({{"type", EnumName(type)}}));
}
