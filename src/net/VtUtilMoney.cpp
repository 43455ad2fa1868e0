/*
 * Reads one balance out of UserMoney, and keeps a price for each item as text in the etc data,
 * where saving and loading build the same key from the type's prefix and the item's id.
 */
#include "net/VtUtilMoney.h"

#include "core/text/ReadNumber.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/net/player.h"
#include "net/VtNetworkEtcData.h"

namespace VtUtil {

int64_t GetTotalValueByPriceType(Ref_PriceType priceType, const UserMoney& money) {
    switch (priceType) {
        case Ref_PriceType::GOLD:
            return money.gold;
        case Ref_PriceType::CASH:
            // Widened before the addition, so that the sum is formed in 64 bits.
            return int64_t(money.cashFree) + money.cashPay;
        case Ref_PriceType::HEART:
            return money.heart;
        default:
            return 0;
    }
}

std::string GetCurrentPriceKey(eEtcDataType etcType) {
    if (etcType == eEtcDataType::MarketKeyword) return "csp";
    return etcType == eEtcDataType::RequestKeyword ? "crp" : "";
}

void SaveEtcCurrentPrice(eEtcDataType etcType, int32_t itemId, int32_t price) {
    // For MarketKeyword and item 7009, the key is "csp7009".
    VtNetworkEtcData::RequestSetEtcData(etcType, GetCurrentPriceKey(etcType) + std::to_string(itemId),
                                        std::to_string(price));
}

int32_t GetEtcCurrentPrice(eEtcDataType etcType, int32_t itemId) {
    const std::optional<std::string> text =
        VtNetworkEtcData::TryGetLoadedEtcData(etcType, GetCurrentPriceKey(etcType) + std::to_string(itemId));
    // A missing entry and a text that isn't a number both give 0.
    return text ? ReadNumber<int32_t>(*text).value_or(0) : 0;
}

}  // namespace VtUtil
