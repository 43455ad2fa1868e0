// Compares the time of a frame with the time of a plain loop that makes the same virtual calls.
#include <benchmark/benchmark.h>

#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"

namespace {

// The second number must divide the first. With these values every fifth object is busy, which
// gives 2,000, as many as PlainLoop calls.
constexpr int objects = 10'000, updating = 2'000, waiting = 10'000;

class Idle : public Component {};
class Busy : public Component {
public:
    void OnFrame() override { sum += Clock::FrameTime(); }
    float sum = 0;
};
// Does the same work as Busy but without nodes or components, so the ratio shows what the engine
// adds.
struct Plain {
    virtual ~Plain() = default;
    virtual void OnFrame() { sum += Clock::FrameTime(); }
    float sum = 0;
};

// Sleeps over eleven days of game time, far longer than the frames of 0.016 seconds add up to, so
// the routines just wait. Each has its own time to wake.
Routine Sleep(int i) { co_await Seconds(1e6 + i); }

// Seconds per pass, set by PlainLoop and read by RunFrames. It stays 0 if PlainLoop didn't run,
// and then no ratio is reported.
double plainSeconds = 0;

void PlainLoop(benchmark::State& state) {
    std::vector<std::unique_ptr<Plain>> plain;
    for (int i = 0; i < updating; ++i) plain.push_back(std::make_unique<Plain>());
    auto start = std::chrono::steady_clock::now();
    for (auto _ : state) {
        for (auto& one : plain) one->OnFrame();
        // Forces the sums out to memory, so that the compiler can't drop the calls.
        benchmark::ClobberMemory();
    }
    plainSeconds =
        std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count() / double(state.iterations());
}

void RunFrames(benchmark::State& state) {
    // Runs one frame before the clock starts, so that first-time work for the new objects isn't
    // measured.
    Engine::Frame(0.016f);
    auto start = std::chrono::steady_clock::now();
    for (auto _ : state) Engine::Frame(0.016f);
    double seconds =
        std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count() / double(state.iterations());
    if (plainSeconds > 0) state.counters["times the plain loop"] = seconds / plainSeconds;
    Engine::Reset();
}

void MakeObjects() {
    Clock::Manual::Begin();
    for (int i = 0; i < objects; ++i) {
        Node& node = Node::Create("object");
        if (i % (objects / updating) == 0)
            node.Add<Busy>();
        else
            node.Add<Idle>();
    }
}

void FrameOfObjects(benchmark::State& state) {
    MakeObjects();
    RunFrames(state);
}

void FrameOfObjectsAndSleepers(benchmark::State& state) {
    MakeObjects();
    for (int i = 0; i < waiting; ++i) Routines::Free().Start(Sleep(i));
    RunFrames(state);
}

}  // namespace

// Must stay first, because the other two divide by its result.
BENCHMARK(PlainLoop);
BENCHMARK(FrameOfObjects);
BENCHMARK(FrameOfObjectsAndSleepers);
