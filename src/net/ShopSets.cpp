/*
 * Filters the shop set tables by sale period and turns the rows into the records of the server's
 * reply. FindOnSale is the one test of whether a set can be bought, and both GetOffers and
 * HasPieceOnSale depend on it. The caller passes the time in, and it must be in UTC because the
 * tables' dates are converted to UTC before the comparison.
 */
#include "net/ShopSets.h"

#include "generated/data/DBC_ShopSetInfo.h"
#include "generated/data/DBC_ShopSetItem.h"

namespace {

// Returns a table's date in UTC. The tables hold Korean time.
Date ToUtc(const Text& date, Date otherwise) {
    const std::optional<Date> korean = Date::Parse(date);
    return korean ? korean->KoreanToUtc() : otherwise;
}
// A set whose start date can't be parsed counts as started in 2000, and one whose end date can't
// be parsed runs until 3000. Such a date therefore sets no practical limit.
Date StartOf(const DBC_ShopSetInfo& set) { return ToUtc(set.StartDate, Date(2000, 1, 1)); }
Date EndOf(const DBC_ShopSetInfo& set) { return ToUtc(set.EndDate, Date(3000, 1, 1)); }

UserShopSetInfo Describe(const DBC_ShopSetInfo& row) {
    UserShopSetInfo set;
    set.shopSetId = row.ShopSetId;
    set.bannerResName = row.BannerResName;
    set.iconResName = row.IconResName;
    set.previewResName = row.PreviewResName;
    set.name_Kor = row.Name_Kor, set.name_Eng = row.Name_Eng, set.name_Jpn = row.Name_Jpn;
    set.desc_Kor = row.Desc_Kor, set.desc_Eng = row.Desc_Eng, set.desc_Jpn = row.Desc_Jpn;
    set.buyPriceType = int32_t(row.BuyPriceType);
    set.buyPriceValue = row.BuyPriceValue;
    set.saleRate = row.SaleRate;
    set.iconTag = int32_t(row.IconTag);
    set.sortIndex = row.SortIndex;
    // Sends the dates that FindOnSale compares with, including the substitutes for unparsed dates,
    // rather than the table's Korean text.
    set.startDate = StartOf(row).ToUnixMilliseconds();
    set.endDate = EndOf(row).ToUnixMilliseconds();
    set.showSalesDay = row.ShowSalesDay;
    set.salesDayUpperRow = row.SalesDayUpperRow;
    set.salesDayUnderRow = row.SalesDayUnderRow;
    return set;
}

}  // namespace

Row<DBC_ShopSetInfo> ShopSets::FindOnSale(int32_t setId, Date now) {
    const Row<DBC_ShopSetInfo> set = DBC_ShopSetInfo::GetData(setId, false);
    // The start is inclusive and the end exclusive: if one set ends at the moment another starts,
    // only the second is on sale at that moment.
    const bool isOnSale = set && set->IsShow && !set->IsTestData && StartOf(*set) <= now && now < EndOf(*set);
    return isOnSale ? set : nullptr;
}

ShopSets::Offers ShopSets::GetOffers(Date now) {
    Offers offers{List<UserShopSetInfo>::Empty(), List<UserShopSetItem>::Empty()};
    for (const Row<DBC_ShopSetInfo> set : DBC_ShopSetInfo::GetAll())
        if (FindOnSale(set->ShopSetId, now)) offers.sets.push_back(Describe(*set));
    // Sets with an equal sortIndex keep their order from the table. The pieces below aren't
    // sorted.
    std::ranges::stable_sort(offers.sets, {}, &UserShopSetInfo::sortIndex);
    for (const Row<DBC_ShopSetItem> row : DBC_ShopSetItem::GetAll()) {
        // Uses the same test and the same time as for the sets, so pieces of a set that isn't on
        // sale are left out too.
        if (!FindOnSale(row->ShopSetId, now)) continue;
        UserShopSetItem& piece = offers.pieces.emplace_back();
        piece.shopSetItemIndex = row->ShopSetItemIndex;
        piece.shopSetId = row->ShopSetId;
        piece.itemId = row->ItemId;
        piece.itemValue = row->ItemValue;
    }
    return offers;
}

Dict<int32_t, int32_t> ShopSets::GetItems(const DBC_ShopSetInfo& set) {
    Dict<int32_t, int32_t> items;
    // Rows with the same item add up: 2 and 3 units in separate rows give 5. The sale period isn't
    // checked here.
    for (const Row<DBC_ShopSetItem> piece : DBC_ShopSetItem::GetAll())
        if (piece->ShopSetId == set.ShopSetId) items[piece->ItemId] += piece->ItemValue;
    return items;
}

bool ShopSets::HasPieceOnSale(int32_t itemId, int32_t count, Date now, int32_t setId) {
    // A single row must have exactly this count: two rows of 5 don't match a count of 10, although
    // GetItems would add them up.
    for (const Row<DBC_ShopSetItem> piece : DBC_ShopSetItem::GetAll())
        if (piece->ItemId == itemId && piece->ItemValue == count && (setId == 0 || piece->ShopSetId == setId) &&
            FindOnSale(piece->ShopSetId, now))
            return true;
    return false;
}
