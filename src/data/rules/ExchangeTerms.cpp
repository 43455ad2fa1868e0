/*
 * Decides which items the exchange machine and the guild accept, and what they give in return.
 * Both lookups first filter the row through FindExcept and then apply their own condition on
 * rewards.
 */
#include "data/rules/ExchangeTerms.h"

#include "data/indexes/VtUtilTestData.h"
#include "generated/data/DBC_ExchangeItemData.h"
#include "generated/data/DBC_ItemData.h"

namespace {

// The column ExchangeType says who takes an item. The value 2 stands for both the exchange machine and the guild.
enum class eVtExchangeType : int32_t { ExchangeOnly = 0, DonateOnly = 1 };

// Excludes the other side's type instead of requiring its own, so that the shared value 2 passes
// for both. The machine accepts 0 and 2, the guild 1 and 2.
Row<DBC_ExchangeItemData> FindExcept(int32_t itemId, eVtExchangeType type) {
    const Row<DBC_ExchangeItemData> row = DBC_ExchangeItemData::GetData(itemId, false);
    const bool isTaken = row && row->ExchangeType != int32_t(type);
    return isTaken && VtUtil::IsDBCShow(row->IsShow, row->IsTestData) ? row : nullptr;
}

}  // namespace

Row<DBC_ExchangeItemData> ExchangeTerms::FindForMachine(int32_t itemId) {
    const Row<DBC_ExchangeItemData> row = FindExcept(itemId, eVtExchangeType::DonateOnly);
    return row && !GetRewards(*row).empty() ? row : nullptr;
}

Row<DBC_ExchangeItemData> ExchangeTerms::FindForGuild(int32_t itemId) {
    const Row<DBC_ExchangeItemData> row = FindExcept(itemId, eVtExchangeType::ExchangeOnly);
    const Row<DBC_ItemData> item = row ? DBC_ItemData::GetData(itemId, false) : nullptr;
    // Only unique items need rewards here. An item without a row in DBC_ItemData is refused.
    return item && (!item->IsUnique || !GetRewards(*row).empty()) ? row : nullptr;
}

Dict<int32_t, int32_t> ExchangeTerms::GetRewards(const DBC_ExchangeItemData& row) {
    Dict<int32_t, int32_t> rewards;
    // Pairs ids and counts by index and adds up repeated ids. Ids {5, 5, 0} with counts {2, 3, 9}
    // give five of item 5.
    for (size_t i = 0; i < std::min(row.RewItemIdArray.size(), row.RewItemValueArray.size()); ++i)
        if (row.RewItemIdArray[i] != 0 && row.RewItemValueArray[i] > 0)
            rewards[row.RewItemIdArray[i]] += row.RewItemValueArray[i];
    return rewards;
}

// The division rounds down: a SellPriceValue of 95 gives 9 badges, and one below 10 gives none.
int32_t ExchangeTerms::GetBadges(const DBC_ItemData& item) { return item.SellPriceValue / 10; }

// Even an item that is worth no badges brings 1 point of contribution.
int32_t ExchangeTerms::GetContribution(const DBC_ItemData& item) { return std::max(GetBadges(item), 1); }
