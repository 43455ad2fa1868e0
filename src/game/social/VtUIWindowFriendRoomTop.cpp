#include "game/social/VtUIWindowFriendRoomTop.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtUIWindowFriendRoomTop, VtUIWindow)

void VtUIWindowFriendRoomTop::UpdateList() { NotBuilt(); }

void VtUIWindowFriendRoomTop::OnTavrin() { NotBuilt(); }
