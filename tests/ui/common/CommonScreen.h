// A fixture that has VtUIGlobalCommon with the real content, on a screen of 720 by 1280.
#pragma once

#include <gmock/gmock.h>

#include "core/state/VtGameReset.h"
#include "data/store/VtGameDataMgr.h"
#include "data/text/VtFreeBundleDataManager.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Screen.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"
#include "engine/ui/BeginScreen.h"
#include "engine/ui/Label.h"
#include "engine/ui/TouchPlayer.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_FieldGroup.h"
#include "generated/enums/Type_LoadingType.h"
#include "generated/enums/Type_MessageBoxResult.h"
#include "ui/common/VtUIBackButtonHandler.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/common/VtUIMessageBox.h"
#include "ui/render/Content.h"
#include "ui/window/VtUIMode.h"

using UIState = VtUIWindow::UIState;
using Result = Type_MessageBoxResult;
using BoxKind = Type_MessageBoxKind;

// The layouts need some classes of src/game. The classes below replace them in tests.
class LoadingContext final : public Context {
    CLASS_TYPE(LoadingContext)

public:
    OBSERVABLE(float, CurPercent, 0)
    OBSERVABLE(float, MaxPercent, 100)
    OBSERVABLE(std::string, TipDesc, "")
    OBSERVABLE(std::string, VersionText, "")
    OBSERVABLE(std::string, NetworkConnectionType, "wifi")
};

// Stands in for the loading window: it records the calls it gets, and passes progress to its
// context.
class VtUIWindowLoading final : public VtUILoadingWindow {
    CLASS_TYPE(VtUIWindowLoading)

public:
    // Static, so a test can read the calls without having the window, even after it is gone. SetUp
    // clears it for each test.
    static inline std::vector<std::string> told;
    std::shared_ptr<LoadingContext> model = std::make_shared<LoadingContext>();
    // The one pair of fields for which IsForVisit says yes. A test sets them to make a move count
    // as a visit.
    Ref_FieldGroup from = Ref_FieldGroup::Max, to = Ref_FieldGroup::Max;

    void OnAwakeUI() override { SetContext(model); }
    void InitByLoadingScene(eVtSceneType, Type_LoadingType type) override {
        told.push_back(type == Type_LoadingType::VISITFILED ? "Init visit" : "Init start");
    }
    // Progress comes as a fraction, and the context counts up to MaxPercent, 100. So 0.25 becomes
    // 25.
    void SetProgressValue(float value) override { model->SetCurPercent(value * 100); }
    Routine OnAfterLoadingBeforeHide() override {
        told.push_back("Before hide");
        co_return;
    }
    bool IsForVisit(Ref_FieldGroup a, Ref_FieldGroup b) const override { return a == from && b == to; }
};

class VtUIWindowPermissionPopup final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowPermissionPopup)

public:
    void OnButton_Ok() { CloseWindow(); }
};

class CommonScreen : public testing::Test {
protected:
    // The order matters: the screen comes first, then the content bundles, texts and game data,
    // and only then VtUIGlobalCommon, which is built on them. The hooks lead message boxes and the
    // quit question to it.
    void SetUp() override {
        BeginScreen();
        content.emplace();
        for (const char* bundle : {"raw_Atlas", "UI"}) content->Open(bundle);
        VtFreeBundleDataManager::Get();  // loads the texts of the start-up
        Hooks::messageBoxes = VtUIGlobalCommon::GetMessageBoxes;
        Hooks::showQuitMessage = VtUIGlobalCommon::ShowQuitMessage;
        VtGameDataMgr::Get()->Init();
        VtUIMode::Init(eVtUIMode::None);
        VtUIWindowLoading::told.clear();
        common = VtUIGlobalCommon::Get();
        ASSERT_TRUE(common);
        // Lets the new nodes go through two frames before the test begins.
        Run(2);
    }
    // Takes things down from the top: input, then the scene, then the game's state. The content
    // goes last, after what was built from it.
    void TearDown() override {
        Touch::Reset();
        Engine::Reset();
        VtGameReset::Clear(VtGameReset::Application);
        content.reset();
    }

    static void Run(int frames, float seconds = 0.05f) {
        for (int i = 0; i < frames; ++i) Engine::Frame(seconds);
    }
    static void Tap(const Component* part) {
        // A failure here ends only Tap, not the test that called it. The test goes on without the
        // touch.
        ASSERT_TRUE(part);
        TouchPlayer().Tap(part->GetNode());
    }
    // The frame after each event lets the engine take it in. The back key is polled by hand while
    // it is down, and then released, so that the next call is a new press.
    static void StrikeBack() {
        Touch::Feed({.kind = InputEvent::Kind::KeyDown, .key = Key::Back});
        Engine::Frame(0.02f);
        VtUIBackButtonHandler::PollBackKey();
        Touch::Feed({.kind = InputEvent::Kind::KeyUp, .key = Key::Back});
        Engine::Frame(0.02f);
    }
    // Presses the back key, and waits, since a second press in quick succession is ignored.
    static void PressBack() {
        StrikeBack();
        // Ten frames of 0.05 make half a second on the engine's clock.
        Run(10);
    }
    // A callback that records the player's answer.
    VtUIMessageBox::ReceiveFun Note() {
        // The callback holds a pointer to the fixture, so it may only be called while the test
        // exists. Answers are kept in the order they come.
        return [this](VtUIMessageBox*, Result result) { answers.push_back(result); };
    }
    VtUIMessageBox* Ask(BoxKind kind, const std::string& text, bool ignoreBackButton = false) {
        return common->MsgBox(kind, text, ignoreBackButton, {}, Note());
    }

    // Optional, so that SetUp can create it after BeginScreen and TearDown can destroy it after
    // the engine's reset.
    std::optional<Content> content;
    Ref<VtUIGlobalCommon> common;
    std::vector<Result> answers;
};
