/*
 * Holds what the garage and the greenhouse window share: the list, the choice of a request and the
 * end of an edit. ListItems() turns the stock into cells, and a tap on a cell calls Choose() of
 * the window above it. From there the derived class sends its request, and its reply handler comes
 * back to FinishEdit(). The derived classes supply the test for the item on the spot, which both
 * the list and the choice use.
 */
#include "game/farm/parking/VtUIWindowSpotList.h"

#include "core/diagnostics/VtDebug.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/model/CDField.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/model/CDZone.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/items/CDInventory.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "game/items/slots/VtUIItemIcon.h"
#include "game/player/CDHome.h"
#include "game/player/CDUser.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_MessageBox.h"
#include "net/VtNetwork.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowSpotList, VtUIWindow, FIELD(ScrollView), FIELD(EmptyNote))
DESCRIBE(VtUILayoutSpotSlot, VtUILayoutDrawItem, FIELD(m_uiItemIcon), FIELD(m_ItemNameLabel))
HANDLERS(VtUILayoutSpotSlot, HANDLER(OnDrawItemClick))

namespace {

// Moves the camera to the item's object, which may take some frames to appear.
Routine LookAt(int32_t itemId) {
    // Counts frames, not time. At 60 frames a second, the routine gives up after half a second and
    // leaves the camera where it is.
    constexpr int patience = 30;
    for (int frame = 0; frame < patience; ++frame) {
        // Fetched anew in each frame, since the field can be left during the wait.
        const ObjectManager* objects = ObjectManager::instance.Get();
        if (!objects || !CameraCtrl::instance) co_return;
        if (const ObjectManager::Objects found = objects->GetFurnituresByItemId(itemId); !found.empty()) {
            CameraCtrl::instance->MoveTweenToTarget(found.front()->GetNode(), 0.4f);
            co_return;
        }
        co_await NextFrame();
    }
}

}  // namespace

void VtUIWindowSpotList::ListItems(const CDInventory* stock, bool (*fits)(Row<DBC_ItemData>)) {
    if (!ScrollView) return;
    std::vector<std::shared_ptr<VtUILayoutSpotSlot::SlotData>> rows;
    std::set<int32_t> listed;
    if (stock)
        for (const CDInventory::Stack& stack : stock->GetStackItemList()) {
            // The stock can have several stacks of one item, and insert() reports false for an id
            // that is already listed. For example, the fitting stacks 7, 7 and 9 give a single row
            // if 9 is on the spot.
            if (!fits(stack->ItemData()) || IsOnSpot(stack->Item_ID) || !listed.insert(stack->Item_ID).second) continue;
            rows.push_back(std::make_shared<VtUILayoutSpotSlot::SlotData>(*stack));
        }
    ScrollView->AutoSettingLayout(true, int(rows.size()), rows);
    // Without a stock there are no rows either, so the note appears in that case too.
    VtUtil::SetActive(EmptyNote.Get(), rows.empty());
    EventExecuteUpdateInfo();
}

void VtUIWindowSpotList::Choose(int32_t itemId, int64_t placedKey) {
    // Compares items, not objects. A second placed object of the same item is therefore refused as
    // well.
    if (IsOnSpot(itemId))
        VtString::MsgBox(Ref_MessageBox::ParkingObject_Duplicate);
    else if (placedKey != 0)
        RequestChange(placedKey);
    else
        RequestEdit(itemId);
}

// CreateRecord() sets only the zone group, which isn't tied to one field. The key belongs to the
// zone of this field, so it has to be added before the record is sent.
bool VtUIWindowSpotList::AssignZone(CDFieldObject* record, const CDField& field) {
    const CDField::Zone zone = record ? field.GetZoneByGroupID(record->startZone_GroupID) : nullptr;
    // A closed zone has no key by which the server could find it.
    if (!zone || zone->ZoneState != eVtZoneState::Opened) return false;
    record->Zone_UniqueKey = zone->Zone_UniqueKey;
    return true;
}

eCommonResponse VtUIWindowSpotList::FinishEdit(Ref_CmdResult cmdResult, eVtUIMode mode, int32_t itemId) {
    // Also done after a rejected edit, before the result is checked.
    if (const CDUser* me = CDUser::Mine(); me && ObjectManager::instance)
        ObjectManager::instance->SettingRoom(me->Home->CurrentField(), false, false, false);
    if (cmdResult != Ref_CmdResult::SUCCESS) {
        VtDebug::LogError(eVtDebug::Field, "The object on the spot was not replaced: {0}", int32_t(cmdResult));
        return eCommonResponse::NextExecute;
    }
    // The player may have left the window while the request was running. Another mode must not be
    // ended then.
    if (VtUIMode::Current() == mode) VtUIMode::End(mode, VtUIMode::useWindowTask);
    if (CameraCtrl::instance) CameraCtrl::instance->Start(LookAt(itemId));
    return eCommonResponse::PassThrough;
}

// FieldObjectUniqueKey stays 0, so a tap on this cell leads to RequestEdit().
VtUILayoutSpotSlot::SlotData::SlotData(const CDInventoryStackItem& stack)
    : ItemID(stack.Item_ID), ItemData(stack.ItemData()) {}

// The object's key makes Choose() call RequestChange() instead, which places nothing new.
VtUILayoutSpotSlot::SlotData::SlotData(const CDFieldObject& object)
    : ItemID(object.Item_ID()), ItemData(object.ItemData()), FieldObjectUniqueKey(object.FieldObject_UniqueKey()) {}

eVtLayoutSpawnResult VtUILayoutSpotSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    if (const SlotData* data = GetDrawData<SlotData>(); data && data->ItemData) {
        if (m_uiItemIcon) m_uiItemIcon->SetItem(data->ItemID, GetListRect(*this));
        VtUtil::SetLabelText(m_ItemNameLabel.Get(), data->ItemData->GetName());
    }
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutSpotSlot::OnDrawItemClick() {
    const SlotData* data = GetDrawData<SlotData>();
    VtUIWindowSpotList* window = GetAbove<VtUIWindowSpotList>();
    if (data && data->ItemData && window) window->Choose(data->ItemID, data->FieldObjectUniqueKey);
}
