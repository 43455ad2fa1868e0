// The game's side of the server against the stand-in for it, over a real socket. What the game would show or hand to
// other rooms is written down in `events`.
#pragma once

#include <gmock/gmock.h>

#include "core/GameTexts.h"
#include "core/VtGameStatus.h"
#include "core/VtTask.h"
#include "core/VtUtilCrash.h"
#include "engine/device/StandInServices.h"
#include "engine/device/TempFolder.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"
#include "generated/enums/Type_MessageBoxResult.h"
#include "net/VtGameServer.h"
#include "net/VtGameServerMessage.h"
#include "net/VtNetwork.h"
#include "standin/game/Rules.h"
#include "standin/game/StandInGameServer.h"

class StandInTest : public testing::Test {
protected:
    void SetUp() override {
        Clock::Manual::Begin();
        Engine::Reset();
        VtGameServer::Reset();
        VtGameServerMessage::Reset();
        StartServer();
        VtGameServer::settings.gameServerAddress = [this] { return server->Address(); };
        VtGameServer::settings.identity = [this] {
            return VtSessionRequest::Identity{"velmora", "secret", playerId, services.deviceId, "token"};
        };
        VtGameServer::RegisterGameServerMessageListener(VtGameServerMessage::RecvBody);
        VtNetwork::Kind = eVtNetworkKind::Nimbo;
        VtNetwork::isFirstServerTime = true;
        VtNetwork::IsCanRequestNimbo = true;
        GameTexts::showMessage = [this](Ref_MessageBox id, std::span<const Value> values) {
            Tell("message", int(id));
            for (const Value& value : values) Tell(value.ToString());
        };
        GameTexts::askPlayer = [this](Ref_MessageBox id, std::span<const Value>, GameTexts::Answer answer) {
            Tell("ask", int(id));
            answer(playersAnswer);
            return true;
        };
        GameTexts::askPlayerAtStart = [this](Ref_FreeBundleString id, std::span<const Value>,
                                             GameTexts::Answer answer) {
            Tell("ask", int(id));
            answer(playersAnswer);
            return true;
        };
        VtNetwork::Get()->RegisterDefaultPostCommonResponse(
            [this](const Type&, Ref_CmdResult cmdResult, bool) { Tell("post", int(cmdResult)); });
    }
    void TearDown() override {
        GameTexts::showMessage = nullptr;
        GameTexts::askPlayer = nullptr;
        GameTexts::askPlayerAtStart = nullptr;
        VtNetwork::Kind = eVtNetworkKind::None;
        VtNetwork::IsCanRequestNimbo = false;
        VtNetwork::PacketRecvTimeGap = {};
        VtGameStatus::SetCurrentStatus(eVtGameStatus::None);
        VtGameServer::Reset();
        VtGameServerMessage::Reset();
        server.reset();
        Engine::Reset();
        Clock::Manual::End();
    }
    // Anew, with the players that the last one has written.
    void StartServer() {
        server.reset();
        server = std::make_unique<StandInGameServer>(folder.path + "/players");
    }

    // Steps frames while real time passes for the sockets; the game's clocks stand still, or pass so many seconds a
    // frame.
    template <class Done>
    bool Until(Done done, float seconds = 0) {
        for (int i = 0; i < 3000 && !done(); ++i) {
            Engine::Frame(seconds);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return done();
    }
    // Until no request is queued or on its way.
    void Settle(float seconds = 0) {
        EXPECT_TRUE(Until([] { return !VtTask::CanAddTask() && VtNetwork::CurrentRequestNames() == "request is zero"; },
                          seconds));
    }
    // The requests that have been sent since the last time.
    std::vector<std::string> Asked() { return std::exchange(server->asked, {}); }

    template <class... Values>
    void Tell(const Values&... values) {
        ((events += Value(values).ToString()), ...);
        events += ' ';
    }
    std::string Told() { return std::exchange(events, ""); }

    TempFolder folder;
    StandInServices services;
    std::unique_ptr<StandInGameServer> server;
    std::string playerId = "1000001.standin";
    Type_MessageBoxResult playersAnswer = Type_MessageBoxResult::OkYes;
    std::string events;
};
