// Sends the analytics reports about the shops, new levels, and rewards that come by mail.
#include "core/diagnostics/VtDebug.h"
#include "engine/base/Format.h"
#include "game/analytics/TallyPlayManager.h"
#include "game/analytics/TPRecords.h"
#include "game/shop/CDShop.h"
#include "generated/data/DBC_GuildShopSetInfo.h"
#include "generated/data/DBC_GuildShopSetItem.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_SeasonShopSetInfo.h"
#include "generated/data/DBC_SeasonShopSetItem.h"
#include "generated/data/DBC_ShopGoods.h"
#include "generated/data/DBC_ShopInfo.h"
#include "generated/enums/Ref_MailBox.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/TPEntity.h"
#include "generated/enums/TPEquipStatus.h"
#include "generated/enums/TPOperation.h"
#include "generated/enums/Type_ShopTapType.h"
#include "generated/enums/Type_ShopType.h"
#include "generated/net/shop.h"

namespace {

using Tally = TallyPlayManager;

constexpr const char* bonus_category_slug_daily = "일일 출석";
constexpr const char* bonus_category_slug_monthly = "월간 출석";
constexpr const char* bonus_category_slug_retention = "프로모션 출석";
constexpr const char* bonus_slug_format = "{0}일차";
constexpr const char* request_category_slug = "의뢰 등록";
constexpr const char* guild_attendance_category_slug = "협회 출석";

Tally& Reports() { return Tally::Instance(); }

// The bonus and the items given for it share this text: day 7 becomes "7일차".
std::string DaySlug(int32_t day) { return Format(bonus_slug_format, day); }

// Sorts the three kinds of attendance mail into their categories. A mail of another kind falls
// under "None" and is still reported.
std::string BonusCategory(Ref_MailBox sendType) {
    if (sendType == Ref_MailBox::Mailbox_DailyReward) return bonus_category_slug_daily;
    if (sendType == Ref_MailBox::Mailbox_MonthlyReward) return bonus_category_slug_monthly;
    return sendType == Ref_MailBox::Mailbox_RetentionReward ? bonus_category_slug_retention : "None";
}

// Reports that the player has received an item or money. If `from.slug` is empty, the item's name replaces it.
void ReportGain(int32_t itemId, int64_t quantity, TPSource from) {
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, true);
    if (!item) return;
    // `from` is a copy, so filling in the slug leaves the caller's source as it was.
    if (from.slug.empty()) from.slug = Tally::GetTPGameDataName(item);
    if (Tally::GetTPItemType(item) == Tally::ItemType::Currency)
        Reports().TPStash_GetCurrencyByItemID(itemId, float(quantity), from);
    else
        Reports().TPStash_GetItem(itemId, float(quantity), from);
    Reports().UploadData();
}

// A goods id leads to an item in two steps, and a missing row in either gives null, so callers
// need just one check.
Row<DBC_ItemData> ItemOfGoods(int32_t goodsId) {
    const Row<DBC_ShopGoods> goods = DBC_ShopGoods::GetData(goodsId, true);
    return goods ? DBC_ItemData::GetData(goods->ItemId, true) : nullptr;
}

// Reports bought goods. If `isPlaced` is set, they count as equipment or infrastructure, otherwise as a purchase.
void ReportGoods(const TPShopBuyInfo& purchase, const DBC_ShopInfo& tab, bool isPlaced) {
    const Row<DBC_ItemData> item = ItemOfGoods(purchase.goodsId);
    if (!item) return;
    const bool isInfrastructure = Tally::GetTPItemType(item) == Tally::ItemType::Infrastructure;
    // Infrastructure matters for placed goods alone: an item of that type that isn't placed is a
    // plain ShopPurchase.
    const TPEntity entity = !isPlaced          ? TPEntity::ShopPurchase
                            : isInfrastructure ? TPEntity::GetInfrastructure
                                               : TPEntity::GetEquipment;
    const TPSource source{entity, tab.GetTabName(), Tally::GetTPGameDataName(item)};
    // The amount is the total of the purchase, while the currency comes from the item's row. This
    // call uploads by itself, so UploadData runs once for the payment and again after the item is
    // stashed.
    Reports().TPStashShop_ShopBuy_UseCurrency(purchase.totalPrice, item->BuyPriceType, source);
    Reports().TPStash_GetItem(item->ItemId, float(purchase.goodsCount), source);
    Reports().UploadData();
}

// The data for a report about a set that the shop sells.
struct SetFacts {
    std::string name;
    Ref_PriceType currency;                          // used if the player buys the whole set at once
    std::optional<Ref_PriceType> pieceCurrency;      // if empty, each piece has its own currency
    std::function<int32_t(int32_t index)> itemIdOf;  // 0 for an unknown piece
};

// Reports a purchase from a set. A whole set is reported as one payment. Otherwise, each piece is a payment.
void ReportSet(const TPShopBuyInfo& purchase, const DBC_ShopInfo& tab, const SetFacts& set) {
    // For a whole set of three pieces, this stashes one payment of `totalPrice` and three items,
    // all under the set's name. For two single pieces, it stashes two payments, at the
    // BuyPriceValue of each piece, and two items under the pieces' own names.
    TPSource source{TPEntity::ShopPurchase, tab.GetTabName(), set.name};
    if (purchase.isSelectAll) Reports().TPStashShop_ShopBuy_UseCurrency(purchase.totalPrice, set.currency, source);
    for (const int32_t index : purchase.setItemIndexList) {
        const Row<DBC_ItemData> item = DBC_ItemData::GetData(set.itemIdOf(index), false);
        if (!item) return;
        if (!purchase.isSelectAll) {
            // The new slug also serves the item report after this block, so it must be set before
            // both.
            source.slug = Tally::GetTPGameDataName(item);
            Reports().TPStashShop_ShopBuy_UseCurrency(item->BuyPriceValue,
                                                      set.pieceCurrency.value_or(item->BuyPriceType), source);
        }
        Reports().TPStash_GetItem(item->ItemId, 1, source);
    }
    Reports().UploadData();
}

// This set's data comes from CDShop and not from the DBC tables, and both the set and its pieces
// must be there. The lambda keeps a bare pointer into that data, which is enough because ReportSet
// uses it before returning.
void TPStashShop_SetShopBuy(const TPShopBuyInfo& purchase, const DBC_ShopInfo& tab) {
    const UserShopSetInfo* set = CDShop::Get()->GetSetInfoByShopSetId(purchase.setId);
    const List<UserShopSetItem>* pieces = CDShop::Get()->GetSetGoodsByShopSetId(purchase.setId);
    if (!set || !pieces) return;
    const auto itemIdOf = [pieces](int32_t index) {
        // The index is a field of the piece, not its position in the list, hence the search.
        const auto piece = std::ranges::find(*pieces, index, &UserShopSetItem::shopSetItemIndex);
        return piece != pieces->end() ? piece->itemId : 0;
    };
    const Text& name = VtLanguage::CurrentLanguage == VtLanguage::_Kor   ? set->name_Kor
                       : VtLanguage::CurrentLanguage == VtLanguage::_Eng ? set->name_Eng
                                                                         : set->name_Jpn;
    ReportSet(purchase, tab, {name, Ref_PriceType(set->buyPriceType), {}, itemIdOf});
}

// Does for sets in tables what TPStashShop_SetShopBuy does for sets from CDShop. Both row types
// need GetData, the set's type also GetName, and the piece's type ItemId. The index of a piece is
// the key of its row, so no list is searched.
template <class SetRow, class PieceRow>
void ReportTableSet(const TPShopBuyInfo& purchase, const DBC_ShopInfo& tab, Ref_PriceType currency,
                    std::optional<Ref_PriceType> pieceCurrency) {
    const auto itemIdOf = [](int32_t index) {
        const Row<PieceRow> piece = PieceRow::GetData(index, true);
        return piece ? piece->ItemId : 0;
    };
    if (const Row<SetRow> set = SetRow::GetData(purchase.setId, true))
        ReportSet(purchase, tab, {set->GetName(), currency, pieceCurrency, itemIdOf});
}

// TPStashShop_Buy calls one of these functions, depending on the shop tab.
void TPStashShop_EditShopBuy(const TPShopBuyInfo& purchase, const DBC_ShopInfo& tab) {
    ReportGoods(purchase, tab, true);
}
void TPStashShop_DyeShopBuy(const TPShopBuyInfo& purchase, const DBC_ShopInfo& tab) {
    ReportGoods(purchase, tab, false);
}
void TPStashRobin_NPCShopBuy(const TPShopBuyInfo& purchase, const DBC_ShopInfo& tab) {
    ReportGoods(purchase, tab, false);
}
void TPStashShop_SeasonShopBuy(const TPShopBuyInfo& purchase, const DBC_ShopInfo& tab) {
    // A whole set is paid in CASH, a single piece in the currency of its item's row.
    ReportTableSet<DBC_SeasonShopSetInfo, DBC_SeasonShopSetItem>(purchase, tab, Ref_PriceType::CASH, {});
}
void TPStashShop_GuildSeasonShopBuy(const TPShopBuyInfo& purchase, const DBC_ShopInfo& tab) {
    // The set and its pieces are both paid in STARJEWEL, whatever currency the rows of the items
    // hold.
    ReportTableSet<DBC_GuildShopSetInfo, DBC_GuildShopSetItem>(purchase, tab, Ref_PriceType::STARJEWEL,
                                                               Ref_PriceType::STARJEWEL);
}

}  // namespace

void TallyPlayManager::TPStashEvent_CashShop_UseCurrency(int32_t itemId, Ref_PriceType priceType,
                                                         int64_t currency_quantity) {
    // There is no UploadData here because the called method does it. Without an item row, nothing
    // is stashed or uploaded.
    if (const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, true))
        TPStashShop_ShopBuy_UseCurrency(currency_quantity, priceType,
                                        {TPEntity::ShopPurchase, cashshop_category_slug, GetTPGameDataName(item)});
}

void TallyPlayManager::TPStashEvent_CashShop_GetCurrency(int32_t itemId, int32_t item_quantity) {
    VtDebug::Log(eVtDebug::Normal, "TallyPlay:TPStashEvent_CashShop_GetCurrency( {0} , {1} )", itemId, item_quantity);
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, true);
    if (!item) return;
    TPStash_GetCurrencyByItemID(itemId, float(item_quantity),
                                {TPEntity::ShopPurchase, cashshop_category_slug, GetTPGameDataName(item)});
    UploadData();
}

void TallyPlayManager::TPStashShop_Buy(const TPShopBuyInfo& shopBuyInfo, bool isGuildShop) {
    const Row<DBC_ShopInfo> tab = DBC_ShopInfo::GetData(shopBuyInfo.shopTabId, true);
    using enum Type_ShopTapType;
    const Type_ShopTapType tabId{shopBuyInfo.shopTabId};
    // Whether the switch below has a case for this tab.
    const bool hasReport = tabId >= TREE && tabId <= SEASONOFF && tabId != POTION;
    // Without a row there is no tab name to report. A tab with its own case then does nothing,
    // while the others still call UploadData. The range test above depends on the order of the
    // enum's values, so a new case in the switch must be reflected there.
    if (!tab) return hasReport ? void() : UploadData();
    switch (tabId) {
        case TREE:
        case LIVESTOCK:
        case CRAFT:
            return TPStashShop_EditShopBuy(shopBuyInfo, *tab);
        case SET:
            return TPStashShop_SetShopBuy(shopBuyInfo, *tab);
        case DYE:
            return TPStashShop_DyeShopBuy(shopBuyInfo, *tab);
        case SEASONOFF:
            return isGuildShop ? TPStashShop_GuildSeasonShopBuy(shopBuyInfo, *tab)
                               : TPStashShop_SeasonShopBuy(shopBuyInfo, *tab);
        default:
            // Tabs without a case are told apart by the type of their shop: an NPC shop is
            // reported, and the others just upload.
            return tab->ShopType == Type_ShopType::NPCSHOP ? TPStashRobin_NPCShopBuy(shopBuyInfo, *tab) : UploadData();
    }
}

// Uploads at once, so a caller that stashes more afterwards must upload again.
void TallyPlayManager::TPStashShop_ShopBuy_UseCurrency(int64_t currency_quantity, Ref_PriceType priceType,
                                                       const TPSource& where) {
    StashCurrency(TPOperation::UseCurrency, priceType, float(currency_quantity), where);
    UploadData();
}

void TallyPlayManager::TPStashShop_EquipItem(const TPShopBuyInfo& editShopBuyInfo, int32_t deltaDeco) {
    const Row<DBC_ShopInfo> tab = DBC_ShopInfo::GetData(editShopBuyInfo.shopTabId, true);
    const Row<DBC_ItemData> item = ItemOfGoods(editShopBuyInfo.goodsId);
    if (!tab || !item) return;
    TPStash_DecoModify(deltaDeco, {GetTPEquipEntity(item), tab->GetTabName(), GetTPGameDataName(item)});
    // Equipping is reported per piece, so a `goodsCount` of 4 gives four entries, while the change
    // in decoration above is passed on once for all of them.
    for (int32_t i = 0; i < editShopBuyInfo.goodsCount; ++i) TPStash_EquipItem(item->ItemId, TPEquipStatus::Equip);
    UploadData();
}

// The level goes straight to `myStashEvent` with a fixed character name, so player_uuid() alone
// tells players apart. An empty `oldLevel` is passed on as it is.
void TallyPlayManager::TPStashMail_LevelUp(int32_t newLevel, std::optional<int32_t> oldLevel) {
    myStashEvent.Stash(TPOperation::LevelUpCharacter, player_uuid(), std::string("DUMMY_CHARACTER"), newLevel,
                       oldLevel);
    UploadData();
}

// The empty slug makes ReportGain use the item's name.
void TallyPlayManager::TPStashMail_Request_GetItem(int32_t itemId, int64_t item_quantity) {
    ReportGain(itemId, item_quantity, {TPEntity::PlayQuest, request_category_slug, ""});
}

// The category text is given again as the slug, so the item's name isn't used here.
void TallyPlayManager::TPStashMail_GuildAttendance_GetItem(int32_t itemId, int64_t item_quantity) {
    ReportGain(itemId, item_quantity,
               {TPEntity::GetBonus, guild_attendance_category_slug, guild_attendance_category_slug});
}

// Stashes the attendance bonus itself, while the method below reports the items that come with it.
// Both get the slug and the category from the same two helpers, so the reports match if `day` and
// `sendType` are the same.
void TallyPlayManager::TPStashMail_Promotion_GetBonus(int32_t day, Ref_MailBox sendType) {
    TPStash_GetBonus(DaySlug(day), BonusCategory(sendType));
    UploadData();
}

void TallyPlayManager::TPStashMail_Promotion_GetItem(int32_t itemId, int64_t item_quantity, int32_t day,
                                                     Ref_MailBox sendType, const Dict<Ref_PriceType, int64_t>&) {
    ReportGain(itemId, item_quantity, {TPEntity::GetBonus, BonusCategory(sendType), DaySlug(day)});
}
