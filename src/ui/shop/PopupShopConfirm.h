#pragma once

#include "data/tables/ShopCsvData.h"
#include "engine/ui/Slider.h"
#include "ui/framework/BaseFrame.h"
#include "ui/items/Item.h"

class ChangeEventCsvData;
class GuildBonusCsvData;

// Asks how many: units of a product, exchanges or votes. What the server counts it buys itself;
// `confirmFunc` is then told the count, once at most.
class PopupShopConfirm : public BaseFrame {
    COMPONENT(PopupShopConfirm, BaseFrame, textTitle, textDesc, textPrice, textPriceTitle,
              textSliderTitle, sliderCount, item, imagePriceIcon, dontClose)
    REQUIRED(textTitle, textDesc, textPrice, textPriceTitle, textSliderTitle, sliderCount, item,
             imagePriceIcon)
    using OnCount = std::function<void(int)>;

    static inline Ref<PopupShopConfirm> instance;
    Ref<Label> textTitle, textDesc, textPrice, textPriceTitle, textSliderTitle;
    Ref<Slider> sliderCount;
    Ref<Item> item;
    Ref<Image> imagePriceIcon;
    bool dontClose = false;
    int count = 1;

    // `price` is that of one unit, `resource` what the player has to pay with.
    void SetItemAndPrice(const ShopCsvData& row, const std::string& desc, int price,
                         const Sprite* spritePriceIcon, bool _useCloseConfirm = false,
                         OnCount _confirmFunc = {});
    void SetItemAndPrice(const ChangeEventCsvData& row, int price, int resource,
                         VEKReward::Type resourceType, bool _useCloseConfirm, OnCount _confirmFunc);
    void SetItemAndPrice(const GuildBonusCsvData& row, const std::string& desc, int price,
                         const Sprite* spritePriceIcon, bool _useCloseConfirm,
                         OnCount _confirmFunc);
    // Paid with a material.
    void SetItemAndPrice(const VEKReward& reward, int price, int resource,
                         const std::string& resourceId, bool _useCloseConfirm,
                         OnCount _confirmFunc);

    void OnChangeCount(float value);
    void RefreshCountAndPrice();
    void OnClickConfirm() override;
    void PurchaseResult();
    void SetOff(bool _useCloseConfirm) override;
    using BaseFrame::SetOff;
    static int64_t GetShopItemResource(ShopCsvData::PriceType priceType);  // of gems the free ones

    void OnCreated() override;

private:
    void Begin(int price, const VEKReward* reward, int64_t amount);
    void Open(int64_t max, const char* title, const std::string& desc, const char* caption,
              const Sprite* spritePriceIcon, bool _useCloseConfirm, OnCount _confirmFunc);
    int64_t MaxCount() const;
    int64_t Affordable(int64_t balance) const;

    // What is asked for; with none of the three, an exchange for the material `_resourceId`.
    const ShopCsvData* csvData = nullptr;
    const ChangeEventCsvData* changeEventCsvData = nullptr;
    const GuildBonusCsvData* guildBonusCsvData = nullptr;
    std::string _resourceId;
    VEKReward::Type changeEventResourceType = VEKReward::Type::eventCoin;
    OnCount confirmFunc;
    int64_t baseItemCount = 1;
    int basePrice = 1;
    int opening = 0;  // grows with everything that is asked
};
