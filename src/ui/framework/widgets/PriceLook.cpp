/*
 * Decides in each late frame whether a key looks pale. PriceLook takes the picture and the text of
 * the price; Prices::Owned turns the picture's name into an amount, and Prices::IsPaidBy compares
 * it with the text. An amount below 0 means unknown all along this path, and unknown never makes a
 * key pale by itself.
 */
#include "ui/framework/widgets/PriceLook.h"

#include <algorithm>

#include "data/Currencies.h"
#include "data/text/NumberHelper.h"
#include "player/User.h"

REGISTER_COMPONENT(PriceLook)

double Prices::Owned(std::string_view icon) {
    if (!User::instance || !User::instance->userInfo)
        return -1;
    const UserInfo& info = *User::instance->userInfo;
    auto currency = std::ranges::find(Currency::All(), icon, &Currency::icon);
    // The order matters: the end of the list must be ruled out before the purse is read.
    if (icon.empty() || currency == Currency::All().end() ||
        currency->purse == Currency::Purse::shown)
        return -1;
    if (currency->type == RewardType::dia)
        return info.AllDia();
    const std::string key = EnumName(currency->type);
    return currency->purse == Currency::Purse::wide ? double(info.GetLongValue(key))
                                                    : info.GetIntValue(key);
}

bool Prices::IsPaidBy(std::string_view text, double owned) {
    // Without a slash this is the whole length, which leaves `owned` as it was given.
    size_t slash = std::min(text.find('/'), text.size());
    if (slash < text.size()) {
        // The text's own amount replaces the given one: "3/15" compares 3 with 15 and is not paid.
        // If the left part can't be read, the amount becomes unknown.
        owned = NumberHelper::ReadAmount(text.substr(0, slash)).value_or(-1);
        text.remove_prefix(slash + 1);
    }
    std::optional<double> price = NumberHelper::ReadAmount(text);
    return owned < 0 || !price || owned >= *price;
}

void PriceLook::OnCreated() { key = GetComponent<Selectable>(); }

void PriceLook::OnLateFrame() {
    // Dimmed words say that the key is out of use altogether.
    key->pale = count->color.a == 1 && !CanPay();
}

bool PriceLook::CanPay() const {
    if (!count->object->ActiveInHierarchy())
        return true;  // it is free now, or there is nothing more to buy
    const Sprite* picture = icon ? icon->sprite : nullptr;
    const double owned = picture ? Prices::Owned(picture->name) : -1;
    // The badge decides only when neither the picture nor a slash in the text tells what is owned.
    if (owned < 0 && badge && count->text.find('/') == std::string::npos)
        return badge->ActiveSelf();
    return Prices::IsPaidBy(count->text, owned);
}
