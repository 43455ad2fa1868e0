// The player's messenger friends, and what the platform offers, on the way through start-up.
#include "platform/social/VtOrrinFriendInfo.h"
#include "platform/VtPlatformMgr.h"
#include "startup/GameRooms.h"
#include "ui/common/VtUIBackButtonHandler.h"

namespace {

// The initializer fills the hooks during static initialization. The platform is looked up again on
// each call, because it may not exist yet.
const bool isInstalled = [] {
    SocialRoom::loadFriends = [] {
        // This runs before the platform check, so the list is cleared even when there is no
        // platform to start a new request.
        VtOrrinFriendInfo::Get().Clear();
        if (VtPlatformMgr* platform = VtPlatformMgr::Get())
            platform->Start(platform->SetOrrinFriendInfosWhenStartProcess());
    };
    SocialRoom::getSharePromotions = [] {
        if (VtPlatformMgr* platform = VtPlatformMgr::Get()) platform->Start(platform->GetTodayOrrinSharePromotions());
    };
    SocialRoom::checkChannelFriend = [] {
        if (VtPlatformMgr* platform = VtPlatformMgr::Get()) platform->CheckOrrinChannelFriend();
    };
    SocialRoom::areFriendsKnown = [] { return VtOrrinFriendInfo::Get().IsResponseDone(); };
    // Without a platform the caller gets an empty Routine instead of a running one.
    SocialRoom::startingPromotion = [](Ref<VtTaskGroup> group) {
        VtPlatformMgr* platform = VtPlatformMgr::Get();
        return platform ? platform->_StartingPromotion(group) : Routine();
    };
    // Without a platform the answer is false, as if no promotion was shown.
    VtUIBackButtonHandler::showEndingPromotion = [] {
        VtPlatformMgr* platform = VtPlatformMgr::Get();
        return platform && platform->DoEndingPromotion();
    };
    return true;
}();

}  // namespace
