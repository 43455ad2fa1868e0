// The whole game from its first scene on, without a window: real bundles, real sockets, and a player who taps and
// answers.
#pragma once

#include <gmock/gmock.h>

#include "core/VtGameStatus.h"
#include "core/VtTaskGroupManager.h"
#include "data/DataTable.h"
#include "data/VtSqliteDBMgr.h"
#include "engine/asset/Assets.h"
#include "engine/base/Log.h"
#include "engine/device/TempFolder.h"
#include "engine/gfx/Screen.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"
#include "engine/ui/Touch.h"
#include "game/server/VtGameServerMessage.h"
#include "game/startup/content/VtAssetBundlesMgr.h"
#include "game/startup/VtGlobalGameStatusMgr.h"
#include "generated/enums/Ref_FreeBundleString.h"
#include "net/VtGameServer.h"
#include "net/VtNetwork.h"
#include "standin/platform/StandInDevice.h"
#include "standin/world/LocalWorld.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/common/VtUIMessageBox.h"
#include "ui/window/VtUIMode.h"

class GameRoad : public testing::Test {
protected:
    using enum eVtGameStatus;
    static constexpr const char* Known = "1000001.standin";

    void SetUp() override {
        Clock::Manual::Begin();
        device.platform = DevicePlatform::Android;
        device.sdkLevel = 0;  // asks for no permissions
        Screen::SetSize({720, 1280});
        world.emplace(folder.path + "/servers", CONTENT_PACKS);
        Open();
    }
    void TearDown() override {
        Close();
        world.reset();
        Clock::Manual::End();
    }
    // The player opens the application; and ends it. The device keeps its files, and the servers run on.
    void Open() {
        Engine::Reset();
        Touch::Reset();
        Assets::UseBuiltIn(CONTENT_PACKS "/builtin");
        Assets::ProvideScenes();
        VtGlobalGameStatusMgr::Get();
        ASSERT_TRUE(Engine::LoadSceneNow(firstScene));
        way.clear();
        told.clear();
    }
    static void Close() {
        Engine::Reset();
        VtGameServer::Reset();
        VtGameServerMessage::Reset();
        VtNetwork::Kind = eVtNetworkKind::None;
        VtNetwork::IsCanRequestNimbo = false;
        VtAssetBundlesMgr::DestroyAllAssetBundle();
        Assets::Reset();
        for (DataTable* table : DataTable::All()) table->Clear();
        VtSqliteDBMgr::Clear();
    }

    // Frames, while real time passes for the sockets. Notes the statuses; the player confirms every box.
    void Step() {
        Engine::Frame(0.05f);
        std::this_thread::sleep_for(std::chrono::microseconds(300));
        if (way.empty() || way.back() != VtGameStatus::Get()) way.push_back(VtGameStatus::Get());
        if (VtUIGlobalCommon::IsInstancing()) AnswerBoxes();
    }
    template <class Done>
    bool Until(Done done, int frames = 20000) {
        for (int i = 0; i < frames && !done(); ++i) Step();
        return done();
    }
    bool Reaches(eVtGameStatus status) {
        return Until([&] { return VtGameStatus::Get() == status; });
    }
    void AnswerBoxes() {
        for (const auto& [depth, box] : VtUIGlobalCommon::Boxes(VtUIGlobalCommon::Get()->GetMsgBox())) {
            if (!box || box->CurUIState() != VtUIWindow::UIState::Show) continue;
            const Ref_FreeBundleString id = box->CurrentFreeBundleString();
            told.push_back(id == Ref_FreeBundleString::Max ? box->CurrentOutputString()
                                                           : TypeOf<Ref_FreeBundleString>().NameOf(int(id)));
            box->OnButtonOk();
        }
    }
    std::string Told() {
        std::string all;
        for (const std::string& box : std::exchange(told, {})) all += box + " ";
        return all;
    }

    // What went wrong on the way, for whoever looks into a failure.
    LogReceiver console{[](const LogLine& line) {
        if (line.level == LogLevel::Error || line.level == LogLevel::Exception) WriteToStderr(line);
    }};
    TempFolder folder;
    StandInDevice device;
    std::optional<LocalWorld> world;
    std::vector<eVtGameStatus> way;  // the statuses, as frames have shown them
    std::vector<std::string> told;   // the boxes that were answered
    std::string firstScene = "MainLogo";
};
