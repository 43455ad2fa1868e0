// Prices and rewards: what goods cost after a discount, whether the player can pay, and how both are shown.
#pragma once

#include "data/Row.h"
#include "engine/base/Geometry.h"
#include "engine/scene/Callback.h"
#include "generated/enums/Type_ShopTapType.h"

class VtUIMessageBox;
struct DBC_ShopGoods;
enum class Ref_IconTagType : int32_t;
enum class Ref_PriceType : int32_t;
enum class Ref_RewardType : int32_t;
enum class Type_AtlasType : int32_t;
enum class Type_MessageBoxResult : int32_t;

namespace VtUtil {

// ---- Paying

// A price after a discount of so many percent. A fraction is rounded up.
int32_t GetPriceValue(int32_t price, int32_t saleRate);
// Whether a purchase may go on. If the player can't pay, he is told so. Before a purchase with cash he can be asked;
// then the action only runs once he agrees, and at once otherwise. Nothing is paid here.
bool CheckShopItemPrice(Row<DBC_ShopGoods> goods, int32_t count, bool askBeforeCash, const Callback<>& onComplete = {});
// Tells that there isn't enough of a currency, and leads to where it is sold.
void ShowNotEnoughValueMsgBox(Ref_PriceType priceType);
void _MoveStore(VtUIMessageBox* box, Type_MessageBoxResult answer);
// The tab of the cash shop to which the last such message leads.
inline Type_ShopTapType MoveTabType = Type_ShopTapType::Max;

// The price of ending a wait: one for each hour begun.
int32_t GetResetCoolTimePrice(float remainSeconds);
// Where a price lies between two others, from 0 to 1.
float GetPriceSliderValueByPrice(int32_t price, int32_t minimum, int32_t maximum);

// ---- Kinds of prices and rewards

// DEFAULT for rewards that are no currency.
Ref_PriceType GetPriceTypeByRewardType(Ref_RewardType rewardType);
Ref_RewardType GetRewardTypeByItemID(int32_t itemId);
std::string GetPriceIconName(Ref_PriceType priceType, bool isSmall);
std::string GetPriceName(Ref_PriceType priceType);

// ---- How a shop shows them

// The badge with the discount, and the tag (new, hot) that it takes the place of.
struct ShopTagInfo {
    bool isSale = false;
    std::string saleText;
    bool isTag = false;
    std::optional<std::string> tagText;
    std::optional<Color> tagColor;
};
ShopTagInfo GetShopTagInfo(Ref_IconTagType tag, int32_t saleRate, bool hasSaleBadge);

// The price to pay and, crossed out, the one before the discount.
struct ShopPriceInfo {
    bool isSale = false;
    std::string price;
    std::string priceBefore;  // only with a discount
    struct Icon {
        Type_AtlasType atlas;
        std::string name;
    };
    std::optional<Icon> icon;
};
ShopPriceInfo GetShopPriceInfo(Ref_PriceType priceType, int32_t saleRate, double price);

}  // namespace VtUtil
