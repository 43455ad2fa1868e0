// Tests speech balloons, windows without a row in the window table, and the base class of windows that select items.
#include "engine/asset/Fields.h"
#include "engine/ui/Panel.h"
#include "generated/enums/eVtWindowType.h"
#include "ui/window/VtUIWindowBalloonDialog.h"
#include "ui/window/VtUIWindowItemSelect.h"
#include "ui/window/VtUIWindowPrefab.h"
#include "WindowScreen.h"

// Counts how often the list is filled. The other overrides do nothing, so a test sees just the
// fillings that the base class asks for.
class TestItemSelect final : public VtUIWindowItemSelect<int> {
    CLASS_TYPE(TestItemSelect)

public:
    int filled = 0;
    void UpdateLayoutScroll(bool) override { ++filled; }
    void UpdateLayoutScrollDataList(const std::vector<int>&, bool) override {}
    void OnSelectItem() override {}
};
DESCRIBE_EMPTY(TestItemSelect, VtUIWindowItemSelectBase)

namespace {
using BalloonKind = VtUIGlobalDialogMgr::ePrefabKind;

struct WindowKindsTest : WindowScreen {};
}  // namespace

TEST_F(WindowKindsTest, LowerBalloonsCoverHigherOnes) {
    layouts["UI_Dialog"] = "ObjectPool\nVtUIGlobalDialogMgr\n  DialogPool .\n";
    VtUIGlobalDialogMgr& dialogs = *VtUIGlobalDialogMgr::Get();
    const Ref<Template> balloon = Template::Read("Balloon", "Panel\nVtUIWindowBalloonDialog\n");
    dialogs.Dialog_01 = balloon;
    EXPECT_FALSE(dialogs.Spawn_Dialog(BalloonKind::Dialog02));  // only the first kind has a template
    EXPECT_FALSE(dialogs.Spawn_Dialog(BalloonKind(7)));
    std::vector<Ref<VtUIWindowBalloonDialog>> balloons;
    // Two balloons share the height 3. The lowest balloon gets the greatest depth, 102, and the
    // other two still get different depths, 101 and 100.
    for (const glm::vec3 place : {glm::vec3(0, 1, 0), glm::vec3(5, 3, 0), glm::vec3(2, 3, 0)}) {
        balloons.emplace_back(dialogs.Spawn_Dialog(BalloonKind::Dialog01));
        balloons.back()->GetNode().SetPosition(place);
    }
    Run(1);
    EXPECT_EQ(balloons[0]->basePanel()->GetDepth(), 102);
    EXPECT_EQ(balloons[1]->basePanel()->GetDepth(), 101);
    EXPECT_EQ(balloons[2]->basePanel()->GetDepth(), 100);
    balloons[2]->CloseBalloon(false);
    Run(1);
    EXPECT_FALSE(balloons[2]);  // back in the pool
    // Depths start at 100 without gaps, so this balloon moves down when another one goes.
    EXPECT_EQ(balloons[1]->basePanel()->GetDepth(), 100);
}

TEST_F(WindowKindsTest, AnItemListIsFilledWhenItShowsAndWhenTheTabChanges) {
    AddWindow("Market_Select");
    // Replaces the layout from AddWindow, which holds a NotingWindow. This must happen before the
    // manager loads the window. The tab's type comes from the enum's own list of names, so it is a
    // name that exists.
    layouts["Market_Select"] =
        "Panel\nTestItemSelect\n  tabHandlers Tab\nobject Tab\n  VtUISelectTabHandler\n    m_TabType " +
        std::string(TypeOf<Ref_ItemType>().values[2].name) + "\n";
    TestItemSelect& window = *Manager().GetWindow<TestItemSelect>(eVtWindowType::Market_Select);
    window.ShowItemSelect();
    EXPECT_EQ(window.filled, 1);
    // The second call asks for the tab that is already chosen, so it must not fill the list again:
    // the count goes from 1 to 2, not to 3.
    for (int i = 0; i < 2; ++i) window.tabHandlers[0]->UpdateTabByType();
    EXPECT_EQ(window.filled, 2);
    window.CloseWindow();
    window.ShowItemSelect();
    EXPECT_EQ(window.filled, 3);
}

TEST_F(WindowKindsTest, AWindowOutsideTheTableIsMadeOnce) {
    VtUIWindowPrefab holder;
    // Without a PrefabObject, there is nothing to copy, so the result is null.
    EXPECT_FALSE(holder.GetWindow(nullptr));
    const Ref<Template> layout = Template::Read("Notice", "Panel\nNotingWindow\n");
    holder.PrefabObject = layout;
    Camera& camera = Node::Create("Camera").Add<Camera>();
    camera.GetNode().SetLayer(6);
    NotingWindow* window = holder.GetWindow<NotingWindow>(&camera);
    ASSERT_TRUE(window);
    // The new window takes over the camera's layer and keeps the camera as its base.
    EXPECT_EQ(window->GetNode().GetLayer(), 6);
    EXPECT_EQ(window->BaseCamera(), &camera);
    EXPECT_FALSE(holder.IsShowWindow());
    window->ShowWindow();
    EXPECT_TRUE(holder.IsShowWindow());
    EXPECT_EQ(holder.GetWindow(&camera), window);
    // The holder already has its one window, which isn't an OtherWindow, so asking for that class
    // gives null.
    EXPECT_FALSE(holder.GetWindow<OtherWindow>(&camera));
}
