// Access to the player's mails on the live service. The platform has two mailboxes, one for the operators' mails and
// one for the game's. While loading mails, the game waits at most ten seconds for each reply.
#pragma once

#include "engine/device/Services.h"

class VtNetNimboMsg_Post {
public:
    static constexpr const char* AdminMessageBoxId = "adminMailBox";
    static constexpr const char* SystemMessageBoxId = "systemMailBox";
    static constexpr double WaitTime = 10;
    static constexpr int32_t PageSize = 100;

    // At the start of play: finds out whether the mailbox has new mail, and whether it is empty.
    static void LoadUnreadMessage();
    // Called after a reconnect. Sets the new-mail flag if this mailbox has unread mail.
    static void LoadUnreadMessageCount(const std::string& messageBoxId);
    // Loads all mails into the mailbox window, page by page. A new call stops a load that still runs.
    static void LoadMessages();
    // Marks mails as read. When the platform confirms this, the new-mail flag is cleared.
    static void ReadMessages(const List<PzMessage>& messages);
    // Deletes mails permanently, with their attachments.
    static void PostDelete(const List<PzMessage>& messages);
    static void PostDelete(const PzMessage& message) { PostDelete(List<PzMessage>{message}); }
};
