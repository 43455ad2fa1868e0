// The board of the player's guild.
#pragma once

#include "game/timeline/feed/VtUIWindowArticleList.h"

class VtUIWindowGuildTimeLineMain final : public VtUIWindowArticleList {
    CLASS_TYPE(VtUIWindowGuildTimeLineMain)

public:
    VtUIWindowGuildTimeLineMain();

    void OnShowAfter() override;
};
