// A game server for tests. It listens on a real socket, and gives the answers that a test has chosen.
#pragma once

#include "engine/base/Json.h"
#include "engine/device/Crypto.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Until.h"
#include "net/VtGameServer.h"
#include "standin/web/LocalServer.h"

class GameServerTest : public testing::Test {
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
            const int status = refusals > 0 ? 500 : loginStatus;
            refusals = std::max(refusals - 1, 0);
            if (status) socket->Send("[\"session://v2/app/login\",{}," + Status(status) + "]");
        };
        handlers.text = [this](const LocalHandlers::Socket& socket, const std::string& text) {
            Value frame = ParseJson(text);
            std::lock_guard lock(mutex);
            received.push_back(frame);
            if (breaks) socket->Break();
            if (silent || breaks) return;
            std::string body = replies.empty() ? reply : replies.front();
            if (!replies.empty()) replies.pop_front();
            socket->Send("[\"" + frame.At(0).ToText() + "\",{\"txNo\":" + frame.At(1)["txNo"].ToString() + "}," + body +
                         "]");
        };
        server = std::make_unique<LocalServer>(std::move(handlers));
        VtGameServer::settings.gameServerAddress = [this] { return server->WebSocketAddress() + "/game"; };
        VtGameServer::settings.identity = [] {
            return VtSessionRequest::Identity{"velmora", "secret", "player", "device", "token"};
        };
    }
    void TearDown() override {
        VtGameServer::Reset();
        Engine::Reset();
        Clock::Manual::End();
    }
    // A reply's body: the status, and the content if there is one.
    static std::string Status(int status, const std::string& content = "") {
        return "{\"status\":" + std::to_string(status) + ",\"desc\":\"\"" +
               (content.empty() ? "" : ",\"content\":" + content) + "}";
    }

    // Breaks the connection, and waits until the game has noticed.
    bool BreakConnection() {
        client->Break();
        return Until([this, before = connections] {
            std::lock_guard lock(mutex);
            return !VtGameServer::IsOpen() || connections > before;
        });
    }

    std::vector<std::string> Addresses() {
        std::lock_guard lock(mutex);
        std::vector<std::string> all;
        for (const Value& frame : received) all.push_back(frame.At(0).ToText());
        return all;
    }

    std::mutex mutex;  // the server has a thread of its own
    LocalHandlers::Socket client;
    int connections = 0;
    int loginStatus = 200;
    int refusals = 0;  // this many of the next logins fail
    std::atomic<bool> silent = false;
    std::atomic<bool> breaks = false;  // each request breaks the connection
    std::deque<std::string> replies;   // for the next requests; all later ones get `reply`
    std::string reply = Status(200, "{\"utcNow\":5}");
    std::string login;
    std::vector<Value> received;
    std::unique_ptr<LocalServer> server;
};
