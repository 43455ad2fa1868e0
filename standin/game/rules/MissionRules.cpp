// The missions of the day, each with a reward. A player who has claimed all these rewards can claim an extra one.
#include "core/settings/VtServerConstants.h"
#include "data/rules/StepProgress.h"
#include "generated/data/DBC_DailyMissionInfoTable.h"
#include "generated/data/DBC_DailyMissionRewardTable.h"
#include "generated/net/items.h"
#include "generated/net/player.h"
#include "generated/net/quest.h"
#include "net/RewardColumns.h"
#include "standin/game/Checks.h"
#include "standin/game/goals/Claims.h"
#include "standin/game/goals/Goals.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/Rules.h"

namespace {

// Pays out mission rewards and moves the day through its states. TakeMissionReward marks one
// mission as rewarded, and the claim that leaves none unrewarded marks the day as completed.
// TakeDayReward accepts only a completed day and marks it as rewarded, so the extra reward can't
// be claimed twice. Both find the missions through RequireBoard, and refusals in these functions
// use this one result code.
constexpr Ref_CmdResult nothingToTake = Ref_CmdResult::NIMBO_NOTEXISTDATA;

GetTodayMissionRes GetTodayMissions(RequestContext& context, const GetTodayMissionReq&) {
    InfoOf(context);
    GetTodayMissionRes res;
    res.userDailyMissionInfo = context.player.dailyMission;
    return res;
}

// Returns the missions of the day that ends at `missionTime`. Refuses the request if that day is over.
UserDailyMissionInfo& RequireBoard(RequestContext& context, int64_t missionTime) {
    InfoOf(context);
    Box<UserDailyMissionInfo>& board = context.player.dailyMission;
    // The comparison keeps a request made for an earlier day from claiming a reward of the current
    // one.
    RefuseUnless(board && board->userDailyMission && board->userDailyMission->missionTime == missionTime,
                 nothingToTake);
    return *board;
}

ReceiveEachMissionRewardRes TakeMissionReward(RequestContext& context, const ReceiveEachMissionRewardReq& req) {
    UserDailyMissionInfo& board = RequireBoard(context, req.missionTime);
    UserDailyMissionStep* mission = board.userDailyMissionSteps.Find(req.missionId);
    const Row<DBC_DailyMissionInfoTable> row = DBC_DailyMissionInfoTable::GetData(req.missionId, false);
    // The mission must be on the player's board as well as in the table, and its reward must not
    // have been claimed yet.
    RefuseUnless(mission && row && mission->state != UserDailyMissionStep::STATE_REWARDED, nothingToTake);
    const StepGoal goal = GoalOf(*row);
    Claim claim(context);
    // Missions to hand over items don't need to be in the completed state. The items are taken as
    // part of the claim itself, while other missions must have been completed beforehand.
    if (goal.kind == Ref_StepType::GIVE_ITEM)
        claim.Take(goal.subject, goal.count);
    else
        RefuseUnless(mission->state == UserDailyMissionStep::STATE_COMPLETED, nothingToTake);

    ReceiveEachMissionRewardRes res;
    claim.Finish(res, GetRewards(*row));
    res.missionTime = req.missionTime;
    res.missionId = req.missionId;
    // Set only after the claim has finished, so a claim that is refused leaves the mission open.
    // The progress is set to the goal because a hand-over mission may not have counted up to it.
    mission->state = UserDailyMissionStep::STATE_REWARDED;
    mission->val = goal.count;
    // Runs after this mission's own state has changed. With three missions, two of them rewarded,
    // claiming the third completes the day.
    if (std::ranges::all_of(board.userDailyMissionSteps,
                            [](const auto& step) { return step.second.state == UserDailyMissionStep::STATE_REWARDED; }))
        board.userDailyMission->state = UserDailyMission::STATE_COMPLETED;
    // Reports only the day's record and this one mission, not the whole board. It is filled last
    // so that it carries the new states.
    UserDailyMissionInfo& changes = context.changes.changeDailyMissionInfo.Make();
    changes.userDailyMission = board.userDailyMission;
    changes.userDailyMissionSteps.Set(req.missionId, *mission);
    return res;
}

// Returns the rewards for finishing all missions of a day. During the welcome event, a returning player gets more money
// and experience, but not more items.
List<Reward> GetDayRewards(const UserGameData& data, int32_t openLevel) {
    // The level comes from the day's record, not from the player's current level, so levelling up
    // during the day doesn't change the reward. A level without a row gives an empty list, and the
    // claim still goes through.
    const Row<DBC_DailyMissionRewardTable> row = DBC_DailyMissionRewardTable::GetData(openLevel, false);
    List<Reward> rewards = row ? GetRewards(*row) : List<Reward>::Empty();
    if (data.retentionType > 0)
        for (Reward& reward : rewards)
            reward.statusValue *= VtServerConstants::Get().MISSIONBOARD_NEW_RETURN_REWARD_RATE();
    return rewards;
}

ReceiveCompleteMissionRewardRes TakeDayReward(RequestContext& context, const ReceiveCompleteMissionRewardReq& req) {
    UserDailyMission& day = *RequireBoard(context, req.missionTime).userDailyMission;
    // Refuses both a day with unclaimed missions and a day whose extra reward has already been
    // taken.
    RefuseUnless(day.state == UserDailyMission::STATE_COMPLETED, nothingToTake);
    ReceiveCompleteMissionRewardRes res;
    Claim(context).Finish(res, GetDayRewards(*context.player.info->gameData, day.openLevel));
    res.missionTime = req.missionTime;
    // Follows the claim, so the day stays claimable if the claim is refused.
    day.state = UserDailyMission::STATE_REWARDED;
    Note(context, Ref_StepType::MISSIONBOARD_COMP_COUNT);
    return res;
}

const Rules rules{GetTodayMissions, TakeMissionReward, TakeDayReward};

}  // namespace
