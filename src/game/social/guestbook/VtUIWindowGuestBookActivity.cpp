#include "game/social/guestbook/VtUIWindowGuestBookActivity.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowGuestBookActivity, VtUIWindow)

void VtUIWindowGuestBookActivity::init() { NotBuilt(); }
