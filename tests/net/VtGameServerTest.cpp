#include "net/VtGameServer.h"

#include <gtest/gtest.h>

#include "engine/base/Json.h"
#include "engine/device/Crypto.h"
#include "engine/device/LocalServer.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"

// A server that speaks in frames, over a real socket.
class VtGameServerTest : public testing::Test {
protected:
    void SetUp() override {
        Clock::Manual::Begin();
        Engine::Reset();
        VtGameServer::Reset();
        LocalHandlers handlers;
        handlers.open = [this](const LocalHandlers::Socket& socket) {
            std::lock_guard lock(mutex);
            client = socket;
            ++connections;
            std::string query = socket->Request().query;
            login = Crypto::FromBase64(query.substr(query.find('=') + 1)).value_or("");
            if (loginStatus) socket->Send(Format(loginStatus));
        };
        handlers.text = [this](const LocalHandlers::Socket& socket, const std::string& text) {
            Value frame = ParseJson(text);
            std::string number = frame.At(1)["txNo"].ToString();
            std::lock_guard lock(mutex);
            received.push_back(frame.At(0).ToText());
            if (silent) return;
            socket->Send("[\"" + frame.At(0).ToText() + "\",{\"txNo\":" + number + "}," + reply + "]");
        };
        server = std::make_unique<LocalServer>(std::move(handlers));
        VtGameServer::settings.gameServerAddress = [this] { return server->WebSocketAddress() + "/game"; };
        VtGameServer::settings.identity = [] { return VtSessionRequest::Identity{"velmora", "secret", "player", "device", "token"}; };
    }
    void TearDown() override {
        VtGameServer::Reset();
        Engine::Reset();
        Clock::Manual::End();
    }
    static std::string Format(int status) { return "[\"session://v2/app/login\",{},{\"status\":" + std::to_string(status) + ",\"desc\":\"\"}]"; }

    // Steps frames while real time passes for the sockets.
    template <class Done>
    bool Until(Done done) {
        for (int i = 0; i < 2000 && !done(); ++i) {
            Engine::Frame(0);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return done();
    }
    std::string Ask(const std::string& uri) {
        std::string answer;
        Value body = Value::EmptyMap();
        body["goodsId"] = 7;
        VtGameServer::Request(uri, Value::EmptyMap(), body, 20000, [&](const PzResult& result, const Text& content) {
            answer += std::to_string(result.code) + (content.IsNone() ? "" : content);
        });
        Until([&] { return !answer.empty(); });
        return answer;
    }

    std::mutex mutex;
    LocalHandlers::Socket client;
    int connections = 0;
    int loginStatus = 200;
    bool silent = false;
    std::string reply = "{\"status\":200,\"desc\":\"\",\"content\":{\"utcNow\":5}}";
    std::string login;
    std::vector<std::string> received;
    std::unique_ptr<LocalServer> server;
};

TEST_F(VtGameServerTest, ARequestLogsInAndFindsItsReply) {
    EXPECT_EQ(Ask("velmora_game://v1/shop/buyGoods"), "200{\"utcNow\":5}");
    Value frame = ParseJson(login);
    EXPECT_EQ(frame.At(0).ToText(), "session://v2/app/login");
    EXPECT_EQ(frame.At(2)["zat"].ToText(), "token");
    EXPECT_EQ(received, std::vector<std::string>{"velmora_game://v1/shop/buyGoods"});
    reply = "{\"desc\":\"\"}";
    EXPECT_EQ(Ask("velmora_game://v1/x"), "4001");
}

TEST_F(VtGameServerTest, EveryRequestIsAnsweredInTheEnd) {
    Ask("first");
    silent = true;
    std::string answer;
    VtGameServer::Request("lost", {}, {}, 20000, [&](const PzResult& result, const Text&) { answer += std::to_string(result.code); });
    Engine::Frame(19);
    EXPECT_EQ(answer, "");
    Engine::Frame(1.5f);
    EXPECT_EQ(answer, "2001");
    Engine::Frame(60);
    EXPECT_EQ(answer, "2001");
    EXPECT_EQ(Ask(""), "4000");

    VtGameServer::DisconnectGameServer();
    loginStatus = 500;
    EXPECT_EQ(Ask("refused"), "2004");
    VtGameServer::settings.gameServerAddress = [] { return std::string(); };
    EXPECT_EQ(Ask("nowhere"), "2004");
    VtGameServer::settings.gameServerAddress = [] { return std::string("ws://127.0.0.1.example.com/"); };
    EXPECT_EQ(Ask("insecure"), "2004");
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
    client->Break();
    ASSERT_TRUE(Until([] { return !VtGameServer::IsOpen(); }));
    EXPECT_EQ(Ask("second"), "200{\"utcNow\":5}");
    EXPECT_EQ(connections, 2);
    EXPECT_EQ(std::exchange(hearer.heard, ""), "00");
    client->Send("[\"push://v1/login/FriendInfosGsm\",{},{\"a\":1}]");
    client->Send("no frame at all");
    client->Send("[\"push://V1/online/onmessage\",{},{}]");
    ASSERT_TRUE(Until([&] { return hearer.heard.size() > 50; }));
    EXPECT_EQ(std::exchange(hearer.heard, ""), "push://v1/login/FriendInfosGsm{\"a\":1}push://V1/online/onmessage{}");

    VtGameServer::DisconnectByKickUserGsm();
    EXPECT_EQ(hearer.heard, "1");
    EXPECT_EQ(Ask(""), "9900");
    EXPECT_EQ(connections, 2);
}
