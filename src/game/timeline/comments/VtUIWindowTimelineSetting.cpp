/*
 * Binds the shared menu to the timeline or the guild's board; the ArticlePlace passed here decides
 * which requests the menu can send.
 */
#include "game/timeline/comments/VtUIWindowTimelineSetting.h"

#include "engine/asset/Fields.h"
#include "game/timeline/feed/ArticlePlace.h"

DESCRIBE_EMPTY(VtUIWindowTimelineSetting, VtUIWindowArticleSetting)
DESCRIBE_EMPTY(VtUIWindowGuildTimeLineSetting, VtUIWindowArticleSetting)

VtUIWindowTimelineSetting::VtUIWindowTimelineSetting() : VtUIWindowArticleSetting(timelinePlace) {}

VtUIWindowGuildTimeLineSetting::VtUIWindowGuildTimeLineSetting() : VtUIWindowArticleSetting(guildBoardPlace) {}
