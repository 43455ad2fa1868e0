#include "game/social/VtUIWindowFriend.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtUIWindowFriend, VtUIWindow)

void VtUIWindowFriend::SetFriendSlotByOrrinId(const std::string& uuid, int32_t code) { NotBuilt(); }
