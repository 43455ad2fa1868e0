/*
 * Puts gathering spots on the field in the first frame. OnFirstFrame asks the tile manager for
 * FORESTCOLLECT tiles, makes a copy of a randomly picked template for each tile and gives the copy
 * a record from MakeRecord.
 */
#include "game/field/objects/VtFieldTamingMgr.h"

#include "core/scene/VtUtilTemplate.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/VtPlacementObject.h"
#include "generated/enums/eBundleNameType.h"
#include "generated/enums/Type_GatherFarmType.h"
#include "net/VtNetRandom.h"

DESCRIBE(VtFieldTamingMgr, Component, FIELD(m_tamingObjects), FIELD(m_maxCount))

namespace {

constexpr int32_t TAMING_ITEMS[] = {2800, 2801};
constexpr int32_t TAMING_FARM = 802;

// The server knows nothing of these spots, so their records are made up here.
std::shared_ptr<CDFieldObject> MakeRecord() {
    auto record = std::make_shared<CDFieldObject>();
    // The random index has to stay below the count: with two items, only 0 and 1 are valid.
    record->SetItem_ID(TAMING_ITEMS[VtNetRandom::CreateRandomNumber(0, std::size(TAMING_ITEMS))]);
    // No server assigns a unique key here, so the client key takes its place.
    record->SetFieldObject_UniqueKey(record->FieldObject_ClientKey);
    record->SetStatus(CDFieldObject::eStatus::CollectFarm_Need_PosSetting, true);
    if (const std::shared_ptr<CDFarm>& farm = record->CurrentFarm()) {
        farm->SetFarm_ID(TAMING_FARM);
        farm->SetCurrentStatus(CDFarm::eStatus::Complete);
    }
    return record;
}

}  // namespace

void VtFieldTamingMgr::OnFirstFrame() {
    VtFieldTileMgr* field = VtFieldTileMgr::Get();
    if (!field || m_tamingObjects.empty() || m_maxCount < 1) return;
    for (const TileCoord tile : field->GetNewGatherFarmTileCoords(Type_GatherFarmType::FORESTCOLLECT, m_maxCount)) {
        const int32_t pick = VtNetRandom::CreateRandomNumber(0, int32_t(m_tamingObjects.size()));
        Node* copy = VtUtil::InstantiateTemplate(m_tamingObjects[size_t(pick)], eBundleNameType::FarmingObjs);
        // A template that can't be made costs only its own tile.
        if (!copy) continue;
        copy->SetParent(&GetNode(), false);
        VtPlacementObject* spot = copy->Get<VtPlacementObject>();
        if (!spot) continue;
        spot->SetContextData(MakeRecord());
        // contextData points to the new record only after SetContextData, so the tile must be set
        // afterwards.
        spot->contextData->SetBaseTileCoord(tile);
        spot->SetPositionByMyCoord();
    }
}
