#include "game/social/guestbook/VtUIWindowGuestBookFriendWrite.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowGuestBookFriendWrite, VtUIWindow)

void VtUIWindowGuestBookFriendWrite::InitByFriendId(const Text& friendId, const Text& friendName) { NotBuilt(); }
