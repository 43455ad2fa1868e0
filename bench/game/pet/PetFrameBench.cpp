// Compares two frame times: one with ten walking villagers and their pets, the other with twenty walking villagers.
#include <benchmark/benchmark.h>

#include "bench/game/field/HomeBench.h"
#include "engine/scene/Engine.h"
#include "game/pet/field/VtPetAICtrl.h"
#include "game/pet/field/VtPetManager.h"

namespace {

constexpr int32_t OwnerCount = 10, FieldObjects = 500, PetKinds = 8;
constexpr int Frames = 45;  // few enough that nobody stops walking

// StartWalks puts all walkers back near the middle of the lane, so each measurement begins from
// the same places. The wait lets them get going before the clock starts.
double WalkSeconds(ScriptedGame& game, const std::vector<VtObjectHandler*>& walkers) {
    StartWalks(walkers);
    game.Wait(0.3);
    return Seconds([] {
        for (int i = 0; i < Frames; ++i) Engine::Frame(ScriptedGame::FrameSeconds);
    });
}

void FrameWithPets(benchmark::State& state) {
    DrawnGame game;
    StartAtHome(game, [](RequestContext& context) { Furnish(context, FieldObjects); });
    LookFromAfar(LaneMiddle);
    game.Wait(2);
    VtPetManager& pets = *VtPetManager::Get();
    // Removes the pets that the home already has, so that only those spawned below count.
    pets.DespawnAll();
    const std::vector<VtObjectHandler*> owners = SpawnWalkers(OwnerCount);
    // Starts at the full number and can only fall, so a single run with a missing pet is still
    // noticed at the end.
    size_t fewestPets = OwnerCount;

    const auto withPets = [&] {
        std::vector<VtObjectHandler*> walkers = owners;
        for (int32_t i = 0; i < OwnerCount; ++i) {
            const std::string playerId = std::to_string(i);
            VtObjectHandler& owner = *owners[size_t(i)];
            // Pet kinds run from 1 to 8 and then repeat, so owners 8 and 9 get kinds 1 and 2. The
            // owner's index serves as the player id by which the pet is found again.
            pets.Spawn(playerId, i % PetKinds + 1, 1, owner, owner.mCharObject->MyCoord(), false, false, false);
            if (const VtPetAICtrl* pet = pets.GetPetAICtrl(playerId)) walkers.push_back(pet->PetHandler.Get());
        }
        fewestPets = std::min(fewestPets, walkers.size() - owners.size());
        const double seconds = WalkSeconds(game, walkers);
        // The pets leave before the next measurement, just as the extra villagers do below. The
        // ten owners stay for both, which keeps the number of walkers at twenty.
        pets.DespawnAll();
        return seconds;
    };
    const auto withoutPets = [&] {
        std::vector<VtObjectHandler*> walkers = owners;
        const std::vector<VtObjectHandler*> others = SpawnWalkers(OwnerCount);
        walkers.insert(walkers.end(), others.begin(), others.end());
        const double seconds = WalkSeconds(game, walkers);
        for (VtObjectHandler* other : others) ObjectPoolManager::instance->DespawnNPC(other);
        return seconds;
    };
    for (auto _ : state)
        Compare("45 frames with ten villagers and their pets", "those with twenty villagers", 1.1, withPets,
                withoutPets);
    if (fewestPets < OwnerCount) state.SkipWithError("some villagers had no pet");
    game.Close();
}
BENCHMARK(FrameWithPets)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
