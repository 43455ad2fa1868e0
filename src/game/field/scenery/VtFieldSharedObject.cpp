/*
 * Lets the player use scenery by tapping it. Whether the object has action spots is noted once, on
 * creation, and decides if rays can hit it. A tap then starts the first usable spot's action,
 * walks the avatar beside the object, or plays an animation on the spot, in that order of
 * preference.
 */
#include "game/field/scenery/VtFieldSharedObject.h"

#include "core/settings/Constants.h"
#include "game/characters/VtObjectChar.h"
#include "game/characters/VtObjectHandler.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtFieldActionCtrl.h"

DESCRIBE(VtFieldSharedObject, VtFieldStaticObject, FIELD(EditorPlaceOption), FIELD(DefaultFrontSide))

void VtFieldSharedObject::OnCreated() {
    VtFieldStaticObject::OnCreated();
    IsHaveSharedActionCtrl = !ActionCtrls().empty();
}

bool VtFieldSharedObject::RayCast(eVtRayCastKind, const Ray& ray, Physics::Hit& hit) {
    // The caller's kind is ignored, and the base class is asked with Normal.
    return IsHaveSharedActionCtrl && VtFieldStaticObject::RayCast(eVtRayCastKind::Normal, ray, hit);
}

bool VtFieldSharedObject::OnReleaseObject(bool isCancel) {
    const ObjectManager* objects = ObjectManager::instance.Get();
    VtObjectHandler* me = VtObjectHandler::UniqueRoomCharHandler.Get();
    if (isCancel || Constants::IsStartTutorial || (objects && (objects->isEditMode || objects->isShowTimer)))
        return false;
    if (!me || !me->mCharObject || ObjectKind == eVtFieldObjectKind::Carpet || !VtFieldTileMgr::Get()) return false;

    const std::optional<TileCoord> beside =
        FindNearSurroundCoord(eVtWalkableKind::CharObject, me->mCharObject->MyCoord());
    // A spot is used even if no tile beside the object was found. The last argument then tells
    // DoActionStart that the coordinate is only a default.
    if (const std::vector<VtFieldActionCtrl*> spots = GetUsableActionCtrls(); !spots.empty())
        spots.front()->DoActionStart(me, beside.value_or(TileCoord()), beside.has_value());
    else if (beside)
        me->Move(*beside);
    else
        me->SettingStartAnimInfo(Constants::DONT_MOVE_ANIMATION, {}, ePlayType::AutoSetting, true);
    return true;
}
