#include "game/social/friends/VtUIWindowBlockFriend.h"

#include "game/NotBuilt.h"
#include "generated/net/player.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowBlockFriend, VtUIWindow)

void VtUIWindowBlockFriend::SetBlockFriendList(List<UserBriefProfile> profiles) { NotBuilt(); }

void VtUIWindowBlockFriend::UpdateBlockFriendList(const Text& playerId) { NotBuilt(); }
