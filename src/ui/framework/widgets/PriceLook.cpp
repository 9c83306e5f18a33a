#include "ui/framework/widgets/PriceLook.h"

#include <algorithm>

#include "data/text/BigDouble.h"
#include "player/User.h"

REGISTER_COMPONENT(PriceLook)

double Prices::Owned(std::string_view icon) {
    constexpr std::string_view prefix = "ui_icon_";
    if (!User::instance || !icon.starts_with(prefix))
        return -1;
    icon.remove_prefix(prefix.size());
    const UserInfo& info = *User::instance->userInfo;
    if (icon == "gold" || icon == "ingot")
        return double(info.GetLongValue(std::string(icon)));
    // Where the picture has another name than the goods.
    constexpr std::pair<std::string_view, const char*> others[] = {
        {"crystal", "allDia"}, {"missionCoin", "eventCoin"}, {"missionCoin2", "missionCoin"}};
    constexpr std::string_view same[] = {"extraction",    "abilityCoin", "darkMatter",
                                         "mileage",       "guildCoin",   "dice",
                                         "arcadeTicket",  "vrTicket",    "dungeonTicket",
                                         "defenseTicket", "bossTicket",  "moonTicket"};
    for (auto [picture, goods] : others)
        if (icon == picture)
            return info.GetIntValue(goods);
    return std::ranges::find(same, icon) != std::end(same) ? info.GetIntValue(std::string(icon))
                                                           : -1;
}

bool Prices::IsPaidBy(std::string_view text, double owned) {
    if (text.empty() || text[0] < '0' || text[0] > '9')
        return true;
    std::string number(text);
    std::erase(number, ',');
    try {
        if (size_t slash = number.find('/'); slash != number.npos)
            return BigDouble::ParseAA(std::string_view(number).substr(0, slash)) >=
                   BigDouble::ParseAA(std::string_view(number).substr(slash + 1));
        return owned < 0 || BigDouble(owned) >= BigDouble::ParseAA(number);
    } catch (const std::exception&) {
        return true;
    }
}

void PriceLook::OnCreated() { key = GetComponent<Selectable>(); }

void PriceLook::OnLateFrame() { key->pale = !CanPay(); }

bool PriceLook::CanPay() const {
    const Sprite* picture = icon ? icon->sprite : nullptr;
    const double owned = picture ? Prices::Owned(picture->name) : -1;
    if (owned < 0 && badge && count->text.find('/') == std::string::npos)
        return badge->ActiveSelf();
    return Prices::IsPaidBy(count->text, owned);
}
