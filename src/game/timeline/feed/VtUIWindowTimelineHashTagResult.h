// The posts that have a tag.
#pragma once

#include "game/timeline/feed/ArticleList.h"
#include "ui/window/VtUIWindow.h"

class VtUIWindowTimelineHashTagResult final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowTimelineHashTagResult)

public:
    // With "#" in front or without. The window shows with the first posts that the server has found.
    void Open(const Text& tag);
    void RemoveLayoutItem(const Text& articleId);
    // Removes the posts of somebody whom the player has blocked, or who blocks the player.
    void RefreshBlockUser(const Text& playerId);
};
