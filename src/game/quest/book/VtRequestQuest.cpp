/*
 * Sends the player's quest actions and applies the replies to the quest book, the inventory and
 * the profile. Each routine holds a PacketWait while it runs; the developer mode and the live
 * server have their own request types and reply handlers. The handlers for a finished quest
 * collect what the result windows need in a shared FinishedQuest, change the player's data at
 * once, and queue a routine that plays the effects afterwards. The quest must be looked up before
 * it is removed from the book, because the effects still need it.
 */
#include "game/quest/book/VtRequestQuest.h"

#include "core/tasks/AsTask.h"
#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "game/analytics/TallyPlayManager.h"
#include "game/analytics/VtTrackingMgr.h"
#include "game/field/model/CDField.h"
#include "game/field/model/CDZone.h"
#include "game/hud/CDLevelInfo.h"
#include "game/hud/CDLevelUpResult.h"
#include "game/items/CDInventory.h"
#include "game/player/CDHome.h"
#include "game/player/CDProfile.h"
#include "game/quest/book/CDQuest.h"
#include "game/quest/book/CDQuestInfo.h"
#include "game/quest/book/FinishedQuest.h"
#include "game/quest/book/VtUIWindowQuestMain.h"
#include "game/quest/book/VtUIWindowQuestResult.h"
#include "game/quest/book/VtUIWindowQuestRetentionMain.h"
#include "game/quest/book/VtUIWindowQuestRetentionResult.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "game/startup/VtGlobalGameStatusMgr.h"
#include "generated/data/DBC_QuestInfoTable.h"
#include "generated/data/DBC_QuestStepTable.h"
#include "generated/enums/eVtGameStatus.h"
#include "generated/enums/eVtLock.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_CmdResult.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/net/dbplayer.h"
#include "generated/net/localprogress.h"
#include "generated/net/quest.h"
#include "generated/net/reward.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/window/VtUIMode.h"

namespace {

using VtRequest::OnSuccess;

void TakeItems(CDUser& me, const Dict<int32_t, int32_t>& stackItems, const List<int64_t>& uniqueKeys) {
    me.Inventory->UpateRemoveStackItems(stackItems);
    me.Inventory->UpateRemoveUniqueItems(uniqueKeys);
}

// Nothing is left to do for these two replies, because the changed quests are listed in every
// reply and aren't applied by these handlers.
void OnRes_DoQuest_Nimbo(CDUser&, const DoQuestRes&) {}
void OnRes_ResetQuest_Nimbo(CDUser&, const ResetQuestRes&) {}
void OnRes_ReadQuest_Nimbo(CDUser& me, const ReadQuestRes& res) { me.Quest->ReadQuest(res.questId); }

void OnRes_CompleteQuestStepUsingMoney_Nimbo(CDUser& me, const CompleteQuestStepUsingMoneyRes& res,
                                             const CompleteQuestStepUsingMoneyReq& req) {
    // A fee of 0 means that nothing was charged, so the profile stays as it is.
    if (res.feeAmount >= 1) me.Profile->PaymentPriceForInt64(Ref_PriceType(res.priceType), res.feeAmount, false);
    // Runs before TakeItems, as in ApplyFinishedQuest, while the handed-in items are still in the
    // inventory.
    TallyPlayManager::Instance().TPStashQuest_CompleteQuestStepsUsingMoney(req, res);
    TakeItems(me, res.subratedUserStackItems, res.deletedDressroomItems);
    // The reply may come without a quest. Then the book keeps its entry.
    if (res.userQuest) me.Quest->SetQuestInfo(*res.userQuest);
    me.LateUpdateInfo();
}

// Asks the player to log in again. The login reloads the quest book, which no longer agrees with the server.
void AskToConnectAgain() {
    VtString::MsgBox(Ref_MessageBox::Back_To_Login, OnOkYes([] {
                         if (VtGlobalGameStatusMgr* game = VtGlobalGameStatusMgr::Get())
                             game->SetCurrentStatus(eVtGameStatus::ReConnect);
                     }));
}

// Whether this quest for returning players has expired.
bool HasEndedMeanwhile(const CDQuest& book, int32_t questId) {
    // An expired quest is recognized by its group: the book no longer has an extra reward for
    // RewExtraGroupId. A quest without a table row or without IsRewExtra gives false.
    const Row<DBC_QuestInfoTable> row = DBC_QuestInfoTable::GetData(questId, false);
    return row && row->IsRewExtra && !book.GetQuestRewardExtra(row->RewExtraGroupId);
}

void ApplyFinishedQuest(CDUser& me, const FinishQuestRes& res, FinishedQuest& done) {
    // If the quest wasn't in the book, the book and the server disagree, unless the quest has
    // expired while the request was on its way. Even then, the steps below still run, so the items
    // and rewards of the reply are applied in any case.
    if (!me.Quest->RemoveQuest(res.finishedQuestId) && !HasEndedMeanwhile(*me.Quest, res.finishedQuestId))
        AskToConnectAgain();
    for (const int32_t closedWithIt : res.finishedQuestIdByQuestGroupId) me.Quest->RemoveQuest(closedWithIt);
    TallyPlayManager::Instance().TPStashQuest_CompleteQuest(res);  // needs the clothes that TakeItems removes
    TakeItems(me, res.subratedUserStackItems, res.deletedDressroomItems);
    done.Take(me, res.givenRewards, res.userLevel, res.userExp);
    VtTrackingMgr::CompleteQuest(res.finishedQuestId);
}

// Shows the result of a quest that was finished in the quest book. First, the handed-in items fly away. Then the result
// replaces the book.
Routine _ShowQuestResult(std::shared_ptr<FinishedQuest> done) {
    // The book may be closed by now. Then there is no effect to wait for, seconds is 0, and the
    // result follows at once. The shared pointer is a parameter by value, so the data stays alive
    // during the co_await.
    VtUIWindowQuestMain* book = VtUIMode::WindowQuestMain().IfShown();
    const float seconds = book && done->quest ? book->ActionMinusItem(*done->quest) : 0;
    if (seconds > 0) co_await Seconds(seconds);
    // Gives up the wait that the reply handler took over. Doing this only now makes it cover the
    // whole time in which the items fly.
    done->wait = {};
    VtUIMode::End(eVtUIMode::Quest, VtUIMode::useWindowTask);
    if (VtUIWindowQuestResult* result = VtUIMode::WindowQuestResult()) result->SetQuestInfo(*done);
    done->QueueFollowUps(VtUIMode::WindowQuestResult());
}

// Shows a returning player the rewards of a finished quest, in the window VtUIWindowQuestRetentionMain.
Routine _ShowRetentionQuestResult(std::shared_ptr<FinishedQuest> done) {
    VtUIWindowQuestRetentionMain* list = VtUIMode::WindowQuestRetentionMain().IfShown();
    const float seconds = list && done->quest ? list->ActionMinusItem(*done->quest) : 0;
    if (seconds > 0) co_await Seconds(seconds);
    done->wait = {};
    // Looks the window up again, because it may have been closed during the co_await. The earlier
    // pointer mustn't be used after it.
    list = VtUIMode::WindowQuestRetentionMain().IfShown();
    if (list) list->PlayRewardAction(*done);
    // A new zone or level has its own display, so the window makes room for it. With zoneId 0 and
    // no level-up, the window stays open and only its list is refreshed.
    if (done->zoneId != 0 || done->HasLevelUp())
        VtUIMode::End(eVtUIMode::Quest_Retention, VtUIMode::useWindowTask);
    else if (list)
        list->UpdateQuestList();  // now the row shows the quest as done
    // There is no separate result window here, so none is passed, unlike in _ShowQuestResult.
    done->QueueFollowUps(nullptr);
}

// Shows the result as a task of its own, so the reply handler can return before the effects have
// played. The caller tells whether the quest book was open when the reply was handled.
void QueueResult(const std::shared_ptr<FinishedQuest>& done, bool isInBook) {
    VtTask::AddTaskAtNext(AsTask(isInBook ? _ShowQuestResult(done) : _ShowRetentionQuestResult(done)));
}

// Returns PassThrough for the replies that it deals with itself: a success, and the one error that
// has its own message. For other errors, or without a player, it returns NextExecute and changes
// nothing.
eCommonResponse OnRes_FinishQuest_Nimbo(Ref_CmdResult cmdResult, FinishQuestRes& res, const Res_NimboSubInfo* subInfo,
                                        const ScreenLock::Offer& wait) {
    CDUser* me = CDUser::Mine();
    const bool isInBook = VtUtil::IsExistModeNow({eVtUIMode::Quest});
    if (cmdResult == Ref_CmdResult::FAIL_TO_GIVE_ORRIN_EMOTICON) {
        VtString::MsgBox(Ref_MessageBox::Orrin_Emoticon_Give_Error);
        if (isInBook) VtUIMode::End(eVtUIMode::Quest, VtUIMode::useWindowTask);
        return eCommonResponse::PassThrough;
    }
    if (cmdResult != Ref_CmdResult::SUCCESS || !me) return eCommonResponse::NextExecute;
    auto done = std::make_shared<FinishedQuest>();
    // Must come before ApplyFinishedQuest, which removes the quest from the book. The shared
    // pointer keeps the quest for the hand-in effect; if the book doesn't know the quest, it is
    // null and the effect is skipped.
    done->quest = me->Quest->GetQuestInfo(res.finishedQuestId);
    // The PacketWait of _CompleteFinishQuestReq ends with that routine. Taking the wait over here
    // lets it last until the result routine gives it up. The error paths above return earlier and
    // leave it with the request.
    done->wait = wait.Take();
    done->levelUps = CDLevelUpResult::Take(subInfo);
    ApplyFinishedQuest(*me, res, *done);
    QueueResult(done, isInBook);
    return eCommonResponse::PassThrough;
}

// Works for the live reply and the developer mode's reply, because both have givenRewards,
// userLevel and userExp. No hand-in effect has to be awaited, so the window is closed and the
// result filled directly, without a queued routine.
void TakeExtraReward(CDUser& me, int32_t groupId, const auto& res, FinishedQuest& done) {
    me.Quest->RemoveQuestRewardExtra(groupId);
    done.Take(me, res.givenRewards, res.userLevel, res.userExp);
    VtUIMode::End(eVtUIMode::Quest_Retention, VtUIMode::useWindowTask);
    if (VtUIWindowQuestRetentionResult* result = VtUIMode::WindowQuestRetentionResult())
        result->SetQuestRewardExtra(done);
    done.QueueFollowUps(VtUIMode::WindowQuestRetentionResult());
}

eCommonResponse OnRes_CompleteQuestRewardExtra_Nimbo(Ref_CmdResult cmdResult, CompleteQuestRewardExtraRes& res,
                                                     const Res_NimboSubInfo* subInfo, int32_t groupId) {
    CDUser* me = CDUser::Mine();
    if (cmdResult != Ref_CmdResult::SUCCESS || !me) return eCommonResponse::NextExecute;
    FinishedQuest done;
    done.levelUps = CDLevelUpResult::Take(subInfo);
    TakeExtraReward(*me, groupId, res, done);
    return eCommonResponse::PassThrough;
}

// Requests of the developer mode. Their replies report the changed quests, as the server's replies do.

REQ_QUEST_STEP_COMPLETE AskForStep(int32_t questId, int32_t stepId, bool isPaid) {
    // The same request serves both cases: _DoQuest passes false for a reported step, and
    // _CompleteQuestStepUsingMoneyReq passes true for a paid one.
    REQ_QUEST_STEP_COMPLETE req;
    req.QuestID = questId;
    req.StepID = stepId;
    req.IsPass = isPaid;
    return req;
}

// Takes the id from the request, because the reply's content isn't used.
void OnRes_QuestCheck_Client(CDUser& me, const RES_QUEST_INFO&, int32_t questId) { me.Quest->ReadQuest(questId); }

void Res_QuestStepComplete_Client(CDUser& me, const RES_QUEST_STEP_COMPLETE& res) {
    me.Profile->PaymentPrice(res.PriceType, res.PriceValue, false);
    me.Inventory->SetByModifiedInfo(res.InventoryModifiedInfo.Get());
    me.LateUpdateInfo();
}

// Finishing one quest of a group closes the others. The reply doesn't name them, so this removes them from the book.
void RemoveOthersOfGroup(CDQuest& book, int32_t questId) {
    const Row<DBC_QuestInfoTable> done = DBC_QuestInfoTable::GetData(questId, false);
    // Group 0 means that the quest has no group. Without this check, finishing such a quest would
    // remove all other quests without a group. For example, if quests 41, 42 and 43 share group 7,
    // finishing 42 removes 41 and 43; the call for 42 itself finds it already gone.
    if (!done || done->QuestGroupId == 0) return;
    for (const Row<DBC_QuestInfoTable> other : DBC_QuestInfoTable::GetAll())
        if (other->QuestGroupId == done->QuestGroupId) book.RemoveQuest(other->QuestId);
}

// Does for the developer mode what OnRes_FinishQuest_Nimbo and ApplyFinishedQuest do for the live
// server. Here the reply brings the new profile, level and inventory changes, which are set
// directly.
void Res_QuestComplete_Client(CDUser& me, const RES_QUEST_COMPLETE& res, const ScreenLock::Offer& wait) {
    auto done = std::make_shared<FinishedQuest>();
    done->quest = me.Quest->GetQuestInfo(res.CompleteID);
    done->wait = wait.Take();
    done->developerLevelUp = CDLevelUpResult::Take(res);
    // Comes before the zone check below, which reads done->zoneId.
    if (res.RewardInfo) done->SetRewards(*res.RewardInfo);
    me.Quest->RemoveQuest(res.CompleteID);
    RemoveOthersOfGroup(*me.Quest, res.CompleteID);
    me.Profile->SetByDB(res.Profile);
    if (res.LevelInfo) me.LevelInfo->SetByDB(*res.LevelInfo);
    me.Inventory->SetByModifiedInfo(res.InventoryModifiedInfo.Get(), me.PostBox.get());
    // Without a new zone, or if the player's home has no field for it, nothing is unlocked.
    // Otherwise, the zone is marked as opened and the field's objects are updated from the reply.
    if (const auto field = done->zoneId != 0 ? me.Home->GetFieldByZoneID(done->zoneId) : nullptr) {
        if (const auto zone = me.Home->GetZone(done->zoneId)) zone->ZoneState = eVtZoneState::Opened;
        field->UpdateByUnLockFieldObjects(res.UnLockedFieldObjects);
    }
    me.LateUpdateInfo();
    QueueResult(done, VtUtil::IsExistModeNow({eVtUIMode::Quest}));
}

void Res_CompleteQuestRewardExtra_Client(CDUser& me, const RES_COMPLETE_QUEST_REWARD_EXTRA& res, int32_t groupId) {
    me.Inventory->SetByModifiedInfo(res.InventoryModifiedInfo.Get(), me.PostBox.get());
    FinishedQuest done;
    done.developerLevelUp = CDLevelUpResult::Take(res);
    TakeExtraReward(me, groupId, res, done);
}

}  // namespace

Routine VtRequest::_DoQuest(int32_t stepid, DoQuestReq_Type type) {
    const PacketWait wait(eVtLock::CheckOnce);
    if (IsDeveloperMode()) {
        // The developer request needs the quest's id as well, so it is read from the step's row.
        // For an unknown step, nothing is sent.
        const Row<DBC_QuestStepTable> step = DBC_QuestStepTable::GetData(stepid, true);
        if (step)
            co_await VtNetwork::Request(AskForStep(step->QuestId, stepid, false),
                                        OnSuccess(Res_QuestStepComplete_Client));
    }
    if (!IsLive()) co_return;
    DoQuestReq req;
    req.stepId = stepid;
    req.type = type;
    co_await VtNetwork::RequestNimbo(req, OnSuccess(OnRes_DoQuest_Nimbo));
}

Routine VtRequest::_CompleteQuestStepUsingMoneyReq(int32_t QuestID, int32_t StepID) {
    const PacketWait wait(eVtLock::CheckOnce);
    if (IsDeveloperMode())
        co_await VtNetwork::Request(AskForStep(QuestID, StepID, true), OnSuccess(Res_QuestStepComplete_Client));
    if (!IsLive()) co_return;
    CompleteQuestStepUsingMoneyReq req;
    req.questId = QuestID;
    req.questStepId = StepID;
    // The handler also gets the request, because the statistics need both the request and the
    // reply.
    co_await VtNetwork::RequestNimbo(req, OnSuccess(OnRes_CompleteQuestStepUsingMoney_Nimbo, req));
}

Routine VtRequest::_CompleteFinishQuestReq(int32_t QuestID) {
    const PacketWait wait(eVtLock::CheckOnce);
    if (IsDeveloperMode()) {
        REQ_QUEST_COMPLETE req;
        req.QuestID = QuestID;
        co_await VtNetwork::Request(req, OnSuccess(Res_QuestComplete_Client, wait.ForHandler()));
    }
    if (!IsLive()) co_return;
    FinishQuestReq req;
    req.questId = QuestID;
    // The handler is passed without OnSuccess, because it must also see the failed replies: one of
    // them has its own message.
    co_await VtNetwork::RequestNimbo(req, {OnRes_FinishQuest_Nimbo, wait.ForHandler()});
}

Routine VtRequest::_ReadQuestReq(int32_t QuestID) {
    const CDUser* me = CDUser::Mine();
    const std::shared_ptr<CDQuestInfo> quest = me ? me->Quest->GetQuestInfo(QuestID) : nullptr;
    // Returns before the PacketWait is created, so opening a quest that was already read neither
    // waits nor sends a request.
    if (!quest || !quest->IsNew) co_return;
    const PacketWait wait(eVtLock::CheckOnce);
    if (IsDeveloperMode()) {
        REQ_QUEST_CHECK req;
        req.QuestID = QuestID;
        co_await VtNetwork::Request(req, OnSuccess(OnRes_QuestCheck_Client, QuestID));
    }
    if (!IsLive()) co_return;
    ReadQuestReq req;
    req.questId = QuestID;
    co_await VtNetwork::RequestNimbo(req, OnSuccess(OnRes_ReadQuest_Nimbo));
}

// Has no request for the developer mode. Unless the server is live, it does nothing.
Routine VtRequest::_ResetQuest(int32_t QuestID) {
    const PacketWait wait(eVtLock::CheckOnce);
    if (!IsLive()) co_return;
    ResetQuestReq req;
    req.questId = QuestID;
    co_await VtNetwork::RequestNimbo(req, OnSuccess(OnRes_ResetQuest_Nimbo));
}

// QuestIds is taken by value, so the list belongs to the routine and outlives the caller's list
// during the co_await.
Routine VtRequest::_CompleteQuestRewardExtra(int32_t RewExtraGroupId, List<int32_t> QuestIds) {
    const PacketWait wait(eVtLock::CheckOnce);
    if (IsDeveloperMode()) {
        REQ_COMPLETE_QUEST_REWARD_EXTRA req;
        req.rewExtraGroupId = RewExtraGroupId;
        // Copied, not moved, because the live request below uses the list, too.
        req.questId = QuestIds;
        co_await VtNetwork::Request(req, OnSuccess(Res_CompleteQuestRewardExtra_Client, RewExtraGroupId));
    }
    if (!IsLive()) co_return;
    CompleteQuestRewardextraReq req;
    req.rewExtraGroupId = RewExtraGroupId;
    req.questId = std::move(QuestIds);
    // The group's id goes along from the request, since TakeExtraReward needs it to remove the
    // group's entry from the book.
    co_await VtNetwork::RequestNimbo(req, {OnRes_CompleteQuestRewardExtra_Nimbo, RewExtraGroupId});
}
