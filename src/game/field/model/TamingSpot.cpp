/*
 * Builds a field object record with one of two item ids, picked at random, and puts its farm, if
 * it has one, straight into the Complete state.
 */
#include "game/field/model/TamingSpot.h"

#include "game/farm/CDFarm.h"
#include "game/field/model/CDFieldObject.h"
#include "net/VtNetRandom.h"

std::shared_ptr<CDFieldObject> MakeTamingSpot() {
    constexpr int32_t itemIds[] = {2800, 2801}, farmId = 802;
    auto record = std::make_shared<CDFieldObject>();
    record->SetItem_ID(itemIds[VtNetRandom::CreateRandomNumber(0, std::size(itemIds))]);
    // The client key doubles as the unique key, because no key comes from the server.
    record->SetFieldObject_UniqueKey(record->FieldObject_ClientKey);
    record->SetStatus(CDFieldObject::eStatus::CollectFarm_Need_PosSetting, true);
    if (const std::shared_ptr<CDFarm>& farm = record->CurrentFarm()) {
        farm->SetFarm_ID(farmId);
        farm->SetCurrentStatus(CDFarm::eStatus::Complete);
    }
    return record;
}
