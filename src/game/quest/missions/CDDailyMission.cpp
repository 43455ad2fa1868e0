/*
 * Turns a server record into the state and progress that a row displays. The table supplies the
 * target, and holding enough items can make an open mission claimable before the server reports it
 * so.
 */
#include "game/quest/missions/CDDailyMission.h"

#include "game/player/CDUser.h"
#include "generated/data/DBC_DailyMissionInfoTable.h"
#include "generated/enums/Ref_StepType.h"
#include "generated/net/quest.h"

Row<DBC_DailyMissionInfoTable> CDDailyMission::Data() const {
    return DBC_DailyMissionInfoTable::GetData(missionId, false);
}

void CDDailyMission::SetByDB(const UserDailyMissionStep& step) {
    missionId = step.missionId;
    missionTime = step.missionTime;
    boardId = step.boardId;
    // An unknown state number becomes EXPIRED; the cast needs both enums to use the same numbers.
    const bool isKnown =
        step.state >= UserDailyMissionStep::STATE_PROGRESSING && step.state <= UserDailyMissionStep::STATE_REWARDED;
    CurrentState = isKnown ? DailyMissionState(step.state) : DailyMissionState::EXPIRED;
    const Row<DBC_DailyMissionInfoTable> row = Data();
    targetValue = row ? row->Value2 : 0;
    // With a target of 5, a count of 7 becomes 5. Without a table row the target is 0.
    progressValue = CurrentState == DailyMissionState::REWARDED ? targetValue : std::min(step.val, targetValue);
    const CDUser* me = CDUser::Mine();
    const bool isHeld = row && (row->StepType == Ref_StepType::HAVE_ITEM || row->StepType == Ref_StepType::GIVE_ITEM);
    if (!isHeld || !me || CurrentState != DailyMissionState::PROGRESSING) return;
    const bool handsIn = row->StepType == Ref_StepType::GIVE_ITEM;  // such missions don't take dyed clothes
    const int64_t held = me->GetItemCurrentCount(row->Value1, true, handsIn);
    progressValue = std::min(held, targetValue);
    if (held >= targetValue) CurrentState = DailyMissionState::COMPLETED;
}
