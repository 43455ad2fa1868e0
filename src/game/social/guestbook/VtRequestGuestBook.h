// Requests about guest books: the player's own and those of others.
#pragma once

#include "engine/scene/Routine.h"
#include "generated/net/timeline.h"
#include "ui/layout/PagedList.h"

namespace VtRequest {

// Load the notice that a book's host has pinned, and a page of the book's entries.
Routine GetGuestBookNotice(Text hostId);
Routine GetGuestBook(Text hostId, ListPage page);

// Load the number of unread entries, the number of new notices, and a page of notices. A notice says, for example,
// that a host has answered the player's entry.
Routine GetGuestBook_UnreadCount();
Routine GetGuestBook_ActivityCount();
Routine GetGuestBookActivity(ListPage page);
// Marks a notice as read.
Routine _Guestbook_ReadPlayerNotice(int64_t noticeSeq);
// Shows the entry that a notice is about.
Routine GetGuestBookInfo(Text guestBookId, Text hostName);

Routine GetGuestBook_Write(Text hostId, GuestBookJson text, GuestBook::Type type);
Routine GuestBook_Modify(Text guestBookId, GuestBookJson text, bool fromFriend);
Routine GetGuestBook_Remove(GuestBook entry);
Routine SetGuestBook_RemoveAll(Text lastBookId);
// Write, change and remove the host's answer to an entry.
Routine GetGuestBook_Comment_Write(Text guestBookId, GuestBookJson text);
Routine GetGuestBook_Comment_Modify(Text guestBookId, GuestBookJson text);
Routine GetGuestBook_Comment_Remove(Text guestBookId);

// Report or discard a guest book entry. Either way, the player no longer sees the entry.
Routine ReportGuestBook(GuestBook entry);
Routine DiscardGuestBook(GuestBook entry);

}  // namespace VtRequest
