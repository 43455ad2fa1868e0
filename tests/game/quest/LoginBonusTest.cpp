// Tests the login bonuses: the rewards that the server gives each day, and the windows that show them.
#include "core/state/VtGameStatus.h"
#include "engine/base/JsonMapper.h"
#include "game/player/CDUser.h"
#include "game/quest/bonus/CDLoginBonus.h"
#include "game/quest/bonus/CDLoginBonusMonthly.h"
#include "game/quest/QuestTest.h"
#include "generated/enums/Ref_CmdResult.h"
#include "generated/net/player.h"
#include "generated/net/quest.h"
#include "generated/net/reward.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/trade/Promotions.h"

namespace {

using namespace std::chrono_literals;

class LoginBonus : public QuestTest {
protected:
    // Lets the player check in. `later` is the time from now until the check-in. Returns the type and the condition of
    // each reward, such as "daily 0, monthly 0".
    std::string CheckIn(std::chrono::hours later) {
        std::string received;
        ChangePlayer([&](RequestContext& context) {
            context.now = context.now + later;
            const CheckInGamePromotionReq req;
            const auto reply =
                JsonMapper::ToObject<CheckInGamePromotionRes>((*Rules::Find(std::string(req.GetUrl())))(context, "{}"));
            for (const auto& claim : reply->rewards)
                received += (received.empty() ? "" : ", ") + claim.promotionType + " " + claim.rewardCondition;
        });
        return received;
    }
};

TEST_F(LoginBonus, ComesOnceADay) {
    EXPECT_EQ(CheckIn(0h), "") << "a new player's first day";
    EXPECT_EQ(CheckIn(24h), "daily 0, monthly 0");
    EXPECT_EQ(CheckIn(25h), "");
    const size_t mails = Player().mails.size();
    for (int day = 2; day <= 7; ++day)
        EXPECT_EQ(CheckIn(day * 24h), "daily " + std::to_string(day - 1) + ", monthly " + std::to_string(day - 1));
    EXPECT_EQ(Player().mails.size(), mails + 12);
    EXPECT_EQ(CheckIn(8 * 24h), "daily 0, monthly 7") << "the week begins anew";
    EXPECT_EQ(CheckIn(30 * 24h), "daily 1, monthly 0") << "and so does the month";

    // A player who returns after a long absence has two weeks to get 12 extra bonuses, one a day.
    Player().Own<PromotionRecord>().welcomeEndTime =
        (Date::FromUnixMilliseconds(Player().info->profile->lastLoginTime) + 45 * 24h).ToUnixMilliseconds();
    EXPECT_EQ(CheckIn(31 * 24h), "daily 2, monthly 1, monthlyExtra 0");
    EXPECT_EQ(CheckIn(32 * 24h), "daily 3, monthly 2, monthlyExtra 1");
    EXPECT_EQ(CheckIn(46 * 24h), "daily 4, monthly 3");
    EXPECT_EQ(CheckIn((46 + 365) * 24h), "daily 5, monthly 0") << "the same month of another year";
}

// After an update, the tables contain fewer rewards than the player has already received. The weekly rewards then
// repeat, and the month has no further rewards.
TEST_F(LoginBonus, GoesOnWithAShorterTable) {
    CheckIn(24h);
    PlayerState& player = Player();
    player.StoreOwnRecords();
    player.features["LoginBonusRecord"]["weekDays"] = 9;
    player.features["LoginBonusRecord"]["monthDays"] = 31;
    player = *JsonMapper::ToObject<PlayerState>(JsonMapper::ToJson(player));
    EXPECT_EQ(CheckIn(48h), "daily 2");
    EXPECT_EQ(CheckIn(72h), "daily 3");
}

TEST_F(LoginBonus, ComesAtMidnightToWhoeverPlays) {
    Start();
    Play(R"(skip 86400
            wait 2
            tap Room_Hud_Menu/Shop
            expect !LoginBonus_Weekly
            tap Shop_Main/Close
            until LoginBonus_Result/Confirm
            tap LoginBonus_Result/Confirm
            tap LoginBonus_Weekly/Close
            until LoginBonus_Result/Confirm
            tap LoginBonus_Result/Confirm
            tap LoginBonus_Monthly/Close)");
    EXPECT_EQ(CountAsked<CheckInGamePromotionReq>(), 2);

    // If the server refuses the bonus, no reward appears, not even yesterday's.
    Server().Spoil<CheckInGamePromotionReq>({.refuse = Ref_CmdResult::NIMBO_INTERNALERROR});
    Play(R"(skip 86400
            wait 2
            tap Room_Hud_Menu/Shop
            tap Shop_Main/Close
            wait 5
            expect !LoginBonus_Monthly)");
    EXPECT_EQ(CountAsked<CheckInGamePromotionReq>(), 3);
}

TEST_F(LoginBonus, ComparesTheTablesWithTheServers) {
    Start();
    CDLoginBonus::MasterDataVersionCheck();
    Play("expect !Data_different");
    VtGameStatus::mDataVersion = "2.5";
    CDLoginBonus::MasterDataVersionCheck();
    Play("until Data_different S2.5");
}

TEST_F(LoginBonus, FollowsTheRewardOfAStory) {
    OpenFinishedStory();
    Play(R"(skip 86400
            tap Quest_main/Finish
            until Quest_Result/Close
            wait 2
            expect !LoginBonus_Result
            tap Quest_Result/Close
            until LoginBonus_Result/Confirm)");
}

// The server sends impossible days. The bonus windows must still appear, and play must still start.
TEST_F(LoginBonus, IsShownDespiteImpossibleDays) {
    const std::string reward = R"([{"rewardCondition":"x","rewardItemId":101,"rewardAmount":5},
                                   {"rewardCondition":"1","rewardItemId":101,"rewardAmount":5,"senderId":"nobody"}])";
    Server().Spoil<CheckInGamePromotionReq>(
        {.body = R"({"status":200,"desc":"","content":{"data":{"month":13,"rewards":[
             {"promotionSeq":1,"promotionType":"daily","rewardItemId":101,"rewardAmount":5,
              "resultText":"{\"dailyLoopCount\":7}"},
             {"promotionSeq":2,"promotionType":"monthly","rewardItemId":101,"rewardAmount":5,"resultText":"today"}],
             "dailyRewardMaster":{"1":)" +
                 reward + R"(,"2":)" + reward + "}}}}"});
    Play(R"(until LoginBonus_Result/Confirm
            expect !LoginBonus_Result/Day
            tap LoginBonus_Result/Confirm
            tap LoginBonus_Weekly/Close
            until LoginBonus_Result/Confirm
            expect !LoginBonus_Result/Day
            tap LoginBonus_Result/Confirm)");
    EXPECT_EQ(VtGameStatus::Get(), eVtGameStatus::PlayingTutorial);
    EXPECT_EQ(CDUser::Mine()->LoginBonusMonthly->MonthNum, 6);
    Play("tap LoginBonus_Monthly/Close\nwait 1");
    EXPECT_EQ(VtGameStatus::Get(), eVtGameStatus::Playing);
}

}  // namespace
