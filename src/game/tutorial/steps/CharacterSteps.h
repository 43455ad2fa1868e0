// The steps that make characters act: the player's avatar, or an NPC that the tutorial has spawned.
#pragma once

#include "game/tutorial/steps/VtTask_TutorialStep.h"
#include "generated/enums/TMoveType.h"
#include "generated/enums/TSpawnType.h"
#include "generated/enums/TTargetType.h"

class VtObjectHandler;

// The player's avatar, or the NPC that the tutorial has spawned with this id. Null when there is none.
VtObjectHandler* FindTutorialActor(TTargetType type, int32_t npcId);

// Plays an animation.
class VtTask_TutorialStep_AvartarAnim final : public VtTask_TutorialStep {
    CLASS_TYPE(VtTask_TutorialStep_AvartarAnim)

public:
    Routine _DoTask(VtProgress print) override;

    TTargetType TargetType = TTargetType::MY_CHAR;
    int32_t NPC_Id = 0;
    std::string AnimName;
    float waitDelay = 0;  // seconds
};

// Makes a character walk to a tile, or to a placed object.
class VtTask_TutorialStep_MoveChar final : public VtTask_TutorialStep {
    CLASS_TYPE(VtTask_TutorialStep_MoveChar)

public:
    Routine _DoTask(VtProgress print) override;

    bool IsTeleport = false;
    TTargetType moveTargetType = TTargetType::MY_CHAR;
    TMoveType moveType = TMoveType::TO_COORD;
    int32_t NPC_Id = 0;
    int32_t OriginCoord_X = 0, OriginCoord_Y = 0;  // only used by the tool that edits tutorials
    int32_t MoveToCoord_X = 0, MoveToCoord_Y = 0;
    int32_t targetItemId = 0;
    float waitDelay = 0;  // seconds

private:
    Routine MoveToObject(Ref<VtObjectHandler> actor) const;
};

// Makes an NPC appear on a tile, or removes the NPC.
class VtTask_TutorialStep_NPCSpawn final : public VtTask_TutorialStep {
    CLASS_TYPE(VtTask_TutorialStep_NPCSpawn)

public:
    Routine _DoTask(VtProgress print) override;

    TSpawnType spawnType = TSpawnType::SPAWN;
    int32_t NPC_Id = 0;
    int32_t SpawnCoord_X = 0, SpawnCoord_Y = 0;
    float waitDelay = 0;  // seconds

private:
    void Spawn() const;
    void Despawn() const;
};
