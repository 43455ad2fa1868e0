// The player's own profile: photos, name, title and the message of the day.
#pragma once

#include "ui/window/VtUIWindow.h"

class ListPage;
struct UserVisitHistoryEx;

class VtUIWindowPopupProfile final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowPopupProfile)

public:
    // Loads the profile, and shows the window at once if wanted.
    void _Get_MyProfile(bool IsShowWindow);
    // After the nickname has changed.
    void ReAlignName();
    // Loads the photos again.
    void SetProfileUrl();
    // A page of those who have visited the player's home.
    void SetVisitFriendLayoutView(const ListPage& page, List<UserVisitHistoryEx> historys);
};
