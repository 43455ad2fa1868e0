// Tests VtUIListView, a list with a fixed number of slots.
#include <gmock/gmock.h>

#include "engine/ui/Arrange.h"
#include "engine/ui/UiScreen.h"
#include "ui/layout/VtUIListView.h"

namespace {

struct Buff : Context {
    CLASS_TYPE(Buff)
public:
    Observable<int32_t> Power;
};
struct Buffs : Context {
    CLASS_TYPE(Buffs)
public:
    Collection<Buff> Items;
    // Each buff is a new object, so the tests can tell entries apart by pointer and need not
    // compare their power.
    void Add(int power) {
        const auto buff = std::make_shared<Buff>();
        buff->Power = power;
        Items.Add(buff);
    }
};

}  // namespace

DESCRIBE(Buff, Context, FIELD(Power))
DESCRIBE(Buffs, Context, FIELD(Items))

namespace {

// Slots in rows of three. The region shows two rows.
struct VtUIListViewTest : UiScreen {
    // The node stays inactive until the grid, the path and the slots are in place, so the list
    // starts with its full setup. `items` keeps the slots in the order the list gives them.
    void Make(int slots, const std::string& path = {}) {
        panel->SetClipping(PanelClipping::Soft);
        panel->SetBaseClipRegion({0, 0, 300, 200});
        Node& node = Node::CreateInactive("List", &panel->GetNode());
        WidgetGrid& grid = node.Add<WidgetGrid>();
        grid.cellWidth = grid.cellHeight = 100;
        grid.maxPerLine = 3;
        view = node.Add<VtUIListView>();
        view->movement = VtUIScroller::Movement::Vertical;
        view->Path = path;
        for (int i = 0; i < slots; ++i) {
            Node& slot = Node::Create("Slot", &node);
            slot.Add<UIWidget>().SetSize({100, 100});
            slot.Add<FlatBoxCollider>();
            slot.Add<VtUIListViewItem>();
        }
        node.SetActive(true);
        items = view->GetListItems<VtUIListViewItem>();
    }
    // Where an entry's slot is now.
    glm::vec2 PlaceOf(int entry) const {
        // Slots change their entry as the list scrolls, so this searches by the current index. The
        // result is (-1, -1) if no slot has the entry. The fixed shift by 100 cancels out wherever
        // two places are compared.
        for (const VtUIListViewItem* item : items)
            if (item->realIndex() == entry)
                return glm::vec2(panel->GetNode().ToLocal(item->GetNode().GetPosition())) - glm::vec2(0, 100);
        return glm::vec2(-1);
    }

    Ref<VtUIListView> view;
    std::vector<VtUIListViewItem*> items;
};

}  // namespace

TEST_F(VtUIListViewTest, SlotsTakeOverTheEntriesThatComeIntoView) {
    Make(9);
    view->SetRealItemCount(20);
    EXPECT_THAT(view->GetVisibleRealIndexList(), testing::ElementsAre(0, 1, 2, 3, 4, 5, 6, 7, 8));
    const glm::vec2 first = PlaceOf(4);
    // Only the second move counts: the list ends at 250, not at 270, and is still there 60 steps
    // after the release.
    TouchPlayer().Press(items[4]->GetNode()).MoveBy({0, 20}).MoveBy({0, 250}, 5).Wait(1).Release();
    Step(60);
    EXPECT_NEAR(view->GetShowPosition().y, 250, 0.1f);
    // At 250 the region covers 250 to 450, which touches rows 2, 3 and 4. These are the entries 2
    // * 3 = 6 to 4 * 3 + 2 = 14, just enough for nine slots.
    EXPECT_EQ(view->GetVisibleRealIndexMin(), 6);
    EXPECT_EQ(view->GetVisibleRealIndexMax(), 14);
    EXPECT_EQ(view->GetVisibleRealIndexCenter(), 10);
    // The slots are reused, but each entry still lies at its own place in the grid.
    for (int entry : {6, 10, 14}) {
        const glm::vec2 moved = PlaceOf(entry) - first;
        // Entry 4 was in row 1 and column 1, so places are counted from there. Entry 14 is in row
        // 4 and column 2: y is 250 - 300 = -50 and x is 100.
        EXPECT_NEAR(moved.y, 250 - 100 * (entry / 3 - 1), 0.2f) << entry;
        EXPECT_NEAR(moved.x, 100 * (entry % 3 - 1), 0.1f);
    }
    // Twenty entries make seven rows, 700 high, so the end is at 500 and row 5 comes first. Slot 0
    // then has entry 15, and slot 5 would have entry 20, which does not exist.
    view->SetDragAmount(0, 1);
    Step();
    EXPECT_EQ(view->GetVisibleRealIndexMax(), 19);
    EXPECT_EQ(items[5]->CurrentState(), VtUIListViewItem::eState::OutRealIndex);  // the last row has only two entries
    EXPECT_EQ(items[6]->CurrentState(), VtUIListViewItem::eState::OutListArea);
    EXPECT_FALSE(items[6]->GetNode().IsActive());

    panel->SetBaseClipRegion({0, 0, 300, 300});
    Step();
    EXPECT_EQ(view->ShowCountY(), 3);
    EXPECT_EQ(view->shouldMoveVertically(), true);
}

TEST_F(VtUIListViewTest, ACollectionIsFollowedWithItsContexts) {
    const auto buffs = std::make_shared<Buffs>();
    for (int i = 0; i < 3; ++i) buffs->Add(i * 10);
    // Three entries fill slots 0 to 2. Slots 3 and 4 are shown without a context to make up the
    // five, and slot 5 stays hidden.
    buffs->Items.minimumShown = 5;
    // The list's node is a child of this one, and the context is set before the list becomes
    // active, so "Items" can be found at once.
    panel->GetNode().Add<ContextHolder>().SetContext(buffs);
    Make(6, "Items");
    EXPECT_EQ(items[2]->GetContext(), buffs->Items.Get(2));
    EXPECT_EQ(items[4]->CurrentState(), VtUIListViewItem::eState::Normal);  // a place without an entry
    EXPECT_EQ(items[4]->GetContext(), nullptr);
    EXPECT_FALSE(items[5]->GetNode().IsActive());
    int changes = 0;
    view->onListViewItemChanged.Add([&](VtUIListViewItem* item) { changes += item == items[0]; });
    for (int i = 3; i < 12; ++i) buffs->Add(i * 10);
    EXPECT_EQ(changes, 0);
    Step();
    EXPECT_EQ(changes, 1);  // one change for all new entries
    // Twelve entries are 400 high and the region is 200, so half of the way is 100. Row 0 is out
    // of view, and slot 0 has entry 3.
    view->SetDragAmount(0, 0.5f);
    Step();
    EXPECT_EQ(items[0]->GetContext(), buffs->Items.Get(3));
    // Eleven entries still need four rows, so the position stays. Every later entry moves up by
    // one, and slot 0 gets the buff that was at index 4 before.
    buffs->Items.RemoveAt(0);
    Step();
    EXPECT_EQ(view->GetShowPosition().y, 100);
    EXPECT_EQ(items[0]->GetContext(), buffs->Items.Get(3));
}

TEST_F(VtUIListViewTest, FocusMovesOnlyToWhatIsNotSeen) {
    Make(9);
    view->SetRealItemCount(30);
    // Entry 4 is in row 1, which is in view at position 0, so nothing moves.
    EXPECT_FALSE(view->FocusItemByRealIndex(4, 0.5f, 0.5f, TweenMethod::Linear));
    EXPECT_TRUE(view->FocusItemByRealIndex(20, 0.5f, 0.5f, TweenMethod::Linear));
    // Entry 20 is in row 6, from 600 to 700, and position 500 puts that row in the lower half of
    // the region. The linear move is halfway there after 15 steps.
    Step(15);
    EXPECT_NEAR(view->GetShowPosition().y, 250, 1);
    Step(20);
    EXPECT_FLOAT_EQ(view->GetShowPosition().y, 500);
    // With a duration of 0 the list jumps without a step. The result is false although the
    // position changes, so true stands for a move that takes time.
    EXPECT_FALSE(view->FocusItemByRealIndex(0, 0, 0, TweenMethod::Linear));
    EXPECT_EQ(view->GetShowPosition().y, 0);

    // Even in a list that scrolls sideways, the entries fill one row after the other.
    view->movement = VtUIScroller::Movement::Horizontal;
    view->dragdirection = {1, 1, 0};
    view->GetNode().Get<WidgetGrid>()->maxPerLine = 10;
    view->Reposition();
    view->SetRealItemCount(20);
    // With ten entries in a row, entry 14 is in row 1 and column 4, hence 4 * 100 = 400.
    view->FocusItemByRealIndex(14, 0, 1, TweenMethod::Linear);
    EXPECT_FLOAT_EQ(view->GetShowPosition().x, 400);
}

TEST_F(VtUIListViewTest, TheDrawOffsetMovesTheContent) {
    Make(9);
    view->SetRealItemCount(20);
    const glm::vec2 before = PlaceOf(4);
    view->m_drawOffset = {7, -12};
    // The count is the same as before. Setting it again places the slots with the new offset,
    // without a step.
    view->SetRealItemCount(20);
    EXPECT_NEAR(PlaceOf(4).y, before.y - 12, 0.01f);
    EXPECT_NEAR(PlaceOf(4).x, before.x, 0.01f);  // a list that scrolls up and down ignores the offset's x
}
