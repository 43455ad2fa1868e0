/*
 * Draws a scrolled list with indicators into an offscreen window and writes PNG images of it, to
 * be looked at by a person. There are no expectations, so the test fails only if something breaks
 * on the way. The scene is built first, then the list is filled and scrolled, because an indicator
 * needs the cell of a row that is in view. Each image is taken after some frames have run.
 */
#include <gtest/gtest.h>
#include "engine/gfx/Drawing.h"
#include "engine/gfx/Window.h"
#include "engine/device/Files.h"
#include "engine/ui/Label.h"
#include "ui/layout/ListScreen.h"
#include "ui/layout/VtUIPanelIndicatorMgr.h"
#include "generated/enums/eBundleNameType.h"
#include "ui/render/Content.h"
TEST(ZShot, List) {
    // The window is static, so it is opened once and outlives the scene.
    static std::unique_ptr<Window> window = Window::Open({.title = "x", .width = 720, .height = 1280, .offscreen = true});
    Engine::Reset(); Touch::Reset();
    Drawing::Install();
    Content content;
    Node& root = Node::Create("UI"); root.Add<UIRoot>();
    Node& cam = Node::Create("Camera", &root); cam.Add<Camera>().background = Color32(158, 217, 242);
    cam.Get<Camera>()->orthographicSize = 1; cam.Get<Camera>()->nearClip = -100; cam.Get<Camera>()->farClip = 100; cam.Add<UICamera>();
    Node& win = *VtUtil::InstantiateTemplate("PlainWindow", eBundleNameType::UI); win.SetParent(&root, false);
    win.FindDeep("Title")->Get<Label>()->SetText("친구 목록");
    Node& list = *VtUtil::InstantiateTemplate("PlainList", eBundleNameType::UI); list.SetParent(&root, false);
    list.SetLocalPosition({-10, -40, 0});
    VtUILayoutScrollView* view = list.GetBelow<VtUILayoutScrollView>();
    const char* names[] = {"당근", "토마토", "딸기", "호박", "밀", "Corn"};
    // Set before the list is filled, since the cells get their texts as they are spawned. A cell
    // that is used again for another row gets new texts the same way.
    view->onLayoutEvent = [&](eVtLayoutEvent e, VtUILayoutItem* i, VtUILayoutDrawItem* d) {
        if (!d || e != eVtLayoutEvent::SpawnDrawItem) return;
        // Names repeat after 6 rows and levels after 40: row index 40 shows the fifth name, number
        // 41 and level 1.
        int k = i->GetDrawData<RowData>()->index;
        d->GetNode().Find("Title")->Get<Label>()->SetText(std::string(names[k % 6]) + " " + std::to_string(k + 1));
        d->GetNode().Find("Line")->Get<Label>()->SetText("레벨 " + std::to_string(k % 40 + 1) + " · 방금 접속");
    };
    view->BeginLayoutScroll(eVtLayoutDir::Vertical, true);
    std::vector<VtUILayout::Item> rows;
    for (int i = 0; i < 200; ++i) rows.push_back(view->AddItem<VtUILayoutDrawItem>(std::make_shared<RowData>(i)));
    view->EndLayoutScroll(); view->RefreshScrollView(true);
    VtUtil::InstantiateTemplate("UI_Indicator", eBundleNameType::UI)->SetParent(&root, false);
    for (int i = 0; i < 30; ++i) Engine::Frame(1 / 60.0f);
    view->SetShowPosition({0, 460}, {0, 0}, true, false);
    // The rows that come into view get their cells here. Rows 6, 7 and 10 are used below through
    // their cells, so they must be in view at this position.
    Engine::Frame(1 / 60.0f);
    // Indicators appear a frame after they are spawned, so 40 frames run before the screen is
    // read.
    auto shot = [&](const char* file) {
        for (int i = 0; i < 40; ++i) Engine::Frame(1 / 60.0f);
        Files::Write(file, Drawing::ReadScreen({0, 0, 720, 1280})->EncodePng());
    };
    auto* m = VtUIPanelIndicatorMgr::Get();
    m->SpawnIndicator(rows[6]->GetDrawItem()->GetNode().Find("Icon")->Get<UIWidget>(), eVtIndicatorOption::Normal);
    m->SpawnIndicator(rows[10]->GetDrawItem()->mWidget(), eVtIndicatorOption::Normal);
    shot("/tmp/list1.png");
    TIndicatorOption o;
    for (int t = 1; t <= 3; ++t) {
        o.ArrowType = TArrowType(t);
        o.ArrowAngle = t == 3 ? 90 : 0;
        m->SpawnIndicator(rows[7]->GetDrawItem()->GetNode().Find("Icon")->Get<UIWidget>(), eVtIndicatorOption::IgnorePanelClipping, &o);
        // The first image has number 1, so the three arrow types go to list2 to list4. The
        // temporary string lives until the call returns.
        shot(("/tmp/list" + std::to_string(t + 1) + ".png").c_str());
    }
    // The listener refers to the local `names`, so the scene is cleared before the function ends.
    Engine::Reset();
}
