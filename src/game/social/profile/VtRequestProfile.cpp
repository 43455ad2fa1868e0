/*
 * Loads a profile from the server and passes the reply to the window that shows it. Each routine
 * builds a request, waits for the reply and leaves the display to a handler from the unnamed
 * namespace. IsLive() decides which request and handler are used, because the live server and the
 * developer mode answer with different types. On the live server, the id of an NPC sends no
 * profile request and leads to a question about a visit instead.
 */
#include "game/social/profile/VtRequestProfile.h"

#include "data/text/VtString.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "game/social/friends/CDFriend.h"
#include "game/social/friends/NimboFriendInfo.h"
#include "game/social/friends/VtUtilFriend.h"
#include "game/social/profile/VtUIWindowPopupFriendProfile.h"
#include "game/social/profile/VtUIWindowPopupProfile.h"
#include "game/social/visit/CDFriendHome.h"
#include "game/social/visit/VtRequestVisit.h"
#include "generated/data/DBC_NpcData.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Type_MessageBoxResult.h"
#include "generated/net/localaccount.h"
#include "generated/net/player.h"
#include "ui/window/VtUIMode.h"

namespace {

void Res_NpcVisit(const std::string& npcId, Type_MessageBoxResult result) {
    // Any other answer ends here, so neither the log entry nor the visit happens without consent.
    if (result != Type_MessageBoxResult::OkYes) return;
    VtPlatformMgr::Write_SummaryLog(eSummaryLog::socialAction_clickGmThumbnail);
    VtRequest::UserVisit(npcId);
}

std::string GetNpcName(const std::string& npcId) {
    // If no row has this id, the name is empty and the question is shown without one.
    for (const Row<DBC_NpcData> npc : DBC_NpcData::GetAll())
        if (npc->NpcPlayerId == npcId) return npc->GetNpcName();
    return "";
}

void OfferNpcVisit(const std::string& npcId, std::string name) {
    // There is nothing to ask if the player is already at this NPC's home.
    if (CDFriendHome::IsVisiting(npcId)) return;
    if (name.empty()) name = GetNpcName(npcId);  // many callers don't know the name
    // The lambda holds its own copy of the id, because it may run after this function has
    // returned.
    const auto answered = [npcId](VtUIMessageBox*, Type_MessageBoxResult result) { Res_NpcVisit(npcId, result); };
    VtString::MsgBox(Ref_MessageBox::Npc_Field_Visit_Ask, {answered}, name);
}

eCommonResponse OnRes_GetFriendProfile_Nimbo(Ref_CmdResult cmdResult, GetFriendInfoRes& res, bool IsMyVisitor) {
    // These two results are handled here with a message of their own. Other failures return
    // NextExecute and show nothing here.
    const bool hasLeft = cmdResult == Ref_CmdResult::LEAVED_PLAYER || cmdResult == Ref_CmdResult::UNKNOWN_USER;
    if (cmdResult != Ref_CmdResult::SUCCESS && !hasLeft) return eCommonResponse::NextExecute;
    // A successful reply without a profile gets the same message as a player who has left.
    // Otherwise the popup receives its own copy of the friend's data, so it doesn't depend on the
    // lifetime of res.
    if (hasLeft || !res.friendInfo || !res.friendInfo->profile)
        VtString::MsgBox(Ref_MessageBox::User_Profile_Cannot_Open);
    else if (VtUIWindowPopupFriendProfile* popup = VtUIMode::WindowFriendProfile())
        popup->ShowNimboFriendProfileWindow(std::make_shared<NimboFriendInfo>(*res.friendInfo), res.todayVisitCount,
                                            res.equipedDressroomItems, IsMyVisitor);
    return eCommonResponse::PassThrough;
}

void Res_GetUserProfile(CDUser&, const RES_GET_USER_PROFILE& res) {
    // The window is only looked up if the reply has a friend. Without either of them, nothing is
    // shown.
    VtUIWindowPopupFriendProfile* popup = res.friend_ ? VtUIMode::WindowFriendProfile().Get() : nullptr;
    if (popup) popup->ShowFriendProfileWindow(*res.friend_);
}

void OnRes_GetProfile_Nimbo(CDUser&, const GetFriendInfoRes& res) {
    VtUIWindowPopupProfile* popup = res.friendInfo ? VtUIMode::WindowProfile().Get() : nullptr;
    if (popup) popup->ShowProfileWindow(*res.friendInfo, res.todayVisitCount);
}

void Res_ProfileUpdate(CDUser&, const RES_PROFILE_UPDATE& res) {
    VtUIWindowPopupProfile* popup = res.dbProfile ? VtUIMode::WindowProfile().Get() : nullptr;
    if (popup) popup->ShowProfileWindow(*res.dbProfile, res.VisitFriendInfo);
}

void ReportOpened(const std::string& playerId) {
    const CDFriend& friends = *CDFriend::Get();
    const CDFriend::Friend followed = friends.GetNimboFriendInfo(playerId);
    // The order decides for a player who is both recommended and a friend: only the recommendation
    // is logged. For a player who is neither, nothing is logged.
    if (friends.IsRecommandFriend(playerId))
        VtPlatformMgr::Write_SummaryLog(eSummaryLog::socialAction_clickRecommandFriend);
    else if (followed && followed->IsFriend())
        VtPlatformMgr::Write_SummaryLog(eSummaryLog::socialAction_clickFriendThumbnail);
}

}  // namespace

Routine VtRequest::_GetUserProfile(std::string playerId, std::string NickName, bool IsMyVisitor) {
    PacketWait wait(eVtLock::CheckOnce);
    if (!IsLive()) {
        REQ_GET_USER_PROFILE req;
        // The developer mode finds the player by nickname and ignores playerId.
        req.UserName = NickName;
        co_await VtNetwork::Request(req, OnSuccessOrOffline(Res_GetUserProfile));
        co_return;
    }
    // The test finds "npc" anywhere in the id, not just at its start.
    if (playerId.find("npc") != std::string::npos) {
        OfferNpcVisit(playerId, NickName);
    } else if (VtUtil::MayOpenProfile(playerId)) {
        GetFriendInfoReq req;
        req.objectPlayerId = playerId;
        // The handler is passed without OnSuccess, because it must also see the results for
        // players who have left.
        co_await VtNetwork::RequestNimbo(req, {OnRes_GetFriendProfile_Nimbo, IsMyVisitor});
        ReportOpened(playerId);
    }
}

Routine VtRequest::_Profile_Update() {
    const PacketWait wait(eVtLock::CheckOnce);
    if (IsLive()) {
        GetFriendInfoReq req;
        // The player's own profile comes through the same request as a friend's, with the player's
        // own id. Only the handler differs.
        req.objectPlayerId = VtNetwork::m_userID;
        co_await VtNetwork::RequestNimbo(req, OnSuccess(OnRes_GetProfile_Nimbo));
    } else {
        co_await VtNetwork::Request(REQ_PROFILE_UPDATE(), OnSuccessOrOffline(Res_ProfileUpdate));
    }
}
