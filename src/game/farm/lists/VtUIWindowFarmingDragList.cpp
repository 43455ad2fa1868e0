/*
 * Runs a drag list from opening to closing, for subclasses that supply the rows and the requests.
 * ShowRows takes the rows, switches the UI mode and fills the scroll view. OnLayoutEvent stores
 * the dragged row, and the row's callback leads to the subclass's OnFarmingSlotDragging, which can
 * use Sweep and Plant to act on plots. Whether a lifted finger, the idle timer, a new drag or the
 * hiding window ends a drag, FinishDrag does the work and calls OnDraggingEnd once.
 */
#include "game/farm/lists/VtUIWindowFarmingDragList.h"

#include "core/settings/VtServerConstants.h"
#include "core/tasks/VtTask.h"
#include "engine/asset/Fields.h"
#include "engine/scene/Clock.h"
#include "game/farm/VtFarmingCollisionChecker.h"
#include "game/farm/VtRequestFarm.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/camera/VtInputManager.h"
#include "game/field/effects/VtUIEffectHandler.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/field/setting/VtTask_SettingField.h"
#include "game/server/IsLive.h"
#include "generated/data/DBC_FarmData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_ItemType.h"
#include "generated/enums/Type_ItemUseAloneType.h"
#include "generated/enums/Type_ItemUseType.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowFarmingDragList, VtUIWindow, FIELD(LayoutScroll), FIELD(PacketSendWaitSeconds),
         FIELD(PacketRecvWaitSeconds))

float GetFarmingDragDelay(float ownSeconds) {
    if (!IsLive()) return ownSeconds;
    // The server's value is in milliseconds. The cast before the division keeps fractions: 1500
    // becomes 1.5 seconds.
    return float(VtServerConstants::Get().FARMING_DRAG_DELAY()) / 1000;
}

void VtUIWindowFarmingDragList::ShowRows(const VtPlacementObject& plot, SlotRows rows) {
    // A running drag belongs to the old rows, so it ends before they are replaced.
    StopDrag();
    PacketSendWaitSeconds = GetFarmingDragDelay(PacketSendWaitSeconds);
    // Opening a plot with item id 20 after one with 10 leaves 10 and 20 here, so the list doesn't
    // keep its position. Opening another plot with 20 leaves 20 and 20, and the position stays.
    mPrevTargetItemID = std::exchange(mCurrentTargetItemID, plot.dbcItemData()->ItemId);
    mSlotDatas = std::move(rows);
    for (const auto& row : mSlotDatas)
        row->OnFarmingSlotDragging = {this, &VtUIWindowFarmingDragList::OnFarmingSlotDragging};
    if (const eVtUIMode mode = VtUIMode::Current(); mode != Mode()) {
        using enum eVtUIMode;
        // Ends the mode of a farming list that is already open. Otherwise, that list would reopen when this one closes.
        if (mode == Farming || mode == Farming_Ampoule || mode == Farming_Select_type)
            VtUIMode::End(mode, VtUIMode::useWindowTask);
        VtUIMode::Begin(Mode(), VtUIMode::useWindowTask);
    } else if (!IsShowWindow()) {
        ShowWindow();
    }
    // If the window was already open, OnShowAfter isn't called again, so the list is filled here.
    if (IsShowWindow()) UpdateLayoutScrollView();
    SelectElapsedSeconds = 0;
}

void VtUIWindowFarmingDragList::UpdateLayoutScrollView() {
    if (!LayoutScroll) return;
    const auto items =
        LayoutScroll->AutoSettingLayout(mPrevTargetItemID == mCurrentTargetItemID, int(mSlotDatas.size()), mSlotDatas);
    LayoutItemList.assign(items.begin(), items.end());
    mPrevTargetItemID = mCurrentTargetItemID;  // later updates keep the list's position
    LayoutScroll->RefreshScrollView(true, false);
    SettingIndicator();
}

void VtUIWindowFarmingDragList::SettingIndicator() {
    // The id serves a single fill. Taking it out here keeps later updates from scrolling to the
    // item and showing its info again.
    const int32_t focusId = std::exchange(FocusItemId, 0);
    if (focusId == 0) return;
    for (const auto& item : LayoutItemList) {
        SlotData& row = *item->GetDrawData<SlotData>();
        const bool isFocus = row.UseItemId() == focusId;
        if (isFocus) LayoutScroll->FocusLayoutRect(item.get(), eVtLayoutAlign::Left, 0);
        row.IndicatorOption = isFocus ? eVtIndicatorOption::DespawnByTouch : eVtIndicatorOption::None;
        if (auto* slot = isFocus ? item->GetDrawItem<VtUILayoutFarmingDragSlot>() : nullptr) slot->ShowInfo();
    }
    for (VtUILayoutFarmingDragSlot* slot : DrawnSlots()) slot->UpdateIndicator();
}

std::vector<VtUILayoutFarmingDragSlot*> VtUIWindowFarmingDragList::DrawnSlots() const {
    if (!LayoutScroll) return {};
    return LayoutScroll->FindDrawItems<VtUILayoutFarmingDragSlot>(true, true);
}

void VtUIWindowFarmingDragList::SetSlotCount(int32_t itemId, int32_t count) {
    for (const auto& row : mSlotDatas)
        if (row->UseItemId() == itemId) row->ItemCount = count;
    for (VtUILayoutFarmingDragSlot* slot : DrawnSlots()) slot->UpdateCount();
}

void VtUIWindowFarmingDragList::RecountSlots() {
    for (const auto& row : mSlotDatas) row->Recount();
    for (VtUILayoutFarmingDragSlot* slot : DrawnSlots()) slot->UpdateCount();
}

void VtUIWindowFarmingDragList::ShowChanges() {
    RecountSlots();
    UpdateLayoutScrollView();
}

void VtUIWindowFarmingDragList::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    if (LayoutScroll) LayoutScroll->onLayoutEvent = {this, &VtUIWindowFarmingDragList::OnLayoutEvent};
}

void VtUIWindowFarmingDragList::OnEnabled() {
    VtUIWindow::OnEnabled();
    // Both events are static and can outlive the window, so OnDisabled has to remove the same
    // handlers.
    VtInputManager::OnInputEvent.AddOnce({this, &VtUIWindowFarmingDragList::OnInputEvent});
    CameraCtrl::OnZoomEvent.AddOnce({this, &VtUIWindowFarmingDragList::EndMode});
}

// Updates the rows, since the player may have left the list to get a missing item.
void VtUIWindowFarmingDragList::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    ShowChanges();
    SelectElapsedSeconds = 0;
}

void VtUIWindowFarmingDragList::OnUpdateUI() {
    VtUIWindow::OnUpdateUI();
    if (!IsBatchOpen()) return;
    // Each reset to 0 grants the full wait again. With a wait of 5 seconds and a new plot at
    // second 4, the drag ends just after second 9. Unscaled time keeps this independent of the
    // game's time scale.
    SelectElapsedSeconds += Clock::UnscaledFrameTime();
    if (SelectElapsedSeconds > PacketSendWaitSeconds) StopDrag();
}

// Ends a drag that is under way. Its changes are still sent to the server.
void VtUIWindowFarmingDragList::OnHideBefore() {
    VtUIWindow::OnHideBefore();
    // Keeps FinishDrag from ending the UI mode while the window is already hiding, even if
    // OnDraggingEnd returns false.
    isHiding = true;
    StopDrag();
    isHiding = false;
    VtTask::AddTaskAtNext(std::make_shared<VtTask_SetLastViewmode>());
}

void VtUIWindowFarmingDragList::OnDisabled() {
    VtInputManager::OnInputEvent.Remove({this, &VtUIWindowFarmingDragList::OnInputEvent});
    CameraCtrl::OnZoomEvent.Remove({this, &VtUIWindowFarmingDragList::EndMode});
    VtUIWindow::OnDisabled();
}

// The rows in mSlotDatas are kept, so if the window is shown again without new rows, OnShowAfter
// can refill the list from them.
void VtUIWindowFarmingDragList::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    if (LayoutScroll) LayoutScroll->ClearLayout();
    LayoutItemList.clear();
}

void VtUIWindowFarmingDragList::OnInputEvent(eVtInputEvent event, VtFieldDepthChecker* touched) {
    if (event != eVtInputEvent::OnDown_FieldDepthChecker && event != eVtInputEvent::OnDown_Ground) return;
    const auto* object = dynamic_cast<const VtPlacementObject*>(touched);
    if (!object || !IsOwnPlot(*object)) EndMode();
}

// Checks the mode first, so that a touch or a zoom can't end a mode that belongs to another
// window.
void VtUIWindowFarmingDragList::EndMode() {
    if (VtUIMode::Current() == Mode()) VtUIMode::End(Mode(), VtUIMode::useWindowTask);
}

void VtUIWindowFarmingDragList::OnLayoutEvent(eVtLayoutEvent event, VtUILayoutItem* item, VtUILayoutDrawItem* cell) {
    // Handled before the checks below, because ending a drag needs neither the item nor the cell,
    // and skipping it would leave draggedRow set.
    if (event == eVtLayoutEvent::DraggingEnd) return FinishDrag();
    auto* slot = dynamic_cast<VtUILayoutFarmingDragSlot*>(cell);
    if (!slot || !item) return;
    if (event == eVtLayoutEvent::ClickDrawItem) return OnSlotClicked(*slot);
    if (event != eVtLayoutEvent::DraggingStart) return;
    StopDrag();  // in case another finger is already dragging
    CurrentDragDropItem = slot->Get<DragItem>();
    // Shares ownership of the row, so it stays valid even if the list gets new rows during the
    // drag.
    draggedRow = std::static_pointer_cast<SlotData>(item->mDrawData());
    SelectElapsedSeconds = 0;
    OnDraggingStart(*draggedRow);
}

void VtUIWindowFarmingDragList::Sweep(VtUILayoutDrawItem& slot, eVtRayCastKind kind,
                                      const std::function<bool(VtPlacementObject&)>& take) {
    using enum VtFieldDepthChecker::eLayerKind;
    VtFarmingCollisionChecker* checker = VtFarmingCollisionChecker::Get();
    if (!checker || !draggedRow) return;
    const Ref<VtUIEffectHandler> effect = slot.Get<VtUIEffectHandler>();
    // The row is checked again for each plot, because `take` may stop the drag. `take` runs before
    // the effect is tested, so a cell without an effect still works.
    for (const Ref<VtPlacementObject>& plot : checker->Sweep(slot.GetNode(), kind, {Furniture_Flat, Furniture_Floor}))
        if (plot && draggedRow && take(*plot) && effect) effect->Effect_Spawn();
}

bool VtUIWindowFarmingDragList::Plant(VtPlacementObject& plot, const DBC_FarmData& seed) {
    if (VtRequest::Start_Farming_Select()) SelectElapsedSeconds = 0;
    // Plots of another kind can't take this seed, so touching them must not reset the idle time.
    const bool isTarget = plot.dbcItemData()->ItemId == seed.ItemId;
    if (!VtRequest::Do_Farming_Select_One(plot, seed.FarmId, seed.ItemId)) {
        StopDrag();
        EndMode();
        return false;
    }
    if (isTarget) SelectElapsedSeconds = 0;
    // A plot of another kind can get this far, but must not play the effect. For a seed with item
    // id 7, a plot with 7 returns true and one with 8 returns false.
    return isTarget;
}

void VtUIWindowFarmingDragList::StopDrag() {
    // The local reference keeps the dragged item alive while StopDragging runs, because FinishDrag
    // clears the member during that call.
    if (const Ref<DragItem> dragged = CurrentDragDropItem) dragged->StopDragging();
    FinishDrag();  // only needed if the dragged copy is gone; otherwise, StopDragging has already called FinishDrag
}

void VtUIWindowFarmingDragList::FinishDrag() {
    CurrentDragDropItem = nullptr;
    // The row is taken out before OnDraggingEnd and EndMode run. If EndMode hides the window,
    // OnHideBefore calls StopDrag again, and that call finds no row and returns.
    const std::shared_ptr<SlotData> row = std::exchange(draggedRow, nullptr);
    if (!row) return;
    if (VtFarmingCollisionChecker* checker = VtFarmingCollisionChecker::Get()) checker->SetActive(false);
    if (!OnDraggingEnd(*row) && !isHiding) EndMode();
}

VtUIWindowFarmingDragList::SlotRows VtUIWindowFarmingDragList::GetPotionRows(const CDFarm& farm) {
    SlotRows rows;
    const Row<DBC_FarmData> crop = farm.FarmData();
    if (!crop) return rows;
    // The set drops duplicate ids and orders the rest: {30, 10, 30} gives 10 and 30. The stable
    // sort below keeps this order for potions with the same name.
    for (const int32_t itemId : std::set(crop->AmpouleItemIdArray.begin(), crop->AmpouleItemIdArray.end())) {
        const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, true);
        if (!item || item->ItemType != Ref_ItemType::USEITEM || item->UseType != Type_ItemUseType::ALONE ||
            item->UseAloneType != Type_ItemUseAloneType::AMPLEPOTION)
            continue;
        if (auto row = SlotData::OfPotion(*item); row->ItemCount > 0) rows.push_back(std::move(row));
    }
    std::ranges::stable_sort(rows, {}, [](const auto& row) { return std::string_view(row->ItemData->GetName()); });
    return rows;
}

bool VtUIWindowFarmingDragList::IsPlotOfType(const VtPlacementObject& object, Type_FarmType type) {
    return object.CurrentFarm() && object.dbcItemData()->FarmType == type;
}

bool VtUIWindowFarmingDragList::CanPlant(const VtPlacementObject& object, Type_FarmType type) {
    // IsPlotOfType has to come first, since it also checks that CurrentFarm isn't null. A farm id
    // of 0 or less counts as empty.
    return IsPlotOfType(object, type) && object.CurrentFarm()->Farm_ID() <= 0 &&
           object.CurrentFarm()->CurrentStatus() == CDFarm::eStatus::Ready &&
           VtRequest::FarmingSelectState() != VtRequest::eBatchState::Start;
}

bool VtUIWindowFarmingDragList::HasEmptyPlot(const DBC_FarmData& seed) {
    const ObjectManager* objects = ObjectManager::instance.Get();
    // Without an object manager the result is false, which makes the seed list close after the
    // drag. The ray cast kind is the one that the seed list passes to Sweep.
    return objects && std::ranges::any_of(objects->GetFurnituresByItemId(seed.ItemId), [](VtPlacementObject* plot) {
               return plot->CheckRayCastKind(eVtRayCastKind::FarmingSelect);
           });
}
