/*
 * Fills a VtNetZoneOpenPayInfo in three steps: the zone's own prices, the shop prices of the
 * missing materials, and from both the price in cash. The order matters, because GetPassCash reads
 * the sums that AddByType has collected before. Sums stop at the highest value of their type
 * instead of overflowing.
 */
#include "data/rules/ZoneOpenPrice.h"

#include "core/settings/VtServerConstants.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_ZoneList.h"
#include "generated/enums/Ref_PriceType.h"

namespace {

// Adds an amount to a price. If the sum is too large for its type, uses the highest value of the type.
template <class Price>
void Add(Price& sum, int64_t amount) {
    // A negative amount counts as 0. The sums start at 0 and never shrink, so the subtraction
    // can't overflow.
    sum += Price(std::clamp<int64_t>(amount, 0, std::numeric_limits<Price>::max() - sum));
}

// Gold is a template parameter because the zone's gold has 32 bits and the materials' gold has 64.
// Other price types add nothing.
template <class Gold>
void AddByType(Ref_PriceType type, int64_t amount, Gold& gold, int32_t& cash, int32_t& heart) {
    if (type == Ref_PriceType::GOLD) Add(gold, amount);
    if (type == Ref_PriceType::CASH) Add(cash, amount);
    if (type == Ref_PriceType::HEART) Add(heart, amount);
}

// Divides in single precision, as the server does, and rounds up.
int32_t DivideUp(int64_t amount, float divisor) {
    // The limit is applied as a double, which holds INT32_MAX exactly. A float would round it up,
    // beyond the range of the result.
    return int32_t(std::min<double>(std::ceil(float(amount) / divisor), INT32_MAX));
}

// The rate that the server sent at login, or the built-in one if it sent none.
template <class Getter>
auto GetRate(Getter rate) {
    static const VtServerConstants builtIn;
    const auto value = (VtServerConstants::Get().*rate)();
    return value > 0 ? value : (builtIn.*rate)();
}

// Gold is added up before the division, so it is rounded up once. At 100 gold per cash, 150 and 30
// gold cost 2; rounded separately, they would cost 3. Hearts are treated in the same way.
int32_t GetPassCash(const VtNetZoneOpenPayInfo& info) {
    int64_t gold = info.ItemGoldValue;
    Add(gold, info.GoldValue);
    int32_t cash = DivideUp(gold, GetRate(&VtServerConstants::GOLD_CASH_EXCHANGE_RATE));
    Add(cash, DivideUp(int64_t(info.HeartValue) + info.ItemHeartValue,
                       GetRate(&VtServerConstants::HEART_CASH_EXCHANGE_RATE)));
    Add(cash, int64_t(info.CashValue) + info.ItemCashValue);
    // The rate is a percentage: at 90, a sum of 55 gives 49.5, which becomes 50.
    return DivideUp(int64_t(GetRate(&VtServerConstants::ZONE_OPEN_CASH_RATE)) * cash, 100);
}

}  // namespace

bool VtNetFunction::CalculateZoneOpenPayInfo(const DBC_ZoneList& dbcZoneList,
                                             std::span<const int32_t> currentItemCounts,
                                             VtNetZoneOpenPayInfo& payInfo) {
    const DBC_ZoneList& zone = dbcZoneList;
    payInfo = {};
    for (size_t i = 0; i < std::min(zone.BuyPriceTypeArray.size(), zone.BuyPriceValueArray.size()); ++i)
        AddByType(zone.BuyPriceTypeArray[i], zone.BuyPriceValueArray[i], payInfo.GoldValue, payInfo.CashValue,
                  payInfo.HeartValue);
    // Without a count for each material, the function stops here. The zone's own prices are
    // already set, and PassCashValue is still 0.
    if (currentItemCounts.size() != zone.ReqItemIdArray.size()) return false;

    bool areAllKnown = true;
    for (size_t i = 0; i < std::min(zone.ReqItemIdArray.size(), zone.ReqItemValueArray.size()); ++i) {
        const Row<DBC_ItemData> item = DBC_ItemData::GetData(zone.ReqItemIdArray[i], true);
        // If 10 are needed and the player has 4, 6 are priced. A surplus gives a negative number,
        // which is skipped, so it can't make other materials cheaper.
        const int64_t missing = int64_t(zone.ReqItemValueArray[i]) - currentItemCounts[i];
        areAllKnown = areAllKnown && item;
        if (item && missing > 0)
            AddByType(item->BuyPriceType, missing * item->BuyPriceValue, payInfo.ItemGoldValue, payInfo.ItemCashValue,
                      payInfo.ItemHeartValue);
    }
    payInfo.PassCashValue = GetPassCash(payInfo);
    return areAllKnown;
}
