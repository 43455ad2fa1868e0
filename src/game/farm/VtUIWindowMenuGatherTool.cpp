/*
 * Harvests ripe crops with a tool icon that the player drags across the field. ShowFarmGatherTool
 * chooses between the slot list, an immediate harvest and the tool window. During a drag, each
 * move looks for ripe balloons under the finger first and sweeps the field only if there are none;
 * both ways lead to OnHarvest, which adds the object to a shared request batch. EndHarvest closes
 * that batch, whether the drag ends or the window hides. DragDropItem is the state that ties this
 * together: while it is set, the window stops following its target and the idle timer may run.
 */
#include "game/farm/VtUIWindowMenuGatherTool.h"

#include "core/diagnostics/VtUtilCrash.h"
#include "core/scene/VtCamera.h"
#include "core/settings/Constants.h"
#include "data/rules/FarmMath.h"
#include "engine/asset/Fields.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Sprite.h"
#include "game/farm/lists/VtUIWindowFarmingBottomList.h"
#include "game/farm/VtFarmingCollisionChecker.h"
#include "game/farm/VtRequestFarm.h"
#include "game/field/balloons/VtUIFieldBalloon.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/camera/VtInputManager.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "generated/data/DBC_FarmData.h"
#include "generated/data/DBC_GatherUIType.h"
#include "ui/tween/VtUITweenAnimPlayer.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowMenuGatherTool, VtUIWindow, FIELD(ToolTweenGroup), FIELD(ToolIcon), FIELD(PacketSendWaitSeconds))
DESCRIBE_EMPTY(VtUIFarmGatherDragDropItem, DragItem)

namespace {

// The crop of an object, or null if the object isn't ripe.
Row<DBC_FarmData> GetRipeCrop(const VtPlacementObject* object) {
    // A null object, or one without a farm, also gives null, so callers can pass the result of a
    // failed cast or lookup directly.
    const CDFarm* farm = object ? object->CurrentFarm() : nullptr;
    return farm && farm->CurrentStatus() == CDFarm::eStatus::Complete ? farm->FarmData() : nullptr;
}

void SetCameraDragMode(bool mode) {
    if (CameraCtrl::instance) CameraCtrl::instance->SetFarmGatherToolDragMode(mode);
}

void ReportMissing(const char* reason) {
    VtUtil::Crash_Exception("VtUIWindowMenuGatherTool.OnMenuIconDragMove", reason, 2);
}

}  // namespace

void VtUIWindowMenuGatherTool::ShowFarmGatherTool(VtPlacementObject& placementObject) {
    PacketSendWaitSeconds = GetFarmingDragDelay(PacketSendWaitSeconds);
    const Row<DBC_FarmData> crop = GetRipeCrop(&placementObject);
    if (!crop) return;
    if (HasFarmSlots(crop->FarmType)) {  // crops in slots are harvested from the list, not with a tool
        if (auto* list = VtUIMode::WindowFarmingBottomList().Get()) list->ShowFarmSelectList(placementObject);
        return;
    }
    // A window that is still hiding is closed before the fields below are set, because
    // OnHideBefore puts CurrentGatherUIType back to Max.
    if (CurUIState() == UIState::HideAction) ForceCloseWindow();
    if (crop->GatherUIType == Ref_GatherUIType::NONE) {
        if (IsShowWindow()) ForceCloseWindow();
        // A crop without a tool is a batch of one: start, add, end. If the batch can't start,
        // nothing is harvested.
        if (!VtRequest::Start_Farming_Harvest()) return;
        VtRequest::Do_Farming_Harvest_One(placementObject);
        VtRequest::End_Farming_Harvest(0);
        return;
    }

    const Row<DBC_GatherUIType> tool = DBC_GatherUIType::GetData(int32_t(crop->GatherUIType), true);
    VtUtil::SetSpriteName(ToolIcon.Get(), tool ? tool->IconSpriteName : "");
    CurrentGatherUIType = crop->GatherUIType;
    // The group, not the tool type, decides what the drag may harvest. If the tool opens on a crop
    // of group 3, OnHarvest takes other ripe crops of group 3 and skips those of group 4.
    CurrentGatherUIGroup = crop->GatherUIGroup;
    TargetObjectWorldPos = placementObject.BalloonPosition();
    ShowWindow();
    // Places the window now instead of waiting for OnLateFrame. TargetObjectWorldPos must be set
    // by then.
    FollowTarget();
    if (ToolTweenGroup) ToolTweenGroup->SelfEnable();
}

void VtUIWindowMenuGatherTool::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    HarvestElapsedSeconds = 0;
}

void VtUIWindowMenuGatherTool::OnEnabled() {
    VtUIWindow::OnEnabled();
    // Paired with the Remove in OnDisabled, so touches reach the window only while it is enabled.
    VtInputManager::OnInputEvent.AddOnce({this, &VtUIWindowMenuGatherTool::OnInputEvent});
}

void VtUIWindowMenuGatherTool::OnUpdateUI() {
    VtUIWindow::OnUpdateUI();
    // The timer runs only while a drag holds at least one harvest, and not in the tutorial. With a
    // wait of 5 seconds, a harvest at 0 s and another at 3 s, the drag stops just after 8 s.
    // Unscaled time keeps the wait the same when game time is slowed.
    if (!DragDropItem || Constants::IsStartTutorial || VtRequest::CountHarvestEntities() == 0) return;
    HarvestElapsedSeconds += Clock::UnscaledFrameTime();
    if (HarvestElapsedSeconds > PacketSendWaitSeconds) DragDropItem->StopDragging();
}

// Moves the window to the object that the player can harvest. Keeps the window on the screen and below the top bar.
void VtUIWindowMenuGatherTool::FollowTarget() {
    // During a drag the window stays where it is, even if the camera moves.
    if (DragDropItem) return;
    const glm::vec2 point(VtCamera::FieldPos_To_UIPos(TargetObjectWorldPos, true));
    GetNode().SetPosition({point, GetNode().GetPosition().z});
    // The box kept in view runs from -107 to 107 across and from 0 to 196 + 76 = 272 upwards, in
    // the window's own coordinates. The extra 76 at the top is what leaves room for the bar.
    constexpr float halfWidth = 107, hintTop = 196, topBar = 76;
    MoveIntoView(GetNode(),
                 Between(GetNode().ToWorld({-halfWidth, 0, 0}), GetNode().ToWorld({halfWidth, hintTop + topBar, 0})));
}

void VtUIWindowMenuGatherTool::OnHideBefore() {
    VtUIWindow::OnHideBefore();
    // The field is emptied before StopDragging, so if that call leads to OnMenuIconDragEnd, it
    // finds no drag and returns. Otherwise it would close the window again from within its own
    // hiding.
    if (const Ref<DragItem> icon = std::exchange(DragDropItem, nullptr)) icon->StopDragging();
    CurrentGatherUIType = Ref_GatherUIType::Max;
    EndHarvest();
}

void VtUIWindowMenuGatherTool::OnDisabled() {
    VtInputManager::OnInputEvent.Remove({this, &VtUIWindowMenuGatherTool::OnInputEvent});
    VtUIWindow::OnDisabled();
}

void VtUIWindowMenuGatherTool::OnInputEvent(eVtInputEvent event, VtFieldDepthChecker* touched) {
    if (event != eVtInputEvent::OnDown_FieldDepthChecker && event != eVtInputEvent::OnDown_Ground) return;
    // The cast gives null for bare ground or another kind of touched object. GetRipeCrop accepts
    // that, and the window closes.
    auto* object = dynamic_cast<VtPlacementObject*>(touched);
    const Row<DBC_FarmData> crop = GetRipeCrop(object);
    // Some crops need no tool, and so no window. They are harvested when the finger is lifted.
    if (crop && crop->GatherUIType != Ref_GatherUIType::NONE)
        ShowFarmGatherTool(*object);
    else
        CloseWindow();
}

void VtUIWindowMenuGatherTool::OnMenuIconDragStart(VtUIFarmGatherDragDropItem& dragDropItem) {
    DragDropItem = &dragDropItem;
    HarvestElapsedSeconds = 0;
    // Lets each misplaced object be reported once more in the new drag.
    misplaced.clear();
    VtUtil::SetActive(ToolTweenGroup.Get(), false);
    SetCameraDragMode(true);
}

void VtUIWindowMenuGatherTool::OnMenuIconDragMove() {
    using enum VtFieldDepthChecker::eLayerKind;
    const ObjectManager* objects = ObjectManager::instance.Get();
    // This check must come before HarvestUnderBalloons, which uses ObjectManager::instance without
    // testing it.
    if (!objects) return ReportMissing("ObjectManager.instance is null");
    // A ripe balloon under the finger takes precedence, so the same move doesn't also harvest what
    // the icon sweeps over. DragDropItem is tested after the call because a harvest may end the
    // drag.
    if (HarvestUnderBalloons() || !DragDropItem) return;
    VtFarmingCollisionChecker* checker = VtFarmingCollisionChecker::Get();
    if (!checker) return ReportMissing("VtFarmingCollisionChecker.Get is null");

    auto touched = checker->Sweep(DragDropItem->GetNode(), eVtRayCastKind::FarmingHarvest,
                                  {Furniture_Flat, Furniture_Floor, Furniture_Carpets});
    // Drops the objects already reported; otherwise one of them would abort every later move that
    // touches it.
    std::erase_if(touched, [&](const auto& object) { return std::ranges::count(misplaced, object) > 0; });
    // All positions are checked before anything is harvested. One misplaced object cancels the
    // whole move, but the next move skips it and can harvest the others.
    for (const Ref<VtPlacementObject>& object : touched)
        if (!objects->CheckPositionCorrect(object.Get(), VtObjectType::FARMING)) {
            misplaced.push_back(object);
            return ObjectManager::Crash_Exception_CheckPositionCorrect("FARMING");
        }
    // DragDropItem is tested for each object, since harvesting one may end the drag for the rest.
    for (const Ref<VtPlacementObject>& object : touched)
        if (object && DragDropItem) OnHarvest(*object);
}

// Harvests the objects whose balloons are under the finger. Returns whether the finger is over the balloon of a ripe
// object.
bool VtUIWindowMenuGatherTool::HarvestUnderBalloons() {
    bool isOverBalloon = false;
    for (const Ref<Collider>& collider : GetWidgetCollidersAtPointer()) {
        const VtUIFieldBalloon* balloon = collider ? collider->GetAbove<VtUIFieldBalloon>() : nullptr;
        if (!balloon || balloon->CurrentKind() != Ref_BalloonIconType::FARMINGRESULT) continue;
        VtPlacementObject* object = ObjectManager::instance->GetFurnitureByClientKey(balloon->CurrentUniqueKey());
        if (!GetRipeCrop(object)) continue;
        // Set before OnHarvest compares groups, so the balloon of a ripe crop from another group
        // also holds back the sweep.
        isOverBalloon = true;
        if (DragDropItem) OnHarvest(*object);
    }
    return isOverBalloon;
}

void VtUIWindowMenuGatherTool::OnHarvest(VtPlacementObject& object) {
    const Row<DBC_FarmData> crop = GetRipeCrop(&object);
    if (!crop || crop->GatherUIGroup != CurrentGatherUIGroup) return;
    // Called for each harvest and its result ignored, because an earlier object of the same drag
    // may already have opened the batch.
    if (!Constants::IsStartTutorial) VtRequest::Start_Farming_Harvest();
    const size_t before = VtRequest::CountHarvestEntities();
    VtRequest::Do_Farming_Harvest_One(object);
    // Only an object that made the batch grow restarts the timer. If the count stays at 2, the
    // wait runs on, so hovering over the same plots can't keep the drag open.
    if (VtRequest::CountHarvestEntities() > before) HarvestElapsedSeconds = 0;
}

void VtUIWindowMenuGatherTool::OnMenuIconDragEnd() {
    if (!std::exchange(DragDropItem, nullptr)) return;
    EndHarvest();
    CloseWindow();
}

// Runs for every hide, even without a drag, and can run twice when a finished drag closes the
// window. Each step must therefore tolerate being repeated.
void VtUIWindowMenuGatherTool::EndHarvest() {
    if (VtFarmingCollisionChecker* checker = VtFarmingCollisionChecker::Get()) checker->SetActive(false);
    SetCameraDragMode(false);
    VtRequest::End_Farming_Harvest(0);
}

void VtUIFarmGatherDragDropItem::OnDragDropStart() {
    DragItem::OnDragDropStart();
    // ParentWindow comes from OnClone and is null if the source icon has no such window above it.
    if (ParentWindow) ParentWindow->OnMenuIconDragStart(*this);
}

void VtUIFarmGatherDragDropItem::OnDragDropMove(glm::vec2 delta) {
    DragItem::OnDragDropMove(delta);
    if (ParentWindow) ParentWindow->OnMenuIconDragMove();
}

void VtUIFarmGatherDragDropItem::OnDragDropEnd() {
    DragItem::OnDragDropEnd();
    if (ParentWindow) ParentWindow->OnMenuIconDragEnd();
}
