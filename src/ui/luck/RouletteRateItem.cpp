/*
 * Fills a row with icon, name and chance: a rate of .125 reads 12.5%, and the amount is named only
 * above 1.
 */
#include "ui/luck/RouletteRateItem.h"

#include "ui/framework/LocalizeString.h"
#include "ui/framework/TextReward.h"

REGISTER_COMPONENT(RouletteRateItem)

void RouletteRateItem::SetReward(const VEKReward& reward, float rate) {
    imageIcon->sprite = TextReward::Icon(reward.type);
    textName->text = VEKReward::GetShopRewardName(reward.type);
    if (reward.amount > 1)
        textName->text += Format(" ×{0}", reward.amount);
    textRate->text = ToStringLC(rate * 100, "N1") + "%";
}
