/*
 * Hides the interface around the field after a time without touches or on a double tap, and brings
 * it back at the next touch. OnFrame runs the countdown and, once the panorama is on, watches for
 * the touch that ends it. Both ways in pass CanBegin and meet in HideAll, which saves the view
 * mode that PanoramaOff later puts back. The countdown and the grace period after a double tap
 * share lastTouchTime. VtRoomHudClickCtrl filters the taps and asks the manager to begin.
 */
#include "game/field/camera/VtPanoramaManager.h"

#include "core/scene/VtCamera.h"
#include "core/scene/VtUtilTemplate.h"
#include "core/settings/Constants.h"
#include "core/state/VtGameReset.h"
#include "core/tasks/VtTask.h"
#include "engine/asset/Fields.h"
#include "engine/gfx/Screen.h"
#include "engine/scene/Clock.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/camera/VtInputManager.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/setting/VtTask_SettingField.h"
#include "game/server/IsLive.h"
#include "game/startup/VtGlobalGameStatusMgr.h"
#include "generated/enums/eBundleNameType.h"
#include "generated/enums/eVtUIMode.h"
#include "ui/layout/VtUIPanelIndicatorMgr.h"
#include "ui/render/VtUIAtlasMaterialMgr.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtPanoramaManager, Component, FIELD(PanoramaDelay))
HANDLERS(VtPanoramaManager, HANDLER(PanoramaOn_DoubleClick))
DESCRIBE_EMPTY(VtRoomHudClickCtrl, Component)

namespace {

constexpr double DoubleClickGrace = 0.1;   // for this many seconds after a double tap, touches don't end the panorama
constexpr float DoubleClickReach = 0.04f;  // how far apart the two taps may be, in screen heights

// The flag belongs to VtUIAtlasMaterialMgr, so it is cleared even when no panorama manager exists.
const VtGameReset reset(VtGameReset::Field, [] {
    VtUIAtlasMaterialMgr::IsPanoramaMode = false;
    if (VtPanoramaManager::instance) VtPanoramaManager::instance->StopPanrama();
});

void ShowFieldPanels(bool show) {
    VtUIPanelFieldBalloon::ShowOverlay(show);
    if (VtUIPanelIndicatorMgr* indicators = VtUIPanelIndicatorMgr::Get()) indicators->GetNode().SetActive(show);
}

}  // namespace

void VtPanoramaManager::OnCreated() {
    instance = this;
    if (!IsLive()) SetStartPanorama();
    CaptureCamera = VtUtil::InstantiateTemplate("Etc/Capture_Camera", eBundleNameType::Etc);
    if (CaptureCamera) VtCamera::ApplySafeArea(CaptureCamera->GetBelow<Camera>(true));
}

void VtPanoramaManager::SetStartPanorama() {
    StartPanorama = true;
    // Counting starts now. With an older time, the wait could already be over and the panorama
    // would begin on the next frame.
    lastTouchTime = Clock::GameTime();
}

void VtPanoramaManager::StopPanrama() {
    StartPanorama = false;
    lastTouchTime = Clock::GameTime();
}

void VtPanoramaManager::SetDisable() {
    PanoramaOff();
    StartPanorama = false;
}

void VtPanoramaManager::OnFrame() {
    const double now = Clock::GameTime();
    const bool isTouched = VtInputManager::PrimaryPointer();
    // PanoramaOff can leave HideAll in the list of modes while another mode lies over it. Once
    // HideAll is current again, this second call ends it. onPanorama is already false by then, so
    // the view mode isn't restored twice.
    if (isModeCovered && VtUIMode::Current() == eVtUIMode::HideAll) PanoramaOff();
    // A touch must end the panorama even if StartPanorama is false.
    if (onPanorama) {
        // After a double tap at second 10, a touch at 10.05 is ignored and one at 10.2 ends the
        // panorama. Without the grace, the double tap's own touch could end it at once. A panorama
        // that began by waiting ends at any touch.
        if (isTouched && (!isDobleClick || now - lastTouchTime > DoubleClickGrace)) PanoramaOff();
        return;
    }
    if (!StartPanorama || Constants::IsStartTutorial) return;
    if (VtGlobalGameStatusMgr::CurrentStatus() != eVtGameStatus::Playing) return;
    if (isTouched) lastTouchTime = now;
    const ObjectManager* objects = ObjectManager::instance.Get();
    if (!objects || objects->isSquare() || objects->isAssociation()) return;
    // With a delay of 120 and the last touch at second 300, the panorama is tried once the clock
    // passes 420. A time of 0 means that no countdown has begun.
    if (lastTouchTime > 0 && now - lastTouchTime > PanoramaDelay) PanoramaOn(false);
}

// A refusal by the first test also restarts the countdown, so OnFrame waits a full PanoramaDelay
// before it asks again. If only an extra window is in the way, the time is kept and OnFrame asks
// again on the next frame.
bool VtPanoramaManager::CanBegin() {
    if (!Constants::IsStartTutorial && VtUIMode::Current() == VtUIMode::Default() && !onPanorama &&
        VtGlobalGameStatusMgr::CurrentStatusIsPlaying())
        return IsDefaultUIGroup();
    lastTouchTime = Clock::GameTime();
    return false;
}

void VtPanoramaManager::PanoramaOn(bool isDobleClick) {
    this->isDobleClick = isDobleClick;
    if (!CanBegin()) return;
    VtUIAtlasMaterialMgr::IsPanoramaMode = true;
    lastTouchTime = Clock::GameTime();
    HideAll();
}

void VtPanoramaManager::PanoramaOn_DoubleClick() {
    if (!CanBegin()) return;
    lastTouchTime = Clock::GameTime() + 0.5;
    HideAll();
}

void VtPanoramaManager::HideAll() {
    onPanorama = true;
    isModeCovered = false;
    // This must be saved before the mode changes, because PanoramaOff writes it back to the
    // ObjectManager.
    if (ObjectManager::instance) lastViewMode = ObjectManager::instance->CurrentViewMode;
    ShowFieldPanels(false);
    VtUIMode::Begin(eVtUIMode::HideAll, VtUIMode::useWindowTask);
}

// Ends the panorama, and shows the interface again.
void VtPanoramaManager::PanoramaOff() {
    // The second condition lets OnFrame end a leftover HideAll mode after onPanorama has been
    // cleared.
    if (!onPanorama && VtUIMode::Current() != eVtUIMode::HideAll) return;
    VtUIAtlasMaterialMgr::IsPanoramaMode = false;
    ShowFieldPanels(true);
    lastTouchTime = Clock::GameTime();
    const bool wasOn = std::exchange(onPanorama, false);
    VtUIMode::End(eVtUIMode::HideAll, VtUIMode::useWindowTask);
    const std::vector<eVtUIMode> modes = VtUIMode::Array();
    isModeCovered = std::ranges::find(modes, eVtUIMode::HideAll) != modes.end();
    if (!wasOn || !ObjectManager::instance) return;
    ObjectManager::instance->CurrentViewMode = lastViewMode;
    VtTask::AddTaskAtNext(std::make_shared<VtTask_SetLastViewmode>());
}

bool VtPanoramaManager::IsDefaultUIGroup(std::span<const eVtWindowType> besides) {
    const VtUIGlobalWindowMgr* windows = VtUIGlobalWindowMgr::Get();
    const VtUIModeData* mode = windows ? windows->GetModeData(VtUIMode::Default()) : nullptr;
    if (!mode) return false;
    // With no window on the screen, the result is true. A missing window manager or missing mode
    // data gives false above, which keeps the panorama from starting.
    return std::ranges::all_of(windows->GetShowWindowList(), [&](eVtWindowType shown) {
        return std::ranges::find(besides, shown) != besides.end() ||
               std::ranges::any_of(mode->ShowWindowInfos, [&](const VtUIModeWindowInfo& info) {
                   return info.IsDefaultShow && info.WindowType == shown;
               });
    });
}

void VtRoomHudClickCtrl::OnPress(bool pressed) {
    if (!pressed) return;
    previousPressPos = std::exchange(pressPos, Touch::Current().position);
    // A drag or a pinch must not count as a tap.
    Touch::Current().click = TouchPoint::Click::BasedOnDelta;
    // An earlier finger got BasedOnDelta from its own press, so the loop must go over all touches
    // on this node, not just the current one.
    if (Touch::Count() > 1)
        for (const auto& touch : Touch::GetAll())
            if (touch->pressed == &GetNode()) touch->click = TouchPoint::Click::None;
}

void VtRoomHudClickCtrl::OnDoubleClick() {
    // On a screen 1000 pixels high, the two taps may be up to 40 pixels apart.
    if (glm::distance(pressPos, previousPressPos) > DoubleClickReach * float(Screen::Size().y)) return;
    if (VtInputManager::instance && VtInputManager::instance->selectDepthChecker) return;
    // CanBegin doesn't look at the kind of field, so the square has to be ruled out here.
    if (ObjectManager::instance && !ObjectManager::instance->isSquare() && VtPanoramaManager::instance)
        VtPanoramaManager::instance->PanoramaOn(true);
}
