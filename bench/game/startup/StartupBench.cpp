// Measures the start of the game, from the first scene to the home. `Way` measures the computing time, without pauses.
// TimeToHome prints how long a player really waits.
#include <benchmark/benchmark.h>

#include <thread>

#include "bench/game/Compare.h"
#include "bench/game/DrawnGame.h"
#include "core/state/VtGameStatus.h"
#include "data/store/VtGameDataMgr.h"
#include "engine/asset/Assets.h"
#include "engine/base/JsonMapper.h"
#include "engine/device/Device.h"
#include "engine/device/Files.h"
#include "engine/device/TempFolder.h"
#include "engine/gfx/DeferredPictures.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"
#include "engine/scene/MainThread.h"
#include "game/startup/VtGlobalGameStatusMgr.h"
#include "generated/net/field.h"
#include "generated/net/player.h"
#include "generated/net/session.h"
#include "net/VtGameServer.h"
#include "net/VtNetwork.h"
#include "standin/world/LocalWorld.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/common/VtUIMessageBox.h"

namespace {

constexpr const char* Known = "1000001.standin";

struct Startup {
    Startup() {
        Clock::Manual::Begin();
        Device::Get().platform = DevicePlatform::Android;
        world.emplace(folder.path + "/servers", CONTENT_PACKS);
        world->MakeHome(Known);
        world->RememberAccount(Known);
        Engine::Reset();
        Assets::UseBuiltIn(CONTENT_PACKS "/builtin");
        Assets::ProvideScenes();
        VtGlobalGameStatusMgr::Get();
        Engine::LoadSceneNow("MainLogo");
    }
    ~Startup() {
        Engine::Reset();
        VtGameServer::Reset();
        VtNetwork::Kind = eVtNetworkKind::None;
        Assets::Reset();
        VtGameDataMgr::m_IsDBCLoadComplete = false;
    }
    void Reach(eVtGameStatus status) {
        while (VtGameStatus::Get() != status) {
            Engine::Frame(1 / 60.0f);
            if (!VtUIGlobalCommon::IsInstancing()) continue;
            for (const auto& [depth, box] : VtUIGlobalCommon::Boxes(VtUIGlobalCommon::Get()->GetMsgBox()))
                if (box && box->CurUIState() == VtUIWindow::UIState::Show) box->OnButtonOk();
        }
    }
    TempFolder folder;
    std::optional<LocalWorld> world;
};

// Measures the time between two statuses of the startup. The benchmark ToHome below includes the download.
void Way(benchmark::State& state, eVtGameStatus from, eVtGameStatus to) {
    for (auto _ : state) {
        state.PauseTiming();
        auto startup = std::make_unique<Startup>();
        if (from != eVtGameStatus::None) startup->Reach(from);
        state.ResumeTiming();
        startup->Reach(to);
        state.PauseTiming();
        startup.reset();
        state.ResumeTiming();
    }
}
BENCHMARK_CAPTURE(Way, ToLogin, eVtGameStatus::None, eVtGameStatus::Login)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(5);
BENCHMARK_CAPTURE(Way, ToHome, eVtGameStatus::Login, eVtGameStatus::PlayingTutorial)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(5);

// Runs like a player's game: in real time, with worker threads, and with pictures that are decoded when they load.
struct RealGame : DrawnGame {
    RealGame() {
        Clock::Manual::End();
        Workers::SetSynchronous(false);
        DeferredPictures::SetEnabled(false);
    }
};

// Runs frames in real time, as src/app/Main.cpp does, until `isDone` returns true. Returns false if this takes more
// than a minute.
bool PlayUntil(const std::function<bool()>& isDone) {
    using Time = std::chrono::steady_clock;
    constexpr float LongestFrame = 0.3f;
    const Time::time_point start = Time::now();
    Time::time_point last = start, due = start;
    while (!isDone()) {
        const Time::time_point now = Time::now();
        if (now > start + std::chrono::minutes(1)) return false;
        const std::chrono::duration<float> passed = now - std::exchange(last, now);
        Engine::Frame(std::min(passed.count(), LongestFrame));
        due = std::max(due + std::chrono::nanoseconds(1'000'000'000 / Engine::GetTargetFrameRate()), Time::now());
        std::this_thread::sleep_until(due);
    }
    return true;
}

void TimeToHome(benchmark::State& state) {
    for (auto _ : state) {
        RealGame game;
        game.LogIn(Account::Known);
        const auto isHomeShown = [] {
            return VtGameStatus::Get() == eVtGameStatus::PlayingTutorial && !VtUIGlobalCommon::Get()->IsLoadingMode();
        };
        const auto start = std::chrono::steady_clock::now();
        const double work = Seconds([&] {
            game.Launch();
            if (!PlayUntil(isHomeShown)) state.SkipWithError("the home was not shown");
        });
        const std::chrono::duration<double> waited = std::chrono::steady_clock::now() - start;
        std::printf(
            "a later start shows the home after %.1f s, in which the main thread works for %.1f s; the aim is 5\n",
            waited.count(), work);
    }
}
BENCHMARK(TimeToHome)->Iterations(1);

// For comparison with the benchmark `Way`. Reads the bundles' files and parses the JSON text of the login's reply, but
// does nothing else.
void ReadFilesAndReply(benchmark::State& state) {
    std::string reply;
    {
        Startup startup;
        Login2Res login;
        login.userInfo = startup.world->game.players.Get(Known).info;
        login.userFieldData = startup.world->game.players.Get(Known).fields;
        reply = JsonMapper::ToJson(login);
    }
    for (auto _ : state) {
        std::string content;
        for (const std::string& name : Files::List(CONTENT_PACKS)) {
            Files::Read(std::string(CONTENT_PACKS) + "/" + name, content);
            benchmark::DoNotOptimize(content);
        }
        benchmark::DoNotOptimize(JsonMapper::ToObject<Login2Res>(reply));
    }
}
BENCHMARK(ReadFilesAndReply)->Unit(benchmark::kMillisecond);

}  // namespace
