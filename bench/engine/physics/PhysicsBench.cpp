// What a physics step costs in a full home, by how many move; and what switching all of it off costs.
#include <benchmark/benchmark.h>

#include "engine/physics/Physics.h"
#include "engine/scene/Engine.h"

namespace {

// Objects in rows of 25, each touching its neighbours.
Node& MakeField(int64_t count) {
    Engine::Reset();
    Node& field = Node::Create("Field");
    for (int i = 0; i < count; ++i) {
        Node& object = Node::Create("Object", &field);
        object.SetPosition({i % 25, i / 25, 0});
        object.Add<BoxCollider>().SetSize({1.2f, 1.2f, 1});
    }
    Physics::Step();
    return field;
}

void StepWithWalkers(benchmark::State& state) {
    const std::vector<Node*> objects = MakeField(550).GetChildren();
    float stride = 0.3f;
    for (auto _ : state) {
        stride = -stride;
        for (size_t i = 0; i < size_t(state.range(0)); ++i)
            objects[i * 11]->SetPosition(objects[i * 11]->GetPosition() + glm::vec3(stride, 0, 0));
        Physics::Step();
    }
}
BENCHMARK(StepWithWalkers)->Arg(0)->Arg(1)->Arg(50)->Unit(benchmark::kMicrosecond);

void SwitchingOff(benchmark::State& state) {
    for (auto _ : state) {
        state.PauseTiming();
        Node& field = MakeField(state.range(0));
        state.ResumeTiming();
        field.SetActive(false);
    }
    state.SetComplexityN(state.range(0));
}
BENCHMARK(SwitchingOff)->Arg(550)->Arg(1050)->Arg(2050)->Iterations(20)->Complexity()->Unit(benchmark::kMicrosecond);

}  // namespace
