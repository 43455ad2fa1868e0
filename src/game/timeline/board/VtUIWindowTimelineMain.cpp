/*
 * Both methods ignore their argument and only call NotBuilt(), so neither changes a post or photo
 * here.
 */
#include "game/timeline/board/VtUIWindowTimelineMain.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowTimelineMain, VtUIWindow)

void VtUIWindowTimelineMain::RefreshBlockUser(const Text& playerId) { NotBuilt(); }

void VtUIWindowTimelineMain::UpdateMyProfileUrl(const Text& Url) { NotBuilt(); }
