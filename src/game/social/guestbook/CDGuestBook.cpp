/*
 * Derives the guest book's total, its refresh flag and the main menu's badge from the two counts
 * given to SetUnreadCounts. CheckGuestBookAlarm reads that total, so the counts must be set first.
 */
#include "game/social/guestbook/CDGuestBook.h"

#include "game/hud/CDMainMenu.h"
#include "game/social/guestbook/VtUIWindowGuestBookMain.h"
#include "game/sound/VtUISoundManager.h"
#include "generated/enums/eVtUISound.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(CDGuestBook, Context, OBSERVED(UnreadArticleCount), OBSERVED(NoticeCount), OBSERVED(UnreadCount),
         OBSERVED(GuildUnreadCount), OBSERVED(IsShowRefesh), OBSERVED(ActivityTitle))
DESCRIBE(CDGuestBookWrite, Context, OBSERVED(RemainText), OBSERVED(TitleText))

void CDGuestBook::SetUnreadCounts(int32_t articles, int32_t notices) {
    SetUnreadArticleCount(articles);
    SetNoticeCount(notices);
    SetUnreadCount(articles + notices);
    const VtUIWindowGuestBookMain* book = VtUIMode::WindowGuestBookMain().IfShown();
    SetIsShowRefesh(articles > 0 && book && book->IsMyGuestBook());
    // UnreadCount was updated above. With 2 articles, 1 notice and 4 timeline alarms, the badge
    // shows 7.
    CDMainMenu::Get()->SetSocialAlarmCount(UnreadCount() + CDMainMenu::Get()->TimelineAlarmCount());
}

void CDGuestBook::CheckGuestBookAlarm() {
    // A null pointer here covers both cases for silence: nothing unread, or no sound manager.
    VtUISoundManager* sounds = UnreadCount() > 0 ? VtUISoundManager::Get() : nullptr;
    if (sounds) sounds->PlaySound(eVtUISound::GuestBook_Alarm);
}
