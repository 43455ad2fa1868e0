/*
 * Loads the data for the ranking window in two steps. The members' response is ranked and then
 * triggers the request for the guilds, whose response opens the window. While IsLive is false,
 * neither request is sent.
 */
#include "game/guild/ranking/VtRequestGuildRanking.h"

#include "core/tasks/VtTask.h"
#include "game/channel/VtGuildMgr.h"
#include "game/guild/ranking/VtUIWindowGuildRankingPopup.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "generated/enums/eSummaryLog.h"
#include "ui/window/VtUIMode.h"

namespace {

void OnRes_GetGuildMemberForRanking_Nimbo(CDUser&, const GetGuildInfoRes& res) {
    // Stored first, because the window later reads the guild's name, level and mark from
    // VtGuildMgr.
    if (VtGuildMgr* hall = VtGuildMgr::Get(); hall && res.guildProfile) hall->SetGuildInfo(*res.guildProfile);
    if (!res.guildMembers.IsNone())
        if (VtUIWindowGuildRankingPopup* window = VtUIMode::WindowGuildRankingPopup())
            window->SetMemberRank(res.guildMembers);
    // Runs even if the response has no member list, so the guild ranking can still open.
    VtTask::Request(VtRequest::_GetGuildRank());
}

void Res_GetGuildRank_Nimbo(CDUser&, const GetGuildRankRes& res) {
    // Without a list the window isn't opened at all.
    if (res.rankList.IsNone()) return;
    if (VtUIWindowGuildRankingPopup* window = VtUIMode::WindowGuildRankingPopup())
        window->OnShowWindow(res.rankList, res.myGuildRank ? *res.myGuildRank : GuildRank());
}

}  // namespace

Routine VtRequest::_Get_Guild_Member_List_For_Ranking(Text guildId) {
    const PacketWait wait(eVtLock::CheckOnce);
    if (!IsLive()) co_return;
    GetGuildInfoReq req;
    req.guildId = guildId;
    co_await VtNetwork::RequestNimbo(req, OnSuccess(OnRes_GetGuildMemberForRanking_Nimbo));
    VtPlatformMgr::Write_SummaryLog(eSummaryLog::socialAction_clickFriendList);
}

Routine VtRequest::_GetGuildRank() {
    const PacketWait wait(eVtLock::_GetGuildRanking);
    if (IsLive()) co_await VtNetwork::RequestNimbo(GetGuildRankReq(), OnSuccess(Res_GetGuildRank_Nimbo));
}
