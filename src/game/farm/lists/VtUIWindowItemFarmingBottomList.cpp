/*
 * Gathers the DBC_FarmData rows that belong to a plot's own item and plants the dragged one on the
 * plots that a sweep finds. ShowFarmSelect hands the rows to the base class, whose drag handling
 * comes back through the overrides: dragging plants, and the end of the drag ends the batch of
 * requests.
 */
#include "game/farm/lists/VtUIWindowItemFarmingBottomList.h"

#include "core/settings/Constants.h"
#include "game/farm/VtRequestFarm.h"
#include "game/field/objects/VtPlacementObject.h"
#include "generated/data/DBC_FarmData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Type_FarmType.h"

DESCRIBE_EMPTY(VtUIWindowItemFarmingBottomList, VtUIWindowFarmingDragList)

// Lists all seeds for the plot, even those whose IsShow is false.
void VtUIWindowItemFarmingBottomList::ShowFarmSelect(VtPlacementObject& placementObject) {
    if (!CanPlant(placementObject, Type_FarmType::USEITEMTYPE)) return;
    const int32_t itemId = placementObject.dbcItemData()->ItemId;
    SlotRows rows;
    for (const Row<DBC_FarmData> seed : DBC_FarmData::GetAll())
        if (seed->ItemId == itemId) rows.push_back(SlotData::OfSeed(*seed));
    // Without a matching row the window isn't opened at all, so the player never gets an empty
    // list.
    if (!rows.empty()) ShowRows(placementObject, std::move(rows));
}

eVtUIMode VtUIWindowItemFarmingBottomList::Mode() const { return eVtUIMode::Farming_Select_type; }

bool VtUIWindowItemFarmingBottomList::IsOwnPlot(const VtPlacementObject& object) const {
    return IsPlotOfType(object, Type_FarmType::USEITEMTYPE);
}

bool VtUIWindowItemFarmingBottomList::IsBatchOpen() const {
    return VtRequest::FarmingSelectState() == VtRequest::eBatchState::Start;
}

void VtUIWindowItemFarmingBottomList::OnFarmingSlotDragging(VtUILayoutDrawItem& slot, const SlotData& row) {
    // During the tutorial a drag plants nothing, because Plant is called only from the sweep.
    if (Constants::IsStartTutorial) return;
    Sweep(slot, eVtRayCastKind::FarmingSelect, [&](VtPlacementObject& plot) { return Plant(plot, *row.FarmData); });
}

bool VtUIWindowItemFarmingBottomList::OnDraggingEnd(const SlotData& row) {
    // The batch is ended whatever the result. The result tells only whether a plot is still empty
    // for this row.
    VtRequest::End_Farming_Select(PacketRecvWaitSeconds);
    return HasEmptyPlot(*row.FarmData);
}
