// The local server's answers about tutorials, login bonuses and promotions.
#include "core/collections/VtKeyGenerator.h"
#include "core/time/VtTimeSystem.h"
#include "game/devtools/localdb/LocalInventory.h"
#include "game/devtools/localdb/LocalMails.h"
#include "game/devtools/localdb/LocalTutorial.h"
#include "game/devtools/localserver/LocalAnswer.h"
#include "game/devtools/localserver/LocalRules.h"
#include "game/tutorial/VtTutorialManager.h"
#include "generated/data/DBC_DailyReward.h"
#include "generated/data/DBC_MonthlyReward.h"
#include "generated/data/DBC_TutorialReward.h"
#include "generated/enums/ePostSenderKind.h"
#include "generated/enums/Ref_MailBox.h"
#include "generated/enums/Ref_RewardType.h"
#include "generated/net/localitems.h"
#include "generated/net/localprogress.h"
#include "net/RewardColumns.h"
#include "net/VtNetRandom.h"

using namespace LocalDB;

namespace {

using enum Ref_CmdResult;

// Only checks whether the tutorial may start and records nothing. SaveTutorial marks it as
// complete once the player finishes it.
VtCmdResult StartTutorial(const REQ_TutorialStartCheck& req) {
    return AnswerPlayer<RES_TutorialStartCheck>(req, [&](VtDBUser& user, RES_TutorialStartCheck& res) {
        if (CheckTutorialBaseComplete(*user.Tutorial, req.TutorialBaseID)) return ALREADY_COMPLETED_TUTORIAL;
        res.TutorialBaseID = req.TutorialBaseID;
        return SUCCESS;
    });
}

VtCmdResult SaveTutorial(const REQ_TutorialInfo& req) {
    return AnswerPlayer<RES_TutorialInfo>(req, [&](VtDBUser& user, RES_TutorialInfo& res) {
        VtDBTutorial& tutorial = *user.Tutorial;
        tutorial.Saved_SavePointId = req.LastPlay_SavePointID;
        // The last save point is overwritten by each report, while this list collects every point
        // reached. The check keeps a point that is reported again from being listed twice.
        if (!tutorial.Complete_SavePointList.Contains(req.LastPlay_SavePointID))
            tutorial.Complete_SavePointList.push_back(req.LastPlay_SavePointID);
        if (req.isTutorialFinish) {
            AddTutorialBaseComplete(tutorial, req.Tutorial_Base_Id);
            // The |= keeps the flag once it is set, so finishing another tutorial later doesn't
            // clear it.
            tutorial.isTutorialComplete_MainRoom |= req.Tutorial_Base_Id == VtTutorialManager::MainTutorialBaseID;
        }
        res.Tutorial_Base_Id = req.Tutorial_Base_Id;
        res.Saved_SavePointID = req.LastPlay_SavePointID;
        res.isTutorialFinish = req.isTutorialFinish;
        res.Tutorial = tutorial;
        return SUCCESS;
    });
}

VtCmdResult GiveTutorialReward(const REQ_Tutorial_RequestItem& req) {
    return AnswerPlayer<RES_Tutorial_RequestItem>(req, [&](VtDBUser& user, RES_Tutorial_RequestItem& res) {
        const Row<DBC_TutorialReward> row = DBC_TutorialReward::GetData(req.Reward_Id, false);
        if (!row) return INVALID_PARAM;
        // Each reward is given once. The id is noted as soon as this check is passed, and a later
        // request for it stops here.
        if (CheckRewardComplete(*user.Tutorial, req.Reward_Id)) return ALREADY_COMPLETED_TUTORIAL;
        AddRewardComplete(*user.Tutorial, req.Reward_Id);
        res.Reward_Cash = row->Reward_Cash;
        res.Reward_Heart = row->Reward_Heart;
        res.Reward_Gold = row->Reward_Gold;
        List<Reward> rewards = GetItemRewards(row->Reward_ItemsArray, row->Reward_Item_AmountArray);
        // The same item may be listed twice in the row, so amounts are added up: entries of 2 and
        // 3 show as 5. This must run before the calls of add below, whose rewards have no item id
        // and would otherwise end up among the items.
        for (const Reward& reward : rewards) res.Reward_Items[reward.itemId] += reward.itemCnt;
        const auto add = [&rewards](int32_t kind, int32_t amount) {
            // Amounts of 0 are left out, so no empty reward reaches GiveRewards.
            if (amount > 0) rewards.push_back({.rewardType = kind, .statusValue = amount});
        };
        add(Reward::REWARD_TYPE_EXP, row->Reward_Exp);
        add(Reward::REWARD_TYPE_GOLD, row->Reward_Gold);
        add(Reward::REWARD_TYPE_HEART, row->Reward_Heart);
        add(Reward::REWARD_TYPE_CASH, row->Reward_Cash);
        GiveRewards(user, rewards, res.LevelUpInfo.Make());
        return SUCCESS;
    });
}

// Sends a day's bonus to the player's mailbox.
void Mail(VtDBUser& user, const Reward& reward, Ref_MailBox reason, int32_t day) {
    VtDBPostBox& box = *user.PostBox;
    // Rewards other than items, such as gold, become a single mail that holds their kind and
    // amount. No item is attached, so the mail is filled in by hand here.
    if (reward.rewardType != Reward::REWARD_TYPE_ITEM) {
        VtDBPost& post = box.PostDict[VtKeyGenerator::Instance().NewKey()];
        post.MailBoxType = reason;
        post.Post_SenderKind = ePostSenderKind::Npc;
        // The cast works only as long as the REWARD_TYPE constants and Ref_RewardType use the same
        // numbers.
        post.Post_ValueKind = Ref_RewardType(reward.rewardType);
        post.Post_SubValue = reward.statusValue;
        post.Post_DailyRewardDay = day;
        post.CreateDate = VtTimeSystem::Now().Format("yyyyMMddHHmmss");
    } else if (IsUniqueItem(reward.itemId)) {
        // Unique items can't share a stack, so each gets its own object and its own mail: a count
        // of 3 sends three mails. Other items go as one mail with the whole count.
        for (int32_t i = 0; i < reward.itemCnt; ++i)
            AddPost(box, reason, MakeUniqItem(reward.itemId)).Post_DailyRewardDay = day;
    } else {
        VtDBItem stack;
        stack.Item_ID = reward.itemId;
        AddPost(box, reason, stack, reward.itemCnt).Post_DailyRewardDay = day;
    }
}

// Korea is nine hours ahead of UTC, so a new day starts here at 15:00 UTC. A stored UTC time must
// go through UtcToKorean and StartOfDay before it is compared with this.
Date Today() { return VtTimeSystem::UtcNow().UtcToKorean().StartOfDay(); }

// Callers pick a bonus by its position in the result, not by its DailyRewDay. Rows for days 1, 2
// and 5 would sit at 0, 1 and 2, so gaps do no harm. Rows of the same day keep their order from
// the table.
template <class Bonus>
std::vector<Row<Bonus>> SortByDay() {
    std::vector<Row<Bonus>> days(Bonus::GetAll().begin(), Bonus::GetAll().end());
    std::ranges::stable_sort(days, {}, &Bonus::DailyRewDay);
    return days;
}

// Sends the player the bonus of this row by mail, and describes the bonus in the reply. If the row lists several items,
// a daily bonus is a random one of them, and a monthly bonus is always the first one.
template <class Bonus, class RES>
void PayBonus(VtDBUser& user, const Bonus& row, Ref_MailBox reason, RES& res) {
    Reward reward;
    if (row.RewItemIdArray.size() > 1) {
        const bool isByLuck = reason == Ref_MailBox::Mailbox_DailyReward;
        // The result is used as an index, so the upper limit, the number of items, must itself
        // never be drawn.
        const int32_t pick = isByLuck ? VtNetRandom::CreateRandomNumber(0, int32_t(row.RewItemIdArray.size())) : 0;
        // The list of counts may be shorter than the list of items. An item without a count is
        // given once.
        const int32_t* count = row.RewItemCntArray.At(pick);
        reward = MakeItemReward(row.RewItemIdArray[size_t(pick)], count ? *count : 1);
    } else if (const List<Reward> rewards = GetRewards(row); !rewards.empty()) {
        reward = rewards.front();
    }
    Mail(user, reward, reason, row.DailyRewDay);
    res.m_HasReward = true;
    res.m_ItemID = reward.itemId;
    // An itemId of 0 marks a reward that isn't an item, whose amount is in statusValue and not in
    // itemCnt.
    res.m_ItemAmount = reward.itemId != 0 ? reward.itemCnt : reward.statusValue;
    res.m_NpcID = row.NpcId;
}

// Pays one bonus a day, from the player's second day on. A day begins at midnight in Korea. After the last bonus, the
// first one is paid again.
VtCmdResult PayDailyBonus(const REQ_LOGINBONUS& req) {
    return AnswerPlayer<RES_LOGINBONUS>(req, [](VtDBUser& user, RES_LOGINBONUS& res) {
        VtDBLoginBonus& last = *user.LoginBonus;
        const std::vector<Row<DBC_DailyReward>> days = SortByDay<DBC_DailyReward>();
        // Filled in before the check, so that a player who was already paid today still learns the
        // last position.
        res.m_Day = last.LastReceiveDayNum;
        // The check for an empty table also guards the remainder below, which can't be taken by 0.
        if (!days.empty() && last.LastReceiveDate.UtcToKorean().StartOfDay() != Today()) {
            // The stored number is a position in days, counted from 0. With seven bonuses, 2 is
            // followed by 3, and 6 by (6 + 1) % 7 = 0, the first one again. The remainder also
            // brings a number back into range if the table has become shorter.
            last.LastReceiveDayNum = res.m_Day = (last.LastReceiveDayNum + 1) % int32_t(days.size());
            last.LastReceiveDate = VtTimeSystem::UtcNow();
            PayBonus(user, *days[size_t(res.m_Day)], Ref_MailBox::Mailbox_DailyReward, res);
        }
        // Stands outside the condition, so the reply carries the whole mailbox even if nothing was
        // paid.
        res.PostDict = user.PostBox->PostDict;  // the bonus arrives by mail
        return SUCCESS;
    });
}

// Pays one bonus a day, and begins with the first one again each month. The reply's m_Day is 1 for the first bonus.
VtCmdResult PayMonthlyBonus(const REQ_LOGINBONUSMONTHLY& req) {
    return AnswerPlayer<RES_LOGINBONUSMONTHLY>(req, [](VtDBUser& user, RES_LOGINBONUSMONTHLY& res) {
        VtDBLoginBonusMonthly& last = *user.LoginBonusMonthly;
        const std::vector<Row<DBC_MonthlyReward>> days = SortByDay<DBC_MonthlyReward>();
        const Date before = last.LastReceiveDate.UtcToKorean();
        // The stored position counts from 0 and the reply from 1. The two early returns below send
        // this number, which is the last bonus received, and don't set m_HasReward.
        res.m_Day = last.LastReceiveDayNum + 1;
        if (before.StartOfDay() == Today()) return SUCCESS;
        // The year is compared as well, or a player who returns in the same month a year later
        // would go on from the old position.
        const bool isSameMonth = before.Month() == Today().Month() && before.Year() == Today().Year();
        // With a stored 4, the next day of the same month gives place 5 and an m_Day of 6. In a
        // new month, place is 0 and m_Day is 1.
        const int32_t place = isSameMonth ? last.LastReceiveDayNum + 1 : 0;
        // There is no return to the first bonus as in PayDailyBonus: after the last one, nothing
        // is paid until the month changes. This also covers an empty table.
        if (place >= std::ssize(days)) return SUCCESS;
        last.LastReceiveDayNum = place;
        last.LastReceiveDate = VtTimeSystem::UtcNow();
        res.m_Day = place + 1;
        res.m_type = days[size_t(place)]->RewType;
        PayBonus(user, *days[size_t(place)], Ref_MailBox::Mailbox_MonthlyReward, res);
        return SUCCESS;
    });
}

VtCmdResult ListPromotions(const REQ_CASHPROMOTION_LOGIN& req) {
    return AnswerPlayer<RES_CASHPROMOTION_LOGIN>(req, [](VtDBUser& user, RES_CASHPROMOTION_LOGIN& res) {
        // Sends all of the player's promotions without a filter. The ids they are stored under
        // aren't sent separately.
        for (const auto& [id, promotion] : user.CashPromotion->PromotionList) res.m_PromotionList.push_back(promotion);
        return SUCCESS;
    });
}

// Answers with an empty list, since no promotion is tied to a level.
VtCmdResult ListLevelPromotions(const REQ_CASHPROMOTION_LVUP&) { return VtCmdResult(RES_CASHPROMOTION_LVUP()); }

const LocalRules rules{StartTutorial,   SaveTutorial,   GiveTutorialReward, PayDailyBonus,
                       PayMonthlyBonus, ListPromotions, ListLevelPromotions};

}  // namespace
