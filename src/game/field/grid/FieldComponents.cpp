/*
 * Describes the fields and enum values of several field components, and implements the small ones.
 * VtTargetPos looks up targets by kind in a shared registry, and VtShowHideHandler switches its
 * node on and off.
 */
#include "game/field/grid/FieldComponents.h"

#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "engine/scene/Node.h"

ENUM_VALUES(VtTargetPos_eKind, {"None", 0}, {"FarmingResultObject_Goal", 1})
ENUM_VALUES(TileType, {"WALL_LEFT", 0}, {"WALL_RIGHT", 1}, {"FLOOR", 2}, {"PUT_ON", 3})
DESCRIBE(VtTargetPos, Component, FIELD(MyKind))
DESCRIBE(RoomCtrl, Component, FIELD(RoomFloorTransform), FIELD(floor), FIELD(backGround), FIELD(Walls))
DESCRIBE(Tile, void, FIELD(tileType), FIELD(tileNumber), FIELD(size), FIELD(position), FIELD(coordinate),
         FIELD(FloorCoordinate), FIELD(spriteDepth), FIELD(spriteName), FIELD(isItemOn), FIELD(isCarpetOn),
         FIELD(isCanPutOnObejct), FIELD(isPressFloor), FIELD(onObject), FIELD(onCarpetObject), FIELD(ownItemId))
DESCRIBE(VtCurveParam, void, FIELD(Seconds), FIELD(animationCurve))
DESCRIBE_EMPTY(VtShowHideHandler, Component)
HANDLERS(VtShowHideHandler, HANDLER(Show), HANDLER(Hide))

std::vector<VtTargetPos*> VtTargetPos::GetTargetPosList(eKind kind) {
    std::vector<VtTargetPos*> found;
    // Entries whose target no longer exists are skipped. Without a match the result is an empty
    // list.
    for (const Ref<VtTargetPos>& target : registry)
        if (target && target->MyKind == kind) found.push_back(target.Get());
    return found;
}

void VtTargetPos::OnDisabled() {
    // Also drops the entries of destroyed targets, so that they don't pile up in the registry.
    std::erase_if(registry, [this](const Ref<VtTargetPos>& target) { return !target || target == this; });
}

void VtShowHideHandler::Show() { GetNode().SetActive(true); }

void VtShowHideHandler::Hide() { GetNode().SetActive(false); }
