#include "ui/framework/TextReward.h"

#include "data/text/NumberHelper.h"
#include "engine/gfx/SpriteLibrary.h"
#include "ui/framework/LocalizeString.h"

REGISTER_COMPONENT(TextReward)
REGISTER_COMPONENT(StarGrade)

std::array<const Sprite*, 55> TextReward::spriteIcons{};

void TextReward::LoadResources() {
    constexpr std::pair<Type, const char*> names[] = {
        {Type::gold, "ui_icon_gold"},
        {Type::dia, "ui_icon_crystal"},
        {Type::ingot, "ui_icon_ingot"},
        {Type::adRemove, "adRemove"},
        {Type::stamina, "ui_icon_gpu"},
        {Type::abilityCoin, "ui_icon_abilityCoin"},
        {Type::powerCoin, "ui_icon_powerCoin"},
        {Type::darkMatter, "ui_icon_darkMatter"},
        {Type::quantum, "ui_icon_quantum"},
        {Type::arcadeTicket, "ui_icon_arcadeTicket"},
        {Type::vrTicket, "ui_icon_vrTicket"},
        {Type::dungeonTicket, "ui_icon_dungeonTicket"},
        {Type::defenseTicket, "ui_icon_defenseTicket"},
        {Type::bossTicket, "ui_icon_bossTicket"},
        {Type::mileage, "ui_icon_mileage"},
        // The mission coin bears the second coin's picture, the event's coin the first one's.
        {Type::missionCoin, "ui_icon_missionCoin2"},
        {Type::eventCoin, "ui_icon_missionCoin"},
        {Type::summonBox11Equipment, "summonBox11Equipment"},
        {Type::summonBox11Character, "summonBox11Character"},
        {Type::summonBox11Drone, "summonBox11Drone"},
        {Type::summonBox34Equipment, "summonBox34Equipment"},
        {Type::summonBox34Character, "summonBox34Character"},
        {Type::summonBox34Drone, "summonBox34Drone"},
        {Type::rouletteTicket, "ui_icon_rouletteTicket"},
        {Type::costumeTicket, "ui_icon_costumeTicket"},
        {Type::guildCoin, "ui_icon_guildCoin"},
        {Type::cashDia, "ui_icon_crystal"},
        {Type::dice, "ui_icon_dice"},
        {Type::moonTicket, "ui_icon_moonTicket"},
        {Type::missionCoin2, "ui_icon_missionCoin2"},
        {Type::guildBattleTicket, "ui_icon_guildBattleTicket"},
        {Type::patternCoin, "ui_icon_patternCoin"},
        {Type::extraction, "ui_icon_extraction"},
        {Type::dummyWeapon, "ui_icon_weapon_q"},
        {Type::dummyArmor, "ui_icon_armor_q"},
        {Type::dummyAccessory, "ui_icon_accessory_q"},
    };
    if (spriteIcons[size_t(Type::gold)])
        return;
    for (auto [type, name] : names)
        spriteIcons[size_t(type)] = SpriteLibrary::Shared().Get(std::string("UI/UI_Icon/") + name);
}

const Sprite* TextReward::Icon(Type type) {
    LoadResources();
    return spriteIcons[size_t(type)];
}

int TextReward::GetRewardIconIdx(ShopCsvData::PriceType priceType) {
    using Price = ShopCsvData::PriceType;
    switch (priceType) {
        case Price::dia:
            return int(Type::dia);
        case Price::powerCoin:
            return int(Type::powerCoin);
        case Price::quantum:
            return int(Type::quantum);
        case Price::mileage:
            return int(Type::mileage);
        case Price::guildCoin:
            return int(Type::guildCoin);
        case Price::darkMatter:
            return int(Type::darkMatter);
        case Price::extraction:
            return int(Type::extraction);
        default:
            return 0;
    }
}

void TextReward::SetType(Type newType) {
    type = newType;
    uint32_t color = type == Type::gold || type == Type::ingot ? 0xFFD31C
                     : type == Type::dia                       ? 0x5FC7E8
                     : type == Type::exp                       ? 0xCA25F9
                     : type == Type::cash                      ? 0xBCFFBC
                                                               : 0xFFFFFF;
    text->color = Color::Rgb(color);
    text->object->SetActive(type != Type::none);
    bool hasIcon = type != Type::none && type != Type::etc;
    icon->object->SetActive(hasIcon);
    if (hasIcon)
        icon->sprite = Icon(type);
}

void TextReward::SetReward(const VEKReward* reward, double multiply, const std::string& addText) {
    if (!reward)
        return SetType(Type::none);
    SetReward(reward->type, reward->amount * multiply);
    text->text += addText;
}

void TextReward::SetReward(const VEKReward* reward, const std::string& str) {
    if (!reward)
        return SetType(Type::none);
    SetReward(reward->type, str);
}

void TextReward::SetReward(Type newType, double value) {
    bool large = newType == Type::gold || newType == Type::exp;
    SetReward(newType,
              "+" + (large ? NumberHelper::GetNumString(value, 0) : ToStringLC(value, "N0")));
}

void TextReward::SetReward(Type newType, const std::string& str) {
    SetType(newType);
    text->text = str;
}

void StarGrade::SetGrade(int grade) {
    if (childImages.empty())
        for (Image* image : object->GetComponentsInChildren<Image>(true))
            childImages.emplace_back(image);
    for (size_t i = 0; i < childImages.size(); ++i)
        childImages[i]->object->SetActive(int(i) < grade);
}
