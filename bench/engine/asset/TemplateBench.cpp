// Measures how long it takes to read, copy and spawn a template of 100 objects with two components each.
#include <benchmark/benchmark.h>

#include "engine/asset/Fields.h"
#include "engine/asset/ObjectPool.h"
#include "engine/asset/Template.h"
#include "engine/scene/Engine.h"

namespace {

// WriteText sets each field except depth, so depth keeps its default of 0 in the templates.
class Widget : public Component {
    CLASS_TYPE(Widget)
public:
    int width = 0, height = 0, depth = 0;
    Color color{1};
    std::string text;
};

class Action : public Component {
    CLASS_TYPE(Action)
public:
    Ref<Widget> shown;
    float duration = 0;
};

// The count includes the template's root, which gets no block of its own: 1 gives an empty text,
// and 100 gives the blocks Part1 to Part99.
std::string WriteText(int objects) {
    std::string text;
    for (int i = 1; i < objects; ++i)
        text += "object Part" + std::to_string(i) + "\n  position " + std::to_string(i) + " 0 0\n" +
                "  Widget\n    width 100\n    height 40\n    color #ff8800\n    text A label of some length\n" +
                "  Action\n    shown .\n    duration 0.5\n";
    return text;
}

// Removes the copies of one pass with the clock stopped, so that they neither pile up nor count as
// copying time.
void Clear(benchmark::State& state) {
    state.PauseTiming();
    Engine::Reset();
    state.ResumeTiming();
}

}  // namespace

// WriteText spells out these component and field names, so a renamed field must change there too.
DESCRIBE(Widget, Component, FIELD(width), FIELD(height), FIELD(depth), FIELD(color), FIELD(text))
DESCRIBE(Action, Component, FIELD(shown), FIELD(duration))

static void CopyTemplate(benchmark::State& state) {
    // Read once before the loop, so that only Copy is timed. The template stays in use across the
    // resets in Clear.
    Ref<Template> source = Template::Read("Window", WriteText(int(state.range(0))));
    for (auto _ : state) {
        source->Copy();
        Clear(state);
    }
}
BENCHMARK(CopyTemplate)->Arg(1)->Arg(100)->Unit(benchmark::kMicrosecond);

static void CopyLiveObject(benchmark::State& state) {
    Ref<Template> source = Template::Read("Window", WriteText(100));
    for (auto _ : state) {
        state.PauseTiming();
        // Removes the original and the copy of the previous pass, so that each pass copies within
        // an equally small scene.
        Engine::Reset();
        Node& original = source->Copy();
        state.ResumeTiming();
        CopyNode(original);
    }
    Engine::Reset();
}
BENCHMARK(CopyLiveObject)->Unit(benchmark::kMicrosecond);

static void SpawnAndDespawn(benchmark::State& state) {
    Ref<Template> source = Template::Read("Window", WriteText(100));
    ObjectPool& pool = Node::Create("Pool").Add<ObjectPool>();
    // Each object goes back before the next is taken, so the pool has at most one in use.
    for (auto _ : state) pool.Despawn(*pool.Spawn(source.Get()));
    Engine::Reset();
}
BENCHMARK(SpawnAndDespawn)->Unit(benchmark::kMicrosecond);

static void ReadTemplate(benchmark::State& state) {
    const std::string text = WriteText(100);
    // The time includes destroying the template, which keeps templates from piling up.
    for (auto _ : state) Template::Read("Window", text)->Destroy();
}
BENCHMARK(ReadTemplate)->Unit(benchmark::kMicrosecond);
