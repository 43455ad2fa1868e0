// A minimal UI for window tests: tables and layouts are given as text, and windows record the calls of their hooks.
#pragma once

#include <gmock/gmock.h>

#include "core/Hooks.h"
#include "core/scene/VtUtilTemplate.h"
#include "core/settings/Constants.h"
#include "core/tasks/VtTask.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Screen.h"
#include "engine/scene/Clock.h"
#include "engine/ui/BeginScreen.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/TouchPlayer.h"
#include "generated/enums/eVtUIMode.h"
#include "ui/window/VtUIMode.h"

using UIState = VtUIWindow::UIState;
using testing::ElementsAre;
using testing::UnorderedElementsAre;

// The recorded calls of hooks, such as "Shop_Main.OnShowBefore", in order.
inline std::vector<std::string> told;

class NotingWindow : public VtUIWindow {
    CLASS_TYPE(NotingWindow)

public:
    // Functions to call the next time a hook runs. Each is called only once. The keys are the names of hooks, such as
    // "OnShowBefore".
    std::map<std::string, std::function<void()>> when;

    void OnAwakeUI() override { Note("OnAwakeUI"); }
    void OnShowBefore() override { Note("OnShowBefore"); }
    void OnShowAfter() override { Note("OnShowAfter"); }
    void OnShowActionFinish() override { VtUIWindow::OnShowActionFinish(), Note("OnShowActionFinish"); }
    void OnHideActionStart() override { Note("OnHideActionStart"); }
    void OnHideBefore() override { Note("OnHideBefore"); }
    void OnHideAfter() override { Note("OnHideAfter"); }
    void OnShowBatchProcessing(const std::string& key, const VtUIModeArgs&) override { Note("Batch:" + key); }
    void OnUpdateInfo() { Note("UpdateInfo"); }

private:
    void Note(const std::string& what) {
        told.push_back(GetNode().name.substr(0, GetNode().name.find('(')) + "." + what);
        if (auto act = when.find(what); act != when.end()) std::exchange(act->second, [] {})();
    }
};

// A window of another class, which records no calls.
class OtherWindow final : public VtUIWindow {
    CLASS_TYPE(OtherWindow)
};

class WindowScreen : public testing::Test {
protected:
    void SetUp() override {
        BeginScreen();
        Hooks::loadFromBundle = [this](const std::string& path, const std::string&, bool, bool,
                                       const Type& type) -> Ref<Asset> {
            if (!layouts.contains(path) || !Template::type.Is(type)) return nullptr;
            if (!read[path]) read[path] = Template::Read(path, layouts[path]);
            return read[path];
        };
        told.clear();
        VtUIMode::Init(eVtUIMode::None);
        VtUIWindow::mUIStartBatchingNumber = 0;
        VtUIWindow::mUICompleteBatchingNumber = -1;
    }
    void TearDown() override {
        Hooks::loadFromBundle = nullptr;
        Constants::IsStartTutorial = false;
        Touch::Reset();
        Engine::Reset();
    }

    // Adds a window to the window table, and creates the window's layout. `parts` is added at the end of the layout's
    // text.
    void AddWindow(const std::string& name, const std::string& parts = "", const std::string& options = "") {
        windows +=
            "    - WindowName " + name + "\n      WindowType " + name + "\n      PrefabName " + name + "\n" + options;
        layouts[name] = "Panel\nNotingWindow\n  eventUpdateInfo NotingWindow.OnUpdateInfo\n" + parts;
    }
    // Adds a mode with its windows. A window whose name begins with "?" is not shown by default.
    void AddMode(const std::string& name, const std::vector<std::string>& shown) {
        modes += "    - ModeType " + name + "\n      ShowWindowInfos\n";
        for (const std::string& window : shown) {
            const bool isDefault = window[0] != '?';
            modes += "        - WindowType " + window.substr(isDefault ? 0 : 1) + "\n          IsDefaultShow " +
                     (isDefault ? "true\n" : "false\n");
        }
    }
    VtUIGlobalWindowMgr& Manager() {
        if (!VtUIGlobalWindowMgr::IsInstancing())
            layouts["UI_Main"] =
                "UIRoot\nobject Camera\n  Camera\n    nearClip -100\n    orthographicSize 1\n  "
                "UICamera\nVtUIGlobalWindowMgr\n  WindowDatas\n" +
                windows + (modes.empty() ? "" : "  ModeDatas\n" + modes);
        return *VtUIGlobalWindowMgr::Get();
    }
    NotingWindow& Get(eVtWindowType type) { return *Manager().GetWindow<NotingWindow>(type); }
    std::vector<eVtWindowType> Shown() { return Manager().GetShowWindowList(); }
    std::vector<std::string> Told() { return std::exchange(told, {}); }
    static void Run(int frames, float seconds = 0.02f) {
        for (int i = 0; i < frames; ++i) Engine::Frame(seconds);
    }
    // An element that animates in and out with its window, over the given seconds.
    static std::string Piece(const std::string& name, int order, float seconds) {
        const std::string length = std::to_string(seconds);
        std::string text =
            "object " + name + "\n  VtUITweenAnimPlayer\n    executeOrder " + std::to_string(order) + "\n";
        for (const char* action : {"widget_ShowActionData", "widget_HideActionData"})
            text += std::string("    ") + action +
                    "\n      UseData true\n      calculateType Scale\n      CurrentToFrom true\n      Duration " +
                    length + "\n";
        return text;
    }

    std::map<std::string, std::string> layouts;
    std::map<std::string, Ref<Asset>> read;
    std::string windows, modes;
};
