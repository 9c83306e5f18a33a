/*
 * Fills the list of team battles for today or yesterday from the server. A visit or a click on a
 * day button leads to RefreshHistories, which sends dayType and puts the reply into the rows that
 * OnCreated collected once. A click has to set dayType before the refresh, since the request reads
 * it from there.
 */
#include "ui/social/ranking/BattlePVPHistoryDay.h"

#include "battle/units/CharacterIconSystem.h"
#include "core/present/VnWidgetExtension.h"
#include "core/text/StringUtil.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/ServerRequest.h"
#include "ui/social/ranking/BattlePVPRanking.h"

REGISTER_COMPONENT(BattlePVPHistoryItem)
REGISTER_COMPONENT(BattlePVPHistoryDay)

using namespace SocialWidgets;

void BattlePVPHistoryItem::SetHistory(const BattlePVPHistoryInfo& info) {
    textRank->text = ToStringLC(info.rank, "N0");
    // Only 1 counts as a victory; any other result is shown as a defeat. In the same way only type
    // 0 is an attack below.
    textResult->text = info.result == 1 ? LC("승리") : LC("패배");
    textPVPPoint->text = ToStringLC(info.pvpPoint, "N0");
    textType->text = info.type == 0 ? LC("공격") : LC("방어");
    textName->text = StringUtil::StripTags(info.userNickName);
    imageCharacter->sprite = CharacterIconSystem::GetChracterIcon(info.profileImageId);
    imageCharacter->enabled = imageCharacter->sprite != nullptr;
    textOtherPoint->text = ToStringLC(info.otherPvpPoint, "N0");
}

void BattlePVPHistoryDay::OnCreated() {
    historyItems = HiddenRowsOf<BattlePVPHistoryItem>(*itemParent);
    buttonTodayRanking->eventClick.Add(this, &BattlePVPHistoryDay::OnClickTodayRanking);
    buttonYesterdayRanking->eventClick.Add(this, &BattlePVPHistoryDay::OnClickYesterdayRanking);
    // Marks today's button to agree with the initial dayType, as no click has done so yet.
    ShowSwitch(*buttonTodayRanking, *buttonYesterdayRanking, spriteActivate, spriteDeactivate);
}

void BattlePVPHistoryDay::OnClickTodayRanking() {
    dayType = DayType::Today;
    ShowSwitch(*buttonTodayRanking, *buttonYesterdayRanking, spriteActivate, spriteDeactivate);
    RefreshHistories();
}

void BattlePVPHistoryDay::OnClickYesterdayRanking() {
    dayType = DayType::Yesterday;
    ShowSwitch(*buttonYesterdayRanking, *buttonTodayRanking, spriteActivate, spriteDeactivate);
    RefreshHistories();
}

void BattlePVPHistoryDay::SetButtonInteractable(bool value) {
    VnWidgetExtension::SetInteractableExt(buttonTodayRanking, value);
    VnWidgetExtension::SetInteractableExt(buttonYesterdayRanking, value);
}

void BattlePVPHistoryDay::RefreshHistories() {
    // The day travels as the enumerator's number, 0 for today and 1 for yesterday. On failure a
    // message is given and the rows keep what they showed.
    ServerRequest request{.action = "/pvpHistory",
                          .body = Json::Object({{"day", int(dayType)}}),
                          .failed = ServerRequest::Tells("전투 기록 가져오기 실패.")};
    request.show = [this](const Json& reply) {
        // Decided for each reply, so the sign for an empty list also disappears again when battles
        // arrive.
        objectEmpty->SetActive(reply["histories"].Count() == 0);
        FillFixedRows<BattlePVPHistoryInfo>(historyItems, reply["histories"],
                                            std::mem_fn(&BattlePVPHistoryItem::SetHistory));
    };
    request.Send(this);
}
