// Tests the daily missions in the running game. ProgressTest.cpp tests the server's part: counting and rewards.
#include "core/settings/VtServerConstants.h"
#include "game/ChangedRow.h"
#include "game/dress/CDChar.h"
#include "game/dress/CDEquipItem.h"
#include "game/edit/CDEditMode.h"
#include "game/field/HomeTest.h"
#include "game/items/CDInventory.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/quest/missions/CDDailyMission.h"
#include "game/quest/missions/CDDailyMissionMain.h"
#include "game/quest/missions/VtUIWindowDailyMission.h"
#include "generated/data/DBC_DailyMissionInfoTable.h"
#include "generated/enums/Ref_StepType.h"
#include "generated/net/quest.h"
#include "generated/net/reward.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/window/VtUIMode.h"

namespace {

// Prepares missions in the server's player, restarts the game so that it loads them, and then
// claims rewards by tapping. The tests then compare the game's wallet with the server's, which
// shows whether each reward was booked once and in the right place. Some of them disturb the claim
// with a slow line, a refusal or a change of day. Others rewrite a row of the mission table to
// check how items are counted, or look at the list and at the moment when a new board is
// requested.
class MissionTest : public HomeTest {
protected:
    // Completes all missions of the day. Each has a different reward.
    void Complete() {
        // This changes only the server's record. A running game doesn't notice it, which is why
        // the callers play a restart before they open the missions.
        ChangePlayer([](RequestContext& context) {
            for (auto& [id, mission] : context.player.dailyMission->userDailyMissionSteps)
                mission.state = UserDailyMissionStep::STATE_COMPLETED;
        });
    }
    static CDProfile& Wallet() { return *CDUser::Mine()->Profile; }
    // Compares the two sides with each other, not with an expected amount. It also holds if
    // nothing was paid at all, so a test that needs proof of a payment must check something else
    // too, such as the number of requests.
    void ExpectSameWallet() {
        EXPECT_EQ(Wallet().Gold(), ServerWallet().gold);
        EXPECT_EQ(Wallet().Heart(), ServerWallet().heart);
        EXPECT_EQ(Wallet().Cash_Free(), ServerWallet().cashFree);
    }
};

}  // namespace

TEST_F(MissionTest, QuickClaimsPayTheirOwnRewards) {
    Start();
    Complete();
    // The second claim is tapped while the first may still be on its way. The rewards differ, so a
    // reply that is booked for the wrong mission leaves the two wallets unequal.
    Play(R"(restart
            line 1
            tap Room_Hud_LeftTop/Missions
            hurry tap Daily_Mission_Main/Slot/Claim[1]
            hurry tap Daily_Mission_Main/Slot/Claim[2]
            wait 5
            expect Daily_Mission_Main/Slot/Claim
            expect !Daily_Mission_Main/Slot/Claim[2])");
    EXPECT_EQ(CountAsked<ReceiveEachMissionRewardReq>(), 2);
    ExpectSameWallet();
    Play("compare");
}

TEST_F(MissionTest, TheDaysRewardIsPaidAtTheReplyAndOnce) {
    Start();
    Complete();
    ServerWallet().retentionType = 1;  // a new player gets twice the reward
    // The same path is tapped three times, once for each mission. The day's own reward is claimed
    // after them, because the server refuses it while a mission is unclaimed.
    Play(R"(restart
            tap Room_Hud_LeftTop/Missions
            tap Daily_Mission_Main/Slot/Claim
            tap Daily_Mission_Main/Slot/Claim
            tap Daily_Mission_Main/Slot/Claim
            tap Daily_Mission_Main/Day/Claim
            until Daily_Mission_Result)");
    // The result window is still open here, so the payment must come with the reply and not with
    // the closing of the window.
    ExpectSameWallet();
    Play(R"(tap Daily_Mission_Result/Close
            until Room_Hud_Menu
            expect !Room_Hud_LeftTop/Missions
            compare
            expect !Room_Hud_LeftTop/Missions)");
}

TEST_F(MissionTest, TheDaysRewardIsWaitedForOnASlowLine) {
    Start();
    Complete();
    // Only the day's claim runs on the slow line. The three claims before it are finished by then,
    // so the wait concerns this one reply.
    Play(R"(restart
            tap Room_Hud_LeftTop/Missions
            tap Daily_Mission_Main/Slot/Claim
            tap Daily_Mission_Main/Slot/Claim
            tap Daily_Mission_Main/Slot/Claim
            line 4
            hurry tap Daily_Mission_Main/Day/Claim
            until Daily_Mission_Result/Close
            line good
            tap Daily_Mission_Result/Close
            tap Room_Hud_Menu/Decorate
            expect Room_Hud_BottomEdit/Save)");
    // The edit mode has a profile of its own. If the reward were booked late, the gold in it would
    // differ from the wallet's.
    EXPECT_EQ(CDEditMode::Get()->EditProfile->Gold(), Wallet().Gold());
}

TEST_F(MissionTest, AClaimThatFailsCanBeRepeated) {
    Start();
    Complete();
    Play(R"(restart
            tap Room_Hud_LeftTop/Missions
            fail NIMBO_INTERNALERROR
            tap Daily_Mission_Main/Slot/Claim
            tap QvGameServer_Error/One
            tap Daily_Mission_Main/Slot/Claim)");
    ExpectSameWallet();
    // The refused claim and the repeated one make two requests, so the game really asked again.
    EXPECT_EQ(CountAsked<ReceiveEachMissionRewardReq>(), 2);
}

TEST_F(MissionTest, AClaimThatComesAfterMidnightHearsThatTheDayIsOver) {
    Start();
    Complete();
    Play(R"(restart
            tap Room_Hud_LeftTop/Missions)");
    // Only the server's clock moves on, after the game has loaded its board. The game thus offers
    // a claim for a day that the server regards as over.
    Server().clockAhead += std::chrono::hours(24);
    Play(R"(tap Daily_Mission_Main/Slot/Claim
            until MissionBoard_GetRewFail_TimeOut/One
            tap MissionBoard_GetRewFail_TimeOut/One)");
    // Neither side may pay: if the game booked the reward before it heard of the refusal, its
    // wallet would be ahead.
    ExpectSameWallet();
}

TEST_F(MissionTest, ItemsAreCountedInTheBagAndHandedOver) {
    constexpr int32_t carrot = 1001, mission = 1;
    Start();
    ChangedRow<DBC_DailyMissionInfoTable> row(mission);
    row.row.StepType = Ref_StepType::GIVE_ITEM;
    row.row.Value1 = carrot;
    row.row.Value2 = 3;
    ChangePlayer([&](RequestContext& context) {
        auto& missions = context.player.dailyMission->userDailyMissionSteps;
        const int64_t today = context.player.dailyMission->userDailyMission->missionTime;
        // The whole board is replaced by this one mission, so the paths below can only mean its
        // slot. It takes its time from the present board, because the server refuses a claim with
        // another day's time.
        missions = {{mission, {.missionTime = today, .boardId = 1, .missionId = mission}}};
    });
    PutInBag(carrot, 5);
    Play(R"(restart
            tap Room_Hud_LeftTop/Missions
            expect Daily_Mission_Main/Progress 3/3
            tap Daily_Mission_Main/Slot/Claim)");
    // The progress stops at 3 of 3 although 5 are there, and the claim takes only these 3, so 5 -
    // 3 = 2 remain.
    EXPECT_EQ(CDUser::Mine()->Inventory->GetItemCount(carrot), 2);
}

TEST_F(MissionTest, WornClothesAreNotCounted) {
    constexpr int32_t mission = 1;
    LogIn(Account::Rich);
    Start();
    ChangedRow<DBC_DailyMissionInfoTable> row(mission);
    row.row.StepType = Ref_StepType::GIVE_ITEM;
    // The subject is taken from what the player has on, so a count that included worn clothes
    // would not be 0.
    row.row.Value1 = CDUser::Mine()->Char->EquipItems().begin()->second->Item_ID;
    EXPECT_EQ(CDDailyMission({.missionId = mission}).progressValue, 0);
}

TEST_F(MissionTest, DyedClothesAreThereButNotHandedOver) {
    constexpr int32_t mission = 1;
    LogIn(Account::Rich);
    Start();
    // The hat must not be worn, since worn clothes are left out for another reason and would hide
    // the effect of the dye.
    const auto hat = CDUser::Mine()->Inventory->UniqueItemList.Find([](auto& cloth) { return !cloth.IsEquipItem(); });
    hat->SetSkinColorIdA(99);
    ChangedRow<DBC_DailyMissionInfoTable> row(mission);
    row.row.Value1 = hat->Item_ID;
    // The goal is far above what the player owns. With a goal of 1, both counts could stop at 1
    // and the difference would vanish.
    row.row.Value2 = 50;
    const auto count = [&](Ref_StepType kind) {
        row.row.StepType = kind;
        // The mission is built anew for each kind, because it works out its progress from the
        // table row as it stands at that moment.
        return CDDailyMission({.missionId = mission}).progressValue;
    };
    // The dyed hat makes the difference of one: if it is the only one of its kind, the counts are
    // 1 and 0.
    EXPECT_EQ(count(Ref_StepType::HAVE_ITEM), count(Ref_StepType::GIVE_ITEM) + 1);
}

TEST_F(MissionTest, TheListStaysWhereItWasAfterAShortcut) {
    Start();
    ChangePlayer([&](RequestContext& context) {
        auto& missions = context.player.dailyMission->userDailyMissionSteps;
        const int64_t today = context.player.dailyMission->userDailyMission->missionTime;
        // Seven missions make the list long enough to be scrolled.
        for (int32_t id = 1; id <= 7; ++id) missions[id] = {.missionTime = today, .boardId = id, .missionId = id};
        missions[7].state = UserDailyMissionStep::STATE_COMPLETED;
    });
    Play("restart\ntap Room_Hud_LeftTop/Missions\ndrag at:360,900 at:360,500");
    const VtUILayoutScrollView& list = *VtUIMode::WindowDailyMissionMain()->MissionScrollView;
    const float scrolled = list.GetShowPosition().y;
    // If the list had not moved, the comparison at the end would hold even for a list that jumps
    // back to the top.
    EXPECT_GT(scrolled, 0);
    Play("tap Daily_Mission_Main/Go[1]\ntap Room_Hud_LeftTop/Missions");
    EXPECT_EQ(list.GetShowPosition().y, scrolled);
}

TEST_F(MissionTest, ExpiredMissionsAreNotListed) {
    Start();
    // Slots are visible at first, so their absence after the restart comes from the changed state.
    Play("tap Room_Hud_LeftTop/Missions\nexpect Daily_Mission_Main/Slot");
    ChangePlayer([](RequestContext& context) {
        for (auto& [id, mission] : context.player.dailyMission->userDailyMissionSteps)
            mission.state = UserDailyMissionStep::STATE_REWARDED + 1;
    });
    Play("restart\ntap Room_Hud_LeftTop/Missions\nexpect !Daily_Mission_Main/Slot");
}

TEST_F(MissionTest, TheFirstBoardComesWithItsLevel) {
    Start();
    const long asked = CountAsked<GetTodayMissionReq>();
    // Returns the number of requests since the start of the test, not those of this call. The
    // results 0, 0 and 1 therefore mean that only the last call has asked the server.
    const auto reach = [&](int32_t level, const Box<UserDailyMissionInfo>& change) {
        List<LevelUpInfo> levelUps;
        levelUps.emplace_back().level = level;
        CDDailyMissionMain::Get()->DataInit(change, levelUps);
        Settle();
        return CountAsked<GetTodayMissionReq>() - asked;
    };
    const int32_t first = VtServerConstants::Get().MISSIONBOARD_FIRST_CREATE_LEVEL();
    Box<UserDailyMissionInfo> board;
    ChangePlayer([&](const RequestContext& context) { board = context.player.dailyMission; });
    // The unusual value marks this board, so that it can be recognised when the game has taken it
    // over.
    board->userDailyMissionSteps.begin()->second.val = 77;
    EXPECT_EQ(reach(first + 1, nullptr), 0);
    // The reply to the level-up already holds a board, so the game uses that one and needs no
    // request. Only the right level without a board makes it ask.
    EXPECT_EQ(reach(first, board), 0);
    EXPECT_EQ(CDDailyMissionMain::Get()->Missions().begin()->second.val, 77);
    EXPECT_EQ(reach(first, nullptr), 1);
}

TEST_F(MissionTest, ANewDayBringsNewMissions) {
    Play("tap Room_Hud_LeftTop/Missions");
    const int64_t today = CDDailyMissionMain::Get()->mainMissionTime();
    // The new day also brings the login bonuses, whose windows must be closed before the missions
    // can be opened.
    Play(R"(skip 86400
            until LoginBonus_Result/Confirm
            tap LoginBonus_Result/Confirm
            tap LoginBonus_Weekly/Close
            until LoginBonus_Result/Confirm
            tap LoginBonus_Result/Confirm
            tap LoginBonus_Monthly/Close
            tap Room_Hud_LeftTop/Missions
            until Daily_Mission_Main/Open)");
    EXPECT_GT(CDDailyMissionMain::Get()->mainMissionTime(), today);
    EXPECT_TRUE(CDDailyMissionMain::Get()->IsLimitTime());
}
