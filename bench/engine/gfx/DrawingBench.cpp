// Measures how long the processor takes to draw many sprites, without a graphics device. Either no sprites move, or a
// tenth of them, or all of them.
#include <benchmark/benchmark.h>

#include "engine/gfx/Drawing.h"
#include "engine/gfx/Font.h"
#include "engine/gfx/SpriteRenderer.h"
#include "engine/scene/Engine.h"

namespace {

// The number of sprites comes from state.range(0), and the share that moves from the
// BENCHMARK_CAPTURE lines.
void Fields(benchmark::State& state, int percentMoving) {
    Engine::Reset();
    Camera& camera = Node::Create("Camera").Add<Camera>();
    camera.orthographicSize = 50;
    Ref<SpriteCollection> sprites = SpriteCollection::Make();
    for (int i = 0; i < 4; ++i) {
        sprites->SetMaterial(i, Material::Make("Sprite", Texture::Make(64, 64)));
        sprites->Add({.name = std::to_string(i), .pixels = {0, 0, 64, 64}}, {64, 64}, 64, i);
    }
    std::vector<Node*> nodes;
    for (int i = 0; i < state.range(0); ++i) {
        SpriteRenderer& sprite = Node::Create("Sprite").Add<SpriteRenderer>();
        // Splits the sprites into four equal runs: of 500, the first 125 show picture 0, the next
        // 125 picture 1. As the order is i, sprites with the same material follow each other.
        sprite.SetSprite(sprites, std::to_string(i * 4 / state.range(0)));
        sprite.SetOrder(i);
        // The grid has 50 by 50 places, so with 5,000 sprites two share each place.
        sprite.GetNode().SetPosition({i % 50 - 25, i / 50 % 50 - 25, 1});
        nodes.push_back(&sprite.GetNode());
    }
    float place = 0;
    for (auto _ : state) {
        // Grows in each frame, so that the moving sprites really get a new position each time.
        place += 0.001f;
        // Multiplies before dividing, since the division drops fractions: 10 * 500 / 100 moves the
        // first 50 sprites.
        for (int i = 0; i < percentMoving * int(nodes.size()) / 100; ++i)
            nodes[size_t(i)]->SetLocalPosition({i % 50 - 25 + place, i / 50 % 50 - 25, 1});
        Drawing::Frame();
    }
    state.counters["calls"] = Drawing::GetFigures().drawCalls;
    Engine::Reset();
    Asset::DestroyUnused();
}
BENCHMARK_CAPTURE(Fields, Still, 0)->Arg(500)->Arg(5000)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Fields, TenthMoves, 10)->Arg(500)->Arg(5000)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Fields, AllMove, 100)->Arg(500)->Arg(5000)->Unit(benchmark::kMicrosecond);

void LayingOutText(benchmark::State& state) {
    const Ref<Font> font = Font::Default();
    // Mixes Korean, Latin letters, digits and punctuation in one line.
    for (auto _ : state) benchmark::DoNotOptimize(font->Shape("오늘은 딸기를 심어요, Bora! 1,234원"));
}
BENCHMARK(LayingOutText)->Unit(benchmark::kMicrosecond);

}  // namespace
