#include "game/pet/expedition/VtRequestExpedition.h"

#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "game/analytics/VtTrackingMgr.h"
#include "game/items/CDInventory.h"
#include "game/pet/expedition/CDAirBalloon.h"
#include "game/pet/expedition/CDVoyage.h"
#include "game/pet/expedition/VtUIWindowAirBalloonMain.h"
#include "game/pet/expedition/VtUIWindowExploreCountReward.h"
#include "game/pet/expedition/VtUIWindowExploreRanking.h"
#include "game/pet/expedition/VtUIWindowExploreResult.h"
#include "game/pet/expedition/VtUIWindowVoyageMain.h"
#include "game/pet/house/CDPetHouse.h"
#include "game/player/CDProfile.h"
#include "game/player/Wallets.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "game/sound/VtUISoundManager.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/eVtUISound.h"
#include "generated/enums/Ref_UIString.h"
#include "generated/net/items.h"
#include "generated/net/localprogress.h"
#include "generated/net/pet.h"
#include "generated/net/player.h"
#include "net/RewardColumns.h"
#include "ui/window/VtUIMode.h"

namespace {

using VtRequest::OnSuccess;

// Many handlers are templates, because the live service and the developer mode send the same data in different types.

VtUIWindowExploreResult* ResultOf(ExpeditionKind kind) {
    if (kind == ExpeditionKind::Voyage) return VtUIMode::WindowVoyExploreResultPopup().Get();
    return VtUIMode::WindowExploreResultPopup().Get();
}

List<Reward> ToRewards(const std::vector<SeasonReward::Item>& items) {
    List<Reward> rewards = List<Reward>::Empty();
    for (const auto& [itemId, count] : items)
        if (const Reward reward = MakeItemReward(itemId, count); reward.rewardType != 0) rewards.push_back(reward);
    return rewards;
}

// Stores the reply's money and items. The returned RewardFlight lets the rewards' icons fly to the HUD.
template <class RES>
RewardFlight TakeGains(CDUser& me, const RES& res, const List<Reward>& rewards) {
    RewardFlight gains;
    for (const Reward& reward : rewards)
        if (reward.rewardType != Reward::REWARD_TYPE_ITEM ||
            HasArrived(reward.itemId, res.stackItemInventory.Get(), res.dressroomItemInventory.Get()))
            gains.Add(ToFlight(reward));
    SetWallet(me, res.money);
    me.Inventory->SetByModifiedInfo(res.stackItemInventory.Get());
    me.Inventory->SetByModifiedInfo(res.dressroomItemInventory.Get());
    me.LateUpdateInfo();
    return gains;
}

// Handlers of the replies to the requests that send out a crew

template <class RES>
void OnResGoVoyExpedition(CDUser& me, const RES& res) {
    SetWallet(me, res.money);
    if (res.expedition) me.Profile->SetByDB(res.expedition);
    if (VtUIWindowVoyageMain* window = VtUIMode::WindowVoyageMain().IfShown()) window->UpdateInfo();
}

void Res_GoHabExpedition(CDUser& me, const GoHabExpeditionRes& res) {
    SetWallet(me, res.money);
    if (res.expedition) {
        me.Profile->SetByDB(res.expedition);
        me.PetHouse->UpdatePetTakePareHEState(res.expedition->memberList, true);
    }
    if (VtUIWindowAirBalloonMain* window = VtUIMode::WindowAirBalloonMain().IfShown()) window->UpdateInfo();
}

// Returns a handler that shows `words` if the season is over, and otherwise calls `handler`.
template <class RES>
VtNimboEvent<RES> UnlessSeasonIsOver(Ref_UIString words, VtNimboEvent<RES> handler) {
    return [=](Ref_CmdResult cmdResult, RES& res, const Res_NimboSubInfo* subInfo) {
        if (cmdResult != Ref_CmdResult::HAB_NOT_ON_SEASON) return handler.call(cmdResult, &res, subInfo);
        VtString::MsgBoxOk(VtString::Get(words));
        return eCommonResponse::PassThrough;
    };
}

// Handlers of the replies to the requests that complete an expedition

template <class RES>
void Welcome(CDUser& me, const RES& res, CDExpedition& expedition) {
    const List<Reward> rewards = ToRewards({{expedition.rewardItemId(), expedition.rewardItemCount()}});
    RewardFlight gains = TakeGains(me, res, rewards);
    if (res.developPoint > 0) expedition.SetSeasonDevelopPoint(res.developPoint);  // 0 if the reply has no points
    if (VtUIWindowExploreResult* result = ResultOf(expedition.kind)) result->CompleteExplore(rewards, gains);
}

template <class RES>
void OnResCompleteVoyExpedition(CDUser& me, const RES& res) {
    CDVoyage& voyage = *CDVoyage::Get();
    Welcome(me, res, voyage);
    if (res.userVoySeasonRecord) me.Profile->SetByDB(res.userVoySeasonRecord);
    me.Profile->SetByDB(Box<UserVoyExpedition>());
    if (VtUIWindowVoyageMain* window = VtUIMode::WindowVoyageMain().IfShown()) {
        window->UpdateInfo(&res.members);
        VtTask::Request(VtRequest::_GetVoyEPointRank(false));  // the new points may have changed the player's rank
    }
    voyage.Refresh();
    if (VtUISoundManager* sounds = VtUISoundManager::Get()) sounds->PlaySound(eVtUISound::TreasureShip_Complete);
}

void Res_CompleteHabExpedition(CDUser& me, const CompleteHabExpeditionRes& res) {
    CDAirBalloon& balloon = *CDAirBalloon::Get();
    Welcome(me, res, balloon);
    if (res.userHabSeasonRecord) me.Profile->SetByDB(res.userHabSeasonRecord);
    me.PetHouse->ChangePetInfoFromList(res.members);
    const List<int64_t> party = balloon.GetExpeditionMemberList();
    me.PetHouse->UpdatePetTakePareHEState(party, false);
    me.Profile->SetByDB(Box<UserHabExpedition>());
    if (VtUIWindowAirBalloonMain* window = VtUIMode::WindowAirBalloonMain().IfShown())
        window->UpdateInfo({party.begin(), party.end()});
    balloon.Refresh();
}

// Handlers of the replies with the ranking

template <class RES>
void OnResGetVoyEPointRank(CDUser&, const RES& res) {
    if (VtUIWindowVoyageMain* window = VtUIMode::WindowVoyageMain().IfShown())
        window->SetRankingData(res.voySeasonRewardId, res.myRank, res.total);
    VtUIWindowVoyExploreRankingPopup* ranking = res.useRank ? VtUIMode::WindowVoyExploreRankingPopup().Get() : nullptr;
    if (ranking) ranking->OnShowWindow(res.rankers, res.voySeasonRewardId, res.myRank);
}

void Res_GetHabEPointRank(CDUser&, const GetHabEPointRankRes& res) {
    if (VtUIWindowExploreRankingPopup* ranking = VtUIMode::WindowExploreRankingPopup())
        ranking->OnShowWindow(res.rankers, res.habSeasonRewardId, res.myRank);
}

// Handlers of the replies with a season's reward

// VtUIWindowExploreCountReward lists the rewards for the player's number of expeditions. Each reward flies to the HUD
// from its row there. Other season rewards are shown in the result window.
template <class RES>
void ShowSeasonReward(CDUser& me, const RES& res, ExpeditionKind kind, int32_t rewardId, SeasonRewardType type) {
    const std::optional<SeasonReward> row = FindSeasonReward(kind, rewardId);
    const List<Reward> rewards = row ? ToRewards(row->items) : List<Reward>::Empty();
    RewardFlight gains = TakeGains(me, res, rewards);
    VtUIWindowExploreCountReward* counts = VtUIWindowExploreCountReward::IfShown(kind);
    if (type == SeasonRewardType::Expedition_Count_Reward && counts) {
        counts->ShowReceived(rewardId, gains);
    } else if (VtUIWindowExploreResult* result = ResultOf(kind)) {
        if (type == SeasonRewardType::Develop_Reward)
            result->CompletePioneer(rewards, gains);
        else
            result->CompleteSeason(rewards, gains);
    }
    CDExpedition::Of(kind).Refresh();
}

template <class RES>
void OnResReceiveVoySeasonReward(CDUser& me, const RES& res, SeasonRewardType type) {
    if (res.userVoySeasonRecord) me.Profile->SetByDB(res.userVoySeasonRecord);
    ShowSeasonReward(me, res, ExpeditionKind::Voyage, res.voySeasonRewardId, type);
    if (IsLive()) VtTrackingMgr::GetVoyPioneerReward();
}

void Res_ReceiveSeasonReward(CDUser& me, const GiveHabSeasonRewardRes& res, SeasonRewardType type) {
    if (res.userHabSeasonRecord) me.Profile->SetByDB(res.userHabSeasonRecord);
    ShowSeasonReward(me, res, ExpeditionKind::Balloon, res.habSeasonRewardId, type);
    VtTrackingMgr::GetHabPioneerReward();
}

// Handlers of the replies with the season's dates and progress

template <class RES>
void OnResGetVoySeasonRecord(CDUser&, const RES& res) {
    if (res.gmVoySeasonRecord) CDVoyage::Get()->SetGMVoySeasonRecord(res.gmVoySeasonRecord);
    if (VtUIWindowVoyageMain* window = VtUIMode::WindowVoyageMain().IfShown())
        window->UpdateInfo();
    else if (!VtUtil::IsExistModeNow({eVtUIMode::Voyage_Main}))  // the ship's window is closed, not just hidden
        VtUIMode::Begin(eVtUIMode::Voyage_Main, VtUIMode::useWindowTask);
}

void Res_GetHabSeasonRecord(CDUser&, const GetGmHabSeasonRecordRes& res) {
    if (res.gmHabSeasonRecord) CDAirBalloon::Get()->SetGMHabSeasonRecord(res.gmHabSeasonRecord);
    if (VtUIWindowAirBalloonMain* window = VtUIMode::WindowAirBalloonMain().IfShown())
        window->UpdateSeason();
    else if (!VtUtil::IsExistModeNow({eVtUIMode::HotAirBalloon_Main}))
        VtUIMode::Begin(eVtUIMode::HotAirBalloon_Main, VtUIMode::useWindowTask);
}

}  // namespace

Routine VtRequest::_GoVoyExpedition(List<int32_t> avataUIds, int32_t leader) {
    const PacketWait wait(eVtLock::_GoVoyExpedition);
    if (IsLive()) {
        GoVoyExpeditionReq req;
        req.members = avataUIds;
        req.leaderAvata = leader;
        co_await VtNetwork::RequestNimbo(req, UnlessSeasonIsOver(Ref_UIString::Title_Voyage_SeasonOff,
                                                                 OnSuccess(OnResGoVoyExpedition<GoVoyExpeditionRes>)));
    } else if (IsDeveloperMode()) {
        REQ_GO_VOY_EXPEDITION req;
        req.members = avataUIds;
        req.leader = leader;
        co_await VtNetwork::Request(req, OnSuccess(OnResGoVoyExpedition<RES_GO_VOY_EXPEDITION>));
    }
}

Routine VtRequest::_GoHabExpedition(List<int64_t> petUIds) {
    const PacketWait wait(eVtLock::_GoHabExpedition);
    if (!IsLive()) co_return;
    GoHabExpeditionReq req;
    req.members = petUIds;
    co_await VtNetwork::RequestNimbo(
        req, UnlessSeasonIsOver(Ref_UIString::Title_AirBalloon_SeasonOff, OnSuccess(Res_GoHabExpedition)));
}

Routine VtRequest::_CompleteVoyExpedition(bool forced) {
    const PacketWait wait(eVtLock::_CompleteVoyExpedtion);
    if (IsLive()) {
        CompleteVoyExpeditionReq req;
        req.forced = forced;
        co_await VtNetwork::RequestNimbo(req, OnSuccess(OnResCompleteVoyExpedition<CompleteVoyExpeditionRes>));
    } else if (IsDeveloperMode()) {
        REQ_COMPLETE_VOY_EXPEDITION req;
        req.forced = forced;
        co_await VtNetwork::Request(req, OnSuccess(OnResCompleteVoyExpedition<RES_COMPLETE_VOY_EXPEDITION>));
    }
}

Routine VtRequest::_CompleteHabExpedition(bool forced) {
    const PacketWait wait(eVtLock::_CompleteHabExpedtion);
    if (!IsLive()) co_return;
    CompleteHabExpeditionReq req;
    req.forced = forced;
    co_await VtNetwork::RequestNimbo(req, OnSuccess(Res_CompleteHabExpedition));
}

Routine VtRequest::_CompleteExpedition(ExpeditionKind kind, bool forced) {
    return kind == ExpeditionKind::Voyage ? _CompleteVoyExpedition(forced) : _CompleteHabExpedition(forced);
}

Routine VtRequest::_GetVoyEPointRank(bool useRank) {
    const PacketWait wait(eVtLock::_GetVoyEPointRank);
    if (IsLive()) {
        GetVoyEPointRankReq req;
        req.useRank = useRank;
        co_await VtNetwork::RequestNimbo(req, OnSuccess(OnResGetVoyEPointRank<GetVoyEPointRankRes>));
    } else if (IsDeveloperMode()) {
        REQ_GET_VOY_EPOINTRANK req;
        req.useRank = useRank;
        co_await VtNetwork::Request(req, OnSuccess(OnResGetVoyEPointRank<RES_GET_VOY_EPOINTRANK>));
    }
}

Routine VtRequest::_GetHabEPointRank() {
    const PacketWait wait(eVtLock::_GetHabEPointRank);
    if (IsLive()) co_await VtNetwork::RequestNimbo(GetHabEPointRankReq(), OnSuccess(Res_GetHabEPointRank));
}

Routine VtRequest::_GetRanking(ExpeditionKind kind) {
    return kind == ExpeditionKind::Voyage ? _GetVoyEPointRank(true) : _GetHabEPointRank();
}

Routine VtRequest::_ReceiveVoySeasonReward(int32_t criterialType) {
    const PacketWait wait(eVtLock::_ReceiveVoySeasonReward);
    const auto type = SeasonRewardType(criterialType);
    if (IsLive()) {
        GiveVoySeasonRewardReq req;
        req.criteriaType = criterialType;
        co_await VtNetwork::RequestNimbo(req, OnSuccess(OnResReceiveVoySeasonReward<GiveVoySeasonRewardRes>, type));
    } else if (IsDeveloperMode()) {
        REQ_GIVE_VOY_SEASON_REWARD req;
        req.criteriaType = criterialType;
        co_await VtNetwork::Request(req, OnSuccess(OnResReceiveVoySeasonReward<RES_GIVE_VOY_SEASON_REWARD>, type));
    }
}

Routine VtRequest::_ReceiveSeasonReward(int32_t criterialType) {
    const PacketWait wait(eVtLock::_ReceiveSeasonReward);
    if (!IsLive()) co_return;
    GiveHabSeasonRewardReq req;
    req.criteriaType = criterialType;
    co_await VtNetwork::RequestNimbo(req, OnSuccess(Res_ReceiveSeasonReward, SeasonRewardType(criterialType)));
}

Routine VtRequest::_ReceiveReward(ExpeditionKind kind, SeasonRewardType type) {
    return kind == ExpeditionKind::Voyage ? _ReceiveVoySeasonReward(int32_t(type))
                                          : _ReceiveSeasonReward(int32_t(type));
}

Routine VtRequest::_GetVoySeasonRecord() {
    const PacketWait wait(eVtLock::_GetVoySeasonRecord);
    if (IsLive())
        co_await VtNetwork::RequestNimbo(GetGmVoySeasonRecordReq(),
                                         OnSuccess(OnResGetVoySeasonRecord<GetGmVoySeasonRecordRes>));
    else
        co_await VtNetwork::Request(REQ_GET_GM_VOY_SEASON_RECORD(),
                                    OnSuccess(OnResGetVoySeasonRecord<RES_GET_GM_VOY_SEASON_RECORD>));
}

Routine VtRequest::_GetHabSeasonRecord() {
    const PacketWait wait(eVtLock::_GetHabSeasonRecord);
    if (IsLive()) co_await VtNetwork::RequestNimbo(GetGmHabSeasonRecordReq(), OnSuccess(Res_GetHabSeasonRecord));
}

Routine VtRequest::_GetSeasonRecord(ExpeditionKind kind) {
    return kind == ExpeditionKind::Voyage ? _GetVoySeasonRecord() : _GetHabSeasonRecord();
}
