/*
 * Runs the game's connection code against the fixture's real local socket and checks the code with
 * which a request ends. A test first sets how the server behaves, then sends requests, and steps
 * frames until the callbacks have run. The fixture records logins and frames on the server's
 * thread, so a test waits for an answer or a number of frames before it looks at them. In these
 * tests 2001 ends a request that was sent but stayed unanswered, 2004 one that got no usable
 * connection, and 4001 one whose reply can't be read.
 */
#include "core/state/VtNetworkState.h"
#include "GameServerTest.h"
#include "net/VtGameServer.h"

class VtGameServerTest : public GameServerTest {
protected:
    // Sends one request and steps the game until its callback has run. The result is the code
    // followed by the content, such as 200{"utcNow":5}, or the code alone if there is no content.
    // The callback writes to the local `answer`, so the wait has to come before the return.
    std::string Ask(const std::string& uri) {
        std::string answer;
        Value body = Value::EmptyMap();
        body["goodsId"] = 7;
        VtGameServer::Request(uri, Value::EmptyMap(), body, [&](const PzResult& result, const Text& content) {
            answer += std::to_string(result.code) + (content.IsNone() ? "" : content);
        });
        EXPECT_TRUE(Until([&] { return !answer.empty(); }));
        return answer;
    }
};

TEST_F(VtGameServerTest, ARequestLogsInAndFindsItsReply) {
    EXPECT_EQ(Ask("velmora_game://v1/shop/buyGoods"), "200{\"utcNow\":5}");
    // A frame is a list of address, header and body, so the token of the login is in element 2.
    Value frame = ParseJson(login);
    EXPECT_EQ(frame.At(0).ToText(), "session://v2/app/login");
    EXPECT_EQ(frame.At(2)["zat"].ToText(), "token");
    EXPECT_EQ(Addresses(), std::vector<std::string>{"velmora_game://v1/shop/buyGoods"});
    // The brackets are balanced, so only the depth of 5000 lists is wrong with this reply.
    const std::string tooDeep = Status(200, "{\"x\":" + std::string(5000, '[') + std::string(5000, ']') + "}");
    // In order: no status, no description, content that is a list and not a map, a number beyond
    // the range of a double, and nesting that is too deep. Each must end in 4001, without content.
    for (const char* broken : {R"({"desc":""})", R"({"status":200})", R"({"status":200,"desc":"","content":[1]})",
                               R"({"status":200,"desc":"","x":1e999})", tooDeep.c_str()}) {
        reply = broken;
        EXPECT_EQ(Ask("velmora_game://v1/x"), "4001") << broken;
    }
}

TEST_F(VtGameServerTest, EveryRequestIsAnsweredInTheEnd) {
    // Logs in first, so that "lost" goes out over an open connection and only its reply is
    // missing.
    Ask("first");
    silent = true;
    std::string answer;
    VtGameServer::Request("lost", {}, {},
                          [&](const PzResult& result, const Text&) { answer += std::to_string(result.code); });
    Clock::Manual::MoveRealTime(60);  // the timeout doesn't include time during which the game sleeps
    Engine::Frame(19);
    EXPECT_EQ(answer, "");
    // 19 seconds were too few and 19 + 1.5 = 20.5 are enough, so the time limit lies between them.
    Engine::Frame(1.5f);
    EXPECT_EQ(answer, "2001");
    Engine::Frame(60);
    // The callback appends, so a second call during the further minute would show as "20012001".
    EXPECT_EQ(answer, "2001");
    // The server is still silent, so this code for an empty address comes from the game itself.
    EXPECT_EQ(Ask(""), "4000");

    VtGameServer::DisconnectGameServer();
    // This callback assigns, since `answer` still holds the 2001 from above.
    VtGameServer::Request("late", {}, {},
                          [&](const PzResult& result, const Text&) { answer = std::to_string(result.code); });
    VtGameServer::DisconnectGameServer();  // the player logs out, and the request must not be sent for the next player
    Engine::Frame(0.1f);
    EXPECT_EQ(answer, "2004");
    loginStatus = 500;
    EXPECT_EQ(Ask("refused"), "2004");
    VtGameServer::settings.gameServerAddress = [] { return std::string(); };
    EXPECT_EQ(Ask("nowhere"), "2004");
    // The host only begins like the address of the local machine. It is really a name under
    // example.com, and must not pass for a local one.
    VtGameServer::settings.gameServerAddress = [] { return std::string("ws://127.0.0.1.example.com/"); };
    EXPECT_EQ(Ask("insecure"), "2004");
}

// `refusals` counts down with each login. The first round has one refused connection, then the
// request's own, which succeeds. In the second round both are refused, and the request fails
// without a third try: 2 + 2 = 4 connections.
TEST_F(VtGameServerTest, ARequestOpensAConnectionOfItsOwnBeforeItFails) {
    refusals = 1;
    VtGameServer::ConnectGameServer(nullptr);
    EXPECT_EQ(Ask("patient"), "200{\"utcNow\":5}");
    refusals = 2;
    VtGameServer::ConnectGameServer(nullptr);
    EXPECT_EQ(Ask("unlucky"), "2004");
    EXPECT_EQ(connections, 4);
}

// The server recognizes a repeated request by its `requestTime`, and sends the first answer again.
TEST_F(VtGameServerTest, RequestsLeftUnansweredByACutAreSentAgainUnchanged) {
    Ask("first");
    silent = true;
    std::string answers;
    const auto send = [&](const std::string& uri, bool resend = true) {
        Value body = Value::EmptyMap();
        // The address doubles as `requestTime`, so each body is different and can be recognized
        // when it comes again.
        body["requestTime"] = uri;
        VtGameServer::Request(
            uri, {}, body,
            [&, uri](const PzResult& result, const Text&) { answers += uri + std::to_string(result.code) + " "; },
            resend);
    };
    send("buy");
    send("goodbye", false);
    send("sell");
    // "first" and the three requests above. Waiting for all four makes sure that the cut comes
    // after they have arrived.
    ASSERT_TRUE(Until([&] { return Addresses().size() == 4; }));
    // Skips "first", which leaves buy at 0, goodbye at 1 and sell at 2.
    const std::vector<Value> sent(received.begin() + 1, received.end());
    ASSERT_TRUE(BreakConnection());
    send("give");
    // Four frames from before the cut, then buy, sell and give. "goodbye" was sent with `resend`
    // false, so it ends with 2001 and doesn't travel again.
    ASSERT_TRUE(Until([&] { return Addresses().size() == 7; }));
    EXPECT_EQ(answers, "goodbye2001 ");
    // The comparison covers the whole frame, so the `txNo` in the header must be the old one too.
    EXPECT_EQ(received[4].ToString(), sent[0].ToString());
    EXPECT_EQ(received[5].ToString(), sent[2].ToString());
    EXPECT_EQ(received[6].At(0).ToText(), "give");

    // There is no network for a minute. The requests wait, and are answered in order afterwards.
    const std::string address = server->WebSocketAddress() + "/game";
    VtGameServer::settings.gameServerAddress = [] { return std::string("ws://127.0.0.1:1/"); };
    client->Break();
    const double start = Clock::UnscaledTime();
    ASSERT_TRUE(Until([&] { return Clock::UnscaledTime() - start > 60; }, 0.5f));
    EXPECT_TRUE(VtGameServer::IsWaitingForLine());
    // The minute is far longer than the time limit of some 20 seconds, yet no request has run out:
    // waiting for a line doesn't count towards it.
    EXPECT_EQ(answers, "goodbye2001 ");
    // The server must speak again before the address is restored, or the requests sent again would
    // stay unanswered.
    silent = false;
    VtGameServer::settings.gameServerAddress = [=] { return address; };
    EXPECT_TRUE(Until([&] { return answers.ends_with("give200 "); }, 0.5f));
    EXPECT_EQ(answers, "goodbye2001 buy200 sell200 give200 ");
    EXPECT_FALSE(VtGameServer::IsWaitingForLine());
}

// If every connection breaks at the same request, the request may be crashing the server. So the game gives it up.
TEST_F(VtGameServerTest, ARequestAtWhichEachConnectionEndsIsGivenUp) {
    // This login must succeed before `breaks` is set, so that the cuts are tied to "poison" alone.
    Ask("first");
    breaks = true;
    std::string answer;
    VtGameServer::Request("poison", {}, {},
                          [&](const PzResult& result, const Text&) { answer += std::to_string(result.code); });
    ASSERT_TRUE(Until([&] { return !answer.empty(); }, 0.1f));
    EXPECT_EQ(answer, "2001");
    breaks = false;
    // Giving up one request must not block those after it.
    EXPECT_EQ(Ask("next"), "200{\"utcNow\":5}");
}

TEST_F(VtGameServerTest, AServerThatHangsForAWhileIsNotLeft) {
    // `answerSeconds` is static, so the destructor puts the old value back for the tests that
    // follow.
    struct Restore {
        double seconds = std::exchange(VtSessionConnection::answerSeconds, 0.1);
        ~Restore() { VtSessionConnection::answerSeconds = seconds; }
    } restore;
    Ask("first");
    std::string answer;
    {
        // The server's handlers take this same mutex. Addresses() takes it as well, so calling it
        // inside this block would hang the test.
        std::lock_guard lock(mutex);  // makes the server hang at the next message
        VtGameServer::Request("lost", {}, {}, nullptr);
        VtGameServer::Request("second", {}, {},
                              [&](const PzResult& result, const Text&) { answer += std::to_string(result.code); });
        // 50 frames of 0.01 seconds, each with 10 real milliseconds, make half a second on both
        // clocks, five times `answerSeconds`.
        for (int i = 0; i < 50; ++i) {
            Engine::Frame(0.01f);
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        }
        EXPECT_TRUE(VtGameServer::IsOpen());
    }
    EXPECT_TRUE(Until([&] { return !answer.empty(); }));
    EXPECT_EQ(answer, "200");
    // A count of 2 would mean that the game had left the connection and sent the request again.
    EXPECT_EQ(std::ranges::count(Addresses(), "second"), 1);
}

TEST_F(VtGameServerTest, AConnectionReplacedWhileOpeningStillAnswersItsCaller) {
    std::string told;
    VtGameServer::ConnectGameServerOnlyNotOpen([&](const PzResult&) { told += "unplayed "; });
    // The first call above was made without this kind and is answered all the same. The destructor
    // resets the kind for later tests.
    struct Live {
        Live() { VtNetworkState::Kind = eVtNetworkKind::Nimbo; }
        ~Live() { VtNetworkState::Kind = eVtNetworkKind::None; }
    } live;
    VtGameServer::ConnectGameServer([&](const PzResult& result) { told += "first " + std::to_string(result.code); });
    // No frame passes since the call before, so that connection is still opening. Its callback
    // must run all the same, and before this one.
    VtGameServer::ConnectGameServerOnlyNotOpen([&](const PzResult&) { told += " second"; });
    EXPECT_TRUE(Until([&] { return told.ends_with("second"); }));
    EXPECT_EQ(told, "unplayed first 200 second");
}

TEST_F(VtGameServerTest, PushesComeAlsoAfterAReconnectUntilTheKick) {
    struct Hearer : Object {
        std::string heard;
        void Hear(const std::string& uri, const std::string& body) { heard += uri + body; }
        void State(eVtGameServerState state, const PzResult&) { heard += std::to_string(int(state)); }
    } hearer;
    VtGameServer::RegisterGameServerMessageListener({&hearer, &Hearer::Hear});
    VtGameServer::RegisterGameServerConnectionListener({&hearer, &Hearer::State});
    Ask("first");
    ASSERT_TRUE(BreakConnection());
    EXPECT_EQ(Ask("second"), "200{\"utcNow\":5}");
    EXPECT_EQ(connections, 2);
    // Two connections and the break between them tell the listener just two states, both 0.
    EXPECT_EQ(std::exchange(hearer.heard, ""), "00");
    client->Send("[\"push://v1/login/FriendInfosGsm\",{},{\"a\":1}]");
    client->Send("no frame at all");
    // The closing bracket of the list is missing, so this frame is dropped like the one before it.
    client->Send("[\"push://v1/login/FriendInfosGsm\",{},{\"cut\":1}");
    // The listener gets such a reply as if it were a push, with the `txNo` from the header added
    // to its body.
    client->Send("[\"late\",{\"txNo\":9},{\"status\":200}]");  // a reply for which nobody waits
    client->Send("[\"push://V1/online/onmessage\",{},{}]");
    // Frames arrive in order, so once the last one is heard, the others have been dealt with.
    ASSERT_TRUE(Until([&] { return hearer.heard.ends_with("onmessage{}"); }));
    EXPECT_EQ(std::exchange(hearer.heard, ""),
              "push://v1/login/FriendInfosGsm{\"a\":1}late{\"status\":200,\"txNo\":9}push://V1/online/onmessage{}");

    VtGameServer::DisconnectByKickUserGsm();
    EXPECT_EQ(hearer.heard, "1");
    // Without the kick an empty address gives 4000, so the kick is checked first. The unchanged
    // count below shows that no new connection is tried.
    EXPECT_EQ(Ask(""), "9900");
    EXPECT_EQ(connections, 2);
}
