// The analytics reports about lucky boxes, and about the square's work table and exchange machine.
#include "core/text/VtUtilText.h"
#include "game/analytics/TallyPlayManager.h"
#include "game/analytics/TPRecords.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_LuckyBoxInfo.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/TPEntity.h"
#include "generated/enums/Type_LBBuyPriceType.h"
#include "generated/net/items.h"
#include "generated/net/player.h"
#include "generated/net/shop.h"

namespace {

constexpr const char* bonus_category_slug_luckybox = "깜짝머신";
constexpr const char* from_slug_luckybox_free = "무료";
constexpr const char* where_to_category_slug_robin = "로빈샵 전용 작업 테이블";
constexpr const char* where_to_category_slug_exchange = "물품수집기";
constexpr size_t NamedExchanges = 3;

// Fixes the category to the lucky box machine, so a caller picks just the entity and the slug. The
// ticket purchase builds one source by hand, because there the category is the box's name.
TPSource Machine(TPEntity entity, const std::string& slug) { return {entity, bonus_category_slug_luckybox, slug}; }

}  // namespace

// A free box is reported as a chain of three: a bonus named after the box, the box gained through
// that bonus, and the reward gained by opening the box. The money argument has no name because no
// currency is reported here.
void TallyPlayManager::TPStashMachine_BuyLuckyBox_Free(const BuyFreeLuckyBoxReq& req, const BuyFreeLuckyBoxRes& res,
                                                       const UserMoney&) {
    const Row<DBC_LuckyBoxInfo> box = DBC_LuckyBoxInfo::GetData(req.luckyBoxId, true);
    if (!box) return;
    TPStash_GetBonus(box->GetLBName(), bonus_category_slug_luckybox);
    TPStash_GetRandomBox(box->GetLBName(), 1, Machine(TPEntity::GetBonus, from_slug_luckybox_free));
    TPStash_GetRandomBoxReward(res.rewardId, Machine(TPEntity::OpenRandomBox, box->GetLBName()));
    UploadData();
}

void TallyPlayManager::TPStashMachine_BuyLuckyBox_Ticket(const BuyLuckyBoxTicketReq& req,
                                                         const BuyLuckyBoxTicketRes& res,
                                                         const UserMoney& adjustMoney) {
    const Row<DBC_LuckyBoxInfo> box = DBC_LuckyBoxInfo::GetData(req.luckyBoxId, true);
    // A missing box row also leaves `ticket` null, so the one check below covers both lookups, and
    // `box` can be dereferenced after it.
    const Row<DBC_ItemData> ticket = box ? DBC_ItemData::GetData(box->LBTicketItemId, true) : nullptr;
    if (!ticket) return;
    const TPSource paid{TPEntity::UseToken, box->GetLBName(), GetTPGameDataName(ticket)};
    // The table gives the tickets for one box, so the total depends on the number of boxes: 2
    // tickets per box and a count of 10 are reported as 20.
    TPStash_UseItem(req.ticketItemId, float(box->LBTicketItemCnt * req.count),
                    Machine(TPEntity::GetRandomBox, box->GetLBName()));
    TPStash_GetRandomBox(box->GetLBName(), float(req.count), paid);
    TPStash_GetRandomBoxReward(res.rewardIds, Machine(TPEntity::OpenRandomBox, box->GetLBName()));
    // Points that come with the purchase are a gain, reported against the same source as the
    // boxes. Zero or a negative change adds no entry.
    if (adjustMoney.mPoint > 0) TPStash_GetCurrencyByPriceType(Ref_PriceType::MPOINT, float(adjustMoney.mPoint), paid);
    UploadData();
}

// Reports the list price, even during a sale.
void TallyPlayManager::TPStashMachine_BuyLuckyBox_Goods(const BuyLuckyBoxMoneyReq& req, const BuyLuckyBoxMoneyRes& res,
                                                        const UserMoney& adjustMoney) {
    const Row<DBC_LuckyBoxInfo> box = DBC_LuckyBoxInfo::GetData(req.luckyBoxId, true);
    if (!box) return;
    const TPSource paid = Machine(TPEntity::UseCurrency, Value::Of(box->LBBuyPriceType).ToString());
    TPStash_UseCurrencyByPriceType(GetPriceType(Ref_PriceType(box->LBBuyPriceType)),
                                   float(req.count == 10 ? box->LBBuyPriceValue_10 : box->LBBuyPriceValue_1),
                                   Machine(TPEntity::GetRandomBox, box->GetLBName()));
    TPStash_GetRandomBox(box->GetLBName(), float(req.count), paid);
    TPStash_GetRandomBoxReward(res.rewardIds, Machine(TPEntity::OpenRandomBox, box->GetLBName()));
    if (adjustMoney.mPoint > 0) TPStash_GetCurrencyByPriceType(Ref_PriceType::MPOINT, float(adjustMoney.mPoint), paid);
    UploadData();
}

void TallyPlayManager::TPStashMachine_BuyLuckyBox_Goods_MPoint(const BuyLuckyBoxGoodsReq& req,
                                                               const BuyLuckyBoxGoodsRes&,
                                                               const UserMoney& adjustMoney) {
    const Row<DBC_LuckyBoxInfo> box = DBC_LuckyBoxInfo::GetData(req.luckyBoxId, true);
    if (!box) return;
    // Unlike the other purchases, this one takes the reward from the request, leaves the response
    // unread and reports no gained box, just the payment and the reward.
    TPStash_UseCurrency(adjustMoney, Machine(TPEntity::GetRandomBox, box->GetLBName()));
    TPStash_GetRandomBoxReward(req.luckyBoxRewardId, Machine(TPEntity::OpenRandomBox, box->GetLBName()));
    UploadData();
}

void TallyPlayManager::TPStashSquare_ItemMake(const TPCraftInfo& craftInfo, const UserMoney& adjustMoney) {
    const Row<DBC_ItemData> product = DBC_ItemData::GetData(craftInfo.itemId, true);
    if (!product) return;
    // One source describes the whole craft. The product's type decides the entity and its name is
    // the slug, so the money, the used materials and the product can be matched.
    const TPSource craft{GetTPGetItemEntity(GetTPItemType(product)), where_to_category_slug_robin,
                         GetTPGameDataName(product)};
    TPStash_UseCurrency(adjustMoney, craft);
    for (const auto& [itemId, count] : craftInfo.materialItemID_CountDic) {
        // Materials of a usable type count as used for this craft and carry the source. Other
        // materials are reported as dismissed, which takes no source.
        if (GetTPIsUsableItemType(GetTPItemType(DBC_ItemData::GetData(itemId, true))))
            TPStash_UseItem(itemId, float(count), craft);
        else
            TPStash_DismissItem(itemId, float(count));
    }
    TPStash_GetItem(craftInfo.itemId, float(craftInfo.itemCount), craft);
    UploadData();
}

void TallyPlayManager::TPStashSquare_ItemExchange(const List<ExchangeItemReq>& reqList, const ExchangeItemRes& res,
                                                  const UserMoney& usedMoney) {
    std::vector<std::string> names;
    for (size_t i = 0; i < std::min(reqList.size(), NamedExchanges); ++i) {
        const Row<DBC_ItemData> item = DBC_ItemData::GetData(reqList[i].itemId, true);
        names.push_back(GetTPGameDataName(item));
        if (item) TPStash_DismissItem(reqList[i].itemId, float(reqList[i].count));
    }
    // With the items A, B, C and D, the list becomes A, B, C and "...", so the slug stays short
    // however many requests there are.
    if (reqList.size() > NamedExchanges) names.emplace_back("...");
    const TPSource exchange{TPEntity::DismissMaterial, where_to_category_slug_exchange,
                            VtUtil::MergeStrings("_", names)};

    // In the reports above, `adjustMoney` counts a gain as positive, so the amounts used must have
    // their signs flipped for the same method: 500 gold used becomes -500. `usedMoney` is
    // constant, hence the copy. A currency that is missing from the list below keeps its old sign.
    UserMoney change = usedMoney;
    const auto negate = [](auto&... amounts) { ((amounts = -amounts), ...); };
    negate(change.gold, change.heart, change.starJewel, change.cashFree, change.cashPay, change.mPoint, change.dBadge);
    TPStash_UseCurrency(change, exchange);
    TPStash_GetItem(res.rewardItems, exchange);
    TPStash_GetItem(res.rareRewardItems, exchange);
    UploadData();
}
