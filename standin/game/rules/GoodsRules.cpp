// Sells goods and bundles of currency. Goods go into the bag, or the player places them at once.
#include "generated/data/DBC_FieldList.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_ShopGoods.h"
#include "generated/enums/Type_BuyMethodType.h"
#include "generated/enums/Type_FieldType.h"
#include "generated/enums/Type_ShopType.h"
#include "generated/net/field.h"
#include "generated/net/items.h"
#include "generated/net/pet.h"
#include "generated/net/player.h"
#include "standin/game/Checks.h"
#include "standin/game/goals/Goals.h"
#include "standin/game/homes/Crops.h"
#include "standin/game/homes/Decoration.h"
#include "standin/game/homes/LayoutEdit.h"
#include "standin/game/homes/Placement.h"
#include "standin/game/player/Bag.h"
#include "standin/game/player/Overflow.h"
#include "standin/game/player/Pets.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/player/Wallet.h"
#include "standin/game/Rules.h"
#include "standin/game/trade/Goods.h"
#include "standin/game/trade/NpcShop.h"
#include "standin/game/trade/Promotions.h"
#include "standin/game/trade/Sets.h"

namespace {

// The most copies that a player can buy and place in one request.
constexpr size_t mostCopies = 1000;

// Requiring the right shop keeps goods of one shop from being bought through another, which would
// skip that shop's own rules, such as the single sale of an NPC offer.
const DBC_ShopGoods& RequireGoods(int32_t goodsId, Type_ShopType shop) {
    const Row<DBC_ShopGoods> goods = DBC_ShopGoods::GetData(goodsId, false);
    if (!goods || goods->ShopType != shop) throw Refusal{Ref_CmdResult::UNKNOWN_ITEM};
    return *goods;
}

// An item that isn't shown gets the same refusal as one that doesn't exist.
const DBC_ItemData& RequireItem(const DBC_ShopGoods& goods) {
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(goods.ItemId, false);
    if (!item || !item->IsShow) throw Refusal{Ref_CmdResult::UNKNOWN_ITEM};
    return *item;
}

// The player's wallet as it will be after paying.
UserGameData AfterPaying(const UserInfo& info, const DBC_ItemData& item, int64_t total) {
    // Charges a copy, so the player's money is untouched until the caller assigns the result.
    // Callers can still refuse in between.
    UserGameData wallet = *info.gameData;
    Charge(wallet, item.BuyPriceType, total);
    return wallet;
}

// Shared by normal goods, set pieces, NPC goods and promotions. The caller picks the item and
// count; this method checks the price and hands over a pet, clothing or a stack. The require
// parameter replaces the check of whether the player may buy: SellPromotion passes a different
// one, and the rest use RequireBuyable.
BuyGoodsRes SellIntoBag(RequestContext& context, const DBC_ItemData& item, int32_t count, int64_t sentTotal,
                        decltype(RequireBuyable)* require = RequireBuyable) {
    Require(!item.IsUnique || count == 1);  // the reply has room for only one piece of clothing
    require(context.player, item, count);
    UserInfo& info = *context.player.info;
    const UserGameData wallet = AfterPaying(info, item, RequireTotal(item, count, sentTotal));

    BuyGoodsRes res;
    if (item.GetPetId > 0) res.addedUserPetInfo = GivePet(context, item.GetPetId);  // refuses if the pet house is full
    // The wallet is replaced only after GivePet, so a player whose pet house is full doesn't pay.
    info.gameData = wallet;
    if (item.GetPetId > 0) {
        // GivePet has already put the pet into the pet house.
    } else if (item.IsUnique) {
        // If GiveCloth returns null, the reply simply has no clothing in it.
        if (const UserDressroomItem* cloth = GiveCloth(context, item.ItemId)) res.dressroomItem = *cloth;
    } else {
        Bag bag(info);
        GiveStack(context, bag, item.ItemId, count);
        bag.Commit();
        // Read after Commit, so the reply holds the stack as it now stands in the bag, not just
        // the count bought.
        if (const UserStackItem* stack = info.stackItemInventory.Find(item.ItemId)) res.stackItemInventory = *stack;
    }
    Note(context, Ref_StepType::BUY_ITEM, item.ItemId, count);
    res.money = GetMoney(wallet);
    return res;
}

// Sells a promotion's item, even if the item is still locked in the shop.
BuyGoodsRes SellPromotion(RequestContext& context, const BuyGoodsReq& req) {
    BuyGoodsRes res =
        SellIntoBag(context, RequirePromotedItem(context, req), 1, req.totalItemPrice, RequireWithinLimit);
    // Counted only after the sale went through, so a refused purchase doesn't use up the
    // promotion.
    ++context.player.Own<PromotionRecord>().bought[req.popupPromotionId];
    return res;
}

BuyGoodsRes SellGoods(RequestContext& context, const BuyGoodsReq& req, Type_ShopType shop) {
    const DBC_ShopGoods& goods = RequireGoods(req.shopId, shop);
    const DBC_ItemData& item = RequireItem(goods);
    // The count comes from the goods row, not from the request. The shopId is filled in
    // afterwards, because SellIntoBag knows only the item.
    BuyGoodsRes res = SellIntoBag(context, item, goods.ItemValue, req.totalItemPrice);
    res.shopId = goods.ShopID;
    return res;
}

// Sells goods of the NPC shop. If they are sold out, the request still succeeds, and the reply tells the game when they
// come back.
BuyGoodsRes SellNpcGoods(RequestContext& context, const BuyGoodsReq& req) {
    // A reference, so that setting prevBuyTime below changes the player's offer itself.
    UserNpcShopItem& offer = FindNpcOffer(context, req.shopId);
    BuyGoodsRes res;
    // A prevBuyTime of 0 means that the offer hasn't been bought yet. Any other value means sold
    // out, and then neither money nor goods change hands.
    if (offer.prevBuyTime != 0) {
        res.reason = "INVALID_STOCKTIME";
    } else {
        res = SellGoods(context, req, Type_ShopType::NPCSHOP);
        // Set after SellGoods, which throws on a refusal, so a failed purchase leaves the offer
        // open.
        offer.prevBuyTime = context.now.ToUnixMilliseconds();
        Note(context, Ref_StepType::BUY_NPC_ITEM, DBC_ShopGoods::GetData(req.shopId, false)->ItemId);
    }
    // Comes last for two reasons: SellGoods replaces the whole reply, and the offer must already
    // carry its new prevBuyTime.
    res.npcShopItem = offer;
    return res;
}

// The first match decides: a request marked CashPromotion is treated as a promotion even if it
// also names a set. Whatever matches none of the special cases must be goods of the normal shop.
BuyGoodsRes BuyGoods(RequestContext& context, const BuyGoodsReq& req) {
    if (req.buyPlaceType == int32_t(Goods_BuyPlaceType::CashPromotion)) return SellPromotion(context, req);
    if (req.shopSetId != 0)
        return SellIntoBag(context, RequireSetPiece(context, req.shopSetId, req.itemId, req.itemValue), req.itemValue,
                           req.totalItemPrice);
    if (req.buyPlaceType == int32_t(Goods_BuyPlaceType::NpcShop_Inven)) return SellNpcGoods(context, req);
    return SellGoods(context, req, Type_ShopType::NORMALSHOP);
}

BuyCashGoodsRes BuyCashGoods(RequestContext& context, const BuyCashGoodsReq& req) {
    const DBC_ShopGoods& goods = RequireGoods(req.shopId, Type_ShopType::MONEYSHOP);
    const DBC_ItemData& bundle = RequireItem(goods);
    const int32_t count = goods.ItemValue;
    // The player buys one bundle per request. How much is in it comes from the goods row, through
    // count.
    Require(req.itemValue == 1);
    RequireBuyable(context.player, bundle, count);
    UserInfo& info = *context.player.info;
    // The price is taken before the contents are added, so a bundle can't help to pay for itself.
    UserGameData wallet = AfterPaying(info, bundle, RequireTotal(bundle, count, req.totalItemPrice));
    // All contents are multiplied by count: with a count of 3 and 100 gold in the bundle, the
    // player gets 300. Widening to 64 bits first keeps large products from overflowing.
    AddTo(wallet.gold, int64_t(count) * bundle.GetGoldValue);
    AddTo(wallet.heart, int64_t(count) * bundle.GetHeartValue);
    AddTo(wallet.starJewel, int64_t(count) * bundle.GetStarJewelValue);
    AddTo(wallet.cashPay, int64_t(count) * bundle.GetPayCashValue);
    AddTo(wallet.cashFree, int64_t(count) * bundle.GetFreeCashValue);
    Bag bag(info);
    // Ids and amounts are parallel lists. If one is longer, its surplus entries are ignored.
    for (size_t i = 0; i < std::min(bundle.GetItemIdArray.size(), bundle.GetItemValueArray.size()); ++i)
        GiveStack(context, bag, bundle.GetItemIdArray[i], count * bundle.GetItemValueArray[i]);

    BuyCashGoodsRes res;
    // The bag and the wallet are stored together, after the last step that prepares them.
    res.modifiedStackItems = bag.Commit();
    info.gameData = wallet;
    res.shopId = goods.ShopID;
    res.itemId = bundle.ItemId;
    Note(context, Ref_StepType::BUY_CURRENCY_ITEM, bundle.ItemId, count);
    res.userMoney = GetMoney(wallet);
    return res;
}

// Finds the goods for an item that the player buys by placing it. Looks first in the main shop, then in the NPC shop.
const DBC_ShopGoods& RequireGoodsToPlace(int32_t itemId) {
    // The shops form the outer loop, so a match in the main shop wins even if the NPC shop's row
    // comes earlier in the table. Only goods with BUYEDITMODE count.
    for (const Type_ShopType shop : {Type_ShopType::NORMALSHOP, Type_ShopType::NPCSHOP})
        for (const Row<DBC_ShopGoods> goods : DBC_ShopGoods::GetAll())
            if (goods->ItemId == itemId && goods->ShopType == shop &&
                goods->BuyMethodType == Type_BuyMethodType::BUYEDITMODE)
                return *goods;
    throw Refusal{Ref_CmdResult::UNKNOWN_ITEM};
}

// Returns the field of a zone. Refuses rooms, since the shop places its goods outdoors only.
const UserField& RequireOutdoorField(const UserFieldData& home, int32_t zoneSeq) {
    const auto zone = std::ranges::find(home.zones, zoneSeq, &UserZone::zoneSeq);
    if (zone == home.zones.end()) throw Refusal{Ref_CmdResult::INVALID_ZONE};
    const auto field = std::ranges::find(home.fields, zone->fieldSeq, &UserField::fieldSeq);
    // A zone whose field is missing gives a null row, which the next line refuses together with
    // rooms.
    const Row<DBC_FieldList> row = field != home.fields.end() ? DBC_FieldList::GetData(field->fieldId, false) : nullptr;
    if (!row || row->FieldType == Type_FieldType::Room) throw Refusal{Ref_CmdResult::UNKNOWN_FIELD};
    return *field;
}

// Describes the bought copies as a layout edit, as if the player placed them from the bag.
FieldEditReq AsLayout(const List<ContinuousBuyGoods>& copies, int32_t fieldSeq) {
    FieldEditReq layout;
    layout.fieldSeq = fieldSeq;
    for (const ContinuousBuyGoods& copy : copies) {
        UserFieldObjectEx& entry = layout.deployNewFieldObjects.emplace_back();
        // Numbers the copies from 1, since the size is read after the new entry was added. Each
        // copy thus has its own key within the layout.
        entry.clientKey = int64_t(layout.deployNewFieldObjects.size());
        UserFieldObject& object = entry.fieldObject.Make();
        object.itemId = copy.itemId;
        object.zoneSeq = copy.zoneSeq;
        object.parentId = copy.parentId;
        object.posX = copy.posX;
        object.posY = copy.posY;
        object.isFlip = copy.isFlip;
    }
    return layout;
}

// Buys copies of a single item and places them in one step. The new layout is built in a copy of
// the home and the payment in a copy of the wallet. Both replace the player's data near the end,
// after the checks of price, places and decoration, so a refusal leaves neither unpaid furniture
// nor a payment without furniture.
ContinuousBuyGoodsRes ContinuousBuy(RequestContext& context, const ContinuousBuyGoodsReq& req) {
    const List<ContinuousBuyGoods>& copies = req.continuousBuyGoodsList;
    Require(!copies.empty() && copies.size() <= mostCopies);
    const DBC_ShopGoods& goods = RequireGoodsToPlace(copies[0].itemId);
    const DBC_ItemData& item = RequireItem(goods);
    // Throws if the NPC shop doesn't offer these goods. They stay on offer after the purchase, because
    // ContinuousBuyGoodsRes can't report that they are sold out.
    if (goods.ShopType == Type_ShopType::NPCSHOP) FindNpcOffer(context, goods.ShopID);
    // Checks all copies together. One by one, each could pass while their sum goes over a limit.
    RequireBuyable(context.player, item, int64_t(copies.size()));
    int64_t total = 0;
    for (const ContinuousBuyGoods& copy : copies) {
        // The goods were looked up for the first copy only, so every other copy must be of the
        // same item.
        Require(copy.itemId == item.ItemId && copy.itemValue == 1);
        // Each copy's price is checked by itself and then added: three copies at 200 make 600,
        // charged once below.
        total += RequireTotal(item, 1, copy.totalItemPrice);
    }
    UserInfo& info = *context.player.info;
    const UserGameData wallet = AfterPaying(info, item, total);

    const UserFieldData& before = *context.player.fields;
    // The first copy's zone decides which field is being edited.
    const UserField& field = RequireOutdoorField(before, copies[0].zoneSeq);
    // The last argument acts as the stock that the layout may draw on, exactly as many as were
    // bought. The player's real bag isn't involved.
    LayoutEdit edit(AsLayout(copies, field.fieldSeq), before.zones, before.velmoraFieldObjects,
                    {{item.ItemId, int32_t(copies.size())}});
    CheckPlaces(field.fieldId, field.fieldSeq, before.zones, before.velmoraFieldObjects, edit.objects);
    UserFieldData home = before;
    home.velmoraFieldObjects = std::move(edit.objects);
    ContinuousBuyGoodsRes res;
    res.decoInfo = CalculateDecoInfo(info, home);
    // Compares the decoration before and after. The last argument says whether the item itself has
    // negative points.
    CheckDecoration(CalculateDecoInfo(info, before), *res.decoInfo, item.DecoPoint < 0);

    // The list holds old and new objects, and only the added ones may start producing and go into
    // the reply. StartProducing comes before the copy, so the reply shows its effect.
    for (UserFieldObject& object : home.velmoraFieldObjects) {
        if (!edit.changedObjects.added.Contains(object.id)) continue;
        StartProducing(context, object);
        res.fieldObjectList.push_back(object);
    }
    *context.player.fields = std::move(home);
    info.gameData = wallet;
    res.money = GetMoney(wallet);
    Note(context, Ref_StepType::BUY_ITEM, item.ItemId, std::ssize(copies));
    // A purchase from the NPC shop counts for both kinds of goal, as it does in SellNpcGoods.
    if (goods.ShopType == Type_ShopType::NPCSHOP) Note(context, Ref_StepType::BUY_NPC_ITEM, item.ItemId);
    return res;
}

GetGoodsDiscountRateRes GetGoodsDiscountRate(RequestContext&, const GetGoodsDiscountRateReq&) {
    GetGoodsDiscountRateRes res;
    res.goodsDiscountRateInfo = GetDiscounts();
    return res;
}

const Rules rules{BuyGoods, BuyCashGoods, ContinuousBuy, GetGoodsDiscountRate};

}  // namespace
