/*
 * Stores messenger friends, friends to invite and message errors in dictionaries, and answers
 * questions about a friend by player id. Lookups go from the id to the stored player and then to
 * the messenger profile, and stop where either is missing. A player reset empties everything.
 */
#include "game/platform/social/VtOrrinFriendInfo.h"

#include "core/state/VtGameReset.h"
#include "engine/scene/Clock.h"
#include "game/platform/VtPlatformMgr.h"
#include "generated/enums/eVtLock.h"
#include "ui/common/VtUIGlobalCommon.h"

namespace {

const VtGameReset reset(VtGameReset::Player, [] { VtOrrinFriendInfo::Get().Clear(); });

}  // namespace

VtOrrinFriendInfo& VtOrrinFriendInfo::Get() {
    static VtOrrinFriendInfo instance;
    return instance;
}

bool VtOrrinFriendInfo::IsResponseDone() const {
    const VtPlatformMgr* platform = VtPlatformMgr::Get();
    // Without a platform or a messenger login there is no list to wait for, so the response counts
    // as done.
    return m_IsResponseDone || !platform || !platform->IsIdpOrrin2();
}

Routine VtOrrinFriendInfo::WaitForResponse() {
    constexpr double longest = 5;
    if (Get().IsResponseDone()) co_return;
    const VtUIInputLock lock(eVtLock::OrrinFriendsWaitProcess);
    // Real time limits the wait: a list that comes after two seconds ends it then, a missing one
    // after five.
    const double start = Clock::RealTime();
    while (!Get().IsResponseDone() && Clock::RealTime() - start < longest) co_await NextFrame();
}

// Also sets m_IsResponseDone back to false, so a later messenger login waits again.
void VtOrrinFriendInfo::Clear() { *this = {}; }

void VtOrrinFriendInfo::AddRegiterFriends(const List<PzPlayer>& players) {
    for (const PzPlayer& player : players)
        if (!player.playerId.empty() && !IsOrrinFriend(player.playerId)) RegisterOrrinFriends[player.playerId] = player;
}

void VtOrrinFriendInfo::AddInviteFriends(const List<OrrinProfilePtr>& profiles) {
    for (const OrrinProfilePtr& profile : profiles)
        if (profile && !InviteOrrinFriends.Find(profile->uuid)) InviteOrrinFriends[profile->uuid] = profile;
}

std::string VtOrrinFriendInfo::GetOrrinFriendId(const std::string& playerId) const {
    const PzPlayer* player = GetOrrinFriendInfo(playerId);
    const OrrinProfilePtr profile = player ? GetOrrinProfile(*player) : nullptr;
    return profile ? profile->uuid : std::string();
}

bool VtOrrinFriendInfo::GetOrrinFriendAllowMsg(const std::string& playerId) const {
    const PzPlayer* player = GetOrrinFriendInfo(playerId);
    const OrrinProfilePtr profile = player ? GetOrrinProfile(*player) : nullptr;
    if (!profile) return false;
    // A stored refusal outweighs the profile: even if isAllowedMessage is true, a uuid stored with
    // MessageBlocked gives false.
    const bool hasRefused =
        !profile->uuid.empty() && IsContainFriendByErrorCode(profile->uuid, PzResultCode::MessageBlocked);
    return profile->isAllowedMessage && !hasRefused;
}

bool VtOrrinFriendInfo::IsContainFriendByErrorCode(const std::string& uuid, int32_t code) const {
    const int32_t* known = ResCodeOrrinFriends.Find(uuid);
    return known && *known == code;
}

void VtOrrinFriendInfo::AddOrrinFriendByErrorCode(const std::string& uuid, int32_t code) {
    if (!ResCodeOrrinFriends.Find(uuid)) ResCodeOrrinFriends[uuid] = code;
}
