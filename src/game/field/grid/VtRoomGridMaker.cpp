/*
 * Builds one line object for each combination of area and place option, and later switches these
 * objects on or off to suit an object's options. CreateGrid and CreateObjectGrid both feed
 * MakeGrid, which outlines the cells and files the result under floors or walls; ShowGrids then
 * picks from those lists. New lines copy the colours and camera that init reads, so init has to
 * come first. All lines share one material, which is made on first use and dropped by
 * RemoveAllGrid.
 */
#include "game/field/grid/VtRoomGridMaker.h"

#include "core/scene/VtGameLayer.h"
#include "engine/base/Format.h"
#include "engine/base/Random.h"
#include "engine/gfx/LineRenderer.h"
#include "engine/scene/Node.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/grid/VtFieldArea.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/objects/HeldObject.h"
#include "game/field/objects/VtPlacementObject.h"
#include "generated/data/DBC_FlatColorData.h"
#include "generated/enums/Type_FlatColorType.h"
#include "generated/enums/Type_ItemPlaceLocateType.h"

DESCRIBE(VtRoomGridMaker, VtFieldDepthChecker, FIELD(lineWidth))

namespace {

using eWallKind = TileCoord::eWallKind;

constexpr float SwitchDelay = 0.1f;  // seconds
// The drawing order of new lines until SetSpriteDepth gives them another.
constexpr int OrderBeforeFirstSort = 1600;

// The kinds of area that get grid lines, each with the place option that allows an object to stand there.
constexpr std::pair<eVtFieldAreaKind, eVtPlaceOption> GridKinds[] = {
    {eVtFieldAreaKind::Floor, eVtPlaceOption::IsFloor},        {eVtFieldAreaKind::BeachFloor, eVtPlaceOption::IsBeach},
    {eVtFieldAreaKind::Fishery, eVtPlaceOption::IsFishery},    {eVtFieldAreaKind::Wall, eVtPlaceOption::IsWall},
    {eVtFieldAreaKind::RegionFloor, eVtPlaceOption::IsGround},
};

// Returns the outlines of all cells on which an object can stand, as pairs of points. On a wall, a cell reaches from
// the middle of one tile to the middle of the next.
std::vector<glm::vec2> OutlineCells(const VtFieldTileMgr& field, const VtFieldAreaInfo& area, eVtPlaceOption option) {
    std::vector<glm::vec2> points;
    const eWallKind wall = area.WallKind();
    for (const TileCoord coord : area.GetTileCoords()) {
        const VtFieldTileInfo* tile = field.GetTileInfo(coord);
        if (!tile || !tile->IsCheckPlaceOption(option, wall, false)) continue;
        std::array<glm::vec3, 4> cell = tile->RectPosUnUseZ;
        if (wall != eWallKind::None) {
            // A wall cell needs a second tile, one step along x on a left wall and one step along
            // y on the other. The last tile of a row has no such neighbour and so starts no cell.
            const VtFieldTileInfo* next =
                field.GetTileInfo(coord.Add(wall == eWallKind::Left ? TileCoord{1, 0} : TileCoord{0, 1}));
            if (!next) continue;
            cell = {cell[0], cell[2], next->RectPosUnUseZ[2], next->RectPosUnUseZ[0]};
        }
        // The modulo joins the last corner to the first: the edges are 0-1, 1-2, 2-3 and 3-0,
        // which makes eight points per cell. An edge shared by two cells is therefore listed
        // twice.
        for (size_t i = 0; i < 4; ++i) points.insert(points.end(), {glm::vec2(cell[i]), glm::vec2(cell[(i + 1) % 4])});
    }
    return points;
}

}  // namespace

void VtGridObject::SetActiveGrid(bool flag) const {
    if (gridObject) gridObject->GetNode().SetActive(flag);
}

void VtGridObject::Destory() const {
    SetActiveGrid(false);
    if (gridObject) gridObject->GetNode().Destroy();
}

void VtRoomGridMaker::init() {
    instance = this;
    // Clearing first keeps a repeated init from stacking a second set of lines on the old one.
    RemoveAllGrid();
    // Both colours and the camera must be set before CreateAllGrid, because MakeGrid copies them
    // into each line object and later changes would not reach it.
    floorColor = GetGridColor(Type_ItemPlaceLocateType::FLOORTYPE);
    wallColor = GetGridColor(Type_ItemPlaceLocateType::WALLTYPE);
    MyCamera = CameraCtrl::instance ? CameraCtrl::instance->MainCamera : nullptr;
    CreateAllGrid();
}

void VtRoomGridMaker::OnDestroyed() {
    VtFieldDepthChecker::OnDestroyed();
    // The material belongs to no single grid, so it is released here once for all of them.
    if (lineMat) lineMat->Destroy();
}

// The first matching row wins. The table stores channels from 0 to 255, so 51 becomes 0.2.
Color VtRoomGridMaker::GetGridColor(Type_ItemPlaceLocateType locateType) {
    for (const Row<DBC_FlatColorData>& row : DBC_FlatColorData::GetAll())
        if (row->fc_Type == Type_FlatColorType::FCFIELDTILE && row->fc_PlaceLocate == locateType)
            return Color(row->fc_OutlineColorR, row->fc_OutlineColorG, row->fc_OutlineColorB, row->fc_OutlineColorA) /
                   255.0f;
    return Color(0);
}

Color VtRoomGridMaker::GetRandomColor() {
    constexpr Color colors[] = {{1, 0, 0, 1}, {0, 0, 1, 1}, {0, 1, 0, 1}, {1, 0, 1, 1}, {1, 1, 0, 1}};
    return colors[Random::Index(std::size(colors))];
}

std::vector<VtFieldArea*> VtRoomGridMaker::GetAreas(eVtFieldAreaKind kind) {
    VtFieldTileMgr* field = VtFieldTileMgr::Get();
    return field ? field->GetAreaList(true, {kind}) : std::vector<VtFieldArea*>();
}

void VtRoomGridMaker::CreateAllGrid() {
    if (const VtFieldTileMgr* field = VtFieldTileMgr::Get())
        for (const int32_t zoneId : field->GetOpenZoneIdList()) CreateGrid(zoneId);
}

// Lines made here carry the area's own option plus IsCanMove, so CheckProper later accepts only
// objects that have both. Existing lines are not looked up: a zone that is passed twice gets two
// sets.
void VtRoomGridMaker::CreateGrid(int32_t zoneId) {
    if (const VtFieldTileMgr* field = VtFieldTileMgr::Get())
        for (const VtFieldArea* area : field->GetZoneAreaList(zoneId))
            for (const auto& [kind, option] : GridKinds)
                if (area->Info.AreaKind == kind) MakeGrid(*area, option | eVtPlaceOption::IsCanMove);
    SettingDepth(Field, "VtRoomGridMaker.CreateObjectGrid");
}

Routine VtRoomGridMaker::CreateGridTask(int32_t zoneId) {
    CreateGrid(zoneId);
    co_await NextFrame();
}

void VtRoomGridMaker::CreateObjectGrid(const VtFieldObject& obj) {
    // An object with several options visits several kinds of area; one with IsFloor and IsGround
    // gets lines on Floor and RegionFloor. The lines keep the object's full options, so they later
    // suit only objects that have at least all of these.
    for (const auto& [kind, option] : GridKinds)
        if (HasAny(obj.PlaceOption(), option))
            for (const VtFieldArea* area : GetAreas(kind)) MakeGrid(*area, obj.PlaceOption());
    SettingDepth(Field, "VtRoomGridMaker.CreateObjectGrid");
}

void VtRoomGridMaker::MakeGrid(const VtFieldArea& area, eVtPlaceOption placeOption) {
    if (area.Info.TileCount() <= 0) return;
    const bool isWall = area.Info.AreaKind == eVtFieldAreaKind::Wall;
    const int32_t zoneId = area.MyControlZoneID();
    // The object starts inactive and stays hidden until ShowGrids selects it. For zone 3 and
    // option value 5, a floor is named "Zone3_5" and a wall "Zone3_53".
    Node& object = Node::CreateInactive(Format(isWall ? "Zone{0}_{1}{0}" : "Zone{0}_{1}", zoneId, int32_t(placeOption)),
                                        &GetNode());
    object.SetLayer(VtGameLayer::BuildObject);
    object.SetPosition(glm::vec3(0));  // the points are in world space

    // Made on demand, since RemoveAllGrid leaves the reference null.
    if (!lineMat) lineMat = Material::Make("Vantrel/kit2d/BlendVertexColor_Mask");
    LineRenderer& lines = object.Add<LineRenderer>();
    // The manager is dereferenced without a check because both callers get their areas from a
    // loaded field. A new caller must ensure the same.
    lines.SetPoints(OutlineCells(*VtFieldTileMgr::Get(), area.Info, placeOption));
    lines.SetColor(isWall ? wallColor : floorColor);
    lines.SetSharedMaterial(lineMat);
    lines.SetWidth(lineWidth);
    lines.SetCamera(MyCamera);
    lines.SetSortingLayer(SortingLayer::Field);
    lines.SetOrder(OrderBeforeFirstSort);
    (isWall ? wallGrids : floorGrids).push_back({zoneId, placeOption, lines});
}

void VtRoomGridMaker::RemoveAllGrid() {
    // The exchange empties each list before its grids are destroyed, so neither list still refers
    // to them afterwards.
    for (std::vector<VtGridObject>* grids : {&floorGrids, &wallGrids})
        for (const VtGridObject& grid : std::exchange(*grids, {})) grid.Destory();
    if (const Ref<Material> material = std::exchange(lineMat, nullptr)) material->Destroy();
}

void VtRoomGridMaker::SetGrid_Floor(bool flag) {
    // HeldObject is called when the delay ends, so the lines suit whatever is held then, not what
    // was held at the call. If nothing is held by then, the lines are hidden.
    CallLater(SwitchDelay, [this, flag] { ShowGrids(floorGrids, flag ? HeldObject() : nullptr); });
}

void VtRoomGridMaker::SetGrid_Wall(bool flag) {
    CallLater(SwitchDelay, [this, flag] { ShowGrids(wallGrids, flag ? HeldObject() : nullptr); });
}

void VtRoomGridMaker::ShowGrids(const std::vector<VtGridObject>& grids, const VtFieldObject* obj) {
    const VtFieldTileMgr* field = VtFieldTileMgr::Get();
    // Without a field the list is empty, which hides every grid.
    const List<int32_t> openZones = field ? field->GetOpenZoneIdList() : std::vector<int32_t>();
    // The null test must stay first, as it guards the call to PlaceOption. The zone is checked on
    // each call, so lines made for a closed zone can appear once it opens.
    for (const VtGridObject& grid : grids)
        grid.SetActiveGrid(obj && openZones.Contains(grid.ZoneId) && grid.CheckProper(obj->PlaceOption()));
}

void VtRoomGridMaker::SetSpriteDepth(const std::string& sortinglayerName, int32_t& depth) {
    for (const std::vector<VtGridObject>* grids : {&floorGrids, &wallGrids}) {
        for (const VtGridObject& grid : *grids) {
            if (!grid.gridObject) continue;
            grid.gridObject->SetSortingLayerName(sortinglayerName);
            // All grids get the same order, and `depth` is left unchanged for the caller.
            grid.gridObject->SetOrder(depth);
        }
    }
}
