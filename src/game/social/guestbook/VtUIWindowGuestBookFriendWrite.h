// Writes in another player's guest book, openly or for the host alone.
#pragma once

#include "game/social/guestbook/VtUIWindowGuestBookWriteBase.h"

class VtUIWindowGuestBookFriendWrite final : public VtUIWindowGuestBookWriteBase {
    CLASS_TYPE(VtUIWindowGuestBookFriendWrite)

public:
    // Begins a new entry. Empty texts stand for the player who is being visited.
    void InitByFriendId(const Text& friendId, const Text& friendName);
    void InitModify(const GuestBook& entry);

    void OnSubmit();

    void OnRegistGuestbookComplete(const Box<GuestBook>& entry);
};
