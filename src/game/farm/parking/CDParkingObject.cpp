#include "game/farm/parking/CDParkingObject.h"

#include "data/VtNetGameData.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/ObjectManager.h"
#include "game/player/CDHome.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/social/CDFriendHome.h"
#include "game/startup/VtGlobalUserMgr.h"
#include "generated/data/DBC_FieldGroup.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_ZoneAreaInfo.h"
#include "generated/data/DBC_ZoneList.h"
#include "generated/enums/Ref_FieldGroup.h"
#include "net/VtNetRandom.h"

DESCRIBE_EMPTY(CDParkingObject, Context)

namespace {

bool IsVisit() { return ObjectManager::GetCurFieldType() == FieldType::FriendHome; }

template <class Owner>
std::shared_ptr<CDFieldObject> CarOf(const Owner* owner) {
    if (!owner || !owner->Profile || !owner->Home || owner->Profile->ParkingObjectUniqueKey() < 1) return nullptr;
    return owner->Home->GetFieldObjectByFieldObjectUniqueKey(owner->Profile->ParkingObjectUniqueKey());
}

}  // namespace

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
    Reset();
    if (!ObjectManager::instance || VtNetGameData::Get().GetZoneID(fieldId, ParkingZone_GroupID) < 1) return;
    const std::shared_ptr<CDFieldObject> car =
        IsVisit() ? CarOf(VtGlobalUserMgr::Get()->FriendData()) : CarOf(CDUser::Mine());
    const Row<DBC_FieldGroup> group = VtNetGameData::Get().GetFieldGroupByFieldID(fieldId);
    if (!car || (group && Ref_FieldGroup(group->Value) == Ref_FieldGroup::Home)) {
        m_parkingObjectContext = car;
        return;
    }
    const std::shared_ptr<CDFieldObject> placed = CreateNewParkingContext(car->Item_ID(), fieldId);
    if (!placed) return;
    std::shared_ptr<CDFieldObject>& copy =
        IsVisit() ? m_cloneFriendParkingObjectContext : m_cloneMyParkingObjectContext;
    if (copy && copy->Item_ID() == car->Item_ID())
        copy->SetBaseTileCoord(placed->GetBaseTileCoord());
    else
        copy = placed;
    m_parkingObjectContext = copy;
}

bool CDParkingObject::IsCloneObject() const {
    return m_parkingObjectContext &&
           m_parkingObjectContext == (IsVisit() ? m_cloneFriendParkingObjectContext : m_cloneMyParkingObjectContext);
}

int32_t CDParkingObject::ParkingObject_ItemID() const {
    return m_parkingObjectContext ? m_parkingObjectContext->Item_ID() : 0;
}

Row<DBC_ZoneAreaInfo> CDParkingObject::GetParkingZoneAreaInfo(int32_t fieldId) const {
    const Rows<DBC_ZoneAreaInfo> areas =
        DBC_ZoneAreaInfo::GetAll(VtNetGameData::Get().GetZoneID(fieldId, ParkingZone_GroupID));
    return areas.empty() ? nullptr : areas[size_t(VtNetRandom::CreateRandomNumber(0, int32_t(areas.size())))];
}

std::shared_ptr<CDFieldObject> CDParkingObject::CreateNewParkingContext(int32_t itemId, int32_t fieldId) const {
    const Row<DBC_ZoneAreaInfo> area = GetParkingZoneAreaInfo(fieldId);
    if (!area || !DBC_ItemData::GetData(itemId, true)) return nullptr;
    auto car = std::make_shared<CDFieldObject>();
    car->SetItem_ID(itemId);
    car->SetBaseTileCoord({area->StartX, area->StartY});
    car->startZone_GroupID = car->endZone_GroupID = ParkingZone_GroupID;
    return car;
}
