// The data that the guest book's windows show.
// CDGuestBookWrite is for the windows in which the player writes.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"
#include "generated/net/timeline.h"

class CDGuestBook final : public Context, public SharedContext<CDGuestBook> {
    CLASS_TYPE(CDGuestBook)

public:
    OBSERVABLE(int32_t, UnreadArticleCount, 0)
    OBSERVABLE(int32_t, NoticeCount, 0)
    OBSERVABLE(int32_t, UnreadCount, 0)  // UnreadArticleCount + NoticeCount
    OBSERVABLE(int32_t, GuildUnreadCount, 0)
    OBSERVABLE(bool, IsShowRefesh, false)  // the open book has new entries to load
    OBSERVABLE(Text, ActivityTitle, "")    // the activity window's title while an entry is open
    // Sets UnreadArticleCount and NoticeCount, and updates what depends on them, such as the main menu's badge.
    void SetUnreadCounts(int32_t articles, int32_t notices);
    // Plays a sound when something is unread.
    void CheckGuestBookAlarm();

    List<GuestBook> recentGuestBooks;  // their writers appear as visitors in the home
};

class CDGuestBookWrite final : public Context, public SharedContext<CDGuestBookWrite> {
    CLASS_TYPE(CDGuestBookWrite)

public:
    OBSERVABLE(int32_t, RemainText, 0)  // characters that may still be typed
    OBSERVABLE(Text, TitleText, "")
};
