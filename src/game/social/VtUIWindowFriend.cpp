/*
 * Describes the friends window as a VtUIWindow; its one method only calls NotBuilt.
 */
#include "game/social/VtUIWindowFriend.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowFriend, VtUIWindow)

void VtUIWindowFriend::SetFriendSlotByOrrinId(const std::string& uuid, int32_t code) { NotBuilt(); }
