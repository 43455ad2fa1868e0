#include "game/social/guestbook/CDGuestBook.h"

#include "game/hud/CDMainMenu.h"
#include "game/sound/VtUISoundManager.h"
#include "generated/enums/eVtUISound.h"

DESCRIBE(CDGuestBook, Context, OBSERVED(UnreadArticleCount), OBSERVED(NoticeCount), OBSERVED(UnreadCount),
         OBSERVED(GuildUnreadCount), OBSERVED(ActivityTitle))

void CDGuestBook::SetUnreadCounts(int32_t articles, int32_t notices) {
    SetUnreadArticleCount(articles);
    SetNoticeCount(notices);
    SetUnreadCount(articles + notices);
    CDMainMenu::Get()->SetSocialAlarmCount(UnreadCount() + CDMainMenu::Get()->TimelineAlarmCount());
}

void CDGuestBook::CheckGuestBookAlarm() {
    VtUISoundManager* sounds = UnreadCount() > 0 ? VtUISoundManager::Get() : nullptr;
    if (sounds) sounds->PlaySound(eVtUISound::GuestBook_Alarm);
}
