// The tree of a list's items, and how they take their cells from a pool.
#include "core/Hooks.h"
#include "engine/ui/Label.h"
#include "ui/layout/ListScreen.h"
#include "ui/layout/VtUILayoutSlots.h"

DESCRIBE_EMPTY(RowSlot, VtUILayoutDrawItem)

namespace {

struct VtUILayoutTest : ListScreen {
    // Attaches an empty space of this size.
    std::shared_ptr<VtUILayoutSpace> Add(VtUILayoutRect& to, float width, float height,
                                         eVtLayoutAlign align = eVtLayoutAlign::Center, int position = -1) {
        const auto space = std::make_shared<VtUILayoutSpace>(view.Get(), width, height);
        space->mAlign = align;
        to.AttachChild(space, position);
        return space;
    }
};

}  // namespace

TEST_F(VtUILayoutTest, GroupsAreAsLargeAsTheirChildrenAndAlignThem) {
    struct Case {
        eVtLayoutAlign align;
        float x, y;  // expected positions: the x of `narrow` in `main`, and the y of `low` in `row`
    };
    for (const Case& c : {Case{eVtLayoutAlign::TopLeft, 0, 0},
                          {eVtLayoutAlign::Top, 20, 0},
                          {eVtLayoutAlign::Right, 40, 5},
                          {eVtLayoutAlign::Center, 20, 5},
                          {eVtLayoutAlign::BottomLeft, 0, 10},
                          {eVtLayoutAlign::BottomRight, 40, 10}}) {
        const VtUILayout::Group main = view->BeginLayout(eVtLayoutDir::Vertical);
        Add(*main, 100, 20);
        const auto narrow = Add(*main, 60, 30, c.align);
        const VtUILayout::Group row = view->BeginHorizontal("row", eVtLayoutAlign::TopLeft);
        Add(*row, 10, 30);
        const auto low = Add(*row, 10, 20, c.align);
        const auto off = Add(*row, 500, 500);
        off->SetActive(false);  // takes no room
        view->EndHorizontal();
        view->EndLayout();
        EXPECT_EQ(main->mViewRect, (Rect{0, 0, 100, 80}));
        EXPECT_EQ(narrow->mViewRect, (Rect{c.x, 20, 60, 30}));
        EXPECT_EQ(low->mViewRect, (Rect{10, 50 + c.y, 10, 20}));
        EXPECT_EQ(row->mViewRect, (Rect{0, 50, 20, 30}));
    }
}

TEST_F(VtUILayoutTest, TheOpenGroupTakesWhatIsAdded) {
    view->ClearLayout();
    EXPECT_FALSE(view->AddItem<RowSlot>(nullptr));
    EXPECT_FALSE(view->BeginVertical());
    view->BeginLayout(eVtLayoutDir::Vertical);
    EXPECT_FALSE(view->AddItem(VtUILayoutEmptySlot::type, nullptr));  // the list has no cells of this kind
    const VtUILayout::Group row = view->BeginHorizontal();
    view->EndVertical();  // ignored, since the open group is a row
    const VtUILayout::Item item = view->AddItem<RowSlot>(std::make_shared<RowData>(0, 7));
    EXPECT_EQ(item->mParent(), row.get());
    view->EndHorizontal();
    EXPECT_EQ(view->AddItem<RowSlot>(nullptr, 0)->mParent(), view->MainLayoutGroup().get());
    EXPECT_EQ(view->MainLayoutGroup()->mChildRect().back(), row);

    // Two items have the same key. After one of them is detached, the list still finds the other by this key.
    const VtUILayout::Item twin = view->AddItem<RowSlot>(std::make_shared<RowData>(1, 7));
    view->MainLayoutGroup()->AttachChild(item);
    EXPECT_EQ(std::count(view->GetLayoutItems().begin(), view->GetLayoutItems().end(), item), 1);
    twin->Detach();
    EXPECT_EQ(view->GetLayoutItem(7), item.get());
    EXPECT_EQ(view->GetLayoutItem(8), nullptr);
    row->AttachChild(view->MainLayoutGroup());  // ignored, because the main group already contains `row`
    EXPECT_EQ(view->MainLayoutGroup()->mParent(), nullptr);
    view->MainLayoutGroup()->DetachChildAll();
    EXPECT_TRUE(view->GetLayoutItems().empty());
}

TEST_F(VtUILayoutTest, CellsTellTheWindowAndAreUsedAgain) {
    std::string log;
    view->onLayoutEvent = [&](eVtLayoutEvent event, VtUILayoutItem* item, VtUILayoutDrawItem* cell) {
        log += "SDC"[int(event)] + std::to_string(item->GetDrawData<RowData>()->index) + (cell ? " " : "- ");
    };
    Fill(3);
    EXPECT_EQ(log, "S0 S1 S2 ");
    RowSlot* first = Row(0).GetDrawItem<RowSlot>();
    EXPECT_EQ(first->RealIndex(), 0);
    EXPECT_EQ(Row(0).GetDrawItem<VtUILayoutEmptySlot>(), nullptr);
    TouchPlayer().Tap(first->GetNode());
    const_cast<VtUILayoutItem&>(Row(0)).Detach();
    EXPECT_EQ(log, "S0 S1 S2 C0 D0- ");
    EXPECT_EQ(first->RealIndex(), -1);
    EXPECT_EQ(first->OwnerItem(), nullptr);
    EXPECT_FALSE(first->GetNode().IsActive());
    EXPECT_EQ(first->GetNode().GetPosition(), glm::vec3(-1000));
    const VtUILayoutDrawItem* left = Row(1).GetDrawItem();
    view->MainLayoutGroup()->DetachChild(const_cast<VtUILayoutItem&>(Row(1)));  // removes the item, not its cell
    EXPECT_TRUE(left->GetNode().IsActive());

    // When the list is filled again, the new items reuse the old items' cells.
    const VtUILayout::Item kept = view->GetLayoutItems().front();
    const int made = VtUILayoutDrawItem::Debug_Count;
    Fill(3);
    EXPECT_EQ(VtUILayoutDrawItem::Debug_Count, made);
    EXPECT_EQ(kept->GetDrawItem(), nullptr);
    view->ClearLayout();
    EXPECT_TRUE(Shown().empty());

    VtUILayout::IsDestroyAllDespawned = true;
    VtUILayout::DestroyAllDespawned(true);  // destroys no cells, because their list is active
    Step();
    EXPECT_EQ(VtUILayoutDrawItem::Debug_Count, made);
    VtUILayout::DestroyAllDespawned(false);
    Step();
    EXPECT_EQ(VtUILayoutDrawItem::Debug_Count, 0);
    VtUILayout::IsDestroyAllDespawned = false;
}

TEST_F(VtUILayoutTest, CellsMayChangeTheirSizeAsTheyAreFilled) {
    Fill(100, 50);
    EXPECT_EQ(Shown(), Range(0, 11));  // the cells are smaller now, so more of them fit
    EXPECT_EQ(Row(3).mViewRect, (Rect{0, 150, 400, 50}));
    // If a cell grows later, its item has to be marked as dirty.
    VtUILayoutItem& row = *view->GetLayoutItem(1);
    row.GetDrawItem<RowSlot>()->height = 450;
    row.IsDirtyViewRect = true;
    view->RefreshScrollView(true);
    EXPECT_EQ(Shown(), Range(0, 3));
    // A listener can also change a cell's height and mark its item as dirty.
    view->onLayoutEvent = [](eVtLayoutEvent event, VtUILayoutItem* item, VtUILayoutDrawItem* cell) {
        if (event != eVtLayoutEvent::SpawnDrawItem) return;
        static_cast<RowSlot*>(cell)->height = 300;
        item->IsDirtyViewRect = true;
    };
    Fill(10);
    EXPECT_EQ(Shown(), Range(0, 1));
}

TEST_F(VtUILayoutTest, ACellThatNeverRestsDoesNotHangTheGame) {
    int fills = 0;
    RowSlot::onSpawned = [&](RowSlot& slot) {
        slot.height = 100;
        view->IsRelativeDirty = true;
        VtUILayoutItem* row = slot.OwnerItem();
        view->onLayoutEvent = [&, row](eVtLayoutEvent, VtUILayoutItem*, VtUILayoutDrawItem*) {
            if (++fills > 10000) return;
            row->SetVisibleRecursively(false);  // the list reacts by showing the row again
        };
    };
    Fill(1);
    EXPECT_LT(fills, 1000);
    RowSlot::onSpawned = nullptr;
    view->onLayoutEvent = {};
    Fill(2);
    EXPECT_EQ(Shown(), Range(0, 1));
}

TEST_F(VtUILayoutTest, ListenersMayChangeTheListWhileItIsFilled) {
    // When the last row gets its cell, this listener replaces the row by three others.
    view->onLayoutEvent = [&](eVtLayoutEvent event, VtUILayoutItem* item, VtUILayoutDrawItem*) {
        if (event != eVtLayoutEvent::SpawnDrawItem || item->GetDrawData<RowData>()->index != 1) return;
        item->Detach();
        for (int i = 2; i < 5; ++i) view->AddItem<RowSlot>(std::make_shared<RowData>(i));
        view->RefreshScrollView(true);
    };
    Fill(2);
    EXPECT_EQ(Shown(), (std::vector{0, 2, 3, 4}));

    // This listener fills the whole list again.
    bool again = true;
    view->onLayoutEvent = [&](eVtLayoutEvent, VtUILayoutItem* item, VtUILayoutDrawItem*) {
        if (item->GetDrawData<RowData>()->index == 1 && std::exchange(again, false)) Fill(3);
    };
    Fill(6);
    EXPECT_EQ(Shown(), Range(0, 2));
    view->onLayoutEvent = {};

    // If one cell throws an exception, the list still shows the other cells.
    RowSlot::onSpawned = [](RowSlot& slot) {
        if (slot.RealIndex() == 1) throw std::runtime_error("no such friend");
    };
    Fill(3);
    RowSlot::onSpawned = nullptr;
    EXPECT_EQ(Row(2).GetDrawItem<RowSlot>()->RealIndex(), 2);
}

TEST_F(VtUILayoutTest, BirthdaysAreShownAsTheProfileSays) {
    static bool shows;
    shows = false;
    const Ref<Template> source = Template::Read("Text",
                                                "VtUILayoutTextSlot\n  m_TextLabel On\n  m_TextLabel_Disable "
                                                "Off\nUIWidget\nobject On\n  Label\nobject Off\n  Label\n");
    view = AddList(source);
    view->BeginLayout(eVtLayoutDir::Vertical);
    const VtUILayout::Item item =
        view->AddItem<VtUILayoutTextSlot>(std::make_shared<VtUILayoutTextSlot::TextData>("31"));
    view->EndLayout();
    view->RefreshScrollView(true);
    const VtUILayoutTextSlot& slot = *item->GetDrawItem<VtUILayoutTextSlot>();
    EXPECT_EQ(slot.m_TextLabel_Disable->GetText(), "31");
    EXPECT_TRUE(slot.m_TextLabel_Disable->GetNode().IsActive());  // without the hook, birthdays are hidden
    Hooks::showsBirthday = [] { return shows; };
    shows = true;
    Step();
    EXPECT_TRUE(slot.m_TextLabel->GetNode().IsActive());
    EXPECT_FALSE(slot.m_TextLabel_Disable->GetNode().IsActive());
    Hooks::showsBirthday = nullptr;
}
