// Calculates discounts, checks whether the player can pay, and prepares prices and rewards for the display.
#pragma once

#include "data/store/Row.h"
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

// The price after a discount of `saleRate` percent. Fractions are rounded up.
int32_t GetPriceValue(int32_t price, int32_t saleRate);
// The total price after a discount of `saleRate` percent, or nullopt if the price is negative or too large. Use this
// price for the balance check, the question to the player and the request to the server.
std::optional<int32_t> GetTotalPrice(int64_t count, int64_t unitPrice, int32_t saleRate);
// Whether the player can pay. If not, the "not enough currency" message is shown. Nothing is paid here.
bool CheckBalance(Ref_PriceType priceType, int64_t price);
// Calls onComplete if the player can pay. Otherwise shows the "not enough currency" message and returns false. With
// askBeforeCash, the player must first confirm a price in cash. Nothing is paid here.
bool CheckShopItemPrice(Row<DBC_ShopGoods> goods, int32_t count, bool askBeforeCash, const Callback<>& onComplete = {});
// Calls onConfirmed, which makes the payment. If the price is in gems (CASH), a message box first asks the player to
// confirm it. The box closes when isWaiting returns false. If the player can't pay, shows a message and returns false.
bool ConfirmPayment(Ref_PriceType priceType, int64_t price, const Callback<>& onConfirmed,
                    std::function<bool()> isWaiting = nullptr);
// Like ConfirmPayment, but asks the player to confirm every payment, not only a payment in cash.
bool AskToPay(Ref_PriceType priceType, int64_t price, const Callback<>& onConfirmed,
              std::function<bool()> isWaiting = nullptr);
// Shows the "not enough currency" message, which leads to the shop that sells the currency.
void ShowNotEnoughValueMsgBox(Ref_PriceType priceType);
void _MoveStore(VtUIMessageBox* box, Type_MessageBoxResult answer);
// The last "not enough currency" message leads to this tab of the currency shop.
inline Type_ShopTapType MoveTabType = Type_ShopTapType::Max;

// The price of skipping a wait, in cash: 1 per started hour.
int32_t GetResetCoolTimePrice(float remainSeconds);
// The position of a price on a slider: 0 for the minimum, 1 for the maximum.
float GetPriceSliderValueByPrice(int32_t price, int32_t minimum, int32_t maximum);

// Returns the currency of a reward: gold, hearts or cash. For all other rewards, even other currencies, returns
// DEFAULT.
Ref_PriceType GetPriceTypeByRewardType(Ref_RewardType rewardType);
Ref_RewardType GetRewardTypeByItemID(int32_t itemId);
std::string GetPriceIconName(Ref_PriceType priceType, bool isSmall);
std::string GetPriceName(Ref_PriceType priceType);

// The discount badge, and the tag, such as "new" or "hot". If goods have both, only the badge is shown.
struct ShopTagInfo {
    bool isSale = false;
    std::string saleText;
    bool isTag = false;
    std::optional<std::string> tagText;
    std::optional<Color> tagColor;
};
ShopTagInfo GetShopTagInfo(Ref_IconTagType tag, int32_t saleRate, bool hasSaleBadge);

// The price to pay, and the price before the discount, which is shown crossed out.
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
