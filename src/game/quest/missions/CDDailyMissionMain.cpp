/*
 * Keeps the player's current mission board and derives from it what the window and the HUD show.
 * Server data enters through DataInit, which replaces the board or merges into it, while claimed
 * rewards are written into the stored board without waiting for a new one. These changes are
 * followed by Update, which recomputes the HUD's values and the flag DAILYMISSON_ISUPDATED that
 * the window reads and clears when it refreshes. The day's record can be missing, and then its end
 * time and opening level count as 0.
 */
#include "game/quest/missions/CDDailyMissionMain.h"

#include "core/settings/Constants.h"
#include "core/settings/VtServerConstants.h"
#include "core/state/VtGameReset.h"
#include "core/state/VtNetworkState.h"
#include "core/tasks/VtTask.h"
#include "core/time/VtUtilTime.h"
#include "data/text/VtString.h"
#include "game/hud/CDLevelInfo.h"
#include "game/hud/VtUIWindowPanelhudGroupLT.h"
#include "game/player/CDUser.h"
#include "game/quest/missions/VtRequestMission.h"
#include "generated/data/DBC_DailyMissionRewardTable.h"
#include "generated/enums/Ref_GameString.h"
#include "net/RewardColumns.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(CDDailyMissionMain, Context, OBSERVED(IsEnableComplete), OBSERVED(IsLimitTime), OBSERVED(MissionRemainTime))

static const VtGameReset reset(VtGameReset::Player, [] { Constants::DAILYMISSON_ISUPDATED = false; });

static void ShowIcon(bool isShown) {
    if (VtUIWindowPanelhudGroupLT* column = VtUIMode::WindowPanelhudGroupLT()) column->ShowDailyMissionIcon(isShown);
}

void CDDailyMissionMain::DataInit(const UserDailyMissionInfo& info, bool isLogin) {
    if (info.userDailyMissionSteps.empty()) return;
    const bool isNewBoard = isLogin || CurrentDailyMissionInfo.userDailyMissionSteps.empty();
    if (isNewBoard) {
        ShowIcon(true);
        CurrentDailyMissionInfo = info;
    } else {
        if (info.userDailyMission) CurrentDailyMissionInfo.userDailyMission = info.userDailyMission;
        // Merging missions 2 and 9 into stored missions 1, 2 and 3 changes mission 2 alone; 9 is
        // dropped, and the rest keep their state.
        for (const auto& [id, mission] : info.userDailyMissionSteps)
            if (UserDailyMissionStep* known = CurrentDailyMissionInfo.userDailyMissionSteps.Find(id)) *known = mission;
    }
    if (info.userDailyMission) {
        // The rewards are looked up by the day's opening level. Both this and the remaining time
        // read the stored record, so it has to be copied first.
        const Row<DBC_DailyMissionRewardTable> row = DBC_DailyMissionRewardTable::GetData(missionOpenUserLevel(), true);
        TotalRewards = row ? GetRewards(*row) : List<Reward>();
        UpdateRemainTime();
    }
    // Comes before OnNewBoard because the window's Refresh, which the event runs, reads and clears
    // the flag that Update sets.
    Update();
    if (isNewBoard) OnNewBoard();
}

void CDDailyMissionMain::DataInit(const Box<UserDailyMissionInfo>& info, const List<LevelUpInfo>& levelUps) {
    const bool isFirst =
        !levelUps.empty() && levelUps.back().level == VtServerConstants::Get().MISSIONBOARD_FIRST_CREATE_LEVEL();
    // Data without missions counts as none, since the other DataInit would ignore it.
    if (isFirst && (!info || info->userDailyMissionSteps.empty())) {
        ShowIcon(true);
        VtTask::Request(VtRequest::_GetDailyMission());
    }
    if (info) DataInit(*info, false);
}

// Updates the values for the window and the HUD. The HUD shows how many missions are open, or that a reward is ready.
void CDDailyMissionMain::Update() {
    const auto count = [this](int32_t state) {
        return std::ranges::count(CurrentDailyMissionInfo.userDailyMissionSteps, state,
                                  [](const auto& entry) { return entry.second.state; });
    };
    SetIsEnableComplete(CurrentDailyMissionInfo.userDailyMission &&
                        CurrentDailyMissionInfo.userDailyMission->state == UserDailyMission::STATE_COMPLETED);
    const int64_t open = count(UserDailyMissionStep::STATE_PROGRESSING);
    // With 3 open missions and 1 claimable one, the HUD shows the ready icon and hides the count
    // of 3. Having no open mission also counts as ready.
    const bool isReady = open == 0 || count(UserDailyMissionStep::STATE_COMPLETED) > 0;
    Constants::DAILYMISSON_ISUPDATED = isReady;
    CDUser* me = CDUser::Mine();
    if (!me) return;
    me->SetDailyMissionCount(open);
    me->SetDailyMissionCompleteIconShow(isReady);
    me->SetDailyMissionCountShow(open > 0 && !isReady);
}

void CDDailyMissionMain::CheckMissionOpenLevel() {
    const CDUser* me = CDUser::Mine();
    const bool isTaken = CurrentDailyMissionInfo.userDailyMission &&
                         CurrentDailyMissionInfo.userDailyMission->state == UserDailyMission::STATE_REWARDED;
    ShowIcon(me && !CurrentDailyMissionInfo.userDailyMissionSteps.empty() && !isTaken &&
             me->LevelInfo->UserLevel() >= missionOpenUserLevel());
}

void CDDailyMissionMain::SetMissionEachReward(int32_t missionId) {
    UserDailyMissionStep* mission = CurrentDailyMissionInfo.userDailyMissionSteps.Find(missionId);
    if (!mission) return;
    mission->state = UserDailyMissionStep::STATE_REWARDED;
    const bool isLast = std::ranges::all_of(CurrentDailyMissionInfo.userDailyMissionSteps, [](const auto& entry) {
        return entry.second.state == UserDailyMissionStep::STATE_REWARDED;
    });
    // The last claim makes the day's reward claimable in the stored board, so that Update can set
    // IsEnableComplete at once.
    if (isLast && CurrentDailyMissionInfo.userDailyMission)
        CurrentDailyMissionInfo.userDailyMission->state = UserDailyMission::STATE_COMPLETED;
    Update();
}

void CDDailyMissionMain::SetDayRewarded() {
    if (CurrentDailyMissionInfo.userDailyMission)
        CurrentDailyMissionInfo.userDailyMission->state = UserDailyMission::STATE_REWARDED;
    Update();
    // Needed because Update still reports a ready reward when no mission is open.
    ShowIcon(false);
}

bool CDDailyMissionMain::UpdateRemainTime() {
    // Without the day's record the end is 0, which lies in 1970, so the time counts as expired and
    // the window asks for a board when it is shown.
    const Date end = Date::FromUnixMilliseconds(mainMissionTime());
    SetIsLimitTime(VtNetworkState::CalculateServerUtcNow() <= end);
    SetMissionRemainTime(IsLimitTime() ? Text(VtUtil::GetRemainTime(end))
                                       : VtString::Get(Ref_GameString::Time_Expired));
    return IsLimitTime();
}

int64_t CDDailyMissionMain::mainMissionTime() const {
    return CurrentDailyMissionInfo.userDailyMission ? CurrentDailyMissionInfo.userDailyMission->missionTime : 0;
}

int32_t CDDailyMissionMain::missionOpenUserLevel() const {
    return CurrentDailyMissionInfo.userDailyMission ? CurrentDailyMissionInfo.userDailyMission->openLevel : 0;
}
