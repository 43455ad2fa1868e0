/*
 * Keeps at most one live window for a table row: the first request to show it copies the layout,
 * and later requests reuse that copy. Toggle only picks a direction and passes it to Show, which
 * calls MakeInst if there is no instance yet. Destroy empties the reference, so the next Show
 * starts again from the layout.
 */
#include "ui/window/VtUIWindowData.h"

#include "core/diagnostics/VtDebug.h"
#include "core/scene/VtUtilTemplate.h"
#include "core/state/VtGameStatus.h"
#include "engine/base/Log.h"
#include "generated/enums/eBundleNameType.h"
#include "generated/enums/eVtWindowGroup.h"
#include "generated/enums/eVtWindowType.h"
#include "ui/window/VtUIGlobalWindowMgr.h"

// The values of both enums are single bits, so options can be combined: BackgroundHide with
// SkeletonUpdateStop is 1 | 4 = 5. A new option needs an unused power of two.
ENUM_VALUES(eVtUILimitOption, {"None", 0}, {"IOS", 1}, {"AOS", 2}, {"Local", 4}, {"Dev", 8}, {"Alpha", 16}, {"QA", 32},
            {"Beta", 64}, {"Live", 128}, {"LoginDevice", 256}, {"LoginOrrin", 512})
ENUM_VALUES(eVtPerformanceOption, {"None", 0}, {"BackgroundHide", 1}, {"FieldObjectHide", 2}, {"SkeletonUpdateStop", 4},
            {"ObjectMoveStop", 8}, {"MaterialRemove", 16})
DESCRIBE(VtUIWindowData, void, FIELD(WindowName), FIELD(WindowType), FIELD(PrefabName), FIELD(GroupName),
         FIELD(GroupType), FIELD(LimitOptionOr), FIELD(PerformanceOption), FIELD(UseAutoDestroyWhenHide))

namespace {

// Reads the name of a sub-state. Turns "None" into an empty text, which requests no sub-state.
std::string ReadSubState(const std::string& subState) { return subState == "None" ? std::string() : subState; }

}  // namespace

VtUIWindow* VtUIWindowData::MakeInst(Camera* camera, const Type& windowClass) {
    // Must stay ahead of `making`. A nested call that got that far would clear the outer call's
    // flag on its return.
    if (bMakeProcess) {
        VtDebug::Crash_Critical_Exception("VtUIWindowManaget MakeInst function recursive called !!! ");
        return nullptr;
    }
    if (PrefabName.empty()) return nullptr;
    if (VtUIGlobalWindowMgr::IsDeveloperWindow(WindowType) && !VtUIGlobalWindowMgr::AllowDeveloperWindows)
        return nullptr;
    // If a hook of the new window requests the same window again, bMakeProcess makes that call return null.
    struct Making {
        bool& flag;
        explicit Making(bool& flag) : flag(flag) { flag = true; }
        ~Making() { flag = false; }
    } making(bMakeProcess);

    const Ref<Template> layout = VtUtil::ResourcesLoad<Template>(PrefabName, eBundleNameType::UI);
    if (!layout) {
        LogError("The window " + WindowName + " has no layout");
        return nullptr;
    }
    Node& made = layout->Copy();
    VtUIWindow* window = made.Get<VtUIWindow>();
    if (!window || !window->GetType().Is(windowClass)) {
        made.DestroyNow();
        return nullptr;
    }
    // Set only after the class check, so a rejected copy is never kept.
    Instance = window;
    window->AttachToCamera(camera);
    window->MyWindowType = WindowType;
    window->MyLimitOption = LimitOptionOr;
    window->MyPerformanceOption = PerformanceOption;
    window->UseAutoDestroyWhenHide = UseAutoDestroyWhenHide;
    return window;
}

void VtUIWindowData::Show(bool show, const std::string& customSubState, const std::string& customSubStateByUIMode,
                          Camera* targetCamera) {
    // Closing skips the limit check and never creates a window.
    if (!show) return VtUIWindow::CloseWindow(Inst());
    if (VtUIGlobalWindowMgr::IsCheckLimitOption(LimitOptionOr))
        return VtUIGlobalWindowMgr::Call_CheckLimitOption_Window(LimitOptionOr, WindowType);
    if (!Instance)
        if (VtUIWindow* made = MakeInst(targetCamera)) made->HideForAccess();
    // Still null if MakeInst failed, in which case the request is dropped.
    if (!Instance) return;
    // Both sub-states are set on each request, before the window is shown, so an empty name or
    // "None" replaces the name from an earlier request.
    Instance->SetCustomSubState(ReadSubState(customSubState));
    Instance->SetCustomSubStateByUIMode(ReadSubState(customSubStateByUIMode));
    Instance->ShowWindow();
}

void VtUIWindowData::Toggle(const std::string& customSubState, const std::string& customSubStateByUIMode,
                            Camera* targetCamera) {
    // A window that doesn't exist yet counts as hidden, so the first Toggle creates and shows it.
    Show(!Instance || !Instance->IsShowWindow(), customSubState, customSubStateByUIMode, targetCamera);
}

void VtUIWindowData::Destroy() {
    if (!Instance) return;
    Instance->GetNode().Destroy();
    Instance = nullptr;
    VtGameStatus::IsGC_TextureDestroy = true;
}
