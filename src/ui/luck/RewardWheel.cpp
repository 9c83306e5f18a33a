#include "ui/luck/RewardWheel.h"

#include <algorithm>

#include "net/GameSaveDataManager.h"
#include "player/User.h"
#include "ui/framework/ListEntries.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/UiSound.h"
#include "ui/items/PopupReward.h"

REGISTER_COMPONENT(RewardWheel)

namespace {
constexpr float rotateTime = 2;
}

size_t DrawWheelSlot(std::span<const WheelSlot> slots, Random& random) {
    float roll = random.Value(), sum = 0;
    for (size_t i = 0; i < slots.size(); ++i)
        if (roll < (sum += slots[i].rate))
            return i;
    return 0;
}

void ShowLuckResults(const std::vector<VEKReward>& rewards, const std::string& title) {
    PopupReward& popup = *PopupReward::instance;
    popup.SetOffItems();
    for (size_t i = 0; i < rewards.size(); ++i)
        popup.SetReward(rewards[i], "", int(i));
    popup.SetOnWithTitle(false, title);
}

void RewardWheel::SetSlots(std::vector<WheelSlot> newSlots) {
    slots = std::move(newSlots);
    items = ListEntries::For<Item>(*itemParent, slots.size());
    for (size_t i = 0; i < slots.size(); ++i) {
        items[i]->SetReward(slots[i].reward);
        items[i]->fxResult->SetActive(false);
    }
}

void RewardWheel::Spin(int count, const std::string& logType) {
    resultRewards.clear();
    for (int spin = 0; spin < count; ++spin) {
        size_t slot = DrawWheelSlot(slots, Random::rules);
        if (spin == 0)
            resultIdx = slot;
        User::instance->GetReward(resultRewards.emplace_back(slots[slot].reward),
                                  {"이벤트", logType, "사용", Format(LC("{0}회"), count)});
    }
    GameSaveDataManager::instance->SaveToServerNow(false);
    remainRotateTime = rotateTime;
    Turn(0);
    UiSound::Play(&AudioClips::rouletteSound);
    for (Item* item : items)
        item->fxResult->SetActive(false);
}

// The cells stay upright.
void RewardWheel::Turn(float degrees) {
    imageCircle->SetLocalRotation(Quat::FromEuler({0, 0, degrees}));
    for (Item* item : items)
        item->object->SetLocalRotation(Quat::FromEuler({0, 0, -degrees}));
}

void RewardWheel::OnFrame() {
    if (remainRotateTime > 0) {
        remainRotateTime = std::max(0.f, remainRotateTime - Clock::RealDelta());
        Turn(-(1080 + 45 * float(resultIdx)) * (1 - remainRotateTime / rotateTime));
        if (remainRotateTime == 0) {
            items[resultIdx]->fxResult->SetActive(true);
            remainPopupTime = .5f;
        }
    } else if (remainPopupTime > 0 && (remainPopupTime -= Clock::RealDelta()) <= 0) {
        ShowLuckResults(resultRewards, Format(LC("룰렛 결과 {0}회"), int(resultRewards.size())));
        eventShowedResults();
    }
}
