/*
 * Sends the player's character to a tile beside this object when it is tapped, and hands over the
 * action spot found below the node at creation. SetPositionByCoord keeps the two described fields,
 * the object's own tile and its place in the world in step.
 */
#include "game/field/scenery/VtFieldTamingObject.h"

#include "engine/scene/Node.h"
#include "game/characters/VtObjectChar.h"
#include "game/characters/VtObjectHandler.h"
#include "game/field/grid/VtFieldTileMgr.h"

DESCRIBE(VtFieldTamingObject, VtFieldObject, FIELD(m_baseTileCoord_X), FIELD(m_baseTileCoord_Y))

void VtFieldTamingObject::OnCreated() {
    VtFieldObject::OnCreated();
    m_actionCtrl = GetBelow<VtFieldActionCtrl>();
}

void VtFieldTamingObject::SetPositionByCoord(int32_t x, int32_t y) {
    m_baseTileCoord_X = x;
    m_baseTileCoord_Y = y;
    SetMyCoord({x, y});
    // Without a grid the tile is still stored, but the node isn't moved.
    if (VtFieldTileMgr* field = MyTileMgr())
        SetRayPosition(field->GetWorldPosByTileCoord({x, y}, eVtFieldZValue::Object));
}

bool VtFieldTamingObject::OnReleaseObject(bool isCancel) {
    VtObjectHandler* player = VtObjectHandler::UniqueRoomCharHandler.Get();
    if (isCancel || !player || !player->mCharObject) return true;
    const VtObjectChar& character = *player->mCharObject;
    // If no tile beside the object can be reached, the tap is still consumed but nothing happens.
    if (const std::optional<TileCoord> beside = FindNearSurroundCoord(character.MyWalkableKind(), character.MyCoord()))
        player->Move(*beside, m_actionCtrl.Get());
    return true;
}
