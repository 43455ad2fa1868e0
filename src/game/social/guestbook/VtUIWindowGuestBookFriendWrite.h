// The window for writing in another player's guest book. Other visitors can't read an entry that is marked as secret.
#pragma once

#include "game/social/guestbook/VtUIWindowGuestBookWriteBase.h"

class VtUIWindowGuestBookFriendWrite final : public VtUIWindowGuestBookWriteBase {
    CLASS_TYPE(VtUIWindowGuestBookFriendWrite)

public:
    // Opens the window for a new entry. If the arguments are empty, the entry is for the host whom the player visits.
    void InitByFriendId(const Text& friendId, const Text& friendName);
    void InitModify(const GuestBook& entry);

    void OnSubmit();

    void OnRegistGuestbookComplete(const Box<GuestBook>& entry);
};
