// Compares how long the pet house takes to open with 300 pets and with 30.
#include <benchmark/benchmark.h>

#include "bench/game/Compare.h"
#include "bench/game/DrawnGame.h"
#include "engine/scene/Engine.h"
#include "game/pet/house/CDPetHouse.h"
#include "game/pet/house/VtUIWindowPetHouse.h"
#include "game/player/CDUser.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/net/pet.h"
#include "generated/net/player.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/window/VtUIMode.h"

namespace {

void OpenPetHouse(benchmark::State& state) {
    DrawnGame game;
    game.LogIn(Account::Rich);
    game.Launch();
    game.RunToFirstInput();
    const VtUIWindowPetHouse& house = *VtUIMode::WindowPetHouse();
    // Closing the window, settling and filling in the pets all happen before the clock starts, so
    // only the opening is timed. The house is closed while its pets are replaced.
    const auto open = [&](int32_t pets) {
        VtUIMode::End(eVtUIMode::Pet);
        game.Settle();
        UserInfo info;
        for (int32_t i = 1; i <= pets; ++i)
            info.userPetInfo.Set(
                i, {.petUid = i, .petId = i % 8 + 1, .petExp = i, .evolutionStep = i % 5 + 1, .buffId = i % 8 + 1});
        CDUser::Mine()->PetHouse->SetByDB(info, {});
        // Measures the time until the first frame that shows the pets.
        return Seconds([&] {
            VtUIMode::Begin(eVtUIMode::Pet);
            do Engine::Frame(ScriptedGame::FrameSeconds);
            while (house.LayoutScroll->GetLayoutItems().empty());
        });
    };
    // The larger house has ten times the pets, so a ratio near 10 would mean that opening does its
    // work for every pet.
    for (auto _ : state) Compare("opening 300 pets", "30", 3, [&] { return open(300); }, [&] { return open(30); });
    game.Close();
}
BENCHMARK(OpenPetHouse)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
