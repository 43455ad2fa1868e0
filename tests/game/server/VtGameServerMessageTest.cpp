#include "core/Constants.h"
#include "game/server/VtGameServerMessage.h"
#include "generated/enums/FieldType.h"
#include "generated/net/chat.h"
#include "StandInTest.h"

namespace {

class VtGameServerMessageTest : public StandInTest {
protected:
    template <class... Args, class Describe>
    void Note(Callback<Args...>& callback, Describe describe) {
        callback = Callback<Args...>(VtNetwork::Get(), [this, describe](Args... args) { Tell(describe(args...)); });
    }
};

}  // namespace

TEST_F(VtGameServerMessageTest, HandsEachPushToItsRoom) {
    Constants::hasAchieveGSM = Constants::Success_Update_Collection_Achieve = false;
    Note(PushResults::setDisCountInfos,
         [](auto& discounts) { return "discount" + std::to_string(*discounts.Find(7)); });
    Note(PushResults::setFoodInfo, [](auto& foods) { return "foods" + std::to_string(foods.size()); });
    Note(PushResults::setBlockerNimboPlayerIds, [](auto& ids) { return "blockers" + std::to_string(ids.size()); });
    Note(PushResults::checkCollectionAchievement, [] { return "collection"; });
    Note(PushResults::setQuestInfo, [](auto& quests) { return "quests" + std::to_string(quests.size()); });
    Note(PushResults::setAlarmCounts, [](const AlarmCounts& counts) {
        return Format("badges{0},{1},{2}", counts.Timeline(), counts.GuestBook(), counts.Social());
    });
    Note(PushResults::recvSquareChat, [](auto& messages) { return "square" + std::to_string(messages.size()); });
    Note(PushResults::recvGuildChat, [](auto&) { return "guild"; });
    FieldType field = FieldType::Square;
    PushResults::curFieldType = [&field] { return field; };

    struct {
        std::string uri, body, told;
    } cases[] = {
        {"push://v1/login/GoodsDiscountRateInfoGsm", R"({"goodsDiscountRateInfo":{"7":30}})", "discount30 "},
        {"push://v1/login/FoodInfosGsm", R"({"foodInfos":[{},{}]})", "foods2 "},
        {"push://v1/login/BlockerIdsGsm", R"({"blockerIds":["a"],"unknown":1})", "blockers1 "},
        {"push://v1/login/UserAchievementInfoGsm", "{}", "collection "},
        {"push://v1/quest/AddedUserQuestGsm", R"({"addedUserQuests":{"4":{"questId":4}}})", "quests1 "},
        {"push://v1/login/TimelineInfoGsm",
         R"({"loginInfo":{"playerNoticeCount":1,"timelineUnreadCount":2,"guestBookNoticeCount":4,"guestBookUnreadCount":8}})",
         "badges3,12,15 "},
        {"push://v1/login/TimelineInfoGsm", "{}", ""},
        {"push://v1/chat/ChatCsm", R"({"messages":[{"type":3,"jsonCsm":"{}"}]})", "square1 "},
        // What nobody handles, and what doesn't fit.
        {"push://v1/online/onMessage", "{}", ""},
        {"push://v1/login/", "{}", ""},
        {"push://v1/test/GsmTestResultModelGsm", "{}", ""},
        {"push://v1/login/FoodInfosGsm", R"({"foodInfos":{"a":[}})", ""},
        {"push://v1/login/FoodInfosGsm", R"({"foodInfos":7})", ""},
        {"push://v1/login/FoodInfosGsm", "", ""},
    };
    for (auto& [uri, body, told] : cases) {
        VtGameServerMessage::RecvBody(uri, body);
        EXPECT_EQ(Told(), told) << uri << " " << body;
    }
    EXPECT_TRUE(Constants::hasAchieveGSM);

    std::string chat = R"({"messages":[]})";
    field = FieldType::Association;
    VtGameServerMessage::RecvBody("push://v1/chat/ChatCsm", chat);
    EXPECT_EQ(Told(), "guild ");
    field = FieldType::Velmora;
    VtGameServerMessage::RecvBody("push://v1/chat/ChatCsm", chat);
    EXPECT_EQ(Told(), "");
    PushResults::curFieldType = nullptr;
}

TEST_F(VtGameServerMessageTest, HoldsTheLatestUntilItIsWanted) {
    using Message = VtGameServerMessage;
    Note(PushResults::setBlockNimboPlayerIds, [](auto& ids) { return ids.empty() ? "none" : ids[0]; });
    constexpr const char* uri = "push://v1/login/BlockingIdsGsm";
    Message::HoldLoginPushes();
    Message::RecvBody(uri, R"({"blockingIds":["a"]})");
    Message::RecvBody(uri, R"({"blockingIds":["b"]})");
    EXPECT_EQ(Told(), "");
    EXPECT_TRUE(Message::IsHaveValue<BlockingIdsGsm>());
    EXPECT_EQ(Message::MissingLoginPushes().size(), 10u);

    // Nothing is held for the blockers: the kind stays as it is.
    EXPECT_TRUE(Message::ExecuteLater<BlockerIdsGsm>(true, true, eGSMExecuteKind::Immediate));
    Message::RecvBody("push://v1/login/BlockerIdsGsm", "{}");
    EXPECT_TRUE(Message::IsHaveValue<BlockerIdsGsm>());

    Message::ExecuteLater<BlockingIdsGsm>(false, false, eGSMExecuteKind::Immediate);
    Message::ApplyLoginPushes();
    EXPECT_EQ(Told(), "b b ");
    EXPECT_FALSE(Message::IsHaveValue<BlockingIdsGsm>());

    // A room that can't take its push keeps nothing from the others.
    PushResults::setDisCountInfos = [](const Dict<int32_t, int32_t>&) { throw std::runtime_error("no such goods"); };
    Message::HoldLoginPushes();
    Message::RecvBody("push://v1/login/GoodsDiscountRateInfoGsm", "{}");
    Message::RecvBody(uri, R"({"blockingIds":["d"]})");
    Message::ApplyLoginPushes();
    EXPECT_EQ(Told(), "d ");
    PushResults::setDisCountInfos = nullptr;

    // One that was late for the start of play still counts.
    Message::HoldLoginPushes();
    Message::ApplyLoginPushes();
    Message::RecvBody(uri, R"({"blockingIds":["c"]})");
    EXPECT_EQ(Told(), "c ");
}

TEST_F(VtGameServerMessageTest, PushesComeAlsoAfterAReconnect) {
    Note(PushResults::setNimboGuild, [](auto&) { return "guild"; });
    auto connect = [this] {
        VtGameServer::ConnectGameServer(nullptr);
        return Until([] { return VtGameServer::IsOpen(); });
    };
    ASSERT_TRUE(connect());
    server->BreakConnections();
    ASSERT_TRUE(Until([] { return !VtGameServer::IsOpen(); }));
    ASSERT_TRUE(connect());
    server->Push(playerId, "push://v1/GuildMemberInfosGsm", "{}");
    EXPECT_TRUE(Until([this] { return !events.empty(); }));
    EXPECT_EQ(Told(), "guild ");
}

TEST_F(VtGameServerMessageTest, AKickClosesTheConnectionForGood) {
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
    for (auto& [body, told] : cases) {
        VtGameServer::IsKicked = false;
        VtGameStatus::IsAllowSimpleNotice = true;
        VtGameServer::ConnectGameServer(nullptr);
        ASSERT_TRUE(Until([] { return VtGameServer::IsOpen(); }));
        VtGameServerMessage::RecvBody("push://v1/kick/KickUserGsm", body);
        EXPECT_EQ(Told(), told) << body;
        EXPECT_EQ(VtGameServer::IsKicked, !told.empty()) << body;
        EXPECT_EQ(VtGameStatus::IsAllowSimpleNotice, told.empty()) << body;
    }

    // The server throws a player out who comes from another device.
    VtGameServer::IsKicked = false;
    VtGameServer::ConnectGameServer(nullptr);
    ASSERT_TRUE(Until([] { return VtGameServer::IsOpen(); }));
    VtSessionRequest login =
        VtSessionRequest::CreateAppLoginRequest({"velmora", "secret", playerId, "another", "token"});
    auto other = std::make_shared<VtSessionConnection>();
    other->Open(server->Address() + "?prereq=" + login.EncodedRequestString(), nullptr, nullptr, [](auto&, auto&) {});
    EXPECT_TRUE(Until([] { return VtGameServer::IsKicked; }));
    EXPECT_EQ(Told(), "box8000 ");
}
