/*
 * Runs the mode in which the player drags growth potions from a list onto growing crops.
 * ShowAmpouleSelect remembers the chosen plot and builds the rows. During a drag, each swept plot
 * goes through OnUseAmpoule, which adds it to one request batch, and OnDraggingEnd closes the
 * batch. SelectedPlacementObject is shared by all these steps, because only plots that match its
 * farm can take a potion. The mode ends when the potions run out or no plot can use those left.
 */
#include "game/farm/lists/VtUIWindowAmpouleBottomList.h"

#include "core/settings/Constants.h"
#include "game/edit/CDEditMode.h"
#include "game/farm/VtRequestFarm.h"
#include "game/farm/VtUIWindowFarmingProgress.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/player/CDUser.h"
#include "generated/enums/eVtUIMode.h"
#include "ui/window/VtUIMode.h"
#include "ui/window/WindowReturn.h"

DESCRIBE_EMPTY(VtUIWindowAmpouleBottomList, VtUIWindowFarmingDragList)

static void EndHighlight() {
    if (ObjectManager::instance) ObjectManager::instance->EndFarmingAmpouleMode();
}

bool VtUIWindowAmpouleBottomList::ShowAmpouleSelect(VtPlacementObject& placementObject) {
    // Cleared first, so a failed call doesn't leave the former plot selected.
    SelectedPlacementObject = nullptr;
    if (!placementObject.CurrentFarm()) return false;
    SlotRows rows = IsOwnPlot(placementObject) ? GetPotionRows(*placementObject.CurrentFarm()) : SlotRows();
    // A plot that isn't growing, already has a potion or finds no potion rows ends here, and the
    // mode ends with it.
    if (rows.empty()) {
        EndMode();
        return false;
    }
    // Set before the rows are shown, since UpdateLayoutScrollView reads it.
    SelectedPlacementObject = &placementObject;
    ShowRows(placementObject, std::move(rows));
    return true;
}

void VtUIWindowAmpouleBottomList::UpdateLayoutScrollView() {
    if (SelectedPlacementObject) {
        EndHighlight();
        const CDFarm* farm = SelectedPlacementObject->CurrentFarm();
        VtUIWindowFarmingProgress* progress = VtUIMode::WindowFarmingProgress();
        // Shows the progress only while the plot is still growing without a potion, as after a
        // rebuild it may have ripened or taken one.
        if (progress && farm && farm->AmpouleItem_ID() < 1 && farm->IsGrowing())
            progress->ShowFarmInfo(*SelectedPlacementObject);
    }
    VtUIWindowFarmingDragList::UpdateLayoutScrollView();
}

void VtUIWindowAmpouleBottomList::UpdateAllSlot() {
    if (VtUIMode::Current() != Mode()) return;
    RecountSlots();
    // Counts of 3, 0 and 5 lose the middle row, and the list is rebuilt. With 3, 1 and 5 nothing
    // is removed, and the recount is enough.
    if (std::erase_if(mSlotDatas, [](const auto& row) { return row->ItemCount < 1; }) == 0) return;
    // The drag must stop before the rebuild, as the dragged cell may belong to a removed row.
    StopDrag();
    if (mSlotDatas.empty()) return EndMode();
    UpdateLayoutScrollView();
}

void VtUIWindowAmpouleBottomList::OnShowAfter() {
    VtUIWindowFarmingDragList::OnShowAfter();
    if (const CDUser* me = CDUser::Mine()) CDEditMode::Get()->Init(*me, CDEditMode::eKind::AmpouleSelect);
    if (WindowReturn::IsNow()) OnFarmRipened();  // a crop may have ripened while another window covered this one
}

void VtUIWindowAmpouleBottomList::OnHideBefore() {
    VtUIWindowFarmingDragList::OnHideBefore();
    // Keeps the object while another UI mode covers the list.
    if (!VtUtil::IsExistModeNow({Mode()})) SelectedPlacementObject = nullptr;
    // Highlight and edit mode end even if the list is merely covered; OnShowAfter starts the edit
    // mode again.
    EndHighlight();
    CDEditMode::Get()->End(CDEditMode::eKind::AmpouleSelect);
}

eVtUIMode VtUIWindowAmpouleBottomList::Mode() const { return eVtUIMode::Farming_Ampoule; }

bool VtUIWindowAmpouleBottomList::IsOwnPlot(const VtPlacementObject& object) const {
    const CDFarm* farm = object.CurrentFarm();
    // A plot stops qualifying as soon as it has a potion or is ripe.
    return farm && farm->FarmData() && farm->AmpouleItem_ID() == 0 && farm->IsGrowing();
}

bool VtUIWindowAmpouleBottomList::IsBatchOpen() const {
    return VtRequest::UseAmpouleState() == VtRequest::eBatchState::Start;
}

void VtUIWindowAmpouleBottomList::OnSlotClicked(VtUILayoutFarmingDragSlot& slot) {
    slot.ItemClick();
    // A tap marks the plots as a drag would, so the player sees where the potion can go. The cell
    // must have data.
    OnDraggingStart(*slot.GetDrawData<SlotData>());
}

// Dims the plots that can't take the potion.
void VtUIWindowAmpouleBottomList::OnDraggingStart(const SlotData& row) {
    if (ObjectManager::instance)
        ObjectManager::instance->SetFamingAmpouleMode(row.UseItemId(), SelectedPlacementObject.Get());
}

void VtUIWindowAmpouleBottomList::OnFarmingSlotDragging(VtUILayoutDrawItem& slot, const SlotData& row) {
    Sweep(slot, eVtRayCastKind::FarmingAmplue,
          [&](VtPlacementObject& plot) { return OnUseAmpoule(plot, row.UseItemId()); });
}

bool VtUIWindowAmpouleBottomList::Takes(const VtPlacementObject& plot, int32_t potionId) const {
    // The potion has to suit the plot, and the plot has to match the selected one.
    return plot.IsPossibleUseAmpoule(potionId) && plot.IsEqualFarm(SelectedPlacementObject.Get());
}

bool VtUIWindowAmpouleBottomList::IsOfUse(const SlotData& row) const {
    const ObjectManager* objects = ObjectManager::instance.Get();
    // Looks at all furniture on the field, not just the selected plot, so the potion stays useful
    // while one matching plot remains.
    return objects && std::ranges::any_of(objects->furnitures(),
                                          [&](const VtPlacementObject* plot) { return Takes(*plot, row.UseItemId()); });
}

void VtUIWindowAmpouleBottomList::OnFarmRipened() {
    // An empty list also ends the mode, since none_of is true for it.
    if (std::ranges::none_of(mSlotDatas, [this](const auto& row) { return IsOfUse(*row); })) EndMode();
}

bool VtUIWindowAmpouleBottomList::OnUseAmpoule(VtPlacementObject& plot, int32_t potionId) {
    if (Constants::IsStartTutorial || !Takes(plot, potionId)) return false;
    // Start runs for each plot, so a false result doesn't stop the use; it only leaves the timer
    // alone.
    if (VtRequest::Start_Use_Ampoule(potionId)) SelectElapsedSeconds = 0;
    // A refused plot returns before the timer restarts, so it doesn't prolong the wait.
    if (!VtRequest::Do_Use_Ampoule(plot, SelectedPlacementObject.Get(), potionId)) return false;
    SelectElapsedSeconds = 0;
    return true;
}

bool VtUIWindowAmpouleBottomList::OnDraggingEnd(const SlotData& row) {
    EndHighlight();
    VtRequest::End_Use_Ampoule(PacketRecvWaitSeconds);
    // Tells the caller whether a plot that can take this potion is left after the batch has
    // closed.
    return IsOfUse(row);
}
