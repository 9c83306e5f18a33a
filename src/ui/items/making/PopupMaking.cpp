/*
 * Lets the player choose how many of one crafted item to make and sends the order to the server.
 * SetCraftCsvData keeps the recipe and opens the popup, and every SetCount renews price and
 * materials. Confirming checks the gold and the count before the request goes out; its show
 * callback closes the popup and raises eventMake.
 */
#include "ui/items/making/PopupMaking.h"

#include <algorithm>

#include "data/tables/CraftCsvData.h"
#include "data/tables/MakeEquipmentCsvData.h"
#include "player/User.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/ServerRequest.h"
#include "ui/items/making/MaterialComponent.h"

REGISTER_COMPONENT(PopupMaking)

namespace {
int PlayersMakeCount(int price, const std::vector<MaterialData>& materials) {
    const User& user = *User::instance;
    return MaxMakeCount(user.userInfo->gold, price, materials,
                        [&](const std::string& id) { return user.GetCraftCountByUniqueId(id); });
}
}  // namespace

int MaxMakeCount(int64_t gold, int price, const std::vector<MaterialData>& materials,
                 const std::function<int(const std::string&)>& owned) {
    // The smallest limit wins: 1000 gold at price 10 allow 100, but 7 owned of a material that
    // takes 2 allow 3, so the result is 3. Starting at 0 keeps a recipe without materials at 0,
    // and the upper bound fits the cast to int.
    int64_t most = materials.empty() ? 0 : 9'999'999;
    // A price below 1 sets no limit, which also avoids a division by zero.
    if (price >= 1)
        most = std::min(most, gold / price);
    // Each material.count must be at least 1, because it divides what is owned.
    for (const MaterialData& material : materials)
        most = std::min<int64_t>(most, owned(material.uniqueId) / material.count);
    return int(most);
}

int PopupMaking::GetMaxMakeCraftCount(const CraftCsvData& csvData) {
    return PlayersMakeCount(User::instance->GetMakePrice(), csvData.materials);
}

int PopupMaking::GetMaxMakeEquipmentCount(const MakeEquipmentCsvData& csvData) {
    return PlayersMakeCount(10, csvData.materials);
}

int64_t PopupMaking::TotalPrice() const {
    // Widened before multiplying: a price of 1,000 times 9,999,999 does not fit 32 bits.
    return int64_t(User::instance->GetMakePrice()) * currentCount;
}

void PopupMaking::SetCraftCsvData(const CraftCsvData& craftCsvData) {
    // Set before SetCount, which reads the recipe through this pointer, as MaxCount does. Only the
    // address is kept, so the row must outlive its use here.
    currentCraftCsvData = &craftCsvData;
    SetOn();
    SetCount(1);
}

void PopupMaking::SetCount(int count) {
    CountPopup::SetCount(count);
    textPrice->text = ToStringLC(TotalPrice(), "N0");
    materialComponent->SetMaterials(currentCraftCsvData->materials);
}

void PopupMaking::SetButtonsInteractable(bool value) {
    BaseFrame::SetButtonsInteractable(value);
    for (Button* button : {buttonDown, buttonUp, buttonMax})
        button->interactable = value;
}

void PopupMaking::OnClickConfirm() {
    if (User::instance->userInfo->gold < TotalPrice())
        return AlertUI::Show("돈이 부족합니다.");
    // A count of 0 costs nothing and so gets past the gold check.
    if (currentCount <= 0)
        return;
    ServerRequest{.action = "/makeCraft",
                  .body = Json::Object(
                      {{"uniqueId", currentCraftCsvData->uniqueId}, {"count", currentCount}}),
                  .allow = [this](bool value) { SetButtonsInteractable(value); },
                  .show =
                      [this](const Json&) {
                          SetOff();
                          eventMake();
                      }}
        .Send(this);
}
