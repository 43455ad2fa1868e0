/*
 * Runs the exchange of the guild's greenhouse, from the list of the guild's stock to the server's
 * reply. A tap goes through DecorateHall() to Build(), which prepares the record and starts the
 * routine for the edit. The routine loads the guild's data before and after the request. The reply
 * updates the player's data, the stock and the shown greenhouse in this order, and then closes the
 * window.
 */
#include "game/farm/parking/VtUIWindowGreenHouse.h"

#include "core/tasks/VtTask.h"
#include "game/farm/parking/CDGreenHouseObject.h"
#include "game/field/model/CDField.h"
#include "game/field/model/CDFieldObject.h"
#include "game/guild/office/CDGuild.h"
#include "game/guild/office/CDGuildOffince.h"
#include "game/guild/office/VtRequestGuild.h"
#include "game/items/CDInventory.h"
#include "game/player/CDHome.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/server/IsLive.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtLock.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_FieldGroup.h"
#include "generated/enums/Ref_UiLinkType.h"
#include "generated/net/guild.h"
#include "net/PacketWait.h"
#include "net/VtNetwork.h"
#include "ui/window/VtUIMode.h"

DESCRIBE_EMPTY(VtUIWindowGreenHouse, VtUIWindowSpotList)
DESCRIBE_EMPTY(VtUILayoutGreenHouseSlot, VtUILayoutSpotSlot)

void VtUIWindowGreenHouse::UpdateGreenHouseItemList() {
    ListItems(CDGuild::Get()->guildInventory.get(), IsGreenHouseItem);
}

bool VtUIWindowGreenHouse::IsGreenHouseItem(Row<DBC_ItemData> item) {
    return item && item->UiLinkType == Ref_UiLinkType::GREENHOUSE;
}

bool VtUIWindowGreenHouse::IsOnSpot(int32_t itemId) const {
    // Compares the whole ids, unlike the garage, which ignores the reform grade.
    return itemId == CDGreenHouseObject::Get()->GreenHouseObject_ItemID();
}

void VtUIWindowGreenHouse::RequestEditGreenHouseObject(int32_t itemId) {
    // Captures the id by value, because the callback may run after this method has returned.
    VtRequest::DecorateHall([itemId] { Build(itemId); });
}

void VtUIWindowGreenHouse::Build(int32_t itemId) {
    const CDUser* me = CDUser::Mine();
    // Looks the hall up only now, in the callback, so a hall that changed during DecorateHall()
    // isn't missed.
    const CDHome::Field hall = me ? me->Home->GetFieldByFieldGroupType(Ref_FieldGroup::Guild) : nullptr;
    if (!hall) return;
    const CDField::FieldObject greenHouse =
        CDGreenHouseObject::Get()->CreateNewGreenHouseContext(itemId, hall->Field_ID);
    if (AssignZone(greenHouse.get(), *hall) && IsGreenHouseItem(greenHouse->ItemData()))
        VtTask::Request(_EditGreenHouseObject(hall, greenHouse));
}

// Takes both pointers by value. The routine thus shares ownership of the hall and the record while
// it waits for the server.
Routine VtUIWindowGreenHouse::_EditGreenHouseObject(std::shared_ptr<CDField> hall,
                                                    std::shared_ptr<CDFieldObject> greenHouse) {
    const PacketWait wait(eVtLock::_Room_Edit);
    // Loads the hall's EditTime for the request below, since another member may have edited the hall in the meantime.
    co_await VtRequest::_RequestGuildGameData(false);
    // The player has to be checked after the wait, as the data may be gone by then.
    if (!CDUser::Mine() || !IsLive()) co_return;
    GuildFieldEditReq req;
    req.fieldSeq = hall->Field_UniqueKey;
    req.editTime = CDGuildOffince::Get()->EditTime();
    greenHouse->ApplyToVO(req.deployNewFieldObjects.emplace_back());
    // Read after the loading too, so that a key which changed in the meantime is used. If the hall
    // doesn't have this object, nothing is sent back to the stock.
    const int64_t oldKey = CDUser::Mine()->Profile->GreenHouseObjectUniqueKey();
    if (oldKey >= 1 && hall->IsHaveFieldObjectByFieldObjectUniqueKey(oldKey)) req.storeFieldObjectIds = {oldKey};
    co_await VtNetwork::RequestNimbo(req, OnRes_EditGreenHouseObject_Nimbo);
    // The result of the edit isn't checked here, so the guild's data are loaded again after a
    // rejected edit as well.
    co_await VtRequest::_RequestGuildGameData(false);
}

eCommonResponse VtUIWindowGreenHouse::OnRes_EditGreenHouseObject_Nimbo(Ref_CmdResult cmdResult,
                                                                       GuildFieldEditRes& data) {
    if (CDUser* me = CDUser::Mine(); me && cmdResult == Ref_CmdResult::SUCCESS) {
        me->UpdateByFieldEdit(data);
        // Must come before the list is refreshed, because UpdateGreenHouseItemList() reads this
        // inventory.
        CDGuild::Get()->guildInventory->SetByModifiedInfo(data.stackItemInventory.Get());
        CDGreenHouseObject::Get()->UpdateGreenHouseObjectContext(me->Home->CurrentFieldID());
        if (VtUIWindowGreenHouse* window = VtUIMode::WindowGreenHouseMain().IfShown();
            window && VtUIMode::Current() != eVtUIMode::GreenHouse_Main)
            window->UpdateGreenHouseItemList();
    }
    // Reads the item id after the update above, so after a success the camera looks for the new
    // greenhouse.
    return FinishEdit(cmdResult, eVtUIMode::GreenHouse_Main, CDGreenHouseObject::Get()->GreenHouseObject_ItemID());
}
