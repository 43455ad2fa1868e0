#include "game/timeline/feed/VtUIWindowTimelineHashTagResult.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowTimelineHashTagResult, VtUIWindow)

void VtUIWindowTimelineHashTagResult::Open(const Text& tag) { NotBuilt(); }

void VtUIWindowTimelineHashTagResult::RemoveLayoutItem(const Text& articleId) { NotBuilt(); }

void VtUIWindowTimelineHashTagResult::RefreshBlockUser(const Text& playerId) { NotBuilt(); }
