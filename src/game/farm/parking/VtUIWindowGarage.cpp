/*
 * Runs the exchange of the parked car, from the list of cars to the server's reply. A tap creates
 * a record for the new car, gives it the zone of the home's parking spot and starts a routine that
 * sends the edit. The live server and the developer mode use different packets, but both replies
 * end in ApplyReply(). There the player's data are updated first, then the parking object, and the
 * window last.
 */
#include "game/farm/parking/VtUIWindowGarage.h"

#include "core/tasks/VtTask.h"
#include "engine/base/Members.h"
#include "game/farm/parking/CDParkingObject.h"
#include "game/field/change/VtRequestField.h"
#include "game/field/model/CDField.h"
#include "game/field/model/CDFieldObject.h"
#include "game/player/CDHome.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/server/IsLive.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtLock.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_FieldGroup.h"
#include "generated/enums/Ref_ItemType.h"
#include "generated/enums/Ref_UiLinkType.h"
#include "generated/net/field.h"
#include "generated/net/localhome.h"
#include "generated/net/packets.h"
#include "net/PacketWait.h"
#include "net/VtNetwork.h"
#include "ui/window/VtUIMode.h"

DESCRIBE_EMPTY(VtUIWindowGarage, VtUIWindowSpotList)
DESCRIBE_EMPTY(VtUILayoutGarageSlot, VtUILayoutSpotSlot)

void VtUIWindowGarage::UpdateGarageItemList() {
    ListItems(CDUser::Mine() ? CDUser::Mine()->Inventory.get() : nullptr, IsCarItem);
}

bool VtUIWindowGarage::IsCarItem(Row<DBC_ItemData> item) {
    return item && item->ItemType == Ref_ItemType::PLACEITEM && item->UiLinkType == Ref_UiLinkType::GARAGE;
}

bool VtUIWindowGarage::IsOnSpot(int32_t itemId) const {
    // Ids that differ by a multiple of ReformGradeStep count as the same car, so a reformed car
    // matches its plain form. If the step were 1000, for example, 1005 and 3005 would both leave
    // 5.
    return itemId % ReformGradeStep == CDParkingObject::Get()->ParkingObject_ItemID() % ReformGradeStep;
}

void VtUIWindowGarage::RequestEditParkingObject(int32_t itemId) {
    const CDUser* me = CDUser::Mine();
    const CDHome::Field home = me ? me->Home->GetFieldByFieldGroupType(Ref_FieldGroup::Home) : nullptr;
    if (!home) return;
    const std::shared_ptr<CDFieldObject> car = CDParkingObject::Get()->CreateNewParkingContext(itemId, home->Field_ID);
    // AssignZone() has to come first. It returns false for a null record, and only then can `car`
    // be dereferenced.
    if (AssignZone(car.get(), *home) && IsCarItem(car->ItemData()))
        VtTask::Request(_EditParkingObject(home->Field_UniqueKey, car));
}

void VtUIWindowGarage::RequestChangeParkingObject(int64_t uniqueKey) {
    // Sends nothing if this car is already the parked one.
    if (const CDUser* me = CDUser::Mine(); me && me->Profile->ParkingObjectUniqueKey() != uniqueKey)
        VtTask::Request(VtRequest::_ParkingObjectChange(uniqueKey));
}

Routine VtUIWindowGarage::_EditParkingObject(int32_t fieldKey, std::shared_ptr<CDFieldObject> car) {
    if (!CDUser::Mine()) co_return;
    // Lives until the routine ends, so it also spans the second request at the end.
    const PacketWait wait(eVtLock::_Room_Edit);
    const int64_t oldKey = CDUser::Mine()->Profile->ParkingObjectUniqueKey();
    const CDHome::FieldObject old =
        oldKey >= 1 ? CDUser::Mine()->Home->GetFieldObjectByFieldObjectUniqueKey(oldKey) : nullptr;
    const CDHome::Field home = CDUser::Mine()->Home->GetFieldByUniqueKey(fieldKey);
    if (IsLive()) {
        FieldEditReq req;
        req.fieldSeq = fieldKey;
        car->ApplyToVO(req.deployNewFieldObjects.emplace_back());
        // The loop below skips `old`, because its key is already in the list and would be sent
        // twice.
        if (old) req.storeFieldObjectIds = {oldKey};
        // Some players have furniture on the parking spot. Put this furniture back into the bag.
        for (const auto& [key, object] : home->FieldObjectDic())
            if (object != old && object->Zone_UniqueKey == car->Zone_UniqueKey && object->IsKeep())
                req.storeFieldObjectIds.push_back(object->FieldObject_UniqueKey());
        co_await VtNetwork::RequestNimbo(req, OnRes_EditParkingObject_Nimbo);
        co_return;
    }
    // This packet has one list for each direction: the new car goes from the bag to the field, the
    // old one from the field to the bag. FieldObjectKeyPairs gets both cars.
    REQ_FIELD_EDIT req;
    req.FieldUniqueKey = fieldKey;
    CopyTo(req.InvenToFieldObjects.emplace_back(), *car);
    CopyTo(req.FieldObjectKeyPairs.emplace_back(), *car);
    if (old) {
        CopyTo(req.FieldObjectToInvens.emplace_back(), *old);
        CopyTo(req.FieldObjectKeyPairs.emplace_back(), *old);
    }
    co_await VtNetwork::Request(req, OnRes_EditParkingObject_Client);
    // The reply may have changed the profile, so the key is read again instead of using `oldKey`.
    // RequestChangeParkingObject() wouldn't do here, since it sends nothing for the key that the
    // profile already has.
    if (CDUser::Mine()) co_await VtRequest::_ParkingObjectChange(CDUser::Mine()->Profile->ParkingObjectUniqueKey());
}

template <class Reply>
eCommonResponse VtUIWindowGarage::ApplyReply(Ref_CmdResult cmdResult, const Reply& data) {
    if (CDUser* me = CDUser::Mine(); me && cmdResult == Ref_CmdResult::SUCCESS) {
        // The order matters. UpdateParkingObjectContext() reads the key and the car from the
        // player's data, and the list then leaves out the car that the parking object shows.
        me->UpdateByFieldEdit(data);
        me->UpdateRoomDeconInfo();
        CDParkingObject::Get()->UpdateParkingObjectContext(me->Home->CurrentFieldID());
        // In the Garage_Main mode the list isn't refreshed, since FinishEdit() ends that mode
        // anyway.
        if (VtUIWindowGarage* window = VtUIMode::WindowGarageMain().IfShown();
            window && VtUIMode::Current() != eVtUIMode::Garage_Main)
            window->UpdateGarageItemList();
    }
    return FinishEdit(cmdResult, eVtUIMode::Garage_Main, CDParkingObject::Get()->ParkingObject_ItemID());
}

eCommonResponse VtUIWindowGarage::OnRes_EditParkingObject_Nimbo(Ref_CmdResult cmdResult, FieldEditRes& data) {
    return ApplyReply(cmdResult, data);
}

eCommonResponse VtUIWindowGarage::OnRes_EditParkingObject_Client(Ref_CmdResult cmdResult, RES_FIELD_EDIT& data) {
    return ApplyReply(cmdResult, data);
}
