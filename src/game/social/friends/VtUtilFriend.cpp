/*
 * Answers questions about other players from the block lists in CDFriend and from stored login and
 * visit times. The times are measured against the server's clock as VtNetworkState calculates it.
 * CountDaysSince supplies the number of days that GetLastVisitText turns into words.
 */
#include "game/social/friends/VtUtilFriend.h"

#include "core/settings/VtServerConstants.h"
#include "core/state/VtNetworkState.h"
#include "core/time/VtUtilTime.h"
#include "data/text/VtString.h"
#include "game/server/IsLive.h"
#include "game/social/friends/CDFriend.h"
#include "generated/enums/Ref_GameString.h"
#include "generated/enums/Ref_MessageBox.h"
#include "net/VtNetConstants.h"

bool VtUtil::IsBlockOrBlocker(const std::string& playerId) {
    const CDFriend* lists = CDFriend::Get().get();
    // Nimbo block lists are used when IsLive() holds, the other pair otherwise. Either direction
    // of a block is enough.
    if (IsLive()) return lists->IsBlockNimboFriend(playerId) || lists->IsBlockerNimboFriend(playerId);
    return lists->IsBlockFriend(playerId) || lists->IsBlockMeFriend(playerId);
}

bool VtUtil::MayOpenProfile(const std::string& playerId) {
    const CDFriend* lists = CDFriend::Get().get();
    const bool isBlocked = lists->IsBlockNimboFriend(playerId);
    if (!isBlocked && !lists->IsBlockerNimboFriend(playerId)) return true;
    // If both players have blocked each other, the player's own block decides which message
    // appears.
    VtString::MsgBox(isBlocked ? Ref_MessageBox::Block_User_Profile_Failed : Ref_MessageBox::User_Profile_Cannot_Open);
    return false;
}

bool VtUtil::HasPlayedLately(int64_t lastLoginTime) {
    const TimeSpan away = std::chrono::days(VtServerConstants::Get().USER_SLEEPING_TIME_DAY());
    return UnixTimeStampToDateTime(lastLoginTime) + away >= VtNetworkState::CalculateServerUtcNow();
}

int32_t VtUtil::CountDaysSince(int64_t visitTime) {
    if (visitTime == 0) return 0;
    const TimeSpan dayStart = std::chrono::hours(VtServerConstants::Get().DAILY_RESET_TIME());
    // Moving the time back by the reset hour makes a game day start at midnight. With a reset at
    // 5:00, a visit at 4:00 on the 10th counts as the 9th, so at 6:00 on the 10th one day has
    // passed.
    const auto gameDay = [&](Date korean) { return (korean - dayStart).StartOfDay(); };
    const TimeSpan passed =
        gameDay(VtNetworkState::CalculateServerKstNow()) - gameDay(UnixTimeStampToKstTime(visitTime));
    // A visit time ahead of the calculated server time would give a negative number, so it becomes
    // 0.
    return std::max(0, int32_t(std::chrono::duration_cast<std::chrono::days>(passed).count()));
}

std::string VtUtil::GetLastVisitText(int32_t days) {
    if (days < 1) return VtString::Get(Ref_GameString::Visit_Today_String);
    return VtString::Get(days < VtNetConstants::Visit_DaysLater ? Ref_GameString::Visit_OtherDay_String
                                                                : Ref_GameString::Visit_DaysLater_String);
}
