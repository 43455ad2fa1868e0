#include "game/social/profile/VtUIWindowPopupFriendProfile.h"

#include "game/NotBuilt.h"
#include "generated/net/items.h"
#include "generated/net/social.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowPopupFriendProfile, VtUIWindow)

void VtUIWindowPopupFriendProfile::ShowNimboFriendProfileWindow(std::shared_ptr<NimboFriendInfo> friendInfo,
                                                                int32_t todayVisitCount,
                                                                const List<UserDressroomItem>& equipedDressroomItems) {
    NotBuilt();
}

void VtUIWindowPopupFriendProfile::ShowFriendProfileWindow(const VtFriendInfo& friendInfo) { NotBuilt(); }

void VtUIWindowPopupFriendProfile::UpdateByEditFriend(const Text& FriendId, eEditState EditState) { NotBuilt(); }

void VtUIWindowPopupFriendProfile::SetVisitFriendLayoutView(List<UserVisitHistoryEx> historys) { NotBuilt(); }

void VtUIWindowPopupFriendProfile::MoveProfileFriendButton(bool IsRight) { NotBuilt(); }
