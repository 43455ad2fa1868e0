#include "game/characters/VtSkelAnimWanderInfo.h"

#include "game/NotBuilt.h"

ENUM_VALUES(VtSkelAnimWanderInfo_eMoveKind, {"Animal", 0}, {"GuestbookUser", 1}, {"HomeOwner", 2})
DESCRIBE(VtSkelAnimWanderInfo, Component, FIELD(MoveKind), FIELD(MoveSpeed), FIELD(FirstWaitSecondsMin),
         FIELD(FirstWaitSecondsMax), FIELD(WanderTileRangeMin), FIELD(WanderTileRangeMax), FIELD(MovePointCountMin),
         FIELD(MovePointCountMax), FIELD(MoveCompleteWaitSecondsMin), FIELD(MoveCompleteWaitSecondsMax),
         FIELD(ResettingForCompleteCountMin), FIELD(ResettingForCompleteCountMax), FIELD(ResettingWaitSecondsMin),
         FIELD(ResettingWaitSecondsMax))

bool VtSkelAnimWanderInfo::StartWandering(bool setWanderRange) {
    NotBuilt();
    return {};
}

void VtSkelAnimWanderInfo::StopWandering() { NotBuilt(); }

void VtSkelAnimWanderInfo::SettingWanderRangeTileCoords(TileCoord findCoord) { NotBuilt(); }

void VtSkelAnimWanderInfo::OnCreated() {}

Routine VtSkelAnimWanderInfo::_WanderProcess() {
    NotBuilt();
    co_return;
}

Routine VtSkelAnimWanderInfo::_WalkNear(TileCoord centre, bool completeIsStand) {
    NotBuilt();
    co_return;
}

std::optional<TileCoord> VtSkelAnimWanderInfo::PickOtherRegion() const {
    NotBuilt();
    return {};
}

void VtSkelAnimWanderInfo::Stand() { NotBuilt(); }
