// The data of the share window (VtUIWindowOrrinShare): what the player can share, and the text of the question.
#pragma once

#include "engine/bind/Context.h"

enum class eOrrinShareType : int32_t;

class CDOrrinShare final : public Context {
    CLASS_TYPE(CDOrrinShare)

public:
    static const std::shared_ptr<CDOrrinShare>& Get();

    // Prepares the window for sharing a title, a level or a photo. Ignores other kinds.
    void SetOrrinShare(eOrrinShareType kind);

    OBSERVABLE(bool, IsPostBadge, false)          // shares the player's title
    OBSERVABLE(bool, IsLevelUpPostFeed, false)    // shares a new level
    OBSERVABLE(bool, IsRoomSharePostFeed, false)  // shares a photo
    OBSERVABLE(bool, IsShowMainMsg, false)
    OBSERVABLE(std::string, TitleBadge, "")
    OBSERVABLE(std::string, ShareMainMsg, "")
};
