/*
 * Turns four corners and a picture into a mesh, which either belongs to one sprite or is shared
 * through two maps keyed by footprint. SetSpriteInfo and SetFlatTileInfo store the corners, and
 * sort them for walls and floors, before Build is called. Rebuild then fills the sprite's own mesh
 * or fetches the shared one, and sets the tint and the collider last. The shared maps own their
 * records until a content reset or one of the DestroyAll functions clears them.
 */
#include "game/field/sprites/VtKit2dFieldSprite.h"

#include "core/state/VtGameReset.h"
#include "engine/asset/Fields.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Node.h"
#include "game/field/grid/VtFieldArea.h"
#include "game/field/sprites/FieldSpriteGeometry.h"
#include "game/field/sprites/kit2dSpriteCollectionData.h"
#include "game/field/sprites/VtKit2dMeshInfo.h"

ENUM_VALUES(VtKit2dFieldSprite_eKind, {"UVTiled", 0}, {"Default", 1}, {"CommonRect", 2}, {"CommonSliced", 3})
ENUM_VALUES(VtKit2dFieldSprite_eTileDrawOption, {"LeftBottom", 0}, {"RightBottom", 1}, {"RightTop", 2}, {"LeftTop", 3})
DESCRIBE(VtKit2dFieldSprite, SpriteRenderer, FIELD(DrawKind), FIELD(TileDrawOption), PROPERTY(RectPoints),
         PROPERTY(UVScale), PROPERTY(HFlip), PROPERTY(VFlip), FIELD(IsWall), FIELD(PlaceWidth), FIELD(PlaceHeight),
         FIELD(Boarder), FIELD(BoarderOnly), FIELD(boundsCenter), FIELD(boundsExtents), PROPERTY(CreateBoxCollider),
         FIELD(UseAdjustedMeshBounds), FIELD(isDebugMode))

namespace {

using CommonMeshes = std::map<CommonMeshKey, std::unique_ptr<VtKit2dMeshInfo>>;
CommonMeshes& CommonRectMeshInfoDic = *new CommonMeshes;  // never destroyed: at exit, the engine may be gone already
CommonMeshes& CommonSlicedMeshInfoDic = *new CommonMeshes;

const VtGameReset reset(VtGameReset::Content, [] {
    VtKit2dFieldSprite::DestroyAllCommonRectMeshInfo();
    VtKit2dFieldSprite::DestroyAllCommonSlicedMeshInfo();
});

// Stretched meshes leave out the last two arguments, so sprites that differ only in Boarder or
// BoarderOnly still get equal keys. Borders are compared as exact floats: 0.1 and 0.1001 give two
// meshes.
CommonMeshKey KeyOf(bool isWall, int32_t width, int32_t height, glm::vec4 boarder = glm::vec4(0),
                    bool boarderOnly = false) {
    return {isWall, width, height, {boarder.x, boarder.y, boarder.z, boarder.w}, boarderOnly};
}

// The record of a shared mesh. Null if there is none, or if other code has destroyed the mesh.
VtKit2dMeshInfo* FindIn(const CommonMeshes& meshes, const CommonMeshKey& key) {
    const auto known = meshes.find(key);
    return known != meshes.end() && known->second->mesh ? known->second.get() : nullptr;
}

bool AddTo(CommonMeshes& meshes, const CommonMeshKey& key, std::unique_ptr<VtKit2dMeshInfo> record) {
    if (!record || FindIn(meshes, key)) return false;
    // This can overwrite an old record whose mesh has been destroyed, since FindIn reports such a
    // record as absent.
    meshes[key] = std::move(record);
    return true;
}

}  // namespace

void VtKit2dFieldSprite::OnCreated() {
    InitNodeScale = GetNode().GetLocalScale();
    InitKit2dScale = GetSpriteScale();
    if (GetSpriteName().empty()) SetSprite(0);
    Build();
}

void VtKit2dFieldSprite::SetSpriteInfoByAreaWorldCorners(const Quad& areaWorldCorners) {
    const auto& [c0, c1, c2, c3] = areaWorldCorners;
    // The area's corners go around it, but RectPoints needs both neighbours of corner 0 before the
    // opposite one, so the last two change places. For example, (0,0), (1,0), (1,1), (0,1) is
    // passed on as (0,0), (1,0), (0,1), (1,1).
    SetSpriteInfo({c0, c1, c3, c2}, m_UVScale, false, true);
}

void VtKit2dFieldSprite::SetSpriteInfo(const Quad& points, glm::vec2 uvScale, bool OnlySetting, bool IsSettingPos) {
    const glm::vec3 middle = (points[0] + points[1] + points[2] + points[3]) * 0.25f;
    if (IsSettingPos) GetNode().SetPosition(middle);
    // The offsets are negated. In a parallelogram this gives the opposite corner: with x from 0 to
    // 4 the middle is 2, and the corner at 0 is stored as +2. `points` may be RectPoints itself,
    // as in ChangeTileDrawOption. That works because the middle is computed first and each element
    // is read before it is overwritten.
    for (size_t i = 0; i < 4; ++i) RectPoints[i] = middle - points[i];
    SetUVScale(uvScale);
    if (const VtFieldArea* area = Get<VtFieldArea>()) {
        const eVtFieldAreaKind kind = area->Info.AreaKind;
        if (kind == eVtFieldAreaKind::Wall || kind == eVtFieldAreaKind::Floor)
            OrderCorners(kind == eVtFieldAreaKind::Wall);
    }
    if (!OnlySetting) Build();
}

void VtKit2dFieldSprite::SetFlatTileInfo(bool isWall, const Quad& points, glm::vec2 uvScale, int32_t width,
                                         int32_t height) {
    // The footprint must be set before Build, because it is part of the key under which a shared
    // mesh is found.
    IsWall = isWall;
    PlaceWidth = width;
    PlaceHeight = height;
    RectPoints = points;
    SetUVScale(uvScale);
    OrderCorners(isWall);
    Build();
}

// Puts the corners in grid order. On a wall: lower left, lower right, upper left, upper right; on the floor: bottom,
// right, left, top.
void VtKit2dFieldSprite::OrderCorners(bool isWall) {
    Quad byX = RectPoints;
    std::ranges::stable_sort(byX, {}, [](const glm::vec3& point) { return point.x; });
    if (isWall) {
        // After the sort by x, the first two points are the left side and the last two the right
        // side. Each pair only needs its lower point first.
        if (byX[1].y < byX[0].y) std::swap(byX[0], byX[1]);
        if (byX[3].y < byX[2].y) std::swap(byX[2], byX[3]);
        RectPoints = {byX[0], byX[2], byX[1], byX[3]};
    } else {
        // A floor area is a diamond, so its extremes name the corners. For (0,-1), (2,0), (0,1),
        // (-2,0) the result is (0,-1), (2,0), (-2,0), (0,1): the bottom, its two neighbours, then
        // the top opposite.
        const auto [lowest, highest] = std::ranges::minmax(byX, {}, [](const glm::vec3& point) { return point.y; });
        RectPoints = {lowest, byX[3], byX[0], highest};
    }
    SetRectPointByOption();
}

void VtKit2dFieldSprite::SetRectPointByOption() {
    // Each row lists which ordered corner goes to each place. Row 1, RightBottom, starts at corner
    // 1 and has corner 2 last. In each row the last corner is opposite the first, as the tiling
    // needs.
    static constexpr size_t orders[4][4] = {{0, 1, 2, 3}, {1, 0, 3, 2}, {3, 2, 1, 0}, {2, 3, 0, 1}};
    OrignRectPoints = RectPoints;
    // An option outside the table, including a negative one, which becomes a huge size_t, leaves
    // the corners in grid order.
    if (size_t(TileDrawOption) >= std::size(orders)) return;
    for (size_t i = 0; i < 4; ++i) RectPoints[i] = OrignRectPoints[orders[size_t(TileDrawOption)][i]];
}

void VtKit2dFieldSprite::SetRectPoints(const List<glm::vec3>& points) {
    // Surplus points are ignored. If there are fewer than four, the remaining corners keep their
    // old values.
    std::copy_n(points.begin(), std::min(points.size(), RectPoints.size()), RectPoints.begin());
    MarkChanged();
}

VtKit2dFieldSprite::Quad VtKit2dFieldSprite::GetRectWorldCorners() const {
    Quad corners;
    for (size_t i = 0; i < 4; ++i) corners[i] = GetNode().ToWorld(RectPoints[i]);
    return corners;
}

void VtKit2dFieldSprite::SetUVScale(glm::vec2 value) {
    constexpr float least = 0.01f;
    // Zero and negative scales become 0.01, so (2, 0) is stored as (2, 0.01). A smaller positive
    // value is kept as it is.
    m_UVScale = {value.x > 0 ? value.x : least, value.y > 0 ? value.y : least};
    SetTileCount();
}

void VtKit2dFieldSprite::SetTileCount() {
    const SpriteDefinition* sprite = GetSprite();
    if (!sprite) return;
    // The kinds that aren't tiled keep a count of 1 by 1, which stretches one picture over the
    // whole quad.
    TileCountX = TileCountY = 1;
    if (DrawKind != eKind::UVTiled) return;
    const glm::vec3 painted = sprite->untrimmedBounds.Size();
    // An edge of length 4 with a picture 2 wide gives 2 tiles at scale 1 and 4 tiles at scale 2.
    // The count may be a fraction. The untrimmed size is used, so the picture's trimmed margins
    // count as part of a tile.
    TileCountX = glm::distance(RectPoints[0], RectPoints[1]) / painted.x * m_UVScale.x;
    TileCountY = glm::distance(RectPoints[0], RectPoints[2]) / painted.y * m_UVScale.y;
}

void VtKit2dFieldSprite::Build() {
    MarkChanged();
    UpdateMesh();
}

void VtKit2dFieldSprite::UpdateMesh() {
    SpriteRenderer::UpdateMesh();
    // Set the tint again if VtRendererClippingByWidget has cleared the renderer's properties.
    if (HasMaterialBlock() && GetColor() != Color(1) && GetProperties().IsEmpty()) UpdateMaterialBlock();
}

void VtKit2dFieldSprite::Rebuild(const SpriteDefinition& sprite) {
    if (HasMaterialBlock()) {
        SetMesh(FindCommonMesh(sprite));
    } else {
        // Count again here: the setters call SetUVScale before OrderCorners, so the earlier counts
        // may have been measured along other edges.
        SetTileCount();
        FillTiled(sprite, GetOwnMesh());
    }
    // The colours need the finished mesh, as there is one for each vertex. The collider comes last
    // so that boundsCenter and boundsExtents, if they are in use, replace the box size that
    // FillTiled has set.
    UpdateColors();
    UpdateCollider();
}

// Gets the mesh for the sprite's key, building it on first use. The first sprite with a key shapes
// the mesh from its own corners and picture, and later ones receive it unchanged. A footprint
// below 1 in either direction gives no mesh.
Ref<Mesh> VtKit2dFieldSprite::FindCommonMesh(const SpriteDefinition& sprite) {
    if (PlaceWidth < 1 || PlaceHeight < 1) return nullptr;
    const bool isSliced = DrawKind == eKind::CommonSliced;
    CommonMeshes& meshes = isSliced ? CommonSlicedMeshInfoDic : CommonRectMeshInfoDic;
    const CommonMeshKey key = isSliced ? KeyOf(IsWall, PlaceWidth, PlaceHeight, Boarder, BoarderOnly)
                                       : KeyOf(IsWall, PlaceWidth, PlaceHeight);
    if (const VtKit2dMeshInfo* known = FindIn(meshes, key)) return known->mesh;

    auto record = std::make_unique<VtKit2dMeshInfo>();
    // Keep a reference of its own, because `record` is empty once it has been moved into the map.
    const Ref<Mesh> shape = record->mesh;
    if (isSliced) {
        FieldSpriteGeometry::SetCustomSlicedSpriteGeom(RectPoints, Boarder, glm::vec2(1), sprite, *shape);
        FieldSpriteGeometry::SetSlicedSpriteIndices(BoarderOnly, *shape);
        FinishMesh(sprite, *shape);
    } else {
        SetTileCount();
        FillTiled(sprite, *shape);
    }
    AddTo(meshes, key, std::move(record));
    return shape;
}

void VtKit2dFieldSprite::FillTiled(const SpriteDefinition& sprite, Mesh& shape) {
    shape.Clear();
    FieldSpriteGeometry::SetCustomRectSpriteGeom(RectPoints, {TileCountX, TileCountY}, FlipScale, sprite, shape);
    // The indices must be made with the same tile counts as the vertices above, or they would not
    // match them.
    FieldSpriteGeometry::SetCustomSpriteIndices({TileCountX, TileCountY}, shape);
    FinishMesh(sprite, shape);
    if (BoxCollider* box = Get<BoxCollider>()) {
        const glm::vec3 size(glm::distance(RectPoints[0], RectPoints[1]), glm::distance(RectPoints[0], RectPoints[2]),
                             0);
        box->SetSize(size);
        // Half the size as centre puts a corner of the box at the object's origin: edges of 4 and
        // 2 give the size (4, 2, 0) and the centre (2, 1, 0).
        box->SetCenter(size / 2.0f);
    }
}

void VtKit2dFieldSprite::FinishMesh(const SpriteDefinition& sprite, Mesh& shape) const {
    // The mesh can have more vertices than the picture's definition, so the first normal, and
    // below it the first tangent, is repeated for each vertex.
    if (!sprite.normals.empty()) shape.normals.assign(shape.vertices.size(), sprite.normals.front());
    if (!sprite.tangents.empty()) shape.tangents.assign(shape.vertices.size(), sprite.tangents.front());
    shape.MarkChanged();
    if (UseAdjustedMeshBounds) VtKit2dMeshInfo::AdjustBounds(shape, shape.GetBounds(), GetOrder());
}

void VtKit2dFieldSprite::UpdateColors() {
    UpdateMaterialBlock();
    const Ref<Mesh> shape = GetMesh();
    // Writing vertex colours into a shared mesh would tint each sprite that uses it, so only a
    // sprite's own mesh gets them.
    if (HasMaterialBlock() || !shape) return;
    shape->colors.assign(shape->vertices.size(), GetVertexColor());
    shape->MarkChanged();
}

void VtKit2dFieldSprite::UpdateMaterialBlock() {
    const VtRendererClippingByWidget* clipping = GetClipping();
    // A white tint without clipping needs no properties. With clipping, even white is written,
    // together with the clipping values.
    if (!HasMaterialBlock() || (!clipping && GetColor() == Color(1))) return ClearProperties();
    PropertyBlock matBlock;
    matBlock.SetVector(Property::Tint, GetColor());
    if (clipping) clipping->SettingClipping(matBlock);
    SetProperties(matBlock);
}

VtRendererClippingByWidget* VtKit2dFieldSprite::GetClipping() const {
    VtRendererClippingByWidget* clipping = Get<VtRendererClippingByWidget>();
    // A disabled clipping component counts as none, so tint and material are chosen as if it
    // weren't there.
    return clipping && clipping->IsEnabled() ? clipping : nullptr;
}

void VtKit2dFieldSprite::ApplyMaterial(Ref<Material> material) {
    const VtRendererClippingByWidget* clipping = HasMaterialBlock() ? GetClipping() : nullptr;
    // The clipped material is looked up by the number of clips, so it has to be chosen again when
    // that number changes.
    SetSharedMaterial(clipping ? VtRendererClippingByWidget::FindSharedMaterial(material, clipping->ClipCount())
                               : material);
}

void VtKit2dFieldSprite::UpdateClippingMaterial() { ApplyMaterial(GetSprite() ? GetSprite()->material : nullptr); }

void VtKit2dFieldSprite::OnUpdateClippping() {
    if (HasMaterialBlock() && GetClipping()) UpdateMaterialBlock();
}

void VtKit2dFieldSprite::SetCreateBoxCollider(bool value) {
    // The new value is stored before UpdateCollider reads it. Switching the option off leaves the
    // collider at its last size.
    if (std::exchange(_createBoxCollider, value) != value && IsRunning()) UpdateCollider();
}

void VtKit2dFieldSprite::UpdateCollider() {
    const SpriteDefinition* sprite = GetSprite();
    if (!_createBoxCollider || !sprite) return;
    // The picture's physics type decides which collider is resized. If the object lacks that
    // collider, nothing happens, and none is created.
    if (BoxCollider* box = sprite->physics3D ? Get<BoxCollider>() : nullptr) {
        box->SetSize(boundsExtents * 2.0f);
        box->SetCenter(boundsCenter);
    } else if (FlatBoxCollider* flat = sprite->physics3D ? nullptr : Get<FlatBoxCollider>()) {
        // Extents are half sizes: an extent of 1.5 gives a size of 3.
        flat->SetSize(boundsExtents * 2.0f);
        flat->SetCenter(boundsCenter);
    }
}

void VtKit2dFieldSprite::SetDimensions(glm::vec2 value) {
    // Compares squared lengths, so changes shorter than 0.00001 pixels don't cause a rebuild.
    if (const glm::vec2 change = value - _dimensions; glm::dot(change, change) < 1e-10f) return;
    _dimensions = value;
    Build();
}

// Works out a new size in pixels for each axis, moves the object by dMin, then rebuilds through
// SetDimensions. Does nothing without a sprite.
void VtKit2dFieldSprite::ReshapeBounds(glm::vec3 dMin, glm::vec3 dMax) {
    const SpriteDefinition* sprite = GetSprite();
    if (!sprite) return;
    glm::vec2 factors;
    for (int axis = 0; axis < 2; ++axis) {
        const float texel = sprite->texelSize[axis], scale = GetSpriteScale()[axis], size = _dimensions[axis] * texel;
        // The new extent divided by the unscaled size. With 50 pixels of 0.02 the size is 1; at
        // scale 2, dMin 0 and dMax 1, the factor is (1 + 2 - 0) / 1 = 3.
        float factor = (dMax[axis] + size * scale - dMin[axis]) / size;
        // The sprite doesn't shrink below a tenth of a pixel.
        if (std::abs(size * factor) < 0.1f * texel && std::abs(factor) < std::abs(scale)) {
            // A factor equal to the scale becomes 1 below, so this axis keeps its size, and with
            // dMin at 0 also its position.
            factor = scale;
            dMin[axis] = 0;
        }
        // The dimensions don't include the scale, so it is divided out: the factor 3 at scale 2
        // gives 1.5, and 50 pixels become 75. A scale near 0 can't be divided by and gives 0.
        factors[axis] = std::abs(scale) < 1e-6f ? 0 : factor / scale;
    }
    GetNode().SetPosition(GetNode().ToWorld({dMin.x, dMin.y, 0}));
    SetDimensions(factors * _dimensions);
}

VtKit2dMeshInfo* VtKit2dFieldSprite::GetCommonRectMeshInfo(bool isWall, int32_t width, int32_t height) {
    // The map keeps ownership. The pointer is valid only until the record is replaced or the map
    // is cleared.
    return FindIn(CommonRectMeshInfoDic, KeyOf(isWall, width, height));
}

VtKit2dMeshInfo* VtKit2dFieldSprite::GetCommonSlicedMeshInfo(bool isWall, int32_t width, int32_t height,
                                                             glm::vec4 boarder, bool boarderOnly) {
    return FindIn(CommonSlicedMeshInfoDic, KeyOf(isWall, width, height, boarder, boarderOnly));
}

bool VtKit2dFieldSprite::AddCommonRectMeshInfo(bool isWall, int32_t width, int32_t height,
                                               std::unique_ptr<VtKit2dMeshInfo> meshInfo) {
    // The record is taken over in either case: if it is turned down, it is destroyed when AddTo is
    // done with it.
    return AddTo(CommonRectMeshInfoDic, KeyOf(isWall, width, height), std::move(meshInfo));
}

bool VtKit2dFieldSprite::AddCommonSlicedMeshInfo(bool isWall, int32_t width, int32_t height, glm::vec4 boarder,
                                                 bool boarderOnly, std::unique_ptr<VtKit2dMeshInfo> meshInfo) {
    return AddTo(CommonSlicedMeshInfoDic, KeyOf(isWall, width, height, boarder, boarderOnly), std::move(meshInfo));
}

void VtKit2dFieldSprite::DestroyAllCommonRectMeshInfo() { CommonRectMeshInfoDic.clear(); }
void VtKit2dFieldSprite::DestroyAllCommonSlicedMeshInfo() { CommonSlicedMeshInfoDic.clear(); }

std::string VtKit2dFieldSprite::GetMeterialUserName() const { return GetNode().name; }

void VtKit2dFieldSprite::OnMaterialSetting(kit2dSpriteCollectionData& col, std::string_view spName,
                                           VtKit2dMaterialInfo&) {
    // Only the sprite that shows this very picture is rebuilt, whereas OnMaterialLoaded compares
    // the material id and so reaches each picture on the page.
    if (GetCollection() == &col && GetSpriteName() == spName) Build();
}

void VtKit2dFieldSprite::OnMaterialLoaded(kit2dSpriteCollectionData& col, VtKit2dMaterialInfo& info) {
    if (GetCollection() == &col && GetSprite() && GetSprite()->materialId == info.Index) Build();
}
