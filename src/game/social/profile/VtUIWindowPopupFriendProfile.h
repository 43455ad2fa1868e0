// The window with another player's profile: the avatar, photos, facts and recent visitors. It has buttons to visit,
// follow, block or report this player. VtRequest::_GetUserProfile opens the window.
#pragma once

#include "game/social/friends/FriendEdit.h"
#include "game/social/profile/VtUIWindowProfileBase.h"

class NimboFriendInfo;
struct UserDressroomItem;
struct VtFriendInfo;

class VtUIWindowPopupFriendProfile final : public VtUIWindowProfileBase {
    CLASS_TYPE(VtUIWindowPopupFriendProfile)

public:
    // Shows another player's profile. Set isMyVisitor if the profile is opened from the player's own visitor list.
    void ShowNimboFriendProfileWindow(std::shared_ptr<NimboFriendInfo> friendInfo, int32_t todayVisitCount,
                                      const List<UserDressroomItem>& equipedDressroomItems, bool isMyVisitor = false);
    void ShowFriendProfileWindow(const VtFriendInfo& friendInfo);

    void OnAwakeUI() override;
    void OnShowBefore() override;

    // Closes the window. If the player's own profile was open before, opens it again.
    void OnButton_CloseWindow();
    void OnButton_VisitFriend();
    void OnButton_FavoriteFriend();
    void OnButton_Friend();
    void OnButton_Block();
    void OnButton_UserReport();
    void OnButton_ShowVisitorList();
    void OnButton_ShowFriendPicture_First() { ShowFriendPicture(1); }
    void OnButton_ShowFriendPicture_Second() { ShowFriendPicture(2); }
    void OnButton_ShowFriendPicture_Third() { ShowFriendPicture(3); }
    void OnButton_ShowFriendPicture_Fourth() { ShowFriendPicture(4); }
    void OnButton_ShowFriendPicture_Fifth() { ShowFriendPicture(5); }

    // Updates the window if it shows the profile of FriendId. Call this after a follow or a block, for example.
    void UpdateByEditFriend(const Text& FriendId, eEditState EditState);
    // Called by the photo preview's arrow buttons. Shows the next photo to the right or the left, if there is one.
    void MoveProfileFriendButton(bool IsRight);
    int32_t CurrentShowUrl = 0;  // the number of the photo in the preview

private:
    // The player whose profile is shown. Empty until the window is opened for the first time.
    struct Shown {
        Text playerId = "", nickname = "";
        std::array<Text, 5> photos;
    };

    void ShowPlayer(Shown player);
    void ShowFriendPicture(int32_t number);
    void Edit(eEditState state);

    Shown shown;
    std::shared_ptr<NimboFriendInfo> m_NimboFriendInfo;  // null in the developer mode
    bool IsMyVisitor = false;
    bool ShowProfileWhenClose = false;
};
