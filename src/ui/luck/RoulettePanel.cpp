/*
 * Adds the prize table and the ticket charge to the shared game flow. Start, reached once the
 * server agrees, takes the tickets, logs them and counts them for the quest, then hands over to
 * the wheel, which grants the prizes and saves. The buttons stay locked until the wheel's
 * eventShowedResults comes back.
 */
#include "ui/luck/RoulettePanel.h"

#include <algorithm>

#include "net/HttpNetworkManager.h"
#include "player/User.h"
#include "ui/framework/ListEntries.h"
#include "ui/framework/LocalizeString.h"
#include "ui/luck/RouletteRateItem.h"
#include "ui/navigation/GotoUtil.h"

REGISTER_COMPONENT(RoulettePanel)

EventGamePanel::Game RoulettePanel::Rules() const {
    return {ServerEventType::roulette, "rouletteTicket", "룰렛 티켓이 부족합니다.",
            "룰렛 인터넷 연결 실패."};
}

std::vector<WheelSlot> RoulettePanel::Slots() {
    using enum RewardType;
    // The rates add up to 1, as DrawWheelSlot needs; their order here is the order on the wheel.
    return {{{eventCoin, 250}, .55f},          {{arcadeTicket, 1}, .02f},
            {{extraction, 30}, .125f},         {{vrTicket, 1}, .02f},
            {{extraction, 10}, .125f},         {{dia, 10}, .145f},
            {{summonBox11Equipment, 1}, .01f}, {{summonBox11Character, 1}, .005f}};
}

void RoulettePanel::OnCreated() {
    EventGamePanel::OnCreated();
    std::vector<WheelSlot> slots = Slots();
    wheel->SetSlots(slots);
    wheel->eventShowedResults.Add(this, [this] { SetButtonInteractables(true); });
    if (buttonGotoCostume)
        buttonGotoCostume->eventClick.Add(this, &RoulettePanel::OnClickGotoCostume);

    // Sorts only this copy, for the rate rows. The wheel has its own, whose order must match its
    // cells.
    std::ranges::stable_sort(slots, {}, &WheelSlot::rate);  // the rarest first
    auto rows = ListEntries::For<RouletteRateItem>(*rateParent, slots.size());
    for (size_t i = 0; i < slots.size(); ++i)
        rows[i]->SetReward(slots[i].reward, slots[i].rate);
}

void RoulettePanel::OnClickGotoCostume() { GotoUtil::Instance->Goto_InventoryFrame_Box(); }

void RoulettePanel::Start(int count) {
    // Taken before the log, which reads the remaining balance through Tokens().
    User::instance->AddInt("rouletteTicket", -count);
    HttpNetworkManager::instance->ReqInfoUserLog({.eventName = "이벤트",
                                                  .type = "룰렛",
                                                  .cause = "사용",
                                                  .detail = Format("{0}회", count),
                                                  .resourceType = "룰렛 티켓",
                                                  .resource = double(Tokens()),
                                                  .resourceDelta = -double(count)});
    User::instance->AddQuestCount(QuestMission::roulette, count);
    wheel->Spin(count, "룰렛");
}
