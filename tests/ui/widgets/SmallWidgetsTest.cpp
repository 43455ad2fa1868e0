/*
 * Drives the small touch widgets with simulated fingers and wheel turns and checks which callbacks
 * run, and in which order. The callbacks come mainly from Note(), which appends a name to the
 * fixture's `events`; Take() hands over the names gathered so far and empties the list, so an
 * expectation covers just the time since the previous Take(). Step() and the waits of a
 * TouchPlayer let time pass, which fades, hold timers and delayed notifications need.
 */
#include <gmock/gmock.h>

#include "core/HookOverride.h"
#include "core/settings/Constants.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiScreen.h"
#include "standin/platform/StandInDevice.h"
#include "ui/widgets/VtTutorialState.h"
#include "ui/widgets/VtUIHostWindow.h"
#include "ui/widgets/VtUIPressSignal.h"
#include "ui/widgets/VtUISmallWidgets.h"
#include "ui/widgets/VtUISwipeToggle.h"
#include "ui/widgets/VtUITouchEventHandler.h"
#include "ui/widgets/VtUITouchHider.h"

using testing::ElementsAre;

namespace {

// Stands in for the ring that fills while a finger is held down.
struct Ring {
    bool shown = false;
    int times = 0;
    // exchange() returns the old state, so `times` grows only when the ring goes from hidden to
    // shown. A repeated call while it is shown adds 0.
    const HookOverride show{Hooks::showHoldTimer, [this](auto&&...) { times += !std::exchange(shown, true); }};
    const HookOverride close{Hooks::closeHoldTimer, [this] { shown = false; }};
};

// Records whether it was closed through the host window interface. The hider test uses this to
// tell a closed window from a deactivated node.
struct PopupWindow : Component, VtUIHostWindow {
    CLASS_TYPE(PopupWindow)
public:
    bool shown = true;
    void CloseWindow() override { shown = false; }
    bool IsShowWindow() const override { return shown; }
    void SetCustomSubState(std::string) override {}
};

struct SmallWidgetsTest : UiScreen {
    // The tutorial's flag and names are static, so without this reset they would still steer the
    // touches of later tests.
    void TearDown() override {
        Constants::IsStartTutorial = false;
        Constants::TUTO_Target_ButtonName.clear();
        VtTutorialState::Click_Target_Button_Name.clear();
        UiScreen::TearDown();
    }
    std::vector<std::string> events;
    // The callback keeps the bare pointer and `this`, so pass string literals and don't let a
    // widget call it after the fixture is gone.
    auto Note(const char* what) {
        return [this, what] { events.push_back(what); };
    }
    std::vector<std::string> Take() { return std::exchange(events, {}); }
};

}  // namespace

DESCRIBE_EMPTY(PopupWindow, Component)

TEST_F(SmallWidgetsTest, ASwitchIsTappedAndPushed) {
    VtUISwipeToggle& toggle = AddTouchable<VtUISwipeToggle>("Toggle", {0, 0}, {200, 50});
    UIWidget& knob = Add("knob", {0, 0}, {50, 50}, &toggle.GetNode());
    toggle.activeSprite = knob;
    toggle.onChange.Add(Note("change"));
    toggle.onChangeActive.Add(Note("on"));
    toggle.onChangeInActive.Add(Note("off"));
    toggle.onSwipe.Add(Note("swipe"));
    // Setting the value in code notifies nobody at once; the listeners hear of it in the next
    // Step(). A tap, in contrast, has reported by the time Tap() returns.
    toggle.SetValue(true);
    EXPECT_TRUE(Take().empty());
    Step();
    EXPECT_THAT(Take(), ElementsAre("change", "on"));
    TouchPlayer().Tap(toggle.GetNode());
    EXPECT_THAT(Take(), ElementsAre("change", "off"));
    EXPECT_GT(knob.GetAlpha(), 0);
    // The knob fades instead of vanishing: it is still visible right after the switch goes off,
    // and its alpha reaches 0 within these 20 steps.
    Step(20);
    EXPECT_EQ(knob.GetAlpha(), 0);

    TouchPlayer finger;
    // A swipe needs more than 64 units: 64 do nothing, and the 65th switches. The distance then
    // counts from that point, since moving 65 back, to where the finger was pressed, is a full
    // swipe to the left.
    finger.Press(toggle.GetNode()).MoveBy({64, 0}, 4);
    EXPECT_TRUE(Take().empty());
    finger.MoveBy({1, 0});
    EXPECT_THAT(Take(), ElementsAre("change", "on", "swipe"));
    finger.MoveBy({-65, 0}, 5);
    EXPECT_THAT(Take(), ElementsAre("change", "off", "swipe"));
    finger.MoveBy({-66, 0}, 5);  // the toggle is off already
    EXPECT_TRUE(Take().empty());
    // With this flag, a swipe towards the value that the toggle already has is reported too.
    toggle.forceExecuteEvent = true;
    finger.MoveBy({-66, 0}).Release();
    EXPECT_THAT(Take(), ElementsAre("change", "off", "swipe")) << "and no tap";

    // Now the swipe waits for the release, although 80 units are beyond the threshold.
    toggle.updateWhenDragging = false;
    finger.Press(toggle.GetNode()).MoveBy({80, 0}, 3);
    EXPECT_TRUE(Take().empty());
    finger.Release();
    EXPECT_THAT(Take(), ElementsAre("change", "on", "swipe"));

    toggle.SetColliderEnabled(false);
    EXPECT_FALSE(toggle.IsColliderEnabled());
    toggle.SetColliderEnabled(true);
    // During a tutorial the toggle obeys only if both static names are its own. With one of them
    // set, the first swipe to the left leaves it on; with both, the same swipe turns it off.
    Constants::IsStartTutorial = true;
    Constants::TUTO_Target_ButtonName = "Toggle";
    finger.Press(toggle.GetNode()).MoveBy({-80, 0}, 3).Release();
    EXPECT_TRUE(toggle.GetValue()) << "only one of the names is its own";
    VtTutorialState::Click_Target_Button_Name = "Toggle";
    finger.Press(toggle.GetNode()).MoveBy({-80, 0}, 3).Release();
    EXPECT_FALSE(toggle.GetValue());
}

TEST_F(SmallWidgetsTest, TapsAndLongPressesAreToldApart) {
    Ring ring;
    VtUITouchEventHandler& handler = AddTouchable<VtUITouchEventHandler>("item", {0, 0}, {100, 100});
    handler.InitTouchEvent(Note("tap"), Note("hold"), false, true);
    TouchPlayer finger;
    // The ring appears somewhere between 0.4 and 0.7 seconds. Letting go at 0.7 is still a tap, so
    // a visible ring doesn't yet mean a long press.
    finger.Press(handler.GetNode()).Wait(0.4f);
    EXPECT_FALSE(ring.shown);
    finger.Wait(0.3f);
    EXPECT_TRUE(ring.shown);
    finger.Release();
    EXPECT_FALSE(ring.shown);
    EXPECT_THAT(Take(), ElementsAre("tap"));

    // A completed long press replaces the tap: the release adds nothing.
    finger.Press(handler.GetNode()).Wait(1.5f).Release();
    EXPECT_THAT(Take(), ElementsAre("hold"));
    // The long press now repeats while the finger stays down, more than 5 times in 1.5 seconds.
    handler.Consistently_LongTouchEvent = true;
    finger.Press(handler.GetNode()).Wait(1.5f);
    EXPECT_GT(Take().size(), 5u);
    finger.Release();
    EXPECT_TRUE(Take().empty());

    finger.Press(handler.GetNode()).Wait(0.6f);
    handler.GetNode().SetActive(false);  // the touch ends without a release
    EXPECT_FALSE(ring.shown);
    handler.GetNode().SetActive(true);
    finger.Wait(2);
    EXPECT_TRUE(Take().empty());
    // One showing for each of the four presses, including the one whose long press repeated.
    EXPECT_EQ(ring.times, 4);
}

TEST_F(SmallWidgetsTest, AHeldButtonSignalsAgainAndAgain) {
    VtUIPressSignal& plus = AddTouchable<VtUIPressSignal>("plus", {0, 0}, {100, 100});
    VtUIPressSignal& minus = AddTouchable<VtUIPressSignal>("minus", {0, 200}, {100, 100});
    plus.onSignal.Add(Note("plus"));
    // The signals must keep coming while game time stands still.
    Clock::SetTimeScale(0);
    TouchPlayer finger;
    finger.Press(plus.GetNode()).Wait(1.6f);
    EXPECT_EQ(Take().size(), 3u);
    // Just one button can be pressed at a time, so this takes the press from `plus` although the
    // finger is still on it.
    minus.OnPress(true);
    EXPECT_FALSE(plus.IsPressed());
    EXPECT_TRUE(minus.IsPressed());
    // Deactivating the node must end the press, as no release will reach it.
    minus.GetNode().SetActive(false);
    EXPECT_FALSE(minus.IsPressed());
    plus.OnPress(true);
    finger.MoveBy({300, 0}, 3).Wait(1);
    EXPECT_TRUE(Take().empty()) << "the finger has left it";
    finger.Release();
    finger.Press(plus.GetNode()).MoveBy({0, 30}, 3).Wait(1);
    EXPECT_TRUE(Take().empty()) << "a list is dragged by it";
    Clock::SetTimeScale(1);
}

TEST_F(SmallWidgetsTest, TheNextTouchHidesHints) {
    Node &hint = Node::Create("hint"), &off = Node::Create("off"), &other = Node::Create("window");
    PopupWindow& window = other.Add<PopupWindow>();
    other.Add<VtUITouchHider>();
    hint.Add<VtUITouchHider>();
    off.Add<VtUITouchHider>().SetEnabled(false);
    // One tap meets three hiders: the plain hint is deactivated, the node with a host window stays
    // active while its window is closed, and the disabled hider does nothing.
    TouchPlayer().Tap(glm::vec2(5, 5));
    EXPECT_FALSE(hint.IsActive());
    EXPECT_FALSE(window.shown);
    EXPECT_TRUE(other.IsActive());
    EXPECT_TRUE(off.IsActive());
    hint.SetActive(true);
    VtUITouchHider::HideAll();
    EXPECT_FALSE(hint.IsActive());
}

TEST_F(SmallWidgetsTest, AHintsOwnButtonCanBeTapped) {
    Node& menu = Add("menu", {0, 0}, {100, 100}).GetNode();
    menu.Add<VtUITouchHider>();
    TouchListener& button = AddTouchable<TouchListener>("button", {0, 0}, {60, 40}, &menu);
    button.onClick.Add(Note("click"));
    // The button is a child of the menu, so a tap on it counts as inside and must reach the button
    // without hiding the menu.
    TouchPlayer().Tap(button.GetNode());
    EXPECT_THAT(Take(), ElementsAre("click"));
    EXPECT_TRUE(menu.IsActive());
    TouchPlayer().Tap(glm::vec2(5, 5));
    EXPECT_FALSE(menu.IsActive());
}

TEST_F(SmallWidgetsTest, TurningTheWheelHidesHintsBesideIt) {
    Node& menu = Add("menu", {0, 0}, {100, 100}).GetNode();
    menu.Add<VtUITouchHider>();
    const Node& inside = AddTouchable<TouchListener>("inside", {0, 0}, {60, 40}, &menu).GetNode();
    const Node& row = AddTouchable<TouchListener>("row", {0, 200}, {60, 40}).GetNode();
    TouchPlayer().Scroll(inside, -1);
    EXPECT_TRUE(menu.IsActive());
    // `row` isn't below the menu's node, so turning the wheel over it counts as a touch elsewhere.
    TouchPlayer().Scroll(row, -1);
    EXPECT_FALSE(menu.IsActive());
}

TEST_F(SmallWidgetsTest, AHastyDoubleTapLeavesTheHintThatItHasOpened) {
    Node& hint = Node::Create("hint");
    hint.Add<VtUITouchHider>();
    hint.SetActive(false);
    TouchListener& button = AddTouchable<TouchListener>("button", {0, 0}, {60, 40});
    button.onClick.Add([&] { hint.SetActive(true); });
    TouchPlayer().Tap(button.GetNode());
    // This tap comes right after the hint has opened, so it must not close it. The steps below let
    // that grace time pass.
    TouchPlayer().Tap(button.GetNode());
    EXPECT_TRUE(hint.IsActive());
    Step(30);
    // Otherwise the last tap would open the hint again and conceal that it was hidden.
    button.onClick.Clear();
    TouchPlayer().Tap(button.GetNode());
    EXPECT_FALSE(hint.IsActive());
}

TEST_F(SmallWidgetsTest, SizesAreCopied) {
    UIWidget& from = Add("from", {0, 0}, {70, 30});
    VtUIRectSizeHandler& handler = Add("to", {0, 0}, {1, 1}).GetNode().Add<VtUIRectSizeHandler>();
    handler.TargetRect = from;
    Step();
    EXPECT_EQ(handler.Get<UIWidget>()->GetSize(), glm::ivec2(70, 30));
    // The handler has started already, so the new width of 80 isn't copied and 70 stays.
    handler.UpdateKind = VtUIRectSizeHandler::eUpdateKind::onStart;
    from.SetWidth(80);
    Step();
    EXPECT_EQ(handler.Get<UIWidget>()->GetWidth(), 70);
    panel->SetClipping(PanelClipping::Soft);
    // A clipping panel gives the size of its clip region, with fractions cut off: 300.7 becomes
    // 300.
    panel->SetBaseClipRegion({0, 0, 300.7f, 200});
    handler.TargetRect = panel;
    handler.UpdateRectSize();
    EXPECT_EQ(handler.Get<UIWidget>()->GetSize(), glm::ivec2(300, 200));
}

TEST_F(SmallWidgetsTest, OnlyWebPagesAreOpened) {
    StandInDevice device;
    VtUIOpenURL& opener = Node::Create("link").Add<VtUIOpenURL>();
    for (const char* url : {"", "file:///etc/passwd", "mailto:a@b", "tel:1", "https://example.org/notice"}) {
        opener.m_url = url;
        opener.OnOpenURL();
    }
    ASSERT_EQ(device.GetCalls().size(), 1u);
    EXPECT_EQ(device.GetCalls().front().arguments.front().ToText(), "https://example.org/notice");
}
