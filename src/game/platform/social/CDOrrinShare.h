// What the window for sharing shows: which of its three looks, and what it asks the player.
#pragma once

#include "engine/bind/Context.h"

enum class eOrrinShareType : int32_t;

class CDOrrinShare final : public Context {
    CLASS_TYPE(CDOrrinShare)

public:
    static const std::shared_ptr<CDOrrinShare>& Get();

    // Other kinds change nothing.
    void SetOrrinShare(eOrrinShareType kind);

    OBSERVABLE(bool, IsPostBadge, false)          // the title,
    OBSERVABLE(bool, IsLevelUpPostFeed, false)    // a new level,
    OBSERVABLE(bool, IsRoomSharePostFeed, false)  // or a photo of the room
    OBSERVABLE(bool, IsShowMainMsg, false)
    OBSERVABLE(std::string, TitleBadge, "")
    OBSERVABLE(std::string, ShareMainMsg, "")
};
