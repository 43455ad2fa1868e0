// Measures how long a physics step takes in a full home, and how long it takes to deactivate the home.
#include <benchmark/benchmark.h>

#include "engine/physics/Physics.h"
#include "engine/scene/Engine.h"

namespace {

void Watch(Collider& collider) {
    collider.entered.Add([](Collider&) {});
}

// Makes rows of 25 objects that touch their neighbours. Every eleventh object is a character.
Node& MakeField(int64_t count) {
    Engine::Reset();
    Node& field = Node::Create("Field");
    for (int i = 0; i < count; ++i) {
        Node& object = Node::Create("Object", &field);
        object.SetPosition({i % 25, i / 25, 0});
        if (i % 11 == 0) {
            auto& figure = object.Add<CapsuleCollider>();
            figure.SetRadius(0.33f);
            figure.SetHeight(1.25f);
            Watch(figure);
        } else {
            auto& box = object.Add<BoxCollider>();
            box.SetSize({1.2f, 1.2f, 1});
            Watch(box);
        }
    }
    Physics::Step();
    return field;
}

void StepWithWalkers(benchmark::State& state) {
    const std::vector<Node*> objects = MakeField(550).GetChildren();
    int step = 0;
    for (auto _ : state) {
        const float stride = ++step / 20 % 2 ? 0.08f : -0.08f;  // to and fro at a walker's speed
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
