// Another player's profile, from which the player visits, follows, blocks or reports them.
#pragma once

#include "game/social/friends/FriendEdit.h"
#include "ui/window/VtUIWindow.h"

class NimboFriendInfo;
struct UserDressroomItem;
struct UserVisitHistoryEx;
struct VtFriendInfo;

class VtUIWindowPopupFriendProfile final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowPopupFriendProfile)

public:
    void ShowNimboFriendProfileWindow(std::shared_ptr<NimboFriendInfo> friendInfo, int32_t todayVisitCount,
                                      const List<UserDressroomItem>& equipedDressroomItems);
    void ShowFriendProfileWindow(const VtFriendInfo& friendInfo);

    // After one of the player's own edits.
    void UpdateByEditFriend(const Text& FriendId, eEditState EditState);
    // A page of those who have visited this player's home.
    void SetVisitFriendLayoutView(List<UserVisitHistoryEx> historys);
    // The photo preview's arrows.
    void MoveProfileFriendButton(bool IsRight);

    bool IsMyVisitor = false;  // opened from the list of the player's own visitors
};
