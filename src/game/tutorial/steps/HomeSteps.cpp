/*
 * These steps compare or change the player's belongings, and work with the rest of the tutorial
 * mostly through fields of VtTutorialManager. A check sets the flag for skipping ahead, the farm
 * step hands over its tiles and waits for an answer, and the reward step ends with saving the
 * progress.
 */
#include "game/tutorial/steps/HomeSteps.h"

#include "core/tasks/VtTaskGroupManager.h"
#include "game/farm/VtRequestFarm.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/player/CDUser.h"
#include "game/server/IsLive.h"
#include "game/tutorial/CDTutorial.h"
#include "game/tutorial/VtTutorialManager.h"

DESCRIBE(VtTask_TutorialStep_CheckCondition, VtTask_TutorialStep, FIELD(CheckType), FIELD(CheckTargetItemId),
         FIELD(TargetCount))
DESCRIBE(VtTask_TutorialStep_Farm, VtTask_TutorialStep, FIELD(FarmPositions))
DESCRIBE(VtTask_TutorialStep_HarvestComplete, VtTask_TutorialStep, FIELD(TargetFarmItemID))
DESCRIBE(VtTask_TutorialStep_RewardItem, VtTask_TutorialStep, FIELD(Reward_Id), FIELD(SelectIndex),
         FIELD(ShowResultPopup))
VT_TASK_TITLE(VtTask_TutorialStep_CheckCondition, "아이템 보유 상태 확인")
VT_TASK_TITLE(VtTask_TutorialStep_Farm, "밭 구입 및 배치")
VT_TASK_TITLE(VtTask_TutorialStep_HarvestComplete, "파밍 즉시 완료")
VT_TASK_TITLE(VtTask_TutorialStep_RewardItem, "보상 아이템 지급")

int32_t VtTask_TutorialStep_CheckCondition::CountItems() const {
    // Without a user or an ObjectManager, the count is 0, as it is for an unknown CheckType. Such
    // a check passes only if TargetCount is 0.
    const CDUser* me = CDUser::Mine();
    switch (CheckType) {
        case TCheckConditionType::CHECK_INVENTORY:
            return me ? me->GetItemCurrentCount(CheckTargetItemId, true) : 0;
        case TCheckConditionType::CHECK_FIELD:
            return ObjectManager::instance ? ObjectManager::instance->GetItemCount(CheckTargetItemId) : 0;
        default:
            return 0;
    }
}

// Runs even while steps are skipped, since a check is one of the places where skipping can end: a
// match clears the flag. The count must be equal, so with a TargetCount of 1, both 0 and 2 items
// skip ahead.
Routine VtTask_TutorialStep_CheckCondition::_DoTask(VtProgress) {
    if (VtTutorialManager* manager = VtTutorialManager::GET())
        manager->ignoreUntilNextSavePoint = CountItems() != TargetCount;
    co_await EndOfFrame();
}

Routine VtTask_TutorialStep_Farm::_DoTask(VtProgress) {
    VtTutorialManager* manager = VtTutorialManager::GET();
    if (IsSkipped() || !manager) {
        co_await EndOfFrame();
        co_return;
    }
    manager->farmsCoords.assign(FarmPositions.begin(), FarmPositions.end());
    // Clear the old result before the check is switched on. A true value left from an earlier farm
    // step would end the wait below at once.
    manager->SetFarmsComplete = false;
    manager->CheckFarms = true;
    while (VtTutorialManager::IsInstancing() && !VtTutorialManager::GET()->SetFarmsComplete) co_await NextFrame();
    // The manager can be destroyed during the wait, which also ends the loop. So fetch it again
    // here instead of using the pointer from above.
    if (VtTutorialManager::IsInstancing()) VtTutorialManager::GET()->CheckFarms = false;
}

Routine VtTask_TutorialStep_HarvestComplete::_DoTask(VtProgress) {
    // Sends one request for each object and doesn't wait for the answers.
    if (!IsSkipped() && ObjectManager::instance)
        for (VtPlacementObject* object : ObjectManager::instance->GetFurnituresByItemId(TargetFarmItemID))
            VtRequest::Do_Farming_Complete(*object);
    co_await EndOfFrame();
}

Routine VtTask_TutorialStep_RewardItem::_DoTask(VtProgress) {
    VtTutorialManager* manager = VtTutorialManager::GET();
    if (!manager) co_return;
    // Set before the request below, so that the choice is known when the reward arrives.
    manager->ShowResultPopup = ShowResultPopup;
    if (IsDeveloperMode()) co_await manager->RequestRewardItem(Reward_Id);
    // If this save point is already saved, SaveProgress doesn't call EndSkipping, so call EndSkipping here.
    const CDUser* me = CDUser::Mine();
    if (NeedSave && me && me->Tutorial->CheckSavePointComplete(SavePointId)) EndSkipping();
    co_await SaveProgress();
}
