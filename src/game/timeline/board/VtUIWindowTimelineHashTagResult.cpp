/*
 * The method ignores the Url it gets and only calls NotBuilt().
 */
#include "game/timeline/board/VtUIWindowTimelineHashTagResult.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowTimelineHashTagResult, VtUIWindow)

void VtUIWindowTimelineHashTagResult::UpdateMyProfileUrl(const Text& Url) { NotBuilt(); }
