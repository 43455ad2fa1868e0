// The platform's side of the game against stand-ins: services that answer as they are told, and the game server over a
// real socket. Boxes are answered at once; boxes, screens and statuses are written down in `events`.
#pragma once

#include "core/HookOverride.h"
#include "game/platform/PlatformLinks.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/server/StandInTest.h"
#include "generated/enums/eVtUISubState.h"
#include "standin/platform/StandInDevice.h"

class PlatformTest : public StandInTest, public LoginScreen, private CrashReportService {
protected:
    void SetUp() override {
        StandInTest::SetUp();
        VtUtil::InitCrashReport = true;
        VtNetwork::IsCanRequestNimbo = false;
        VtNetwork::m_userID = {};
        VtNetwork::PacketRecvTimeGap = {};
        PlatformLinks::destroySplash = [this] { Tell("splash"); };
        PlatformLinks::trackLogin = [this](const Text&, const std::string& idpCode) { Tell("login:", idpCode); };
        manager = VtPlatformMgr::Get();
        manager->Init();
        manager->InitNimbo();
    }
    void TearDown() override {
        PlatformLinks::destroySplash = {};
        PlatformLinks::trackLogin = {};
        VtUtil::InitCrashReport = false;
        StandInTest::TearDown();
    }

    // Lets so many seconds pass.
    void Wait(double seconds) {
        for (double passed = 0; passed < seconds; passed += Step) Engine::Frame(Step);
    }
    // A remembered account, logged in and connected.
    void Login(PzIdpCode provider = PzIdpCode::Orrin) {
        services.Login(provider, {});
        Wait(Step);
        manager->DoPlatformStart(true);
        Wait(1);
        ASSERT_TRUE(Until([&] { return VtGameServer::IsOpen(); }));
        ASSERT_EQ(manager->Status, VtPlatformMgr::eStatus::AuthLogin);
        services.ForgetCalls();
        server->asked.clear();
        reports.clear();
        Told();
    }
    // Sends the application away for so many seconds.
    void Leave(double seconds) {
        Engine::Pause(true);
        Clock::Manual::MoveUtc(int64_t(seconds * Clock::TicksPerSecond));
        Clock::Manual::MoveRealTime(std::max(seconds, 0.0));
        Engine::Pause(false);
    }

    // A reply of the game server, around its data.
    static std::string Reply(const std::string& data) {
        return R"({"status":200,"desc":"","content":{"data":)" + data + "}}";
    }

    void SetSubState(eVtUISubState subState, bool) override { Tell(TypeOf<eVtUISubState>().NameOf(int64_t(subState))); }
    void Log(const std::string&) override {}
    void SetCustomKey(const std::string&, const std::string&) override {}
    void RecordException(const VtCrashException& exception) override {
        reports.push_back(exception.name + "; " + exception.reason);
    }

    static constexpr float Step = 0.1f;
    StandInDevice device;
    Ref<VtPlatformMgr> manager;
    std::vector<std::string> reports;
    const HookOverride reporter{Hooks::crashReports, [this]() -> CrashReportService* { return this; }};
};
