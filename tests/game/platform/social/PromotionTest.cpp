// The platform's promotions, the game's channel in the messenger, and the device's games service.
#include "core/tasks/VtTaskGroup.h"
#include "game/platform/social/SocialTest.h"
#include "game/player/CDSetting.h"

namespace {

class PromotionTest : public SocialTest {};

// Each pass makes a fresh group whose only task is the starting promotion, so any further task in
// its queue must have come from the link.
TEST_F(PromotionTest, ALinkInAStartingPromotionIsFollowed) {
    Login();
    for (const char* link : {"velmoralink://SHOPOPEN.103", ""}) {
        services.deepLink = link;
        services.Answer("ShowStartingPromotionPopups", {.after = 1});
        VtTaskGroup* group = VtTaskGroup::MakeTaskGroup("start", nullptr, true);
        group->Begin("start", nullptr);
        group->AddTaskAtLast(std::make_shared<VtTask_Enumerator>(manager->_StartingPromotion(group), 100));
        group->Play("start");
        Wait(1.2);
        // The services answer after one second, yet the flag is still false at 1.2 seconds. Its
        // return is therefore awaited separately, and the queue is read at that moment, before the
        // later Wait lets the group go on.
        EXPECT_FALSE(manager->IsPauseToReConnectCheck) << "the popups pause the game";
        EXPECT_EQ(group->GetQueuedCount(), 0u);
        ASSERT_TRUE(Until([&] { return manager->IsPauseToReConnectCheck; }, 0.02f));
        EXPECT_EQ(group->GetQueuedCount(), *link ? 1u : 0u);
        Wait(1);
    }
}

TEST_F(PromotionTest, OneEndingPromotionAtATime) {
    // Without a login the call returns false and sends nothing, which the count of one request
    // further down confirms.
    EXPECT_FALSE(manager->DoEndingPromotion());
    Login();
    services.Answer("ShowEndingPromotionPopups", {.after = 3});
    EXPECT_TRUE(manager->DoEndingPromotion());
    Wait(1);
    // The first request takes three seconds, so it is still open here. The call returns true all
    // the same but adds no request.
    EXPECT_TRUE(manager->DoEndingPromotion());
    Wait(5);
    EXPECT_EQ(services.GetCalls("ShowEndingPromotionPopups").size(), 1u);
    EXPECT_TRUE(manager->IsPauseToReConnectCheck);
    EXPECT_TRUE(manager->DoEndingPromotion());
    Wait(1);
    EXPECT_EQ(services.GetCalls("ShowEndingPromotionPopups").size(), 2u);
}

TEST_F(PromotionTest, TheChannelBecomesAFriendOnce) {
    manager->CheckOrrinChannelFriend();
    manager->AddOrrinChannelFriend();
    EXPECT_EQ(Told(), "");
    const CDSetting& setting = *CDSetting::Get();
    EXPECT_FALSE(setting.IsOrrinChannelFriend() || setting.IsShowAddOrrinChannelFriend());
    Login();
    manager->CheckOrrinChannelFriend();
    services.Answer("AddChannelFriend", {.code = PzResultCode::Failure});
    services.Answer("AddChannelFriend", {});
    // Two answers serve three passes. The failure leaves the offer standing, the success turns it
    // into friendship, and the third pass shows another box without asking the service, so the
    // total stays at two calls.
    for (const char* told : {"box7312 box7314 offered ", "box7312 box7313 friend ", "box7315 friend "}) {
        manager->AddOrrinChannelFriend();
        Wait(1);
        if (setting.IsOrrinChannelFriend()) Tell("friend");
        if (setting.IsShowAddOrrinChannelFriend()) Tell("offered");
        EXPECT_EQ(Told(), told);
    }
    EXPECT_EQ(services.GetCalls("AddChannelFriend").size(), 2u);
}

TEST_F(PromotionTest, TheGamesServiceIsTriedAgain) {
    const Callback<> done = [this] { Tell("done"); };
    services.Answer("LoginGames", {.code = PzResultCode::ServerTimeout});
    services.Answer("LoginGames", {.code = 4000});
    services.Answer("LoginGames", {.after = 1});
    manager->DoGoogleLogin(done);
    // This call comes while the first login is still under way, and "done" is told once for both.
    manager->DoGoogleLogin(done);
    Wait(3);
    // Each failed answer shows its own box with a number, then the login takes the next answer.
    // The third one succeeds after a second, well within the Wait of three.
    EXPECT_EQ(Told(), "box7010 2001 box7011 4000 done ");
    EXPECT_TRUE(manager->IsGoogleGameLogin());
    manager->Google_Achievements_Steps("walk", 3);

    services.Answer("LogoutGames", {.code = PzResultCode::UserCanceled});
    services.Answer("LogoutGames", {});
    // The cancelled logout doesn't call done. The second logout succeeds and does.
    manager->DoGoogleLogout(done);
    Wait(1);
    EXPECT_EQ(Told(), "");
    manager->DoGoogleLogout(done);
    Wait(1);
    EXPECT_EQ(Told(), "done ");
    // After the logout this call sends nothing, so the one recorded call is the earlier one with 3
    // steps.
    manager->Google_Achievements_Steps("walk", 4);
    EXPECT_EQ(services.GetCalls("SetAchievementSteps").size(), 1u);
}

TEST_F(PromotionTest, ANewLevelIsReported) {
    const auto reports = [this] { return services.GetCalls("Stash").size(); };
    // Calls recorded during the set-up are dropped, so the lambda counts from zero.
    services.ForgetCalls();
    for (int32_t now : {5, 5, 6}) VtPlatformMgr::SetPlayerLevel(now);
    EXPECT_EQ(reports(), 1u);
    manager->Init();  // another player logs in
    // The first level after Init gives no report, although it differs from the 6 set before it.
    VtPlatformMgr::SetPlayerLevel(1);
    EXPECT_EQ(reports(), 1u);
}

}  // namespace
