// For tests that load the baked content from its bundles without playing the start of the game. An error in the log
// makes the test fail.
#pragma once

#include <gtest/gtest.h>

#include "core/state/VtGameReset.h"
#include "engine/base/Log.h"
#include "engine/device/TempFolder.h"
#include "engine/gfx/Drawing.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"
#include "engine/scene/MainThread.h"
#include "game/field/sprites/VtKit2dMaterialMgr.h"
#include "game/startup/content/VtAssetBundlesMgr.h"
#include "game/startup/content/VtUtilBundle.h"

class RenderTest : public testing::Test {
protected:
    static constexpr float FrameSeconds = 0.05f;

    RenderTest() {
        Clock::Manual::Begin();
        Workers::SetSynchronous(true);
        Engine::Reset();
        Drawing::Install();
        Assets::UseBuiltIn(CONTENT_PACKS "/builtin");
        UseBundles(CONTENT_PACKS);
    }
    ~RenderTest() override {
        Engine::Reset();
        VtGameReset::Clear(VtGameReset::Content);
        VtAssetBundlesMgr::DestroyAllAssetBundle();
        Assets::Reset();
        Asset::DestroyUnused();
        VtKit2dMaterialMgr::LoadType = VtKit2dMaterialMgr::eLoadType::Normal;
        VtKit2dMaterialMgr::UnLoadWaitSeconds = 1;
        VtKit2dMaterialMgr::AllowMaterialForceUnLoad = false;
        Workers::SetSynchronous(false);
        Clock::Manual::End();
    }

    // Opens the bundles of a folder and holds them, as the game does.
    static void UseBundles(const std::string& packs) {
        VtAssetBundlesMgr::DestroyAllAssetBundle();
        VtAssetBundlesMgr::BaseDownloadingURL = packs;
        VtAssetBundlesMgr::Initialize(VtAssetBundlesMgr::ManifestName);
        VtUtil::BeginAssetBundleAll(false);
    }
    static void Frames(int count) {
        for (int i = 0; i < count; ++i) Engine::Frame(FrameSeconds);
    }
    static void Pass(float seconds) { Frames(int(std::lround(seconds / FrameSeconds))); }

    TempFolder folder;
    LogReceiver errors{[](const LogLine& line) {
        if (line.level == LogLevel::Error || line.level == LogLevel::Exception) ADD_FAILURE() << line.text;
    }};
};
