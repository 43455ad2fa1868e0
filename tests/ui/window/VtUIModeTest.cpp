/*
 * Tests the stack of UI modes, each of which stands for a set of windows. Begin() puts a mode on
 * top and End() takes it away; both turn the difference between the old and the new set into one
 * batch, so windows change some frames later while VtUIMode::Current() changes at once. The
 * fixture listens for finished batches and stores the key, the current mode and the ended mode in
 * `changes`. Tests start with Room at the bottom and an empty list. Last() runs some frames and
 * expects exactly one change, so earlier ones have to be cleared first.
 */
#include "core/Hooks.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/eVtWindowType.h"
#include "ui/widgets/VtUIButton.h"
#include "ui/widgets/VtUISubState.h"
#include "ui/window/VtUIHandlers.h"
#include "WindowScreen.h"

using Type_ = eVtWindowType;
using Mode = eVtUIMode;
using testing::Not, testing::StartsWith;

namespace {

struct VtUIModeTest : WindowScreen {
    void SetUp() override {
        WindowScreen::SetUp();
        for (const char* name :
             {"Room_Hud_Top", "Room_Hud_Menu", "Profile_Main", "Shop_Main", "Inventory_main", "Quest_main"})
            AddWindow(name);
        // The question mark makes the profile belong to Room without being shown by default: Room
        // opens with just the two other windows.
        AddMode("Room", {"Room_Hud_Top", "Room_Hud_Menu", "?Profile_Main"});
        AddMode("Shop_Main", {"Room_Hud_Top", "Shop_Main"});
        AddMode("Inventory", {"Inventory_main"});
        AddMode("Quest", {"Quest_main"});
        VtUIGlobalWindowMgr::OnEvent_ShowHideBatchProcessingAfter.Add(
            [this](const std::string& key, const VtUIModeArgs& args) {
                changes.push_back({key, args.CurrentMode, args.EndMode});
            });
        Manager();
        VtUIMode::Init(Mode::Room);
        VtUIMode::Begin(Mode::Room);
        // Drops the change made by opening Room, so that tests see only their own.
        changes.clear();
    }
    void TearDown() override {
        // The listener captures this fixture and is stored in a static event, so it must go before
        // the fixture does.
        VtUIGlobalWindowMgr::OnEvent_ShowHideBatchProcessingAfter.Clear();
        WindowScreen::TearDown();
    }
    struct Change {
        std::string key;
        Mode current, ended;
        bool operator==(const Change&) const = default;
    };
    // The only change of the screen since the last call.
    Change Last() {
        Run(5);
        EXPECT_EQ(changes.size(), 1u);
        // After a failed expectation the list may be empty, and back() must not be called on it; a
        // default Change is returned instead. exchange() empties the list for the next call.
        return changes.empty() ? Change() : std::exchange(changes, {}).back();
    }
    std::vector<Change> changes;
};

}  // namespace

TEST_F(VtUIModeTest, EachModeShowsItsWindowsAndGivesTheScreenBack) {
    EXPECT_THAT(Shown(), ElementsAre(Type_::Room_Hud_Top, Type_::Room_Hud_Menu));
    Manager().ShowWindow(Type_::Profile_Main, true);
    Manager().ShowWindow(Type_::Quest_main, true);
    EXPECT_TRUE(VtUIMode::Begin(Mode::Shop_Main));
    // The key is the name of the mode that is now on top. No mode has ended, so the last field is
    // None.
    EXPECT_EQ(Last(), (Change{"Shop_Main", Mode::Shop_Main, Mode::None}));
    EXPECT_THAT(Shown(), ElementsAre(Type_::Room_Hud_Top, Type_::Shop_Main));

    // The profile and the quest window were open before. Only the profile opens again, because it belongs to the mode
    // Room.
    VtUIMode::End(Mode::Shop_Main);
    // After an End(), the key names the mode that comes back, not the one that ended.
    EXPECT_EQ(Last(), (Change{"Room", Mode::Room, Mode::Shop_Main}));
    EXPECT_THAT(Shown(), ElementsAre(Type_::Room_Hud_Top, Type_::Room_Hud_Menu, Type_::Profile_Main));
    EXPECT_EQ(VtUIMode::EndMode, Mode::Shop_Main);

    VtUIMode::ForceEnd();  // the mode at the bottom stays
    EXPECT_THAT(VtUIMode::Array(), ElementsAre(Mode::Room));
    EXPECT_TRUE(changes.empty());
    VtUIMode::Begin(Mode::HideAll);  // this mode isn't in the table, so it shows nothing
    Run(5);
    EXPECT_THAT(Shown(), ElementsAre());
}

TEST_F(VtUIModeTest, WhatTheBottomModeOpensByHandComesBackOverAnyMode) {
    VtUIMode::Begin(Mode::Shop_Main);
    Run(5);
    // Both windows are opened while Shop_Main is on top. Room at the bottom lists the profile, so
    // the profile returns with Shop_Main's windows, while the quest window is listed by neither
    // mode and stays closed.
    Manager().ShowWindow(Type_::Profile_Main, true);
    Manager().ShowWindow(Type_::Quest_main, true);
    VtUIMode::Begin(Mode::Inventory);
    Run(5);
    EXPECT_THAT(Shown(), ElementsAre(Type_::Inventory_main));
    VtUIMode::End(Mode::Inventory);
    Run(5);
    EXPECT_THAT(Shown(), ElementsAre(Type_::Room_Hud_Top, Type_::Profile_Main, Type_::Shop_Main));
    VtUIMode::Begin(Mode::Inventory);
    Run(5);
    VtUIMode::Begin(Mode::Shop_Main);  // unlike End, Begin doesn't reopen the profile window
    Run(5);
    EXPECT_THAT(Shown(), ElementsAre(Type_::Room_Hud_Top, Type_::Shop_Main));
}

TEST_F(VtUIModeTest, AModeThatIsLeftAgainDuringItsReturnLosesNoWindow) {
    Manager().ShowWindow(Type_::Profile_Main, true);
    VtUIMode::Begin(Mode::Shop_Main);
    Run(5);
    VtUIMode::End(Mode::Shop_Main);
    // End() has noted that the profile should return, but no frame has run since. The note must
    // survive this Begin(), so that the next return to Room still opens the profile.
    VtUIMode::Begin(Mode::Inventory);  // the profile window hasn't reopened yet
    Run(5);
    VtUIMode::End(Mode::Inventory);
    Run(5);
    EXPECT_THAT(Shown(), ElementsAre(Type_::Room_Hud_Top, Type_::Room_Hud_Menu, Type_::Profile_Main));
}

TEST_F(VtUIModeTest, NoWindowComesInBetweenTwoModes) {
    VtUIMode::Begin(Mode::Inventory);
    Run(5);
    // Discards the events of the preparation.
    Told();
    VtUIMode::End(Mode::Inventory);
    // Follows in the same frame. Room is on top for a moment, but its windows must not be opened
    // and closed again in between.
    VtUIMode::Begin(Mode::Quest);
    Run(5);
    for (const std::string& event : Told()) EXPECT_THAT(event, Not(StartsWith("Room_Hud"))) << "the room was shown";
    EXPECT_THAT(Shown(), ElementsAre(Type_::Quest_main));
}

// The profile opens while the inventory waits for the shop to open. The inventory must not hide the profile.
TEST_F(VtUIModeTest, AWindowThatIsShownWithAModeStaysAlsoWhenTheModeHasToWait) {
    VtUIWindow* profile = Manager().GetWindow(Type_::Profile_Main);
    VtUIMode::Begin(Mode::Shop_Main);
    // One frame is too short for the shop to open, so the next mode has to wait for it.
    Run(1);
    VtUIMode::Begin(Mode::Inventory);
    profile->ShowWindow();
    Run(5);
    EXPECT_THAT(Shown(), ElementsAre(Type_::Profile_Main, Type_::Inventory_main));
}

TEST_F(VtUIModeTest, AModeIsOnTheStackOnce) {
    VtUIMode::Begin(Mode::Shop_Main);
    VtUIMode::Begin(Mode::Inventory);
    Run(5);
    changes.clear();
    EXPECT_TRUE(VtUIMode::Begin(Mode::Shop_Main));  // Shop_Main is right below Inventory, so only Inventory ends
    EXPECT_EQ(Last(), (Change{"Shop_Main", Mode::Shop_Main, Mode::Inventory}));
    VtUIMode::Begin(Mode::Inventory);
    VtUIMode::Begin(Mode::Quest);
    Run(5);
    changes.clear();
    EXPECT_TRUE(VtUIMode::Begin(Mode::Shop_Main));  // already on the stack, so this ends all modes above it
    // Two modes have ended, Quest and Inventory, and in that case none of them is named as the
    // ended one.
    EXPECT_EQ(Last(), (Change{"Shop_Main", Mode::Shop_Main, Mode::None}));
    EXPECT_THAT(VtUIMode::Array(), ElementsAre(Mode::Shop_Main, Mode::Room));
    // Replaces whatever lies above the bottom mode. Shop_Main was at the bottom before and Room is
    // there afterwards, so the order below is worth checking as well.
    VtUIMode::SecondMode(Mode::Inventory);
    EXPECT_EQ(Last(), (Change{"VtUIMode.EndList<Room,Inventory>", Mode::Inventory, Mode::None}));
    EXPECT_THAT(VtUIMode::Array(), ElementsAre(Mode::Inventory, Mode::Room));
    // Ends the listed modes in one change. Just one mode goes here, so it is named as the ended
    // one.
    VtUIMode::EndList(VtUIMode::none, {Mode::Inventory});
    EXPECT_EQ(Last(), (Change{"VtUIMode.EndList<Inventory>", Mode::Room, Mode::Inventory}));
    EXPECT_FALSE(VtUIMode::Begin(Mode::None));
    // The name has to match exactly: "Room" is a mode, "room" is not.
    EXPECT_FALSE(VtUIMode::Begin("room"));
}

TEST_F(VtUIModeTest, AnOuterBatchMayHaveTheNameOfAMode) {
    {
        // The outer batch shares its key with a mode that begins and ends inside it. It must not
        // be closed by that mode's own batch, so one change arrives, with the outer key and the
        // outer arguments.
        VtUIBatch batch("Inventory", {Mode::Quest});
        VtUIMode::Begin(Mode::Inventory);
        VtUIMode::End(Mode::Inventory);
        VtUIMode::Begin(Mode::Quest, VtUIMode::useWindowTask);
    }
    EXPECT_EQ(Last(), (Change{"Inventory", Mode::Quest, Mode::None}));
    EXPECT_THAT(Shown(), ElementsAre(Type_::Quest_main));
}

TEST_F(VtUIModeTest, AModesWindowsMayWaitForTheQueue) {
    // The group is open but isn't playing yet, so tasks added to it wait.
    VtTask::BeginTaskGroup("Test", nullptr);
    VtUIMode::Begin(Mode::Shop_Main, VtUIMode::useModeTask);
    // The stack changes at once; just the windows are left to the queue.
    EXPECT_EQ(VtUIMode::Current(), Mode::Shop_Main);
    Run(3);
    EXPECT_TRUE(changes.empty());
    VtTask::PlayTaskGroup("Test");
    EXPECT_EQ(Last(), (Change{"Shop_Main", Mode::Shop_Main, Mode::None}));
}

TEST_F(VtUIModeTest, HiddenWindowsAreDestroyedOnSmallDevices) {
    VtUIGlobalWindowMgr::UseDestroyUIPrefab = true;
    VtUIMode::Begin(Mode::Shop_Main);
    Run(5);
    VtUIMode::End(Mode::Shop_Main);
    Run(5);
    // The shop's window is destroyed once it is hidden. The menu was hidden in between too, but
    // Room has shown it again, so it exists.
    EXPECT_FALSE(Manager().IsHaveWindow(Type_::Shop_Main));
    EXPECT_TRUE(Manager().IsHaveWindow(Type_::Room_Hud_Menu));
    VtUIGlobalWindowMgr::UseDestroyUIPrefab = false;
}

TEST_F(VtUIModeTest, ButtonsBeginModesAndATutorialChoosesTheButton) {
    // Created inactive, so that the mode's name is set before the component wakes up.
    VtUIModeHandler& button = Node::CreateInactive("ShopButton").Add<VtUIModeHandler>();
    button.modeName = "Shop_Main";
    button.GetNode().SetActive(true);
    Hooks::tutorialButtonClick = [](const std::string&) {};
    Constants::IsStartTutorial = true;
    // The tutorial waits for another button, so this click must not change the mode.
    Constants::TUTO_Target_ButtonName = "QuestButton";
    button.BeginMode();
    EXPECT_EQ(VtUIMode::Current(), Mode::Room);
    Constants::TUTO_Target_ButtonName = "ShopButton";
    // Clicks are stopped in general, but the button that the tutorial asks for must still work.
    VtTutorialState::IsStopClick = true;
    VtUIButton& touched = button.GetNode().Add<VtUIButton>();
    touched.onClick.Add({&button, &VtUIModeHandler::BeginMode});
    touched.OnClick();
    EXPECT_EQ(VtUIMode::Current(), Mode::Shop_Main);
    EXPECT_EQ(Constants::TUTO_Target_ButtonName, "");  // the tutorial's step is done
    VtTutorialState::IsStopClick = false;

    // While the tutorial refuses clicks, a click doesn't switch a toggle. After the tutorial, each click switches it.
    Node& piece = Node::CreateInactive("Piece");
    piece.Add<VtUISubState>().StateList = {VtUISubStateData("Toggle_On"), VtUISubStateData("Toggle_Off")};
    VtUISubStateHandler& handler = piece.Add<VtUISubStateHandler>();
    handler.HandlerType = VtUISubStateHandler::eHandlerType::ToggleSubState;
    piece.SetActive(true);
    handler.OnClick();
    // The tutorial is still running and its target name is empty now, so the click is refused and
    // no state has been set.
    EXPECT_EQ(piece.Get<VtUISubState>()->LastSubStateName(), "");
    Constants::IsStartTutorial = false;
    // Without a state so far, the toggle counts as being on, the first in its list. The first
    // click therefore gives Toggle_Off.
    for (const char* next : {"Toggle_Off", "Toggle_On", "Toggle_Off"}) {
        handler.OnClick();
        EXPECT_EQ(piece.Get<VtUISubState>()->LastSubStateName(), next);
    }
    // The hook is global and is taken back for later tests.
    Hooks::tutorialButtonClick = nullptr;
}

TEST_F(VtUIModeTest, ALookComesWithItsAnimationsAndEndsOnce) {
    Node& piece = Node::Create("Piece");
    VtUISubState& looks = piece.Add<VtUISubState>();
    // Builds a child of `piece` with an animation that starts 0.1 seconds after its object is
    // enabled. It is left inactive, so that the state is what starts it.
    const auto addObject = [&](const char* name, float seconds) {
        layouts[name] = std::string(
                            "VtUITweenAnimPlayer\n  selfEnableDelaySeconds 0.1\n  self_EnableData\n    UseData true\n  "
                            "  calculateType Scale\n"
                            "    CurrentToFrom true\n    Duration ") +
                        std::to_string(seconds) + "\n";
        Node& made = Template::Read(name, layouts[name])->Copy(&piece);
        made.SetActive(false);
        return Ref<Node>(made);
    };
    const Ref<Node> gift = addObject("Gift", 0.3f);
    Node& plain = Node::Create("Plain", &piece);
    VtUISubStateData open("Open"), closed("Closed");
    open.StateObjects.push_back(VtUISubStateObj(gift.Get()));
    open.StateObjects.push_back(VtUISubStateObj(&plain));
    // This state switches the gift on, which starts its animation, and switches the plain object
    // off.
    open.StateObjects[0].mObjState = VtUISubStateObj::eObjState::SelfEnable;
    open.StateObjects[1].mObjState = VtUISubStateObj::eObjState::InActive;
    // Notes whether the objects already have their new state when the change is announced. They
    // must, as listeners may rely on it.
    open.onStateChange.Add(
        [&] { told.push_back(gift->IsActive() && !plain.IsActive() ? "laid out" : "not laid out"); });
    open.onStateChangeComplete.Add([] { told.push_back("open"); });
    closed.onStateChangeComplete.Add([] { told.push_back("closed"); });
    // The list takes copies, so the objects and listeners have to be added before this line.
    looks.StateList = {open, closed};
    Told();

    EXPECT_FALSE(looks.SetState("Unknown"));
    EXPECT_TRUE(looks.SetState("Open"));
    EXPECT_FALSE(plain.IsActive());
    // The delay of 0.1 and the duration of 0.3 seconds make 0.4, which falls between the 19th and
    // the 21st frame. The state is complete only when the gift's animation has ended.
    Run(19);
    EXPECT_THAT(Told(), ElementsAre("laid out"));
    Run(2);
    EXPECT_THAT(Told(), ElementsAre("open"));
    // Setting "Closed" must cancel the scheduled call that completes "Open". If this call ran while `piece` is
    // inactive, it would show the gift again.
    gift->SetActive(false);
    looks.SetState("Open");
    looks.SetState("Closed");
    piece.SetActive(false);
    gift->SetActive(false);
    Run(40);
    // "Closed" has no objects to wait for and completes. "open" must be missing, because that
    // state was replaced before its animation ended.
    EXPECT_THAT(Told(), ElementsAre("laid out", "closed"));
    EXPECT_FALSE(gift->IsActive());
}
