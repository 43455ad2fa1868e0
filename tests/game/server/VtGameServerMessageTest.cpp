#include "core/settings/Constants.h"
#include "game/GameWindows.h"
#include "game/guild/office/CDGuild.h"
#include "game/hud/CDMainMenu.h"
#include "game/player/NewPlayer.h"
#include "game/server/VtGameServerMessage.h"
#include "game/shop/CDShop.h"
#include "game/social/friends/CDFriend.h"
#include "game/social/guestbook/CDGuestBook.h"
#include "generated/net/push.h"
#include "StandInTest.h"

namespace {

class VtGameServerMessageTest : public StandInTest {
protected:
    static bool IsBlocked(const char* id) { return CDFriend::Get()->IsBlockNimboFriend(id); }
};

}  // namespace

TEST_F(VtGameServerMessageTest, AppliesEachPush) {
    // Both flags are static and may still be set from earlier, so the check of hasAchieveGSM below
    // would prove nothing without this.
    Constants::hasAchieveGSM = Constants::Success_Update_Collection_Achieve = false;
    NewPlayer();

    struct {
        std::string uri, body;
    } cases[] = {
        {"push://v1/login/GoodsDiscountRateInfoGsm", R"({"goodsDiscountRateInfo":{"7":30}})"},
        {"push://v1/login/FoodInfosGsm", R"({"foodInfos":[{},{}]})"},
        {"push://v1/login/BlockerIdsGsm", R"({"blockerIds":["a"],"unknown":1})"},
        {"push://v1/login/UserAchievementInfoGsm", R"({"userAchievementInfo":{}})"},
        {"push://v1/quest/AddedUserQuestGsm", R"({"addedUserQuests":{"4":{"questId":4}}})"},
        {"push://v1/login/TimelineInfoGsm",
         R"({"loginInfo":{"playerNoticeCount":1,"timelineUnreadCount":2,"guestBookNoticeCount":4,"guestBookUnreadCount":8}})"},
        {"push://v1/login/TimelineInfoGsm", "{}"},
        {"push://v1/chat/ChatCsm", R"({"messages":[{"type":3,"jsonCsm":"{}"}]})"},
        {"push://v1/login/GuestBookInfoGsm", R"({"recentGuestBooks":[{"guestId":"a"}]})"},
        // Pushes that lack their only member.
        {"push://v1/login/GuestBookInfoGsm", "{}"},
        {"push://v1/login/GoodsDiscountRateInfoGsm", "{}"},
        {"push://v1/login/BlockerIdsGsm", "{}"},
        {"push://v1/quest/AddedUserQuestGsm", "{}"},
        {"push://v1/chat/ChatCsm", "{}"},
        // Unhandled and malformed pushes.
        {"push://v1/online/onMessage", "{}"},
        {"push://v1/login/", "{}"},
        {"push://v1/test/GsmTestResultModelGsm", "{}"},
        {"push://v1/login/FoodInfosGsm", R"({"foodInfos":{"a":[}})"},
        {"push://v1/login/FoodInfosGsm", R"({"foodInfos":7})"},
        {"push://v1/login/FoodInfosGsm", ""},
    };
    // The order of the cases matters. The empty and malformed pushes follow the good ones, so the
    // checks below also show that they erase nothing: the discount of 30 outlasts a later "{}".
    for (const auto& [uri, body] : cases) VtGameServerMessage::RecvBody(uri, body);
    EXPECT_TRUE(Constants::hasAchieveGSM);
    EXPECT_EQ(CDShop::Get()->GetDisCountByItemId(7), 30);
    EXPECT_TRUE(CDFriend::Get()->IsBlockerNimboFriend("a"));
    // The four counts are 1, 2, 4 and 8, so every sum reveals which of them went into it. The
    // timeline has 1 + 2 = 3, the guest book 4 + 8 = 12, and both together make 15.
    EXPECT_EQ(CDMainMenu::Get()->TimelineAlarmCount(), 3);
    EXPECT_EQ(CDGuestBook::Get()->UnreadCount(), 12);
    EXPECT_EQ(CDGuestBook::Get()->recentGuestBooks.size(), 1u);
    EXPECT_EQ(CDMainMenu::Get()->SocialAlarmCount(), 15);
}

TEST_F(VtGameServerMessageTest, HoldsTheLatestUntilItIsWanted) {
    using Message = VtGameServerMessage;
    constexpr const char* uri = "push://v1/login/BlockingIdsGsm";
    Message::HoldLoginPushes();
    Message::RecvBody(uri, R"({"blockingIds":["a"]})");
    // Replaces the held push and isn't merged with it, so "a" must never become blocked.
    Message::RecvBody(uri, R"({"blockingIds":["b"]})");
    EXPECT_FALSE(IsBlocked("a") || IsBlocked("b"));
    EXPECT_TRUE(Message::IsHaveValue<BlockingIdsGsm>());
    // A push that is held counts as arrived, so BlockingIdsGsm isn't among these ten.
    EXPECT_EQ(Message::MissingLoginPushes().size(), 10u);

    // No BlockerIdsGsm has arrived yet, so ExecuteLater doesn't switch to Immediate. The next BlockerIdsGsm is
    // therefore kept for later.
    EXPECT_TRUE(Message::ExecuteLater<BlockerIdsGsm>(true, true, eGSMExecuteKind::Immediate));
    Message::RecvBody("push://v1/login/BlockerIdsGsm", "{}");
    EXPECT_TRUE(Message::IsHaveValue<BlockerIdsGsm>());

    // Here a push is waiting, so it is applied at once, unlike the case above where none had
    // arrived.
    Message::ExecuteLater<BlockingIdsGsm>(false, false, eGSMExecuteKind::Immediate);
    EXPECT_TRUE(IsBlocked("b") && !IsBlocked("a"));
    // Empties the list, so that "b" can come back only through ApplyLoginPushes. The push was thus
    // still kept after ExecuteLater, and is dropped only once ApplyLoginPushes has run.
    CDFriend::Get()->SetBlockNimboPlayerIds({});
    Message::ApplyLoginPushes();
    EXPECT_TRUE(IsBlocked("b"));
    EXPECT_FALSE(Message::IsHaveValue<BlockingIdsGsm>());

    // If a login push comes after the start of play, it is applied at once.
    Message::HoldLoginPushes();
    // Ends the holding even though nothing new has arrived. Without this call, the next push would
    // be kept and "c" wouldn't be blocked yet.
    Message::ApplyLoginPushes();
    Message::RecvBody(uri, R"({"blockingIds":["c"]})");
    EXPECT_TRUE(IsBlocked("c"));
}

TEST_F(VtGameServerMessageTest, PushesComeAlsoAfterAReconnect) {
    auto connect = [] {
        VtGameServer::ConnectGameServer(nullptr);
        return Until([] { return VtGameServer::IsOpen(); });
    };
    ASSERT_TRUE(connect());
    VtGameServer::Rest();  // keeps the client from reconnecting before the test sees the lost connection
    server->BreakConnections();
    ASSERT_TRUE(Until([] { return !VtGameServer::IsOpen(); }));
    // The client has to connect a second time here, as Rest keeps it from doing so by itself.
    ASSERT_TRUE(connect());
    server->Push(playerId, "push://v1/GuildMemberInfosGsm", R"({"guildMembers":[{"playerId":"ann"}]})");
    // The push travels over a real socket, so the test has to wait for its effect and can't check
    // at once.
    EXPECT_TRUE(Until([] { return CDGuild::Get()->GetNimboGuildInfo("ann") != nullptr; }));
}

TEST_F(VtGameServerMessageTest, AKickClosesTheConnectionForGood) {
    // The fixture answers each box at once with this value, in place of its default OkYes.
    playersAnswer = Type_MessageBoxResult::Cancel;
    struct {
        std::string body;
        std::string told;
    } cases[] = {
        {R"({"reason":2})", ""},
        {R"({"reason":9})", ""},
        {R"({"reason":0,"deviceId":"stand-in-device"})", ""},  // this very device, connected anew
        {R"({"reason":0,"deviceId":"another"})", "box8000 "},
        {R"({"reason":1,"deviceId":"stand-in-device"})", "box8001 "},
    };
    // An empty `told` means that the kick is ignored, so it also gives the expected state of both
    // flags. For reason 0 the device decides: its own id is ignored, and another shows box 8000.
    // Reason 1 shows box 8001 even with this device's own id.
    for (auto& [body, told] : cases) {
        // The case before may have left the client kicked and its notices off, so each case starts
        // by undoing both.
        VtGameServer::IsKicked = false;
        VtGameStatus::IsAllowSimpleNotice = true;
        VtGameServer::ConnectGameServer(nullptr);
        ASSERT_TRUE(Until([] { return VtGameServer::IsOpen(); }));
        VtGameServerMessage::RecvBody("push://v1/kick/KickUserGsm", body);
        // Told also empties the record, so a box from one case can't be counted in the next.
        EXPECT_EQ(Told(), told) << body;
        EXPECT_EQ(VtGameServer::IsKicked, !told.empty()) << body;
        EXPECT_EQ(VtGameStatus::IsAllowSimpleNotice, told.empty()) << body;
    }

    // The cases above call RecvBody directly. A kick that the server sends has the same effect.
    VtGameServer::IsKicked = false;
    VtGameServer::ConnectGameServer(nullptr);
    ASSERT_TRUE(Until([] { return VtGameServer::IsOpen(); }));
    server->Push(playerId, "push://v1/kick/KickUserGsm", R"({"reason":0,"deviceId":"another"})");
    EXPECT_TRUE(Until([] { return VtGameServer::IsKicked; }));
    EXPECT_EQ(Told(), "box8000 ");
}
