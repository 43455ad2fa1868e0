/*
 * Decides what a tap on a placed object does. Click tries the reactions in a fixed order: first
 * the farming kinds, then the parked car, and last sending characters to the object. An eClick
 * result says whether a farming reaction has ended the tap or the later steps may still run.
 * Sending a character can destroy the object itself, so the code holds a Ref to the object across
 * such calls and tests it afterwards. A tap can also call or dismiss villagers, and summonLockEnd
 * then blocks the next such tap for a while.
 */
#include "core/settings/Constants.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Node.h"
#include "game/characters/VtNPCManager.h"
#include "game/characters/VtObjectChar.h"
#include "game/characters/VtObjectHandler.h"
#include "game/farm/lists/VtUIWindowFarmingBottomList.h"
#include "game/farm/lists/VtUIWindowItemFarmingBottomList.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/grid/VtFieldArea.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/field/skeletons/VtSkelAnimControl.h"
#include "game/pet/catching/VtUIWindowPetTamBg.h"
#include "game/social/food/VtRequestFood.h"
#include "game/social/visit/VtRequestVisit.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/TCompleteType.h"
#include "generated/enums/Type_FarmType.h"
#include "generated/enums/Type_GatherFarmType.h"
#include "generated/enums/Type_SummonNpcActionType.h"
#include "ui/render/VtUIGrayscaleHandler.h"
#include "ui/window/VtUIMode.h"

namespace {

constexpr float CAMERA_MOVE_SECONDS = 0.4f;
constexpr float FRIEND_WAIT_SECONDS = 0.5f;
// Used for the lock and for the delayed balloon update, so both end together.
constexpr float SUMMON_SECONDS = 5;
constexpr TileCoord SUMMON_TILE{4, 4};
constexpr char DEFAULT_TAMING_BACKGROUND[] = "CutSceneBg_04";

// Returns the handler if it shows a character, or else null.
VtObjectHandler* WithCharacter(const Ref<VtObjectHandler>& handler) {
    // Both parts are tested because WalkNear and DriveAway use mCharObject without a check of
    // their own.
    return handler && handler->mCharObject ? handler.Get() : nullptr;
}

// Sends the visited friend to a place a few tiles from `tile`.
void WalkNear(VtObjectHandler& host, TileCoord tile, float waitSeconds) {
    const std::optional<TileCoord> near = VtFieldTileMgr::Get()->GetNearWalkableTileCoord(
        eVtWalkableKind::CharObject, tile, host.mCharObject->MyCoord(), 5, 30);
    // If no tile is found, the friend stays put.
    if (near) host.Move(*near, nullptr, waitSeconds);
}

void StartAction(VtFieldActionCtrl& spot, VtObjectHandler& handler, std::optional<TileCoord> beside) {
    // Tile zero is only a filler when there is no tile beside the object. The last argument tells
    // this case from a real tile zero.
    spot.DoActionStart(&handler, beside.value_or(TileCoord::zero), beside.has_value());
}

// With `ampouleToo` false, an open Farming_Ampoule mode stays open. ClickFarm uses this for a
// growing crop.
void EndFarmingModes(bool ampouleToo) {
    using enum eVtUIMode;
    const eVtUIMode mode = VtUIMode::Current();
    if (mode == Farming || mode == Farming_Select_type || (ampouleToo && mode == Farming_Ampoule))
        VtUIMode::End(mode, VtUIMode::useWindowTask);
}

}  // namespace

// Returns true also where a tap is deliberately ignored, such as in edit mode or on an unbound
// object. False means that nothing has handled the tap or that it was refused.
bool VtPlacementObject::Click() {
    const ObjectManager& objects = *ObjectManager::instance;
    if (objects.isEditMode || objects.isShowTimer || !contextData) return true;
    if (VtUIMode::Current() == eVtUIMode::RoomEdit) return true;  // the edit mode is still opening
    // Used ends the tap with true and Refused ends it with false. Only NotUsed lets the later
    // reactions run.
    if (const eClick result = ClickByFarmingKind(); result != eClick::NotUsed) return result == eClick::Used;
    if (IsTutorialWaitingFor(TCompleteType::LONG_TOUCH)) return true;
    if (IsParkingSpot()) return DriveAway();

    VtObjectHandler* player = WithCharacter(VtObjectHandler::UniqueRoomCharHandler);
    if (!player || ObjectKind == eVtFieldObjectKind::Carpet || !MyTileMgr()) return false;
    const Ref<VtPlacementObject> self = this;  // becomes null if the next line makes the player leave the field
    SendCharactersHere(*player);
    // If the object is gone, `item` stays null. The next line then skips the summoning, and the
    // tap still counts as handled.
    const Row<DBC_ItemData> item = self ? dbcItemData() : nullptr;
    if (item && item->IsSummonNpc && !objects.isFriendHome()) ToggleSummonNPC(*item);
    return true;
}

// BaseFarming comes before the test for a friend's home because ClickFarm has its own reaction
// there. The other kinds do nothing special in a friend's home.
VtPlacementObject::eClick VtPlacementObject::ClickByFarmingKind() {
    using Kind = CDFieldObject::eFarmingKind;
    const ObjectManager& objects = *ObjectManager::instance;
    const Kind kind = contextData->FarmingKind();
    if (kind == Kind::BaseFarming) return ClickFarm();
    if (objects.isFriendHome()) return eClick::NotUsed;
    if (objects.isSquare() && kind != Kind::None) {
        WalkHereInSquare(kind == Kind::CollectFarming);
        return eClick::NotUsed;
    }
    if (kind == Kind::CollectFarming) {
        EndFarmingModes(true);
        // The farming modes have been ended by now, even if there turns out to be nothing to
        // gather.
        if (!CurrentFarm() || CurrentFarm()->CurrentStatus() != CDFarm::eStatus::Complete) return eClick::NotUsed;
        OnClicked_UIBalloon();
        return eClick::Used;
    }
    if (!dbcItemData()->Eatable) return eClick::NotUsed;
    VtRequest::Do_GetFoodInfoOne(FieldObject_UniqueKey());
    return eClick::Used;
}

VtPlacementObject::eClick VtPlacementObject::ClickFarm() {
    // The camera moves before any other test, so it also turns to a friend's farm and to a farm
    // without a crop.
    if (CameraCtrl::instance)
        CameraCtrl::instance->MoveTweenToTarget(CameraTargetTrans ? *CameraTargetTrans : GetNode(),
                                                CAMERA_MOVE_SECONDS);
    if (ObjectManager::instance->isFriendHome()) {
        VtRequest::Do_Visiting_Heart(*this);
        return eClick::Used;
    }
    const CDFarm* farm = CurrentFarm();
    if (!farm) return eClick::NotUsed;
    const Type_FarmType type = dbcItemData()->FarmType;
    // Farms of these two types open the seed list in each state that is handled below, even while
    // a crop grows or is ripe. Other farms open the harvest tool or the progress instead.
    const bool hasSlots = type == Type_FarmType::RESERVETYPE || type == Type_FarmType::RESERVEUSEITEMTYPE;
    const auto showSeeds = [this] {
        if (VtUIWindowFarmingBottomList* list = VtUIMode::WindowFarmingBottomList()) list->ShowFarmSelectList(*this);
    };

    if (farm->CurrentStatus() == CDFarm::eStatus::Complete) {
        EndFarmingModes(true);
        hasSlots ? showSeeds() : OnClicked_UIBalloon();
        return eClick::Used;
    }
    if (!farm->IsGrowing() && farm->CurrentStatus() != CDFarm::eStatus::Ready) return eClick::NotUsed;
    // A ripe crop has already been handled above, so this refuses only taps on growing or empty
    // farms while the tutorial waits for a harvest.
    if (IsTutorialWaitingFor(TCompleteType::HARVEST)) return eClick::Refused;
    if (farm->IsGrowing()) {
        EndFarmingModes(false);
        hasSlots ? showSeeds() : ShowFarmingInfo();
        PlaySelectAnimations();
    } else if (type != Type_FarmType::USEITEMTYPE) {
        showSeeds();
    } else if (VtUIWindowItemFarmingBottomList* list = VtUIMode::WindowItemFarmingBottomList()) {
        list->ShowFarmSelect(*this);
    }
    return eClick::Used;
}

void VtPlacementObject::WalkHereInSquare(bool isCollectFarm) {
    VtObjectHandler* player = WithCharacter(VtObjectHandler::UniqueRoomCharHandler);
    if (!player || ObjectKind == eVtFieldObjectKind::Carpet) return;
    const std::optional<TileCoord> beside = player->FindTileBeside(*this);
    if (!beside) return;
    if (!isCollectFarm) return void(player->Move(*beside));

    // The picture is chosen before the walk begins, so the background is already set when the
    // player arrives. An area without a picture of its own gets the default.
    if (const VtFieldArea* area = GetCurrentFieldArea()) {
        const VtUISetNonAtlasName* picture = area->Get<VtUISetNonAtlasName>();
        const bool hasOwn = picture && !picture->m_nonAtlasName.empty();
        if (VtUIWindowPetTamBg* background = VtUIMode::WindowPetTamBg())
            background->SetCutScene(hasOwn ? picture->m_nonAtlasName : DEFAULT_TAMING_BACKGROUND);
    }
    player->MoveAndComplete(*beside, {this, &VtPlacementObject::OnGathererArrived}, nullptr);
}

void VtPlacementObject::OnGathererArrived() {
    // If no new tile is found, the object stays where it is.
    if (TakeNewGatherTile(Type_GatherFarmType::FORESTCOLLECT)) SetPositionByMyCoord();
}

// Handles a tap on the car like a tap on the field's signpost.
bool VtPlacementObject::DriveAway() {
    VtFieldActionCtrl* signpost = MyTileMgr() ? MyTileMgr()->IsExistVisitMainFieldObject() : nullptr;
    if (!signpost) return false;
    // Without a character nothing starts, but the tap still counts as handled.
    if (VtObjectHandler* player = WithCharacter(VtObjectHandler::UniqueRoomCharHandler)) {
        const TileCoord from = MyTileMgr()->GetTileCoordByWorldPos(signpost->GetNode().GetPosition(), true);
        StartAction(*signpost, *player, FindNearSurroundCoord(player->mCharObject->MyWalkableKind(), from));
    }
    return true;
}

void VtPlacementObject::SendCharactersHere(VtObjectHandler& player) {
    const bool isVisit = ObjectManager::instance->isFriendHome();
    // The host stays null outside a friend's home, and the branches below use this to choose
    // between the friend and the villagers.
    const Ref<VtObjectHandler> host = isVisit ? WithCharacter(VtObjectHandler::UniqueRoomFriendHandler) : nullptr;
    const std::optional<TileCoord> beside = player.FindTileBeside(*this);
    InitActionCtrls();
    std::vector<VtFieldActionCtrl*> spots = GetUsableActionCtrls();
    if (spots.empty()) {
        if (beside) {
            player.Move(*beside);
            if (host) WalkNear(*host, *beside, 0);
        } else if (VtSkelAnimControl* figure = player.SkelAnimControl()) {
            // This branch is for a player who can't reach the object: no tile beside it was found
            // and it has no usable action spot.
            player.StopMove();  // or the avatar would glide on during the animation
            figure->SetAniState(Constants::DONT_MOVE_ANIMATION, ePlayType::AutoSetting, true, true);
        }
        return;
    }

    const Ref<VtPlacementObject> self = this;
    VtFieldActionCtrl* taken = GetRandomUsableActionCtrl(spots);
    // The player's spot is removed so that nobody else is sent to it. With two spots in a friend's
    // home, the player gets one and the friend the other. With one spot, the list is now empty and
    // the friend only walks near.
    std::erase(spots, taken);
    StartAction(*taken, player, beside);
    // Starting the action can make the player leave the field, and the lines below still use this
    // object.
    if (!self) return;
    if (host && spots.empty())
        WalkNear(*host, beside.value_or(MyCoord()), FRIEND_WAIT_SECONDS);
    else if (host)
        StartAction(*GetRandomUsableActionCtrl(spots), *host, host->FindTileBeside(*this));
    else if (!isVisit && !spots.empty() && VtNPCManager::IsInstancing())
        VtNPCManager::Get()->SetSummonNPCActionWithActionCtrl(Type_SummonNpcActionType::SIT2, *this, spots);
}

bool VtPlacementObject::isSpawnedSummonNPC() const {
    // Compares with the client key that ToggleSummonNPC passes when it spawns the villagers.
    return contextData && VtNPCManager::IsInstancing() && VtNPCManager::Get()->HasSummonNPCOf(FieldObject_ClientKey());
}

bool VtPlacementObject::LockSummonNPC() const { return Clock::GameTime() < summonLockEnd; }

void VtPlacementObject::ToggleSummonNPC(const DBC_ItemData& item) {
    VtNPCManager* npcs = VtNPCManager::Get();
    if (!npcs || LockSummonNPC()) return;
    const List<int32_t>& ids = item.SummonNpcIdArray;
    if (isSpawnedSummonNPC()) {
        for (const int32_t id : ids) npcs->DespawnSummonNPC(id, false);
    } else {
        // The villagers may already be here without this object having called them. This return
        // and the next leave the lock unset, so the player can tap again at once.
        if (npcs->CheckSummonNPCSpawned(ids) || npcs->CheckNPCSpawned(ids)) return;
        if (int32_t(npcs->SpawnedSummonNPCList.size()) >= Constants::SUMMON_NPC_MAX_COUNT) return;
        for (const int32_t id : ids)
            if (id != 0) npcs->SpawnSummonNPC(id, SUMMON_TILE, FieldObject_ClientKey(), false);
    }

    // A tap at game time 100 sets the lock to 105. A tap at 103 is ignored, and one at 105 works
    // again because LockSummonNPC tests for less than.
    summonLockEnd = Clock::GameTime() + SUMMON_SECONDS;
    if (VtUIPanelFieldBalloon* balloons = VtUIPanelFieldBalloon::instance.Get()) {
        // Both kinds are removed because the tap may have called the villagers or sent them away.
        // The delayed call below updates the balloons again.
        for (const Ref_BalloonIconType kind : {Constants::SUMMON_NPC_SPAWN, Constants::SUMMON_NPC_DESPAWN}) {
            balloons->SetRemoveFlagAll(kind);
            balloons->DoRemoveByFlag(kind);
        }
    }
    // A routine would end when a window hides the field. CallLater works in this case, too.
    CallLater(SUMMON_SECONDS, [this] {
        // Cleared before the balloons are updated, so that the update already finds the object
        // unlocked.
        ClearLockSummonNPC();
        // The panel is looked up again because it may have gone during the delay.
        if (VtUIPanelFieldBalloon::instance) VtUIPanelFieldBalloon::instance->UpdateSummonNPCBalloon();
    });
}
