/*
 * Drives windows through showing, closing, animating and restyling, and checks the states, hooks
 * and looks that follow. The windows are described as text, and the first call of Get or Manager
 * builds the window manager from it, so a test must add its windows before that call. Hooks and
 * state changes go into one shared list, which Told returns and empties, so each check covers what
 * happened since the one before.
 */
#include "generated/enums/eVtWindowType.h"
#include "ui/widgets/VtUISubState.h"
#include "ui/window/VtUIWindowHandler.h"
#include "ui/window/VtUIWindowPrefab.h"
#include "WindowScreen.h"

using Type_ = eVtWindowType;

namespace {
struct VtUIWindowTest : WindowScreen {
    void NoteStates() {
        VtUIWindow::OnWindowStateChanged.Add([](VtUIWindow& window, eVtWindowType, UIState before, UIState now) {
            told.push_back(std::to_string(int(before)) + ">" + std::to_string(int(now)));
        });
    }
    void TearDown() override {
        // The event is static, so a listener left in it would go on recording during later tests.
        VtUIWindow::OnWindowStateChanged.Clear();
        WindowScreen::TearDown();
    }
};
}  // namespace

TEST_F(VtUIWindowTest, RunsItsHooksInOrder) {
    AddWindow("Shop_Main", "  AnimationType None\n");
    NotingWindow& shop = Get(Type_::Shop_Main);
    EXPECT_EQ(shop.CurUIState(), UIState::Hide);
    EXPECT_FALSE(shop.GetNode().IsActive());
    NoteStates();
    Told();

    shop.ShowWindow();
    // The numbers are UIState values: 4 is Hide, 2 is Show, and 1 and 3 are the stages on the way
    // in and out. Without an animation, the window passes through 1 within the same call.
    EXPECT_THAT(Told(), ElementsAre("4>1", "Shop_Main.OnShowBefore", "Shop_Main.OnShowAfter", "Shop_Main.UpdateInfo",
                                    "1>2", "Shop_Main.OnShowActionFinish"));
    // Neither showing a shown window nor closing a locked one may record a state change or a hook.
    shop.ShowWindow();
    shop.SetWindowCloseLock(true);
    shop.CloseWindow();
    EXPECT_THAT(Told(), ElementsAre());
    // Forcing ignores the lock and jumps from 2 to 4, so OnHideActionStart isn't called.
    shop.ForceCloseWindow();
    EXPECT_THAT(Told(), ElementsAre("2>4", "Shop_Main.OnHideBefore", "Shop_Main.OnHideAfter"));
    shop.ForceShowWindow();
    EXPECT_THAT(Told(), ElementsAre("4>2", "Shop_Main.OnShowBefore", "Shop_Main.OnShowAfter"));
    shop.SetWindowCloseLock(false);
    shop.ToggleWindow();
    EXPECT_THAT(Told(), ElementsAre("2>3", "Shop_Main.OnHideActionStart", "3>4", "Shop_Main.OnHideBefore",
                                    "Shop_Main.OnHideAfter"));
    EXPECT_FALSE(shop.GetNode().IsActive());
}

TEST_F(VtUIWindowTest, AHookMayAskForAnotherState) {
    AddWindow("Shop_Main", Piece("Body", 0, 0.2f));
    AddWindow("Inventory_main");
    NotingWindow& shop = Get(Type_::Shop_Main);
    for (const char* hook : {"OnShowBefore", "OnShowAfter", "OnShowActionFinish"}) {
        // The function runs only once, so it can't disturb the next round. The 40 frames last 0.8
        // seconds, enough for 0.2 seconds in and 0.2 seconds out.
        shop.when[hook] = [&] { shop.CloseWindow(); };
        shop.ShowWindow();
        Run(40);
        EXPECT_EQ(shop.CurUIState(), UIState::Hide) << hook;
        EXPECT_FALSE(shop.GetNode().IsActive()) << hook;
    }
    shop.ForceShowWindow();
    shop.when["OnHideBefore"] = [&] { shop.ForceShowWindow(); };
    shop.ForceCloseWindow();
    EXPECT_EQ(shop.CurUIState(), UIState::Show);
    EXPECT_TRUE(shop.GetNode().IsActive());

    const Ref<VtUIWindow> inventory = Get(Type_::Inventory_main);
    // The window is destroyed by its own hook, while ShowWindow is still running. The Ref then
    // turns false, which a plain reference couldn't show.
    Get(Type_::Inventory_main).when["OnShowAfter"] = [&] { inventory->GetNode().DestroyNow(); };
    inventory->ShowWindow();
    EXPECT_FALSE(inventory);
}

TEST_F(VtUIWindowTest, ItsPiecesMoveInTheirOrderOrTogether) {
    AddWindow("Shop_Main", Piece("First", 1, 0.3f) + Piece("Second", 2, 0.5f));
    AddWindow("Inventory_main", "  TweenOption None\n" + Piece("First", 1, 0.3f) + Piece("Second", 2, 0.5f));
    NotingWindow &inOrder = Get(Type_::Shop_Main), &together = Get(Type_::Inventory_main);
    // One after the other, the pieces take 0.3 + 0.5 = 0.8 seconds, or 40 frames of 0.02 seconds.
    // Together, they take as long as the longer one, 0.5 seconds or 25 frames.
    EXPECT_FLOAT_EQ(inOrder.WidgetShowActionTotalDuration(), 0.8f);
    const auto framesUntil = [](const VtUIWindow& window, UIState state) {
        // The limit of 100 frames lets a stuck window fail the check instead of hanging the test.
        int frames = 0;
        while (window.CurUIState() != state && frames < 100) Engine::Frame(0.02f), ++frames;
        return frames;
    };
    inOrder.ShowWindow();
    EXPECT_NEAR(framesUntil(inOrder, UIState::Show), 40, 1);
    together.ShowWindow();
    EXPECT_NEAR(framesUntil(together, UIState::Show), 25, 1);
    inOrder.CloseWindow();  // by default, the pieces of a closing window move together
    EXPECT_NEAR(framesUntil(inOrder, UIState::Hide), 25, 1);

    // If a window is shown again while it closes, the end of the closing must not hide it.
    together.CloseWindow();
    // Five frames are 0.1 of the 0.5 seconds of closing. The 60 frames below go well past the
    // moment when the closing would have ended.
    Run(5);
    together.ForceShowWindow();
    Run(60);
    EXPECT_EQ(together.CurUIState(), UIState::Show);
}

TEST_F(VtUIWindowTest, NeverStaysHalfShown) {
    AddWindow("Shop_Main", Piece("Body", 0, 0.5f));
    NotingWindow& shop = Get(Type_::Shop_Main);
    shop.ShowWindow();
    shop.StopAll();  // also stops the window's show animation
    Run(1);
    EXPECT_EQ(shop.CurUIState(), UIState::Show);

    shop.CloseWindow();
    shop.GetNode().GetParent()->SetActive(false);  // the camera is switched off while the window closes
    // Together with the frame below, this is 0.12 seconds, less than the animation's 0.5. So the
    // window must reach Hide because its parent was switched off, not because the animation ended.
    Run(5);
    shop.GetNode().GetParent()->SetActive(true);
    Run(1);
    EXPECT_EQ(shop.CurUIState(), UIState::Hide);
    EXPECT_FALSE(shop.GetNode().IsActive());

    shop.GetNode().GetParent()->SetActive(false);
    shop.ShowWindow();
    EXPECT_EQ(shop.CurUIState(), UIState::Show);
}

TEST_F(VtUIWindowTest, TakesTheLooksThatItsCallerOrTheModeWishes) {
    const char* looks = R"(object Top
  VtUISubState
    StateList
      - StateName Window_Show
      - StateName Slot_Item
      - StateName Slot_Price
      - StateName Window_Hide
)";
    AddWindow("Shop_Main", looks);
    VtUIGlobalWindowMgr& windows = Manager();
    VtUISubState& top = *Get(Type_::Shop_Main).GetBelow<VtUISubState>(true);
    windows.ShowWindow(Type_::Shop_Main, true, "Slot_Item");
    EXPECT_EQ(top.LastSubStateName(), "Slot_Item");
    windows.ShowWindow(Type_::Shop_Main, true, "Slot_Price");  // already shown, so only its looks change
    EXPECT_EQ(top.LastSubStateName(), "Slot_Price");
    windows.ShowWindow(Type_::Shop_Main, false);
    EXPECT_EQ(top.LastSubStateName(), "Window_Hide");
    for (const char* nothing : {"None", "", "Unknown"}) {
        windows.ShowWindow(Type_::Shop_Main, true, nothing);
        EXPECT_EQ(top.LastSubStateName(), "Window_Show") << nothing;
        EXPECT_EQ(Get(Type_::Shop_Main).CustomSubState(), "");
        windows.ShowWindow(Type_::Shop_Main, false);
    }
    // The window has no sub-state "Unknown", so it takes "Slot_Item", the sub-state for the UI mode.
    Get(Type_::Shop_Main).SetCustomSubState("Unknown");
    Get(Type_::Shop_Main).SetCustomSubStateByUIMode("Slot_Item");
    Get(Type_::Shop_Main).ShowWindow();
    EXPECT_EQ(top.LastSubStateName(), "Slot_Item");
}

TEST_F(VtUIWindowTest, StaysInTheViewOfItsCamera) {
    AddWindow("ToolTip_String", "object Board\n  UIWidget\n    Width 200\n    Height 100\n");
    NotingWindow& tip = Get(Type_::ToolTip_String);
    tip.ShowWindow();
    Run(1);
    Node& node = tip.GetNode();
    // The board is 200 by 100 units, so its centre must stay 100 and 50 units away from the view's
    // edges. With edges at 360 and 640, 900 becomes 260 and -900 becomes -590.
    for (const auto& [at, kept] : std::vector<std::pair<glm::vec2, glm::vec2>>{
             {{0, 0}, {0, 0}}, {{900, 0}, {260, 0}}, {{-350, -900}, {-260, -590}}}) {
        node.SetLocalPosition({at, 0});
        tip.SetRestrictInCamera();
        EXPECT_NEAR(node.GetLocalPosition().x, kept.x, 0.01f);
        EXPECT_NEAR(node.GetLocalPosition().y, kept.y, 0.01f);
    }
}

TEST_F(VtUIWindowTest, ButtonsShowWindowsByName) {
    AddWindow("Shop_Main", "object Exit\n  VtUIWindowHandler\n    WaitSeconds 0.5\n");
    AddWindow("Console_Log");
    VtUIGlobalWindowMgr::AllowDeveloperWindows = false;
    Manager();
    VtUIWindowHandler& button = Node::Create("Button").Add<VtUIWindowHandler>();
    button.windowName = "Shop_Main";
    button.CurrentType_Toggle();
    EXPECT_THAT(Shown(), ElementsAre(Type_::Shop_Main));
    button.ParentWindow_Hide();  // the button lies in no window
    button.windowName = "Console_Log";
    button.CurrentType_Show();
    EXPECT_THAT(Shown(), ElementsAre(Type_::Shop_Main));
    Get(Type_::Shop_Main).GetBelow<VtUIWindowHandler>()->ParentWindow_Hide();
    EXPECT_THAT(Shown(), ElementsAre(Type_::Shop_Main));
    // The button waits 0.5 seconds before it hides its window, and 30 frames are 0.6 seconds.
    Run(30);
    EXPECT_THAT(Shown(), ElementsAre());
    // This static setting outlives the test, so it is set back for the others.
    VtUIGlobalWindowMgr::AllowDeveloperWindows = true;
}
