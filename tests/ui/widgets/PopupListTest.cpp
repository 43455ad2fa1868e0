/*
 * Tests a popup list bound to a collection of hat, shoe and bag: opening, picking, following
 * changes and animating. The fixture puts the collection in a context on the panel, and Make
 * builds a picker below it that finds the entries by path. Handlers write each report into events,
 * so a test can check both what was reported and in which order. A list without animation is
 * either InActive or Active, while an animated one goes from Hide through ShowAction to Show and
 * back through HideAction.
 */
#include <gmock/gmock.h>

#include "data/text/CDUIPopupList.h"
#include "engine/ui/UiScreen.h"
#include "ui/tween/VtUITweenAnimPlayer.h"
#include "ui/widgets/VtUIChildWidgetAlign.h"
#include "ui/widgets/VtUIPopupList.h"

using testing::ElementsAre;

namespace {

using eAnimState = VtUIPopupList::eAnimState;

struct PopupListTest : UiScreen {
    void SetUp() override {
        UiScreen::SetUp();
        items = std::make_shared<CDUIPopupList>();
        panel->GetNode().Add<ContextHolder>().SetContext(items);
        // Inserting at the current count appends, so the entries keep this order. The hat at index
        // 0 is then selected before any list exists.
        for (const char* name : {"hat", "shoe", "bag"}) AddItem(items->ItemCollection.GetCount(), name);
        items->ItemCollection.Select(0);
    }
    void AddItem(int position, const char* name) {
        auto item = std::make_shared<CDUIPopupListItem>();
        item->SetName(Text(name));
        items->ItemCollection.Insert(position, std::move(item));
    }
    // Builds a picker with a group for the rows and one row as the pattern for them. With animated
    // set, the group gets a player that scales it for half a second on both opening and closing;
    // without one, the list changes state at once.
    VtUIPopupList& Make(bool animated, VtUIPopupList::OpenOn openOn = VtUIPopupList::OpenOn::ClickOrTap) {
        // Stays inactive until everything is set, because the list needs its path, group and row
        // when it wakes. Activating it earlier would start it half configured.
        Node& node = Node::CreateInactive("picker", &panel->GetNode());
        node.Add<UIWidget>().SetSize({100, 50});
        node.Add<FlatBoxCollider>();
        Node& group = Node::Create("group", &node);
        group.SetLocalPosition({0, 300, 0});
        if (animated) {
            VtUITweenAnimData grow;
            grow.UseData = true;
            grow.calculateType = eCalculateType::Scale;
            grow.CurrentToFrom = true;
            grow.Duration = 0.5f;
            VtUITweenAnimPlayer& player = group.Add<VtUITweenAnimPlayer>();
            player.self_EnableData = player.self_DisableData = grow;
        }
        // Only a pattern, so it stays inactive; the rows that the list shows are named after it
        // with their index, as in "Row_0".
        Node& row = Node::CreateInactive("Row", &node);
        row.Add<UIWidget>().SetSize({100, 40});
        row.Add<FlatBoxCollider>();
        VtUIPopupListItem& item = row.Add<VtUIPopupListItem>();
        item.SelectGroup = Node::Create("Select", &row);

        VtUIPopupList& made = node.Add<VtUIPopupList>();
        made.Path = "ItemCollection";
        made.openOn = openOn;
        made.ItemAttachTarget = group;
        made.ItemPrefabObject = row;
        VtUIChildWidgetAlign& align = group.Add<VtUIChildWidgetAlign>();
        align.RepositionType = VtUIChildWidgetAlign::eRepositionType::Table;
        align.columns = 1;
        made.ChildAlign = align;
        // The two events differ in time: the first comes with each new pick, the second when the
        // list closes with a changed selection.
        made.OnPopupItemSelectChanged.Add([this](Context* item) { events.push_back("pick " + NameOf(item)); });
        made.OnPopupItemSelectChangedAtClose.Add([this](Context* item) { events.push_back("close " + NameOf(item)); });
        node.SetActive(true);
        return made;
    }
    // The cast holds because AddItem puts nothing but CDUIPopupListItem into the collection. The
    // item must not be null.
    static std::string NameOf(Context* item) { return static_cast<CDUIPopupListItem*>(item)->Name(); }
    static std::vector<std::string> Shown(const VtUIPopupList& list) {
        std::vector<std::string> names;
        for (const auto& item : list.GetItemInstances())
            names.push_back(item->GetNode().name + " " + NameOf(item->GetContext().get()));
        return names;
    }
    // Lets the given time pass in one frame between two of zero length. The first gives an
    // animation just started a chance to begin, and the last lets what follows its end take
    // effect.
    static void Run(float seconds) {
        Engine::Frame(0);
        Engine::Frame(seconds);
        Engine::Frame(0);
    }

    std::shared_ptr<CDUIPopupList> items;
    std::vector<std::string> events;
};

}  // namespace

TEST_F(PopupListTest, ThePlayerOpensItAndPicks) {
    VtUIPopupList& list = Make(false);
    EXPECT_EQ(list.GetAnimState(), eAnimState::InActive);
    TouchPlayer().Tap(list.GetNode());
    EXPECT_EQ(list.GetAnimState(), eAnimState::Active);
    ASSERT_EQ(list.GetItemInstances().size(), 3u);
    // One tap on a row does three things: it selects the entry, reports it and closes the list.
    // The previously selected hat has to lose its mark.
    TouchPlayer().Tap(list.GetItemInstances()[2]->GetNode());
    EXPECT_EQ(list.GetAnimState(), eAnimState::InActive);
    EXPECT_THAT(events, ElementsAre("pick bag", "close bag"));
    EXPECT_TRUE(items->ItemCollection.Get(2)->IsSelected());
    EXPECT_FALSE(items->ItemCollection.Get(0)->IsSelected());

    events.clear();
    TouchPlayer().Tap(list.GetNode());
    items->ItemCollection.Select(1);  // a selection by code is shown, but not reported
    EXPECT_TRUE(list.GetItem(1)->SelectGroup->IsActive());
    // With false as the second argument the list stays open, so these two calls give a pick each
    // and no close.
    list.OnSelectionChange(&list.GetItemInstances()[0]->GetNode(), false);
    list.OnSelectionChange(&list.GetItemInstances()[2]->GetNode(), false);
    // The bag was already selected when the list opened, so this tap only closes the list.
    TouchPlayer().Tap(list.GetItemInstances()[2]->GetNode());
    EXPECT_THAT(events, ElementsAre("pick hat", "pick bag"));
    EXPECT_EQ(list.GetAnimState(), eAnimState::InActive);
}

TEST_F(PopupListTest, EntriesFollowTheCollection) {
    VtUIPopupList& list = Make(false);
    // The rows exist although the list hasn't been opened yet.
    EXPECT_THAT(Shown(list), ElementsAre("Row_0 hat", "Row_1 shoe", "Row_2 bag"));
    items->ItemCollection.RemoveAt(0);
    AddItem(1, "tie");  // reuses the row that showed the hat
    // Removing the hat leaves shoe and bag, and the tie goes in between them. Names and indexes
    // follow the new positions, even for a row that was used before.
    EXPECT_THAT(Shown(list), ElementsAre("Row_0 shoe", "Row_1 tie", "Row_2 bag"));
    EXPECT_EQ(list.GetItem(1)->GetIndex(), 1);
    EXPECT_FALSE(list.GetItem(1)->GetSelected());  // this row showed a selected entry before it was reused
    list.Show();
    // Starts above any row, so the first comparison holds. After that each row must lie below the
    // one before, as in a table with one column.
    float last = 1e9f;
    for (const auto& item : list.GetItemInstances()) {
        EXPECT_LT(item->GetNode().GetLocalPosition().y, last);
        last = item->GetNode().GetLocalPosition().y;
    }
    items->ItemCollection.Clear();
    EXPECT_TRUE(list.GetItemInstances().empty());
    // The selected entry went with the others, so the list must not keep hold of it.
    EXPECT_FALSE(list.CurrentSelectedItem());
}

TEST_F(PopupListTest, AnAnimatedListIgnoresTouchesWhileItMoves) {
    VtUIPopupList& list = Make(true);
    EXPECT_EQ(list.GetAnimState(), eAnimState::Hide);
    list.Toggle();
    // The same state twice on purpose: the first pass sees the opening begin, the second that
    // neither the toggle nor the pick of the first pass changed it.
    for (const eAnimState state : {eAnimState::ShowAction, eAnimState::ShowAction}) {
        EXPECT_EQ(list.GetAnimState(), state);
        list.Toggle();
        list.OnSelectionChange(&list.GetItemInstances()[1]->GetNode(), true);
    }
    // A little longer than the 0.5 seconds of the animation, so it is over.
    Run(0.6f);
    EXPECT_EQ(list.GetAnimState(), eAnimState::Show);
    EXPECT_TRUE(events.empty());
    list.OnSelectionChange(&list.GetItemInstances()[1]->GetNode(), true);
    EXPECT_EQ(list.GetAnimState(), eAnimState::HideAction);
    // Both reports are there as soon as the list begins to hide; they don't wait for the
    // animation.
    EXPECT_THAT(events, ElementsAre("pick shoe", "close shoe"));
    Run(0.6f);
    EXPECT_EQ(list.GetAnimState(), eAnimState::Hide);
    EXPECT_FALSE(list.ShowHideGroup->IsActive());

    list.Show();
    list.GetNode().SetActive(false);  // while the list is still opening
    EXPECT_EQ(list.GetAnimState(), eAnimState::Hide);
    list.GetNode().SetActive(true);
    // A whole second passes, so an opening that was only paused by the deactivation would show
    // itself here.
    Run(1);
    EXPECT_EQ(list.GetAnimState(), eAnimState::Hide);
    list.Show();
    Run(0.6f);
    // With true the list is hidden at once, without passing through HideAction.
    list.Close(true);
    EXPECT_EQ(list.GetAnimState(), eAnimState::Hide);
    // Still the two reports of the earlier pick: opening and closing without a choice adds none.
    EXPECT_EQ(events.size(), 2u);
}

TEST_F(PopupListTest, OpensAlsoByARightClickOrADoubleClick) {
    VtUIPopupList& right = Make(false, VtUIPopupList::OpenOn::RightClick);
    TouchPlayer(InputEvent::LeftButton).Tap(right.GetNode());
    EXPECT_EQ(right.GetAnimState(), eAnimState::InActive);
    TouchPlayer(InputEvent::RightButton).Tap(right.GetNode());
    EXPECT_EQ(right.GetAnimState(), eAnimState::Active);
    // Both pickers would lie in the same place, and a tap meant for the second could hit this one.
    right.GetNode().DestroyNow();
    Run(0.5f);  // otherwise, the next tap would count as the second of a double tap
    VtUIPopupList& twice = Make(false, VtUIPopupList::OpenOn::DoubleClick);
    TouchPlayer().Tap(twice.GetNode());
    EXPECT_EQ(twice.GetAnimState(), eAnimState::InActive);
    // No time is run between these two taps, so they count as a double click.
    TouchPlayer().Tap(twice.GetNode());
    EXPECT_EQ(twice.GetAnimState(), eAnimState::Active);
}
