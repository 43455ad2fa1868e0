/*
 * Applies a cool-down to repeated invitations, with records kept per user ID and then per friend.
 * IsPossibleLocalInvite has to run before AddLocalInviteInfo, because it removes the expired
 * record that would otherwise make the new one fail.
 */
#include "core/files/VtUtilInvite.h"

#include "core/files/VtGlobalLocalDBMgr.h"
#include "core/settings/VtServerConstants.h"
#include "core/state/VtNetworkState.h"

using Days = std::chrono::days;

bool VtUtil::AddLocalInviteInfo(const std::string& friendId, bool isOneDay) {
    VtGlobalLocalDBMgr* store = VtGlobalLocalDBMgr::Get();
    if (!store) return false;
    Date sent = VtNetworkState::PacketRecvServerTime;
    // Backdates the record so that the usual check ends early: with a wait of 7 days, it is stored
    // 6 days back and expires after one.
    if (isOneDay) sent -= Days(VtServerConstants::Get().ORRIN_INVITE_WAIT_TIME_DAY() - 1);
    if (!store->InviteInfos()[VtNetworkState::m_userID].Add(friendId, sent.ToUnixMilliseconds())) return false;
    store->SaveInviteInfo();
    return true;
}

bool VtUtil::IsPossibleLocalInvite(const std::string& friendId) {
    VtGlobalLocalDBMgr* store = VtGlobalLocalDBMgr::Get();
    if (!store || friendId.empty()) return false;
    Dict<Text, int64_t>* sent = store->InviteInfos().Find(VtNetworkState::m_userID);
    const int64_t* time = sent ? sent->Find(friendId) : nullptr;
    if (!time) return true;
    Date again = Date::FromUnixMilliseconds(*time) + Days(VtServerConstants::Get().ORRIN_INVITE_WAIT_TIME_DAY());
    // At exactly the end of the wait, the friend is still blocked.
    if (again >= VtNetworkState::PacketRecvServerTime) return false;
    sent->Remove(friendId);
    return true;
}
