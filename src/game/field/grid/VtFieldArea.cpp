/*
 * Lays an area's sprites over its tiles, and sets their skin, colour and sorting order. FindParts
 * collects the sprites and colour parts of the node, and the other methods work on what it found,
 * so it must run again after parts are added. Prepare shapes the sprites that have no corners yet,
 * while a change of the corners reshapes all of them, but only during authoring. The wall kind is
 * derived from the area's corners and is recalculated whenever SetInfo replaces them.
 */
#include "game/field/grid/VtFieldArea.h"

#include "engine/asset/Fields.h"
#include "engine/base/Format.h"
#include "engine/scene/Node.h"
#include "game/edit/skins/VtFieldSkinManager.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/grid/VtFieldZone.h"
#include "game/field/objects/VtFieldColor.h"
#include "game/field/sprites/kit2dSpriteCollectionData.h"
#include "game/field/sprites/VtKit2dFieldSprite.h"

DESCRIBE(VtFieldArea, VtFieldDepthChecker, FIELD(Info), FIELD(TintColor), FIELD(VisibleColor),
         FIELD(DefaultFieldSpriteName))

void VtFieldArea::OnCreated() {
    VtFieldDepthChecker::OnCreated();
    FindParts();
    // Must come after FindParts, because it colours the sprite and the parts found there.
    SetSpriteVisibleColor(eVisibleColor::Field, VisibleColor);
    Info.CalculateWallKind();
}

void VtFieldArea::FindParts() {
    mSprite = Get<SpriteRenderer>();
    FieldSprite = Get<VtKit2dFieldSprite>();
    const std::vector<VtKit2dFieldSprite*> sprites = GetNode().GetAllBelow<VtKit2dFieldSprite>(true);
    ChildFieldSprites.assign(sprites.begin(), sprites.end());
    const std::vector<VtFieldColor*> colors = GetNode().GetAllBelow<VtFieldColor>(true);
    ChildFieldColors.assign(colors.begin(), colors.end());
}

void VtFieldArea::Prepare(VtFieldTileMgr& field) {
    FindParts();
    Info.CalculateWallKind();
    // Corners that are all at their defaults mean that the sprite has no shape yet. Sprites that
    // already have corners keep them.
    for (const Ref<VtKit2dFieldSprite>& sprite : ChildFieldSprites)
        if (sprite->RectPoints == VtKit2dFieldSprite::Quad{}) LaySprite(*sprite, field);
}

void VtFieldArea::LaySprite(VtKit2dFieldSprite& sprite, VtFieldTileMgr& field) const {
    sprite.SetSpriteInfoByAreaWorldCorners(field.GetAreaWorldCorners(Info, 1, true));
}

int32_t VtFieldArea::MyControlZoneID() const {
    // A zone above the area takes precedence over the zone of a VtFieldVisible part. The result is
    // -1 if there is neither.
    if (const VtFieldZone* zone = GetAbove<VtFieldZone>()) return zone->ZoneID;
    const VtFieldVisible* part = GetAbove<VtFieldVisible>();
    return part ? part->GetUniqueZoneID() : -1;
}

void VtFieldArea::SetAreaSprite(const std::string& spriteName) {
    if (!FieldSprite || !VtFieldSkinManager::instance) return;
    // An empty name brings back the default sprite. If no collection has the name, the current
    // sprite stays.
    const std::string& name = spriteName.empty() ? DefaultFieldSpriteName : spriteName;
    if (kit2dSpriteCollectionData* skins = VtFieldSkinManager::instance->GetSpriteCollectionDataBySpriteName(name))
        FieldSprite->SetSprite(skins, name);
}

bool VtFieldArea::IsAreaSpriteLoadingCompleate() const {
    // There is nothing to wait for if the area has no field sprite or none is chosen. Otherwise,
    // the sprite counts as loaded once it has a material.
    return !FieldSprite || !FieldSprite->GetSprite() || FieldSprite->GetSharedMaterial();
}

void VtFieldArea::SaveDefaultSpriteName() {
    // Records whatever sprite is shown now, so call this before SetAreaSprite puts on another
    // skin. Otherwise, that skin would become the default.
    if (FieldSprite) DefaultFieldSpriteName = FieldSprite->GetSpriteName();
}

void VtFieldArea::SetColor(const Color& color) {
    if (FieldSprite) FieldSprite->SetColor(color);
}

void VtFieldArea::SetInfo(VtFieldAreaInfo info) {
    Info = std::move(info);
    Info.CalculateWallKind();
    GetNode().name = Format("{0}[{1},{2}][{3},{4}][{5}x{6}]", Info.AreaKind, Info.StartCoord.x, Info.StartCoord.y,
                            Info.EndCoord.x, Info.EndCoord.y, Info.GridXCount(), Info.GridYCount());
}

void VtFieldArea::SetInfo(TileCoord start, TileCoord end) {
    Info.StartCoord = start;
    Info.EndCoord = end;
    // SetInfo takes its argument by value, so it works on a copy and can assign back to Info.
    SetInfo(Info);
    UpdateKit2dSprite();
}

void VtFieldArea::UpdateKit2dSprite() {
    VtFieldTileMgr* field = GetAbove<VtFieldTileMgr>();
    // Outside authoring, the sprites keep their shapes when the corners change.
    if (!field || !field->IsAuthoring || !VtFieldAreaInfo::AreaKindIsImage(Info.AreaKind)) return;
    FindParts();
    for (const Ref<VtKit2dFieldSprite>& sprite : ChildFieldSprites) LaySprite(*sprite, *field);
}

void VtFieldArea::SetSpriteDepth(const std::string& sortinglayerName, int32_t& depth) {
    // Each sprite gets its own order: three sprites from depth 10 get 10, 11 and 12, and the
    // caller goes on at 13.
    depth = SetOrders(sortinglayerName, depth, 1);
}

void VtFieldArea::SetSpriteZPos(const std::string& sortinglayerName, int32_t depth, glm::vec3&) {
    // With a step of 0, all sprites of the area share one order, and the caller's depth isn't
    // advanced.
    SetOrders(sortinglayerName, depth, 0);
}

int32_t VtFieldArea::SetOrders(const std::string& sortinglayerName, int32_t depth, int32_t step) {
    SortingOrder = depth;
    const auto give = [&](SpriteRenderer& sprite) {
        sprite.SetSortingLayerName(sortinglayerName);
        sprite.SetOrder(depth);
        depth += step;
    };
    if (mSprite) give(*mSprite);
    // The node's own sprite may also be in this list. Skipping it here keeps it from getting a
    // second order and using up two depths. The references are tested because a sprite may have
    // been destroyed since FindParts.
    for (const Ref<VtKit2dFieldSprite>& sprite : ChildFieldSprites)
        if (sprite && sprite.Get() != mSprite.Get()) give(*sprite);
    return depth;
}

void VtFieldArea::SetSpriteVisibleColor(eVisibleColor kind, const Color& newVisibleColor) {
    if (kind != eVisibleColor::Field) return;
    VisibleColor = newVisibleColor;
    // The tint applies to the node's own sprite alone. The parts below get the visible colour
    // without it.
    if (mSprite) mSprite->SetColor(VisibleColor * TintColor);
    for (const Ref<VtFieldColor>& part : ChildFieldColors)
        if (part) part->SetSpriteVisibleColor(newVisibleColor);
}

VtFieldDepthChecker::eLayerKind VtFieldArea::GetRoomLayerKind() {
    switch (Info.AreaKind) {
        case eVtFieldAreaKind::Floor:
            return eLayerKind::Area_Floor;
        case eVtFieldAreaKind::Wall:
            return eLayerKind::Area_Wall;
        case eVtFieldAreaKind::OutSideWall:
            return eLayerKind::Area_OutsideWall;
        case eVtFieldAreaKind::RegionFloor:
            return eLayerKind::Area_Region;
        default:
            // Kinds of area without a layer of their own are reported as having no setting.
            return eLayerKind::NoSetting;
    }
}
