#include "ui/shop/ShopWidgets.h"

#include "core/log/Trace.h"
#include "net/HttpNetworkManager.h"
#include "player/User.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/PopupWaitPanel.h"
#include "ui/framework/TextReward.h"
#include "ui/framework/widgets/SafeAreaPanel.h"
#include "ui/shop/ShopItem.h"
#include "ui/shop/ShopRules.h"
#include "ui/store/RewardAdManager.h"

namespace ShopWidgets {

std::string Amount(int64_t number) { return ToStringLC(number, "N0"); }

const Sprite* PriceIcon(ShopCsvData::PriceType priceType) {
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
        default:
            return {.28f, .58f, .92f, 1};
    }
}

void ShowWait() { PopupWaitPanel::instance->SetOn(); }

void CloseWait() {
    if (IsWaiting())
        PopupWaitPanel::instance->SetOff();
}

bool IsWaiting() {
    return PopupWaitPanel::instance && PopupWaitPanel::instance->object->ActiveSelf();
}

void Toast(const std::string& text) {
    if (AlertUI::instance)
        AlertUI::instance->ShowAlert(text);
}

std::string FailureText(const char* what, const std::string& error) {
    return (*what ? LC(what) : "") + LC("(연결이 원활하지 않습니다.)") + ": " + error;
}

void ReportFailure(const char* what, const std::string& error) {
    vn::traceError(what + ("(연결이 원활하지 않습니다.): " + error));
    Toast(FailureText(what, error));
}

void WatchAdFor(Component* owner, const std::string& productId,
                std::function<void(bool)> onResult) {
    ShowWait();
    HttpNetworkManager::instance
        ->ReqInfo("/checkRewardAd", Json::Object({{"productId", productId}}), true)
        .Then(owner,
              [onResult, alive = Ref(owner)](const Json& reply) {
                  if (GetFieldBool(reply, "success"))
                      return RewardAdManager::instance->ShowRewardAd([=](bool earned) {
                          if (alive)
                              onResult(earned);
                      });
                  CloseWait();
                  AlertUI::Show("광고를 보려면 시간이 더 지나야 합니다.");
                  User::instance->TakeServerTime(reply);
              })
        .Catch(owner, [](const std::string& error) {
            CloseWait();
            ReportFailure("광고 체크 실패.", error);
        });
}

bool AcceptAdResult(bool result) {
    if (!IsWaiting() || ShopItem::rewardHttpWait)
        return false;
    if (!result) {
        CloseWait();
        AlertUI::Show("광고 보기에 실패하였습니다.");
    }
    return ShopItem::rewardHttpWait = result;
}

void ShiftBySafeArea(RectTransform* viewport) {
    if (viewport && SafeAreaPanel::Instance)
        viewport->SetOffsetMax(viewport->OffsetMax() +
                               Vec2{0, SafeAreaPanel::Instance->offsetBottom * .5f});
}

}  // namespace ShopWidgets
