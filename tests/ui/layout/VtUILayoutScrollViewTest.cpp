// Long lists that are scrolled, dragged and tapped.
#include "core/settings/Constants.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "ui/layout/Allocations.h"
#include "ui/layout/ListScreen.h"
#include "ui/layout/VtUILayoutSlots.h"
#include "ui/widgets/VtUISubState.h"

namespace {

// Place is how far the view's upper edge is below the top of the list, in the same units as the
// row height. Overshoot is how far the list is pulled past an end: negative above the top,
// positive below the bottom.
struct VtUILayoutScrollViewTest : ListScreen {
    void Show(float y) { view->SetShowPosition({0, y}, glm::vec2(0), true, false); }
    float Place() const { return view->GetShowPosition().y; }
    float Overshoot() const { return view->GetOvershoot().y; }
};

// Rows that can be dragged sideways out of the list.
struct DraggedRowTest : VtUILayoutScrollViewTest {
    // The drag component goes in front of the row's own text, so both end up on the same object. A
    // sideways drag takes the row out, while an upward or downward one still moves the list.
    std::string RowText() const override {
        return "VtUIDragDropItem\n  startsBy Sideways\n  LayoutDrawItem .\n" + VtUILayoutScrollViewTest::RowText();
    }
    void SetUp() override {
        VtUILayoutScrollViewTest::SetUp();
        view->onLayoutEvent = [this](eVtLayoutEvent event, VtUILayoutItem*, VtUILayoutDrawItem*) {
            // Relies on the order of the enum: events before DraggingStart are left out.
            if (event >= eVtLayoutEvent::DraggingStart) events.push_back(event);
        };
        Fill(20);
    }
    // These settings belong to the cell that shows the row now, not to the row itself. Call this
    // after Fill, with the row in view.
    void Prepare(int row, bool clone, VtUILayoutDrawItem::eOption options) {
        Cell(row).Get<VtUIDragDropItem>()->cloneOnDrag = clone;
        Cell(row).Get<RowSlot>()->DrawItemOption = options;
    }
    std::vector<eVtLayoutEvent> events;
};

}  // namespace

TEST_F(VtUILayoutScrollViewTest, ALongListHasOnlyTheCellsThatAreSeen) {
    constexpr int Count = 10000;
    Fill(Count);
    // The view ends at 600, exactly where row 6 begins, and a row that just touches the edge gets
    // no cell. At 250 the view reaches from 250 to 850, which cuts rows 2 and 8, so seven rows are
    // seen.
    EXPECT_EQ(Shown(), Range(0, 5));
    EXPECT_EQ(view->mMaxPosition(), glm::vec2(0, Count * 100 - 600));
    Show(250);
    EXPECT_EQ(Shown(), Range(2, 8));
    EXPECT_EQ(Cell(2).GetLocalPosition(), (glm::vec3{0, 300, 0}));  // half above the upper edge

    // After some scrolling, the list has enough cells, and reuses them without new allocations.
    const auto travel = [&](float from) {
        // 37 and 100 have no common divisor, so the 300 steps meet the edges of the rows at all
        // whole offsets from 0 to 99. The way back tests the reuse of cells in the other
        // direction.
        for (int i = 0; i < 300; ++i) Show(from + float(i) * 37);
        for (int i = 300; i > 0; --i) Show(from + float(i) * 37);
    };
    // These two journeys let the list make its cells and grow its buffers. The counters are read
    // after them, so the third journey must manage with what is there.
    travel(0);
    travel(200000);
    const int made = VtUILayoutDrawItem::Debug_Count;
    const size_t before = CountAllocations();
    travel(400000);
    EXPECT_EQ(CountAllocations(), before);
    EXPECT_EQ(VtUILayoutDrawItem::Debug_Count, made);
    // At most seven rows of 100 can be seen in 600, so this allows two spare cells.
    EXPECT_LE(made, 9);
    Show(Count * 100 - 600);
    EXPECT_EQ(Shown(), Range(Count - 6, Count - 1));
}

// When a list moves, it updates only the rows near the view. It must look the same as after an update of all rows.
TEST_F(VtUILayoutScrollViewTest, AMovedListShowsTheSameAsARefreshedOne) {
    uint32_t seed = 7;
    // A fixed seed gives the same layouts and positions in each run, and unsigned overflow just
    // wraps around. The division keeps the upper 16 bits, so results stay below 65536. `below`
    // must not be 0.
    const auto random = [&](uint32_t below) { return (seed = seed * 1664525 + 1013904223) / 65536 % below; };
    for (bool inOrder : {true, false}) {
        view->BeginLayoutScroll(eVtLayoutDir::Vertical, true);
        int count = 0;
        for (int group = 0; group < 40; ++group) {
            random(2) ? view->BeginHorizontal() : view->BeginVertical();
            // random(4) gives 0 to 3, so a group has between one and four rows. Lines side by side
            // and rows below each other give the groups different heights.
            for (uint32_t i = random(4); i < 4; ++i) {
                const VtUILayout::Item item = view->AddItem<RowSlot>(std::make_shared<RowData>(count++));
                // In the second round, about one row in five is inactive, which leaves gaps in the
                // sequence of shown rows.
                if (!inOrder && random(5) == 0) item->SetActive(false);
            }
            // Back to the main group, or the next group would be added inside this one.
            view->SetCurrentGroup(view->MainLayoutGroup());
        }
        view->EndLayoutScroll();
        view->RefreshScrollView(true);
        for (int i = 0; i < 200; ++i) {
            Show(float(random(uint32_t(view->mMaxPosition().y))));
            // Must be read before the full refresh, which would correct the very difference this
            // test looks for.
            const std::vector<int> moved = Shown();
            view->RefreshScrollView(true);
            ASSERT_EQ(moved, Shown()) << i;
        }
    }
}

TEST_F(VtUILayoutScrollViewTest, TheListFollowsTheFingerAndComesToRest) {
    int started = 0, finished = 0;
    view->onDragStarted.Add([&] { ++started; });
    view->onDragFinished.Add([&] { ++finished; });
    Fill(50);
    TouchPlayer player;
    player.Press(Cell(3)).MoveBy({0, 30});
    EXPECT_EQ(Place(), 0);  // the first step only begins the drag
    player.MoveBy({0, 100}, 5);
    // 100 and not 130: the 30 of the first step isn't made up for later.
    EXPECT_NEAR(Place(), 100, 0.01f);
    EXPECT_EQ(started, 1);
    player.Release();
    // The event comes twice for one swipe: when the finger is lifted, and again when the glide has
    // come to rest.
    EXPECT_EQ(finished, 1);
    Step(120);
    EXPECT_EQ(finished, 2);
    EXPECT_GT(Place(), 130);  // the list glided on
    const float rest = Place();
    Step(30);
    EXPECT_EQ(Place(), rest);

    // If the finger rests before it lets go, the list doesn't glide.
    player.Press(Cell(5)).MoveBy({0, 130}, 5).Wait(0.5f);
    const float held = Place();
    player.Release();
    Step(60);
    EXPECT_NEAR(Place(), held, 5);

    player.Scroll(Cell(6), -1);
    Step(60);
    EXPECT_GT(Place(), held + 50);
    // This flag is global, so it is set back right after the swipe, before anything else can see
    // it.
    Constants::IsStartTutorial = true;
    player.Press(Cell(7)).MoveBy({0, 200}, 5).Release();
    Constants::IsStartTutorial = false;
    EXPECT_LT(Place(), held + 500);

    // If a gliding list is filled again, it stops and shows its top.
    player.Press(Cell(7)).MoveBy({0, 200}, 3).Release();
    Fill(50);
    Step(30);
    EXPECT_EQ(Place(), 0);
    // Row 30 begins at 30 * 100 = 3000. The earlier glide must not disturb this movement or
    // continue after it.
    view->FocusLayoutRect(&Row(30), eVtLayoutAlign::Top, 0.2f);
    Step(45);
    EXPECT_EQ(Place(), 3000);
}

TEST_F(VtUILayoutScrollViewTest, WhatIsPulledTooFarSpringsBack) {
    Fill(50);
    TouchPlayer player;
    // The first 30 only begin the drag, and the next 60 pull the list down past its top. Place
    // stays 0, and the first cell moves from 250 to 190.
    player.Press(Cell(0)).MoveBy({0, -30}).MoveBy({0, -60}, 3);
    EXPECT_NEAR(Overshoot(), -60, 0.01f);
    EXPECT_NEAR(Cell(0).GetLocalPosition().y, 250 - 60, 0.01f);
    player.MoveBy({0, 40});  // only the first step of a drag is ignored
    EXPECT_NEAR(Overshoot(), -20, 0.01f);
    // 20 of these 40 use up the rest of the overshoot, and the other 20 scroll the list.
    player.MoveBy({0, 40});
    EXPECT_NEAR(Place(), 20, 0.01f);
    EXPECT_EQ(Overshoot(), 0);
    // The first 20 bring the list back to its top. Of the remaining 480, the overshoot takes no
    // more than 100.
    player.MoveBy({0, -500}, 5);
    EXPECT_EQ(Overshoot(), -100);
    // The list is disabled while the finger drags it, and enabled again after the finger is lifted.
    view->SetEnabled(false);
    player.Release();
    view->SetEnabled(true);
    Step(90);
    EXPECT_EQ(Overshoot(), 0);

    // 50 rows can scroll by 5000 - 600 = 4400. An amount of 1.2 means 5280, which is 880 too far,
    // and the overshoot is again limited to 100. With Momentum, the list stops at the end without
    // any overshoot.
    view->SetDragAmount(0, 1.2f);
    EXPECT_EQ(Place(), 4400);
    EXPECT_EQ(Overshoot(), 100);
    view->dragEffect = VtUIScroller::DragEffect::Momentum;
    view->SetDragAmount(0, 1.2f);
    EXPECT_EQ(Overshoot(), 0);
}

// While a finger presses a row, news from the server can replace the rows. The tap then counts only if the row still
// shows the same text.
TEST_F(VtUILayoutScrollViewTest, ATapIsForWhatTheRowShowedWhenItBegan) {
    const auto fill = [&](const std::string& word) {
        // The word is captured by value, because the hook is called again after this lambda has
        // returned, whenever a row is filled.
        RowSlot::onSpawned = [=](RowSlot& slot) {
            slot.GetBelow<Label>()->SetText(word + std::to_string(slot.RealIndex()));
        };
        Fill(20);
    };
    int clicks = 0;
    Touch::OnAnyClick().Add([&](Node&) { ++clicks; });
    // The rows show "Friend" at each press. The first and third rounds fill in the same text again
    // and count, while "Villager" makes the second tap void, which gives two clicks.
    for (const char* word : {"Friend", "Villager", "Friend"}) {
        fill("Friend");
        Step();
        TouchPlayer finger;
        finger.Press(Cell(2));
        fill(word);
        Step();
        finger.Release().Wait(1);
    }
    EXPECT_EQ(clicks, 2);
}

TEST_F(VtUILayoutScrollViewTest, ATouchThatStopsAGlidingListIsNoTapOnARow) {
    Fill(50);
    int taps = 0;
    view->onLayoutEvent = [&](eVtLayoutEvent event, VtUILayoutItem*, VtUILayoutDrawItem*) {
        taps += event == eVtLayoutEvent::ClickDrawItem;
    };
    TouchPlayer player;
    player.Press(Cell(4)).MoveBy({0, 200}, 5).Release();
    Step(3);
    const float before = Place();
    Step(1);
    ASSERT_GT(Place(), before + 1) << "it glides";
    // This touch ends the glide and is used up by that, so the row gets no click. The same touch
    // on the resting list, further down, is a normal tap.
    player.Press(Cell(5)).Release();
    EXPECT_EQ(taps, 0);
    const float stopped = Place();
    Step(10);
    EXPECT_EQ(Place(), stopped);
    player.Press(Cell(5)).Release();
    EXPECT_EQ(taps, 1);

    // While a list springs back from its end, a tap on a row still works.
    view->SetDragAmount(0, 1);
    player.Press(Cell(47)).MoveBy({0, 200}, 5).Release();
    Step(3);
    player.Press(Cell(47)).Release();
    EXPECT_EQ(taps, 2);
}

TEST_F(VtUILayoutScrollViewTest, OfTwoFingersTheFirstMovesTheList) {
    Fill(50);
    Show(1000);
    TouchPlayer first(0), second(1);
    first.Press(Cell(14)).MoveBy({0, 30});
    // The second finger moves 60 in all, without effect. The first finger's 30 only begin its
    // drag, so the list moves by its later 20, from 1000 to 1020.
    second.Press(Cell(11)).MoveBy({0, 30}).MoveBy({0, 30});
    first.MoveBy({0, 20});
    EXPECT_NEAR(Place(), 1020, 0.01f);
    // The pause before the release prevents a glide, which would blur the measurement of the
    // second finger.
    first.Wait(1).Release();
    const float left = Place();
    // When the second finger takes over, its drag begins anew: the 10 are ignored as a first step,
    // and the 20 move the list.
    second.MoveBy({0, 10}).MoveBy({0, 20});
    EXPECT_NEAR(Place(), left + 20, 0.01f);
}

TEST_F(VtUILayoutScrollViewTest, TheFingerKeepsTheListWhenItsRowIsGone) {
    Fill(50);
    Show(1000);
    TouchPlayer player;
    // Row 15 begins at 1500. At 900 the view ends at 1500, so the row has just left it and its
    // cell can be reused, but the drag has to go on.
    player.Press(Cell(15)).MoveBy({0, -30}).MoveBy({0, -100});  // the held row is now below the view
    EXPECT_NEAR(Place(), 900, 0.01f);
    player.MoveBy({0, -50}).MoveBy({0, -50});
    EXPECT_NEAR(Place(), 800, 0.01f);
    // 800 of these bring the list to its top, and the remaining 200 are cut to an overshoot of
    // 100.
    player.MoveBy({0, -1000}, 5);
    EXPECT_EQ(Overshoot(), -100);
    player.Release();
    Step(90);
    EXPECT_EQ(Overshoot(), 0);

    // The row is removed while the finger rests on it.
    player.Press(Cell(0));
    view->ClearLayout();
    player.Release();
    Fill(50);
    // A list that still counted as held would stay pulled too far, so springing back shows that
    // the lost touch has ended.
    view->SetDragAmount(0, 1.2f);
    Step(90);
    EXPECT_EQ(Overshoot(), 0);
}

TEST_F(VtUILayoutScrollViewTest, ARefreshWaitsUntilTheListIsSeenAndRunsOnce) {
    int refreshed = 0;
    view->onRefreshFinished.Add([&] { ++refreshed; });
    view->GetNode().SetActive(false);
    // Filling and moving an inactive list leads to no refresh yet. Both are caught up with in one
    // refresh when it is active again, and the position 300 is kept, so rows 3 to 8 are seen.
    Fill(50);
    Show(300);
    EXPECT_EQ(refreshed, 0);
    view->GetNode().SetActive(true);
    Step();
    EXPECT_EQ(refreshed, 1);
    EXPECT_EQ(Shown(), Range(3, 8));
    Step(3);
    EXPECT_EQ(refreshed, 1);

    // While a list glides, it refreshes once per frame.
    TouchPlayer().Press(Cell(5)).MoveBy({0, 150}, 5).Release();
    refreshed = 0;
    Step();
    EXPECT_EQ(refreshed, 1);
    Show(4400);
    Fill(8);  // the list is shorter now
    // Eight rows are 800 high and allow a position of at most 800 - 600 = 200, so 4400 is cut to
    // that.
    view->SetShowPosition({0, 4400}, {0, 0}, true, false);
    view->RefreshScrollView(true);
    EXPECT_EQ(Place(), 200);
}

// A list can be refreshed while it is empty. When it is filled again, it must return to its old position.
TEST_F(VtUILayoutScrollViewTest, AClearedListFindsItsPlaceAgain) {
    view->AutoSettingLayout(false, 50);
    Show(3000);
    view->ClearLayout();
    view->RefreshScrollView(true);
    // `true` keeps the position. While the list was empty there was nowhere to scroll to, so the
    // 3000 has to survive that refresh.
    view->AutoSettingLayout(true, 50);
    EXPECT_EQ(Place(), 3000);
}

TEST_F(VtUILayoutScrollViewTest, BarsAndListMoveEachOther) {
    UIWidget& back = Add<UIWidget>("Bar", {300, 0}, {10, 600});
    UIWidget& thumb = Add<UIWidget>("Thumb", {0, 0}, {10, 600}, &back.GetNode());
    thumb.SetAnchorTo(back.GetNode());
    ScrollBar& bar = back.GetNode().Add<ScrollBar>();
    bar.background = back, bar.foreground = thumb, bar.direction = BarDirection::TopToBottom;
    // The bar is set in `prepare`, before the list becomes active, so a new list is made for it.
    view =
        AddList(view->m_LayoutBasePrefab[0].Prefab, [&](VtUILayoutScrollView& list) { list.verticalScrollBar = bar; });
    Fill(12);
    // 12 rows are 1200 high, of which the view shows 600, so the thumb takes half the bar. The
    // list can scroll by 600, so position 300 is the value 0.5, and setting the value to 1 moves
    // the list to 600.
    EXPECT_FLOAT_EQ(bar.GetBarSize(), 0.5f);
    EXPECT_EQ(bar.GetValue(), 0);
    Show(300);
    EXPECT_FLOAT_EQ(bar.GetValue(), 0.5f);
    bar.SetValue(1);
    EXPECT_EQ(Place(), 600);
    // The thumb keeps its share of the bar: half of 400 is 200. Two rows later fit into the view
    // completely, which makes the share 1.
    back.SetHeight(400);  // happens when the screen's size changes
    Step();
    EXPECT_EQ(thumb.GetHeight(), 200);
    Fill(2);
    EXPECT_EQ(bar.GetBarSize(), 1);
}

TEST_F(VtUILayoutScrollViewTest, FocusBringsARowToAPlaceInTheView) {
    struct Case {
        int row;
        eVtLayoutAlign align;
        float place;
    };
    Fill(50);
    // Row 20 begins at 2000. For Bottom its lower edge meets the view's: 2100 - 600 = 1500. For
    // Center the middles meet: 2050 - 300 = 1750. Row 0 at the bottom would need -500 and row 49
    // at the top 4900, so both stop at the ends, 0 and 4400.
    for (const Case& c : {Case{20, eVtLayoutAlign::Top, 2000},
                          {20, eVtLayoutAlign::Bottom, 1500},
                          {20, eVtLayoutAlign::Center, 1750},
                          {0, eVtLayoutAlign::Bottom, 0},
                          {49, eVtLayoutAlign::Top, 4400}}) {
        view->FocusLayoutRect(&Row(c.row), c.align, 0);
        EXPECT_NEAR(Place(), c.place, 0.01f) << c.row << " " << int(c.align);
    }
    view->FocusLayoutRect(&Row(0), eVtLayoutAlign::Top, 0.5f);
    // 15 steps are a quarter of a second, half of the given time, and the list is then halfway
    // between 4400 and 0.
    Step(15);
    EXPECT_NEAR(Place(), 2200, 1);
    Step(20);
    EXPECT_EQ(Place(), 0);
    // This item was never added to the layout, so focusing on it must leave the position as it is.
    const VtUILayoutSpace stranger(view.Get(), 1, 1);
    view->FocusLayoutRect(&stranger, eVtLayoutAlign::Top, 0);
    EXPECT_EQ(Place(), 0);

    view->UseCenterChild = true;
    // The drag ends at 130, and the pause prevents a glide. The middle of the view is then at 430,
    // closest to the middle of row 4 at 450, so the list settles at 450 - 300 = 150.
    TouchPlayer().Press(Cell(3)).MoveBy({0, 30}).MoveBy({0, 130}, 5).Wait(0.5f).Release();
    Step(60);
    EXPECT_NEAR(Place(), 150, 0.01f);
}

// Rows count as 100 high until they are filled and turn out to be 170. Each row filled above the
// target pushes it down by 70, so a position computed once from the first layout would miss it.
// The lower edge of the row must still meet the lower edge of the view, at 600.
TEST_F(VtUILayoutScrollViewTest, FocusFindsARowAmongThoseThatGrowAsTheyAreFilled) {
    for (const int row : {49, 30}) {
        Fill(50, 170);
        view->FocusLayoutRect(&Row(row), eVtLayoutAlign::Bottom, 0);
        EXPECT_NEAR(Row(row).mViewRect.y + 170 - Place(), 600, 0.01f) << row;
        EXPECT_EQ(Shown().back(), row);
    }
}

TEST_F(VtUILayoutScrollViewTest, TheHeaderGoesWhileThePlayerReadsOn) {
    struct Case {
        bool match;
        std::vector<float> places;
        const char* state;
    };
    // With a threshold of 20, a move of 30 down hides the header and a move of 30 up shows it
    // again. Four moves of 10 don't add up, so no state is set. With OverlayShowPosMatch, going
    // back to 70 isn't enough: the header returns at the top.
    for (const Case& c : {Case{false, {30}, "LayoutOverlay_Hide"},
                          {false, {10, 20, 30, 40}, ""},
                          {false, {100, 70}, "LayoutOverlay_Show"},
                          {true, {100, 70}, "LayoutOverlay_Hide"},
                          {true, {100, 0}, "LayoutOverlay_Show"}}) {
        VtUISubState& header = Node::Create("Header", root.Get()).Add<VtUISubState>();
        header.StateList = {VtUISubStateData("LayoutOverlay_Show"), VtUISubStateData("LayoutOverlay_Hide")};
        view = AddList(view->m_LayoutBasePrefab[0].Prefab, [&](VtUILayoutScrollView& list) {
            list.OverlaySubState = header;
            list.OverlayApplyThreshold = 20;
            list.OverlayShowPosMatch = c.match;
        });
        EXPECT_TRUE(header.IgnoreWindowShowHideAction);
        Fill(50);
        for (float place : c.places) Show(place);
        EXPECT_EQ(header.LastSubStateName(), c.state) << c.match << " " << c.places.size();
    }
}

TEST_F(DraggedRowTest, TheListStandsStillAndGetsAnEventForEachBorder) {
    using enum eVtLayoutEvent;
    using eOption = VtUILayoutDrawItem::eOption;
    for (bool clone : {true, false}) {
        events.clear();
        // Both options are needed, since each border reports its events only if its own option is
        // set.
        Prepare(2, clone, eOption::Dragging_EventClipRect | eOption::Dragging_EventOriginalRect);
        TouchPlayer player;
        player.Press(Cell(2)).MoveBy({20, 0});
        EXPECT_FALSE(view->IsEnabled());
        // Counted from the press, the finger goes 90 down, more than half a row, and leaves the
        // row's own place. Then it is 270 to the side, more than half the view's width, and leaves
        // the view. The way back enters both again, the view first.
        player.MoveBy({0, -80}).MoveBy({0, -10}).MoveBy({250, 0}, 2).MoveBy({-250, 90}, 2);
        EXPECT_EQ(Place(), 0);
        player.Release();
        EXPECT_TRUE(view->IsEnabled());
        EXPECT_THAT(events, testing::ElementsAre(DraggingStart, DraggingOriginalRectOut, DraggingClipRectOut,
                                                 DraggingClipRectIn, DraggingOriginalRectIn, DraggingEnd))
            << clone;
        // The same row dragged upwards is no row drag, so the list has to follow the finger again.
        // Fill then puts it back at its top for the next round.
        player.Press(Cell(2)).MoveBy({0, 130}, 5);  // moves the list again
        EXPECT_GT(Place(), 50);
        player.Release();
        Step(60);
        Fill(20);
    }
}

TEST_F(DraggedRowTest, AListWhoseDraggedCellGoesIsNotDead) {
    Prepare(1, false, VtUILayoutDrawItem::eOption::None);
    TouchPlayer player;
    player.Press(Cell(1)).MoveBy({40, 0});
    EXPECT_FALSE(view->IsEnabled());
    // Without a clone, the cell itself is being dragged, so the rebuilt list has to get it back.
    // The finger is still down when the list becomes active again, and the list must be enabled
    // even so.
    Fill(5);  // rebuilds the list during the drag
    view->GetNode().SetActive(false);
    Step();
    view->GetNode().SetActive(true);
    EXPECT_TRUE(view->IsEnabled());
    player.Release();
    EXPECT_EQ(Shown(), Range(0, 4));
    // The cell is again among the list's cells in use, not left where the drag had put it.
    EXPECT_EQ(Cell(1).GetParent()->name, "UseNode");
    EXPECT_EQ(events.back(), eVtLayoutEvent::DraggingEnd);
}

TEST_F(DraggedRowTest, APlainCloneStandsForTheCell) {
    using eOption = VtUILayoutDrawItem::eOption;
    Prepare(2, true, eOption::Dragging_SimpleClone | eOption::Dragging_EventClipRect);
    TouchPlayer player;
    player.Press(Cell(2)).MoveBy({40, 0}).MoveBy({200, 0});
    // The reference doesn't keep the dragged object alive, so it can show below that the clone is
    // gone after the release.
    const Ref<DragItem> dragged = DragItem::GetDragged().front();
    EXPECT_EQ(dragged->Get<VtUILayoutDrawItem>()->OwnerItem(), &Row(2));
    // The plain clone still knows which row it stands for, but it has no widget of its own.
    EXPECT_EQ(dragged->Get<UIWidget>(), nullptr);
    player.Release();
    Step();
    EXPECT_FALSE(dragged);
    // 240 to the side is more than half of 400, so the view is left. The row's own place is left
    // too, but its option isn't set, so no event tells of it.
    EXPECT_THAT(events, testing::ElementsAre(eVtLayoutEvent::DraggingStart, eVtLayoutEvent::DraggingClipRectOut,
                                             eVtLayoutEvent::DraggingEnd));
}

TEST_F(VtUILayoutScrollViewTest, EqualCellsAreArrangedInLines) {
    const Ref<Template> cell = Template::Read("Cell", "RowSlot\nUIWidget\n  Width 90\n  Height 90\n"),
                        frame = Template::Read("Line", "VtUILayoutDrawGroup\nUIWidget\n  Width 10\n  Height 10\n");
    view = AddList(cell, [&](VtUILayoutScrollView& list) {
        // The adjustment is added to a cell's size to get its place: 90 + 10 = 100, so four cells
        // fill a line of 400. For the frame behind a line it is taken off instead: 400 - 4 = 396
        // and 100 - 8 = 92.
        list.m_LayoutBasePrefab = {{.Prefab = cell, .AdjustWidth = 10, .AdjustHeight = 10},
                                   {.Prefab = frame, .AdjustWidth = 4, .AdjustHeight = 8}};
        list.AutolayoutGroupPrefabNum = 1;
        list.AutoLayoutItemCountForLine = 4;
        list.AutoLayoutGroupSpacing = 20;
        list.AutoLayoutGroupSizeFixMode = true;
        list.OverlaySpace = 50;
        list.ResizeKind = VtUILayoutScrollView::eResizeKind::AutoGroup;
        list.ResizeByGroupSizeList.SizeList = {{400, 100}, {400, 150}, {400, 200}};
        list.ResizePivot = Pivot::Top;
    });
    const List<VtUILayout::Item> items = view->AutoSettingLayout(false, 10);
    ASSERT_EQ(items.size(), 10u);
    // Item 5 is the second in the second line: 100 to the right, and below the 50 for the overlay,
    // one line of 100 and a gap of 20. Three lines with two gaps make 340.
    EXPECT_EQ(items[5]->mViewRect, (Rect{100, 50 + 120, 100, 100}));
    EXPECT_EQ(items[9]->mViewRect, (Rect{100, 50 + 240, 100, 100}));  // two empty places fill up the last line
    EXPECT_EQ(view->TotalHeight(), 50 + 340);
    // The pivot holds the upper edge at 300, so a height of 200 moves the centre to 300 - 100 =
    // 200.
    EXPECT_EQ(view->mPanel()->GetBaseClipRegion(), glm::vec4(0, 200, 400, 200));  // 400 x 200 is the size for 3 lines
    EXPECT_EQ(items[4]->GetDrawItem()->RealIndex(), 4);
    const UIWidget& behind = *view->FindDrawItems<VtUILayoutDrawGroup>(true, false).front()->mWidget();
    EXPECT_EQ(behind.GetSize(), glm::ivec2(396, 92));
    items[0]->mParent()->AsGroup()->SetSpacing(0, 0, 30, 0);  // SetSpacing's `top` applies to the lower edge
    view->RefreshScrollView(true);
    EXPECT_EQ(items[0]->mParent()->AsItem()->GetDrawItem()->mWidget()->GetHeight(), 70);
    EXPECT_EQ(items[0]->mParent()->AsItem()->GetDrawItem()->GetNode().GetLocalPosition().y,
              items[0]->mRealRect.y + 30 + 35);

    Show(100);
    std::vector<std::shared_ptr<RowData>> data;
    for (int i = 0; i < 9; ++i) data.push_back(std::make_shared<RowData>(100 + i));
    // Nine items still make three lines, 390 high in a view of 200, so the old position 100
    // remains possible and is kept. With no items, the list can only be at 0.
    EXPECT_EQ(view->AutoSettingLayout(true, 9, data)[8]->mDrawData(), data[8]);
    EXPECT_EQ(Place(), 100);
    view->AutoSettingLayout(true, 0);
    EXPECT_EQ(Place(), 0);
    view->AutoLayoutDirection = eVtLayoutDir::Horizontal;  // impossible, since the list moves up and down
    EXPECT_TRUE(view->AutoSettingLayout(false, 9).IsNone());
}

TEST_F(VtUILayoutScrollViewTest, CellsOfDifferentSizesFillEachGap) {
    struct Case {
        eVtLayoutDir dir;
        std::vector<glm::ivec2> spans;
        std::vector<glm::vec2> places;  // in cells
        int fillers;
        glm::vec2 size;
    };
    const Ref<Template> cell = Template::Read("Cell", "RowSlot\nUIWidget\n  Width 100\n  Height 100\n"),
                        empty = Template::Read("Empty", "VtUILayoutEmptySlot\nUIWidget\n  Width 100\n  Height 100\n");
    view = AddList(cell, [&](VtUILayoutScrollView& list) {
        list.m_LayoutBasePrefab = {{.Prefab = cell}, {.Prefab = empty}};
        list.ClippingKind = eVtLayoutClippingKind::None;
    });
    using enum eVtLayoutDir;
    // A line has four cells. In the third case, the cell of width 2 doesn't fit beside the one of
    // width 3 and starts a new line, and the last cell goes back up into the gap at {3, 0}. In the
    // fourth, a width of 9 is cut to 4 and a size of 0 counts as 1. Fillers take the places left
    // over: there 8 - 4 - 1 = 3. Horizontal makes the lines run downwards.
    for (const Case& c :
         {Case{Vertical, {{2, 2}, {1, 1}, {1, 1}, {1, 1}, {1, 1}}, {{0, 0}, {2, 0}, {3, 0}, {2, 1}, {3, 1}}, 0, {4, 2}},
          Case{Vertical, {{2, 2}, {1, 1}, {1, 1}, {1, 1}}, {{0, 0}, {2, 0}, {3, 0}, {2, 1}}, 1, {4, 2}},
          Case{Vertical, {{3, 1}, {2, 1}, {1, 1}}, {{0, 0}, {0, 1}, {3, 0}}, 2, {4, 2}},
          Case{Vertical, {{9, 1}, {0, 0}}, {{0, 0}, {0, 1}}, 3, {4, 2}},  // the first cell is wider than a line
          Case{Horizontal, {{2, 2}, {1, 1}, {1, 1}, {1, 1}}, {{0, 0}, {0, 2}, {0, 3}, {1, 2}}, 1, {2, 4}},
          Case{Vertical, {}, {}, 0, {0, 0}}}) {
        std::vector<std::shared_ptr<RowData>> data;
        for (const glm::ivec2& span : c.spans) {
            data.push_back(std::make_shared<RowData>(int(data.size())));
            data.back()->wCount = span.x;
            data.back()->hCount = span.y;
        }
        const List<VtUILayout::Item> items = view->SetBlockLayoutView(RowSlot::type, &VtUILayoutEmptySlot::type, data,
                                                                      4, c.dir, eVtLayoutAlign::TopLeft);
        std::vector<glm::vec2> places;
        for (const VtUILayout::Item& item : items) places.push_back(item->mViewRect.Corner() / 100.0f);
        EXPECT_EQ(places, c.places);
        // The fillers are cells of their own type, so they are counted apart from the rows and
        // don't appear in `items`.
        EXPECT_EQ(view->FindDrawItems<VtUILayoutEmptySlot>(true, false).size(), size_t(c.fillers));
        EXPECT_EQ(glm::vec2(view->TotalWidth(), view->TotalHeight()) / 100.0f, c.size);
    }
}
