/*
 * Keeps a closed line round a footprint, with corners from the field. DrawFloorGrid comes first,
 * since it sets the colour, camera and sorting; SetOutline then follows changes of the footprint.
 * An outline is visible only if its own node is active and the field camera draws the Outline
 * layer, so SetActive and ShowAll work independently.
 */
#include "game/field/grid/OutlineCtrl.h"

#include "core/scene/VtCamera.h"
#include "core/scene/VtGameLayer.h"
#include "engine/asset/Fields.h"
#include "engine/gfx/LineRenderer.h"
#include "engine/scene/Node.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/objects/ObjectManager.h"

DESCRIBE(OutlineCtrl, Component, FIELD(line), FIELD(lineWidth))

// The end points of the outline's four sides, in the line's local space.
static std::vector<glm::vec2> MakeRing(const Node& line, const VtFieldAreaInfo& area, VtFieldTileMgr& field) {
    const bool isWall = area.WallKind() != TileCoord::eWallKind::None;
    const VtFieldTileMgr::Quad corners = field.GetAreaWorldCorners(isWall, area.StartCoord, area.EndCoord, 1, true);
    std::vector<glm::vec2> points;
    // The pairs 0-1, 1-2, 2-3 and 3-0 are the four sides, so the eight points close the ring. They
    // are converted because the line's points are relative to its node.
    for (const size_t corner : {0, 1, 1, 2, 2, 3, 3, 0}) points.emplace_back(line.ToLocal(corners[corner]));
    return points;
}

Node* OutlineCtrl::DrawFloorGrid(const VtFieldAreaInfo& areaInfo, const DBC_ItemData* itemData,
                                 VtFieldTileMgr& MyTileMgr) {
    if (!line) return nullptr;
    outlineColor = ObjectManager::GetFlatTileOutLineColor(itemData);
    line->SetColor(outlineColor);
    line->SetCamera(VtCamera::FieldCamera);
    line->SetSortingLayer(SortingLayer::Field);
    line->SetOrder(1000);
    SetOutline(areaInfo, MyTileMgr);
    // Even when it hides the node, SetActive puts it in the Outline layer, so ShowAll governs the
    // line from here on.
    SetActive(false);
    return &line->GetNode();
}

void OutlineCtrl::SetOutline(const VtFieldAreaInfo& areaInfo, VtFieldTileMgr& MyTileMgr) {
    if (!line) return;
    std::vector<glm::vec2> ring = MakeRing(line->GetNode(), areaInfo, MyTileMgr);
    // Skips the update if nothing has moved. Since the points are local, a move of the line's node
    // counts as a change too.
    if (ring == line->GetPoints()) return;
    line->SetWidth(lineWidth);
    line->SetPoints(std::move(ring));
}

void OutlineCtrl::SetActive(bool flag) {
    if (!line) return;
    line->GetNode().SetLayer(VtGameLayer::Outline);
    line->GetNode().SetActive(flag);
}

void OutlineCtrl::ShowAll(bool flag) {
    const uint32_t layer = 1u << VtGameLayer::Outline;
    // Changes one bit of the mask, so the camera's other layers stay as they are. Outlines hidden
    // with SetActive stay hidden when the layer is shown.
    if (Camera* camera = VtCamera::FieldCamera.Get())
        camera->layerMask = flag ? camera->layerMask | layer : camera->layerMask & ~layer;
}

void OutlineCtrl::SetSortingOrder(const std::string& sortinglayerName, int32_t depth) {
    if (!line) return;
    line->SetSortingLayerName(sortinglayerName);
    line->SetOrder(depth);
}

// This component is destroyed along with its node, so it must not be used after the call.
void OutlineCtrl::RemoveOutline() { GetNode().DestroyNow(); }
