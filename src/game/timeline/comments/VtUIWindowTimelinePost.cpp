#include "game/timeline/comments/VtUIWindowTimelinePost.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowTimelinePost, VtUIWindow)

void VtUIWindowTimelinePost::RefreshBlockUser(const Text& playerId) { NotBuilt(); }

void VtUIWindowTimelinePost::UpdateMyProfileUrl(const Text& Url) { NotBuilt(); }
