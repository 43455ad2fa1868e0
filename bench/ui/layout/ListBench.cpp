// Measures how long it takes to build and to scroll lists of 10 to 10,000 rows. Seven rows are visible.
#include <benchmark/benchmark.h>

#include "engine/gfx/Screen.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/UIRoot.h"
#include "ui/layout/VtUILayoutDrawItem.h"
#include "ui/layout/VtUILayoutScrollView.h"

namespace {

// Builds a scroll view in an otherwise empty scene and measures it on its own, without the game.
// FriendList sets up the engine, a camera, a clipped panel and a template for the rows; its
// destructor resets the engine, so only one may exist at a time. The benchmarks then rebuild the
// list, or move it a little in each iteration, with the setup outside the timed loop.
class FriendList {
public:
    explicit FriendList(int rows) {
        Clock::Manual::Begin();
        Engine::Reset();
        Screen::SetSize({720, 1280});
        Node& root = Node::Create("UI");
        root.Add<UIRoot>();
        Node::Create("Camera", &root).Add<UICamera>();
        // The node stays inactive until the clipping and the row template are set, so the view
        // becomes active with its settings in place.
        Node& node = Node::CreateInactive("List", &root);
        panel = node.Add<Panel>();
        panel->SetClipping(PanelClipping::Soft);
        // Rows are 100 high, so 600 shows six whole rows, or parts of seven while the list is
        // between two rows.
        panel->SetBaseClipRegion({0, 0, 400, 600});
        view = node.Add<VtUILayoutScrollView>();
        view->m_LayoutBasePrefab = {
            {.Prefab = Template::Read("Row",
                                      "VtUILayoutDrawItem\nUIWidget\n  Width 400\n  Height 100\nFlatBoxCollider\n"
                                      "object Icon\n  Sprite\nobject Name\n  Label\n    Text Friend\nobject Line\n  "
                                      "Label\n    Text Online\n")}};
        node.SetActive(true);
        Build(rows);
        Engine::Frame(1 / 60.0f);
    }
    ~FriendList() { Engine::Reset(); }

    void Build(int rows) { view->AutoSettingLayout(true, rows); }
    void Move(float way) {
        view->SetShowPosition(view->GetShowPosition() + glm::vec2(0, way), glm::vec2(0), true, false);
    }

    Ref<Panel> panel;
    Ref<VtUILayoutScrollView> view;
};

// The list starts with 10 rows; each iteration builds it anew with the wanted number, so from the
// second iteration on a list of equal length is replaced.
void Build(benchmark::State& state) {
    FriendList list(10);
    for (auto _ : state) list.Build(int(state.range(0)));
}
BENCHMARK(Build)->Arg(10)->Arg(1000)->Arg(10000)->Unit(benchmark::kMicrosecond);

// Scrolls as a fast finger does: every fifth step brings another row.
void Step(benchmark::State& state) {
    FriendList list(int(state.range(0)));
    float way = 20;
    for (auto _ : state) {
        // Turns round at either end, so that the list keeps moving for as many iterations as the
        // library asks for.
        if (list.view->mScrollPosRatio().y >= 1 || list.view->GetShowPosition().y < 0) way = -way;
        list.Move(way);
    }
    state.counters["cells"] = VtUILayoutDrawItem::Debug_Count;
}
BENCHMARK(Step)->Arg(20)->Arg(1000)->Arg(10000)->Unit(benchmark::kMicrosecond);

// Like Step, but also prepares the draw calls. Nothing is drawn.
void Frame(benchmark::State& state) {
    FriendList list(int(state.range(0)));
    float way = 20;
    for (auto _ : state) {
        if (list.view->mScrollPosRatio().y >= 1 || list.view->GetShowPosition().y < 0) way = -way;
        list.Move(way);
        Panel::UpdateAll();
    }
}
BENCHMARK(Frame)->Arg(20)->Arg(10000)->Unit(benchmark::kMicrosecond);

}  // namespace
