/*
 * Shows a reward as an icon with coloured text. The SetReward overloads all end in SetType, which
 * picks colour, visibility and icon by the type, and hides both parts for none. The sprites lie in
 * one static table that the first call of Icon fills. StarGrade works apart from this and just
 * switches its images by number.
 */
#include "ui/framework/TextReward.h"

#include "data/Currencies.h"
#include "data/text/NumberHelper.h"
#include "engine/gfx/SpriteLibrary.h"
#include "ui/framework/LocalizeString.h"

REGISTER_COMPONENT(TextReward)
REGISTER_COMPONENT(StarGrade)

std::vector<const Sprite*> TextReward::spriteIcons;

void TextReward::LoadResources() {
    if (!spriteIcons.empty())
        return;
    // One slot for each member of the enum, found by its value, so the values have to stay below
    // the number of members. Once sized, the table also counts as loaded.
    spriteIcons.resize(EnumOf<Type>().members.size());
    for (const Currency& currency : Currency::All())
        if (!currency.icon.empty())
            spriteIcons[size_t(currency.type)] =
                SpriteLibrary::Shared().Get("UI/UI_Icon/" + std::string(currency.icon));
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
        // A kind of price that isn't listed falls back to index 0.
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
    // The type etc shows its text without a picture.
    bool hasIcon = type != Type::none && type != Type::etc;
    icon->object->SetActive(hasIcon);
    if (hasIcon)
        icon->sprite = Icon(type);
}

void TextReward::SetReward(const VEKReward* reward, double multiply, const std::string& addText) {
    if (!reward)
        return SetType(Type::none);
    // The number is multiplied before it is formatted and addText follows it: 500 dia with a
    // factor of 2 and "!" become "+1,000!".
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
    // The plus is added here; the overload that takes a string shows it just as it is given.
    SetReward(newType,
              "+" + (large ? NumberHelper::GetNumString(value, 0) : ToStringLC(value, "N0")));
}

void TextReward::SetReward(Type newType, const std::string& str) {
    SetType(newType);
    text->text = str;
}

void StarGrade::SetGrade(int grade) {
    // Gathered at the first call and kept, so images added later aren't counted.
    if (childImages.empty())
        for (Image* image : object->GetComponentsInChildren<Image>(true))
            childImages.emplace_back(image);
    // Grade 3 leaves images 0 to 2 on. A grade of 0 or less turns all off, one above their number
    // turns all on.
    for (size_t i = 0; i < childImages.size(); ++i)
        childImages[i]->object->SetActive(int(i) < grade);
}
