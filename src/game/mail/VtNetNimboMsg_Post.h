// The way to the player's mails on the live service: two mailboxes of the platform, one for what its people write and
// one for what the game sends. Answers are awaited for ten seconds; one that comes later changes nothing.
#pragma once

#include "engine/device/Services.h"

class VtNetNimboMsg_Post {
public:
    static constexpr const char* AdminMessageBoxId = "adminMailBox";
    static constexpr const char* SystemMessageBoxId = "systemMailBox";
    static constexpr double WaitTime = 10;
    static constexpr int32_t PageSize = 100;

    // At the start of play: sets the flags of the player's mailbox, whether there is new mail and any mail at all.
    static void LoadUnreadMessage();
    // Gives the mailbox window all mails, page by page, the admin box first, and says whether that was everything. A
    // newer load takes the place of one that still runs.
    static void LoadMessages();
    // The new-mail flag goes once the platform has taken it.
    static void ReadMessages(const List<PzMessage>& messages);
    // Gone for good, with what is attached.
    static void PostDelete(const List<PzMessage>& messages);
    static void PostDelete(const PzMessage& message) { PostDelete(List<PzMessage>{message}); }
};
