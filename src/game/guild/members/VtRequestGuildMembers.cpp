/*
 * Sends the two requests and applies their answers. Each routine holds a PacketWait until it ends,
 * and sends nothing unless IsLive() is true. The handlers store the received members or items
 * first, and then refresh the guild window, but only if it is shown.
 */
#include "game/guild/members/VtRequestGuildMembers.h"

#include "data/text/VtString.h"
#include "game/guild/members/VtUIWindowGuild.h"
#include "game/guild/members/VtUIWindowGuildAttendResult.h"
#include "game/items/CDInventory.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/player/CDProfile.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "generated/enums/eSummaryLog.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/net/guild.h"
#include "generated/net/items.h"
#include "ui/window/VtUIMode.h"

namespace {

void OnRes_GetGuildMember_Nimbo(CDUser&, const GetGuildMembersRes& res) {
    // An answer without a member list leaves CDGuild as it was, and the window then lists the
    // members already held there.
    if (!res.guildMemberList.IsNone()) CDGuild::Get()->SetGuildInfo(res.guildMemberList);
    if (VtUIWindowGuild* window = VtUIMode::WindowGuildMain().IfShown()) window->ShowGuildWindow();
}

void OnRes_GuildAttend_Nimbo(CDUser& me, const AttendGuildRes& res) {
    me.Inventory->SetByModifiedInfo(res.stackItemInfo.Get());
    if (VtUIWindowGuild* window = VtUIMode::WindowGuildMain().IfShown()) window->SetGuildList(true);
    // The first reward is for the day. If there is a second one, it is for a full week or month.
    const List<int32_t>& rewards = res.receivedGuildRewardIds;
    // Without a reward, the profile's flag stays as it is and no result window opens.
    if (rewards.empty()) return;
    me.Profile->SetIsTodayAttend(true);
    if (rewards.size() == 1) VtString::MsgBox(Ref_MessageBox::Attend_Completed);
    // A single reward is shown from row 1 of GuildReward, not by the received id; {1, 5} shows row
    // 5. This must come before ShowResultWindow, which reads the stored reward.
    CDGuildAttendResult::Get()->SetAttendReward(rewards.size() == 1 ? 1 : rewards[1]);
    if (VtUIWindowGuildAttendResult* window = VtUIMode::WindowGuildAttendResult())
        window->ShowResultWindow(int32_t(rewards.size()));
}

}  // namespace

Routine VtRequest::_Get_Guild_List(Text guildId) {
    const PacketWait wait(eVtLock::CheckOnce);
    if (!IsLive()) co_return;
    GetGuildMembersReq req;
    req.targetGuildId = guildId;
    co_await VtNetwork::RequestNimbo(req, OnSuccess(OnRes_GetGuildMember_Nimbo));
    VtPlatformMgr::Write_SummaryLog(eSummaryLog::socialAction_clickFriendList);
}

Routine VtRequest::_Attend_GuildMember() {
    const PacketWait wait(eVtLock::CheckOnce);
    if (IsLive()) co_await VtNetwork::RequestNimbo(AttendGuildReq(), OnSuccess(OnRes_GuildAttend_Nimbo));
}
