/*
 * Gives developers quick access to debugging tools during play. A function registered for the
 * engine's input stage looks for key presses and a long press, and runs the matching tool or shows
 * the menu. The menu and the key shortcuts read the same table, so both run the same functions.
 * Nothing here stores an open flag: whether something is open is read from the drawing list, an
 * overlay reference or the window manager.
 */
#include "game/devtools/DeveloperMenu.h"

#include <imgui.h>

#include "core/state/VtGameReset.h"
#include "core/state/VtGameStatus.h"
#include "engine/asset/Assets.h"
#include "engine/asset/Template.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Screen.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Touch.h"
#include "game/devtools/gui/DeveloperGui.h"
#include "game/devtools/inspector/VtDebugMgr.h"
#include "game/devtools/log/VtDebugOutput.h"
#include "game/devtools/overlays/test.h"
#include "game/edit/CDEditMode.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/startup/VtStartBase.h"
#include "generated/enums/eVtGameStatus.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/eVtUISubState.h"
#include "generated/enums/eVtWindowType.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/window/VtUIMode.h"

namespace {

constexpr double HoldSeconds = 1;
constexpr size_t HoldFingers = 3;

// The drawing list itself is the open state: a function that is in the list gets removed, and one
// that isn't gets added.
void ToggleDrawing(void (*draw)()) { DeveloperGui::Has(draw) ? DeveloperGui::Remove(draw) : DeveloperGui::Add(draw); }

// Without a log instance the log counts as hidden, so the first press enables it.
void ToggleLog() { VtDebugOutput::SetEnable(!VtDebugOutput::Get() || !VtDebugOutput::Get()->IsShown()); }

// The caller owns the reference and must keep it between calls. It isn't cleared here after
// Destroy, so the next opening relies on it testing false once the node is gone. If the layout or
// the common UI is missing, it stays empty and the next press tries again.
void ToggleOverlay(Ref<Node>& overlay, std::string_view layoutName) {
    if (overlay) return overlay->Destroy();
    const Ref<Template> layout = Assets::Load<Template>(layoutName);
    VtUIGlobalCommon* common = VtUIGlobalCommon::Get();
    if (layout && common) overlay = layout->Copy(&common->MyCamera()->GetNode());
}

void ToggleMemory() {
    static Ref<Node> overlay;
    ToggleOverlay(overlay, "DeveloperOverlay");
}

void ToggleCamera() {
    static Ref<Node> overlay;
    // Opening needs a camera controller, but closing doesn't, so an overlay that is still open can
    // be closed after the controller has gone.
    if (overlay || CameraCtrl::instance) ToggleOverlay(overlay, "DeveloperCamera");
}

// Whether the game can show its windows: true after the home is loaded, and false again after a logout.
bool HasWindows() {
    const eVtUIMode mode = VtUIMode::Current();
    return VtUIGlobalWindowMgr::IsInstancing() && mode != eVtUIMode::None && mode != eVtUIMode::AccountCreate;
}

// `canOpen` blocks only the opening. A window that is already shown can still be closed, for
// example the cheat console after an edit has begun.
void ToggleWindow(eVtWindowType type, bool canOpen = true) {
    if (!HasWindows()) return;
    VtUIGlobalWindowMgr& windows = *VtUIGlobalWindowMgr::Get();
    const bool isShown = windows.IsShowWindow(type);
    if (isShown || canOpen) windows.ShowWindow(type, !isShown);
}

// Whether the player is in an edit mode. Cheats are then blocked, because saving the edit would undo them.
bool IsEditing() { return HasWindows() && CDEditMode::Get()->CurrentEditKind() != CDEditMode::eKind::None; }

void ToggleFigures() {
    constexpr eVtUIMode mode = eVtUIMode::Cheat_Chr_Viewer;
    if (!HasWindows()) return;
    const bool isShown = VtUIGlobalWindowMgr::Get()->IsShowWindow(eVtWindowType::Cheat_Chr_Viewer);
    // The window and the mode must agree before either is changed. If the mode is already set but
    // the window isn't shown yet, the press is ignored.
    if (isShown != (VtUIMode::Current() == mode)) return;  // the mode is still changing
    // Closing skips the edit check, because the viewer sets an edit kind of its own while it is
    // shown and would otherwise block its own closing.
    if (isShown)
        VtUIMode::End(mode, VtUIMode::useWindowTask);
    else if (!IsEditing())  // the window would change the look that the player is editing
        VtUIMode::Begin(mode, VtUIMode::useWindowTask);
}

// Shows the page of the login window where any player's id can be typed.
void ShowLocalLogin() {
    VtStartLogin* login = VtStartLogin::Get();
    if (login && VtGameStatus::Get() == eVtGameStatus::Login) login->SetSubState(eVtUISubState::Login_Input, false);
}

struct Tool {
    std::string_view name;
    Key key;
    void (*toggle)();
};
// The order here is the order of the buttons. The names must be null-terminated literals, because
// DrawMenu passes only their data pointer to ImGui.
constexpr Tool Tools[] = {
    {"Log", Key::F2, ToggleLog},
    {"Objects", Key::F3, [] { ToggleDrawing(VtDebugMgr::OnGUI); }},
    {"Memory", Key::F4, ToggleMemory},
    {"Console", Key::F5, [] { ToggleWindow(eVtWindowType::Console_Log); }},
    {"Cheats", Key::F6, [] { ToggleWindow(eVtWindowType::popup_CheatConsole, !IsEditing()); }},
    {"Figures", Key::F7, ToggleFigures},
    {"Login", Key::F8, ShowLocalLogin},
    {"Camera", Key::F9, ToggleCamera},
};

void DrawMenu() {
    const float width = float(Screen::Size().x);
    ImGui::SetNextWindowPos({0, 0});
    ImGui::SetNextWindowSize({width, 70});
    ImGui::Begin("Developer", nullptr,
                 ImGuiWindowFlags_NoDecoration | ImGuiWindowFlags_NoMove | ImGuiWindowFlags_NoSavedSettings);
    // N buttons have only N - 1 gaps, so one gap is added before dividing. With 792 pixels, a
    // spacing of 8 and 8 tools, each share is 100 and each button is 92 wide: 8 * 92 + 7 * 8 =
    // 792.
    const float each = (ImGui::GetContentRegionAvail().x + ImGui::GetStyle().ItemSpacing.x) / float(std::size(Tools));
    for (const Tool& tool : Tools) {
        // The loop goes on after a click, so that ImGui::End still closes the window begun above.
        if (ImGui::Button(tool.name.data(), {each - ImGui::GetStyle().ItemSpacing.x, 50})) {
            tool.toggle();
            DeveloperMenu::Toggle();  // closes the menu, to leave more space for the tool
        }
        ImGui::SameLine();
    }
    ImGui::End();
}

// Detects a long press with several fingers. Returns true only once for each press.
bool AreFingersHeld() {
    static bool wasHeld = false;
    const auto& touches = Touch::GetAll();
    const auto isHeld = [](const auto& touch) {
        return touch->id >= 0 && !touch->dragging && Clock::RealTime() - touch->pressedAt >= HoldSeconds;
    };
    const bool isHeldNow = size_t(std::ranges::count_if(touches, isHeld)) >= HoldFingers;
    // Stores the new state and reports only the change from not held to held. Counts of 2, 3, 3,
    // 2, 3 in successive calls give false, true, false, false, true.
    return !std::exchange(wasHeld, isHeldNow) && isHeldNow;
}

void ReadKeys() {
    // The finger check is skipped when F1 went down, so one call can't toggle the menu twice.
    if (Touch::WentDown(Key::F1) || AreFingersHeld()) DeveloperMenu::Toggle();
    for (const Tool& tool : Tools)
        if (Touch::WentDown(tool.key)) tool.toggle();
}

// The initializer registers ReadKeys during static initialization, so no other code has to call
// it. The comma expression only supplies a value for the constant.
const bool joined = (Engine::On(Engine::Stage::Input, ReadKeys), true);

}  // namespace

void DeveloperMenu::Toggle() { ToggleDrawing(DrawMenu); }
