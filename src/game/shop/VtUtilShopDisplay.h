// Shows prices, discounts, tags and rewards on the widgets of a slot. VtUtilPrice.h computes what the widgets show.
// Widgets that a slot doesn't have are null.
#pragma once

#include "game/shop/VtUtilPrice.h"

class Label;
class Sprite;
class VtUIChildWidgetAlign;

namespace VtUtil {

// Shows the icon of a kind of reward.
void SetRewardIcon(Sprite* sprite, Ref_RewardType rewardType, bool isSmall);
// Shows the discount badge or the tag, never both.
void SetShopTagInfo(Ref_IconTagType tag, Sprite* tagSprite, Label* tagLabel, int32_t saleRate, Sprite* saleSprite,
                    Label* saleLabel);
// Shows the price with its currency. With a discount, it also shows the old price, crossed out.
void SetShopPriceInfo(Ref_PriceType priceType, int32_t saleRate, Label* priceLabel, Sprite* priceSprite,
                      VtUIChildWidgetAlign* priceAlign, Label* salePriceLabel, Sprite* saleLineSprite, double price);

}  // namespace VtUtil
