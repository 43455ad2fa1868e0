/*
 * Decides which popup promotions a player sees and runs the welcome event, keeping all its state
 * in the player's PromotionRecord. GetRunning is the shared source: the login reply, the level-up
 * list and the purchase check all start from its result and narrow or search it. It also begins a
 * new week, so weekly purchase counts are up to date whenever that result is built. AddPromotions
 * starts the welcome event from the previous login's time, so it has to run before that time is
 * overwritten. The two welcome handlers then rely on the welcomeEndTime and welcomeClaims that it
 * has set.
 */
#include "standin/game/trade/Promotions.h"

#include "core/text/VtUtilText.h"
#include "generated/data/DBC_CashPromotion.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_MailBox.h"
#include "generated/net/player.h"
#include "generated/net/reward.h"
#include "generated/net/session.h"
#include "generated/net/shop.h"
#include "standin/game/Day.h"
#include "standin/game/player/Accounts.h"
#include "standin/game/player/Mails.h"
#include "standin/game/player/PlayerState.h"

DESCRIBE(PromotionRecord, void, FIELD(offeredFrom), FIELD(bought), FIELD(weekEnd), FIELD(popped), FIELD(shownDay),
         FIELD(welcomeEndTime), FIELD(welcomeClaims))

namespace {

// In milliseconds, like the record's times. They need 64 bits: 42 days are 3,628,800,000 ms, more
// than an int32_t holds. The welcome event has seven steps and lasts 14 days, so a player can miss
// some days and still finish.
constexpr int64_t day = 24 * 3600 * 1000, longAbsence = 42 * day, welcomeLength = 14 * day;
// afterLevelUp is a value of ShowType, forPeriod one of PurchaseType.
constexpr int32_t afterLevelUp = 2, forPeriod = 3;
constexpr int32_t hasComeBack = 2;  // the retentionType of players who return after a long absence

// amounts[i] belongs to itemIds[i]. Both lists must be equally long, because the mailing loop runs
// over itemIds and indexes both.
struct WelcomeStep {
    std::vector<int32_t> itemIds, amounts;
};
// A step's index is also its rewardCondition, and the number of claims selects the next step.
// Reordering the steps therefore changes what players in the middle of the event get next.
const WelcomeStep welcomeSteps[] = {{{101, 4105}, {250, 1}},         {{103, 1041}, {20, 5}},  {{101, 6031}, {500, 1}},
                                    {{4406, 103}, {1, 20}},          {{101, 6062}, {750, 1}}, {{6031, 1041}, {2, 10}},
                                    {{4010, 102, 101}, {1, 5, 1000}}};

// Whether the offer can be bought anew each week.
bool IsWeekly(const DBC_CashPromotion& promotion) {
    return promotion.PurchaseType == forPeriod && !Date::Parse(promotion.EndDate);
}

// Weeks end at Monday 0:00 Korean time. A Wednesday (3) gives (3 + 6) % 7 = 2 days since Monday,
// so the end is 5 days after today's start. A Sunday (0) gives 6 and 1 day, a Monday 0 and 7 days.
// The result is thus later than `now`, and GetRunning doesn't drop a weekly offer as ended.
Date GetWeekEnd(Date now) {
    const Date today = now.UtcToKorean().StartOfDay();
    const int daysSinceMonday = (today.DayOfWeek() + 6) % 7;
    return (today + std::chrono::days(7 - daysSinceMonday)).KoreanToUtc();
}

std::optional<Date> GetEnd(const DBC_CashPromotion& promotion, Date now) {
    if (IsWeekly(promotion)) return GetWeekEnd(now);
    const std::optional<Date> end = Date::Parse(promotion.EndDate);
    return end ? std::optional(end->KoreanToUtc()) : std::nullopt;
}

// If a new week has begun, makes sold-out weekly offers available again.
void BeginWeek(PromotionRecord& record, Date now) {
    const int64_t weekEnd = GetWeekEnd(now).ToUnixMilliseconds();
    // Stores the new week's end and compares the old one in a single step, so the counts are
    // cleared once per week. Counts of other promotions stay, which keeps their purchase limits in
    // force for good.
    if (std::exchange(record.weekEnd, weekEnd) == weekEnd) return;
    for (const Row<DBC_CashPromotion> row : DBC_CashPromotion::GetAll())
        if (IsWeekly(*row)) record.bought.Remove(row->PromotionId);
}

// All promotions that have not ended, even if sold out.
List<UserPopupPromotion> GetRunning(const RequestContext& context) {
    PromotionRecord& record = context.player.Own<PromotionRecord>();
    BeginWeek(record, context.now);
    List<UserPopupPromotion> running;
    // 0 needs its own check. Compared as a time, it would be a start long past, and the promotions
    // would run.
    if (record.offeredFrom == 0 || context.now.ToUnixMilliseconds() < record.offeredFrom) return running;
    for (const Row<DBC_CashPromotion> row : DBC_CashPromotion::GetAll()) {
        const std::optional<Date> end = GetEnd(*row, context.now);
        // The end is exclusive: at exactly that time, the promotion is gone.
        if (end && *end <= context.now) continue;
        UserPopupPromotion& promotion = running.emplace_back();
        promotion.id = row->PromotionId;
        promotion.viewPoint = row->ShowType;
        promotion.purchaseType = row->PurchaseType;
        promotion.productItemId = row->ItemId;
        promotion.imageUrl = row->ImageUrl;
        promotion.bannerUrl = row->BannerUrl;
        if (const int32_t* count = record.bought.Find(row->PromotionId)) promotion.buyCount = *count;
        promotion.maxBuyCount = row->BuyCountMax;
        promotion.orderNum = row->SortNum;
        // 0 stands for no end. A weekly offer shows the end of the current week.
        promotion.endTime = end ? end->ToUnixMilliseconds() : 0;
        promotion.criteriaRate = row->ShowRate;
    }
    return running;
}

bool IsWelcome(const RequestContext& context) {
    return context.now.ToUnixMilliseconds() < context.player.Own<PromotionRecord>().welcomeEndTime;
}

GetWelcomeEventPromotionRes GetWelcomeEventPromotion(RequestContext& context, const GetWelcomeEventPromotionReq&) {
    GetWelcomeEventPromotionRes res;
    if (!IsWelcome(context)) return res;
    for (const WelcomeStep& step : welcomeSteps) {
        PromotionReward reward;
        // The size before push_back is the step's index, "0" to "6". CheckWelcomeEventPromotion
        // writes the same text into its claims.
        reward.rewardCondition = std::to_string(res.promotionRewards.size());
        reward.rewardItemIds = VtUtil::GetSplitStringByList(step.itemIds, '|');
        reward.rewardAmounts = VtUtil::GetSplitStringByList(step.amounts, '|');
        res.promotionRewards.push_back(reward);
    }
    const List<UserPromotionHistory>& claims = context.player.Own<PromotionRecord>().welcomeClaims;
    if (claims.empty()) return res;
    res.dailyRewardHistory = claims;
    res.lastRewardCondition = claims.back().rewardCondition;
    return res;
}

// Mails the next rewards of the welcome event, at most once in a game day.
CheckWelcomeEventPromotionRes CheckWelcomeEventPromotion(RequestContext& context,
                                                         const CheckWelcomeEventPromotionReq&) {
    CheckWelcomeEventPromotionRes res;
    List<UserPromotionHistory>& claims = context.player.Own<PromotionRecord>().welcomeClaims;
    if (!IsWelcome(context) || claims.size() >= std::size(welcomeSteps)) return res;
    // A claim made at or after dailyResetTime - day belongs to the current game day.
    if (!claims.empty() && claims.back().regTime >= context.player.info->gameData->dailyResetTime - day) return res;

    const WelcomeStep& step = welcomeSteps[claims.size()];
    UserPromotionHistory claim;
    claim.rewardCondition = std::to_string(claims.size());
    claim.regTime = context.now.ToUnixMilliseconds();
    // The history gets one entry per step, not per item, because its length selects the next step.
    // The item and amount are filled in afterwards for the reply alone.
    claims.push_back(claim);
    Value about = AboutKind(Ref_MailBox::Mailbox_WelcomeReward);
    // Counts from 1, as the claim has already been added: the step with rewardCondition "0" has
    // dailyCount "1".
    about["dailyCount"] = std::to_string(claims.size());
    for (size_t i = 0; i < step.itemIds.size(); ++i) {
        claim.rewardItemId = step.itemIds[i];
        claim.rewardAmount = step.amounts[i];
        res.rewards.push_back(claim);
        SendMail(context, {.itemId = claim.rewardItemId, .quantity = claim.rewardAmount, .about = about});
    }
    return res;
}

const Rules rules{GetWelcomeEventPromotion, CheckWelcomeEventPromotion};

// This is exactly 24 hours later, not the next midnight.
void OfferFromTomorrow(RequestContext& context) {
    context.player.Own<PromotionRecord>().offeredFrom = context.now.ToUnixMilliseconds() + day;
}
void OfferNothing(RequestContext& context) { context.player.Own<PromotionRecord>().offeredFrom = 0; }

const StartsWith offers(Account::New, OfferFromTomorrow), quiet(Account::Known, OfferNothing);

}  // namespace

bool IsWelcomeDue(const RequestContext& context) {
    const int64_t lastLogin = context.player.info->profile.Make().lastLoginTime;
    // Without the check for 0, a player without an earlier login would seem to have been away
    // since 1970.
    return lastLogin > 0 && context.now.ToUnixMilliseconds() - lastLogin >= longAbsence;
}

void AddPromotions(RequestContext& context, Login2Res& res) {
    PromotionRecord& record = context.player.Own<PromotionRecord>();
    UserInfo& info = *context.player.info;
    const int64_t now = context.now.ToUnixMilliseconds();
    if (IsWelcomeDue(context)) {
        record.offeredFrom = now;
        record.welcomeEndTime = now + welcomeLength;
        // The next claim starts at the first step again, even if an earlier event was completed.
        record.welcomeClaims.clear();
    }
    // welcomeEndTime stays set after the event, so the first login after its end resets
    // retentionType to 0.
    if (record.welcomeEndTime > 0) {
        info.gameData->retentionType = IsWelcome(context) ? hasComeBack : 0;
        res.gmAdminCode->NEW_RETURN_USER_EVAL_END_TIME = record.welcomeEndTime;
    }
    // Leaves out promotions that are still waiting for the next level-up.
    res.userPopupPromotions = GetRunning(context);
    std::erase_if(res.userPopupPromotions, [&](const UserPopupPromotion& promotion) {
        return promotion.viewPoint == afterLevelUp && !record.popped.Contains(promotion.id);
    });
    // Promotions pop up only at the day's first login. criteriaRate is the chance that they do.
    if (const int64_t today = StartOfDay(context.now);
        !res.userPopupPromotions.empty() && std::exchange(record.shownDay, today) == today)
        for (UserPopupPromotion& promotion : res.userPopupPromotions) promotion.criteriaRate = 0;
}

List<UserPopupPromotion> TakeLevelUpPromotions(RequestContext& context) {
    List<int32_t>& popped = context.player.Own<PromotionRecord>().popped;
    List<UserPopupPromotion> promotions = GetRunning(context);
    std::erase_if(promotions, [&](const UserPopupPromotion& promotion) {
        return promotion.viewPoint != afterLevelUp || popped.Contains(promotion.id);
    });
    // Noting them here prevents a second popup, and it lets AddPromotions list them at later
    // logins while they run.
    for (const UserPopupPromotion& promotion : promotions) popped.push_back(promotion.id);
    return promotions;
}

const DBC_ItemData& RequirePromotedItem(const RequestContext& context, const BuyGoodsReq& req) {
    const List<UserPopupPromotion> running = GetRunning(context);
    const auto promotion = std::ranges::find(running, req.popupPromotionId, &UserPopupPromotion::id);
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(req.itemId, false);
    // An unknown promotion, a missing item row and an item that isn't the promotion's all get the
    // same refusal.
    if (promotion == running.end() || !item || promotion->productItemId != req.itemId)
        throw Refusal{Ref_CmdResult::INVALID_POPUP_PROMOTION_ID};
    // A maxBuyCount of 0 means no limit. The purchase itself isn't counted here.
    if (promotion->maxBuyCount > 0 && promotion->buyCount >= promotion->maxBuyCount)
        throw Refusal{Ref_CmdResult::OVER_BUYCOUNT_POPUP_PROMOTION};
    Require(req.itemValue == 1);
    return *item;
}
