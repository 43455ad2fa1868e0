// Writes a post for the guild's board.
#pragma once

#include "game/timeline/write/VtUIWindowArticleWrite.h"

class VtUIWindowGuildTimeLineWrite final : public VtUIWindowArticleWrite {
    CLASS_TYPE(VtUIWindowGuildTimeLineWrite)

protected:
    void Write(const std::string& words) override;
};
