// Makes the character or animal on the same node wander around. A stroll is a few walks to random tiles nearby, and
// then a rest. A cycle is a few strolls, and then another rest.
#pragma once

#include "engine/scene/Component.h"
#include "game/field/grid/TileCoord.h"

class VtFieldDepthTrigger;

class VtSkelAnimWanderInfo final : public Component {
    CLASS_TYPE(VtSkelAnimWanderInfo)

public:
    // Every now and then, a GuestbookUser walks to another region of the field.
    enum class eMoveKind : int32_t { Animal = 0, GuestbookUser = 1, HomeOwner = 2 };

    // Starts or restarts the wandering. Returns false if there is no walker, no speed, or no walkable tile in the
    // range.
    bool StartWandering(bool setWanderRange);
    // Stops at once, even in the middle of a walk.
    void StopWandering();
    bool IsWanderMode() const { return wandering.IsRunning(); }
    // Collects the walkable tiles of a square around a tile.
    void SettingWanderRangeTileCoords(TileCoord findCoord);

    // Set in the template file, or by the code that adds the component. The maximum of an integer range is exclusive.
    eMoveKind MoveKind = eMoveKind::Animal;
    float MoveSpeed = 5;  // world units a second
    float FirstWaitSecondsMin = 1, FirstWaitSecondsMax = 3;
    int32_t WanderTileRangeMin = 10, WanderTileRangeMax = 15;  // the side length of the square area for walks, in tiles
    int32_t MovePointCountMin = 3, MovePointCountMax = 5;      // how many walks make up a stroll
    float MoveCompleteWaitSecondsMin = 5, MoveCompleteWaitSecondsMax = 10;
    int32_t ResettingForCompleteCountMin = 5, ResettingForCompleteCountMax = 10;  // how many strolls make up a cycle
    float ResettingWaitSecondsMin = 2, ResettingWaitSecondsMax = 5;

    std::vector<TileCoord> WalkableCoords;

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

    Routine _WanderProcess();
    Routine _WalkNear(TileCoord centre, bool completeIsStand);
    std::optional<TileCoord> PickOtherRegion() const;
    void StopAnimationRoutine();
    void Stand();

    Ref<VtFieldDepthTrigger> OwnerObject;
    RoutineHandle wandering, walk;
    bool isToWander = false;  // stays true while a character is hidden, so that the character wanders on afterwards
};
using VtSkelAnimWanderInfo_eMoveKind = VtSkelAnimWanderInfo::eMoveKind;
ENUM_TYPE(VtSkelAnimWanderInfo_eMoveKind)
