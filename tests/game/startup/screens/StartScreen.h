// The fixture for tests of the game's first screens. It loads the real content, and taps like a player.
#pragma once

#include <gmock/gmock.h>

#include "core/state/VtGameStatus.h"
#include "data/store/VtGameDataMgr.h"
#include "data/text/VtFreeBundleDataManager.h"
#include "engine/gfx/Screen.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"
#include "engine/ui/BeginScreen.h"
#include "engine/ui/Button.h"
#include "engine/ui/TouchPlayer.h"
#include "game/startup/screens/CDLoading.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/eVtUISubState.h"
#include "generated/enums/Ref_MessageBox.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/common/VtUIMessageBox.h"
#include "ui/render/Content.h"
#include "ui/window/VtUIMode.h"

class StartScreen : public testing::Test {
protected:
    void SetUp() override {
        BeginScreen();
        content.emplace();
        for (const char* bundle : {"raw_Atlas", "UI", "Singleton_CustomLoadingWindow", "sp_com01", "sp_objs"})
            content->Open(bundle);
        VtFreeBundleDataManager::Get();  // loads the texts of the start-up
        VtGameDataMgr::Get()->Init();
        VtGameStatus::Set(eVtGameStatus::Prologue);
        VtUIMode::Init(eVtUIMode::None);
        common = VtUIGlobalCommon::Get();
        ASSERT_TRUE(common);
        Run(2);
    }
    void TearDown() override {
        Touch::Reset();
        VtGameStatus::Set(eVtGameStatus::None);
        Engine::Reset();
        content.reset();
    }

    static void Run(int frames, float seconds = 0.05f) {
        for (int i = 0; i < frames; ++i) Engine::Frame(seconds);
    }
    // Taps the part at this path in a window. Then runs some frames, so that the screen can react.
    static void Tap(const Component* window, const char* path) {
        ASSERT_TRUE(window);
        Node* part = window->GetNode().Find(path);
        ASSERT_TRUE(part) << path;
        TouchPlayer().Tap(*part);
        Run(12);
    }
    // Answers the message box with this id. Returns false if it isn't shown.
    bool Answer(Ref_MessageBox id, bool yes) {
        VtUIMessageBox* box = common->GetMsgBox(id);
        if (!box) return false;
        TouchPlayer().Tap((yes ? box->m_Type2_Button_Ok : box->m_Type2_Button_Cancel)->GetNode());
        Run(12);
        return true;
    }

    std::optional<Content> content;
    Ref<VtUIGlobalCommon> common;
};
