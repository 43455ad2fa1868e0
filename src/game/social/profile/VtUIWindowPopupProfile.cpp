#include "game/social/profile/VtUIWindowPopupProfile.h"

#include "game/NotBuilt.h"
#include "generated/net/social.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowPopupProfile, VtUIWindow)

void VtUIWindowPopupProfile::_Get_MyProfile(bool IsShowWindow) {
    NotBuilt();
    if (IsShowWindow) ShowWindow();  // says "Coming soon!"
}

void VtUIWindowPopupProfile::ReAlignName() { NotBuilt(); }

void VtUIWindowPopupProfile::SetProfileUrl() { NotBuilt(); }

void VtUIWindowPopupProfile::SetVisitFriendLayoutView(const ListPage& page, List<UserVisitHistoryEx> historys) {
    NotBuilt();
}
