// The player opens a shop, scrolls its list, sells something, and goes home with the back key.
#include "CommonScreen.h"
#include "core/state/VtGameStatus.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Button.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/eVtWindowType.h"
#include "ui/layout/VtUILayoutDrawItem.h"
#include "ui/layout/VtUILayoutScrollView.h"

// Plays a whole visit to a shop built from two text layouts, twice, and compares the number of
// living objects after each visit. The window fills its list when it is shown and clears it when
// it is hidden. SetUp swaps the layouts in through the loading hook before the room mode starts.
// Walk then drives everything by touch and back key, and each confirmed sale lands in the static
// `sold`, which the test reads once the windows are closed.
class DemoShopWindow final : public VtUIWindow {
    CLASS_TYPE(DemoShopWindow)

public:
    struct Goods : VtUILayoutItem::DrawData {
        explicit Goods(int index) : index(index) {}
        // Row 0 has key 1 and row 99 has key 100, so no row uses key 0.
        int64_t UniqueKey() const override { return index + 1; }
        int32_t RealIndex() const override { return index; }
        int index;
    };
    // Static, so the sales outlive the window. The test clears it before the first visit.
    static inline std::vector<int> sold;
    Ref<VtUILayoutScrollView> list;

    void OnShowAfter() override {
        VtUIWindow::OnShowAfter();
        list->BeginLayoutScroll(eVtLayoutDir::Vertical, true);
        for (int i = 0; i < 100; ++i) list->AddItem<VtUILayoutDrawItem>(std::make_shared<Goods>(i));
        list->EndLayoutScroll();
        list->RefreshScrollView(true);
    }
    void OnHideAfter() override {
        VtUIWindow::OnHideAfter();
        list->ClearLayout();
    }
    // Asks whether to sell the middle one of the visible rows.
    void OnSell() {
        const std::vector<VtUILayoutDrawItem*> shown = list->FindDrawItems<VtUILayoutDrawItem>(true, false);
        // At least one row must be shown here. With 7 rows this takes the one at place 3, with 8
        // the one at place 4.
        const int wanted = shown[shown.size() / 2]->RealIndex();
        // The row is captured by value, so the answer concerns the row that was asked about,
        // whatever the list shows by then.
        VtString::MsgBox(Ref_MessageBox::Item_Sell_Ask, [wanted](VtUIMessageBox*, Result result) {
            if (result == Result::OkYes) sold.push_back(wanted);
        });
    }
};
// The layout text refers to `list` and `DemoShopWindow.OnSell` by name, so both must be registered
// here under these names.
DESCRIBE(DemoShopWindow, VtUIWindow, FIELD(list))
HANDLERS(DemoShopWindow, HANDLER(OnSell))

namespace {

constexpr const char* MenuLayout = R"(layer UI
Panel
VtUIWindow
object Shop
  FlatBoxCollider
  UIWidget
  VtUIButton
    onClick VtUIModeHandler.BeginMode
  VtUIModeHandler
    modeName Shop_NPC
)";
constexpr const char* ShopLayout = R"(layer UI
Panel
  Depth 50
DemoShopWindow
  list List/View
object List from Kit/List cell=Gallery/Line panel=50 size=600,712
object Sell
  position 0 -500 0
  FlatBoxCollider
  UIWidget
  VtUIButton
    onClick DemoShopWindow.OnSell
object Leave
  position 0 500 0
  FlatBoxCollider
  UIWidget
  VtUIButton
    onClick VtUIModeHandler.EndMode
  VtUIModeHandler
    modeName Shop_NPC
  VtUIBackButtonHandler
)";

struct DemoShopTest : CommonScreen {
    void SetUp() override {
        CommonScreen::SetUp();
        VtGameStatus::Set(eVtGameStatus::Playing);
        layouts["Windows/Room_Hud_Menu"] = Template::Read("Menu", MenuLayout);
        layouts["Windows/Shop_Npc"] = Template::Read("Shop", ShopLayout);
        // `real` takes the former loader before the hook is replaced. Paths other than the two
        // above go on to it.
        Hooks::loadFromBundle = [this, real = Hooks::loadFromBundle.Get()](const std::string& path,
                                                                           const std::string& bundle, bool useObjPath,
                                                                           bool cache, const Type& type) {
            const auto own = layouts.find(path);
            return own != layouts.end() ? Ref<Asset>(own->second) : real(path, bundle, useObjPath, cache, type);
        };
        // The hook must be in place by now, since the room mode opens the menu window from its
        // layout.
        VtUIMode::Init(eVtUIMode::Room);
        VtUIMode::Begin(eVtUIMode::Room);
        Run(30);
    }
    void TearDown() override {
        VtGameStatus::Set(eVtGameStatus::None);
        CommonScreen::TearDown();
    }
    // Returns void because ASSERT_TRUE needs that. A failed assertion leaves only this method, and
    // the test goes on after the call.
    void Walk() {
        VtUIGlobalWindowMgr& windows = *VtUIGlobalWindowMgr::Get();
        const std::vector<eVtWindowType> home = windows.GetShowWindowList();
        TouchPlayer finger;
        finger.Tap(*windows.GetWindow(eVtWindowType::Room_Hud_Menu)->GetNode().FindDeep("Shop"));
        Run(30);
        ASSERT_TRUE(windows.IsShowWindow(eVtWindowType::Shop_Npc));
        DemoShopWindow& shop = *windows.GetWindow<DemoShopWindow>(eVtWindowType::Shop_Npc);
        finger.Press(shop.list->GetNode()).MoveBy({0, 300}, 10).Wait(0.3f).Release();
        Run(30);
        finger.Tap(*shop.GetNode().FindDeep("Sell"));
        Run(10);
        finger.Tap(common->GetMsgBox(Ref_MessageBox::Item_Sell_Ask)->m_Type2_Button_Ok->GetNode());
        Run(10);
        // The first question has been answered, so the same one may open again. This time the back
        // key dismisses it and nothing is sold.
        finger.Tap(*shop.GetNode().FindDeep("Sell"));
        Run(10);
        PressBack();  // closes the question; the next press closes the shop
        Run(30);
        EXPECT_TRUE(windows.IsShowWindow(eVtWindowType::Shop_Npc));
        PressBack();
        Run(30);
        EXPECT_EQ(windows.GetShowWindowList(), home);
        EXPECT_EQ(VtUIMode::Current(), eVtUIMode::Room);
    }

    std::map<std::string, Ref<Template>> layouts;
};

}  // namespace

TEST_F(DemoShopTest, ComesBackWithNothingLeftOver) {
    DemoShopWindow::sold.clear();
    const auto countLeft = [&] {
        Walk();
        Asset::DestroyLeft();  // drawing a frame does this, but the test has no window
        return Object::CountAlive();
    };
    // The first visit may load things that stay loaded, so its count is the baseline. The second
    // visit must add nothing to it.
    const size_t alive = countLeft();
    EXPECT_EQ(countLeft(), alive);
    // Each visit confirms one question and dismisses one, which makes two sales. The lines below
    // index the vector, so a wrong size has to end the test.
    ASSERT_EQ(DemoShopWindow::sold.size(), 2u);
    EXPECT_GT(DemoShopWindow::sold[0], 4);  // a row from further down, since the drag has scrolled the list
    EXPECT_EQ(DemoShopWindow::sold[0], DemoShopWindow::sold[1]);
}
