/*
 * Fills a field's forest tiles with randomly picked hiding places and can later point the player
 * to them. On the first frame it asks the grid for up to m_maxCount tiles, and for each tile it
 * loads a template, hangs it below this node and gives it a record. PointAtSpots finds the spots
 * again by searching below this node, so no separate list is kept.
 */
#include "game/field/scenery/VtFieldTamingMgr.h"

#include "core/scene/VtUtilTemplate.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/model/TamingSpot.h"
#include "game/field/objects/VtPlacementObject.h"
#include "generated/enums/eBundleNameType.h"
#include "generated/enums/Type_GatherFarmType.h"
#include "net/VtNetRandom.h"

DESCRIBE(VtFieldTamingMgr, Component, FIELD(m_tamingObjects), FIELD(m_maxCount))

void VtFieldTamingMgr::OnFirstFrame() {
    VtFieldTileMgr* field = VtFieldTileMgr::Get();
    if (!field || m_tamingObjects.empty() || m_maxCount < 1) return;
    for (const TileCoord tile : field->GetNewGatherFarmTileCoords(Type_GatherFarmType::FORESTCOLLECT, m_maxCount)) {
        const int32_t pick = VtNetRandom::CreateRandomNumber(0, int32_t(m_tamingObjects.size()));
        Node* copy = VtUtil::InstantiateTemplate(m_tamingObjects[size_t(pick)], eBundleNameType::FarmingObjs);
        if (!copy) continue;
        copy->SetParent(&GetNode(), false);
        VtPlacementObject* spot = copy->Get<VtPlacementObject>();
        if (!spot) continue;
        // The order matters: the record must exist before the tile can be written to it, and the
        // tile must be set before the object is moved there.
        spot->SetContextData(MakeTamingSpot());
        spot->contextData->SetBaseTileCoord(tile);
        spot->SetPositionByMyCoord();
    }
}

void VtFieldTamingMgr::PointAtSpots(const glm::vec3& from) const {
    const std::vector<VtPlacementObject*> spots = GetNode().GetAllBelow<VtPlacementObject>();
    // min_element below needs at least one spot, because its result is dereferenced.
    if (spots.empty() || !VtUIPanelFieldBalloon::instance || !CameraCtrl::instance) return;
    for (VtPlacementObject* spot : spots) VtUIPanelFieldBalloon::instance->AddShortCutBalloon(*spot, true);
    VtPlacementObject* nearest = *std::ranges::min_element(
        spots, {}, [&](VtPlacementObject* spot) { return glm::distance(spot->GetNode().GetPosition(), from); });
    CameraCtrl::instance->FocusTarget(nearest->GetNode(), 0);
}
