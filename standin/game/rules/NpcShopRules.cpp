// The NPC shop. It offers each player new goods every day. Goods that the player buys are then sold out for a while.
#include <random>

#include "core/settings/VtServerConstants.h"
#include "data/rules/NpcShopTerms.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/Type_ShopType.h"
#include "generated/net/player.h"
#include "standin/game/Checks.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/player/Wallet.h"
#include "standin/game/Rules.h"
#include "standin/game/trade/NpcShop.h"

struct NpcShopRecord {
    int64_t dayEnd = 0;  // the goods are for the day that ends at this time
    int32_t level = 0;   // the player's level when the game last asked for the day's goods; 0 if it hasn't yet
    int32_t draws = 0;   // how many times new goods were chosen at random today
    List<UserNpcShopItem> goods = List<UserNpcShopItem>::Empty();
    RECORD_TYPE(NpcShopRecord)
};
DESCRIBE(NpcShopRecord, void, FIELD(dayEnd), FIELD(level), FIELD(draws), FIELD(goods))

namespace {

UserGameData& GameData(RequestContext& context) { return *InfoOf(context).gameData; }

double SecondsToWait(const UserNpcShopItem& entry, Date now) {
    const Row<DBC_ShopGoods> goods = DBC_ShopGoods::GetData(entry.shopId, false);
    if (!goods || entry.prevBuyTime == 0) return 0;
    return std::chrono::duration<double>(NpcShopTerms::StockEndTime(*goods, entry.prevBuyTime) - now).count();
}

// Replaces the goods that are not sold out. The random seed is the day, so all players start a day with the same goods.
void Draw(NpcShopRecord& shop, Date now) {
    std::erase_if(shop.goods, [](const UserNpcShopItem& entry) { return entry.prevBuyTime == 0; });
    std::mt19937 generator(uint32_t(shop.dayEnd / 1000 + shop.draws++));
    const int day = now.UtcToKorean().DayOfWeek();
    // A weighted lottery: each item gets a random time, and the shortest times win. Items with a higher rate get
    // shorter times on average.
    std::multimap<double, int32_t> queue;
    for (const Row<DBC_ShopGoods> goods : DBC_ShopGoods::GetAll()) {
        if (goods->ShopType != Type_ShopType::NPCSHOP || goods->IsTestData) continue;
        if (std::ranges::count(shop.goods, goods->ShopID, &UserNpcShopItem::shopId) > 0) continue;
        if (NpcShopTerms::IsAppointed(*goods, day))
            queue.emplace(-1, goods->ShopID);
        else if (const int32_t* rate = goods->DailyRateArray.At(day); rate && *rate > 0)
            queue.emplace(std::exponential_distribution<double>(*rate)(generator), goods->ShopID);
    }
    for (const auto& [time, goodsId] : queue)
        if (std::ssize(shop.goods) < npcShopSize) shop.goods.emplace_back().shopId = goodsId;
}

// Restocks the shop and returns it. Sold-out goods come back after a while, and each day brings new goods.
NpcShopRecord& OpenShop(RequestContext& context) {
    const UserGameData& data = GameData(context);
    NpcShopRecord& shop = context.player.Own<NpcShopRecord>();
    for (UserNpcShopItem& entry : shop.goods)
        if (SecondsToWait(entry, context.now) <= 0) entry.prevBuyTime = 0;
    if (shop.dayEnd != data.dailyResetTime) shop = {.dayEnd = data.dailyResetTime};
    if (shop.draws == 0) Draw(shop, context.now);
    return shop;
}

GetNpcShopGoodsRes GetNpcShopGoods(RequestContext& context, const GetNpcShopGoodsReq& req) {
    static const VtServerConstants constants;
    NpcShopRecord& shop = OpenShop(context);
    UserGameData& data = GameData(context);
    // The first list of each day is free, even if the request asks for a paid refresh.
    const bool isPaid = req.isForceUpdate && shop.level != 0;
    if (isPaid) {
        Require(std::ranges::count(shop.goods, 0, &UserNpcShopItem::prevBuyTime) > 0);
        Charge(data, Ref_PriceType::HEART, constants.SHOPNPC_GOODSLIST_IMMEDIATELY_UPDATE_PRICE());
    }
    const int32_t lastLevel = std::exchange(shop.level, data.level);
    if (isPaid || (lastLevel != 0 && lastLevel != data.level)) Draw(shop, context.now);
    GetNpcShopGoodsRes res;
    res.money = GetMoney(data);
    res.npcShopItems = shop.goods;
    return res;
}

// Brings sold-out goods back at once, for a price. Charges nothing if the goods are already back.
SetStockTimeOfNpcShopRes SetStockTime(RequestContext& context, const SetStockTimeOfNpcShopReq& req) {
    UserNpcShopItem& entry = FindNpcOffer(context, req.shopId);
    const Row<DBC_ShopGoods> goods = DBC_ShopGoods::GetData(req.shopId, false);
    Require(goods && goods->IsPass);
    const double seconds = SecondsToWait(entry, context.now);
    if (seconds > 0 &&
        !Pay(GameData(context), Ref_PriceType(goods->PassPriceType), NpcShopTerms::PassPrice(*goods, seconds)))
        throw Refusal{Ref_CmdResult::NOT_ENOUGH_PRICE};
    entry.prevBuyTime = 0;
    SetStockTimeOfNpcShopRes res;
    res.money = GetMoney(GameData(context));
    res.npcShopId = req.shopId;
    res.buyTime = context.now.ToUnixMilliseconds();
    return res;
}

const Rules rules{GetNpcShopGoods, SetStockTime};

}  // namespace

UserNpcShopItem& FindNpcOffer(RequestContext& context, int32_t goodsId) {
    List<UserNpcShopItem>& goods = OpenShop(context).goods;
    const auto found = std::ranges::find(goods, goodsId, &UserNpcShopItem::shopId);
    if (found == goods.end()) throw Refusal{Ref_CmdResult::NIMBO_NOTEXISTDATA};
    return *found;
}
