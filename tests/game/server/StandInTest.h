// A fixture that sends the client's requests to the stand-in server over a real socket. `events` records the message
// boxes, and the result codes that reach the common post-hook (see VtCommandFunction.h).
#pragma once

#include <gmock/gmock.h>

#include "core/diagnostics/VtUtilCrash.h"
#include "core/state/VtGameReset.h"
#include "core/state/VtGameStatus.h"
#include "core/tasks/VtTask.h"
#include "data/FakeMessageBoxes.h"
#include "data/text/VtString.h"
#include "engine/base/Log.h"
#include "engine/device/TempFolder.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Until.h"
#include "game/server/VtGameServerMessage.h"
#include "generated/enums/Type_MessageBoxResult.h"
#include "net/VtGameServer.h"
#include "net/VtNetwork.h"
#include "standin/game/Rules.h"
#include "standin/game/StandInGameServer.h"
#include "standin/platform/StandInServices.h"

class StandInTest : public testing::Test, private FakeMessageBoxes {
protected:
    void SetUp() override {
        Clock::Manual::Begin();
        Engine::Reset();
        VtGameReset::Clear(VtGameReset::Player);
        VtGameServer::Reset();
        VtGameServerMessage::Reset();
        StartServer();
        VtGameServer::settings.gameServerAddress = [this] { return address; };
        VtGameServer::settings.identity = [this] {
            return VtSessionRequest::Identity{"velmora", "secret", playerId, services.deviceId, "token"};
        };
        VtGameServer::RegisterGameServerMessageListener(VtGameServerMessage::RecvBody);
        VtNetwork::Kind = eVtNetworkKind::Nimbo;
        VtNetwork::isFirstServerTime = true;
        VtNetwork::IsCanRequestNimbo = true;
        VtNetwork::Get()->RegisterDefaultPostCommonResponse(
            [this](const Type&, Ref_CmdResult cmdResult, bool) { Tell("post", int(cmdResult)); });
    }
    void TearDown() override {
        VtNetwork::Kind = eVtNetworkKind::None;
        VtNetwork::IsCanRequestNimbo = false;
        VtNetwork::PacketRecvTimeGap = {};
        VtGameStatus::Set(eVtGameStatus::None);
        VtGameServer::Reset();
        VtGameServerMessage::Reset();
        server.reset();
        Engine::Reset();
        Clock::Manual::End();
        if (HasFailure()) std::fputs(log.c_str(), stderr);
    }
    // Restarts the server with the players that it has saved.
    void StartServer() {
        server.reset();
        // Waits until the client notices the lost connection. Otherwise, the next request would go to the old server.
        EXPECT_TRUE(Until([] { return !VtGameServer::IsOpen(); }));
        server = std::make_unique<StandInGameServer>(folder.path + "/players");
        address = server->Address();
    }

    // Runs until no request is queued or in flight.
    void Settle(float seconds = 0) {
        EXPECT_TRUE(Until([] { return !VtTask::CanAddTask() && VtNetwork::CurrentRequestNames() == "request is zero"; },
                          seconds));
    }
    // The requests that have been sent since the last call.
    std::vector<std::string> Asked() { return std::exchange(server->asked, {}); }

    template <class... Values>
    void Tell(const Values&... values) {
        ((events += Value(values).ToString()), ...);
        events += ' ';
    }
    std::string Told() { return std::exchange(events, ""); }

    // Records each message box, and answers it at once with playersAnswer.
    VtUIMessageBox* Show(const ShownBox& box) override {
        Tell("box", box.source == Source::Caller ? 0 : box.id);
        for (const Value& value : box.values) Tell(value.ToString());
        box.receive(nullptr, playersAnswer);
        return reinterpret_cast<VtUIMessageBox*>(this);
    }

    // The test's log. TearDown prints it only if the test has failed, because these tests cause many expected errors.
    std::string log;
    LogReceiver quiet{[this](const LogLine& line) {
        if (line.level == LogLevel::Exception) return WriteToStderr(line);
        log.append(line.text) += '\n';
    }};
    TempFolder folder;
    StandInServices services;
    std::unique_ptr<StandInGameServer> server;
    std::string address;  // the server's address; out of date while the server restarts
    std::string playerId = "1000001.standin";
    Type_MessageBoxResult playersAnswer = Type_MessageBoxResult::OkYes;
    std::string events;
};
