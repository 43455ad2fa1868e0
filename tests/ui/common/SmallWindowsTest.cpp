// Hints, toasts, notices, the hold timer and the search popup, with the layouts that players get.
#include "CommonScreen.h"
#include "engine/ui/Button.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Slider.h"
#include "engine/ui/UIInput.h"
#include "engine/ui/WidgetSpace.h"
#include "generated/enums/eVtWindowType.h"
#include "ui/common/VtUIDisabledReason.h"
#include "ui/common/VtUIWindowCommonNotify.h"
#include "ui/common/VtUIWindowNoticeBar.h"
#include "ui/common/VtUIWindowSearchPopup.h"
#include "ui/common/VtUIWindowTimerHold.h"
#include "ui/common/VtUIWindowToolTip.h"
#include "ui/widgets/VtUISmallWidgets.h"

namespace {

// Shows each of the small helper windows, lets a number of frames pass and checks its place, text
// or visibility. One frame of Run is 0.05 seconds, so the frame counts in these tests stand for
// times: Run(20) is one second. The hint and button tests put a slot on a panel below the HUD
// camera as their target. The other tests reach their windows through `common` or the window
// manager, and a window may be used again within a test, so later steps depend on how the earlier
// ones left it.
struct SmallWindowsTest : CommonScreen {
    Node& AddSlot(glm::vec2 at) {
        Node& panel = Node::Create("Panel", &VtUIGlobalWindowMgr::Get()->GetHudCamera()->GetNode());
        panel.Add<Panel>();
        Node& slot = Node::Create("Slot", &panel);
        slot.SetLocalPosition({at, 0});
        slot.Add<UIWidget>().SetSize({100, 100});
        return slot;
    }
    // A node's place in units of the interface, from the middle of the screen.
    static glm::vec2 PlaceOf(const Node& node) { return (TouchPlayer::PointOf(node) - glm::vec2(360, 640)); }
};

}  // namespace

TEST_F(SmallWindowsTest, AHintPointsAtItsWidget) {
    VtUIWindowTooltipString* hint = VtUIMode::WindowTooltipString();
    ASSERT_TRUE(hint);
    // The slot is 100 wide and covers x from 240 to 340, close to the screen's edge at 360. A long
    // text centred on it would stick out.
    Node& slot = AddSlot({290, 0});
    hint->ShowTooltip("A long text that doesn't fit beside it", slot, Pivot::Top, true, false);
    Run(20);
    // Measured in the space of the HUD camera's node, the parent of the slot's panel, so the
    // bounds have the same origin as the slot's position.
    const Bounds board = WidgetSpace::BoundsBelow(*hint->m_Board, slot.GetParent()->GetParent());
    EXPECT_LE(board.max.x, 360.5f);
    // The slot's upper edge is at 50, so the board lies wholly above it.
    EXPECT_GT(board.min.y, 50);
    // The board moves aside to stay on the screen, but the arrow keeps pointing at the slot's
    // middle.
    EXPECT_NEAR(PlaceOf(*hint->m_DownArrow).x, 290, 1);
    EXPECT_FALSE(hint->m_UpArrow->IsActive());

    // The hint is still open and has to follow its widget, now so far right that the arrow can't
    // reach the middle.
    slot.SetLocalPosition({355, -100, 0});
    Run(2);
    EXPECT_NEAR(PlaceOf(*hint->m_DownArrow).x, 360 - hint->m_ArrowSize / 2, 5);  // the hint's edge stops the arrow
    EXPECT_LT(PlaceOf(*hint->m_DownArrow).y, 0);

    TouchPlayer().Tap({10, 10});
    // No frame has run since the tap, so the window must count as closed at once.
    EXPECT_FALSE(hint->IsShowWindow());
    Run(10);
    // With the two flags reversed, a tap elsewhere leaves the hint open.
    hint->ShowTooltip("Stays", slot, Pivot::Bottom, false, true);
    Run(10);
    TouchPlayer().Tap({10, 10});
    EXPECT_TRUE(hint->IsShowWindow());
    EXPECT_TRUE(hint->m_UpArrow->IsActive());
    // The slot's middle is at -100 and its lower edge at -150, so the board hangs below it.
    EXPECT_LT(PlaceOf(*hint->m_Board).y, -150);
}

TEST_F(SmallWindowsTest, ADisabledButtonTellsWhyButNotToTheSecondOfTwoHastyTaps) {
    Node& slot = AddSlot({0, 0});
    slot.Add<FlatBoxCollider>();
    Button& button = slot.Add<Button>();
    // The first click disables the button, so the later taps meet a disabled one.
    button.onClick.Add([&] { button.SetUsable(false); });
    int told = 0;
    slot.Add<VtUIDisabledReason>().onClick.Add([&] { ++told; });
    Run(2);
    TouchPlayer finger;
    finger.Tap(slot).Wait(0.1f).Tap(slot);
    EXPECT_FALSE(button.GetUsable());
    EXPECT_EQ(told, 0);
    // After a second's pause the tap is no longer part of the hasty pair, and the reason is told.
    finger.Wait(1).Tap(slot);
    EXPECT_EQ(told, 1);
}

TEST_F(SmallWindowsTest, AToastGoesByItself) {
    const auto isShown = [&] { return common->m_Global_Notify_Window_Prefab.IsShowWindow(); };
    VtString::Notice("{0} coins", 3);
    Run(20);
    VtUIWindow* toast = common->m_Global_Notify_Window_Prefab.GetWindow(nullptr);
    EXPECT_EQ(toast->GetBelow<Label>()->GetText(), "3 coins");
    VtString::Notice("Next");
    // By now 65 frames, or 3.25 seconds, have passed since the first toast. The same 3.25 seconds
    // after the second toast it is gone, so the new text must have restarted the time.
    Run(45);  // the second toast is shown for its full time
    EXPECT_TRUE(isShown());
    EXPECT_EQ(toast->GetBelow<Label>()->GetText(), "Next");
    Run(20);
    EXPECT_FALSE(isShown());
}

TEST_F(SmallWindowsTest, AToastHidesNoTextAndNoButtonOfTheWindowInFront) {
    std::string text = "Line";
    // Thirteen lines in all, which makes the box tall.
    for (int i = 0; i < 12; ++i) text += "\nLine";
    const VtUIMessageBox& box = *Ask(BoxKind::OkCancel, text);
    Run(20);
    VtString::Notice("{0} coins", 3);
    Run(5);
    const auto areaOf = [](const UIWidget& widget) {
        // Corners 0 and 2 lie opposite each other. With (10, 20) and (110, 60) the result starts
        // at (10, 20) and is 100 wide and 40 high.
        const auto corners = widget.GetWorldCorners();
        return Rect{corners[0].x, corners[0].y, corners[2].x - corners[0].x, corners[2].y - corners[0].y};
    };
    const UIWidget& toast = *common->m_Global_Notify_Window_Prefab.GetWindow<VtUIWindowCommonNotify>(nullptr)->Back;
    for (const Label* label : box.GetNode().GetAllBelow<Label>()) EXPECT_FALSE(areaOf(toast).Overlaps(areaOf(*label)));

    // A toast doesn't cover a list cell that the player can tap.
    Node& cell = Node::Create("Cell", &box.GetNode());
    // The cell sits exactly where the toast is now, so the next toast has to choose another place.
    cell.SetPosition(toast.GetNode().GetPosition());
    cell.Add<UIWidget>().SetSize({300, 40});
    // The cell has no button and no collider. This component is the only sign that it can be
    // tapped.
    cell.Add<VtUITapSound>();
    VtString::Notice("{0} coins", 4);
    Run(5);
    EXPECT_FALSE(areaOf(toast).Overlaps(areaOf(*cell.Get<UIWidget>())));
}

TEST_F(SmallWindowsTest, TheHoldTimerFills) {
    VtUIWindowTimerHold* timer = VtUIMode::WindowTimerHold();
    ASSERT_TRUE(timer);
    // Stopping a timer that this test hasn't started must do no harm.
    timer->StopTimer();
    timer->StartTimer(0.2f, 0.5f);
    Run(3);
    // The timer begins at 0.2 of 0.5 seconds, and three frames add 0.15: 0.35 / 0.5 = 0.7.
    EXPECT_NEAR(timer->slider->GetValue(), 0.7f, 0.01f);
    Run(5);
    // The time is now 0.2 + 0.4 = 0.6 seconds, more than the full 0.5, and the value stops at 1.
    EXPECT_EQ(timer->slider->GetValue(), 1);
    timer->StopTimer();
    Run(10);
    EXPECT_FALSE(timer->IsShowWindow());
}

TEST_F(SmallWindowsTest, TheSearchPopupHandsOverAWord) {
    auto* popup = VtUIGlobalWindowMgr::Get()->GetWindow<VtUIWindowSearchPopup>(eVtWindowType::Popup_Common_Search);
    ASSERT_TRUE(popup);
    std::vector<std::string> words;
    popup->ShowSearchPopup([&](const std::string& word) { words.push_back(word); });
    Run(20);
    Node* search = popup->GetNode().FindDeep("Search");
    // The keyword is still empty. The popup must stay open and complain, either with a box or with
    // a toast.
    TouchPlayer().Tap(*search);
    Run(2);
    EXPECT_TRUE(popup->IsShowWindow());
    EXPECT_TRUE(common->IsHaveMsgBox(Ref_MessageBox::Search_Keyword_Empty) ||
                common->m_Global_Notify_Window_Prefab.IsShowWindow());
    // Answers the complaint if it came as a box, so that it doesn't cover the popup. After a toast
    // there may be nothing to answer.
    for (const auto& [depth, box] : VtUIGlobalCommon::Boxes(common->GetMsgBox())) box->OnButtonOk();
    Run(20);
    TouchPlayer().Tap(popup->UIInput_SearchKeyword->GetNode()).Type("abc");
    TouchPlayer().Tap(*search);
    Run(10);
    // Exactly one word: the empty search before must not have called the callback.
    EXPECT_THAT(words, testing::ElementsAre("abc"));
    EXPECT_FALSE(popup->IsShowWindow());

    // The popup always opens without the old keyword.
    popup->ShowSearchPopup({});
    EXPECT_EQ(popup->SearchKeyword(), "");
    popup->SetSearchKeyword("abc");
    // Closes with the keyword still filled in, so the next opening has to clear it.
    popup->ForceCloseWindow();
    popup->ShowSearchPopup({});
    EXPECT_EQ(popup->SearchKeyword(), "");
}

TEST_F(SmallWindowsTest, NoticesPassLineByLine) {
    VtUIWindowNoticeBar* bar = common->WindowNoticeBar();
    ASSERT_TRUE(bar);
    const auto lines = [&] {
        std::vector<std::string> texts;
        for (const Label* label : bar->m_NoticeBarPanel->GetNode().GetAllBelow<Label>())
            texts.push_back(label->GetText());
        return texts;
    };
    const auto mayClose = [&] { return bar->m_NoticeBarCloseButton->GetUsable(); };
    // Both the two characters backslash and n and a real line break separate lines. This text has
    // only empty lines, so the bar stays closed.
    bar->SetNotice("\\n\n");
    EXPECT_FALSE(bar->IsShowWindow());
    bar->SetNotice("One\\nTwo");
    Run(20);
    EXPECT_THAT(lines(), testing::ElementsAre("One"));
    Run(100);
    // The order is left open, since only the presence of both lines matters.
    EXPECT_THAT(lines(), testing::UnorderedElementsAre("One", "Two"));
    // The player can't close the bar until its lines have passed.
    EXPECT_FALSE(mayClose());
    // The bar's old lines keep scrolling, and the new notice follows them.
    bar->SetNotice("Three\nFour");
    Run(80);
    // "Four" may or may not have appeared yet, so only the other two are required.
    EXPECT_THAT(lines(), testing::IsSupersetOf({"Two", "Three"}));
    EXPECT_FALSE(mayClose());
    Run(240);
    EXPECT_TRUE(mayClose());
    Tap(bar->m_NoticeBarCloseButton.Get());
    Run(20);
    EXPECT_FALSE(bar->IsShowWindow());
    // The game's operators withdraw a notice.
    bar->SetNotice("Five");
    Run(20);
    // An empty text closes the bar even though "Five" hasn't finished passing.
    bar->SetNotice("");
    Run(20);
    EXPECT_FALSE(bar->IsShowWindow());
    bar->SetNotice("Over", 1, true);
    Run(20);
    EXPECT_FALSE(bar->IsShowWindow());
}
