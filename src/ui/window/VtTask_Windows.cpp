/*
 * Implements window work as coroutines that the task system can spread over several frames. The
 * show and hide tasks start all their windows in one go and then wait at most once, for the
 * longest animation. The creation tasks pause between windows and report progress, while the
 * waiting tasks check their condition once per frame. Each routine ends with a NextFrame, so even
 * a task with nothing to do takes a frame. The window manager is fetched anew for each window, and
 * the work is skipped while there is none.
 */
#include "ui/window/VtTask_Windows.h"

#include "engine/base/Format.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/eVtWindowType.h"
#include "ui/render/VtUIUtils.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtTask_WindowShow, VtTask_Base, FIELD(WindowTypeName), FIELD(m_WindowTypes), FIELD(m_IsWaitAnimationComplete))
DESCRIBE(VtTask_WindowHide, VtTask_Base, FIELD(WindowTypeName), FIELD(m_WindowTypes), FIELD(m_IsWaitAnimationComplete))
DESCRIBE_EMPTY(VtTask_MakeWindow, VtTask_Base)
DESCRIBE_EMPTY(VtTask_MakeWindowGroup, VtTask_Base)
DESCRIBE_EMPTY(VtTask_WaitEndMode, VtTask_Base)
DESCRIBE_EMPTY(VtTask_WaitCloseWindow, VtTask_Base)
DESCRIBE_EMPTY(VtTask_CheckUIBatchingNumber, VtTask_Base)

namespace {

template <class Values>
std::string Join(const Values& values, const std::string& (*name)(typename Values::value_type)) {
    std::string text;
    // The separator depends on the text so far, so the first name gets none, and an empty list
    // gives an empty text.
    for (auto value : values) text.append(text.empty() ? "" : ", ").append(name(value));
    return text;
}
const std::string& NameOfNamed(const std::string& windowTypeName) {
    // Converts the name to its enum value and back, so the description shows the enum's name for
    // it and not the raw field.
    return VtUIUtils::eVtWindowType_GetName(VtUIUtils::eVtWindowType_GetValue(windowTypeName));
}

// Makes the list contain only the window with this name. Without a name, changes nothing.
void TakeNamed(const std::string& windowTypeName, List<eVtWindowType>& types) {
    const eVtWindowType named = VtUIUtils::eVtWindowType_GetValue(windowTypeName);
    // None means that no window was named, so the list from the constructor or the stored fields
    // stays in use.
    if (named == eVtWindowType::None) return;
    types.clear();
    types.push_back(named);
}

}  // namespace

VtTask_WindowShow::VtTask_WindowShow(int amount, bool waitAnimationComplete, List<eVtWindowType> winTypes)
    : m_WindowTypes(std::move(winTypes)), m_IsWaitAnimationComplete(waitAnimationComplete) {
    // Set in the body, because an initializer list can't name a member of a base class.
    m_MyTaskAmount = amount;
}

Routine VtTask_WindowShow::_DoTask(VtProgress) {
    // Changes the member itself, so DebugString lists the named window once the task has started.
    TakeNamed(WindowTypeName, m_WindowTypes);
    float duration = 0;
    for (const eVtWindowType type : m_WindowTypes) {
        VtUIGlobalWindowMgr* windows = VtUIGlobalWindowMgr::Get();
        VtUIWindow* window = windows ? windows->GetWindow(type) : nullptr;
        if (!window) continue;
        // The animations run side by side, so the longest one counts: 0.3 and 0.5 seconds give a
        // wait of 0.5, not 0.8.
        duration = std::max(duration, window->WidgetShowActionTotalDuration());
        window->ShowWindow();
    }
    // Waits after the loop, so that no window has to wait for the one before it.
    if (duration > 0 && m_IsWaitAnimationComplete) co_await Seconds(duration);
    co_await NextFrame();
}
std::string VtTask_WindowShow::DebugString() const {
    return "VtTask_WindowShow(), WindowType=" + Join(m_WindowTypes, VtUIUtils::eVtWindowType_GetName);
}
std::string VtTask_WindowShow::GuiDesc() const { return NameOfNamed(WindowTypeName) + " 윈도우 열기"; }

VtTask_WindowHide::VtTask_WindowHide(int amount, bool waitAnimationComplete, List<eVtWindowType> winTypes)
    : m_WindowTypes(std::move(winTypes)), m_IsWaitAnimationComplete(waitAnimationComplete) {
    m_MyTaskAmount = amount;
}

Routine VtTask_WindowHide::_DoTask(VtProgress) {
    TakeNamed(WindowTypeName, m_WindowTypes);
    float duration = 0;
    for (const eVtWindowType type : m_WindowTypes) {
        VtUIGlobalWindowMgr* windows = VtUIGlobalWindowMgr::Get();
        // Asks IsHaveWindow first, so that GetWindow is called just for windows that exist.
        // VtTask_WindowShow has no such check.
        VtUIWindow* window = windows && windows->IsHaveWindow(type) ? windows->GetWindow(type) : nullptr;
        if (!window) continue;
        duration = std::max(duration, window->WidgetHideActionTotalDuration());
        window->CloseWindow();
    }
    // Without the flag, the task ends a frame later, while the windows may still be animating.
    if (duration > 0 && m_IsWaitAnimationComplete) co_await Seconds(duration);
    co_await NextFrame();
}
std::string VtTask_WindowHide::DebugString() const {
    return "VtTask_WindowHide(), WindowType=" + Join(m_WindowTypes, VtUIUtils::eVtWindowType_GetName);
}
std::string VtTask_WindowHide::GuiDesc() const { return NameOfNamed(WindowTypeName) + " 윈도우 닫기"; }

VtTask_MakeWindow::VtTask_MakeWindow(int amount, std::vector<eVtWindowType> winTypes)
    : m_MakeWindowTypes(std::move(winTypes)) {
    m_MyTaskAmount = amount;
}

Routine VtTask_MakeWindow::_DoTask(VtProgress print) {
    for (size_t i = 0; i < m_MakeWindowTypes.size(); ++i) {
        if (VtUIGlobalWindowMgr* windows = VtUIGlobalWindowMgr::Get()) windows->MakeWindow(m_MakeWindowTypes[i]);
        // Counts the window just handled: with four windows, the reports are 0.25, 0.5, 0.75 and
        // 1.
        if (print) print->Output(float(i + 1) / float(m_MakeWindowTypes.size()));
        co_await EndOfFrame();
    }
    co_await NextFrame();
}
std::string VtTask_MakeWindow::DebugString() const {
    return "VtTask_MakeWindow(), WindowType=" + Join(m_MakeWindowTypes, VtUIUtils::eVtWindowType_GetName);
}

VtTask_MakeWindowGroup::VtTask_MakeWindowGroup(int amountForGroup, std::vector<eVtWindowGroup> groups)
    : m_MakeWindowGroups(std::move(groups)) {
    // Uses the member, because `groups` has already been moved from. An amount of 10 for three
    // groups gives 30.
    m_MyTaskAmount = amountForGroup * int(m_MakeWindowGroups.size());
}

Routine VtTask_MakeWindowGroup::_DoTask(VtProgress print) {
    // Collects the windows of all groups first, because the progress needs the total. Without a
    // manager the list stays empty, and the loop with its division is skipped.
    std::vector<eVtWindowType> types;
    if (VtUIGlobalWindowMgr* windows = VtUIGlobalWindowMgr::Get())
        for (const eVtWindowGroup group : m_MakeWindowGroups)
            for (const eVtWindowType type : windows->GetWindowTypeList(group)) types.push_back(type);
    for (size_t made = 0; made < types.size();) {
        if (VtUIGlobalWindowMgr* windows = VtUIGlobalWindowMgr::Get()) windows->MakeWindow(types[made]);
        if (print) print->Output(float(made) / float(types.size()));
        // Counts the window before the test, so the pauses come after the fifth, the tenth and so
        // on. Twelve windows take two pauses, and the last two are followed by the NextFrame
        // below.
        if (++made % 5 == 0) co_await EndOfFrame();
    }
    co_await NextFrame();
}
std::string VtTask_MakeWindowGroup::DebugString() const {
    return "VtTask_MakeWindowGroup(), WindowGroup=" + Join(m_MakeWindowGroups, VtUIUtils::eVtWindowGroup_GetName);
}

VtTask_WaitEndMode::VtTask_WaitEndMode(eVtUIMode CurrentMode) : m_Name(VtUIUtils::eVtUIMode_GetName(CurrentMode)) {}

// Reads the current mode again in each frame. If it isn't Craft_Result at the start, just the
// final frame's wait remains.
Routine VtTask_WaitEndMode::_DoTask(VtProgress) {
    while (VtUIMode::Current() == eVtUIMode::Craft_Result) co_await NextFrame();
    co_await NextFrame();
}

// Copies the names now, because DebugString may be called after the window is gone. A null window
// gives an empty name, and the task then has nothing to wait for.
VtTask_WaitCloseWindow::VtTask_WaitCloseWindow(VtUIWindow* UIWindow)
    : m_Name(UIWindow ? UIWindow->GetNode().name + " (" + UIWindow->GetType().name + ")" : ""), m_UIWindow(UIWindow) {}

// The reference is tested before each use, since the window may be destroyed between two frames.
Routine VtTask_WaitCloseWindow::_DoTask(VtProgress) {
    while (m_UIWindow && m_UIWindow->IsShowWindow()) co_await NextFrame();
    co_await NextFrame();
}

// The number is shared by all windows. A task that waits for 7 ends at 7 or at any higher number,
// so it doesn't miss its batch if several finish within one frame.
Routine VtTask_CheckUIBatchingNumber::_DoTask(VtProgress) {
    while (VtUIWindow::mUICompleteBatchingNumber < CheckBatchingNumber) co_await NextFrame();
    co_await NextFrame();
}
std::string VtTask_CheckUIBatchingNumber::DebugString() const {
    return Format("VtTask_CheckUIBatchingNumber [ number = {0} ]", CheckBatchingNumber);
}
