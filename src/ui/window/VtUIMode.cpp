/*
 * Keeps the stack of open modes and makes the shown windows follow it. Begin and End change the
 * stack at once and then pass through SetMode to SetModeImmediate, which does the window work now
 * or from the task queue. Before a mode is covered, its mode data and `guests` record which
 * windows must come back, and the return reads both records. Init has to run before the first
 * Begin, because it sets the default mode and empties the stack.
 */
#include "ui/window/VtUIMode.h"

#include "core/diagnostics/VtDebug.h"
#include "core/state/VtGameReset.h"
#include "core/tasks/AsTask.h"
#include "core/tasks/VtTask.h"
#include "engine/ui/Panel.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/eVtWindowType.h"
#include "ui/render/VtUIUtils.h"

DESCRIBE(VtUIModeWindowInfo, void, FIELD(WindowName), FIELD(WindowType), FIELD(IsDefaultShow), FIELD(UseSubState),
         FIELD(CustomSubState), FIELD(CustomSubStateByEndMode))
DESCRIBE(VtUIModeData, void, FIELD(ModeName), FIELD(ModeType), FIELD(ShowWindowInfos), FIELD(LimitOptionOr))

Event<eVtUIMode> VtUIMode::OnEvent_UIModeInit;
std::vector<eVtUIMode> VtUIMode::m_ModeStack;

// The header declares these accessors from the same list. Calling one only makes a handle and
// doesn't create the window.
#define VT_WINDOW(ACCESSOR, CLASS, TYPE) \
    VtUIWindowOf<CLASS> VtUIMode::ACCESSOR() { return VtUIWindowOf<CLASS>(eVtWindowType::TYPE); }
#include "ui/window/VtUIWindowList.inc"
#undef VT_WINDOW

// When VtUIMode::End returns to a mode, it also reopens that mode's guests: windows that belong to the default mode.
static std::map<eVtUIMode, std::vector<eVtWindowType>> guests;

// Clears EndMode, so that the next player's tutorial doesn't react to a mode that the previous player closed.
static const VtGameReset reset(VtGameReset::Player, [] { VtUIMode::EndMode = eVtUIMode::None; });

// Suppose the default mode lists B and C as windows that don't open by themselves, and both are
// shown. If `below` lists C, only B becomes a guest, because C is remembered in the data of
// `below`. For the default mode itself the result is empty, since its own list holds all
// candidates.
static void KeepGuests(const VtUIGlobalWindowMgr& windows, eVtUIMode below) {
    const VtUIModeData *data = windows.GetModeData(below), *bottom = windows.GetModeData(VtUIMode::Default());
    if (!data || !bottom) return;
    std::vector<eVtWindowType>& shown = guests[below] = {};
    for (const VtUIModeWindowInfo& info : bottom->ShowWindowInfos)
        if (!info.IsDefaultShow && windows.IsShowWindowWithBatchProcessing(info.WindowType) &&
            std::ranges::count(data->ShowWindowInfos, info.WindowType, &VtUIModeWindowInfo::WindowType) == 0)
            shown.push_back(info.WindowType);
}

bool VtUIModeData::HaveWindowType() const {
    return std::any_of(ShowWindowInfos.begin(), ShowWindowInfos.end(),
                       [](const VtUIModeWindowInfo& info) { return info.WindowType != eVtWindowType::None; });
}

void VtUIMode::Init(eVtUIMode defaultMode) {
    // Listeners run before anything is cleared, so they still see the old stack and the old
    // default mode.
    OnEvent_UIModeInit(defaultMode);
    m_DefaultMode = defaultMode;
    m_ModeStack.clear();
    guests.clear();
    if (VtUIGlobalWindowMgr* windows = VtUIGlobalWindowMgr::Get()) windows->HideWindows(true);
}

// A reversed copy, which stays valid while modes begin and end.
std::vector<eVtUIMode> VtUIMode::Array() { return {m_ModeStack.rbegin(), m_ModeStack.rend()}; }
eVtUIMode VtUIMode::NameToMode(std::string_view keyName) { return VtUIUtils::eVtUIMode_GetValue(keyName); }

bool VtUIMode::IsCanBegin(eVtUIMode mode) {
    VtUIGlobalWindowMgr* windows = VtUIGlobalWindowMgr::Get();
    return windows && !windows->IsCheckLimitOption(mode, false);
}

bool VtUIMode::Begin(std::string_view modeName, eOption option) { return Begin(NameToMode(modeName), option); }

bool VtUIMode::Begin(eVtUIMode mode, eOption option) {
    if (mode == eVtUIMode::None) return false;
    if (mode == Current()) return true;
    VtDebug::Log(eVtDebug::UIWindow, "VtUIMode Begin : {0}", TypeOf<eVtUIMode>().NameOf(int32_t(mode)));
    VtUIGlobalWindowMgr* windows = VtUIGlobalWindowMgr::Get();
    if (windows && windows->IsCheckLimitOption(mode, true)) return false;
    // Forgets which other windows were open in this mode. Otherwise, the call of End below would reopen them.
    guests.erase(mode);
    const size_t count = m_ModeStack.size();
    // The mode directly below the top is reached by a normal End, so its remembered windows come
    // back. With the stack A, B, C, Begin(B) ends C and leaves A, B.
    if (count >= 2 && m_ModeStack[count - 2] == mode) {
        End(Current(), option);
        return true;
    }
    if (std::find(m_ModeStack.begin(), m_ModeStack.end(), mode) != m_ModeStack.end())
        for (eVtUIMode top = eVtUIMode::None; top != mode;) {
            // The loop also pops `mode` itself, which is then pushed again as if new. With the
            // stack A, B, C, Begin(A) pops C, B and A, and then opens A with its default windows.
            top = Current();
            Remove(top, option);
        }
    // This must be read before the push, which would make `mode` its own predecessor. It is None
    // if the stack is empty, and then no windows are remembered.
    const eVtUIMode below = Current();
    m_ModeStack.push_back(mode);
    SetMode(mode, eVtUIMode::None, below, option);
    return true;
}

// Pops a mode without changing the windows.
bool VtUIMode::Remove(eVtUIMode mode, eOption option) {
    if (mode != Current()) return false;
    if (m_ModeStack.empty()) {
        SetMode(Default(), eVtUIMode::None, eVtUIMode::None, option);
        return true;
    }
    m_ModeStack.pop_back();
    // The popped mode forgets which windows to bring back, because the modes that covered it are
    // gone as well.
    VtUIGlobalWindowMgr* windows = VtUIGlobalWindowMgr::Get();
    if (VtUIModeData* data = windows ? windows->GetModeData(mode) : nullptr)
        for (VtUIModeWindowInfo& info : data->ShowWindowInfos)
            if (info.WindowType != eVtWindowType::None) info.ClearPrevModeShow();
    return true;
}

void VtUIMode::End(std::string_view modeName, eOption option) { End(NameToMode(modeName), option); }

void VtUIMode::End(eVtUIMode mode, eOption option) {
    // A mode that isn't on top is ignored, so modes have to be ended from the top down.
    if (mode != Current()) return;
    if (m_ModeStack.empty()) {
        SetMode(Default(), eVtUIMode::None, eVtUIMode::None, option);
    } else if (m_ModeStack.size() > 1 || mode != Default()) {
        m_ModeStack.pop_back();
        // Passing the ended mode marks this as a return, so the mode below gets its remembered
        // windows instead of its default ones.
        SetMode(m_ModeStack.empty() ? Default() : Current(), mode, eVtUIMode::None, option);
    }
    EndMode = mode;
}

// For the modes A and B the key is "VtUIMode.EndList<A,B>". BeginList and EndList share this
// format.
std::string VtUIMode::ListKey(const std::vector<eVtUIMode>& modes) {
    std::string key = "VtUIMode.EndList<";
    for (size_t i = 0; i < modes.size(); ++i) key.append(i ? "," : "").append(VtUIUtils::eVtUIMode_GetName(modes[i]));
    return key + ">";
}

bool VtUIMode::BeginList(eOption option, const std::vector<eVtUIMode>& modes) {
    if (modes.empty()) return false;
    VtUIGlobalWindowMgr* windows = VtUIGlobalWindowMgr::Get();
    // All limits are checked before the first Begin, so a refused mode leaves the stack untouched.
    for (eVtUIMode mode : modes)
        if (windows && windows->IsCheckLimitOption(mode, true)) return false;
    VtUIBatch batch(ListKey(modes), {modes.back()}, option & useWindowTask);
    // useModeTask is removed because a queued change could run after `batch` has gone out of
    // scope. For example, option 3 becomes 3 & ~1 = 2, which is useWindowTask alone.
    for (eVtUIMode mode : modes) Begin(mode, eOption(option & ~useModeTask));
    return true;
}

void VtUIMode::EndList(eOption option, const std::vector<eVtUIMode>& modes) {
    if (modes.empty()) return;
    VtUIBatch batch(ListKey(modes), {}, option & useWindowTask);
    // The list must name the topmost mode first. With the stack A, B, C, the list C, B leaves A,
    // but the list B, C skips B and ends only C.
    for (eVtUIMode mode : modes) End(mode, eOption(option & ~useModeTask));
    // The new top mode is known only after all the calls of End.
    batch.args = {Current(), modes.back()};
}

// `curMode` is the mode whose windows will be shown. `endMode` is set only on a return, and
// `saveMode` only when a mode is being covered.
void VtUIMode::SetMode(eVtUIMode curMode, eVtUIMode endMode, eVtUIMode saveMode, eOption option) {
    if (!(option & useModeTask)) return SetModeImmediate(curMode, endMode, saveMode, option);
    // The values are parameters because a coroutine copies its parameters into its own frame.
    // Captures would live in the lambda, which is gone when the task runs.
    constexpr auto later = [](eVtUIMode curMode, eVtUIMode endMode, eVtUIMode saveMode, eOption option) -> Routine {
        SetModeImmediate(curMode, endMode, saveMode, option);
        co_return;
    };
    VtTask::AddTaskAtNext(AsTask(later(curMode, endMode, saveMode, option)));
}

void VtUIMode::SetModeImmediate(eVtUIMode curMode, eVtUIMode endMode, eVtUIMode saveMode, eOption option) {
    VtUIGlobalWindowMgr* windows = VtUIGlobalWindowMgr::Get();
    if (!windows) return;
    // Both records are made before any window changes, since they depend on what is shown now.
    // Default windows are recorded as shown even if the player has closed them.
    KeepGuests(*windows, saveMode);
    // Remembers which windows come back when `curMode` ends.
    if (VtUIModeData* below = saveMode == eVtUIMode::None ? nullptr : windows->GetModeData(saveMode))
        for (VtUIModeWindowInfo& info : below->ShowWindowInfos)
            if (info.WindowType != eVtWindowType::None)
                info.SetPrevModeShow(curMode,
                                     info.IsDefaultShow || windows->IsShowWindowWithBatchProcessing(info.WindowType));

    VtUIBatch batch(VtUIUtils::eVtUIMode_GetName(curMode), {curMode, endMode}, option & useWindowTask);
    const VtUIModeData* data = windows->GetModeData(curMode);
    // Without mode data there is nothing to show, so the windows are hidden.
    if (!data) {
        if (curMode == eVtUIMode::None) m_ModeStack.clear();
        return windows->HideWindows(false);
    }
    // The two lists run in parallel: the sub-state at an index belongs to the window at that
    // index.
    std::vector<eVtWindowType> types;
    std::vector<std::string> subStates;
    for (const VtUIModeWindowInfo& info : data->ShowWindowInfos) {
        // A window that the player opened in addition has IsDefaultShow false. It is skipped when
        // the mode begins, but comes back on a return if it was recorded as shown.
        const bool isReturn = endMode != eVtUIMode::None;
        if (info.WindowType == eVtWindowType::None || !(isReturn ? info.IsPrevModeShow(endMode) : info.IsDefaultShow))
            continue;
        types.push_back(info.WindowType);
        subStates.push_back(isReturn ? info.CustomSubStateByEndMode : info.CustomSubState);
    }
    // The guests are taken out of the map, so they are reopened only once. Each adds an empty
    // sub-state to keep the lists equally long.
    if (endMode != eVtUIMode::None)
        for (const eVtWindowType guest : std::exchange(guests[curMode], {})) {
            types.push_back(guest);
            subStates.emplace_back();
        }
    windows->ShowWindowsByUIMode(types, subStates);
}

bool VtUtil::IsExistModeNow(std::span<const eVtUIMode> modes) {
    // An empty `modes` gives false.
    const std::vector<eVtUIMode> open = VtUIMode::Array();
    return std::find_first_of(open.begin(), open.end(), modes.begin(), modes.end()) != open.end();
}

bool VtUtil::IsPopupShown() {
    // The range includes 700 and excludes 850, so a panel at depth 849 counts and one at 850
    // doesn't.
    constexpr int32_t lowest = 700, hints = 850;  // content/KIT.md lists the depths
    const VtUIGlobalWindowMgr* windows = VtUIGlobalWindowMgr::Get();
    return windows && std::ranges::any_of(windows->WindowDatas, [](const VtUIWindowData& data) {
               VtUIWindow* window = data.Inst();
               const Panel* panel = window && window->IsShowWindow() ? window->basePanel() : nullptr;
               return panel && panel->GetDepth() >= lowest && panel->GetDepth() < hints;
           });
}

// The stack stays as it is. If the mode has no data, nothing is closed. A window that the mode
// lists without IsDefaultShow is closed too.
void VtUtil::CloseAllBut(eVtUIMode mode) {
    VtUIGlobalWindowMgr* windows = VtUIGlobalWindowMgr::Get();
    const VtUIModeData* kept = windows ? windows->GetModeData(mode) : nullptr;
    if (!kept) return;
    for (const VtUIWindowData& data : windows->WindowDatas)
        if (std::ranges::none_of(kept->ShowWindowInfos, [&](const VtUIModeWindowInfo& info) {
                return info.IsDefaultShow && info.WindowType == data.WindowType;
            }))
            VtUIWindow::CloseWindow(data.Inst());
}
