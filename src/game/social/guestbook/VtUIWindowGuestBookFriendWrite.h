// Writes an entry in another player's guest book.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowGuestBookFriendWrite final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowGuestBookFriendWrite)

public:
    void InitByFriendId(const Text& friendId, const Text& friendName);
};
