/*
 * Lets one field object carry others, its puton children, on a surface with tiles of its own.
 * SetPutonParent changes both ends of the link, but mPutonChildArray may still hold entries that
 * are gone or have another parent, so the methods that hand out or move children filter it. The
 * CheckAdd methods decide whether a child fits on given tiles. Conversions between these tiles and
 * the world go through PutonTrans, which first brings the surface's nodes into line with the
 * object's mirroring.
 */
#include "core/scene/VtUtilTree.h"
#include "core/settings/Constants.h"
#include "engine/gfx/Camera.h"
#include "engine/scene/Node.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/objects/VtFieldObject.h"

namespace {

constexpr glm::vec3 PutonTransScalePlus{1, 1, 1}, PutonTransScaleMinus{-1, 1, 1};

// Gives the corner at which a tile begins, not its centre. So {10, 10} is the far corner of tile
// {9, 9}.
glm::vec3 CornerOf(TileCoord tile) {
    return {float(tile.x) * Constants::TILE_SIZE_X, float(tile.y) * Constants::TILE_SIZE_Y, 0};
}

}  // namespace

void VtFieldObject::SetPutonParent(VtFieldObject* parent) {
    if (mPutonParent == parent) return;
    // The old parent has to let go before mPutonParent is overwritten, since it is reached only
    // through that field.
    if (mPutonParent) mPutonParent->DelPutonChild(*this);
    mPutonParent = parent;
    if (parent) parent->AddPutonChild(*this);
    SetIsFlip(mIsFlip);
    if (IsRunning()) ResetRoomLayerKind();
}

std::vector<VtFieldObject*> VtFieldObject::PutonChildren() const {
    std::vector<VtFieldObject*> children;
    for (const Ref<VtFieldObject>& child : mPutonChildArray)
        if (child && child->mPutonParent == this) children.push_back(child.Get());
    return children;
}

const std::vector<Ref<VtFieldObject>>& VtFieldObject::SortedPutonChildren() {
    // Erasing stale entries keeps the order of the rest, so it calls for no new sorting.
    std::erase_if(mPutonChildArray, [this](const auto& child) { return !child || child->mPutonParent != this; });
    if (std::exchange(mPutonChildIsDirty, false))
        std::ranges::stable_sort(mPutonChildArray,
                                 [](const auto& a, const auto& b) { return SortFunc(a.Get(), b.Get()) < 0; });
    return mPutonChildArray;
}

bool VtFieldObject::IsPutonChild(const VtFieldObject& child) const {
    return std::ranges::any_of(mPutonChildArray, [&](const auto& listed) { return listed == &child; });
}

bool VtFieldObject::AddPutonChild(VtFieldObject& child) {
    if (IsPutonChild(child)) return false;
    mPutonChildArray.emplace_back(child);
    mPutonChildIsDirty = true;
    return true;
}

void VtFieldObject::DelPutonChild(const VtFieldObject& child) {
    if (std::erase(mPutonChildArray, &child)) mPutonChildIsDirty = true;
}

void VtFieldObject::UpdatePutonChildren() {
    if (SpawnType() != eVtSpawnType::Field) return;
    for (const Ref<VtFieldObject>& child : mPutonChildArray)
        if (child && child->mPutonParent == this) child->SetRayPosition(GetPutonPosByTileCoord(child->MyCoord()));
}

bool VtFieldObject::CheckAddPutonChild(const VtFieldObject& child, const VtFieldAreaInfo& areaInfo) const {
    const auto carries = PutonAreaKind == eVtPutonAreaKind::Wall ? eVtFieldObjectKind::Furniture_Wall
                                                                 : eVtFieldObjectKind::Furniture_Floor;
    if (!HasPutonArea() || child.ObjectKind != carries) return false;
    // Each tile must lie on the surface and be free. The child itself is left out of the search,
    // so it can move by one tile even if its old place overlaps the new one.
    return std::ranges::all_of(areaInfo.GetTileCoords(), [&](TileCoord tile) {
        return PutonAreaInfo.CheckInArea(tile) && std::ranges::none_of(mPutonChildArray, [&](const auto& other) {
                   return other && other != &child && other->AreaInfo.CheckInArea(tile);
               });
    });
}

bool VtFieldObject::CheckAddPutonChild2(const VtFieldObject& child, TileCoord putonTileCoord) const {
    VtFieldAreaInfo checkPutonAreaInfo;
    // Two flips cancel out: the child's area is flipped only if exactly one of parent and child is
    // flipped.
    SettingAreaInfo(child.ObjectKind, checkPutonAreaInfo, mIsFlip != child.mIsFlip, putonTileCoord, child.PlaceWidth,
                    child.PlaceHeight);
    return CheckAddPutonChild(child, checkPutonAreaInfo);
}

std::optional<TileCoord> VtFieldObject::CheckPutonChildByExpand(const VtFieldObject& child,
                                                                TileCoord putonTileCoord) const {
    // The wanted tile comes first, then its four neighbours. For {3, 4} these are {4, 4}, {2, 4},
    // {3, 5} and {3, 3}, and the first that fits is returned.
    for (const TileCoord step : {TileCoord{0, 0}, {1, 0}, {-1, 0}, {0, 1}, {0, -1}})
        if (CheckAddPutonChild2(child, putonTileCoord.Add(step))) return putonTileCoord.Add(step);
    return std::nullopt;
}

// Finds the surface for stacked objects by its marker component, so that templates needn't name the node.
void VtFieldObject::FindPutonTrans() {
    VtFieldObjectPutOn* marker = GetBelow<VtFieldObjectPutOn>(true);
    if (!marker) return;
    InitPutonTransLocalPos = marker->GetNode().GetLocalPosition();
    if (!m_PutonTrans) m_PutonTrans = marker->GetNode();
}

void VtFieldObject::InitPutonTrans() {
    if (PutonAreaKind != eVtPutonAreaKind::Floor) return;
    if (!m_PutonRoot) m_PutonRoot = VtUtil::FindChildOrMake(GetNode(), "PutonRoot", true);
    if (!m_PutonTrans) {
        m_PutonTrans = VtUtil::FindChildOrMake(*m_PutonRoot, "PutonPos", true);
        m_PutonTrans->GetOrAdd<VtFieldObjectPutOn>();
        if (const VtFieldTileMgr* field = MyTileMgr()) m_PutonTrans->SetLocalAngles(field->FieldRotation);
    }
    // Mirroring an object must not reverse the tiles on which other objects stand. So PutonRoot is mirrored back.
    const bool isMirrored = GetNode().GetLocalScale().x < 0;
    if (isMirrored == (m_PutonRoot->GetLocalScale().x < 0)) return;
    const glm::vec3 scale = isMirrored ? PutonTransScaleMinus : PutonTransScalePlus;
    m_PutonRoot->SetLocalScale(scale);
    // For a mirrored object, an x of 2 is stored as -2. PutonRoot turns it back into 2 and the
    // object's own scale into -2, so the surface keeps its place in the mirrored picture while its
    // tiles run as before.
    m_PutonTrans->SetLocalPosition(InitPutonTransLocalPos * scale);
}

bool VtFieldObject::RemovePutonTrans() {
    m_PutonRoot = m_PutonTrans = nullptr;
    return VtUtil::RemoveChild(&GetNode(), "PutonRoot");
}

Node* VtFieldObject::PutonTrans() {
    InitPutonTrans();
    return HasPutonArea() ? m_PutonTrans.Get() : nullptr;
}

void VtFieldObject::SettingPutonAreaRotation(const glm::vec3& eulerAngles) {
    if (Node* surface = PutonTrans()) surface->SetLocalAngles(eulerAngles);
}

std::array<glm::vec3, 4> VtFieldObject::PutonAreaWorldCorners() {
    // The corners run around a square of 10 by 10 tiles, whatever tiles PutonAreaInfo holds.
    return {Field_LocalToWorld(CornerOf({0, 0})), Field_LocalToWorld(CornerOf({0, 10})),
            Field_LocalToWorld(CornerOf({10, 10})), Field_LocalToWorld(CornerOf({10, 0}))};
}

Plane VtFieldObject::Field_Plane() {
    const std::array<glm::vec3, 4> corners = PutonAreaWorldCorners();
    return Plane::Through(corners[0], corners[1], corners[2]);
}

glm::vec3 VtFieldObject::Field_LocalToWorld(const glm::vec3& localPos) {
    const Node* surface = PutonTrans();
    return surface ? surface->ToWorld(localPos) : glm::vec3(0);
}

glm::vec3 VtFieldObject::Field_WorldToLocal(const glm::vec3& worldPos) {
    const Node* surface = PutonTrans();
    return surface ? surface->ToLocal(worldPos) : glm::vec3(0);
}

glm::vec3 VtFieldObject::Field_PlaneWorldPos() { return Field_LocalToWorld(glm::vec3(0)); }

glm::vec3 VtFieldObject::GetPutonPosByTileCoord(TileCoord putonCoord) {
    return {glm::vec2(Field_LocalToWorld(CornerOf(putonCoord))), RayPosition().z};
}

TileCoord VtFieldObject::GetPutonTileCoordByWorldPos(const glm::vec3& worldPos, bool shotRayCast) {
    glm::vec3 point = worldPos;
    // The point is moved along the camera's line of sight onto the surface, which gives the tile
    // that appears under the point on the screen. Without a camera or a hit, worldPos itself is
    // used.
    if (const Camera* camera = shotRayCast ? Camera::GetMain() : nullptr)
        point = Field_Plane().RayCast(camera->ScreenRay(camera->WorldToScreen(worldPos))).value_or(worldPos);
    return VtFieldTileMgr::GetTileCoordByLocalPos(Field_WorldToLocal(point));
}

bool VtFieldObject::RayCastPutonArea(const Ray& ray, bool wallMousePick, TileCoord& resultCoord) {
    // The plane needs a surface, since without one all corners are zero and span no plane.
    const std::optional<glm::vec3> point = PutonTrans() ? Field_Plane().RayCast(ray) : std::nullopt;
    if (!point) return false;
    resultCoord = GetPutonTileCoordByWorldPos(*point, false);
    // By now resultCoord is set even if the tile is off the area. It stays unchanged only if there
    // is no hit.
    return PutonAreaInfo.CheckInArea(resultCoord, wallMousePick);
}
