#include "game/social/food/VtUIWindowFoodEatFriendList.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowFoodEatFriendList, VtUIWindow)

void VtUIWindowFoodEatFriendList::RefreshBlockUser(const Text& playerId) { NotBuilt(); }
