/*
 * Gives the shop's screens their price texts, colours and wait panel, and runs the path to a
 * purchase by advertisement. WatchAdFor raises the wait panel, asks the server and shows the
 * advertisement; the caller's callback can then put the outcome to AcceptAdResult, which decides
 * whether the purchase may go on. The wait panel is the state they share: a result counts only
 * while it is up and ShopItem::rewardHttpWait is not yet set.
 */
#include "ui/shop/ShopWidgets.h"

#include "player/User.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/PopupWaitPanel.h"
#include "ui/framework/ServerRequest.h"
#include "ui/framework/TextReward.h"
#include "ui/framework/widgets/SafeAreaPanel.h"
#include "ui/shop/ShopItem.h"
#include "ui/shop/ShopRules.h"
#include "ui/store/RewardAdManager.h"

namespace ShopWidgets {

std::string Amount(int64_t number) { return ToStringLC(number, "N0"); }

const Sprite* PriceIcon(ShopCsvData::PriceType priceType) {
    // The icon's index is cast straight to RewardType, so the two numberings must stay in step.
    return TextReward::Icon(RewardType(TextReward::GetRewardIconIdx(priceType)));
}

VEKReward WithPlayerBonus(const VEKReward& reward) {
    return ShopRules::WithBonus(reward, User::instance->GetGoldBonus(),
                                User::instance->GetIngotBonus());
}

Color TintOf(RewardType goods) {
    using enum RewardType;
    switch (goods) {
        case gold:
        case arcadeTicket:
            return {.86f, .60f, .24f, 1};
        case ingot:
        case dungeonTicket:
        case darkMatter:
        case summonBox34Equipment:
        case summonBox34Character:
            return {.56f, .38f, .90f, 1};
        case abilityCoin:
            return {.72f, .36f, .84f, 1};
        case extraction:
        case bossTicket:
            return {.22f, .70f, .56f, 1};
        case vrTicket:
            return {.24f, .68f, .80f, 1};
        case defenseTicket:
        case equipment:
        case adRemove:
            return {.86f, .40f, .42f, 1};
        // Goods without a case of their own, new ones among them, get this blue.
        default:
            return {.28f, .58f, .92f, 1};
    }
}

void ShowWait() { PopupWaitPanel::instance->SetOn(); }

void CloseWait() {
    if (IsWaiting())
        PopupWaitPanel::instance->SetOff();
}

std::function<void()> WaitCloser() {
    // With nothing open the caller still gets a function that it can call without a check.
    if (!IsWaiting())
        return [] {};
    // The panel's opening is copied now and compared later: taken at 5, the closer does nothing
    // once the panel stands at 6.
    return [opening = PopupWaitPanel::instance->opening] {
        if (PopupWaitPanel::instance && PopupWaitPanel::instance->opening == opening)
            CloseWait();
    };
}

bool IsWaiting() {
    return PopupWaitPanel::instance && PopupWaitPanel::instance->object->ActiveSelf();
}

void Toast(const std::string& text) {
    if (AlertUI::instance)
        AlertUI::instance->ShowAlert(text);
}

void WatchAdFor(Component* owner, const std::string& productId,
                std::function<void(bool)> onResult) {
    ShowWait();
    ServerRequest request{.action = "/checkRewardAd",
                          .body = Json::Object({{"productId", productId}})};
    // The advertisement may outlast the screen that asked for it; the result is dropped if the
    // owner is gone.
    request.show = [onResult, alive = Ref(owner)](const Json&) {
        RewardAdManager::instance->ShowRewardAd([=](bool earned) {
            if (alive)
                onResult(earned);
        });
    };
    request.refused = [](const Json& reply) {
        CloseWait();
        AlertUI::Show("광고를 보려면 시간이 더 지나야 합니다.");
        User::instance->TakeServerTime(reply);
    };
    request.failed = [](const std::string& error) {
        CloseWait();
        ServerRequest::Tells("광고 체크 실패.")(error);
    };
    request.Send(owner);
}

bool AcceptAdResult(bool result) {
    if (!IsWaiting() || ShopItem::rewardHttpWait)
        return false;
    if (!result) {
        CloseWait();
        AlertUI::Show("광고 보기에 실패하였습니다.");
    }
    // Setting this makes the guard at the top turn down a second result for the same
    // advertisement. The panel stays up meanwhile.
    if (result)
        ShopItem::rewardHttpWait = PopupWaitPanel::instance;
    return result;
}

void ShiftBySafeArea(RectTransform* viewport) {
    // Adds to the present offset, so a second call would shift the list again. An inset of 40
    // moves the edge by 20.
    if (viewport && SafeAreaPanel::Instance)
        viewport->SetOffsetMax(viewport->OffsetMax() +
                               Vec2{0, SafeAreaPanel::Instance->offsetBottom * .5f});
}

}  // namespace ShopWidgets
