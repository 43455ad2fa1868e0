/*
 * Ties one window to one plot from ShowFarmInfo until OnHideBefore. OwnerObject is the link: while
 * it is set, OnUpdateUI keeps the farm's progress current and the harvest button works; once it is
 * cleared, both do nothing. The window closes by itself when the crop becomes complete, or after a
 * paid finish is accepted.
 */
#include "game/farm/VtUIWindowFarmingProgress.h"

#include "engine/asset/Messages.h"
#include "game/farm/VtRequestFarm.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/VtPlacementObject.h"

DESCRIBE_EMPTY(VtUIWindowFarmingProgress, VtUIWindowFieldPos)
HANDLERS(VtUIWindowFarmingProgress, HANDLER(OnImmediateHarvest))

void VtUIWindowFarmingProgress::ShowFarmInfo(VtPlacementObject& placementObject) {
    if (!placementObject.CurrentFarm()) return;
    // If the window is still closing, finish that before OwnerObject is set, because OnHideBefore clears OwnerObject.
    if (CurUIState() == UIState::HideAction) ForceCloseWindow();
    const std::shared_ptr<CDFarm> farm = placementObject.contextData->CurrentFarm();
    OwnerObject = &placementObject;
    // Kept so that OnUpdateUI can tell a crop that ripens under the open window from one that was
    // complete at the start.
    LastFarmStatus = farm->CurrentStatus();
    farm->UpdatePassValue(true);
    SetContext(farm);
    SetPosByFieldTrans(placementObject.ProgressPosition(), glm::vec3(0));
    ShowWindow();
}

bool VtUIWindowFarmingProgress::IsMyOwnerObject(const VtPlacementObject& placementObject) const {
    return OwnerObject.Get() == &placementObject;
}

// Keeps the window on the screen and below the top bar.
void VtUIWindowFarmingProgress::UpdateTransform() {
    VtUIWindowFieldPos::UpdateTransform();
    constexpr float halfWidth = 250, potionTop = 216, topBar = 76;
    // The box is 500 wide and 216 + 76 = 292 high in the node's own units. Counting the bar's
    // height as part of the window keeps the real content below the bar. It runs after the base
    // class has placed the window, or that would undo the shift.
    MoveIntoView(GetNode(),
                 Between(GetNode().ToWorld({-halfWidth, 0, 0}), GetNode().ToWorld({halfWidth, potionTop + topBar, 0})));
}

void VtUIWindowFarmingProgress::OnEnabled() {
    VtUIWindowFieldPos::OnEnabled();
    parts.ListenToTouches(true);
}

void VtUIWindowFarmingProgress::OnUpdateUI() {
    VtUIWindowFieldPos::OnUpdateUI();
    CDFarm* farm = OwnerObject ? OwnerObject->CurrentFarm() : nullptr;
    if (!farm) return;
    farm->UpdatePassValue(false);
    constexpr auto Complete = CDFarm::eStatus::Complete;
    // Closes only on the change to Complete; a window opened on a complete crop stays open.
    if (farm->CurrentStatus() == Complete && LastFarmStatus != Complete && IsShowWindow()) CloseWindow();
}

void VtUIWindowFarmingProgress::OnHideBefore() {
    VtUIWindowFieldPos::OnHideBefore();
    OwnerObject = nullptr;
    // A question about payment must not outlive the window, since its answer needs OwnerObject.
    parts.CloseQuestion();
}

void VtUIWindowFarmingProgress::OnDisabled() {
    // Undoes the call in OnEnabled, in reverse order to the base class, so touches are heard only
    // while enabled.
    parts.ListenToTouches(false);
    VtUIWindowFieldPos::OnDisabled();
}

void VtUIWindowFarmingProgress::OnImmediateHarvest() {
    if (OwnerObject && OwnerObject->contextData && IsShowWindow())
        parts.AskToFinish(OwnerObject->CurrentFarm(), {this, &VtUIWindowFarmingProgress::OnImmediateHarvestOk});
}

void VtUIWindowFarmingProgress::OnImmediateHarvestOk() {
    // OwnerObject is tested again because the answer comes later than the question. If the request
    // returns false, the window stays open.
    if (OwnerObject && VtRequest::Do_Farming_Complete(*OwnerObject)) CloseWindow();
}
