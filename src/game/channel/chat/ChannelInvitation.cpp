/*
 * Sorts an invitation by its channel number and takes the player there. Accept answers the
 * player's current channel with a message, leaves numbers above the square's range to the
 * EnterHallOf task, and joins the others through the square's manager. The task refreshes the
 * guild's members before it asks whether the host is one of them.
 */
#include "game/channel/chat/ChannelInvitation.h"

#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "game/channel/VtGuildMgr.h"
#include "game/channel/VtSquareMgr.h"
#include "game/guild/office/CDGuild.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_UIString.h"
#include "generated/net/guild.h"
#include "net/PacketWait.h"

namespace {

void OnRes_GetGuildMembers(CDUser&, const GetGuildMembersRes& res) {
    CDGuild::Get()->SetGuildInfo(res.guildMemberList);
}

Routine EnterHallOf(Text hostId) {
    const PacketWait wait(eVtLock::CheckOnce);
    const CDUser* me = CDUser::Mine();
    if (!me || !IsLive()) co_return;
    if (me->Profile->isJoinedGuild()) {
        GetGuildMembersReq req;
        req.targetGuildId = me->Profile->GuildID();
        // Waits for the answer, so that the host is checked against the new list and not an older
        // one.
        co_await VtNetwork::RequestNimbo(req, VtRequest::OnSuccess(OnRes_GetGuildMembers));
    }
    if (CDGuild::Get()->IsNimboGuild(hostId))
        VtGuildMgr::Get()->GetGuildInfo(false);
    else
        VtString::Notice(VtString::Get(Ref_UIString::Dsc_Chat_Members_Only));
}

}  // namespace

// 9,999,999 still belongs to the square; 10,000,000 is the first number of a hall.
bool ChannelInvitation::IsToHall(int64_t channelId) { return channelId > VtSquareMgr::LastChannel; }

void ChannelInvitation::Accept(int64_t channelId, const Text& hostId) {
    VtChannelMgr* current = VtChannelMgr::Current();
    if (current && current->m_CurChannelID == channelId)
        VtString::MsgBox(Ref_MessageBox::Square01_SameChannelNum);
    else if (IsToHall(channelId))
        VtTask::Request(EnterHallOf(hostId));
    else
        VtSquareMgr::Get()->_ChannelJoin(channelId, current != VtSquareMgr::Get());
}
