// Sells sets of goods. The main shop's sets are sold here as a whole, at one price. GoodsRules.cpp sells their single
// pieces. The sets of past seasons and of the guild shop are sold only in single pieces.
#include "data/rules/Discount.h"
#include "generated/data/DBC_GuildLevelTable.h"
#include "generated/data/DBC_GuildShopSetInfo.h"
#include "generated/data/DBC_GuildShopSetItem.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_SeasonShopSetInfo.h"
#include "generated/data/DBC_SeasonShopSetItem.h"
#include "generated/data/DBC_ShopSetInfo.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/net/field.h"
#include "generated/net/guild.h"
#include "generated/net/items.h"
#include "generated/net/player.h"
#include "generated/net/shop.h"
#include "net/ShopSets.h"
#include "standin/game/Checks.h"
#include "standin/game/goals/Goals.h"
#include "standin/game/people/GuildHall.h"
#include "standin/game/player/Bag.h"
#include "standin/game/player/Overflow.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/player/Wallet.h"
#include "standin/game/Rules.h"
#include "standin/game/trade/Goods.h"
#include "standin/game/trade/Sets.h"

namespace {

// Lists the sets on offer and sells them, whole or in pieces. Reading handlers turn table rows
// into replies and leave out rows that are hidden or marked as test data. Buying handlers first
// work out the items and the price. Main shop and season purchases then meet in Sell, which
// charges the player and fills the player's own inventory. Guild purchases charge the player too,
// but the goods go into the stock kept in the guild master's record. Checks come before the charge
// throughout, so a request refused by them costs nothing.
bool IsShown(const auto& row) { return row.IsShow && !row.IsTestData; }

GetSetGoodsRes GetSetGoods(RequestContext& context, const GetSetGoodsReq&) {
    ShopSets::Offers offers = ShopSets::GetOffers(context.now);
    GetSetGoodsRes res;
    res.shopSetInfos = std::move(offers.sets);
    res.shopSetItems = std::move(offers.pieces);
    return res;
}

// Sells the items together, for one price. Checks how many of each item the player may own, but not the player's level.
BuySetGoodsRes Sell(RequestContext& context, const Dict<int32_t, int32_t>& items, Ref_PriceType currency,
                    int64_t price) {
    Require(context.player.info && context.player.info->gameData && context.player.fields);
    UserInfo& info = *context.player.info;
    // Every item is checked before the charge, so one item over its limit stops the whole purchase
    // while the money is still untouched.
    for (const auto& [itemId, count] : items) RequireWithinLimit(context.player, RequireItem(itemId), count);
    Charge(*info.gameData, currency, price);

    BuySetGoodsRes res;
    Bag bag(info);
    for (const auto& [itemId, count] : items) {
        // Unique items are given one at a time, because each piece has its own record in the
        // reply. A count of 2 means two calls of GiveCloth. Other items go into the bag as one
        // stack.
        const bool isUnique = RequireItem(itemId).IsUnique;
        if (!isUnique) GiveStack(context, bag, itemId, count);
        for (int32_t i = 0; isUnique && i < count; ++i)
            if (const UserDressroomItem* cloth = GiveCloth(context, itemId)) res.dressroomItems.push_back(*cloth);
    }
    // The loop below reads the stacks from the player's info, so the bag must be committed first.
    bag.Commit();
    for (const auto& [itemId, count] : items) {
        // The reply carries the whole stack that the player now holds, not just the amount bought.
        // An item without a stack is left out here.
        if (const UserStackItem* stack = info.stackItemInventory.Find(itemId)) res.inventoryItems.push_back(*stack);
        Note(context, Ref_StepType::BUY_ITEM, itemId, count);
    }
    res.money = GetMoney(*info.gameData);
    return res;
}

BuySetGoodsRes BuySetGoods(RequestContext& context, const BuySetGoodsReq& req) {
    // The price comes from the row found here, not from the request. A set that isn't on sale at
    // this moment is refused like an unknown one.
    const Row<DBC_ShopSetInfo> set = ShopSets::FindOnSale(req.shopSetId, context.now);
    if (!set) throw Refusal{Ref_CmdResult::UNKNOWN_ITEM};
    return Sell(context, ShopSets::GetItems(*set), set->BuyPriceType,
                DiscountedPrice(set->BuyPriceValue, set->SaleRate));
}

// Fills the lists of both the season shop and the guild shop, whose rows and reply records share
// these field names. The enums are sent as plain numbers.
template <class Record, class SetRow>
List<Record> ListSets() {
    List<Record> sets = List<Record>::Empty();
    for (const Row<SetRow> row : SetRow::GetAll()) {
        if (!IsShown(*row)) continue;
        Record& set = sets.emplace_back();
        set.seasonSetId = row->SeasonSetId;
        set.setItemType = int32_t(row->SetItemType);
        set.saleRate = row->SaleRate;
        set.iconTag = int32_t(row->IconTag);
        set.sortIndex = row->SortIndex;
    }
    return sets;
}

GetSeasonShopSetRes GetSeasonShopSet(RequestContext&, const GetSeasonShopSetReq&) {
    GetSeasonShopSetRes res;
    res.seasonShopSetList = ListSets<SeasonShopSet, DBC_SeasonShopSetInfo>();
    return res;
}

// RequirePieces picks one of these two overloads by the type of the piece. A season piece costs
// what its item costs in the item table, while a guild piece has a price of its own.
int32_t ListPriceOf(const DBC_SeasonShopSetItem& piece) { return RequireItem(piece.ItemId).BuyPriceValue; }
int32_t ListPriceOf(const DBC_GuildShopSetItem& piece) { return piece.BuyPriceValue; }

// Returns the items that a request has picked, one of each. Refuses the request if its currency or its total is wrong.
template <class SetRow, class PieceRow>
Dict<int32_t, int32_t> RequirePieces(const auto& req, Ref_PriceType currency) {
    Require(!req.setItemIdList.empty() && req.priceType == int32_t(currency));
    Dict<int32_t, int32_t> items;
    int64_t total = 0;
    for (const int32_t index : req.setItemIdList) {
        const Row<PieceRow> piece = PieceRow::GetData(index, false);
        // An unknown piece leaves the set null as well, so the test of the set below covers both
        // cases before the piece is read.
        const Row<SetRow> set = piece ? SetRow::GetData(piece->SeasonSetId, false) : nullptr;
        if (!set || !IsShown(*set) || !IsShown(*piece)) throw Refusal{Ref_CmdResult::UNKNOWN_ITEM};
        // Add fails if the item is already there, so a request that names the same item twice is
        // refused.
        Require(items.Add(piece->ItemId, 1));
        // The discount is applied to each piece before adding, not to the sum, so any rounding
        // happens per piece.
        total += PiecePrice(ListPriceOf(*piece), set->SaleRate);
    }
    // The total must match exactly. If two pieces cost 30 and 45 after the discount, only a
    // request that states 75 passes.
    if (total != req.priceValue) throw Refusal{Ref_CmdResult::CHANGED_ITEM_DISCOUNT_RATE};
    return items;
}

BuySeasonShopSetItemsRes BuySeasonPieces(RequestContext& context, const BuySeasonShopSetItemsReq& req) {
    const auto items = RequirePieces<DBC_SeasonShopSetInfo, DBC_SeasonShopSetItem>(req, Ref_PriceType::CASH);
    // The price from the request can be charged because RequirePieces has just compared it with
    // the server's own total.
    const BuySetGoodsRes sold = Sell(context, items, Ref_PriceType::CASH, req.priceValue);
    BuySeasonShopSetItemsRes res;
    res.userStackItems = sold.inventoryItems;
    res.userDressroomItems = sold.dressroomItems;
    res.money = sold.money;
    return res;
}

GetGuildShopSetRes GetGuildShopSet(RequestContext&, const GetGuildShopSetReq&) {
    GetGuildShopSetRes res;
    res.guildShopSetList = ListSets<GuildShopSet, DBC_GuildShopSetInfo>();
    return res;
}

// Whether the guild has a greenhouse, in stock or placed. It can have only one.
bool HasGreenhouse(const GuildHall& hall) {
    constexpr int32_t greenhouseSet = 93;
    for (const Row<DBC_GuildShopSetItem> piece : DBC_GuildShopSetItem::GetAll()) {
        if (piece->SeasonSetId != greenhouseSet) continue;
        // A stock entry can be missing or have a count of 0, and neither counts as a greenhouse.
        // Placed ones are searched for separately, among the hall's objects.
        const int32_t* stocked = hall.stock.Find(piece->ItemId);
        if ((stocked && *stocked > 0) || std::ranges::count(hall.objects, piece->ItemId, &GuildFieldObject::itemId) > 0)
            return true;
    }
    return false;
}

// Any member may buy, with their own star jewels. The guild's stock is in its master's record.
BuyGuildShopSetItemsRes BuyGuildPieces(RequestContext& context, const BuyGuildShopSetItemsReq& req) {
    Require(context.player.info && context.player.info->gameData);
    PlayerState& master = RequireGuildMaster(context);
    GuildHall& hall = master.Own<GuildHall>();
    const auto items = RequirePieces<DBC_GuildShopSetInfo, DBC_GuildShopSetItem>(req, Ref_PriceType::STARJEWEL);
    // A temporary hall that has only the picked items in stock lets the same function tell whether
    // this purchase contains a greenhouse.
    if (HasGreenhouse({.stock = items})) {
        // The level must equal the number of rows in the level table. With 10 rows, only a guild
        // of level 10 may buy a greenhouse.
        RefuseUnless(GetGuildLevel(hall) == int32_t(DBC_GuildLevelTable::GetAll().size()),
                     Ref_CmdResult::OPEN_CONDITION_FAIL);
        RefuseUnless(!HasGreenhouse(hall), Ref_CmdResult::MAX_COUNT_OVER);
    }
    UserGameData& wallet = *context.player.info->gameData;
    Charge(wallet, Ref_PriceType::STARJEWEL, req.priceValue);
    for (const auto& [itemId, count] : items) hall.stock[itemId] += count;
    // The changed stock is in the master's record, not in that of the player who sent the request,
    // so the master is marked explicitly.
    context.players.MarkChanged(master);

    BuyGuildShopSetItemsRes res;
    // Sends the guild's whole stock, not only the pieces just bought.
    for (const auto& [itemId, count] : hall.stock) res.guildStackItems.push_back({.itemId = itemId, .count = count});
    res.money = GetMoney(wallet);
    return res;
}

const Rules rules{GetSetGoods, BuySetGoods, GetSeasonShopSet, BuySeasonPieces, GetGuildShopSet, BuyGuildPieces};

}  // namespace

// Lets code outside this file check a single piece. The item must be on sale now, in this set and
// in this count, or the request is refused as for an unknown item.
const DBC_ItemData& RequireSetPiece(const RequestContext& context, int32_t setId, int32_t itemId, int32_t count) {
    if (!ShopSets::HasPieceOnSale(itemId, count, context.now, setId)) throw Refusal{Ref_CmdResult::UNKNOWN_ITEM};
    return RequireItem(itemId);
}
