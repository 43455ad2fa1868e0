/*
 * Fills the list with seeds, products or potions for a tapped object, and turns a drag into
 * requests. ShowFarmSelectList picks the content by whether the object has slots and by the first
 * stored focus id. The functions that list rows store the object with SetTarget before they call
 * ShowRows, because the show callbacks read m_placementObject. While the finger moves, a row goes
 * either through Sweep to plots or through VtUIWindowMineMultiSlot to a slot. OnDraggingEnd then
 * closes the request batch that matches the dragged row.
 */
#include "game/farm/lists/VtUIWindowFarmingBottomList.h"

#include "data/indexes/VtNetGameData.h"
#include "data/rules/FarmMath.h"
#include "engine/asset/Fields.h"
#include "game/characters/VtObjectHandler.h"
#include "game/edit/CDEditMode.h"
#include "game/farm/mine/VtUIWindowMineMultiSlot.h"
#include "game/farm/VtFarmingCollisionChecker.h"
#include "game/farm/VtRequestFarm.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/player/CDHome.h"
#include "game/player/CDUser.h"
#include "game/tutorial/VtTutorialManager.h"
#include "generated/data/DBC_FarmData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_UIString.h"
#include "generated/enums/Type_ItemUseAloneType.h"
#include "generated/net/farming.h"
#include "ui/layout/ListRows.h"
#include "ui/widgets/VtUISmallWidgets.h"
#include "ui/window/VtUIMode.h"

ENUM_VALUES(VtUIWindowFarmingBottomList_eStyle, {"DragPlantOne", 0}, {"DragPlantMulti", 1})
DESCRIBE(VtUIWindowFarmingBottomList, VtUIWindowFarmingDragList, FIELD(FarmingStyle), FIELD(TempObjHandler),
         FIELD(CloseButton), FIELD(Hint))

static bool TakesOrders(const VtPlacementObject* object) {
    return object && object->CurrentFarm() && HasFarmSlots(object->dbcItemData()->FarmType);
}

bool VtUIWindowFarmingBottomList::HasSlots() const { return TakesOrders(m_placementObject.Get()); }

void VtUIWindowFarmingBottomList::SetTarget(VtPlacementObject& placementObject, Ref_UIString hint) {
    m_placementObject = &placementObject;
    if (Hint) {
        Hint->stringID = hint;
        Hint->SettingLabel();
    }
    if (CloseButton) CloseButton->SetActive(!HasSlots());
}

void VtUIWindowFarmingBottomList::ShowFarmSelectList(VtPlacementObject& placementObject) {
    if (!TakesOrders(&placementObject)) {
        ShowFarmSelect(placementObject);
        return CloseWindow(VtUIMode::WindowMineMultiSlot().IfShown());
    }
    // Only the first stored id decides. It may be a seed's farm id, so the item's type is checked
    // too. If ShowAmpouleSelect finds nothing to list, the products are shown instead.
    const Row<DBC_ItemData> focus =
        FocusFarmIDList.empty() ? nullptr : DBC_ItemData::GetData(FocusFarmIDList[0], false);
    if (focus && focus->UseAloneType == Type_ItemUseAloneType::AMPLEPOTION &&
        ShowAmpouleSelect(placementObject, *placementObject.CurrentFarm()))
        return;
    ShowReservedFarmSelect(placementObject);
}

void VtUIWindowFarmingBottomList::ShowFarmSelect(VtPlacementObject& placementObject) {
    if (CanPlant(placementObject, Type_FarmType::ONETOMULTITYPE)) ShowSeeds(placementObject);
}

void VtUIWindowFarmingBottomList::ShowReservedFarmSelect(VtPlacementObject& placementObject) {
    if (!TakesOrders(&placementObject)) return;
    IsShowFarmingData = true;
    ShowSeeds(placementObject);
}

void VtUIWindowFarmingBottomList::ShowSeeds(VtPlacementObject& placementObject) {
    const RowList<DBC_FarmData> seeds =
        VtNetGameData::Get().GetFarmDatasByItemID(placementObject.dbcItemData()->ItemId);
    if (!seeds || seeds->empty()) return;
    SlotRows rows;
    for (const Row<DBC_FarmData> seed : *seeds) rows.push_back(SlotData::OfSeed(*seed));
    SetTarget(placementObject, Ref_UIString::Dsc_Farming_DragSeed);
    ShowRows(placementObject, std::move(rows));
}

bool VtUIWindowFarmingBottomList::ShowAmpouleSelect(VtPlacementObject& placementObject, const CDFarm& farm) {
    // all_of is true for an empty list, so an object without crops is refused too. If two of three
    // crops have had a potion, the third is enough to go on.
    if (!placementObject.contextData ||
        std::ranges::all_of(placementObject.contextData->GetAllFarmingData(), &CDFarm::IsAmpouleItem))
        return false;
    SlotRows rows = GetPotionRows(farm);
    if (rows.empty()) return false;
    SetTarget(placementObject, Ref_UIString::Dsc_Farming_DragPotion);
    IsShowFarmingData = false;
    ShowRows(placementObject, std::move(rows));
    return true;
}

void VtUIWindowFarmingBottomList::FocusIndicatorByFarmID(std::vector<int32_t> farmIds, eVtIndicatorOption option) {
    FocusFarmIDList = std::move(farmIds);
    FocusIndicatorOption = option;
}

// Empties the ids first, so that a later fill doesn't highlight them again: ShowIndicator returns
// at once when there are none.
void VtUIWindowFarmingBottomList::ClearIndicator(const TIndicatorOption* tutorialOption) {
    FocusIndicatorByFarmID(std::vector<int32_t>(), eVtIndicatorOption::None);
    for (const auto& row : mSlotDatas) row->IndicatorOption = eVtIndicatorOption::None;
    for (VtUILayoutFarmingDragSlot* slot : DrawnSlots()) slot->UpdateIndicator(tutorialOption);
}

// Runs after each fill through SettingIndicator. It replaces the base version, so FocusItemId has
// no effect in this list.
void VtUIWindowFarmingBottomList::ShowIndicator(const TIndicatorOption* tutorialOption) {
    if (FocusFarmIDList.empty()) return;
    std::vector<const VtUILayoutItem*> focused;
    for (const auto& item : LayoutItemList) {
        SlotData& row = *item->GetDrawData<SlotData>();
        // A seed row is matched by farm id, a potion row by item id. With the stored ids 12 and
        // 15, a seed row with farm id 15 is highlighted, and one with 13 gets None.
        const bool isFocus =
            std::ranges::count(FocusFarmIDList, row.IsFarmingItem() ? row.FarmData->FarmId : row.UseItemId()) > 0;
        row.IndicatorOption = isFocus ? FocusIndicatorOption : eVtIndicatorOption::None;
        if (isFocus) focused.push_back(item.get());
    }
    for (VtUILayoutFarmingDragSlot* slot : DrawnSlots()) slot->UpdateIndicator(tutorialOption);
    ScrollToMatches(LayoutScroll.Get(), focused);
}

void VtUIWindowFarmingBottomList::OnShowBefore() {
    VtUIWindowFarmingDragList::OnShowBefore();
    if (VtUIWindowMineMultiSlot* slots = HasSlots() ? VtUIMode::WindowMineMultiSlot().Get() : nullptr)
        slots->ShowMineMultSlot(*m_placementObject, true);
}

void VtUIWindowFarmingBottomList::OnShowAfter() {
    VtUIWindowFarmingDragList::OnShowAfter();
    if (const CDUser* me = CDUser::Mine()) CDEditMode::Get()->Init(*me, CDEditMode::eKind::FarmingSelect);
}

// Closes this list if all slots are in use, since nothing more can be ordered. The window with the slots stays open.
void VtUIWindowFarmingBottomList::OnShowBatchProcessing(const std::string& keyName, const VtUIModeArgs& args) {
    VtUIWindowFarmingDragList::OnShowBatchProcessing(keyName, args);
    // Potions are for crops that are already in the slots, so full slots close the list only while
    // it shows products.
    if (VtUIMode::Current() != Mode() || !HasSlots() || !IsShowFarmingData || !CDUser::Mine()) return;
    const auto slots = CDUser::Mine()->Home->GetUserFarmSlotDataById(m_placementObject->FieldObject_UniqueKey());
    // With a slotSize of 3, three orders close the list and two keep it open. Missing slot data
    // counts as size 0, so the list then closes even without orders.
    if (int32_t(m_placementObject->contextData->GetAllFarmingData().size()) >= (slots ? slots->slotSize : 0))
        ForceCloseWindow();
}

void VtUIWindowFarmingBottomList::OnHideBefore() {
    ClearIndicator();
    VtUIWindowFarmingDragList::OnHideBefore();
    CDEditMode::Get()->End(CDEditMode::eKind::FarmingSelect);
}

eVtUIMode VtUIWindowFarmingBottomList::Mode() const { return eVtUIMode::Farming; }

bool VtUIWindowFarmingBottomList::IsOwnPlot(const VtPlacementObject& object) const {
    return IsPlotOfType(object, Type_FarmType::ONETOMULTITYPE);
}

// The idle timer in OnUpdateUI runs only while this is true, so a drag that hasn't opened a seed
// batch isn't ended for being idle.
bool VtUIWindowFarmingBottomList::IsBatchOpen() const {
    return VtRequest::FarmingSelectState() == VtRequest::eBatchState::Start;
}

void VtUIWindowFarmingBottomList::OnDraggingStart(const SlotData& row) {
    using eDisplay = VtObjectHandler::eDisplay;
    if (!TempObjHandler) return;
    TempObjHandler->SetDisplayType(row.IsFarmingItem() ? eDisplay::FarmObject : eDisplay::FieldObject);
    if (row.IsFarmingItem())
        TempObjHandler->SpawnFarmObjectInUI(row.FarmData->FarmId, eWidgetRectKind::Small);
    else
        TempObjHandler->SpawnFieldObjectInUI(row.UseItemId());
}

// Plants the dragged seed in each plot under the finger. If the list belongs to a mine, puts the seed or potion into
// the slot under the finger.
void VtUIWindowFarmingBottomList::OnFarmingSlotDragging(VtUILayoutDrawItem& slot, const SlotData& row) {
    if (!HasSlots()) {
        if (row.IsFarmingItem())
            Sweep(slot, eVtRayCastKind::FarmingSelect,
                  [&](VtPlacementObject& plot) { return OnFarming(plot, *row.FarmData); });
        return;
    }
    VtUIWindowMineMultiSlot* slots = VtUIMode::WindowMineMultiSlot().IfShown();
    if (slots && slots->CheckCollider(GetWidgetCollidersAtPointer(), row)) OnReserveFarming(*m_placementObject, row);
}

bool VtUIWindowFarmingBottomList::OnFarming(VtPlacementObject& plot, const DBC_FarmData& seed) {
    if (const VtTutorialManager* tutorial = VtTutorialManager::Running()) {
        // During a tutorial, the seed goes straight to the request, without the idle timer and the
        // closing on failure that Plant adds. While the tutorial waits for a harvest, nothing is
        // planted, and the false result keeps Sweep from playing the effect.
        const TCompleteType waited = tutorial->CurrentCompleteType;
        return waited != TCompleteType::HARVEST && waited != TCompleteType::HARVEST_NOW &&
               VtRequest::Do_Farming_Select_One(plot, seed.FarmId, seed.ItemId);
    }
    const bool isPlanted = Plant(plot, seed);
    // StopDrag clears the dragged row, so Sweep skips the remaining plots. If Plant has already
    // stopped the drag, this second call finds no row and does nothing.
    if (FarmingStyle == eStyle::DragPlantOne) StopDrag();
    return isPlanted;
}

void VtUIWindowFarmingBottomList::OnReserveFarming(VtPlacementObject& object, const SlotData& row) {
    if (row.IsFarmingItem()) {
        // Start_Farming_Select stands first in the condition, so it runs for every product. The
        // status changes only if the mine had no orders before.
        if (VtRequest::Start_Farming_Select() && object.contextData->GetAllFarmingData().empty())
            object.CurrentFarm()->SetCurrentStatus(CDFarm::eStatus::StartByClient);
        if (!VtRequest::Do_Reserve_Farming_Select_One(object, row.FarmData->FarmId, row.FarmData->ItemId))
            return StopDrag();
    } else {
        VtUIWindowMineMultiSlot& slots = *VtUIMode::WindowMineMultiSlot().Get();
        // This copy of the shared pointer keeps the order alive through the requests, even if the
        // slot window replaces its own pointer.
        const std::shared_ptr<CDFarm> order = slots.m_useAmpouleFarm;
        VtRequest::Start_Use_Ampoule_ReservedFarming(row.UseItemId());
        const bool goesOn = VtRequest::Do_Use_Ampoule_ReservedFarming(object, row.UseItemId(), *order);
        // The slot window is updated whatever the result. If the result is false, the idle time
        // isn't reset, and this function doesn't stop the drag.
        slots.UpdateAmpouleState(*order);
        if (!goesOn) return;
    }
    SelectElapsedSeconds = 0;
    if (FarmingStyle == eStyle::DragPlantOne) StopDrag();
}

bool VtUIWindowFarmingBottomList::OnDraggingEnd(const SlotData& row) {
    if (TempObjHandler) TempObjHandler->DespawnObject();
    if (!row.IsFarmingItem()) {
        VtRequest::End_Use_Ampoule_ReservedFarming();
    } else if (HasFarmSlots(row.FarmData->FarmType)) {
        VtRequest::End_ReservedFarming_Select(PacketRecvWaitSeconds);
    } else {
        VtRequest::End_Farming_Select(PacketRecvWaitSeconds);
        // False makes FinishDrag end the UI mode: once the last empty plot for this seed is
        // planted, there is nothing left to drag to. Potions and products return true, so their
        // list stays open.
        return HasEmptyPlot(*row.FarmData);
    }
    return true;
}
