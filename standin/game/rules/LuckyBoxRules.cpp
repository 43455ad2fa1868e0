// Sells random prizes from lucky boxes. For mileage points, players can also buy the prize that they want.
#include "data/indexes/VtUtilTestData.h"
#include "data/rules/Discount.h"
#include "generated/data/DBC_LBGoods.h"
#include "generated/data/DBC_LuckyBoxGroup.h"
#include "generated/data/DBC_LuckyBoxInfo.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/Type_LBBuyPriceType.h"
#include "generated/net/player.h"
#include "generated/net/reward.h"
#include "generated/net/shop.h"
#include "standin/game/Checks.h"
#include "standin/game/Draw.h"
#include "standin/game/goals/Goals.h"
#include "standin/game/goals/Prizes.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/player/Wallet.h"
#include "standin/game/trade/LuckyBoxes.h"

// How often each prize was drawn on one day.
struct LuckyBoxRecord {
    // The dailyResetTime to which the counts in `drawn` belong. DrawnToday compares it with the
    // player's current one.
    int64_t dayEnd = 0;
    // Counts by LBRewardId.
    Dict<int32_t, int32_t> drawn;
    RECORD_TYPE(LuckyBoxRecord)
};
DESCRIBE(LuckyBoxRecord, void, FIELD(dayEnd), FIELD(drawn))

namespace {

using Counts = Dict<int32_t, int32_t>;
using Prizes = std::vector<Row<DBC_LBGoods>>;
using enum Ref_CmdResult;
// The only size of purchase with guaranteed special prizes, and also the most draws for one ticket
// request.
constexpr int32_t TenDraws = 10;

// Reads a box from its row. The table's dates are UTC. A box without dates is always on sale.
LuckyBox GetTerms(const DBC_LuckyBoxInfo& box) {
    LuckyBox terms;
    terms.id = box.LBId;
    terms.sortIndex = box.SortIndex;
    terms.saleRate = box.SaleRate;
    terms.iconTag = int32_t(box.IconTag);
    terms.show = VtUtil::IsDBCShow(box.IsShow, box.IsTestData);
    // Only passed on to the client. GetBox goes by startTime and endTime, whatever this says.
    terms.useDate = box.UseDate;
    terms.startTime = Date::Parse(box.StartDate).value_or(Date(1970, 1, 1)).ToUnixMilliseconds();
    terms.endTime = Date::Parse(box.EndDate).value_or(Date(9999, 1, 1)).ToUnixMilliseconds();
    return terms;
}

bool IsListed(int32_t groupId, int32_t boxId) {
    for (const Row<DBC_LuckyBoxGroup> entry : DBC_LuckyBoxGroup::GetAll())
        if (entry->LBGroupId == groupId && entry->LBId == boxId) return true;
    return false;
}

// The requested box. Refuses a box that isn't in the requested group, or can't be bought now.
template <class REQ>
const DBC_LuckyBoxInfo& GetBox(RequestContext& context, const REQ& req) {
    // Must come first: the code that runs after GetBox dereferences `info` without another check.
    if (!context.player.info) throw Refusal{UNKNOWN_USER};
    const Row<DBC_LuckyBoxInfo> box = DBC_LuckyBoxInfo::GetData(req.luckyBoxId, false);
    if (!box || !IsListed(req.luckyBoxGroupId, req.luckyBoxId)) throw Refusal{INVALID_LUCKYBOX_ID};
    const LuckyBox terms = GetTerms(*box);
    const int64_t now = context.now.ToUnixMilliseconds();
    // The start time is included and the end time is not.
    if (!terms.show || now < terms.startTime || now >= terms.endTime) throw Refusal{INVALID_LUCKYBOX_ACTIVELTIME};
    return *box;
}

Prizes GetPrizes(int32_t boxId) {
    Prizes prizes;
    // With `true` in place of a show flag, only IsTestData can hide a prize here.
    for (const Row<DBC_LBGoods> prize : DBC_LBGoods::GetAll())
        if (prize->LBId == boxId && VtUtil::IsDBCShow(true, prize->IsTestData)) prizes.push_back(prize);
    return prizes;
}

// Returns the player's own counts by reference, so that callers can add to them. A changed
// dailyResetTime means that a new day has begun, and empties them first.
Counts& DrawnToday(RequestContext& context) {
    LuckyBoxRecord& record = context.player.Own<LuckyBoxRecord>();
    const int64_t dayEnd = context.player.info->gameData->dailyResetTime;
    if (std::exchange(record.dayEnd, dayEnd) != dayEnd) record.drawn = Counts::Empty();
    return record.drawn;
}

// Draws random prizes that aren't sold out. If `count` is ten, at least LBMustItemCnt of the prizes are special.
Prizes DrawPrizes(RequestContext& context, const DBC_LuckyBoxInfo& box, int32_t count) {
    const Prizes offered = GetPrizes(box.LBId);
    // A working copy. It makes the limits hold within one purchase, while the stored counts change
    // only in SellDraws, after the payment.
    Counts drawn = DrawnToday(context);
    // How many special prizes the player must still get in this purchase.
    int32_t owed = count == TenDraws ? box.LBMustItemCnt : 0;
    Prizes prizes;
    for (int32_t left = count; left > 0; --left) {
        std::vector<int32_t> all, special;
        for (const Row<DBC_LBGoods> prize : offered) {
            // A limit of 0 means that the prize never sells out.
            const bool isSoldOut = prize->LBItemLimit > 0 && drawn[prize->LBRewardId] >= prize->LBItemLimit;
            // Sold-out prizes stay in the list with weight 0, because the index from Draw must
            // match `offered`.
            all.push_back(isSoldOut ? 0 : prize->LBItemRate);
            special.push_back(prize->LBMustItem ? all.back() : 0);
        }
        // Forces a special prize only when the remaining draws are just enough. With one owed and
        // none among the first nine draws, the tenth has left = 1 and owed = 1, so it uses the
        // special weights. If all special prizes are sold out, the normal weights apply.
        const bool isDue = owed >= left && std::ranges::any_of(special, [](int32_t rate) { return rate > 0; });
        const Row<DBC_LBGoods> prize = prizes.emplace_back(offered[Draw(isDue ? special : all)]);
        ++drawn[prize->LBRewardId];
        // Special prizes that come by luck count, too. With more of them than promised, `owed`
        // falls below zero and isDue stays false.
        owed -= prize->LBMustItem;
    }
    return prizes;
}

// Takes the price with `pay`, and gives the prizes to the player. `pay` may refuse the request.
template <class RES>
RES Sell(RequestContext& context, const Prizes& prizes, const std::function<void(UserGameData&, Bag&)>& pay) {
    std::vector<Reward> rewards;
    for (const Row<DBC_LBGoods> prize : prizes) rewards.push_back(ToReward(prize->ItemId, prize->ItemValue));
    Bag bag(*context.player.info);
    // Payment comes before the prizes, so a refusal here gives nothing away. Tickets are taken
    // from the same bag that receives the prizes, and one Commit covers both.
    pay(*context.player.info->gameData, bag);
    RES res;
    for (const Reward& reward : rewards) GivePrize(context, reward, bag, res.dressroomItem.Make());
    res.stackItemInventory = bag.Commit();
    res.money = GetMoney(*context.player.info->gameData);
    return res;
}

// Draws first, then lets Sell take the payment, and only then counts the prizes and notes the
// goals. If `pay` throws, neither the daily counts nor the goals have changed.
template <class RES>
RES SellDraws(RequestContext& context, const DBC_LuckyBoxInfo& box, int32_t count,
              const std::function<void(UserGameData&, Bag&)>& pay) {
    const Prizes prizes = DrawPrizes(context, box, count);
    RES res = Sell<RES>(context, prizes, pay);
    for (const Row<DBC_LBGoods> prize : prizes) {
        ++DrawnToday(context)[prize->LBRewardId];
        // Chosen at compile time by the response type. A type with a single rewardId keeps only
        // the last prize, so it suits purchases of one draw.
        if constexpr (requires { res.rewardIds; })
            res.rewardIds.push_back(prize->LBRewardId);
        else
            res.rewardId = prize->LBRewardId;
    }
    Note(context, Ref_StepType::USE_LUKCYBOX, box.LBId, count);
    Note(context, Ref_StepType::USE_LUKCYBOX_COUNT, box.LBId, count);
    return res;
}

// Depends on the order of the enum: each type up to HEART counts as money. A new type must be
// placed with this in mind.
bool IsMoneyBox(const DBC_LuckyBoxInfo& box) { return box.LBBuyPriceType <= Type_LBBuyPriceType::HEART; }

BuyLuckyBoxMoneyRes BuyWithMoney(RequestContext& context, const BuyLuckyBoxMoneyReq& req) {
    const DBC_LuckyBoxInfo& box = GetBox(context, req);
    if (!IsMoneyBox(box)) throw Refusal{INVALID_LUCKYBOX_ID};
    if (req.count != 1 && req.count != TenDraws) throw Refusal{INVALID_LUCKYBOX_COUNT};
    const bool isTen = req.count == TenDraws;
    // Ten draws have a price of their own in the table, not ten times the single price.
    const int32_t price = DiscountedPrice(isTen ? box.LBBuyPriceValue_10 : box.LBBuyPriceValue_1, box.SaleRate);
    return SellDraws<BuyLuckyBoxMoneyRes>(context, box, req.count, [&](UserGameData& wallet, Bag&) {
        // The cast requires both enums to give the same numbers to the money types.
        Charge(wallet, Ref_PriceType(box.LBBuyPriceType), price);
        AddTo(wallet.mPoint, isTen ? box.GetMPointValue : box.GetMPointValue_1);
    });
}

BuyLuckyBoxTicketRes BuyWithTicket(RequestContext& context, const BuyLuckyBoxTicketReq& req) {
    const DBC_LuckyBoxInfo& box = GetBox(context, req);
    // Any number from 1 to 10 is allowed, but nine tickets' draws bring no guaranteed prize;
    // DrawPrizes grants that only for exactly ten.
    if (req.count < 1 || req.count > TenDraws) throw Refusal{INVALID_LUCKYBOX_COUNT};
    // A box with LBTicketItemCnt below 1 takes no tickets. Without this check, its draws would
    // cost nothing.
    if (!IsMoneyBox(box) || box.LBTicketItemCnt < 1 || req.ticketItemId != box.LBTicketItemId)
        throw Refusal{INVALID_LUCKYBOX_TICKET};
    return SellDraws<BuyLuckyBoxTicketRes>(context, box, req.count, [&](UserGameData&, Bag& bag) {
        // At 2 tickets a draw, 10 draws take 20.
        const int32_t tickets = box.LBTicketItemCnt * req.count;
        if (bag.Count(box.LBTicketItemId) < tickets) throw Refusal{INVALID_LUCKYBOX_TICKET};
        bag.Take(box.LBTicketItemId, tickets);
    });
}

BuyFreeLuckyBoxRes BuyFree(RequestContext& context, const BuyFreeLuckyBoxReq& req) {
    const DBC_LuckyBoxInfo& box = GetBox(context, req);
    Require(!req.adBuy);  // this server shows no advertisements
    if (box.LBBuyPriceType != Type_LBBuyPriceType::FREE) throw Refusal{INVALID_LUCKYBOX_ID};
    const UserLuckyBoxInfo* stored = context.player.info->userLuckyBoxInfos.Find(box.LBId);
    // Works on a copy, which starts from the defaults if the player has no entry for this box. It
    // is stored only after the draw has succeeded.
    UserLuckyBoxInfo used = stored ? *stored : UserLuckyBoxInfo();
    if (used.freeBuyCountOnToday >= box.LBFreeCnt) throw Refusal{INVALID_LUCKYBOX_COUNT};
    if (context.now.ToUnixMilliseconds() < used.releaseCoolTime) throw Refusal{INVALID_LUCKYBOX_COOLTIME};
    auto res = SellDraws<BuyFreeLuckyBoxRes>(
        context, box, 1, [&](UserGameData& wallet, Bag&) { AddTo(wallet.mPoint, box.GetMPointValue_1); });
    ++used.freeBuyCountOnToday;
    // The wait starts at this draw: with 600 seconds, the next one is possible exactly ten minutes
    // later.
    used.releaseCoolTime = (context.now + std::chrono::seconds(box.LBFreeCoolTime)).ToUnixMilliseconds();
    res.userLuckyBoxInfo = context.player.info->userLuckyBoxInfos.Set(box.LBId, used);
    return res;
}

// Sells a prize for mileage points. The daily limits apply only to random draws.
BuyLuckyBoxGoodsRes BuyWithMileage(RequestContext& context, const BuyLuckyBoxGoodsReq& req) {
    const DBC_LuckyBoxInfo& box = GetBox(context, req);
    const Prizes offered = GetPrizes(box.LBId);
    // Searches only this box's prizes, so the id of another box's prize is refused.
    const auto prize = std::ranges::find(offered, req.luckyBoxRewardId, &DBC_LBGoods::LBRewardId);
    Require(prize != offered.end());
    const auto grade = size_t((*prize)->LBItemGrade);
    // The grade is the index: grade 2 reads the third price. A grade outside the array, even a
    // negative one after the cast to size_t, gets 0 and is refused below.
    const int32_t price = grade < box.MPointGradeValueArray.size() ? box.MPointGradeValueArray[grade] : 0;
    if (!box.MPointUse || price < 1) throw Refusal{INVALID_LUCKYBOX_NOT_USE_MPOINT};
    // Calls Sell directly, not SellDraws, so this purchase adds nothing to the daily counts or the
    // lucky box goals.
    return Sell<BuyLuckyBoxGoodsRes>(context, {*prize}, [&](UserGameData& wallet, Bag&) {
        if (wallet.mPoint < price) throw Refusal{NOT_ENOUGH_PRICE};
        wallet.mPoint -= price;
    });
}

GetDailyLuckyBoxRewardCountRes GetDailyCounts(RequestContext& context, const GetDailyLuckyBoxRewardCountReq& req) {
    if (!context.player.info) throw Refusal{UNKNOWN_USER};
    GetDailyLuckyBoxRewardCountRes res;
    res.rewardCounts = Dict<int32_t, GmDailyLuckyBoxRewardCount>::Empty();
    // Prizes without a stored count are left out of the answer, not listed with 0.
    for (const Row<DBC_LBGoods> prize : GetPrizes(req.luckyBoxId))
        if (const int32_t* count = DrawnToday(context).Find(prize->LBRewardId)) {
            GmDailyLuckyBoxRewardCount& told = res.rewardCounts[prize->LBRewardId];
            told.id = prize->LBRewardId;
            told.count = *count;
        }
    return res;
}

GetLuckyBoxRes GetCatalogue(RequestContext& context, const GetLuckyBoxReq&) {
    GetLuckyBoxRes res;
    res.luckyBoxes = GetLuckyBoxes();
    // The catalogue itself needs no player info; only the personal part is left out without it.
    if (context.player.info) res.userLuckyBoxInfos = context.player.info->userLuckyBoxInfos;
    return res;
}

const Rules rules{GetCatalogue, GetDailyCounts, BuyWithMoney, BuyWithTicket, BuyFree, BuyWithMileage};

}  // namespace

// Includes hidden and expired boxes. Their `show`, startTime and endTime tell the caller which
// ones are on sale.
List<LuckyBox> GetLuckyBoxes() {
    List<LuckyBox> boxes = List<LuckyBox>::Empty();
    for (const Row<DBC_LuckyBoxInfo> box : DBC_LuckyBoxInfo::GetAll()) boxes.push_back(GetTerms(*box));
    return boxes;
}
