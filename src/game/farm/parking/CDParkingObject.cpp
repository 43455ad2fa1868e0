/*
 * Finds the car for the parking spot and keeps the record that the field shows. The constructor
 * looks up the zone group of the spot, which the other methods pass on to SpotArea. An update then
 * takes the car's key from a profile and the car from the same person's home. The type of the
 * current field decides whose car this is and which of the two copies is used.
 */
#include "game/farm/parking/CDParkingObject.h"

#include "data/indexes/VtNetGameData.h"
#include "game/farm/parking/SpotArea.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/ObjectManager.h"
#include "game/player/CDHome.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/social/visit/CDFriendHome.h"
#include "game/startup/VtGlobalUserMgr.h"
#include "generated/data/DBC_FieldGroup.h"
#include "generated/data/DBC_ZoneList.h"
#include "generated/enums/Ref_FieldGroup.h"

DESCRIBE_EMPTY(CDParkingObject, Context)

namespace {

bool IsVisit() { return ObjectManager::GetCurFieldType() == FieldType::FriendHome; }

// Serves the player's data as well as the friend's. A key below 1 means that no car is parked.
template <class Owner>
std::shared_ptr<CDFieldObject> CarOf(const Owner* owner) {
    if (!owner || !owner->Profile || !owner->Home || owner->Profile->ParkingObjectUniqueKey() < 1) return nullptr;
    return owner->Home->GetFieldObjectByFieldObjectUniqueKey(owner->Profile->ParkingObjectUniqueKey());
}

}  // namespace

// Takes the first zone group in the home's zone list that the villa's field has too. If a row is
// missing or no group matches, the default from the header stays.
CDParkingObject::CDParkingObject() {
    const Row<DBC_FieldGroup> home = DBC_FieldGroup::GetData(int32_t(Ref_FieldGroup::Home), false);
    const Row<DBC_FieldGroup> villa = DBC_FieldGroup::GetData(int32_t(Ref_FieldGroup::Villa), false);
    const auto zones = home && villa ? VtNetGameData::Get().GetZoneList(home->FieldId) : nullptr;
    if (!zones) return;
    for (const auto& [zoneId, zone] : *zones)
        if (VtNetGameData::Get().GetZoneID(villa->FieldId, zone->ZoneGroupId) > 0) {
            ParkingZone_GroupID = zone->ZoneGroupId;
            return;
        }
}

void CDParkingObject::UpdateParkingObjectContext(int32_t fieldId) {
    ParkingObjectContext = SpotArea{fieldId, ParkingZone_GroupID}.Show(
        IsVisit() ? CarOf(VtGlobalUserMgr::Get()->FriendData()) : CarOf(CDUser::Mine()), Ref_FieldGroup::Home,
        IsVisit() ? m_cloneFriendParkingObjectContext : m_cloneMyParkingObjectContext);
}

bool CDParkingObject::IsCloneObject() const {
    // Has to pick the copy by the same test as UpdateParkingObjectContext(), or a copy would be
    // compared with the wrong pointer.
    return ParkingObjectContext &&
           ParkingObjectContext == (IsVisit() ? m_cloneFriendParkingObjectContext : m_cloneMyParkingObjectContext);
}

int32_t CDParkingObject::ParkingObject_ItemID() const {
    return ParkingObjectContext ? ParkingObjectContext->Item_ID() : 0;
}

Row<DBC_ZoneAreaInfo> CDParkingObject::GetParkingZoneAreaInfo(int32_t fieldId) const {
    return SpotArea{fieldId, ParkingZone_GroupID}.DrawArea();
}

std::shared_ptr<CDFieldObject> CDParkingObject::CreateNewParkingContext(int32_t itemId, int32_t fieldId) const {
    return SpotArea{fieldId, ParkingZone_GroupID}.CreateRecord(itemId);
}
