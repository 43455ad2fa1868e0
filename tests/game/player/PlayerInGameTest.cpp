// Tests the player's data and the start of a new day in the running game.
#include "core/settings/Constants.h"
#include "engine/base/Format.h"
#include "game/GameTest.h"
#include "game/hud/CDLevelInfo.h"
#include "game/hud/CDMainMenu.h"
#include "game/items/CDInventory.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/player/CDGFInfo.h"
#include "game/player/CDHome.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/shop/lucky/VtLuckyBoxMgr.h"
#include "game/startup/VtGlobalGameStatusMgr.h"
#include "game/startup/VtRequestLogin.h"
#include "generated/data/DBC_LevelTable.h"
#include "generated/net/field.h"
#include "generated/net/guild.h"
#include "generated/net/session.h"
#include "generated/net/shop.h"

namespace {

// Compares the client's player, CDUser::Mine(), with the server's record of the same player,
// Player().info, and counts the daily reset requests that reached the server. A test logs in or
// starts the game, lets game time pass with Play, and then checks both sides. The tests of the new
// day first move the clock to a point before or past the end of DailyResetTimer. CountResets gives
// the total since the test began, so each later check in a test includes the requests of the
// earlier ones.
struct PlayerInGame : GameTest {
    void ExpectServersPlayer() {
        const CDUser& me = *CDUser::Mine();
        const UserInfo& info = *Player().info;
        EXPECT_EQ(me.Profile->UserID(), Platform().playerId);
        EXPECT_EQ(me.Profile->Gold(), info.gameData->gold);
        EXPECT_EQ(me.LevelInfo->UserLevel(), info.gameData->level);
        EXPECT_EQ(me.Inventory->UniqueItemList.size(), info.dressroomItems.size());
        for (const auto& stack : me.Inventory->StackItemList)
            EXPECT_TRUE(info.stackItemInventory.Contains(stack->Item_ID)) << stack->Item_ID;
        // The loop above finds stacks that only the client has. This one starts from the server's
        // stacks, so it covers the other direction, and it compares the counts.
        for (const auto& [itemId, stack] : info.stackItemInventory)
            EXPECT_EQ(me.Inventory->GetMyStackItemCount(itemId), stack.count) << itemId;
        DecoInfo deco;
        // Calculates the decoration values again from the player's data and compares them with
        // those kept in the Profile. A change that updates only one of the two fails here.
        EXPECT_EQ(me.GetCalculateDecoPoint(0, &deco), me.Profile->DecoPoint());
        EXPECT_EQ(deco.decoBonusRate, me.Profile->DecoBonusRate());
        EXPECT_NEAR(me.GetCalculateDecoPenalty(), me.Profile->DecoPenalty(), 0.01f);
        EXPECT_THAT(me.CurrentPosName(), testing::HasSubstr(info.profile->nickname));
    }
    int CountResets() { return int(std::ranges::count(Server().asked, "velmora_game://v1/user/gamedata/dailyReset")); }
};

TEST_F(PlayerInGame, APlayerKeepsTheLevelWhenItNeedsMoreExperienceThanBefore) {
    // The level must win over the experience. After Start the level is still 12, and the server's
    // experience equals the UserExp in the table's row for level 12, no longer 5070.
    ServerWallet().level = Player().info->profile->level = 12;
    ServerWallet().exp = 5070;
    Start();
    EXPECT_EQ(CDUser::Mine()->LevelInfo->UserLevel(), 12);
    EXPECT_EQ(ServerWallet().exp, DBC_LevelTable::GetData(12, true)->UserExp);
    ExpectServersPlayer();
}

TEST_F(PlayerInGame, AnotherAccountFindsNothingOfTheOneBefore) {
    LogIn(Account::Rich);
    Start();
    ExpectServersPlayer();
    // This Ref must not keep the player alive: after the logout the test expects it to be empty.
    const Ref<CDUser> rich = CDUser::Mine();
    // Counted before SetTimer adds its own, so the number is that of a player who has just
    // started. The second account may not exceed it, or a timer of the first one was left behind.
    const size_t timers = CDTimer::CountRegistered();
    rich->GFInfo->SetTimer();
    constexpr int32_t MuchNews = 700;
    // The menu's count and the flag in Constants are stored outside CDUser, so dropping the player
    // doesn't reset them. 700 is far more than the next account has by itself, which makes a
    // leftover visible.
    CDMainMenu::Get()->SetTimelineAlarmCount(MuchNews);
    Constants::GetNewItem = true;

    VtPlatformMgr::Get()->DoLogout(false);
    Play(R"(until Option_Logout_Success
            tap Option_Logout_Success/One
            until Messenger)");
    EXPECT_FALSE(rich);
    EXPECT_EQ(CDTimer::CountRegistered(), 0u);

    LogIn(Account::Known);
    Play("tap Messenger");
    Until([] { return VtGameStatus::Get() == eVtGameStatus::Playing; });
    ExpectServersPlayer();
    EXPECT_LE(CDTimer::CountRegistered(), timers);
    EXPECT_LT(CDMainMenu::Get()->TimelineAlarmCount(), MuchNews);  // not 0, since the neighbours' posts are unread
    EXPECT_FALSE(Constants::GetNewItem);
}

TEST_F(PlayerInGame, TheNewDayIsFetchedWhenItComes) {
    Start();
    const CDDailyResetTimer& timer = VtGlobalGameStatusMgr::Get()->DailyResetTimer;
    const int64_t firstReset = CDUser::Mine()->Profile->dailyResetTime;
    // Stops 60 seconds before the new day, to show that the client doesn't ask too early.
    Play(Format("skip {0}", int(timer.RemainSeconds()) - 60));
    EXPECT_EQ(CountResets(), 0);
    Play("pause 120\nwait 5");  // 3 seconds after the pause, the market asks how many purchases are left
    EXPECT_EQ(CountResets(), 1);
    EXPECT_NEAR(CDUser::Mine()->Profile->dailyResetTime, firstReset + 86'400'000, 1000);
    // The pause ends about 60 seconds after the reset and the wait adds 5, so roughly 86,335
    // seconds are left, well within the tolerance of 120.
    EXPECT_NEAR(timer.RemainSeconds(), 86'400, 120);

    // If the server says that the next day begins in 0 seconds, the client must not send requests in a loop.
    Server().Spoil<ResetDailyUserGameDataReq>(
        {.body = R"({"status":200,"desc":"","content":{"data":{"intervalNextDailyReset":0}}})"});
    // This call is the second request. If the interval of 0 were taken literally, the count would
    // already be higher after one second.
    VtRequest::Do_ResetDailyGameData();
    Play("wait 1");
    EXPECT_EQ(CountResets(), 2);

    // The client does ask again by itself, but only once in these 10 seconds.
    Play("wait 10");
    EXPECT_EQ(CountResets(), 3);
}

TEST_F(PlayerInGame, TheNewDayBeginsOnceEvenIfARequestFindsItFirst) {
    Start();
    Play(Format("skip {0}", int(VtGlobalGameStatusMgr::Get()->DailyResetTimer.RemainSeconds()) - 20));
    // The client's timer still shows 20 seconds, while the server, 30 seconds ahead, is already 10
    // seconds into the new day. So the server notices the new day before the client's timer ends.
    Server().clockAhead += std::chrono::seconds(30);
    Play(R"(tap Room_Hud_Menu/Shop
            back
            until LoginBonus_Weekly)");
    EXPECT_EQ(CountResets(), 2);  // the shop sends two requests at once; both are refused, as a new day has begun

    CDProfile& profile = *CDUser::Mine()->Profile;
    // 3 serves as a mark: a new day sets the count to 0, so the mark is still there only if no
    // second reset was applied.
    profile.SetTodayHeartCount(3);
    VtRequest::Do_ResetDailyGameData();  // another request on the same day must not reset the heart count
    Settle();
    EXPECT_EQ(CountResets(), 3);
    EXPECT_EQ(profile.TodayHeartCount(), 3);
}

TEST_F(PlayerInGame, TheNewDayComesAlsoWhenItsFirstAnswerIsLost) {
    Start();
    CDProfile& profile = *CDUser::Mine()->Profile;
    profile.SetTodayHeartCount(3);
    // With no copies of the reply, the client gets no answer to its first reset request and shows
    // an error.
    Server().Spoil<ResetDailyUserGameDataReq>({.copies = 0});
    AllowError("ResetDailyUserGameData");
    Play(Format("skip {0}", int(VtGlobalGameStatusMgr::Get()->DailyResetTimer.RemainSeconds()) - 5));
    Play(R"(until QvGameServer_Error
            tap QvGameServer_Error/One)");
    // Without an answer the client must not begin the new day by itself.
    EXPECT_EQ(profile.TodayHeartCount(), 3);

    // Ten minutes later the client has asked a second time without help from the player, and only
    // that answer clears the count.
    Play("skip 600\n wait 5");
    EXPECT_EQ(profile.TodayHeartCount(), 0);
    EXPECT_EQ(CountResets(), 2);
}

TEST_F(PlayerInGame, ANewDayBringsBackWhatCanBeDoneOnceADay) {
    constexpr int32_t FreeBox = 1;
    LogIn(Account::Member);
    Start();
    // These lines change only the server's record. The client learns of them at the restart, when
    // it loads the player again.
    Player().info->guildMember->isTodayAttend = true;
    Player().info->userLuckyBoxInfos[FreeBox].freeBuyCountOnToday = 3;
    Play("restart");
    const CDProfile& profile = *CDUser::Mine()->Profile;
    const VtLuckyBoxMgr& boxes = *VtLuckyBoxMgr::Get();
    // If these didn't hold before the new day, the checks at the end would prove nothing.
    ASSERT_TRUE(profile.IsTodayAttend());
    ASSERT_FALSE(boxes.IsAvailableFreeLuckyBox());

    // The guild window stays open over the change of day, so CheckIn has to appear without opening
    // the window again.
    Play(R"(open Guild_Member_Main
            until Guild_Member_Main/MemberSlot
            expect !Guild_Member_Main/CheckIn
            skip 86400
            until Guild_Member_Main/CheckIn)");
    EXPECT_FALSE(profile.IsTodayAttend());
    EXPECT_TRUE(CDMainMenu::Get()->IsNewGuild());
    EXPECT_TRUE(boxes.IsAvailableFreeLuckyBox());
}

}  // namespace
