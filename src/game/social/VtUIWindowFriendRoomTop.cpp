/*
 * Describes the visit HUD as a VtUIWindow; both of its methods only call NotBuilt.
 */
#include "game/social/VtUIWindowFriendRoomTop.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowFriendRoomTop, VtUIWindow)

void VtUIWindowFriendRoomTop::UpdateList() { NotBuilt(); }

void VtUIWindowFriendRoomTop::OnTavrin() { NotBuilt(); }
