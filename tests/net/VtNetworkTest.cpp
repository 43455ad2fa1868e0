#include "core/diagnostics/VtDebug.h"
#include "core/HookOverride.h"
#include "core/tasks/VtTask.h"
#include "data/DatabaseImage.h"
#include "GameServerTest.h"
#include "generated/net/quest.h"
#include "generated/net/reward.h"
#include "generated/net/session.h"
#include "generated/net/shop.h"
#include "net/VtCmdResult.h"
#include "net/VtNetwork.h"

using testing::ElementsAre;

// Sends requests through all layers of the network code. Each callback adds a word to `events`. For example, "pre200"
// means that the callback "pre" got the result 200. The number after "base" counts the changed quests.
class VtNetworkTest : public GameServerTest {
protected:
    void SetUp() override {
        GameServerTest::SetUp();
        VtNetwork::Kind = eVtNetworkKind::Nimbo;
        VtNetwork::isFirstServerTime = true;
        OpenTables(MakeImage(
            "INSERT INTO CmdResult (Result_ID, ResultAction) VALUES (500, 2), (1001, 2), (2001, 2), (300006, 1)"));
        Hooks::askRetry = [this](Ref_CmdResult cmdResult, std::function<void(bool)> answer) {
            Tell("ask", cmdResult);
            playersAnswer = std::move(answer);
            return true;
        };
        VtNetwork& network = *VtNetwork::Get();
        VtNetwork::IsCanRequestNimbo = true;
        network.RegisterDefaultPreCommonResponse([this](const Type& resType, Ref_CmdResult cmdResult, bool) {
            Tell("pre", cmdResult);
            return resType.name == claimed ? eCommonResponse::PassThrough : eCommonResponse::NextExecute;
        });
        network.RegisterDefaultPostCommonResponse(
            [this](const Type&, Ref_CmdResult cmdResult, bool) { Tell("post", cmdResult); });
        network.BasePreCommonRes.Add([this](const Res_Base*, const Res_NimboSubInfo* subInfo, bool) {
            Tell("base", subInfo->changeQuest.size());
        });
        network.BasePostCommonRes.Add([this](const Res_Base*, const Res_NimboSubInfo*, bool) { events += "after "; });
    }
    void TearDown() override {
        VtNetwork::Kind = eVtNetworkKind::None;
        Hooks::askRetry = nullptr;
        VtNetwork::PacketRecvTimeGap = {};
        CloseTables();
        GameServerTest::TearDown();
    }
    void Tell(const char* who, auto number) { events += who + std::to_string(int(number)) + " "; }

    RoutineHandle Buy(const VtRequestOptions& options = {}) {
        BuyGoodsReq req;
        req.shopId = 7;
        req.requestTime = 1;
        return VtNetwork::RequestNimbo(
            req,
            [this](Ref_CmdResult cmdResult, BuyGoodsRes& data) {
                Tell("handler", cmdResult);
                if (data.shopId) events += "shop" + std::to_string(data.shopId) + " ";
                return eCommonResponse::NextExecute;
            },
            options);
    }
    // Waits until the request has ended. Returns the events until then.
    std::string Ended(const RoutineHandle& request, float seconds = 0) {
        EXPECT_TRUE(Until([&] { return !request.IsRunning(); }, seconds));
        return std::exchange(events, "");
    }

    std::string events;
    std::string_view claimed;  // only the common pre-hook is called for replies of this type
    std::function<void(bool)> playersAnswer;
};

TEST_F(VtNetworkTest, TellsEveryoneOfAReplyInOrder) {
    struct {
        const char* what;
        std::string reply;
        std::string told;
    } cases[] = {
        {"data", Status(200, R"({"utcNow":1609459200000,"data":{"shopId":3,"new":1},"changeQuest":{"4":{}}})"),
         "pre200 base1 handler200 shop3 after post200 "},
        {"empty data", Status(200, R"({"data":{},"changeQuest":{"4":{}}})"), "pre200 base1 handler200 after post200 "},
        {"no data", Status(200, R"({"changeQuest":{"4":{}}})"), "pre200 base1 handler200 after post200 "},
        {"null", Status(200, R"({"data":null})"), "pre200 base0 handler200 after post200 "},
        {"data that don't fit", Status(200, R"({"data":{"shopId":3,"money":[]}})"),
         "pre4001 base0 handler4001 after post4001 "},
        {"data of another kind", Status(200, R"({"data":[1]})"), "pre4001 base0 handler4001 after post4001 "},
        {"no content", Status(200), "pre200 handler200 post200 "},
        {"a failure", Status(300006, R"({"data":{"shopId":3}})"), "pre300006 handler300006 post300006 "},
    };
    for (auto& [what, answer, told] : cases) {
        {
            std::lock_guard lock(mutex);
            reply = answer;
        }
        EXPECT_EQ(Ended(Buy()), told) << what;
    }
    claimed = "BuyGoodsRes";
    EXPECT_EQ(Ended(Buy()), "pre300006 ");

    // Developers can choose how a request ends.
    VtNetwork::DebugProtocolName = "BuyGoodsReq";
    VtNetwork::DebugProtocolError = 110;
    claimed = {};
    EXPECT_EQ(Ended(Buy()), "pre110 handler110 post110 ");
    VtNetwork::DebugProtocolError = 0;

    // The game has learned the server's time from the first reply. Now the game ignores an earlier time.
    EXPECT_EQ(VtNetwork::CalculateServerUtcNow().ToUnixMilliseconds(), 1609459200000);
    VtNetwork::SettingPacketRecvServerTime(Date(2021, 1, 1) - std::chrono::minutes(1));
    EXPECT_EQ(VtNetwork::PacketRecvServerTime, Date(2021, 1, 1));

    // The request's body contains the members of BuyGoodsReq. The game has set `requestTime` to a unique key.
    const Value& body = received[0].At(2);
    EXPECT_EQ(body["shopId"].ToInt(), 7);
    EXPECT_GT(body["requestTime"].ToInt(), 101'000'000'000'000'000);
    EXPECT_FALSE(body.Contains("Url"));
    EXPECT_FALSE(body.Contains("requestRetry"));
}

// Replies and pushes are handled in the order in which they arrive. For example, the game must know that it has joined
// a channel before it hears who joins next.
TEST_F(VtNetworkTest, APushDoesNotOvertakeTheReplyBeforeIt) {
    struct Hearer : Object {
        std::string* events;
        void Hear(const std::string&, const std::string&) { *events += "push "; }
    } hearer;
    hearer.events = &events;
    VtGameServer::RegisterGameServerMessageListener({&hearer, &Hearer::Hear});
    silent = true;
    const RoutineHandle request = Buy();
    ASSERT_TRUE(Until([&] { return !Addresses().empty(); }));
    const Value frame = received[0];
    client->Send("[\"" + frame.At(0).ToText() + "\",{\"txNo\":" + frame.At(1)["txNo"].ToString() + "}," + Status(200) +
                 "]");
    client->Send("[\"push://v1/chat/ChatCsm\",{},{\"a\":1}]");
    std::this_thread::sleep_for(std::chrono::milliseconds(50));  // the reply and the push arrive before the next frame
    ASSERT_TRUE(Until([&] { return events.find("push") != std::string::npos; }));
    EXPECT_EQ(Ended(request), "pre200 handler200 post200 push ");
}

static Routine Walk(std::function<RoutineHandle()> send) { co_await send(); }
static Routine Rename(std::function<RoutineHandle()> send) { co_await send(); }

// The queue drops a request if another request of the same kind is waiting or running. The player's second tap on a
// button would then be lost, so the screen is locked while a request waits. Requests with ALLOW_SAME_NAME are never
// dropped, so they don't lock the screen.
TEST_F(VtNetworkTest, ARequestThatWaitsForAnotherLocksTheScreen) {
    std::string locks;
    const HookOverride hook(Hooks::setPacketWait, [&locks](eVtLock, bool isHeld) { locks += isHeld ? "on " : "off "; });
    const auto send = [this] { return Buy(); };
    silent = true;
    VtTask::Request(Walk(send));
    VtTask::Request(Walk(send), VtTask::ALLOW_SAME_NAME);
    ASSERT_TRUE(Until([&] { return Addresses().size() == 1; }));
    EXPECT_EQ(locks, "");
    VtTask::Request(Rename(send));
    ASSERT_TRUE(Until([&] { return !locks.empty(); }));
    client->Send("[\"" + received[0].At(0).ToText() + "\",{\"txNo\":" + received[0].At(1)["txNo"].ToString() + "}," +
                 Status(200) + "]");
    ASSERT_TRUE(Until([&] { return locks.starts_with("on off "); }));
}

TEST_F(VtNetworkTest, SendsAgainWhatTheResultTableAllows) {
    replies = {Status(500, R"({"txNo":57})"), Status(500, R"({"txNo":58})")};
    reply = Status(200, R"({"data":{"shopId":3}})");
    double start = Clock::RealTime();
    EXPECT_EQ(Ended(Buy(), 0.05f), "pre200 base0 handler200 shop3 after post200 ") << "the outcome alone counts";
    EXPECT_GE(Clock::RealTime() - start, 2.2);
    ASSERT_EQ(received.size(), 3u);
    for (int i : {1, 2}) {  // both retries contain the txNo of the first reply
        EXPECT_EQ(received[i].At(1)["txNo"].ToInt(), 57);
        EXPECT_TRUE(received[i].At(2)["requestRetry"].ToBool());
        EXPECT_EQ(received[i].At(2)["requestTime"], received[0].At(2)["requestTime"]);
    }

    // After every two retries, the game asks the player whether to try again.
    reply = Status(1001);
    RoutineHandle request = Buy();
    ASSERT_TRUE(Until([&] { return bool(playersAnswer); }, 0.05f));
    EXPECT_EQ(std::exchange(events, ""), "ask1001 ");
    std::exchange(playersAnswer, nullptr)(true);
    ASSERT_TRUE(Until([&] { return bool(playersAnswer); }, 0.05f));
    EXPECT_EQ(std::exchange(events, ""), "ask1001 ");
    playersAnswer = nullptr;  // the message box closes without an answer
    EXPECT_EQ(Ended(request), "pre1001 handler1001 post1001 ");

    // The game doesn't retry if status 500 comes without a transaction number, or if `useRetry` is false.
    reply = Status(500);
    EXPECT_EQ(Ended(Buy()), "pre500 handler500 post500 ");
    reply = Status(1001);
    EXPECT_EQ(Ended(Buy({.useRetry = false})), "pre1001 handler1001 post1001 ");

    // If a request took ten seconds, the game asks the player before the first retry. A "no" ends the game.
    size_t count = received.size();
    silent = true;
    request = Buy();
    ASSERT_TRUE(Until([&] { return Addresses().size() > count; }));
    Engine::Frame(10);
    client->Send("[\"late\",{\"txNo\":" + received.back().At(1)["txNo"].ToString() + "}," + Status(1001) + "]");
    ASSERT_TRUE(Until([&] { return bool(playersAnswer); }));
    EXPECT_EQ(std::exchange(events, ""), "ask1001 ");
    playersAnswer(false);
    Ended(request);
    EXPECT_TRUE(Engine::IsQuitting());
}

TEST_F(VtNetworkTest, RefreshesTheDailyDataWhenTheServerAsksForIt) {
    replies = {Status(100008),
               Status(200, R"({"data":{}})"),
               Status(200, R"({"data":{"shopId":3}})"),
               Status(100008),
               Status(200),
               Status(300006)};
    EXPECT_EQ(Ended(Buy()), "") << "nobody knows how to refresh";
    replies.push_front(Status(100008));
    VtNetwork::Get()->RegisterRefreshGameData([this](Ref_CmdResult cmdResult, ResetDailyUserGameDataRes&) {
        Tell("refresh", cmdResult);
        return eCommonResponse::PassThrough;
    });
    EXPECT_EQ(Ended(Buy()), "pre200 base0 refresh200 after pre200 base0 handler200 shop3 after post200 ");
    EXPECT_EQ(received.size(), 4u);
    EXPECT_EQ(received[2].At(0).ToText(), ResetDailyUserGameDataReq().GetUrl());
    EXPECT_NE(received[3].At(2)["requestTime"], received[1].At(2)["requestTime"]);
    EXPECT_EQ(Ended(Buy()), "pre200 refresh200 pre300006 handler300006 post300006 ");
}

TEST_F(VtNetworkTest, EveryRequestEndsAlsoWithoutAServer) {
    // A request waits up to ten seconds for a session.
    VtNetwork::IsCanRequestNimbo = false;
    RoutineHandle request = Buy();
    EXPECT_EQ(VtNetwork::CurrentRequestNames(), "BuyGoodsReq");
    for (int i = 0; i < 20; ++i) Engine::Frame(0.5f);
    EXPECT_TRUE(request.IsRunning());
    Engine::Frame(0.5f);
    EXPECT_EQ(Ended(request), "pre110 handler110 post110 ");
    EXPECT_EQ(VtNetwork::CurrentRequestNames(), "request is zero");
    EXPECT_TRUE(received.empty());
    request = Buy();
    Engine::Frame(5);
    VtNetwork::IsCanRequestNimbo = true;
    EXPECT_EQ(Ended(request, 0.5f), "pre200 base0 handler200 after post200 ");

    // A broken connection is opened again.
    ASSERT_TRUE(BreakConnection());
    EXPECT_EQ(Ended(Buy()), "pre200 base0 handler200 after post200 ");
    EXPECT_EQ(connections, 2);

    // The server doesn't answer. The request times out, and the game doesn't send it again.
    {
        std::lock_guard lock(mutex);
        silent = true;
    }
    request = Buy();
    ASSERT_TRUE(Until([&] { return Addresses().size() == 3; }));
    Engine::Frame(19);
    EXPECT_TRUE(request.IsRunning());
    Engine::Frame(1.5f);
    EXPECT_EQ(Ended(request), "pre2001 handler2001 post2001 ");

    // Without a game server, nothing is sent and no handler is called.
    VtNetwork::Kind = eVtNetworkKind::Client;
    EXPECT_FALSE(Buy().IsRunning());
    EXPECT_TRUE(VtNetwork::IsRecvResponse<BuyGoodsRes>());
    EXPECT_EQ(VtNetwork::GetRecvResponseFunc<BuyGoodsRes>(), nullptr);
    EXPECT_EQ(events, "");
}

// The game sends two requests of the same type at once. One fails. The other is tried again, and succeeds.
TEST_F(VtNetworkTest, RequestsOfOneTypeDontDisturbEachOther) {
    replies = {Status(1001), Status(300006)};
    reply = Status(200, R"({"data":{"shopId":3}})");
    RoutineHandle first = Buy();
    RoutineHandle second = Buy();
    EXPECT_EQ(VtNetwork::CurrentRequestNames(), "BuyGoodsReq, BuyGoodsReq");
    Ended(second);
    Ended(first, 0.05f);
    EXPECT_EQ(received.size(), 3u);
    std::shared_ptr<VtCommandFunction> outcome = VtNetwork::GetRecvResponseFunc<BuyGoodsRes>();
    ASSERT_TRUE(outcome);
    EXPECT_EQ(outcome->GetResult(), Ref_CmdResult::SUCCESS);
    EXPECT_EQ(outcome->GetResponse<BuyGoodsRes>()->shopId, 3);
    EXPECT_EQ(outcome->GetResponse<BuyFieldRes>(), nullptr);
}

// When two requests of one type run at once, each handler gets its own arguments and the result of its own request.
TEST_F(VtNetworkTest, WhatAHandlerNeedsTravelsWithItsRequest) {
    replies = {Status(300006), Status(200, R"({"data":{"shopId":3}})")};
    using Note = std::shared_ptr<std::string>;
    const auto handle = [](Ref_CmdResult cmdResult, BuyGoodsRes&, const Note& note, int32_t itemId) {
        *note += std::to_string(itemId) + ":" + std::to_string(int32_t(cmdResult)) + " ";
        return eCommonResponse::PassThrough;
    };
    const Note note = std::make_shared<std::string>();
    const auto chair = VtNetwork::RequestNimbo(BuyGoodsReq(), {handle, note, 20010});
    const auto lamp = VtNetwork::RequestNimbo(BuyGoodsReq(), {handle, note, 20020});
    EXPECT_NE(int32_t(chair.GetResult()), 200);
    Ended(chair);
    Ended(lamp);
    EXPECT_EQ(*note, "20010:300006 20020:200 ");
    EXPECT_EQ(int32_t(chair.GetResult()), 300006);
    EXPECT_TRUE(lamp.IsSuccess() && !chair.IsSuccess());
}

TEST_F(VtNetworkTest, AHandlerThatFailsHoldsNothingUp) {
    EXPECT_EQ(Ended(VtNetwork::RequestNimbo(
                  BuyGoodsReq(),
                  [](Ref_CmdResult, BuyGoodsRes&) -> eCommonResponse { throw std::runtime_error("no such goods"); })),
              "pre200 base0 ");
    EXPECT_EQ(VtNetwork::CurrentRequestNames(), "request is zero");
    EXPECT_EQ(Ended(Buy()), "pre200 base0 handler200 after post200 ");
}

TEST_F(VtNetworkTest, DevelopersSeePacketsWithoutSecrets) {
    VtDebug::ForceDrawMask = eVtDebug::Network;
    Login2Req login;
    login.deviceToken = "se\"cret";
    Ended(VtNetwork::RequestNimbo(login, [](Ref_CmdResult, Login2Res&) { return eCommonResponse::PassThrough; }));
    VtDebug::ForceDrawMask = {};
    ASSERT_EQ(VtNetwork::PacketDebugList.size(), Engine::IsDevelopmentBuild() ? 1u : 0u);
    if (VtNetwork::PacketDebugList.empty()) return;
    VtNetwork::PacketDebug packet = VtNetwork::PacketDebugList[0];
    VtNetwork::PacketDebugList.clear();
    EXPECT_EQ(packet.mPath, "Login2Req");
    EXPECT_EQ(ParseJson(packet.mReqString)["deviceToken"].ToText(), "*");
    EXPECT_EQ(packet.mResString, R"({"utcNow":5})");
}

TEST_F(VtNetworkTest, AHandlerWhoseObjectIsGoneIsNotCalled) {
    struct Window : Object {
        eCommonResponse OnRes(Ref_CmdResult, BuyGoodsRes& data) {
            ++*calls;
            return eCommonResponse::PassThrough;
        }
        int* calls;
    };
    int calls = 0;
    for (bool isGone : {false, true}) {
        auto window = std::make_unique<Window>();
        window->calls = &calls;
        RoutineHandle request = VtNetwork::RequestNimbo(BuyGoodsReq(), {window.get(), &Window::OnRes});
        if (isGone) window = nullptr;
        Ended(request);
        EXPECT_EQ(calls, 1);
    }
}

TEST_F(VtNetworkTest, AWrongServerTimeDoesNotStick) {
    using namespace std::chrono;
    const Date now = VtTimeSystem::UtcNow();
    const struct {
        seconds sent, kept;
    } steps[] = {{10s, 10s}, {5s, 10s}, {days(2'000'000), 10s}, {days(900), days(900)}, {20s, 20s}};
    VtNetwork::isFirstServerTime = true;
    for (const auto& step : steps) {
        VtNetwork::SettingPacketRecvServerTime(now + step.sent);
        EXPECT_EQ(VtNetwork::PacketRecvTimeGap, step.kept) << step.sent.count();
    }
}

TEST_F(VtNetworkTest, TimersGoOnAfterAPause) {
    std::vector<double> advanced;
    Hooks::advanceTimers = [&](double seconds) { advanced.push_back(seconds); };
    Engine::Frame(100);
    Engine::Pause(false);  // ignored, since nothing was paused
    Engine::Pause(true);
    Clock::Manual::MoveUtc(60 * Clock::TicksPerSecond);
    Engine::Pause(true);
    Engine::Pause(false);
    Hooks::advanceTimers = nullptr;
    EXPECT_THAT(advanced, ElementsAre(60));
}

TEST_F(VtNetworkTest, TheDeveloperModeAnswersByItsRules) {
    VtNetwork& network = *VtNetwork::Get();
    auto rule = [](const BuyGoodsReq& req) {
        Res_Base response;
        response.LevelUpInfo->Level = req.shopId;
        return VtCmdResult(response);
    };
    EXPECT_TRUE(network.Register<BuyGoodsReq>(rule));
    EXPECT_FALSE(network.Register<BuyGoodsReq>(rule));
    VtCmdResult result = network.Dispatch("BuyGoodsReq", R"({"shopId":12})");
    EXPECT_EQ(result.m_cmdResult, Ref_CmdResult::SUCCESS);

    VtCommandFunction function(VtCommandEvent<Res_Base>([this](Ref_CmdResult cmdResult, Res_Base& data) {
        Tell("handler", cmdResult);
        return data.isClientMode && data.LevelUpInfo->Level == 12 ? eCommonResponse::PassThrough
                                                                  : eCommonResponse::NextExecute;
    }));
    network.BasePreCommonRes.Clear();
    function.Execute(result.m_datajsonString);
    EXPECT_EQ(std::exchange(events, ""), "pre200 handler200 after ");
    result = network.Dispatch("X", "{}");
    EXPECT_EQ(result.m_cmdResult, Ref_CmdResult::UNDEFINED_REQUEST);
    EXPECT_EQ(result.m_subParams, List<std::string>{"X"});
    function.Execute(result.m_cmdResult, result.m_datajsonString);
    EXPECT_EQ(std::exchange(events, ""), "pre102 handler102 after post102 ");
    EXPECT_FALSE(function.IsExpired());
    Engine::Frame(5);
    EXPECT_TRUE(function.IsExpired());
}
