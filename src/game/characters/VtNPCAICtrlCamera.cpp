// VtNPCAICtrl's functions that turn the camera to an NPC who comes with a quest.
#include "core/state/VtGameReset.h"
#include "core/tasks/VtTask.h"
#include "engine/scene/Clock.h"
#include "game/characters/VtNPCAICtrl.h"
#include "game/characters/VtNPCAIData.h"
#include "game/characters/VtUIWindowNPCTalk.h"
#include "game/craft/VtUIWindowCraftingDetail.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/camera/VtPanoramaManager.h"
#include "game/field/objects/ObjectManager.h"
#include "generated/enums/eVtWindowType.h"
#include "ui/window/VtUIGlobalWindowMgr.h"
#include "ui/window/VtUIMode.h"

namespace {

constexpr float DefaultFollowZoom = 0.77f;

struct Times {
    double lastTouch = 0;        // when the player last touched the field
    double cameraArrivesAt = 0;  // when the camera arrives at a new NPC, or back at its old place
} times;
const VtGameReset reset(VtGameReset::Player, [] { times = {}; });

// Stores the time at which the camera will arrive. Until then, the game ignores touches on the field. A short move
// doesn't disturb the player, so it counts as finished at once.
void NoteWay(const CameraCtrl& camera, glm::vec2 goal, double seconds) {
    constexpr float shortWay = 0.5f;
    const bool isShort = glm::distance(glm::vec2(camera.GetNode().GetPosition()), goal) < shortWay;
    times.cameraArrivesAt = Clock::GameTime() + (isShort ? 0 : seconds);
}

bool IsCameraTaken() {
    const VtUIWindowCraftingDetail* crafting = VtUIMode::WindowCraftingDetail().IfShown();
    const ObjectManager* objects = ObjectManager::instance.Get();
    return (crafting && crafting->isCraftingMode) || (objects && (objects->isEditMode || objects->isSkinEditMode));
}

// Whether the player can see the home: no window covers it, and none is about to open. Small windows don't count.
bool IsHomeInSight() {
    constexpr eVtWindowType small[] = {eVtWindowType::Achievement_obtain, eVtWindowType::Popup_NPC_Talk};
    return !VtTask::CanAddTask() && VtPanoramaManager::IsDefaultUIGroup(small);
}

bool IsPlayerAsked() {
    const VtUIWindowNPCTalk* talk = VtUIMode::WindowPopupNPCTalk().IfShown();
    return talk && talk->Btn_Answer_Group->IsActive();
}

// Finds out whether another window opens after the result windows have closed. Call Look() in every frame.
class WindowWatch {
public:
    void Look() {
        using enum eVtWindowType;
        constexpr eVtWindowType results[] = {Quest_Result, Quest_Retention_Result, ZoneOpen_result, CHR_LevelUP_Result};
        const VtUIGlobalWindowMgr* windows = VtUIGlobalWindowMgr::Get();
        if (!windows) return;
        const bool isResult = std::ranges::any_of(results, [&](auto type) { return windows->IsShowWindow(type); });
        if (isResult) resultSeenAt = Clock::GameTime();
        if (!isResult && !known.empty()) {
            hasOpened |= !VtPanoramaManager::IsDefaultUIGroup(known);
            return;
        }
        hasOpened = false;
        known = windows->GetShowWindowList();
        known.insert(known.end(), {Achievement_obtain, Popup_NPC_Talk});
    }

    bool hasOpened = false;
    double resultSeenAt = 0;

private:
    std::vector<eVtWindowType> known;  // windows that don't count as newly opened
};

}  // namespace

Routine VtNPCAICtrl::WaitForPlayer() {
    WindowWatch windows;
    for (windows.Look(); !IsHomeInSight(); windows.Look()) co_await NextFrame();
    // If the player is already doing something else, the camera doesn't turn to this NPC.
    comesQuietly |= windows.hasOpened || times.lastTouch > windows.resultSeenAt || IsPlayerAsked();
}

void VtNPCAICtrl::ApplyCamera(const VtNPCAIData& step) {
    CameraCtrl* camera = CameraCtrl::instance.Get();
    if (!camera) return;
    if (!step.IsAttatchCamera || IsCameraTaken()) {
        if (cameraOwner == this) LookBack(*camera);  // the camera may be watching another NPC
    } else if (!comesQuietly && !VtUIMode::WindowQuestCutScene().IsShown()) {
        constexpr double way = 0.9;  // seconds until the camera has nearly reached the NPC
        if (cameraOwner != this) viewBefore = camera->GetNode().GetPosition();
        cameraOwner = this;
        NoteWay(*camera, GetNode().GetPosition(), way);
        camera->followTarget = GetNode();
        camera->startFollowTarget = true;
        camera->mOffset = {step.CameraOffset_X, step.CameraOffset_Y, 0};
        camera->followTargetZoomfactorMax = step.ZoomFactor != 0 ? step.ZoomFactor : camera->GetZoomFactor();
    }
}

// The camera stops following this NPC, and returns to where it was before it turned to the NPC.
void VtNPCAICtrl::LookBack(CameraCtrl& camera) {
    constexpr float seconds = 0.6f;
    const bool isWatching = camera.followTarget == &GetNode() && !IsCameraTaken();
    LetGoOfCamera();
    if (!isWatching) return;
    NoteWay(camera, viewBefore, seconds);
    camera.MoveTweenToPlace(viewBefore, seconds);
}

bool VtNPCAICtrl::EndLook(bool isOnField) {
    const double now = Clock::GameTime();
    const bool isOnItsWay = now < times.cameraArrivesAt;
    if (isOnField) times.lastTouch = now;
    CameraCtrl* camera = CameraCtrl::instance.Get();
    if (isOnField && !isOnItsWay)
        LetGoOfCamera();  // the field must not move under the player's finger
    else if (cameraOwner && camera)
        cameraOwner->LookBack(*camera);
    return isOnField && isOnItsWay;
}

void VtNPCAICtrl::LetGoOfCamera() {
    CameraCtrl* camera = CameraCtrl::instance.Get();
    if (!std::exchange(cameraOwner, nullptr) || !camera) return;
    camera->followTarget = nullptr;
    camera->startFollowTarget = false;
    camera->mOffset = glm::vec3(0);
    camera->followTargetZoomfactorMax = DefaultFollowZoom;
}
