// The login bonuses: one that starts again after its last reward, one that starts again each month, and one for a
// returning player. The first check-in of a game day brings a reward from each of them by mail. On a new player's first
// day, there is a welcome gift instead.
#include "core/text/VtUtilText.h"
#include "data/rules/KnownItems.h"
#include "engine/base/Random.h"
#include "generated/data/DBC_DailyReward.h"
#include "generated/data/DBC_MonthlyReward.h"
#include "generated/enums/Ref_MailBox.h"
#include "generated/enums/Ref_RewardType.h"
#include "net/RewardColumns.h"
#include "standin/game/Checks.h"
#include "standin/game/Day.h"
#include "standin/game/player/Accounts.h"
#include "standin/game/player/Mails.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/trade/Promotions.h"

struct LoginBonusRecord {
    int64_t lastCheckIn = 0;              // Unix milliseconds, like the other times
    int32_t weekDays = 0, monthDays = 0;  // rewards received in the current round, and in the month of lastCheckIn
    int64_t returnEndTime = 0;            // when the player's welcome event ends
    List<UserPromotionHistory> returnClaims;
    RECORD_TYPE(LoginBonusRecord)
};
DESCRIBE(LoginBonusRecord, void, FIELD(lastCheckIn), FIELD(weekDays), FIELD(monthDays), FIELD(returnEndTime),
         FIELD(returnClaims))

namespace {

using enum PromotionMaster::PromotionType;

struct Bonus {
    int32_t promotionSeq;
    PromotionMaster::PromotionType type;
    Ref_MailBox mailKind;
};
constexpr Bonus week{1, daily, Ref_MailBox::Mailbox_DailyReward}, month{2, monthly, Ref_MailBox::Mailbox_MonthlyReward},
    comeback{3, monthlyExtra, Ref_MailBox::Mailbox_RetentionReward};

constexpr int32_t gold = VtNetConstants::GoldItem, gems = VtNetConstants::CashItem, hearts = VtNetConstants::HeartItem;
constexpr int32_t mira = 3;
struct Gift {
    int32_t itemId, amount;
};
constexpr Gift comebackGifts[] = {{gold, 500}, {6001, 3},    {hearts, 15}, {6031, 1},    {gold, 800}, {1041, 8},
                                  {gems, 5},   {hearts, 20}, {6062, 1},    {gold, 1200}, {6001, 5},   {6064, 1}};

const char* NameOf(const Bonus& bonus) { return TypeOf<PromotionMaster::PromotionType>().NameOf(int64_t(bonus.type)); }

PromotionReward MakeDay(const Bonus& bonus, size_t day, int32_t itemId, int32_t amount) {
    PromotionReward reward;
    reward.promotionSeq = bonus.promotionSeq;
    reward.rewardCondition = std::to_string(day);
    reward.senderId = std::to_string(mira);
    reward.rewardItemId = itemId;
    reward.rewardAmount = amount;
    return reward;
}

// Reads the rewards of a bonus from its table. Gold, gems and hearts get item ids, too. If a day has several items,
// Draw chooses one.
template <class Row>
List<PromotionReward> ReadTable(const Bonus& bonus) {
    static const std::map<Ref_RewardType, int32_t> amountItems{
        {Ref_RewardType::GOLD, gold}, {Ref_RewardType::CASH, gems}, {Ref_RewardType::HEART, hearts}};
    List<PromotionReward> days;
    for (const auto row : Row::GetAll()) {
        const auto amountItem = amountItems.find(row->RewType);
        const bool isAmount = amountItem != amountItems.end(), isSurprise = row->RewItemIdArray.size() > 1;
        const Reward reward = GetRewards(*row).front();
        PromotionReward& day =
            days.emplace_back(MakeDay(bonus, days.size(), isAmount ? amountItem->second : reward.itemId,
                                      isAmount ? reward.statusValue : reward.itemCnt));
        if (isSurprise) {
            day.rewardItemIds = VtUtil::GetSplitStringByList(row->RewItemIdArray, '|');
            day.rewardAmounts = VtUtil::GetSplitStringByList(row->RewItemCntArray, '|');
        }
        day.senderId = std::to_string(row->NpcId);
        day.imageUrl = row->IconId;
        day.title_kor = row->RewDesc_Kor;
        day.title_eng = row->RewDesc_Eng;
        day.title_jpn = row->RewDesc_Jpn;
        if constexpr (requires { row->Effect; }) day.effect = row->Effect;
    }
    return days;
}

List<PromotionReward> ListComebackDays() {
    List<PromotionReward> days;
    for (const Gift& gift : comebackGifts) days.push_back(MakeDay(comeback, days.size(), gift.itemId, gift.amount));
    days.back().effect = true;
    return days;
}

Gift Draw(const PromotionReward& day) {
    if (day.rewardItemId > 0) return {day.rewardItemId, day.rewardAmount};
    const std::vector<std::string> ids = VtUtil::GetSplitListByString(day.rewardItemIds, '|');
    const std::vector<std::string> amounts = VtUtil::GetSplitListByString(day.rewardAmounts, '|');
    const size_t drawn = Random::Index(ids.size() - 1);  // the text ends with a '|', so the last part is empty
    return {std::stoi(ids[drawn]), std::stoi(amounts[drawn])};
}

const UserPromotionHistory& Give(RequestContext& context, const Bonus& bonus, const List<PromotionReward>& table,
                                 int32_t day, CheckInGamePromotionRes& res) {
    const Gift gift = Draw(table[size_t(day)]);
    Value about = AboutKind(bonus.mailKind);
    about["dailyLoopCount"] = std::to_string(day + 1);
    SendMail(context, {.itemId = gift.itemId, .quantity = gift.amount, .about = about});

    UserPromotionHistory& claim = res.rewards.emplace_back();
    claim.playerId = context.player.playerId;
    claim.promotionSeq = bonus.promotionSeq;
    claim.promotionType = NameOf(bonus);
    claim.rewardItemId = gift.itemId;
    claim.rewardAmount = gift.amount;
    claim.rewardCondition = std::to_string(day);
    claim.resultText = "{\"dailyLoopCount\":" + std::to_string(day) + "}";
    claim.regTime = context.now.ToUnixMilliseconds();
    res.dailyRewardMaster.Set(bonus.promotionSeq, table);
    return claim;
}

// Returns the player's record. Clears returnClaims if they belong to an earlier welcome event.
LoginBonusRecord& OpenRecord(RequestContext& context) {
    LoginBonusRecord& record = context.player.Own<LoginBonusRecord>();
    const int64_t endTime = context.player.Own<PromotionRecord>().welcomeEndTime;
    if (std::exchange(record.returnEndTime, endTime) != endTime)
        record.returnClaims = List<UserPromotionHistory>::Empty();
    return record;
}

bool HasReturned(const RequestContext& context, const LoginBonusRecord& record) {
    return context.now.ToUnixMilliseconds() < record.returnEndTime;
}

CheckInGamePromotionRes CheckIn(RequestContext& context, const CheckInGamePromotionReq&) {
    InfoOf(context);
    LoginBonusRecord& record = OpenRecord(context);
    const int64_t today = StartOfDay(context.now);
    const Date day = Date::FromUnixMilliseconds(today).UtcToKorean();
    CheckInGamePromotionRes res;
    res.month = day.Month();
    res.rewards = List<UserPromotionHistory>::Empty();
    res.dailyRewardHistory = record.returnClaims;
    if (record.lastCheckIn >= today) return res;
    const int64_t lastDay = StartOfDay(Date::FromUnixMilliseconds(record.lastCheckIn));
    const Date last = Date::FromUnixMilliseconds(lastDay).UtcToKorean();
    if (last.Month() != day.Month() || last.Year() != day.Year()) record.monthDays = 0;
    record.lastCheckIn = context.now.ToUnixMilliseconds();

    // The tables may have become shorter since the last check-in, so the counts in `record` may be too high.
    const List<PromotionReward> weekDays = ReadTable<DBC_DailyReward>(week),
                                monthDays = ReadTable<DBC_MonthlyReward>(month);
    if (!weekDays.empty()) {
        const int32_t next = record.weekDays % int32_t(weekDays.size());
        Give(context, week, weekDays, next, res);
        record.weekDays = (next + 1) % int32_t(weekDays.size());
    }
    if (record.monthDays < std::ssize(monthDays)) Give(context, month, monthDays, record.monthDays++, res);
    if (HasReturned(context, record) && record.returnClaims.size() < std::size(comebackGifts))
        record.returnClaims.push_back(
            Give(context, comeback, ListComebackDays(), int32_t(record.returnClaims.size()), res));
    return res;
}

// Lists today's promotions. The game may ask for several types, but this server only has a promotion for returning
// players.
GetTodayInGamePromotionsRes GetTodaysPromotions(RequestContext& context, const GetTodayInGamePromotionsReq& req) {
    Require(!req.types.empty());
    for (const Text& type : req.types) Require(TypeOf<PromotionMaster::PromotionType>().ValueOf(type).has_value());
    const LoginBonusRecord& record = OpenRecord(context);
    GetTodayInGamePromotionsRes res;
    res.promotionMasters = List<PromotionMaster>::Empty();
    res.userPromotionHistories = List<UserPromotionHistory>::Empty();
    if (!req.types.Contains(NameOf(comeback)) || !HasReturned(context, record)) return res;
    PromotionMaster& promotion = res.promotionMasters.emplace_back();
    promotion.promotionSeq = comeback.promotionSeq;
    promotion.promotionType = comeback.type;
    promotion.endTime = record.returnEndTime;
    promotion.promotionRewards = ListComebackDays();
    res.userPromotionHistories = record.returnClaims;
    return res;
}

const Rules rules{CheckIn, GetTodaysPromotions};

const StartsWith firstDay(Account::New, [](RequestContext& context) {
    context.player.Own<LoginBonusRecord>().lastCheckIn = context.now.ToUnixMilliseconds();
});

}  // namespace
