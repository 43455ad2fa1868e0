// Keeps track of the garage in the home's parking zone and of the greenhouse in the guild's field.
#include "game/farm/parking/CDGreenHouseObject.h"
#include "game/farm/parking/CDParkingObject.h"
#include "game/field/model/CDField.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/model/CDZone.h"
#include "game/player/CDHome.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_UiLinkType.h"
#include "generated/net/dbhome.h"
#include "generated/net/field.h"
#include "generated/net/guild.h"
#include "generated/net/packets.h"

namespace {

// The garage or the greenhouse.
struct Spot {
    Observable<int64_t>& rememberedKey;  // the key of the object that stands in the zone, or 0
    Ref_UiLinkType link;
    int32_t zoneGroupId;

    // A key of 0 means that no object stands in the zone. Removing any other object leaves the
    // remembered key alone.
    void ForgetIfRemoved(const List<int64_t>& removed) const {
        if (removed.Contains(rememberedKey.Get())) rememberedKey.Set(0);
    }

    // Compares the item's link first, so that other furniture is turned away before the search
    // through the home's fields. An item without a data row is ignored too.
    void RememberIfInZone(const CDHome& home, int64_t key, int32_t itemId) const {
        const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, false);
        if (!item || item->UiLinkType != link) return;
        for (const auto& [fieldKey, field] : home.FieldDic()) {
            const auto zone = field->GetZoneByGroupID(zoneGroupId);
            const auto object = field->GetFieldObjectByFieldObjectUniqueKey(key);
            // The key is stored only if the object lies in this very zone. An object of the right
            // kind that stands elsewhere doesn't change the remembered key.
            if (zone && object && object->Zone_UniqueKey == zone->Zone_UniqueKey) rememberedKey.Set(key);
        }
    }

    template <class Record>
    void Update(const CDHome& home, const ModifiedInfo<int64_t, Record>& changes) const {
        // Removals go first, so that a replacement in one change ends with the new object. If 5 is
        // remembered, removed is {5} and 9 is added, the key goes from 5 to 0 to 9. In the other
        // order, a key that is both removed and added would be lost.
        ForgetIfRemoved(changes.removed);
        if (changes.updated.IsNone()) return;
        for (const auto& [key, object] : changes.added) RememberIfInZone(home, key, object.itemId);
    }
};

// The Spot holds a reference into the profile, so it must not outlive it. The callers below build
// a new one for each change.
Spot Garage(CDProfile& profile) {
    return {profile.ParkingObjectUniqueKeyProperty, Ref_UiLinkType::GARAGE,
            CDParkingObject::Get()->ParkingZone_GroupID};
}

Spot GreenHouse(CDProfile& profile) {
    return {profile.GreenHouseObjectUniqueKeyProperty, Ref_UiLinkType::GREENHOUSE,
            CDGreenHouseObject::Get()->GreenHouseZone_GroupID};
}

}  // namespace

// The home must already contain the added objects, because they are looked up in its fields. An
// object that isn't there yet is passed over.
void CDUser::UpdateParkingObject(const ModifiedInfo<int64_t, UserFieldObject>& changes) {
    Garage(*Profile).Update(*Home, changes);
}

void CDUser::UpdateParkingObject(const VtPacketFieldModifiedInfo& changes) {
    const Spot garage = Garage(*Profile);
    // This packet has one dictionary of objects and another name for the item id, so it can't go
    // through Spot::Update. It keeps the same order: forget first, then remember.
    garage.ForgetIfRemoved(changes.RemoveFieldObjectList);
    for (const auto& [key, object] : changes.UpdateFieldObjectDic) garage.RememberIfInZone(*Home, key, object.Item_ID);
}

// The greenhouse is also looked up through the fields of Home, so a new one is remembered only if
// FieldDic contains the field where it stands.
void CDUser::UpdateGreenHouseObject(const ModifiedInfo<int64_t, GuildFieldObject>& changes) {
    GreenHouse(*Profile).Update(*Home, changes);
}
