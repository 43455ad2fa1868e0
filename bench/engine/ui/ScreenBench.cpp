// Measures how much time per frame a screen full of widgets needs, not counting the drawing. The screen has 300
// sprites, 100 labels and three lists.
#include <benchmark/benchmark.h>

#include "engine/gfx/Drawing.h"
#include "engine/gfx/Screen.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Touch.h"
#include "engine/ui/UIRoot.h"

namespace {

// Builds the scene when constructed and clears the engine when destroyed, so each benchmark keeps
// one for its whole run. The window adds 120 sprites and 40 labels, and each of the three lists 60
// and 20, which makes 300 and 100.
class FullScreen {
public:
    FullScreen() {
        Clock::Manual::Begin();
        Engine::Reset();
        Screen::SetSize({720, 1280});
        Drawing::Install();
        // Fill takes the frames from the first sheet and the icons from the second, so the sheets
        // must exist before it is called.
        for (const char* name : {"ui", "icon"})
            sheets.push_back(SpriteSheet::Read(
                "atlas " + std::string(name) + " 256 256 1\npicture 0 0 64 64  20 20 20 20  0 0 0 0  32 32\n",
                Texture::Make(256, 256)));
        Node& root = Node::Create("UI");
        root.Add<UIRoot>();
        Node::Create("Camera", &root).Add<UICamera>();
        Node& window = Node::Create("Window", &root);
        window.Add<Panel>();
        Fill(window, 120, 40, 0);
        for (int i = 0; i < 3; ++i) {
            Node& list = Node::Create("List", &root);
            Panel& panel = list.Add<Panel>();
            panel.SetDepth(i + 1);
            panel.SetClipping(PanelClipping::Soft);
            // The clip region and the rows share the same middle: 400, 0 and -400 for the three
            // lists.
            panel.SetBaseClipRegion({0, 400 - 400 * i, 600, 300});
            Fill(list, 60, 20, 400 - 400 * i);
        }
        // Gets the first layout out of the way before a benchmark starts its clock.
        for (int i = 0; i < 3; ++i) Engine::Frame(1 / 60.0f);
    }
    ~FullScreen() { Engine::Reset(); }

    // Adds rows. Each is a frame sprite with a text and some icons, which are anchored to the frame.
    void Fill(Node& in, int spriteCount, int labelCount, int middle) {
        // Counts the frame itself: 120 / 40 = 3 means one frame and two icons. A remainder would
        // be dropped, so the sprite count should be a multiple of the label count.
        const int perRow = spriteCount / labelCount;
        for (int row = 0; row < labelCount; ++row) {
            Sprite& frame = AddSprite(in, sheets[0], 0);
            frame.SetShape(SpriteShape::Sliced);
            frame.SetSize({600, 60});
            // Rows are 60 high but only 20 apart, so neighbours overlap. The 20 rows of a list
            // reach down to 380 below its middle, more than the 300 that its clip region is high.
            frame.GetNode().SetLocalPosition({0, middle - row * 20, 0});
            for (int i = 1; i < perRow; ++i) {
                Sprite& icon = AddSprite(frame.GetNode(), sheets[1], 1);
                icon.SetSize({40, 40});
                icon.SetAnchorTo(frame.GetNode());
                icon.SetAnchorParts({0, 0, 0.5f, 0.5f});
                // Keeps each icon 40 by 40, like its size above: the first spans 50 to 90 across
                // and -20 to 20 around the frame's middle line.
                icon.SetAnchorOffsets({i * 50, i * 50 + 40, -20, 20});
            }
            Label& label = Node::Create("Text", &frame.GetNode()).Add<Label>();
            label.SetDepth(2);
            label.SetSize({300, 40});
            label.SetText("당근 씨앗 " + std::to_string(row) + "개 [2634BC]12,300[-]");
            labels.push_back(label);
        }
    }
    Sprite& AddSprite(Node& in, const Ref<SpriteSheet>& sheet, int depth) {
        Sprite& sprite = Node::Create("Sprite", &in).Add<Sprite>();
        sprite.SetAtlas(sheet);
        sprite.SetSpriteName("picture");
        sprite.SetDepth(depth);
        return sprite;
    }

    std::vector<Ref<SpriteSheet>> sheets;
    // In the order of creation, so the first 40 belong to the window and the rest to the lists.
    std::vector<Ref<Label>> labels;
};

// Calls only touch handling and the panels' update instead of Engine::Frame, which keeps drawing
// out of the measurement.
void Frame() {
    Touch::Run();
    Panel::UpdateAll();
}

void NothingChanges(benchmark::State& state) {
    FullScreen screen;
    for (auto _ : state) Frame();
    // The loop draws nothing, so one full frame is needed before the draw calls can be read.
    Engine::Frame(1 / 60.0f);
    state.counters["draw calls"] = Drawing::GetFigures().drawCalls;
}
BENCHMARK(NothingChanges)->Unit(benchmark::kMicrosecond);

void OneLabelCounts(benchmark::State& state) {
    FullScreen screen;
    int count = 0;
    for (auto _ : state) {
        // The growing count gives the label a different text in each pass, so there is a real
        // change to lay out.
        screen.labels[0]->SetText(std::to_string(++count));
        Frame();
    }
}
BENCHMARK(OneLabelCounts)->Unit(benchmark::kMicrosecond);

void AllIsLaidOutAnew(benchmark::State& state) {
    FullScreen screen;
    for (auto _ : state) {
        for (const Ref<Label>& label : screen.labels) {
            // Has to be a copy, because the next line empties the label. Going through the empty
            // text makes both calls real changes, although the label ends up as it was.
            const std::string text = label->GetText();
            label->SetText("");
            label->SetText(text);
        }
        // Comes before Frame, whose panel update then has to deal with all the invalidated panels
        // within the measured time.
        for (Panel* panel : Panel::GetAll()) panel->Invalidate(true);
        Frame();
    }
}
BENCHMARK(AllIsLaidOutAnew)->Unit(benchmark::kMicrosecond);

}  // namespace
