/*
 * Sends the requests for achievements, collection items, claimed rewards and worn titles, and
 * applies the replies to the player's data. For claims and titles, the live service and the
 * developer mode use different messages and handlers, but both end in ShowClaimed or WearTitle. A
 * fetch of the achievements overwrites the progress that the client counts for collections, so its
 * handlers either check the collections at once or first request the collection items. Steps for
 * Google achievements go directly to the platform.
 */
#include "game/quest/achievements/VtRequestAchievement.h"

#include "core/diagnostics/VtUtilCrash.h"
#include "core/settings/Constants.h"
#include "core/tasks/VtTask.h"
#include "core/time/VtUtilTime.h"
#include "data/indexes/VtNetGameData.h"
#include "game/analytics/TallyPlayManager.h"
#include "game/channel/VtChannelMgr.h"
#include "game/characters/VtObjectHandler.h"
#include "game/devtools/VtRequestDeveloper.h"
#include "game/hud/CDLevelInfo.h"
#include "game/hud/CDLevelUpResult.h"
#include "game/items/CDInventory.h"
#include "game/items/VtUtilItem.h"
#include "game/mail/CDPostBox.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/player/CDProfile.h"
#include "game/quest/achievements/CDAchievement.h"
#include "game/quest/achievements/VtUIWindowAchieveCompletePopup.h"
#include "game/quest/achievements/VtUIWindowAchievement.h"
#include "game/quest/book/FinishedQuest.h"
#include "game/quest/guide/VtUIWindowGuideBookDetail.h"
#include "game/quest/guide/VtUIWindowGuideBookMain.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "game/server/ResultName.h"
#include "game/social/profile/CDPopupProfile.h"
#include "game/social/profile/VtRequestProfile.h"
#include "generated/data/DBC_GoogleAchieveTable.h"
#include "generated/net/dbplayer.h"
#include "generated/net/items.h"
#include "generated/net/localprogress.h"
#include "generated/net/player.h"
#include "generated/net/profile.h"
#include "generated/net/quest.h"
#include "ui/window/VtUIMode.h"

namespace {

using VtRequest::OnSuccess;

// Updates the progress of the collections' achievements again, because the server's reply has overwritten it.
void CheckCollections(CDUser& me, bool needAlarm) {
    Constants::Success_Update_Collection_Achieve = false;
    me.CheckCollectionAchievement(needAlarm, false);
}

void OnResGetAchievementMap(CDUser& me, const GetAchievementRes& res) {
    me.Achievement->SetByNimbo(res);
    CheckCollections(me, false);
}

// Unlike OnResGetAchievementMap, lets the check announce collection achievements that the player
// has reached.
void OnResGetAchievementMapForCollection(CDUser& me, const GetAchievementRes& res) {
    me.Achievement->SetByNimbo(res);
    CheckCollections(me, true);
}

void OnResGetAchievementMap_CheckCollection(CDUser& me, const GetAchievementRes& res) {
    me.Achievement->SetByNimbo(res);
    Constants::Success_Update_Collection_Achieve = false;
    // Fetches the items instead of checking the collections here. Passing true for isLogin makes
    // the reply's handler count all items even if the reply contains none.
    VtTask::Request(VtRequest::GetUserCollectionBookItems(true));
}

void OnResUserCollectionBookItems(CDUser& me, const GetUserCollectionBookItemRes& res, bool isLogin) {
    const bool hasItems = !res.userCollectionBookItems.IsNone();
    // An empty reply leaves the stored items as they are instead of clearing them.
    if (hasItems) me.SetUserCollectionItemData(res.userCollectionBookItems);
    // Counts all items again. Items that the player bought and placed directly weren't counted yet.
    if (isLogin || hasItems) me.InitTotalCollectionItem();
    // During the login the guide book isn't looked up at all; later it is told only if it is on
    // screen.
    VtUIWindowGuideBookMain* book = isLogin ? nullptr : VtUIMode::WindowGuideBookMain().IfShown();
    if (book) book->OnResGetUserCollectionBookItems();
}

void ReportFailure(int32_t achieveId, Ref_CmdResult cmdResult) {
    // Logs the id separately, because the exception below carries only the name of the result.
    VtUtil::Crash_Log(Format("Achievement Info : id = {0} / ", achieveId));
    VtUtil::Crash_Exception("OnResAchieveComplete Fail", NameOf(cmdResult), 2);
}

// Shows the claimed reward in a popup, and then a new zone or level, if any.
void ShowClaimed(CDUser& me, int32_t achieveId, FinishedQuest& done) {
    // Comes first, so that the popup and the guide book's page are filled when the achievement
    // already counts as claimed.
    me.Achievement->SetRewarded(achieveId);
    VtUIWindowAchieveCompletePopup* popup = VtUIMode::WindowAchievementResult();
    if (popup) popup->SetResultPopup(achieveId, done);
    // Runs after the popup has its contents, because the follow-ups are queued behind it. `popup`
    // can be null here.
    done.QueueFollowUps(popup);
    // The detail page is refreshed only if it is open; this function doesn't open it.
    if (VtUIWindowGuideBookDetail* page = VtUIMode::WindowGuideBookDetail().IfShown())
        page->RefreshRewardView(achieveId);
}

eCommonResponse OnResAchieveComplete(Ref_CmdResult cmdResult, FinishAchievementRes& res,
                                     const Res_NimboSubInfo* subInfo, int32_t achieveId) {
    CDUser* me = CDUser::Mine();
    // Reported before the check for a player, so a failed claim is logged even if no player is
    // loaded.
    if (cmdResult != Ref_CmdResult::SUCCESS) ReportFailure(achieveId, cmdResult);
    if (cmdResult != Ref_CmdResult::SUCCESS || !me) return eCommonResponse::NextExecute;
    FinishedQuest done;
    done.levelUps = CDLevelUpResult::Take(subInfo);
    // Take expects a list, but the reply holds one optional reward. It becomes a list with one
    // entry, or an empty list if there is none.
    done.Take(*me, res.givenReward ? List<GivenReward>{*res.givenReward} : List<GivenReward>(), res.userLevel,
              res.userExp);
    ShowClaimed(*me, achieveId, done);
    TallyPlayManager::Instance().TPStashAchive_Complete(achieveId, res);
    return eCommonResponse::PassThrough;
}

void Res_AchieveComplete_Client(CDUser& me, const RES_ACHIEVEMENT_COMPLETE& res) {
    FinishedQuest done;
    done.developerLevelUp = CDLevelUpResult::Take(res);
    if (res.RewardInfo) done.SetRewards(*res.RewardInfo);
    // Profile, level and inventory are updated before ShowClaimed, so the popup opens over the new
    // state. Reward and level are optional in this reply, hence the two checks.
    me.Profile->SetByDB(res.Profile);
    if (res.LevelInfo) me.LevelInfo->SetByDB(*res.LevelInfo);
    me.Inventory->SetByModifiedInfo(res.InventoryModifiedInfo.Get(), me.PostBox.get());
    me.LateUpdateInfo();
    ShowClaimed(me, res.CompleteID, done);
}

// Both title handlers end here. The profile gets the id and the text first, because the steps
// after it show the new title: in the profile popup, on the player's character if there is one,
// and to other players.
void WearTitle(CDUser& me, int32_t titleId, const Text& title) {
    me.Profile->TitleID = titleId;
    me.Profile->SetTitle(title);
    CDPopupProfile::Get()->SetProfilePopup();
    if (VtObjectHandler* avatar = VtObjectHandler::UniqueRoomCharHandler.Get()) avatar->ShowTitle();
    VtChannelMgr::ShowChangesToOthers();
}

void Res_UseAchieveTitle_Nimbo(CDUser& me, const SetProfileRes& res) {
    // The live reply contains only the title's id, so the text is looked up here. A reply without
    // a profile changes nothing.
    if (res.profile) WearTitle(me, res.profile->titleId, VtUtil::GetTitle(res.profile->titleId));
}

void Res_UseAchieveTitle(CDUser& me, const RES_ACHIEVEMENT_USETITLE& res) {
    // This reply carries the text itself, so no lookup is needed.
    WearTitle(me, res.Achive_ID, res.Text_Title);
}

}  // namespace

Routine VtRequest::GetAchievementMap(bool needCheckCollection) {
    // Lives until the routine ends, so it spans the co_await as well.
    const PacketWait wait(eVtLock::CheckOnce);
    co_await VtNetwork::RequestNimbo(
        GetAchievementReq(),
        OnSuccess(needCheckCollection ? OnResGetAchievementMap_CheckCollection : OnResGetAchievementMap));
}

Routine VtRequest::GetAchievementMapForCollection() {
    const PacketWait wait(eVtLock::CheckOnce);
    // Sends the same request as GetAchievementMap; only the handler differs, and with it whether
    // collection achievements are announced.
    co_await VtNetwork::RequestNimbo(GetAchievementReq(), OnSuccess(OnResGetAchievementMapForCollection));
}

Routine VtRequest::GetUserCollectionBookItems(bool isLogin) {
    CDUser* me = IsDeveloperMode() ? CDUser::Mine() : nullptr;
    // The developer mode has its collections locally and passes them to the same handler as the
    // server's reply. Nothing is awaited on this path.
    if (me) OnResUserCollectionBookItems(*me, GetCollections_Client(), isLogin);
    if (!IsLive()) co_return;
    // Created only after the check for the live service, so the local path doesn't start a wait.
    const PacketWait wait(eVtLock::CheckOnce);
    co_await VtNetwork::RequestNimbo(GetUserCollectionBookItemReq(), OnSuccess(OnResUserCollectionBookItems, isLogin));
}

Routine VtRequest::Req_AchieveComplete(int32_t achieveID) {
    const PacketWait wait(eVtLock::CheckOnce);
    if (IsLive()) {
        FinishAchievementReq req;
        req.achieveId = achieveID;
        // Passes the handler directly instead of through OnSuccess, because OnResAchieveComplete
        // also has to see failures in order to report them. The id travels along as an extra
        // argument for the popup and the report.
        co_await VtNetwork::RequestNimbo(req, {OnResAchieveComplete, achieveID});
    } else {
        REQ_ACHIEVEMENT_COMPLETE req;
        req.Achive_ID = achieveID;
        co_await VtNetwork::Request(req, OnSuccess(Res_AchieveComplete_Client));
    }
}

Routine VtRequest::Req_UseAchieveTitle(int32_t achieveID) {
    const PacketWait wait(eVtLock::CheckOnce);
    const CDUser* me = CDUser::Mine();
    // Both branches depend on a player, and the live one reads the profile, so without a player
    // nothing is sent.
    if (!me) co_return;
    if (IsLive()) {
        // Starts from the current profile and then replaces only the title, so the request carries
        // the player's other profile values along.
        SetProfileReq req = MakeProfileRequest(*me->Profile);
        req.titleId = achieveID;
        co_await VtNetwork::RequestNimbo(req, OnSuccess(Res_UseAchieveTitle_Nimbo));
    } else {
        REQ_ACHIEVEMENT_USETITLE req;
        req.Achive_ID = achieveID;
        // The text is sent along because Res_UseAchieveTitle takes it from the reply.
        req.Text_Title = VtUtil::GetTitle(achieveID);
        co_await VtNetwork::Request(req, OnSuccess(Res_UseAchieveTitle));
    }
    // The row changed immediately after the tap. If the server has refused the change, this call corrects the row.
    if (VtUIWindowAchievement* window = VtUIMode::WindowAchievementMain().IfShown())
        window->EventExecuteTitleButtonChange();
}

void VtRequest::AddGoogleAchievement(Type_GoogleAchieveSteptype stepType, int32_t numSteps) {
    VtPlatformMgr* platform = VtPlatformMgr::Get();
    const RowList<DBC_GoogleAchieveTable> achievements = VtNetGameData::Get().GetGoogleAchieveTable(stepType);
    // Does nothing if there is no platform manager or the table has no rows for this step type.
    if (!platform || !achievements) return;
    // Each row of the step type gets the full number of steps: with two rows and numSteps 3, both
    // advance by 3.
    for (const Row<DBC_GoogleAchieveTable> achievement : *achievements)
        platform->Google_Achievements_Increment(achievement->googleAchiID_Live, numSteps);
}
