#include "ui/framework/widgets/PriceLook.h"

#include <algorithm>

#include "data/text/NumberHelper.h"
#include "player/User.h"

REGISTER_COMPONENT(PriceLook)

double Prices::Owned(std::string_view icon) {
    constexpr std::string_view prefix = "ui_icon_";
    // By picture, where the goods have another name.
    constexpr std::pair<std::string_view, std::string_view> others[] = {
        {"crystal", "allDia"}, {"missionCoin", "eventCoin"}, {"missionCoin2", "missionCoin"}};
    constexpr std::string_view counted[] = {"extraction",
                                            "abilityCoin",
                                            "darkMatter",
                                            "mileage",
                                            "guildCoin",
                                            "dice",
                                            "arcadeTicket",
                                            "vrTicket",
                                            "dungeonTicket",
                                            "defenseTicket",
                                            "bossTicket",
                                            "moonTicket",
                                            "guildBattleTicket",
                                            "rouletteTicket",
                                            "costumeTicket",
                                            "summonBox11Equipment",
                                            "summonBox11Character",
                                            "summonBox11Drone",
                                            "summonBox34Equipment",
                                            "summonBox34Character",
                                            "summonBox34Drone"};
    if (!User::instance || !User::instance->userInfo)
        return -1;
    if (icon.starts_with(prefix))
        icon.remove_prefix(prefix.size());
    const UserInfo& info = *User::instance->userInfo;
    if (icon == "gold" || icon == "ingot")
        return double(info.GetLongValue(std::string(icon)));
    for (auto [picture, goods] : others)
        if (icon == picture)
            return info.GetIntValue(std::string(goods));
    return std::ranges::count(counted, icon) ? info.GetIntValue(std::string(icon)) : -1;
}

bool Prices::IsPaidBy(std::string_view text, double owned) {
    size_t slash = std::min(text.find('/'), text.size());
    if (slash < text.size()) {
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
    if (owned < 0 && badge && count->text.find('/') == std::string::npos)
        return badge->ActiveSelf();
    return Prices::IsPaidBy(count->text, owned);
}
