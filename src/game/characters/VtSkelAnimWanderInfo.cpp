/*
 * Sends the owner on random walks with rests between them, as a routine that loops until it is
 * stopped. StartWandering fills WalkableCoords, ends what ran before and starts _WanderProcess,
 * which awaits _WalkNear for each walk. _WalkNear picks a goal and hands the movement to a second
 * routine on OwnerObject, so StopWandering has to end two routines. isToWander is kept apart from
 * the routine handles, because it records whether OnEnabled should start the wandering again.
 */
#include "game/characters/VtSkelAnimWanderInfo.h"

#include "engine/asset/Fields.h"
#include "game/characters/VtObjectChar.h"
#include "game/field/grid/VtFieldArea.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/grid/VtPathfinder2D.h"
#include "game/field/skeletons/VtSkelAnimControl.h"
#include "net/VtNetRandom.h"

ENUM_VALUES(VtSkelAnimWanderInfo_eMoveKind, {"Animal", 0}, {"GuestbookUser", 1}, {"HomeOwner", 2})
DESCRIBE(VtSkelAnimWanderInfo, Component, FIELD(MoveKind), FIELD(MoveSpeed), FIELD(FirstWaitSecondsMin),
         FIELD(FirstWaitSecondsMax), FIELD(WanderTileRangeMin), FIELD(WanderTileRangeMax), FIELD(MovePointCountMin),
         FIELD(MovePointCountMax), FIELD(MoveCompleteWaitSecondsMin), FIELD(MoveCompleteWaitSecondsMax),
         FIELD(ResettingForCompleteCountMin), FIELD(ResettingForCompleteCountMax), FIELD(ResettingWaitSecondsMin),
         FIELD(ResettingWaitSecondsMax))

using VtNetRandom::CreateRandomNumber;
using VtNetRandom::CreateRandomSingle;

namespace {

// The maximum is exclusive, so 3 and 5 give 3 or 4. A draw below 1 counts as 1.
int32_t DrawCount(int32_t min, int32_t max) { return std::max(1, CreateRandomNumber(min, max)); }

size_t DrawIndex(size_t count) { return size_t(CreateRandomNumber(0, int32_t(count))); }

}  // namespace

void VtSkelAnimWanderInfo::OnCreated() { OwnerObject = Get<VtFieldDepthTrigger>(); }

void VtSkelAnimWanderInfo::OnEnabled() {
    if (isToWander) StartWandering(true);
}

// A character goes on wandering when it is shown again. An animal waits until its VtPlacementObject calls
// StartWandering.
void VtSkelAnimWanderInfo::OnDisabled() {
    // Read before StopWandering, which clears isToWander.
    const bool isToGoOn = isToWander && Get<VtObjectChar>();
    StopWandering();
    isToWander = isToGoOn;
}

bool VtSkelAnimWanderInfo::StartWandering(bool setWanderRange) {
    if (!OwnerObject || WanderTileRangeMax < 1) return false;
    if (setWanderRange) SettingWanderRangeTileCoords(OwnerObject->MyCoord());
    StopWandering();
    StopAnimationRoutine();
    // StopWandering has cleared isToWander by now, so after a failure here OnEnabled doesn't try
    // again.
    if (WalkableCoords.empty() || MoveSpeed <= 0) return false;
    wandering = Start(_WanderProcess());
    isToWander = true;
    return true;
}

void VtSkelAnimWanderInfo::StopWandering() {
    // Cleared before the early return, so that a call while the character is hidden also cancels
    // the restart.
    isToWander = false;
    if (!IsWanderMode()) return;
    wandering.Stop();
    StopAnimationRoutine();
    // Stand leaves a moving owner alone, so a walk that is still under way is ended here.
    if (walk.IsRunning()) OwnerObject->StopAndStand();
    Stand();
}

void VtSkelAnimWanderInfo::StopAnimationRoutine() {
    if (VtSkelAnimControl* control = OwnerObject->SkelAnimControl()) control->StopAnimationRoutine();
}

// Ends the walking animation when no further walk follows, so that the character doesn't go on walking on the spot.
void VtSkelAnimWanderInfo::Stand() {
    if (OwnerObject && !OwnerObject->IsMoveRoutine) OwnerObject->StopAndStand();
}

void VtSkelAnimWanderInfo::SettingWanderRangeTileCoords(TileCoord findCoord) {
    WalkableCoords.clear();
    const VtFieldTileMgr* tiles = VtFieldTileMgr::Get();
    if (!tiles) return;
    const eVtWalkableKind kind = Get<VtObjectChar>() ? eVtWalkableKind::CharObject : eVtWalkableKind::FieldObject;
    const int32_t side = CreateRandomNumber(WanderTileRangeMin, WanderTileRangeMax);
    // A side of 10 covers the offsets -5 to 4 from findCoord, and a side of 11 covers -5 to 5.
    const TileCoord first = findCoord.Sub({side / 2, side / 2});
    for (int32_t y = 0; y < side; ++y) {
        for (int32_t x = 0; x < side; ++x) {
            const VtFieldTileInfo* tile = tiles->GetTileInfo(first.Add({x, y}));
            if (tile && tile->IsWalkable(kind)) WalkableCoords.push_back(tile->coordinate);
        }
    }
}

Routine VtSkelAnimWanderInfo::_WanderProcess() {
    if (const float first = CreateRandomSingle(FirstWaitSecondsMin, FirstWaitSecondsMax); first > 0)
        co_await Seconds(first);
    while (true) {
        for (int32_t strolls = DrawCount(ResettingForCompleteCountMin, ResettingForCompleteCountMax); strolls > 0;
             --strolls) {
            // Each walk is centred on the tile where the owner stands by then, so the area drifts
            // along with it. With 3 walks, completeIsStand is false, false and then true.
            for (int32_t walks = DrawCount(MovePointCountMin, MovePointCountMax); walks > 0; --walks)
                co_await _WalkNear(OwnerObject->MyCoord(), walks == 1);
            co_await Seconds(CreateRandomSingle(MoveCompleteWaitSecondsMin, MoveCompleteWaitSecondsMax));
        }
        co_await Seconds(CreateRandomSingle(ResettingWaitSecondsMin, ResettingWaitSecondsMax));
        if (MoveKind != eMoveKind::GuestbookUser) continue;
        if (const std::optional<TileCoord> centre = PickOtherRegion()) co_await _WalkNear(*centre, true);
    }
}

Routine VtSkelAnimWanderInfo::_WalkNear(TileCoord centre, bool completeIsStand) {
    SettingWanderRangeTileCoords(centre);
    VtFieldTileMgr* tiles = VtFieldTileMgr::Get();
    const TileCoord start = OwnerObject->MyCoord();
    const TileCoord goal = WalkableCoords.empty() ? start : WalkableCoords[DrawIndex(WalkableCoords.size())];
    VtWaypointMap path;
    // If there is no tile manager, the list is empty and goal equals start, so this test ends
    // before it uses tiles.
    if (goal == start || OwnerObject->IsMoveRoutine ||
        !tiles->PathFinder().FindPath(OwnerObject->MyWalkableKind(), start, goal, path)) {
        Stand();
        // The pause keeps a series of failed walks from running through without any delay.
        co_await Seconds(1);
        co_return;
    }
    walk = OwnerObject->Start(
        OwnerObject->_MoveByPath(tiles, std::move(path), nullptr, completeIsStand, true, MoveSpeed, false, 0));
    co_await walk;
    co_await NextFrame();
}

std::optional<TileCoord> VtSkelAnimWanderInfo::PickOtherRegion() const {
    VtFieldTileMgr* tiles = VtFieldTileMgr::Get();
    if (!tiles) return std::nullopt;
    std::vector<VtFieldArea*> regions = tiles->GetAreaList(false, {eVtFieldAreaKind::RegionFloor});
    // Drops the regions that contain the owner's tile. If no other is left, the next cycle starts
    // where the owner stands.
    std::erase_if(regions, [&](const VtFieldArea* area) { return area->Info.CheckInArea(OwnerObject->MyCoord()); });
    if (regions.empty()) return std::nullopt;
    // The centre itself need not be walkable, since _WalkNear picks a walkable tile from the
    // square around it.
    return regions[DrawIndex(regions.size())]->Info.CenterCoord();
}
