// The local server's answers about shops, the market and perfumes. Local players trade with each other.
#include "core/collections/VtKeyGenerator.h"
#include "core/settings/VtServerConstants.h"
#include "core/time/VtTimeSystem.h"
#include "data/rules/Discount.h"
#include "data/rules/MarketPrices.h"
#include "data/rules/NpcShopTerms.h"
#include "game/devtools/localdb/LocalFieldObjects.h"
#include "game/devtools/localdb/LocalHome.h"
#include "game/devtools/localdb/LocalInventory.h"
#include "game/devtools/localdb/LocalPerfumes.h"
#include "game/devtools/localdb/LocalPets.h"
#include "game/devtools/localdb/LocalPlayer.h"
#include "game/devtools/localdb/LocalTrade.h"
#include "game/devtools/localdb/LocalWallet.h"
#include "game/devtools/localserver/LocalAnswer.h"
#include "game/devtools/localserver/LocalRules.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_LBGoods.h"
#include "generated/data/DBC_LuckyBoxInfo.h"
#include "generated/data/DBC_MarketExpandData.h"
#include "generated/data/DBC_SeasonShopSetInfo.h"
#include "generated/data/DBC_SeasonShopSetItem.h"
#include "generated/data/DBC_ShopSetInfo.h"
#include "generated/enums/eMarketItemState.h"
#include "generated/enums/eShopNpcItemState.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/Ref_StepType.h"
#include "generated/enums/Type_BuyMethodType.h"
#include "generated/enums/Type_ShopType.h"
#include "generated/net/localitems.h"
#include "generated/net/shop.h"
#include "net/ShopSets.h"

using namespace LocalDB;

namespace {

using enum Ref_CmdResult;

// Shops

const VtDBShopNpcItem* FindNpcOffer(VtDBUser& user, int32_t goodsId) {
    // The goods list is checked before the search, so that the search sees the list as that call
    // leaves it. The result points into the player's own data and must be read before anything
    // changes the list; it is null when the goods are not on offer.
    CheckShopNpcGoodsList(user);
    if (user.ShopNpc->m_ShopNpcItems.IsNone()) return nullptr;
    for (const auto& [place, offer] : user.ShopNpc->m_ShopNpcItems)
        if (offer.ShopGoodsID == goodsId) return &offer;
    return nullptr;
}

// Sells `count` of an item to the player, and fills the reply.
Ref_CmdResult Sell(VtDBUser& user, const DBC_ItemData& item, int32_t count, RES_GOODS_BUY& res) {
    // Items without a positive price cannot be bought here. Payment is the last step that can
    // refuse, after the checks on conditions, limits and pet room, so nothing is charged or handed
    // out for a sale that one of them turns down.
    if (!item.IsShow || item.BuyPriceValue < 1) return UNKNOWN_ITEM;
    if (!VtNetFunction::IsCheckOpenCondition(user, item.OpenDataIdArray, item.OpenValueArray))
        return OPEN_CONDITION_FAIL;
    if (count < 1 || !IsEnoughLimitCount(user, item.ItemId, count)) return MAX_COUNT_OVER;
    if (item.GetPetId > 0 && !HasRoom(*user.PetHouse)) return NOT_ENOUGH_USER_PET_SLOT;
    // The last argument is the discount, which is 0 for single items. A missing total is answered
    // like a purse that is too small.
    const std::optional<int32_t> total = DiscountedTotal(count, item.BuyPriceValue, 0);
    if (!total || !PayIfNotFree(*user.Profile, item.BuyPriceType, *total)) return NOT_ENOUGH_PRICE;
    // The level-up details are written straight into the reply, because adding an item can also
    // affect the player's level.
    AddItemToInventory(user, item.ItemId, count, false, &res.LevelUpInfo.Make());
    res.ItemName = item.GetName();
    res.PriceDict[item.BuyPriceType] = *total;
    NoteDeed(user, res, Ref_StepType::BUY_ITEM, item.ItemId, count);
    return SUCCESS;
}

// Sells goods that go into the bag. A request without a goods id buys an item out of a shop set.
VtCmdResult BuyGoods(const REQ_GOODS_BUY& req) {
    return AnswerPlayer<RES_GOODS_BUY>(req, [&](VtDBUser& user, RES_GOODS_BUY& res) {
        res.ShopGoodsId = req.ShopGoodsId;
        res.BuyPlaceType = req.BuyPlaceType;
        const Row<DBC_ShopGoods> goods = DBC_ShopGoods::GetData(req.ShopGoodsId, false);
        // When the goods row exists, it decides the item, and the item id in the request is
        // ignored.
        const Row<DBC_ItemData> item = DBC_ItemData::GetData(goods ? goods->ItemId : req.ItemId, false);
        if (!item) return UNKNOWN_ITEM;
        if (req.ShopGoodsId == 0) {
            // Here both the item and the count come from the request, so the two together must
            // match a piece that is on sale now. Otherwise a player could choose the count freely.
            const bool isForSale = ShopSets::HasPieceOnSale(req.ItemId, req.ItemValue, VtTimeSystem::UtcNow());
            return isForSale ? Sell(user, *item, req.ItemValue, res) : UNKNOWN_ITEM;
        }
        if (!goods || goods->BuyMethodType != Type_BuyMethodType::BUYINVENADD) return UNKNOWN_ITEM;
        if (goods->ShopType == Type_ShopType::MONEYSHOP) return UNKNOWN_ITEM;  // sold only by the real server
        const bool isFromNpc = goods->ShopType == Type_ShopType::NPCSHOP;
        const VtDBShopNpcItem* offer = isFromNpc ? FindNpcOffer(user, goods->ShopID) : nullptr;
        // NPC goods must be in this player's own list and ready to buy. Goods that still wait for
        // stock are refused like unknown ones.
        if (isFromNpc && (!offer || offer->ShopNpcItemState != eShopNpcItemState::AvailablePurchase))
            return UNKNOWN_ITEM;
        if (const Ref_CmdResult refusal = Sell(user, *item, goods->ItemValue, res); refusal != SUCCESS) return refusal;
        if (!isFromNpc) return SUCCESS;
        // A purchase from an NPC counts as two deeds: Sell has already noted BUY_ITEM, and this
        // adds BUY_NPC_ITEM.
        NoteDeed(user, res, Ref_StepType::BUY_NPC_ITEM, item->ItemId);
        // This runs only after a successful sale. It can change the list that `offer` points into,
        // so `offer` must not be read after this call. The reply names a replacement only if there
        // is one.
        if (const VtDBShopNpcItem* next = ChangeShopGoodsbyBuying(user, goods->ShopID)) res.ChangeShopGoodsItem = *next;
        return SUCCESS;
    });
}

// The goods table is looked up by goods id, not by item, so this walks through the rows. An item
// can have several of them, and one row for edit mode is enough.
bool IsForPlacing(int32_t itemId) {
    for (const Row<DBC_ShopGoods> goods : DBC_ShopGoods::GetAll())
        if (goods->ItemId == itemId && goods->BuyMethodType == Type_BuyMethodType::BUYEDITMODE) return true;
    return false;
}

// Lets the player buy several copies of one item, and places each copy in the home.
VtCmdResult PlaceGoods(const REQ_CONTINUORUS_GOODS_BUY& req) {
    return AnswerPlayer<RES_CONTINUORUS_GOODS_BUY>(req, [&](VtDBUser& user, RES_CONTINUORUS_GOODS_BUY& res) {
        const List<ContinuousBuyGoods>& copies = req.continuousBuyGoodsList;
        if (copies.empty()) return INVALID_PARAM;
        // The first copy decides the item, the price and the field for the whole order. The loop
        // below refuses the order if another copy names a different item.
        const Row<DBC_ItemData> item = DBC_ItemData::GetData(copies[0].itemId, false);
        VtDBField* field = GetFieldByZoneUniqueKey(*user.Home, copies[0].zoneSeq);
        if (!item || !item->IsShow || !IsForPlacing(item->ItemId)) return UNKNOWN_ITEM;
        if (!field) return UNKNOWN_FIELD;
        if (!VtNetFunction::IsCheckOpenCondition(user, item->OpenDataIdArray, item->OpenValueArray))
            return OPEN_CONDITION_FAIL;
        // Each entry in the request is one copy, so three entries are checked against the limit
        // and paid for as a count of 3.
        const auto count = int32_t(copies.size());
        if (!IsEnoughLimitCount(user, item->ItemId, count)) return MAX_COUNT_OVER;
        const std::optional<int32_t> total = DiscountedTotal(count, item->BuyPriceValue, 0);
        if (!total || !PayIfNotFree(*user.Profile, item->BuyPriceType, *total)) return NOT_ENOUGH_PRICE;

        // The change record goes out with the reply, so it is given the field's key and id before
        // the objects are placed. It is copied to the reply only after the last copy is in place.
        field->ModifiedInfo.Make().Field_UniqueKey = field->Field_UniqueKey;
        field->ModifiedInfo->Field_ID = field->Field_ID;
        for (const ContinuousBuyGoods& copy : copies) {
            VtDBFieldObject object;
            // Each copy becomes an object of its own, so it needs its own key even though the item
            // is the same.
            object.FieldObject_UniqueKey = VtKeyGenerator::Instance().NewKey();
            object.Item_ID = item->ItemId;
            object.Zone_UniqueKey = copy.zoneSeq;
            object.Parent_UniqueKey = copy.parentId;
            object.baseTileCoord_X = copy.posX;
            object.baseTileCoord_Y = copy.posY;
            object.isFlip = copy.isFlip;
            // By now the player has paid and earlier copies may be in place. A refusal here
            // therefore depends on AnswerPlayer not keeping the changed `user` when the result is
            // not SUCCESS.
            if (copy.itemId != item->ItemId || !AddFieldObject(user, *field, object)) return INVALID_PARAM;
        }
        // The decoration points are brought up to date once, after all copies are placed, since
        // each copy can change them.
        UpdateUserInfo(user, eVtDBUpdate::DecoPoint, true);
        res.ItemName = item->GetName();
        res.PriceDict[item->BuyPriceType] = *total;
        res.Field_ID = field->Field_ID;
        res.FieldModifiedInfo = field->ModifiedInfo;
        NoteDeed(user, res, Ref_StepType::BUY_ITEM, item->ItemId, count);
        return SUCCESS;
    });
}

// The offers depend only on the time and not on the player, so this answers without loading one.
VtCmdResult ListSets(const Req_GetSetGoods&) {
    ShopSets::Offers offers = ShopSets::GetOffers(VtTimeSystem::UtcNow());
    Res_GetSetGoods res;
    res.shopSetInfos = std::move(offers.sets);
    res.shopSetItems = std::move(offers.pieces);
    return VtCmdResult(std::move(res));
}

VtCmdResult BuySet(const REQ_SETGOODS_BUY& req) {
    return AnswerPlayer<RES_SETGOODS_BUY>(req, [&](VtDBUser& user, RES_SETGOODS_BUY& res) {
        const Row<DBC_ShopSetInfo> set = ShopSets::FindOnSale(req.ShopSetId, VtTimeSystem::UtcNow());
        if (!set) return UNKNOWN_ITEM;
        // The set has a price of its own, reduced by its sale rate. The prices of the items inside
        // play no part.
        const int32_t price = DiscountedPrice(set->BuyPriceValue, set->SaleRate);
        if (!PayIfNotFree(*user.Profile, set->BuyPriceType, price)) return NOT_ENOUGH_PRICE;
        for (const auto& [itemId, count] : ShopSets::GetItems(*set)) {
            // The limit is checked just before each item is added, so the check sees what earlier
            // turns have put into the bag. A refusal can come after the payment and after some
            // items, so, as in PlaceGoods, it must not lead to `user` being stored.
            if (!IsEnoughLimitCount(user, itemId, count)) return MAX_COUNT_OVER;
            AddItemToInventory(user, itemId, count);
            NoteDeed(user, res, Ref_StepType::BUY_ITEM, itemId, count);
        }
        res.ItemName = set->GetName();
        res.PriceDict[set->BuyPriceType] = price;
        return SUCCESS;
    });
}

// Serves both the season sets and their pieces, whose rows have the same two flags.
bool IsShown(const auto& row) { return row.IsShow && !row.IsTestData; }

// Lets the player buy one copy of each chosen item from the sets of past seasons.
VtCmdResult BuyPieces(const REQ_SEASONGOODS_BUY& req) {
    return AnswerPlayer<RES_SEASONGOODS_BUY>(req, [&](VtDBUser& user, RES_SEASONGOODS_BUY& res) {
        // The sum is kept in 64 bits, because several prices together can pass the 32-bit limit of
        // 2147483647.
        int64_t total = 0;
        for (const int32_t index : req.SelectItemIdxs) {
            const Row<DBC_SeasonShopSetItem> piece = DBC_SeasonShopSetItem::GetData(index, false);
            const Row<DBC_ItemData> item = piece ? DBC_ItemData::GetData(piece->ItemId, false) : nullptr;
            const auto set = piece ? DBC_SeasonShopSetInfo::GetData(piece->SeasonSetId, false) : nullptr;
            // A set or an item is looked up only if the piece exists, so a set that was found also
            // proves that `piece` can be read here.
            if (!set || !item || !IsShown(*set) || !IsShown(*piece)) return UNKNOWN_ITEM;
            // An index that appears twice fails the whole order: with 7, 7 and 9, the first 7 is
            // already counted twice and refused.
            if (std::ranges::count(req.SelectItemIdxs, index) != 1) return UNKNOWN_ITEM;
            if (!IsEnoughLimitCount(user, item->ItemId, 1)) return MAX_COUNT_OVER;
            total += PiecePrice(item->BuyPriceValue, set->SaleRate);
            AddItemToInventory(user, item->ItemId, 1);
            NoteDeed(user, res, Ref_StepType::BUY_ITEM, item->ItemId);
        }
        // The price is known only after the loop, so the items are added before the player pays.
        // If the payment fails, the added items must be dropped together with the rest of `user`.
        if (!PayIfNotFree(*user.Profile, Ref_PriceType::CASH, total)) return NOT_ENOUGH_PRICE;
        res.PriceDict[Ref_PriceType::CASH] = int32_t(total);
        return SUCCESS;
    });
}

VtCmdResult ListNpcGoods(const REQ_GOODS_NPCSHOP& req) {
    return AnswerPlayer<RES_GOODS_NPCSHOP>(req, [&](VtDBUser& user, RES_GOODS_NPCSHOP& res) {
        CheckShopNpcGoodsList(user);
        // A forced renewal is paid for before the list is replaced, so a player who cannot pay
        // keeps the old goods. The price fields of the reply are filled only in this case.
        if (req.IsForceUpdate) {
            res.PriceType = Ref_PriceType::HEART;
            res.PriceValue = VtServerConstants::Get().SHOPNPC_GOODSLIST_IMMEDIATELY_UPDATE_PRICE();
            if (!PayIfNotFree(*user.Profile, res.PriceType, res.PriceValue)) return NOT_ENOUGH_PRICE;
            SetShopNpcGoodsList(user, true);
        }
        // This comes last, so that the reply shows the renewed list if there was a renewal.
        res.dbShopNpc = user.ShopNpc;
        return SUCCESS;
    });
}

// Lets the player pay to end the wait for goods. If the wait has already ended, the player pays nothing.
VtCmdResult EndNpcWait(const REQ_GOODS_PASS_STOCKTIME& req) {
    return AnswerPlayer<RES_GOODS_PASS_STOCKTIME>(req, [&](VtDBUser& user, RES_GOODS_PASS_STOCKTIME& res) {
        const Row<DBC_ShopGoods> goods = DBC_ShopGoods::GetData(req.ShopGoodsId, false);
        // The search also checks the goods list, so the state tested below is the one that this
        // check leaves.
        const VtDBShopNpcItem* offer = FindNpcOffer(user, req.ShopGoodsId);
        if (!goods || !offer) return UNKNOWN_ITEM;
        if (!goods->IsPass) return SHOP_CANNOT_PASS;
        res.ShopGoodsId = req.ShopGoodsId;
        // Goods that are not waiting end the request with success before the price is set, so a
        // repeated request does not charge the player again.
        if (offer->ShopNpcItemState != eShopNpcItemState::WaitStock) return SUCCESS;
        // The rest of the wait is measured in seconds with fractions: if the stock arrives at
        // 12:05:00 and it is 12:03:30, this gives 90.0. The price is worked out from this number.
        const double seconds = std::chrono::duration<double>(offer->StockEndTime - VtTimeSystem::UtcNow()).count();
        res.PriceType = Ref_PriceType(goods->PassPriceType);
        res.PriceValue = NpcShopTerms::PassPrice(*goods, seconds);
        if (!PayIfNotFree(*user.Profile, res.PriceType, res.PriceValue)) return NOT_ENOUGH_PRICE;
        SetGoodsPassStockTime(*user.ShopNpc, req.ShopGoodsId);
        return SUCCESS;
    });
}

// Sells a prize that the player has chosen from a lucky box. The player pays with bonus points from earlier draws.
VtCmdResult ChoosePrize(const REQ_CHANGEMPOINTTOITEM& req) {
    return AnswerPlayer<RES_CHANGEMPOINTTOITEM>(req, [&](VtDBUser& user, RES_CHANGEMPOINTTOITEM& res) {
        const Row<DBC_LuckyBoxInfo> box = DBC_LuckyBoxInfo::GetData(req.m_luckyBoxId, false);
        const Row<DBC_LBGoods> prize = DBC_LBGoods::GetData(req.m_luckyBoxRewardId, false);
        // The prize must belong to the named box, because the price below comes from the box.
        // Otherwise a prize could be bought at another box's price.
        if (!box || !prize || prize->LBId != box->LBId) return INVALID_PARAM;
        // The prize's grade is the index into the box's price list, so a prize of grade 2 costs
        // the value at index 2. If there is no such entry, or its value is below 1, the prize is
        // not sold for points.
        const int32_t* price = box->MPointGradeValueArray.At(int32_t(prize->LBItemGrade));
        if (!box->MPointUse || !price || *price < 1) return INVALID_LUCKYBOX_NOT_USE_MPOINT;
        // The balance is compared before the price is taken off, so the points cannot fall below
        // 0: with 30 points, a price of 30 leaves 0 and a price of 31 is refused.
        if (user.Profile->MPoint < *price) return NOT_ENOUGH_PRICE;
        user.Profile->MPoint -= *price;
        AddItemToInventory(user, prize->ItemId, prize->ItemValue, false, &res.LevelUpInfo.Make());
        res.m_dbProfile = user.Profile;
        res.m_modifiedInfo = user.Inventory->ModifiedInfo;
        return SUCCESS;
    });
}

// The market

int64_t TotalOf(const VtDBMarketItem& offer) {
    // The purchase price, the cancel fee and the commission are all worked out from this one
    // total, so that what the buyer pays and what the seller is charged on agree.
    return MarketPrices::GetTotal(offer.ItemCount, offer.RewardUnitValue).value_or(0);
}

// Gives the goods to the buyer, or back to a seller who withdraws the offer. The offer carries the
// skin colours, because a unique item leaves the seller's bag when it is offered.
void Deliver(VtDBUser& user, const VtDBMarketItem& offer) {
    AddItemToInventory(user, offer.ItemId, offer.ItemCount, false, nullptr, offer.SkinColorIdA, offer.SkinColorIdB);
}

VtCmdResult ListMyOffers(const REQ_MARKET_MY_LIST& req) {
    return AnswerPlayer<RES_MARKET_MY_LIST>(req, [](VtDBUser& user, RES_MARKET_MY_LIST& res) {
        res.dbMarket = user.Market;
        return SUCCESS;
    });
}

VtCmdResult Offer(const REQ_MARKET_SIGNUP& req) {
    return AnswerPlayer<RES_MARKET_SIGNUP>(req, [&](VtDBUser& user, RES_MARKET_SIGNUP& res) {
        const Row<DBC_ItemData> item = DBC_ItemData::GetData(req.ItemId, false);
        const Row<DBC_MarketExpandData> stall = DBC_MarketExpandData::GetData(user.Market->MarketExpandId, false);
        if (!item || !item->IsTrade || req.ItemCount < 1 || !stall) return INVALID_PARAM;
        // With a limit of 5, an offer is accepted while 4 are listed and refused while 5 are. Sold
        // offers count as well until TakeProceeds removes them.
        if (std::ssize(user.Market->m_MyMarketProducts) >= stall->MaxCnt) return INVALID_PARAM;
        const MarketPrices::Range prices = MarketPrices::GetRange(*item);
        // Both ends of the price range are allowed.
        if (req.RewardUnitValue < prices.minimum || req.RewardUnitValue > prices.maximum) return INVALID_PARAM;

        // This stays at its default values for stackable items, so that the call to AddMarketItem
        // below works for both kinds.
        VtDBUniqItem cloth;
        if (IsUniqueItem(req.ItemId)) {
            const VtDBUniqItem* owned = user.Inventory->m_InventoryBuffItemDict.Find(req.ItemUniqueKey);
            // The key must lead to an item with the requested id, because the price range was
            // checked for that id. A key stands for a single item, so the count has to be 1.
            if (!owned || owned->Item_ID != req.ItemId || req.ItemCount != 1) return NOT_ENOUGH_ITEM;
            if (owned->AvatarId != 0) return MARKET_DRESSROOMITEM_EQUIPED;
            // The item is copied before it is removed, because `owned` points into the dictionary
            // that loses the entry.
            cloth = *owned;
            RemoveUniqItem(*user.Inventory, req.ItemUniqueKey);
        } else if (!SubtractItem(*user.Inventory, req.ItemId, req.ItemCount)) {
            return NOT_ENOUGH_ITEM;
        }
        res.AddMarketItem =
            AddMarketItem(user, req.ItemId, req.ItemCount, req.RewardUnitValue, cloth.SkinColorIdA, cloth.SkinColorIdB);
        // The first deed is noted without a count and the second with the number of pieces, so an
        // offer of 20 pieces passes 20 only to the second.
        NoteDeed(user, res, Ref_StepType::MARKET_SELL, req.ItemId);
        NoteDeed(user, res, Ref_StepType::MARKET_SELL_ITEM, req.ItemId, req.ItemCount);
        return SUCCESS;
    });
}

// Withdraws an offer from the market. If it has already been sold, the reply says so.
VtCmdResult Withdraw(const REQ_MARKET_CANCEL& req) {
    return AnswerPlayer<RES_MARKET_CANCEL>(req, [&](VtDBUser& user, RES_MARKET_CANCEL& res) {
        const VtDBMarketItem* found = user.Market->m_MyMarketProducts.Find(req.MarketUniqueKey);
        if (!found) return MARKET_NOT_FOUND_CONTENTS;
        // A copy is needed, because the entry that `found` points to is removed further down.
        const VtDBMarketItem offer = *found;
        res.Remove_MarketUniqueKey = req.MarketUniqueKey;
        res.MarketItemState = offer.MarketItemState;
        // A sold offer stays in the list for TakeProceeds. The goods already belong to the buyer,
        // so nothing is returned and no fee is taken.
        if (offer.MarketItemState == eMarketItemState::IsAlreadySell) return SUCCESS;
        // The fee is paid in gold before the goods come back. A seller who cannot pay it keeps the
        // offer on the market.
        if (!PayIfNotFree(*user.Profile, Ref_PriceType::GOLD, MarketPrices::GetCancelFee(TotalOf(offer))))
            return NOT_ENOUGH_PRICE;
        Deliver(user, offer);
        RemoveMarketItem(*user.Market, req.MarketUniqueKey);
        return SUCCESS;
    });
}

VtCmdResult TakeProceeds(const REQ_MARKET_RECEIVE_REWARD& req) {
    return AnswerPlayer<RES_MARKET_RECEIVE_REWARD>(req, [&](VtDBUser& user, RES_MARKET_RECEIVE_REWARD& res) {
        const VtDBMarketItem* found = user.Market->m_MyMarketProducts.Find(req.MarketUniqueKey);
        if (!found || found->MarketItemState != eMarketItemState::IsAlreadySell) return MARKET_NOT_FOUND_CONTENTS;
        const VtDBMarketItem offer = *found;
        // The commission is taken here and not at the purchase. If the buyer paid 1000 and the
        // commission is 50, the seller receives 950.
        AddGold(*user.Profile, TotalOf(offer) - MarketPrices::GetCommission(TotalOf(offer)));
        RemoveMarketItem(*user.Market, req.MarketUniqueKey);
        res.Remove_MarketUniqueKey = req.MarketUniqueKey;
        NoteDeed(user, res, Ref_StepType::MARKET_SELL_FINISH, offer.ItemId);
        return SUCCESS;
    });
}

VtCmdResult OpenMarketSlot(const REQ_MARKET_OPEN_SLOT& req) {
    return AnswerPlayer<RES_MARKET_OPEN_SLOT>(req, [](VtDBUser& user, RES_MARKET_OPEN_SLOT& res) {
        const Row<DBC_MarketExpandData> next = DBC_MarketExpandData::GetData(user.Market->MarketExpandId + 1, false);
        // The slot is opened before the payment, and `next` was read before that, while the id
        // still named the old step. If the payment fails, the opened slot must not be stored.
        if (!next || !MarketOpenSlot(*user.Market)) return INVALID_PARAM;
        if (!PayIfNotFree(*user.Profile, next->BuyPriceType, next->BuyPriceValue)) return NOT_ENOUGH_PRICE;
        // The id is read after MarketOpenSlot, so the reply carries the market's new step.
        res.NextMarketExpandId = user.Market->MarketExpandId;
        return SUCCESS;
    });
}

VtCmdResult CountOffers(const REQ_MARKET_PRODUCT_LIST& req) {
    RES_MARKET_PRODUCT_LIST res;
    // Items without offers are entered too, with a count of 0.
    for (const int32_t itemId : req.ProductItemIdList)
        res.ProductItemIdDict.Set(itemId, VtNetFunction::GetSignMarketItemCount(req.userId, itemId));
    return VtCmdResult(std::move(res));
}

VtCmdResult ListOffers(const REQ_MARKET_PRODUCT_DETAIL& req) {
    RES_MARKET_PRODUCT_DETAIL res;
    res.ItemId = req.ItemId;
    VtNetFunction::SearchSignMarketItem(req.userId, req.ItemId, res.UserProductDict, res.UserProfileDict);
    return VtCmdResult(std::move(res));
}

// Buys another player's offer. If this fails, neither player's data changes. The seller collects the gold later.
VtCmdResult Purchase(const REQ_MARKET_PURCHASE& req) {
    return AnswerPlayer<RES_MARKET_PURCHASE>(req, [&](VtDBUser& user, RES_MARKET_PURCHASE& res) {
        std::optional<VtDBUser> seller;
        // The seller stays empty when the offer belongs to the buyer, so players cannot buy from
        // themselves; they get the same answer as for an offer that is gone.
        if (req.MarketUserID != req.userId) seller = VtNetFunction::GetUserInfo(req.MarketUserID, false);
        VtDBMarketItem* offer = seller ? seller->Market->m_MyMarketProducts.Find(req.MarketUniqueKey) : nullptr;
        res.Remove_MarketUniqueKey = req.MarketUniqueKey;
        // The reply starts out as "already sold" and changes to Normal only once the purchase has
        // gone through. An offer that is missing or taken is thus a successful request with that
        // state, not an error.
        res.MarketItemState = eMarketItemState::IsAlreadySell;
        if (!offer || offer->MarketItemState != eMarketItemState::Normal) return SUCCESS;
        if (!PayIfNotFree(*user.Profile, Ref_PriceType::GOLD, TotalOf(*offer))) return NOT_ENOUGH_PRICE;
        Deliver(user, *offer);
        // The offer is marked as sold and not removed, because TakeProceeds needs it to work out
        // the gold.
        offer->MarketItemState = eMarketItemState::IsAlreadySell;
        offer->PurchaseUserNickName = user.Profile->NickName;
        offer->PurchaseUserProfileUrl = user.Profile->ProfileUrl;
        res.MarketItemState = eMarketItemState::Normal;
        res.PurchaseItemId = offer->ItemId;
        NoteDeed(user, res, Ref_StepType::MARKET_BUY, offer->ItemId);
        NoteDeed(user, res, Ref_StepType::MARKET_BUY_ITEM, offer->ItemId, offer->ItemCount);
        // The seller is a separate object that is written back here. This is the last step, after
        // the only refusal, so a buyer who cannot pay leaves the seller's stored data untouched.
        VtNetFunction::SaveUserInfo(*seller, false);
        return SUCCESS;
    });
}

// Perfumes

VtCmdResult PutPerfumeOn(const REQ_USE_PERFUME& req) {
    return AnswerPlayer<RES_USE_PERFUME>(req, [&](VtDBUser& user, RES_USE_PERFUME& res) {
        const auto result = UsePerfume(*user.Perfume, req.ItemId, req.RemoveItemId);
        // One piece of the perfume is used up. If the bag has none, the answer is NotSlotItem,
        // although UsePerfume has already run on `user`.
        if (!SubtractItem(*user.Inventory, req.ItemId)) return RES_USE_PERFUME_eResult::NotSlotItem;
        NoteDeed(user, res, Ref_StepType::USE_ITEM, req.ItemId);
        res.Perfume = user.Perfume;
        return result;
    });
}

VtCmdResult TakePerfumeOff(const REQ_REMOVE_PERFUME& req) {
    return AnswerPlayer<RES_REMOVE_PERFUME>(req, [&](VtDBUser& user, RES_REMOVE_PERFUME& res) {
        const auto result = RemovePerfume(*user.Perfume, req.itemId);
        res.Perfume = user.Perfume;
        return result;
    });
}

VtCmdResult DropPerfumes(const REQ_EXPIRED_PERFUME& req) {
    return AnswerPlayer<RES_EXPIRED_PERFUME>(req, [](VtDBUser& user, RES_EXPIRED_PERFUME& res) {
        // The lambda does not look at the request: which perfumes go is decided from the player's
        // stored ones alone.
        ExpiredPerfume(*user.Perfume);
        res.Perfume = user.Perfume;
        return RES_EXPIRED_PERFUME_eResult::Success;
    });
}

// As in the timeline rules, a handler is known to the local server only through this list.
const LocalRules rules{BuyGoods,     PlaceGoods,     ListSets,       BuySet,      BuyPieces,
                       ListNpcGoods, EndNpcWait,     ListMyOffers,   Offer,       Withdraw,
                       TakeProceeds, OpenMarketSlot, CountOffers,    ListOffers,  Purchase,
                       ChoosePrize,  PutPerfumeOn,   TakePerfumeOff, DropPerfumes};

}  // namespace
