// For tests of the game's start. Runs the game from its first scene, and confirms every message box.
#pragma once

#include "core/state/VtGameStatus.h"
#include "engine/device/Files.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"
#include "game/GameTest.h"
#include "game/startup/VtGlobalGameStatusMgr.h"
#include "generated/enums/Ref_FreeBundleString.h"
#include "net/VtGameServer.h"
#include "net/VtNetwork.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/common/VtUIMessageBox.h"
#include "ui/window/VtUIMode.h"

class GameStart : public GameTest {
protected:
    using enum eVtGameStatus;
    static constexpr const char* Known = "1000001.standin";

    void SetUp() override { Open(); }
    // Start and quit the application. The device keeps its files, and the servers keep running.
    void Open() {
        game.Launch(firstScene);
        way.clear();
        told.clear();
    }
    void Close() { game.Close(); }

    // Runs a frame, records the status, and confirms the message boxes.
    void Step() {
        Engine::Frame(0.05f);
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
    // The message boxes since the last call.
    std::string Told() {
        std::string all;
        for (const std::string& box : std::exchange(told, {})) all += box + " ";
        return all;
    }

    LocalWorld* const world = &game.World();
    std::vector<eVtGameStatus> way;  // each status that was seen after a frame, in order
    std::vector<std::string> told;   // the message boxes that were confirmed
    std::string firstScene = "MainLogo";
};
