/*
 * Keeps the main menu's badges consistent by letting one setter call the next. An achievement
 * count passes through the menu's count to its badge, which takes precedence over the badge for
 * the guide book. Each setter stores its own value first, because the setters it calls may read
 * it.
 */
#include "game/hud/CDMainMenu.h"

#include "game/player/CDUser.h"
#include "game/social/guestbook/CDGuestBook.h"

DESCRIBE(CDMainMenu, Context, OBSERVED(TimelineAlarmCount), OBSERVED(SocialAlarmCount), OBSERVED(IsNewShopTab),
         OBSERVED(IsFriendPromotion), OBSERVED(MainMenu_ShowNewBadge), OBSERVED(MainMenu_ShowCountBadge),
         OBSERVED(MainMenuAlarmCount), OBSERVED(Achievement_ShowCountBadge), OBSERVED(AchievementAlarmCount),
         OBSERVED(GuideBook_ShowNewBadge), OBSERVED(IsOpenGuild), OBSERVED(IsNewGuild), OBSERVED(IsNewAirBalloon),
         OBSERVED(IsNewVoyage), OBSERVED(IsOpenShopNpc), OBSERVED(IsNewShopNpc), OBSERVED(IsRobinNpcShop),
         OBSERVED(HasRooms))

void CDMainMenu::SetTimelineAlarmCount(const int32_t& value) {
    TimelineAlarmCountProperty.Set(value);
    SetSocialAlarmCount(value + CDGuestBook::Get()->UnreadCount());
}

void CDMainMenu::SetMainMenu_ShowCountBadge(const bool& value) {
    // Must be stored before the calls below, because SetGuideBook_ShowNewBadge reads it. When the
    // count goes from 3 to 0, this brings back the guide book's badge if that is still new.
    MainMenu_ShowCountBadgeProperty.Set(value);
    if (value)
        SetMainMenu_ShowNewBadge(false);
    else if (GuideBook_ShowNewBadge())
        SetGuideBook_ShowNewBadge(true);
}

void CDMainMenu::SetMainMenuAlarmCount(const int32_t&) {
    // Ignores the argument and reads AchievementAlarmCount, so that count must be stored before
    // this call.
    MainMenuAlarmCountProperty.Set(AchievementAlarmCount());
    SetMainMenu_ShowCountBadge(MainMenuAlarmCount() >= 1);
}

void CDMainMenu::SetAchievementAlarmCount(const int32_t& value) {
    AchievementAlarmCountProperty.Set(value);
    SetMainMenuAlarmCount(value);
    SetAchievement_ShowCountBadge(value >= 1);
}

void CDMainMenu::SetGuideBook_ShowNewBadge(const bool& value) {
    GuideBook_ShowNewBadgeProperty.Set(value);
    SetMainMenu_ShowNewBadge(value && !MainMenu_ShowCountBadge());
    if (CDUser* me = CDUser::Mine()) me->SetGuideBookNewIconShow(value);
}
