/*
 * Finds windows and modes by name and leaves the making, showing and destroying of a window to its
 * table entry. Get makes the manager from its layout; OnCreated then prepares the camera and has
 * ArrayToDic build the two dictionaries on which most lookups depend. Calls that take a window
 * type usually turn it into a name first. Showing a window also looks up the sub-state that the
 * current mode gives it, and passes it on beside the caller's. The limit checks compare an entry's
 * flags with the cached result of BuildLimitOption and report a match through static events.
 */
#include "ui/window/VtUIGlobalWindowMgr.h"

#include "core/diagnostics/VtDebug.h"
#include "core/scene/VtCamera.h"
#include "core/scene/VtGameLayer.h"  // looks unused, but registers the layer names that layouts contain
#include "core/scene/VtUtilTemplate.h"
#include "core/tasks/VtTaskGroupManager.h"
#include "engine/asset/Fields.h"
#include "engine/device/Services.h"
#include "engine/ui/Panel.h"
#include "generated/enums/eBundleNameType.h"
#include "generated/enums/eVtWindowType.h"
#include "ui/render/VtUIUtils.h"
#include "ui/window/VtUIGlobalDialogMgr.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIGlobalWindowMgr, Component, FIELD(HudCamera), FIELD(WindowDatas), FIELD(ModeDatas))

Event<eVtUILimitOption> VtUIGlobalWindowMgr::OnEvent_CheckedLimitOption;
Event<eVtUILimitOption, eVtWindowType> VtUIGlobalWindowMgr::OnEvent_CheckedLimitOption_Window;
Event<eVtUILimitOption, eVtUIMode> VtUIGlobalWindowMgr::OnEvent_CheckedLimitOption_Mode;
// ArrayToDic reads this while it fills in the limit flags, so a change takes effect only when
// ArrayToDic next runs.
bool VtUIGlobalWindowMgr::AllowDeveloperWindows = Engine::IsDevelopmentBuild();
Ref<VtUIGlobalWindowMgr> VtUIGlobalWindowMgr::m_Instance;

// Unlike Get, this never creates the manager, so it suits code that must not bring the interface
// to life.
bool VtUIGlobalWindowMgr::IsInstancing() { return !Engine::IsQuitting() && m_Instance; }

VtUIGlobalWindowMgr* VtUIGlobalWindowMgr::Get() {
    if (Engine::IsQuitting()) return nullptr;
    if (m_Instance) return m_Instance.Get();
    const Ref<Template> layout = VtUtil::ResourcesLoad<Template>("UI_Main", eBundleNameType::UI);
    // A failed attempt stores nothing, so the next call tries to load the layout again.
    if (!layout || !layout->Has<VtUIGlobalWindowMgr>()) return nullptr;
    // Sets m_Instance before the layout's hooks run, since they may call Get.
    layout->Copy(nullptr, [](Node& made) { m_Instance = made.Get<VtUIGlobalWindowMgr>(); }).KeepAcrossScenes();
    // The result is ignored, so the window manager still works if the balloons' layout is missing.
    // m_Instance is already set here, so a call back into Get returns at once instead of making a
    // second manager.
    VtUIGlobalDialogMgr::Get();
    return m_Instance.Get();
}

void VtUIGlobalWindowMgr::OnCreated() {
    // Get has already set m_Instance for a manager that it makes. This line covers one that was
    // created in another way, and leaves an earlier manager registered.
    if (!m_Instance) m_Instance = this;
    if (!HudCamera) HudCamera = GetNode().GetBelow<Camera>();
    if (HudCamera) {
        VtCamera::mHudCamera = HudCamera;
        // Replaces whatever the layout has set. Interface nodes more than 30 units in front of
        // this camera aren't drawn.
        HudCamera->farClip = 30;
        VtCamera::ApplySafeArea(HudCamera.Get());
    }
    // Until this has run, both dictionaries are empty and lookups by name find nothing.
    ArrayToDic();
    if (GetNode().Get<Panel>()) VtDebug::Crash_Critical_Exception("VtUIGlobalWindowMgr has a panel !!!");
}

void VtUIGlobalWindowMgr::OnDestroyed() {
    // The comparison keeps the registered manager reachable when a different instance is
    // destroyed.
    if (m_Instance == this) m_Instance = nullptr;
    if (VtTaskGroupManager::IsInstancing()) VtTaskGroupManager::Get()->Remove(m_UITaskGroup.Get());
    // Drops the collected window changes, which can't be applied any more.
    VtUIWindow::ClearShowHideBatchProcessing();
}

// The dictionaries hold pointers to the elements of WindowDatas and ModeDatas, not copies. Run
// this again after adding, removing or reordering elements, since the old pointers may no longer
// be valid.
void VtUIGlobalWindowMgr::ArrayToDic() {
    NameToWindowData.clear();
    // For a developers' window, only the Live flag is changed and the other flags stay as the
    // table gives them. BuildLimitOption includes Live in every result, so setting the flag makes
    // IsCheckLimitOption report the window as blocked.
    for (VtUIWindowData& data : WindowDatas) {
        if (data.WindowName.empty()) data.WindowName = VtUIUtils::eVtWindowType_GetName(data.WindowType);
        // The table can come from a download, so it must not decide who can open developers' windows.
        if (IsDeveloperWindow(data.WindowType))
            data.LimitOptionOr = AllowDeveloperWindows
                                     ? eVtUILimitOption(int32_t(data.LimitOptionOr) & ~int32_t(eVtUILimitOption::Live))
                                     : data.LimitOptionOr | eVtUILimitOption::Live;
        // A later entry with a name already taken can't be found by name, but functions that walk
        // WindowDatas itself, such as IsShowWindow, still see it.
        if (!NameToWindowData.Contains(data.WindowName)) NameToWindowData[data.WindowName] = &data;
    }
    NameToModeData.clear();
    for (VtUIModeData& data : ModeDatas) {
        if (data.ModeName.empty()) data.ModeName = VtUIUtils::eVtUIMode_GetName(data.ModeType);
        if (!NameToModeData.Contains(data.ModeName)) NameToModeData[data.ModeName] = &data;
    }
}

// The group is made on first use and kept until OnDestroyed removes it from the task manager.
VtTaskGroup* VtUIGlobalWindowMgr::UITaskGroup() {
    if (!m_UITaskGroup) m_UITaskGroup = VtTaskGroup::MakeTaskGroup("UITaskGroup", nullptr, false);
    return m_UITaskGroup.Get();
}

// Callers that start from a type pass the type's name. An entry whose WindowName was set to
// something else is therefore found by that name, not by its type. The pointer leads into
// WindowDatas, so changes made through it affect the table.
VtUIWindowData* VtUIGlobalWindowMgr::GetWindowData(std::string_view windowName) const {
    VtUIWindowData* const* found = NameToWindowData.Find(std::string(windowName));
    return found ? *found : nullptr;
}

VtUIWindow* VtUIGlobalWindowMgr::GetWindow(eVtWindowType type, const Type& windowClass) {
    const std::string& name = VtUIUtils::eVtWindowType_GetName(type);
    VtUIWindowData* const* found = NameToWindowData.Find(name);
    // An unknown type is an ordinary result and returns null quietly. The failures below are
    // reported as critical, because there the table and the caller disagree.
    if (!found) return nullptr;
    VtUIWindowData* data = *found;
    if (VtUIWindow* window = data->Inst()) {
        // The template overload of GetWindow casts the result without a check of its own, so a
        // window of the wrong class must not get past this line.
        if (window->GetType().Is(windowClass)) return window;
        VtDebug::Crash_Critical_Exception("VtUIGlobalWindowMgr.GetWindow [ {0} ] has no component {1}", name,
                                          windowClass.name);
        return nullptr;
    }
    if (data->PrefabName.empty()) {
        VtDebug::Crash_Critical_Exception("VtUIGlobalWindowMgr.GetWindow [ {0} ] has no layout for {1}", name,
                                          windowClass.name);
        return nullptr;
    }
    if (VtUIWindow* made = data->MakeInst(HudCamera.Get(), windowClass)) {
        // Asking for a window must not put it on the screen; a caller has to show it separately.
        made->HideForAccess();
        return made;
    }
    VtDebug::Crash_Critical_Exception("VtUIGlobalWindowMgr.GetWindow [ {0} ] could not be made as {1}", name,
                                      windowClass.name);
    return nullptr;
}

// Both the caller's sub-state and the current mode's are handed over, and the entry's Show decides
// between them.
void VtUIGlobalWindowMgr::ShowWindow(eVtWindowType type, bool show, const std::string& customSubState) {
    if (VtUIWindowData* data = GetWindowData(VtUIUtils::eVtWindowType_GetName(type)))
        data->Show(show, customSubState, GetCustomSubStateByCurrentUIMode(type), HudCamera.Get());
}
void VtUIGlobalWindowMgr::ShowWindow(const std::string& windowName, bool show, const std::string& customSubState) {
    if (VtUIWindowData* data = GetWindowData(windowName))
        data->Show(show, customSubState, GetCustomSubStateByCurrentUIMode(windowName), HudCamera.Get());
}
void VtUIGlobalWindowMgr::ToggleWindow(eVtWindowType type, const std::string& customSubState) {
    if (VtUIWindowData* data = GetWindowData(VtUIUtils::eVtWindowType_GetName(type)))
        data->Toggle(customSubState, GetCustomSubStateByCurrentUIMode(type), HudCamera.Get());
}
void VtUIGlobalWindowMgr::ToggleWindow(const std::string& windowName, const std::string& customSubState) {
    if (VtUIWindowData* data = GetWindowData(windowName))
        data->Toggle(customSubState, GetCustomSubStateByCurrentUIMode(windowName), HudCamera.Get());
}

// The two lists run in parallel, so customSubStatesByUIMode must be at least as long as
// windowTypes. For the types {A, B}, window B is found at position 1 and gets
// customSubStatesByUIMode[1]. Types without an entry in the table are skipped.
void VtUIGlobalWindowMgr::ShowWindowsByUIMode(const std::vector<eVtWindowType>& windowTypes,
                                              const std::vector<std::string>& customSubStatesByUIMode) {
    // An empty list closes everything without force, so locked windows stay open.
    if (windowTypes.empty()) return HideWindows(false);
    // Held until the function returns, so it spans all the windows that the loop may have to
    // create.
    const VtUtil::AssetBundleUse bundle(eBundleNameType::UI);
    for (const auto& [name, data] : NameToWindowData) {
        // The search stops at the first match, so a type listed twice uses its first sub-state.
        // Windows are handled in the dictionary's order, not in that of windowTypes.
        const auto wanted = std::find_if(windowTypes.begin(), windowTypes.end(), [&](eVtWindowType type) {
            return VtUIUtils::eVtWindowType_GetName(type) == name;
        });
        if (wanted == windowTypes.end())
            data->Show(false, {}, {}, HudCamera.Get());
        else
            data->Show(true, {}, customSubStatesByUIMode[size_t(wanted - windowTypes.begin())], HudCamera.Get());
    }
}

// Inst is null for a window that hasn't been created, so both closing functions have to accept
// null.
void VtUIGlobalWindowMgr::HideWindows(bool bForce) {
    for (const auto& [name, data] : NameToWindowData) {
        if (bForce)
            VtUIWindow::ForceCloseWindow(data->Inst());
        else
            VtUIWindow::CloseWindow(data->Inst());
    }
}

void VtUIGlobalWindowMgr::DestroyWindow(eVtWindowType type) { DestroyWindow(VtUIUtils::eVtWindowType_GetName(type)); }
void VtUIGlobalWindowMgr::DestroyWindow(const std::string& windowName) {
    if (VtUIWindowData* data = GetWindowData(windowName)) data->Destroy();
}

// Compares WindowType instead of looking up the name, so it makes each named entry of this type.
// Entries that already have a window or have no layout are passed over without a report, unlike in
// GetWindow.
void VtUIGlobalWindowMgr::MakeWindow(eVtWindowType type) {
    for (const auto& [name, data] : NameToWindowData) {
        if (data->WindowType != type || data->Inst() || data->PrefabName.empty()) continue;
        if (VtUIWindow* made = data->MakeInst(HudCamera.Get())) made->HideForAccess();
    }
}

// Works only on a window that already exists, and doesn't create one just to clear it.
void VtUIGlobalWindowMgr::ClearLayoutScrollView(eVtWindowType type, bool withDrawItem) {
    const VtUIWindowData* data = GetWindowData(VtUIUtils::eVtWindowType_GetName(type));
    if (data && data->Inst()) data->Inst()->ClearLayoutScrollView(withDrawItem);
}

// Several entries can share a type; one of them with a window is enough.
bool VtUIGlobalWindowMgr::IsHaveWindow(eVtWindowType type) const {
    return std::any_of(WindowDatas.begin(), WindowDatas.end(),
                       [type](const VtUIWindowData& data) { return data.WindowType == type && data.Inst(); });
}
bool VtUIGlobalWindowMgr::IsShowWindow(eVtWindowType type) const {
    return std::any_of(WindowDatas.begin(), WindowDatas.end(), [type](const VtUIWindowData& data) {
        return data.WindowType == type && data.Inst() && data.Inst()->IsShowWindow();
    });
}

// A type appears once for each of its entries that is showing, so it can occur more than once.
std::vector<eVtWindowType> VtUIGlobalWindowMgr::GetShowWindowList() const {
    std::vector<eVtWindowType> shown;
    for (const VtUIWindowData& data : WindowDatas)
        if (data.Inst() && data.Inst()->IsShowWindow()) shown.push_back(data.WindowType);
    return shown;
}
std::vector<eVtWindowType> VtUIGlobalWindowMgr::GetWindowTypeList(eVtWindowGroup group) const {
    std::vector<eVtWindowType> types;
    for (const auto& [name, data] : NameToWindowData)
        if (data->GroupType == group) types.push_back(data->WindowType);
    return types;
}

// Matches any part of the layout's name and ignores case, so "shop" finds "UI_Shop_Main". An empty
// name matches every entry in the dictionary.
std::vector<VtUIWindowData*> VtUIGlobalWindowMgr::GetWindowDatasByPrefabName(std::string_view name) {
    const auto lower = [](std::string_view text) {
        std::string result(text);
        // Changes ASCII capitals only: 'A' is 65 and becomes 97, which is 'a'. Other bytes,
        // including those of UTF-8 characters, stay as they are.
        for (char& c : result)
            if (c >= 'A' && c <= 'Z') c = char(c + 32);
        return result;
    };
    std::vector<VtUIWindowData*> found;
    for (const auto& [windowName, data] : NameToWindowData)
        if (lower(data->PrefabName).find(lower(name)) != std::string::npos) found.push_back(data);
    return found;
}

// Only windows that the default mode shows by default count. One that it merely lists with
// IsDefaultShow off can still be destroyed by AutoDestroyHideWindow.
bool VtUIGlobalWindowMgr::IsDefaultModeWindow(eVtWindowType type) const {
    for (const auto& [name, mode] : NameToModeData) {
        if (mode->ModeType != VtUIMode::Default()) continue;
        for (const VtUIModeWindowInfo& info : mode->ShowWindowInfos)
            if (info.WindowType == type && info.IsDefaultShow) return true;
    }
    return false;
}

void VtUIGlobalWindowMgr::AutoDestroyHideWindow(int64_t currentBatchingNumber) {
    if (!UseDestroyUIPrefab) return;
    for (const auto& [name, data] : NameToWindowData) {
        const VtUIWindow* window = data->Inst();
        // A hidden window is kept while its own batch number is ahead of the current one. With
        // MyShowBatchingNumber 5, it survives a call with 4 and can go from 5 on.
        const bool isOver = window && window->CurUIState() == VtUIWindow::UIState::Hide &&
                            currentBatchingNumber >= window->MyShowBatchingNumber;
        if (isOver && !IsDefaultModeWindow(data->WindowType)) data->Destroy();
    }
}

VtUIModeData* VtUIGlobalWindowMgr::GetModeData(eVtUIMode modeType) const {
    VtUIModeData* const* found = NameToModeData.Find(VtUIUtils::eVtUIMode_GetName(modeType));
    return found ? *found : nullptr;
}

// The first matching entry decides, even if its sub-state is empty. No current mode data and no
// match both give an empty string.
template <class Match>
std::string VtUIGlobalWindowMgr::FindCustomSubState(Match match) const {
    if (const VtUIModeData* mode = GetModeData(VtUIMode::Current()))
        for (const VtUIModeWindowInfo& info : mode->ShowWindowInfos)
            if (match(info)) return info.CustomSubState;
    return {};
}
std::string VtUIGlobalWindowMgr::GetCustomSubStateByCurrentUIMode(eVtWindowType type) const {
    return FindCustomSubState([type](const VtUIModeWindowInfo& info) { return info.WindowType == type; });
}
std::string VtUIGlobalWindowMgr::GetCustomSubStateByCurrentUIMode(const std::string& windowName) const {
    return FindCustomSubState([&](const VtUIModeWindowInfo& info) { return info.WindowName == windowName; });
}

bool VtUIGlobalWindowMgr::Mode_Have_WindowType_None() const {
    for (const auto& [name, mode] : NameToModeData)
        for (const VtUIModeWindowInfo& info : mode->ShowWindowInfos)
            if (info.WindowType == eVtWindowType::None) return true;
    return false;
}

// A new developers' window has to be added here; otherwise ArrayToDic leaves its limit flags as
// the table has them.
bool VtUIGlobalWindowMgr::IsDeveloperWindow(eVtWindowType type) {
    return type == eVtWindowType::popup_CheatConsole || type == eVtWindowType::Console_Log ||
           type == eVtWindowType::Cheat_Chr_Viewer;
}

// The first result is kept until Init, even if it was worked out before the login. A guest who is
// logged in gets AOS, Live and LoginDevice. Without a player or a profile the provider is empty,
// which leads to Local.
eVtUILimitOption VtUIGlobalWindowMgr::BuildLimitOption() {
    if (mInitBuildLimitOption) return mBuildLimitOption;
    mInitBuildLimitOption = true;
    const PzSession& session = *Services::Get().session;
    const std::shared_ptr<const PzPlayer> player = session.IsLoggedIn() ? session.GetCurrentPlayer() : nullptr;
    const std::string provider = player && player->idpProfile ? player->idpProfile->idpCode : std::string();
    const eVtUILimitOption login = provider == PzIdpCodeString::Guest   ? eVtUILimitOption::LoginDevice
                                   : provider == PzIdpCodeString::Orrin ? eVtUILimitOption::LoginOrrin
                                                                        : eVtUILimitOption::Local;
    return mBuildLimitOption = eVtUILimitOption::AOS | eVtUILimitOption::Live | login;
}

bool VtUIGlobalWindowMgr::IsCheckLimitOption(eVtUILimitOption option) {
    // Returning here means that an unrestricted entry neither needs the session nor fills the
    // cache.
    if (option == eVtUILimitOption::None) return false;
    // Keeps only the flags that both sides share. If the option is LoginDevice and LoginOrrin, a
    // guest's check reports just LoginDevice.
    const eVtUILimitOption blocked = option & BuildLimitOption();
    if (blocked == eVtUILimitOption::None) return false;
    OnEvent_CheckedLimitOption(blocked);
    return true;
}

// An unknown window counts as not blocked. The window event carries all of the entry's flags,
// while the general event fired before it carries only those that matched.
bool VtUIGlobalWindowMgr::IsCheckLimitOption(eVtWindowType windowType, bool callback) {
    const VtUIWindowData* data = GetWindowData(VtUIUtils::eVtWindowType_GetName(windowType));
    if (!data || !IsCheckLimitOption(data->LimitOptionOr)) return false;
    if (callback) Call_CheckLimitOption_Window(data->LimitOptionOr, windowType);
    return true;
}

// A mode is blocked by its own flags or by one blocked window that it shows by default. The tests
// stop at the first hit, so at most one window is reported for each call.
bool VtUIGlobalWindowMgr::IsCheckLimitOption(eVtUIMode modeType, bool callback) {
    const VtUIModeData* mode = GetModeData(modeType);
    if (!mode) return false;
    const bool isBlocked =
        IsCheckLimitOption(mode->LimitOptionOr) ||
        std::any_of(mode->ShowWindowInfos.begin(), mode->ShowWindowInfos.end(), [this](const VtUIModeWindowInfo& info) {
            // The window's event fires even when this function's own callback is false, which
            // affects only the mode's event.
            return info.WindowType != eVtWindowType::None && info.IsDefaultShow &&
                   IsCheckLimitOption(info.WindowType, true);
        });
    // Passes the mode's own flags, which can be None when one of its windows caused the block.
    if (isBlocked && callback) Call_CheckLimitOption_Mode(mode->LimitOptionOr, modeType);
    return isBlocked;
}
