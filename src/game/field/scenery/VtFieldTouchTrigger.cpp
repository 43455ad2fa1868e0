/*
 * Starts an action when an area of the field is tapped. The action is taken from the template or,
 * failing that, looked up below the node on creation. Releasing the touch then runs it on the
 * player's character, either at the action's own tile or through DoAction.
 */
#include "game/field/scenery/VtFieldTouchTrigger.h"

#include "engine/scene/Node.h"
#include "game/characters/VtObjectHandler.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/objects/ObjectManager.h"

DESCRIBE(VtFieldTouchTrigger, VtFieldDepthChecker, FIELD(mActionCtrl), FIELD(mUseMoveAction))
DESCRIBE_EMPTY(VtFieldTouchHandler, Component)

void VtFieldTouchTrigger::OnCreated() {
    VtFieldDepthChecker::OnCreated();
    if (!mActionCtrl) mActionCtrl = GetBelow<VtFieldActionCtrl>();
}

bool VtFieldTouchTrigger::OnReleaseObject(bool isCancel) {
    const ObjectManager* objects = ObjectManager::instance.Get();
    // Returning false leaves the tap unhandled while the player edits the field or a timer is
    // shown.
    if (isCancel || !mActionCtrl || (objects && (objects->isEditMode || objects->isShowTimer))) return false;
    VtObjectHandler* player = VtObjectHandler::UniqueRoomCharHandler.Get();
    // For an Instant action, the character jumps to the spot. Other actions start where the character stands.
    if (mUseMoveAction && MyTileMgr() && mActionCtrl->MoveType == VtFieldActionCtrl::eMoveType::Instant) {
        // The target is the tile under the action's node, which may lie away from the tapped area.
        const TileCoord target = MyTileMgr()->GetTileCoordByWorldPos(mActionCtrl->GetNode().GetPosition(), true);
        mActionCtrl->DoActionStart(player, target, true);
    } else {
        mActionCtrl->DoAction(player);
    }
    return true;
}
