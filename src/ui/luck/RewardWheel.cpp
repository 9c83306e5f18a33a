/*
 * Draws and grants the prizes first and animates afterwards. Spin fills resultRewards, saves once
 * and starts remainRotateTime; OnFrame turns the wheel to the first prize while that runs down,
 * then waits out remainPopupTime, and ShowResults lists the rewards and fires eventShowedResults.
 * The two timers tell whether a show is still going on, so Finish can cut it short without
 * touching the prizes. SetSlots must come before Spin, as the draw and the cells need the slots.
 */
#include "ui/luck/RewardWheel.h"

#include <algorithm>
#include <cmath>

#include "core/present/Sparkle.h"
#include "net/GameSaveDataManager.h"
#include "player/User.h"
#include "ui/framework/ListEntries.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/UiSound.h"
#include "ui/items/PopupReward.h"

REGISTER_COMPONENT(RewardWheel)

namespace {
constexpr float rotateTime = 2;
constexpr float slotDegrees = 45;
constexpr float flickTime = .12f, flickDegrees = 24;
constexpr float lampDegrees = 15, lampTime = .03f;
}  // namespace

size_t DrawWheelSlot(std::span<const WheelSlot> slots, Random& random) {
    // With rates .1, .2 and .15, a roll of .25 is not below the first sum, .1, but below the
    // second, .3, so slot 1 wins.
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
        // The wheel can stop at one slot only, so it shows the first draw; the others appear in
        // the popup.
        if (spin == 0)
            resultIdx = slot;
        User::instance->GetReward(resultRewards.emplace_back(slots[slot].reward),
                                  {.eventName = "이벤트",
                                   .type = logType,
                                   .cause = "사용",
                                   .detail = Format(LC("{0}회"), count)});
    }
    GameSaveDataManager::instance->SaveToServerNow(false);
    remainRotateTime = rotateTime;
    passedSlots = 0;
    Turn(0);
    runners->SetActive(true);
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

void RewardWheel::ShowMotion(float turned) {
    // The edge between two slots is what hits the pointer.
    if (int passed = int(turned / slotDegrees + .5f); std::exchange(passedSlots, passed) != passed)
        flick = 1;
    // Whole steps make the lamps jump: .1 seconds into the turn lamp is 3, and they stand at -45
    // degrees.
    float lamp = std::floor((rotateTime - remainRotateTime) / lampTime);
    runners->SetLocalRotation(Quat::FromEuler({0, 0, -lampDegrees * lamp}));
}

void RewardWheel::ShowWon(Item& item) {
    runners->SetActive(false);
    item.fxResult->SetActive(true);
    TweenVnExtension::DOSparkle(
        item.object, {.duration = .45f, .scale = 1.5f, .ignoreTimeScale = true, .maxScale = 1.5f});
}

void RewardWheel::OnFrame() {
    flick = std::max(0.f, flick - Clock::RealDelta() / flickTime);
    pointer->SetLocalRotation(Quat::FromEuler({0, 0, flickDegrees * flick}));
    if (remainRotateTime > 0) {
        remainRotateTime = std::max(0.f, remainRotateTime - Clock::RealDelta());
        // Three full turns and the way to the slot, at even speed: for slot 2 the goal is 1170
        // degrees, with 585 at half time. It is applied as a negative angle, because the slots lie
        // anticlockwise.
        float turned =
            (1080 + slotDegrees * float(resultIdx)) * (1 - remainRotateTime / rotateTime);
        Turn(-turned);
        ShowMotion(turned);
        if (remainRotateTime == 0) {
            ShowWon(*items[resultIdx]);
            remainPopupTime = .5f;
        }
    } else if (remainPopupTime > 0 && (remainPopupTime -= Clock::RealDelta()) <= 0) {
        ShowResults();
    }
}

void RewardWheel::Finish() {
    if (remainRotateTime <= 0 && remainPopupTime <= 0)
        return;
    // Both timers are cleared so that OnFrame can't list the results a second time.
    remainRotateTime = remainPopupTime = 0;
    runners->SetActive(false);
    ShowResults();
}

void RewardWheel::ShowResults() {
    ShowLuckResults(resultRewards, Format(LC("룰렛 결과 {0}회"), int(resultRewards.size())));
    eventShowedResults();
}
