/*
 * Asks for a tutorial reward straight from code, without tapping through the tutorial, so that
 * RewardTutorial can be spoiled.
 */
#include "core/tasks/VtTask.h"
#include "game/tutorial/VtRequestTutorial.h"
#include "spoil/ShortRoad.h"
#include "spoil/Spoiler.h"

namespace {

void SavedReward(Spoiler& road) {
    road.Do([] { VtTask::Request(VtRequest::Req_TutorialReward(2, 2)); });
}

const ShortRoad road{"tutorial_reward", {"RewardTutorial"}, SavedReward};

}  // namespace
