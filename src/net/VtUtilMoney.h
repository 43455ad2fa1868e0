// The player's balances as the server sends them, and the prices at which the player last sold or requested an item.
#pragma once

#include <cstdint>
#include <string>

struct UserMoney;
enum class eEtcDataType : int32_t;
enum class Ref_PriceType : int32_t;

namespace VtUtil {

// The balance of gold, cash or hearts; 0 for other currencies.
int64_t GetTotalValueByPriceType(Ref_PriceType priceType, const UserMoney& money);

// The prefix of the keys under which prices are stored. Each key ends with an item's id.
std::string GetCurrentPriceKey(eEtcDataType etcType);
// The price at which the player last sold an item (MarketKeyword) or requested it (RequestKeyword); 0 if there is none.
void SaveEtcCurrentPrice(eEtcDataType etcType, int32_t itemId, int32_t price);
int32_t GetEtcCurrentPrice(eEtcDataType etcType, int32_t itemId);

}  // namespace VtUtil
