// The guest book of the player or of the visited friend.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowGuestBookMain final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowGuestBookMain)

public:
    // Shows the book of another player.
    void ChangeGuestBook(const Text& playerId);
    void SetRefreshButton(bool isShow);
    // Loads the entries again.
    void OnRefresh();
};
