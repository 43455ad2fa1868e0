/*
 * Provides one overlay that is made on demand and kept across scenes. It blocks input, shows wait
 * windows, fades the screen and attaches pooled copies of templates to widgets. Input locks and
 * waits are collections of keys: the effect lasts until the last key is gone, so holders with
 * different keys don't disturb each other. Fades are numbered, and a newer one takes the screen
 * away from an older one. Get returns null while the application quits, so callers must check it.
 */
#include "ui/common/VtUIGlobalCommon.h"

#include "core/diagnostics/VtDebug.h"
#include "core/scene/VtCamera.h"
#include "core/settings/VtBuildVersion.h"
#include "engine/asset/Assets.h"
#include "engine/asset/Fields.h"
#include "engine/asset/ObjectPool.h"
#include "engine/base/Format.h"
#include "engine/scene/Engine.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Touch.h"
#include "ui/tween/VtUIPanelAttachHandler.h"
#include "ui/widgets/VtUIChildWidgetAlign.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUIGlobalCommon, Component, FIELD(m_GlobalInputLockPanel), FIELD(m_FpsPanel), FIELD(FadeInOut_Panel),
         FIELD(FadeInOut_Image), FIELD(m_VersionText), FIELD(m_FpsText), FIELD(m_SelectObjectText),
         FIELD(m_Global_Notify_Window_Prefab), FIELD(m_NoticeBarWindowPrefab), FIELD(PermissionWindow),
         FIELD(PacketWaitWindow), FIELD(PacketWaitPlatform), FIELD(m_UICommonPool), FIELD(m_MessageBoxSpawnPool),
         FIELD(m_MessageBox), FIELD(m_MessageBoxPanelDepth), FIELD(MainLoadingWindowPrefab),
         FIELD(LoadingWindowPrefabs), FIELD(LoadingMinSeconds), FIELD(FadeInOut_DefaultDuration))

Ref<VtUIGlobalCommon> VtUIGlobalCommon::m_Instance;

namespace {

// Holds are not counted. Taking the same key twice needs only one release, and releasing a key
// that isn't held does nothing. Two holders that can overlap therefore need different keys.
template <class Keys>
void Hold(Keys& keys, eVtLock key, bool hold) {
    if (hold)
        keys.insert(key);
    else
        keys.erase(key);
}

}  // namespace

Panel* VtUIGlobalCommon::SpawnAttached(const VtUIPrefabAttachInfo& info) {
    VtUIGlobalCommon* common = Get();
    if (!common) return nullptr;
    return common->Spawn_UIPrefab<Panel>(info.PrefabObject.Get(), info.AttachTrans.Get(), info.Pos, info.Angle,
                                         info.Scale, info.AddPanelDepth, info.ApplyFirstWidgetPivot, info.Pivot);
}

VtUIGlobalCommon* VtUIGlobalCommon::Get() {
    // Comes first so that nothing creates a new overlay during shutdown.
    if (Engine::IsQuitting()) return nullptr;
    if (m_Instance) return m_Instance.Get();
    const Ref<Template> layout = Assets::Load<Template>(PrefabPath);
    if (!layout || !layout->Has<VtUIGlobalCommon>()) {
        VtDebug::Crash_Critical_Exception("UI_Common is null");
        return nullptr;
    }
    // Set m_Instance before the copy's hooks run, because they may call Get.
    Node& made = layout->Copy(nullptr, [](Node& copy) { m_Instance = copy.Get<VtUIGlobalCommon>(); });
    made.KeepAcrossScenes();
    m_Instance->Init();
    return m_Instance.Get();
}

void VtUIGlobalCommon::OnCreated() {
    // An overlay that wasn't made by Get registers itself here. If there is already an instance,
    // that one stays.
    if (!m_Instance) m_Instance = this;
    ShowGameSystemInfo();
    // OnDestroyed removes this same pair of object and method, so the two calls must match.
    Engine::OnSceneLoaded().Add({this, &VtUIGlobalCommon::StartFps});
    VtCamera::ApplySafeArea(MyCamera());
}

void VtUIGlobalCommon::OnFirstFrame() {
    // Locks may have been taken before the first frame, so the panel is brought in line with the
    // keys.
    UpdateGlobalInputLock();
    SetIsShowFps(Engine::IsDevelopmentBuild());
    VtUtil::SetActive(m_SelectObjectText.Get(), false);
    SetIsShowVersion(true);
}

void VtUIGlobalCommon::OnFrame() {
    if (m_IsShowFps) UpdateFps();
}

void VtUIGlobalCommon::OnDestroyed() {
    Engine::OnSceneLoaded().Remove({this, &VtUIGlobalCommon::StartFps});
    // Another copy may be the registered one, and destroying this copy must not unregister it.
    if (m_Instance == this) m_Instance = nullptr;
}

void VtUIGlobalCommon::OnQuit() { m_Instance = nullptr; }

Camera* VtUIGlobalCommon::MyCamera() {
    if (!mMyCamera) mMyCamera = GetNode().GetBelow<Camera>(true);
    return mMyCamera.Get();
}

void VtUIGlobalCommon::GlobalInputLock(eVtLock key, bool islock) {
    // Taking a lock drops the touches under way. Releasing one leaves them alone.
    if (islock) Touch::ClearTouches();
    Hold(m_GlobalInputLockDic, key, islock);
    UpdateGlobalInputLock();
}

void VtUIGlobalCommon::UpdateGlobalInputLock() {
    VtUtil::SetActive(m_GlobalInputLockPanel.Get(), IsAnyGlobalInputLock());
}

void VtUIGlobalCommon::ClearGlobalInputLock() {
    // A holder may still release its key later, which then has no effect.
    m_GlobalInputLockDic.clear();
    UpdateGlobalInputLock();
}

// Shows or closes a window. If the window doesn't exist yet, closing does nothing.
void VtUIGlobalCommon::ShowHeldWindow(VtUIWindowPrefab& holder, bool show) {
    if (!holder.PrefabObject || !(show || holder.IsHaveWindow())) return;
    VtUIWindow* window = holder.GetWindow(MyCamera());
    if (show)
        VtUIWindow::ShowWindow(window);
    else
        VtUIWindow::CloseWindow(window);
}

// One key goes into both collections, so a wait also blocks input. Releasing it here gives back
// both, but the input stays blocked while another key is held.
void VtUIGlobalCommon::SetActivePacketWaitWindow(eVtLock key, bool active) {
    GlobalInputLock(key, active);
    Hold(m_PacketWaitWindowDic, key, active);
    UpdatePacketWaitWindow();
}
void VtUIGlobalCommon::UpdatePacketWaitWindow() { ShowHeldWindow(PacketWaitWindow, IsShowPacketWaitWindow()); }
// Drops only the keys of the window. The input locks that were taken along with them are separate
// and stay.
void VtUIGlobalCommon::ClearPacketWaitWindow() {
    m_PacketWaitWindowDic.clear();
    UpdatePacketWaitWindow();
}

// Works like SetActivePacketWaitWindow, but with its own keys and window, so both kinds of wait
// can be shown at once.
void VtUIGlobalCommon::SetActivePacketWaitPlatform(eVtLock key, bool active) {
    GlobalInputLock(key, active);
    Hold(m_PacketWaitPlatformDic, key, active);
    UpdatePacketWaitPlatform();
}
void VtUIGlobalCommon::UpdatePacketWaitPlatform() {
    ShowHeldWindow(PacketWaitPlatform, IsShowPacketWaitPlatformWindow());
}
void VtUIGlobalCommon::ClearPacketWaitPlatform() {
    m_PacketWaitPlatformDic.clear();
    UpdatePacketWaitPlatform();
}

void VtUIGlobalCommon::SetPacketWait(eVtLock key, bool active) {
    // Releasing a lock doesn't create the overlay.
    if (VtUIGlobalCommon* common = active || IsInstancing() ? Get() : nullptr)
        common->SetActivePacketWaitWindow(key, active);
}

// The lambda looks up the overlay on each call, so the lock keeps no pointer that could outlive
// it.
VtUIInputLock::VtUIInputLock(eVtLock key)
    : ScreenLock(
          [](eVtLock key, bool isHeld) {
              if (VtUIGlobalCommon* common = VtUIGlobalCommon::Get()) common->GlobalInputLock(key, isHeld);
          },
          key) {}

// Unlike VtUIInputLock, this also shows the platform's wait window.
VtUIPlatformWait::VtUIPlatformWait(eVtLock key)
    : ScreenLock(
          [](eVtLock key, bool isHeld) {
              if (VtUIGlobalCommon* common = VtUIGlobalCommon::Get()) common->SetActivePacketWaitPlatform(key, isHeld);
          },
          key) {}

// One fade of the screen. The destructor uncovers the screen. KeepCovered prevents this.
class VtUIGlobalCommon::Fade {
public:
    // The image must exist, so the callers check it first. Taking the next number makes this the
    // current fade: if fade 5 is running and fade 6 starts, fade 5 no longer matches the counter
    // and can't change or uncover the screen.
    explicit Fade(VtUIGlobalCommon& common) : common(common), number(++common.fades) {
        common.FadeInOut_Image->GetNode().SetActive(true);
        VtUtil::SetActive(common.FadeInOut_Panel.Get(), true);
    }
    // The waiting coroutine may outlast the overlay, so the reference is checked before use.
    ~Fade() {
        if (common && common->fades == number && !isCovered) common->ClearFade();
    }
    Fade(const Fade&) = delete;
    void KeepCovered() { isCovered = true; }

    void FadeTo(float alpha, float duration) const {
        if (!common || !common->FadeInOut_Image || common->fades != number) return;
        Color color = common->FadeInOut_Image->GetColor();
        color.a = alpha;
        VtUtil::FadeWidget(*common->FadeInOut_Image, color, duration);
    }

private:
    Ref<VtUIGlobalCommon> common;
    uint32_t number;
    bool isCovered = false;
};

Routine VtUIGlobalCommon::_FadeOut(float duration, Color color) {
    // Written as a negation so that a duration that is not a number also ends here.
    if (!FadeInOut_Image || !(duration > 0)) co_return;
    // The color starts transparent, and FadeTo then changes only its alpha.
    FadeInOut_Image->SetColor({color.r, color.g, color.b, 0});
    Fade fade(*this);
    fade.FadeTo(1, duration);
    co_await RealSeconds(duration);
    // Reached only if the wait has ended. If the coroutine is destroyed earlier, the destructor
    // uncovers the screen. After this line the screen stays covered until a later fade or
    // ClearFade uncovers it.
    fade.KeepCovered();
}

Routine VtUIGlobalCommon::_FadeIn(float duration) {
    // Without a duration the screen is uncovered at once, so a cover left by _FadeOut can't
    // remain.
    if (!FadeInOut_Image || !(duration > 0)) {
        ClearFade();
        co_return;
    }
    // The color isn't set here, so the image keeps the one that _FadeOut gave it. When the wait
    // ends, the destructor hides image and panel.
    const Fade fade(*this);
    fade.FadeTo(0, duration);
    co_await RealSeconds(duration);
}

Routine VtUIGlobalCommon::ScreenShotFadeInOut(float duration) {
    if (!FadeInOut_Image || !(duration > 0)) co_return;
    FadeInOut_Image->SetColor({1, 1, 1, 0});
    const Fade flash(*this);
    // With a duration of 0.4 seconds, the fade to white is given 0.2 seconds. The destructor hides
    // the image after the full 0.4.
    flash.FadeTo(1, duration * 0.5f);
    co_await RealSeconds(duration);
}

void VtUIGlobalCommon::ClearFade() {
    // Changing the number cuts off a fade that is still waiting, so its destructor can't hide a
    // fade that starts later.
    ++fades;
    VtUtil::SetActive(FadeInOut_Image.Get(), false);
    VtUtil::SetActive(FadeInOut_Panel.Get(), false);
}

// Returns null if the source, the pool or a panel above the attach node is missing, or if the copy
// doesn't fit. Otherwise the copy belongs to the pool and goes back through Despawn_UIPrefab.
Node* VtUIGlobalCommon::SpawnTemplate(Object* source, Node* attach, int addPanelDepth, bool (*fits)(const Node& copy)) {
    const Panel* above = attach ? attach->GetAbove<Panel>() : nullptr;
    if (!source || !m_UICommonPool || !above) return nullptr;
    Node* copy = m_UICommonPool->Spawn(source, attach);
    if (!copy) return nullptr;
    // The test needs a finished copy, so a copy that fails must be returned to the pool here.
    if (!fits(*copy)) {
        m_UICommonPool->Despawn(*copy);
        return nullptr;
    }
    copy->SetLayer(attach->GetLayer(), true);  // so that the camera that shows the widget also shows the copy
    const std::vector<Panel*> panels = copy->GetAllBelow<Panel>(true);
    int lowest = INT32_MAX;
    for (const Panel* panel : panels) lowest = std::min(lowest, panel->GetDepth());
    // Moves all panels by the same amount, which keeps their order. With the panel above at 10, an
    // addition of 5 and copied panels at 3 and 7, the new depths are 15 and 19. Subtracting the
    // lowest depth also keeps a reused copy from climbing with each spawn.
    for (Panel* panel : panels) panel->SetDepth(addPanelDepth + above->GetDepth() + panel->GetDepth() - lowest);
    return copy;
}

void VtUIGlobalCommon::Place(Node& copy, const glm::vec3& position, const glm::vec3& angles, const glm::vec3& scale) {
    copy.SetLocalPosition(position);
    copy.SetLocalAngles(angles);
    copy.SetLocalScale(scale);
}

// Changes only the first widget found. An align component beside it gets the same pivot and must
// then align again, or its children would keep their old places.
void VtUIGlobalCommon::ApplyFirstWidgetPivot(const Node& copy, Pivot pivot) {
    UIWidget* widget = copy.GetBelow<UIWidget>();
    if (!widget) return;
    widget->SetPivot(pivot);
    VtUIChildWidgetAlign* align = widget->Get<VtUIChildWidgetAlign>();
    if (!align) return;
    align->SetAlign(pivot);
    align->ReAlign();
}

void VtUIGlobalCommon::Despawn_UIPrefab(Node& instance) {
    if (m_UICommonPool) m_UICommonPool->Despawn(instance);
}

void VtUIGlobalCommon::SetIsShowVersion(bool show) {
    m_IsShowVersion = show;
    VtUtil::SetActive(m_VersionText.Get(), show);
}

void VtUIGlobalCommon::SetIsShowFps(bool show) {
    m_IsShowFps = show;
    VtUtil::SetActive(m_FpsPanel.Get(), show);
    VtUtil::SetActive(m_FpsText.Get(), show);
}

void VtUIGlobalCommon::ShowGameSystemInfo() {
    VtUtil::SetLabelText(m_VersionText.Get(), VtBuildVersion::BuildVersion);
    VtUtil::SetActive(m_VersionText.Get(), true);
}

// The scene's name isn't needed, but the scene event passes it.
void VtUIGlobalCommon::StartFps(const std::string&) {
    timeA = Engine::TimeInScene();
    fps = lastFPS = 0;
}

void VtUIGlobalCommon::UpdateFps() {
    const double now = Engine::TimeInScene();
    // The time in the scene starts over with a new scene. A start that lies in the future would
    // keep the difference negative and stop the display from updating.
    if (timeA > now) StartFps({});
    if (now - timeA <= 1) {
        ++fps;
    } else {
        // The current frame isn't in the count yet. If 59 frames were counted and this one passes
        // the full second, the display shows 60 and the count starts again at 0.
        lastFPS = fps + 1;
        timeA = now;
        fps = 0;
        if (m_FpsText && m_FpsText->GetNode().IsActive()) m_FpsText->SetText(Format("FPS {0}", lastFPS));
    }
    if (m_SelectObjectText && m_SelectObjectText->GetNode().IsActiveInScene()) {
        const Node* selected = Touch::GetSelected();
        m_SelectObjectText->SetText(selected ? selected->name : "null");
    }
}
