/*
 * Sends the daily mission requests and applies their replies. None of them is sent unless IsLive()
 * holds. Replies update the stored board in CDDailyMissionMain before the windows, which read from
 * it. Both claims carry the end of the mission's day, so a refusal that arrives after that time
 * can be told apart from other errors and explained to the player.
 */
#include "game/quest/missions/VtRequestMission.h"

#include "data/text/VtString.h"
#include "game/analytics/TallyPlayManager.h"
#include "game/analytics/VtTrackingMgr.h"
#include "game/hud/CDLevelUpResult.h"
#include "game/items/CDInventory.h"
#include "game/quest/book/FinishedQuest.h"
#include "game/quest/missions/CDDailyMissionMain.h"
#include "game/quest/missions/VtUIWindowDailyMission.h"
#include "game/quest/missions/VtUIWindowDailyMissionResult.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "generated/enums/Ref_CmdResult.h"
#include "generated/enums/Ref_MessageBox.h"
#include "ui/window/VtUIMode.h"

namespace {

using VtRequest::OnSuccess;

// If a reward is refused because its day has ended, shows a message instead of calling `handler`.
template <class RES>
VtNimboEvent<RES> UnlessDayIsOver(int64_t dayEnd, VtNimboEvent<RES> handler) {
    return [=](Ref_CmdResult cmdResult, RES& res, const Res_NimboSubInfo* subInfo) {
        const bool isOver = Date::FromUnixMilliseconds(dayEnd) <= VtNetwork::PacketRecvServerTime;
        // Both conditions are needed: NIMBO_NOTEXISTDATA before the day's end has some other
        // cause, so the handler gets it like other results.
        if (cmdResult != Ref_CmdResult::NIMBO_NOTEXISTDATA || !isOver) return handler.call(cmdResult, &res, subInfo);
        VtString::MsgBox(Ref_MessageBox::MissionBoard_GetRewFail_TimeOut);
        return eCommonResponse::PassThrough;
    };
}

void OnResGetDailyMission_Nimbo(CDUser&, const GetTodayMissionRes& res) {
    if (res.userDailyMissionInfo) CDDailyMissionMain::Get()->DataInit(*res.userDailyMissionInfo, true);
}

void OnResGetDailyMissionEachReward_Nimbo(CDUser& me, const ReceiveEachMissionRewardRes& res) {
    FinishedQuest done;
    done.Take(me, res.givenRewards, res.userLevel, res.userExp);
    // The analytics report looks up the clothes that the player has handed in, so it must be made before they are
    // removed.
    TallyPlayManager::Instance().TPStashDaily_GetDailyMissionEachReward(res);
    me.Inventory->UpateRemoveStackItems(res.subratedUserStackItems);
    me.Inventory->UpateRemoveUniqueItems(res.deletedDressroomItems);
    // Has to come before PlayRewardAction, which reads the stored mission again. A rewarded
    // mission shows full progress, such as 5/5; an open one would be counted from the bag, which
    // no longer holds the items handed in.
    CDDailyMissionMain::Get()->SetMissionEachReward(res.missionId);
    if (VtUIWindowDailyMission* window = VtUIMode::WindowDailyMissionMain().IfShown())
        window->PlayRewardAction(res.missionId, done);
}

// Takes the full reply instead of going through OnSuccess, because the level-ups come from
// subInfo. So it checks the result and the user itself.
eCommonResponse OnResGetDailyMissionTotalReward_Nimbo(Ref_CmdResult cmdResult, ReceiveCompleteMissionRewardRes& res,
                                                      const Res_NimboSubInfo* subInfo) {
    CDUser* me = CDUser::Mine();
    if (cmdResult != Ref_CmdResult::SUCCESS || !me) return eCommonResponse::NextExecute;
    FinishedQuest done;
    done.levelUps = CDLevelUpResult::Take(subInfo);
    done.Take(*me, res.givenRewards, res.userLevel, res.userExp);
    CDDailyMissionMain::Get()->SetDayRewarded();
    VtUIWindowDailyMissionResult* result = VtUIMode::WindowDailyMissionResult();
    if (result) result->ShowMissionResultWindow(done);
    // By now the result window, if there is one, has taken over the gains. The result can be null
    // here.
    done.QueueFollowUps(result);
    TallyPlayManager::Instance().TPStashDaily_GetDailyMissionTotalReward(res);
    VtTrackingMgr::CompleteDailyMission();
    return eCommonResponse::PassThrough;
}

}  // namespace

Routine VtRequest::_GetDailyMission() {
    if (!IsLive()) co_return;
    co_await VtNetwork::RequestNimbo(GetTodayMissionReq(), OnSuccess(OnResGetDailyMission_Nimbo));
}

Routine VtRequest::_GetDailyMission_TotalReward() {
    if (!IsLive()) co_return;
    // Lives in the coroutine's frame, so it lasts through the co_await below.
    const PacketWait wait(eVtLock::CheckOnce);
    ReceiveCompleteMissionRewardReq req;
    req.missionTime = CDDailyMissionMain::Get()->mainMissionTime();
    co_await VtNetwork::RequestNimbo(
        req, UnlessDayIsOver<ReceiveCompleteMissionRewardRes>(req.missionTime, OnResGetDailyMissionTotalReward_Nimbo));
}

Routine VtRequest::_GetDailyMission_EachReward(int32_t missionId, int64_t missionTime) {
    if (!IsLive()) co_return;
    ReceiveEachMissionRewardReq req;
    req.missionTime = missionTime;
    req.missionId = missionId;
    const auto request =
        VtNetwork::RequestNimbo(req, UnlessDayIsOver(req.missionTime, OnSuccess(OnResGetDailyMissionEachReward_Nimbo)));
    co_await request;
    // Looked up after the wait, because the player may have closed the window in the meantime.
    VtUIWindowDailyMission* window = VtUIMode::WindowDailyMissionMain().IfShown();
    // Refresh builds new mission objects, whose isBeingClaimed is false again.
    if (window && !request.IsSuccess()) window->Refresh();  // brings back the claim button
}
