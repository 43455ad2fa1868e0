/*
 * Decides which record stands for the guild's greenhouse on a field. An update takes the
 * greenhouse's key from the player's profile, looks the object up and lets SpotArea choose between
 * this object and a copy. IsCloneObject() and GreenHouseObject_ItemID() only read the result, so
 * after a change of field an update has to come first.
 */
#include "game/farm/parking/CDGreenHouseObject.h"

#include "game/farm/parking/SpotArea.h"
#include "game/field/model/CDField.h"
#include "game/field/model/CDFieldObject.h"
#include "game/player/CDHome.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "generated/enums/Ref_FieldGroup.h"

DESCRIBE_EMPTY(CDGreenHouseObject, Context)

void CDGreenHouseObject::SetGreenHouseObjectContext(const GuildFieldObject& object) {
    GreenHouseObjectContext = std::make_shared<CDFieldObject>();
    GreenHouseObjectContext->SetByDB(object);
}

void CDGreenHouseObject::UpdateGreenHouseObjectContext(int32_t fieldId) {
    const CDUser* me = CDUser::Mine();
    // Without a player the key is 0, so the test for `key >= 1` below also keeps a null `me` from
    // being used.
    const int64_t key = me ? me->Profile->GreenHouseObjectUniqueKey() : 0;
    // Searches only the guild's hall, because an object in the player's home may have the same key.
    const CDHome::Field hall = key >= 1 ? me->Home->GetFieldByFieldGroupType(Ref_FieldGroup::Guild) : nullptr;
    GreenHouseObjectContext =
        SpotArea{fieldId, GreenHouseZone_GroupID}.Show(hall ? hall->GetFieldObjectByFieldObjectUniqueKey(key) : nullptr,
                                                       Ref_FieldGroup::Guild, m_cloneMyGreenHouseObjectContext);
}

bool CDGreenHouseObject::IsCloneObject() const {
    // Compares the pointers, not the contents. Both can be null and thus equal, hence the first
    // check.
    return GreenHouseObjectContext && GreenHouseObjectContext == m_cloneMyGreenHouseObjectContext;
}

int32_t CDGreenHouseObject::GreenHouseObject_ItemID() const {
    return GreenHouseObjectContext ? GreenHouseObjectContext->Item_ID() : 0;
}

Row<DBC_ZoneAreaInfo> CDGreenHouseObject::GetGreenHouseZoneAreaInfo(int32_t fieldId) const {
    return SpotArea{fieldId, GreenHouseZone_GroupID}.DrawArea();
}

std::shared_ptr<CDFieldObject> CDGreenHouseObject::CreateNewGreenHouseContext(int32_t itemId, int32_t fieldId) const {
    return SpotArea{fieldId, GreenHouseZone_GroupID}.CreateRecord(itemId);
}
