// The steps that check or change what the player has in the home and in the bag.
#pragma once

#include "game/field/grid/TileCoord.h"
#include "game/tutorial/steps/VtTask_TutorialStep.h"
#include "generated/enums/TCheckConditionType.h"

// Checks whether the player has exactly TargetCount of an item. If not, the tutorial skips ahead to the next SavePoint,
// RewardItem or CheckCondition.
class VtTask_TutorialStep_CheckCondition final : public VtTask_TutorialStep {
    CLASS_TYPE(VtTask_TutorialStep_CheckCondition)

public:
    Routine _DoTask(VtProgress print) override;

    TCheckConditionType CheckType = TCheckConditionType::None;
    int32_t CheckTargetItemId = 0, TargetCount = 0;

private:
    int32_t CountItems() const;  // doesn't count clothes that the player wears
};

// Waits until the player has bought plots and placed them on all the tiles in FarmPositions.
class VtTask_TutorialStep_Farm final : public VtTask_TutorialStep {
    CLASS_TYPE(VtTask_TutorialStep_Farm)

public:
    Routine _DoTask(VtProgress print) override;

    List<TileCoord> FarmPositions;
};

// Immediately ripens the crops on all placed objects with the item id TargetFarmItemID.
class VtTask_TutorialStep_HarvestComplete final : public VtTask_TutorialStep {
    CLASS_TYPE(VtTask_TutorialStep_HarvestComplete)

public:
    Routine _DoTask(VtProgress print) override;

    int32_t TargetFarmItemID = 0;
};

// Saves the progress, and gives the player the reward of the save point.
class VtTask_TutorialStep_RewardItem final : public VtTask_TutorialStep {
    CLASS_TYPE(VtTask_TutorialStep_RewardItem)

public:
    Routine _DoTask(VtProgress print) override;

    int32_t Reward_Id = 0;        // only sent in the developer mode
    int32_t SelectIndex = 0;      // only used by the tool that edits tutorials
    bool ShowResultPopup = true;  // whether the developer mode shows the reward
};
