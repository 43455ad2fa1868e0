// Access to the player's mails on the live service. The platform has two mailboxes, one for the operators' mails and
// one for the game's. A load waits ten seconds for each reply, and ignores a later one.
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
    // During play: looks for unread mail in one box, and sets only the flag for new mail.
    static void LoadUnreadMessageCount(const std::string& messageBoxId);
    // Loads all mails into the mailbox window, page by page, the admin box first, and reports whether the load was
    // complete. A new load replaces a running one.
    static void LoadMessages();
    // Marks mails as read. The new-mail flag is cleared once the platform confirms.
    static void ReadMessages(const List<PzMessage>& messages);
    // Deletes mails permanently, with their attachments.
    static void PostDelete(const List<PzMessage>& messages);
    static void PostDelete(const PzMessage& message) { PostDelete(List<PzMessage>{message}); }
};
