// Tests the platform code against scripted services and a game server on a real socket. Message boxes are answered at
// once. Message boxes, screens and the results of requests are recorded in `events`.
#pragma once

#include "core/HookOverride.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/server/StandInTest.h"
#include "game/startup/VtStartBase.h"
#include "game/startup/VtUIRootSplash.h"
#include "generated/enums/eVtUISubState.h"
#include "standin/platform/StandInDevice.h"

class PlatformTest : public StandInTest, private CrashReportService {
protected:
    void SetUp() override {
        StandInTest::SetUp();
        VtUtil::InitCrashReport = true;
        VtNetwork::IsCanRequestNimbo = false;
        VtNetwork::m_userID = {};
        VtNetwork::PacketRecvTimeGap = {};
        // The login screen is inactive, so that it starts nothing by itself.
        Node& scene = Node::Create("Login");
        scene.SetActive(false);
        screen = scene.Add<VtStartLogin>();
        screen->SubState = Unchanged;
        VtStartBase::SetCurrentStart(screen.Get());
        ShowSplash();
        manager = VtPlatformMgr::Get();
        manager->Init();
        manager->InitNimbo();
    }
    void TearDown() override {
        VtUtil::InitCrashReport = false;
        StandInTest::TearDown();
    }

    // Lets this many seconds pass.
    void Wait(double seconds) {
        for (double passed = 0; passed < seconds; passed += Step) {
            NoteScreens();
            Engine::Frame(Step);
        }
        NoteScreens();
    }
    // Logs in with a remembered account, and connects to the game server.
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
    // Pauses the application for some seconds.
    void Leave(double seconds) {
        Engine::Pause(true);
        Clock::Manual::MoveUtc(int64_t(seconds * Clock::TicksPerSecond));
        Clock::Manual::MoveRealTime(std::max(seconds, 0.0));
        Engine::Pause(false);
    }

    // Wraps `data` in a reply, as the game server does.
    static std::string Reply(const std::string& data) {
        return R"({"status":200,"desc":"","content":{"data":)" + data + "}}";
    }

    void ShowSplash() {
        Node& node = Node::Create("Splash");
        node.Add<VtUIRootSplash>();
        node.SetActive(false);
    }
    void NoteScreens() {
        if (screen->SubState != Unchanged)
            Tell(TypeOf<eVtUISubState>().NameOf(int64_t(std::exchange(screen->SubState, Unchanged))));
        if (!VtUIRootSplash::isSplashFinish()) return;
        Tell("splash");
        ShowSplash();
    }
    void Log(const std::string&) override {}
    void SetCustomKey(const std::string&, const std::string&) override {}
    void RecordException(const VtCrashException& exception) override {
        reports.push_back(exception.name + "; " + exception.reason);
    }

    static constexpr float Step = 0.1f;
    static constexpr auto Unchanged = eVtUISubState(-99);
    StandInDevice device;
    Ref<VtStartLogin> screen;
    Ref<VtPlatformMgr> manager;
    std::vector<std::string> reports;
    const HookOverride reporter{Hooks::crashReports, [this]() -> CrashReportService* { return this; }};
};
