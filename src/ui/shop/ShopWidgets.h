#pragma once

#include <functional>
#include <string>

#include "data/tables/ShopCsvData.h"
#include "engine/math/Color.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/RectTransform.h"

struct Sprite;

// What the screens of the shop do again and again.
namespace ShopWidgets {

// Shows or hides a part that a template may leave out.
template <class Part>
void SetShown(const Ref<Part>& part, bool shown) {
    if (part)
        part->object->SetActive(shown);
}

std::string Amount(int64_t number);  // "12,000"
const Sprite* PriceIcon(ShopCsvData::PriceType priceType);
VEKReward WithPlayerBonus(const VEKReward& reward);
Color TintOf(RewardType goods);  // of the ground on which they are offered

void ShowWait();
void CloseWait();
bool IsWaiting();
// Closes the wait panel that is open now, if one is, and none that is opened later.
std::function<void()> WaitCloser();

void Toast(const std::string& text);  // as it is, without translation

// Asks the server whether the product's advertisement may be shown, and shows it. The wait panel
// stays up for `onResult` to close.
void WatchAdFor(Component* owner, const std::string& productId, std::function<void(bool)> onResult);
// Whether the player has earned the purchase that follows an advertisement; true only once for it.
bool AcceptAdResult(bool result);

// Moves the upper edge of a list by half of the screen's lower inset.
void ShiftBySafeArea(RectTransform* viewport);

}  // namespace ShopWidgets
