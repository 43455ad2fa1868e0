// Brings characters to an action spot and attaches them to it.
#include "game/field/objects/VtFieldActionCtrl.h"

#include "core/settings/Constants.h"
#include "engine/asset/Fields.h"
#include "engine/asset/Template.h"
#include "game/characters/VtNPCManager.h"
#include "game/characters/VtObjectChar.h"
#include "game/characters/VtObjectHandler.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/model/CDField.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/field/skeletons/VtSkelAnimControl.h"
#include "game/player/Me.h"
#include "game/social/visit/CDFriendHome.h"
#include "game/social/visit/CDVisitInfo.h"
#include "game/startup/VtGlobalUserMgr.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_SquareObjectIcon.h"
#include "generated/enums/Type_SummonNpcActionType.h"
#include "ui/window/VtUIMode.h"

// Moves a character to a spot on a field object, places it there and keeps its drawing order in
// step with the object's. DoActionStart brings the character and hands over to DoAction, whose
// attaching actions go through DoAttach to DoAttachAction. SetAttachedHandler looks after both
// ends of the link, mWeakAttachedHandler and the handler's reference to the spot. The sorting
// methods save the layer and order that the next attachment uses. OnCreated finds the parent
// object that the rest relies on.
ENUM_VALUES(VtFieldActionCtrl_eMoveType, {"None", 0}, {"Instant", 1}, {"Walk", 2})
ENUM_VALUES(VtFieldActionCtrl_eActionType, {"TargetToAttach", 0}, {"Only_Animation", 1}, {"RoomOut_Host", 2},
            {"RoomOut_Guest", 3}, {"RoomOut_Npc", 4}, {"Play_Crafting", 5}, {"UI_BeginMode", 6}, {"UI_EndMode", 7},
            {"UI_ShowWindow", 8}, {"UI_HideWindow", 9}, {"GoHome", 10}, {"ShowLuckyBox", 11}, {"PetTaming", 12},
            {"GoAssociation", 13}, {"PlayBGM", 14}, {"Visit_MainField", 15})
DESCRIBE(VtFieldActionCtrl, Component, FIELD(MoveType), FIELD(ActionType), FIELD(CraftingType), FIELD(UIMode),
         FIELD(UIWindowType), FIELD(CraftObjItemId), FIELD(LuckyBoxGroupId), FIELD(PlayTargetBGM),
         FIELD(MoveToFieldGroupType), FIELD(mSortingLayerName), FIELD(SortingOrder), FIELD(animStateName),
         FIELD(IsDirLeft_AtRoomOut), FIELD(IsLookRightSide), FIELD(SquareObjectIcon))

Ref<VtFieldActionCtrl> VtFieldActionCtrl::msRoomOut_Host, VtFieldActionCtrl::msRoomOut_Guest,
    VtFieldActionCtrl::msRoomOut_Npc;

namespace {

// Lets one of the summoned NPCs sit or lie down when the player does.
void InviteNPCToRest(const std::string& animation, const VtFieldObject* owner) {
    if (ObjectManager::GetCurFieldType() != FieldType::Velmora || !VtNPCManager::IsInstancing()) return;
    // A missing owner counts as an ordinary chair, so SIT1 is still requested. A multi-chair
    // requests nothing.
    if (animation == "sitchairstart01" && !(owner && owner->isMultiChair()))
        VtNPCManager::Get()->SetRandomSummonNPCAction(Type_SummonNpcActionType::SIT1, 0);
    if (animation == "liebedstart01") VtNPCManager::Get()->SetRandomSummonNPCAction(Type_SummonNpcActionType::LIE1, 0);
}

}  // namespace

// mParentOwner is found first, because the placement object is looked up on it. A door also
// registers itself in the static for its kind, replacing the door created before it.
void VtFieldActionCtrl::OnCreated() {
    mParentOwner = GetAbove<VtFieldDepthChecker>();
    if (mParentOwner) mParentPlacementObject = mParentOwner->Get<VtPlacementObject>();
    if (ActionType == eActionType::RoomOut_Host) msRoomOut_Host = this;
    if (ActionType == eActionType::RoomOut_Guest) msRoomOut_Guest = this;
    if (ActionType == eActionType::RoomOut_Npc) msRoomOut_Npc = this;
}

// Ends in one of three ways: the action runs now, the character only moves, or a walk starts and
// the action is left for later. On a Walk spot, a character on another tile gets Move(target,
// this); one already on the target is set to the tile's position and acts at once.
void VtFieldActionCtrl::DoActionStart(VtObjectHandler* handler, TileCoord target, bool isValidTargetCoord,
                                      DoActionResultFunc resultFunc) {
    // A call without a callback keeps the one stored earlier.
    if (resultFunc) m_ResultFunc = std::move(resultFunc);
    // Only Instant spots are tested against the field's rules here. If the action is forbidden,
    // the character still goes to a valid target, but Move isn't given the spot.
    if (MoveType == eMoveType::Instant && DoActionByFieldType()) {
        if (handler && isValidTargetCoord) handler->Move(target);
        return;
    }
    VtObjectChar* character = handler ? handler->mCharObject.Get() : nullptr;
    if (MoveType == eMoveType::None || !isValidTargetCoord || !character) return DoAction(handler);
    if (MoveType == eMoveType::Walk && character->MyCoord() != target) {
        handler->Move(target, this);
        return;
    }
    if (MoveType == eMoveType::Instant) handler->ShowWalkToOthers(target);
    character->SetPositionByTileCoord(target, false);
    if (MoveType == eMoveType::Walk) return DoAction(handler);
    // Only Instant gets this far. Depth is sorted after DoAction, because attaching can move the
    // character again, from the tile to the spot's node.
    handler->OnMoveDirectly(target);
    DoAction(handler);
    VtFieldDepthChecker::SettingDepth(VtFieldDepthChecker::DynamicObject, {}, true);
}

// Returns true if the field forbids this action. Only friends' homes and the square forbid actions.
bool VtFieldActionCtrl::DoActionByFieldType() const {
    const FieldType field = ObjectManager::GetCurFieldType();
    if (field != FieldType::FriendHome && field != FieldType::Square) return false;
    if (field == FieldType::Square)
        if (VtObjectHandler* me = VtObjectHandler::UniqueRoomCharHandler.Get())
            me->SettingStartAnimInfo(Ref_AnimationLists::stand01);
    // A bench with CraftObjItemId 0 is never public, so it is forbidden in both fields.
    if (ActionType == eActionType::Play_Crafting) return !IsPublicCraftObject();
    const bool opensMode = ActionType == eActionType::UI_BeginMode;
    if (field == FieldType::Square)
        return !opensMode || (UIMode != "Request" && UIMode != "Market" && UIMode != "Shop_NPC");

    const CDFriendHome* host = VtGlobalUserMgr::Get()->FriendData();
    const bool isFriend = host && host->IsFriend();
    // Request needs a host who is a friend, but Market needs only a loaded host: with a host who
    // isn't a friend, Market gives !false && !true, which is false, so it is allowed.
    if (opensMode) return !(UIMode == "Request" && isFriend) && !(UIMode == "Market" && host);
    const bool isForFriends = ActionType == eActionType::PlayBGM || ActionType == eActionType::Visit_MainField;
    return !isForFriends || !(isFriend || CDVisitInfo::Get()->IsFriend());
}

bool VtFieldActionCtrl::IsPublicCraftObject() const {
    const Row<DBC_ItemData> item = CraftObjItemId != 0 ? DBC_ItemData::GetData(CraftObjItemId, true) : nullptr;
    return item && item->PublicCraftObj;
}

void VtFieldActionCtrl::DoAnimation(VtObjectHandler* handler) {
    if (handler) handler->SettingStartAnimInfo(animStateName, {}, ePlayType::AutoSetting, true);
    VtFieldDepthChecker::SettingDepth(VtFieldDepthChecker::DynamicObject);
}

// Whether another character has the spot. If so, `handler` plays the stare animation.
bool VtFieldActionCtrl::IsTakenFrom(VtObjectHandler& handler) const {
    if (!mWeakAttachedHandler || mWeakAttachedHandler == &handler) return false;
    handler.SettingStartAnimInfo(Constants::DONT_MOVE_ANIMATION, {}, ePlayType::AutoSetting, true);
    return true;
}

// A taken spot is ruled out first, so that IsAttachImmediate, which may ask a server, isn't called
// for nothing. If it returns false, attaching has to wait for the answer.
void VtFieldActionCtrl::DoAttach(VtObjectHandler* handler, ePlayType playType) {
    if (handler && !IsTakenFrom(*handler) && IsAttachImmediate(*handler)) DoAttachAction(*handler, playType);
}

// Tests the spot again, since this method can be called without DoAttach, and another character
// may have come first while a server was asked. Direction and position are set before the
// animation and drawing order, and the character's tile is reported last.
void VtFieldActionCtrl::DoAttachAction(VtObjectHandler& handler, ePlayType playType) {
    VtObjectChar* character = handler.mCharObject.Get();
    if (!character || IsTakenFrom(handler)) return;
    character->SetFarmingTargetPlacementObject(nullptr);
    handler.SetDoAttachTargetCtrl(this);
    character->SetCurrentStatus(VtFieldDepthTrigger::eStatus::FurnitureAction);
    TurnToFront(handler);
    if (VtSkelAnimControl* figure = character->SkelAnimControl()) figure->DropPose();
    character->SetPosition(GetNode().GetPosition());
    if (VtFieldTileMgr* tiles = IsOnCarpet() ? VtFieldTileMgr::Get() : nullptr) {
        const glm::vec3 seat = GetNode().GetPosition() + tiles->TileCenterDir();
        character->SetCoordinateByTileCoord(tiles->GetTileCoordByWorldPos(seat, true));
        VtFieldDepthChecker::SettingDepth(VtFieldDepthChecker::DynamicObject);
    }
    handler.StartAniState = animStateName;
    handler.SettingStartAnimInfo(animStateName, {}, playType, true, "stand01");
    handler.SettingSortingOrder(mSortingLayerName, SortingOrder);
    if (!handler.HasOption(VtObjectHandler::eOption::ClippingByWidget))
        VtFieldDepthChecker::AddToSettingDepthDic(character);
    // Flips the direction that TurnToFront set, so it must come later. If the object's front is
    // LEFT, IsDirLeft goes from true to false.
    if (VtSkelAnimControl* figure = character->SkelAnimControl(); figure && IsLookRightSide && mParentPlacementObject)
        figure->SetIsDirLeft(!figure->IsDirLeft());

    const VtFieldObject* owner = mParentOwner ? mParentOwner->Get<VtFieldObject>() : nullptr;
    InviteNPCToRest(animStateName, owner);
    // Sorts the parent again now that the character is here. The layer and order are passed as
    // copies, so the call can't change the parent's stored values through its arguments.
    if (mParentOwner && !mParentOwner->MyLastSortingLayerName.empty()) {
        int32_t order = mParentOwner->MyStartSortingOrder;
        mParentOwner->SetSpriteDepth(std::string(mParentOwner->MyLastSortingLayerName), order);
    }
    if (owner)
        handler.OnMoveDirectly(owner->AreaInfo.StartCoord);
    else if (VtFieldTileMgr* tiles = VtFieldTileMgr::Get())
        handler.OnMoveDirectly(tiles->GetTileCoordByWorldPos(GetNode().GetPosition(), true));
}

void VtFieldActionCtrl::TurnToFront(VtObjectHandler& handler) const {
    const VtFieldObject* owner = mParentOwner ? mParentOwner->Get<VtFieldObject>() : nullptr;
    VtSkelAnimControl* figure = handler.SkelAnimControl();
    if (!owner || !figure) return;
    figure->SetIsDirLeft(owner->FrontSide() == eVtFrontSide::LEFT);
    figure->SetIsDirFront(true);
}

// The link is stored before the handlers are told, so a nested call with the same handler returns
// at once. The previous character's reference is cleared only if it still points here; it may
// already belong to another spot. Null frees this one.
void VtFieldActionCtrl::SetAttachedHandler(VtObjectHandler* handler) {
    VtObjectHandler* previous = mWeakAttachedHandler.Get();
    if (previous == handler) return;
    mWeakAttachedHandler = handler;
    if (previous && previous->DoAttachTargetCtrl() == this) previous->SetDoAttachTargetCtrl(nullptr);
    if (handler) handler->SetDoAttachTargetCtrl(this);
}

bool VtFieldActionCtrl::IsOnCarpet() const {
    const VtFieldObject* owner = mParentOwner ? mParentOwner->Get<VtFieldObject>() : nullptr;
    return owner && owner->ObjectKind == eVtFieldObjectKind::Carpet;
}

// `depth` is a running counter. If 7 comes in and the spot is empty, SortingOrder becomes 7 and
// `depth` leaves as 8, so one place stays reserved. An attached character gets the counter
// instead, except on a carpet, where it is sorted as standing.
void VtFieldActionCtrl::SetSpriteDepth(const std::string& sortinglayerName, int32_t& depth) {
    mSortingLayerName = sortinglayerName;
    SortingOrder = depth;
    VtFieldDepthChecker* character = mWeakAttachedHandler ? mWeakAttachedHandler->DepthChecker() : nullptr;
    if (character && !IsOnCarpet())
        character->SetSpriteDepth(sortinglayerName, depth);
    else
        ++depth;
}

// `depth` is a copy here, so no place is used up. If the spot is empty, `zPos` stays unchanged.
void VtFieldActionCtrl::SetSpriteZPos(const std::string& sortinglayerName, int32_t depth, glm::vec3& zPos) {
    mSortingLayerName = sortinglayerName;
    SortingOrder = depth;
    if (VtFieldDepthChecker* character = mWeakAttachedHandler ? mWeakAttachedHandler->DepthChecker() : nullptr)
        character->SetSpriteZPos(sortinglayerName, depth, zPos);
}

void VtFieldActionCtrl::OnEnabled() {
    if (mParentPlacementObject) Start(_WatchUpgrade());
}

// Watches the upgrade of the object that this action spot belongs to. Most objects can't be upgraded. For these, the
// routine ends after one frame.
Routine VtFieldActionCtrl::_WatchUpgrade() {
    constexpr float interval = 0.1f;
    co_await NextFrame();  // a newly spawned object has no item data yet
    // The parent may be gone after a wait, so it is tested on each round. The upgrade check comes
    // before the item test, so it runs at least once even for an object that can't be upgraded.
    while (mParentPlacementObject) {
        CheckFinishUpgrade();
        const Row<DBC_ItemData> item = mParentPlacementObject->dbcItemData();
        if (!item || !item->Upgradeable) co_return;
        co_await RealSeconds(interval);
    }
}

void VtFieldActionCtrl::CheckFinishUpgrade() {
    CDFieldObject* record = mParentPlacementObject ? mParentPlacementObject->contextData.get() : nullptr;
    if (!record) return;
    const auto isRunning = [record] { return record->UpgradeState() == eFieldObjectState::UpgradeProgress; };
    if (isRunning() && record->CheckFinishUpgrade()) {
        // In edit mode, `record` is a copy, so the home's own record must be updated, too.
        const std::shared_ptr<CDField> field = MyField();
        if (const auto own = field ? field->GetFieldObjectByClientKey(record->FieldObject_ClientKey) : nullptr) {
            own->SetUpgradeState(eFieldObjectState::UpgradeFinish);
            if (VtUIPanelFieldBalloon::instance) VtUIPanelFieldBalloon::instance->ChangeUpgradeProgressToFinish(own);
        }
        if (const auto tooltip = VtUIMode::WindowTooltipString(); tooltip.IsShown()) tooltip.GetWindow()->CloseWindow();
    }
    // The state is read again, because the upgrade may have just ended above; the effect then goes
    // off in the same call.
    if (Node* effect = mParentPlacementObject->UpgradeEffectObject.Get()) effect->SetActive(isRunning());
}
