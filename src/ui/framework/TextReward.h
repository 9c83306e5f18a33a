#pragma once

#include <vector>

#include "data/VEKReward.h"
#include "data/tables/ShopCsvData.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

// A small icon with "+1,000" beside it. The icons of all kinds of rewards are kept here for
// everybody.
class TextReward : public Component {
    COMPONENT(TextReward, Component, type, text, icon)
    REQUIRED(text, icon)
    using Type = VEKReward::Type;

    Type type = Type::none;
    Ref<Label> text;
    Ref<Image> icon;

    // Pictures by reward type; kinds without one have none.
    static std::vector<const Sprite*> spriteIcons;
    static void LoadResources();
    static const Sprite* Icon(Type type);
    // The reward type whose icon a price of the shop bears.
    static int GetRewardIconIdx(ShopCsvData::PriceType priceType);

    void SetType(Type newType);
    void SetReward(const VEKReward* reward, double multiply, const std::string& addText = "");
    void SetReward(const VEKReward* reward, const std::string& str);
    void SetReward(Type newType, double value);
    void SetReward(Type newType, const std::string& str);

    void OnCreated() override { SetType(type); }
};

// Shows as many stars as a grade has.
class StarGrade : public Component {
    COMPONENT(StarGrade, Component)

    std::vector<Ref<Image>> childImages;

    void SetGrade(int grade);
};
