// Tests the game's own tables of windows and modes.
#include "engine/base/Log.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/eVtUISubState.h"
#include "generated/enums/eVtWindowType.h"
#include "ui/render/Content.h"
#include "ui/tween/VtUITweenAnimManager.h"
#include "ui/tween/VtUITweenAnimPlayer.h"
#include "ui/window/VtUIWindowBalloonDialog.h"
#include "WindowScreen.h"

namespace {
// Runs on the real content instead of layouts written by the tests, with a clock that moves only
// when a test asks for a frame.
struct UITablesTest : testing::Test {
    void SetUp() override {
        Clock::Manual::Begin();
        Engine::Reset();
        Screen::SetSize({720, 1280});
        VtUIMode::Init(eVtUIMode::None);
        content.emplace();
        told.clear();
    }
    void TearDown() override {
        // The engine's objects go before the content from which they were loaded.
        Engine::Reset();
        content.reset();
    }
    // Whether the window's class is in this test program. Most windows are in libraries that the program doesn't use.
    bool IsClassHere(eVtWindowType type) {
        // The type must be in the table, as the entry is used without a check.
        const std::string& path =
            VtUIGlobalWindowMgr::Get()->GetWindowData(TypeOf<eVtWindowType>().NameOf(int(type)))->PrefabName;
        const Ref<Template> layout = content->Open("UI")->Load<Template>(path);
        // A layout that can't be loaded counts as present, so that the caller checks its window
        // and fails instead of skipping it. A layout that loads without a VtUIWindow is one whose
        // class isn't linked in.
        return !layout || layout->Has<VtUIWindow>();
    }

    std::optional<Content> content;
};
}  // namespace

TEST_F(UITablesTest, EveryWindowAndModeIsThere) {
    VtUIGlobalWindowMgr* windows = VtUIGlobalWindowMgr::Get();
    ASSERT_TRUE(windows);
    for (const EnumValue& type : TypeOf<eVtWindowType>().values) {
        // 0 is None, which needs no entry.
        if (type.value == 0) continue;
        const VtUIWindowData* data = windows->GetWindowData(type.name);
        // Stops the test here, because the next lines read the entry.
        ASSERT_TRUE(data) << type.name;
        EXPECT_EQ(int(data->WindowType), type.value) << type.name;
        EXPECT_FALSE(data->PrefabName.empty()) << type.name;
    }
    for (const EnumValue& mode : TypeOf<eVtUIMode>().values)
        if (mode.value != 0) EXPECT_TRUE(windows->GetModeData(eVtUIMode(mode.value))) << mode.name;
    EXPECT_FALSE(windows->Mode_Have_WindowType_None());
    for (const eVtUIMode home : {eVtUIMode::Room, eVtUIMode::Friend_home, eVtUIMode::Guild_Joined, eVtUIMode::Square,
                                 eVtUIMode::SubRoom_Edit_Menu, eVtUIMode::AccountCreate})
        EXPECT_TRUE(windows->GetModeData(home)->HaveWindowType());
}

TEST_F(UITablesTest, AWindowWithoutALayoutIsReported) {
    VtUIGlobalWindowMgr* windows = VtUIGlobalWindowMgr::Get();
    // Changes the manager's entry in memory, so the lookup of the window succeeds and the loading
    // of its layout is what fails.
    windows->GetWindowData("Room_object_flip")->PrefabName = "Windows/Missing";
    std::vector<std::string> errors;
    // The text is copied, because the line belongs to the log. Contains() below allows for further
    // messages about the same failure.
    const LogReceiver receiver([&](const LogLine& line) { errors.emplace_back(line.text); });
    EXPECT_FALSE(windows->GetWindow<NotingWindow>(eVtWindowType::Room_object_flip));
    EXPECT_THAT(errors, testing::Contains("The window Room_object_flip has no layout"));
}

TEST_F(UITablesTest, CharactersSpeakInBalloons) {
    using Status = VtUIWindowBalloonDialog::eDialogStatus;
    ASSERT_TRUE(VtUIGlobalWindowMgr::Get() && VtUITweenAnimManager::Get());  // Get() creates the camera and animations
    VtUIGlobalDialogMgr* dialogs = VtUIGlobalDialogMgr::Get();
    ASSERT_TRUE(dialogs);
    // Advances in frames of 0.05 seconds rather than in one leap, so that animations and the
    // status changes that follow them can run one after another.
    const auto run = [](float seconds) {
        for (float passed = 0; passed < seconds; passed += 0.05f) Engine::Frame(0.05f);
    };
    for (const auto kind : {VtUIGlobalDialogMgr::ePrefabKind::Dialog01, VtUIGlobalDialogMgr::ePrefabKind::Dialog02}) {
        const Ref<VtUIWindowBalloonDialog> balloon = dialogs->Spawn_Dialog(kind);
        ASSERT_TRUE(balloon && balloon->Label_Name && balloon->Label_Dialog && balloon->EmotionIcon);
        run(0.5f);
        EXPECT_EQ(balloon->CurrentDialogStatus(), Status::None);
        // The node of the first tween player is the speech bubble. It must stay hidden until there
        // is a text.
        const Node& bubble = balloon->Dialog_TweenPlayerList.at(0)->GetNode();
        EXPECT_FALSE(bubble.IsActiveInScene());

        int taps = 0;
        // The status is ShowAction while the bubble opens and Show once it is open. A tap on the
        // open bubble runs the handler.
        balloon->SetDialogText(eVtUISubState::Dialog_Normal, "Good morning!", 2, [&] { ++taps; });
        EXPECT_EQ(balloon->CurrentDialogStatus(), Status::ShowAction);
        run(0.5f);
        EXPECT_EQ(balloon->CurrentDialogStatus(), Status::Show);
        TouchPlayer().Tap(bubble);
        EXPECT_EQ(taps, 1);
        // A new text only changes the speech balloon's words. Without a handler, the balloon lets taps through.
        balloon->SetDialogText(eVtUISubState::Dialog_Visitor, "It is late.", 1);
        EXPECT_EQ(balloon->CurrentDialogStatus(), Status::Show);
        EXPECT_EQ(balloon->Label_Dialog->GetText(), "It is late.");
        TouchPlayer().Tap(bubble);
        EXPECT_EQ(taps, 1);
        // The second text asked for 1 second. After 1.5 seconds that time and the closing
        // animation are over.
        run(1.5f);
        EXPECT_EQ(balloon->CurrentDialogStatus(), Status::Hide);
        EXPECT_FALSE(bubble.IsActiveInScene());

        // The first kind closes with true and the second with false; the balloon must leave the
        // scene either way, which empties the Ref.
        balloon->CloseBalloon(kind == VtUIGlobalDialogMgr::ePrefabKind::Dialog01);
        run(0.5f);
        EXPECT_FALSE(balloon);  // back in the pool
    }
}

TEST_F(UITablesTest, AllModesOpenAndLeaveNothingBehind) {
    VtUIGlobalWindowMgr* windows = VtUIGlobalWindowMgr::Get();
    ASSERT_TRUE(windows);
    // Opens the modes one after another on top of Room and returns the number of objects alive at
    // the end.
    const auto visitAll = [&] {
        VtUIMode::Init(eVtUIMode::Room);
        VtUIMode::Begin(eVtUIMode::Room);
        for (const EnumValue& mode : TypeOf<eVtUIMode>().values) {
            if (mode.value < 2) continue;  // skips None and Room; Room is open already
            EXPECT_TRUE(VtUIMode::Begin(eVtUIMode(mode.value))) << mode.name;
            // Runs at least 3 frames and at most 60, which is 3 seconds. In between it stops as
            // soon as no batch is pending: with a start number of 8, that is when the complete
            // number reaches 7.
            for (int i = 0;
                 i < 60 && (i < 3 || VtUIWindow::mUICompleteBatchingNumber + 1 < VtUIWindow::mUIStartBatchingNumber);
                 ++i)
                Engine::Frame(0.05f);
            for (const VtUIModeWindowInfo& info : windows->GetModeData(eVtUIMode(mode.value))->ShowWindowInfos)
                if (IsClassHere(info.WindowType))
                    EXPECT_EQ(windows->IsShowWindow(info.WindowType), info.IsDefaultShow) << mode.name;
            // Ends the mode before the next one begins, so that the stack goes back to Room and
            // doesn't grow.
            VtUIMode::End(eVtUIMode(mode.value));
        }
        // Gives closing animations and delayed destruction 3 seconds, or leftovers would be
        // counted as alive.
        for (int i = 0; i < 60; ++i) Engine::Frame(0.05f);
        return Object::CountAlive();
    };
    // The first round may create objects that are meant to stay, such as managers and pooled
    // pieces. Just the growth in a second round would be a leak, so the counts must be equal.
    const size_t afterOnce = visitAll();
    EXPECT_EQ(visitAll(), afterOnce);
}
