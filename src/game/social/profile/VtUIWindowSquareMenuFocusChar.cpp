#include "game/social/profile/VtUIWindowSquareMenuFocusChar.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowSquareMenuFocusChar, VtUIWindow)

void VtUIWindowSquareMenuFocusChar::Open(VtObjectHandler& obj, bool MoveTargetChar, bool isUniqueFriendChar) {
    NotBuilt();
}
