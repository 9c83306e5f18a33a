#include "ui/luck/RoulettePanel.h"

#include "net/HttpNetworkManager.h"
#include "player/User.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/TextReward.h"

REGISTER_COMPONENT(RoulettePanel)

EventGamePanel::Game RoulettePanel::Rules() const {
    return {ServerEventType::roulette, "rouletteTicket", "룰렛 티켓이 부족합니다.",
            "룰렛 인터넷 연결 실패."};
}

void RoulettePanel::OnCreated() {
    EventGamePanel::OnCreated();
    using enum RewardType;
    const std::vector<WheelSlot> slots{
        {{eventCoin, 250}, .55f},          {{arcadeTicket, 1}, .02f},
        {{extraction, 30}, .125f},         {{vrTicket, 1}, .02f},
        {{extraction, 10}, .125f},         {{dia, 10}, .145f},
        {{summonBox11Equipment, 1}, .01f}, {{summonBox11Character, 1}, .005f}};
    wheel->SetSlots(slots);
    wheel->eventShowedResults.Add(this, [this] { SetButtonInteractables(true); });
    for (size_t i = 0; i < slots.size(); ++i) {
        const auto& [reward, rate] = slots[i];
        SceneObject& row = *rateParent->Child(int(i));
        row.Find("Icon")->GetComponent<Image>()->sprite = TextReward::Icon(reward.type);
        row.Find("Name")->GetComponent<Label>()->text =
            Format("{0} ×{1}", VEKReward::GetShopRewardName(reward.type), reward.amount);
        row.Find("Rate")->GetComponent<Label>()->text = ToStringLC(rate * 100, "N1") + "%";
    }
}

void RoulettePanel::Start(int count) {
    User::instance->AddInt("rouletteTicket", -count);
    HttpNetworkManager::instance->ReqInfoUserLog("이벤트", "룰렛", "사용", Format("{0}회", count),
                                                 "룰렛 티켓", Tokens(), -count);
    User::instance->AddQuestCount(QuestMission::roulette, count);
    wheel->Spin(count, "룰렛");
}
