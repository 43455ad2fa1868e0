// The badges and locks of the main menu. Each feature updates its badge when the feature's data change.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/ObservableWithSetter.h"
#include "game/player/SharedContext.h"

class CDMainMenu final : public Context, public SharedContext<CDMainMenu> {
    CLASS_TYPE(CDMainMenu)

public:
    OBSERVABLE_WITH_SETTER(int32_t, TimelineAlarmCount, 0)
    OBSERVABLE(int32_t, SocialAlarmCount, 0)  // the sum of the timeline's and the guest book's counts
    OBSERVABLE(bool, IsNewShopTab, false)
    OBSERVABLE(bool, IsFriendPromotion, false)

    // The badges for achievements and for the guide book. Call only SetAchievementAlarmCount and
    // SetGuideBook_ShowNewBadge. They update the rest.
    OBSERVABLE(bool, MainMenu_ShowNewBadge, false)  // for the guide book; off while MainMenu_ShowCountBadge is on
    OBSERVABLE_WITH_SETTER(bool, MainMenu_ShowCountBadge, false)
    OBSERVABLE_WITH_SETTER(int32_t, MainMenuAlarmCount, 0)  // the same as AchievementAlarmCount
    OBSERVABLE(bool, Achievement_ShowCountBadge, false)
    OBSERVABLE_WITH_SETTER(int32_t, AchievementAlarmCount, 0)
    OBSERVABLE_WITH_SETTER(bool, GuideBook_ShowNewBadge, false)

    OBSERVABLE(bool, IsOpenGuild, false)
    OBSERVABLE(bool, IsNewGuild, false)
    OBSERVABLE(bool, IsNewAirBalloon, false)
    OBSERVABLE(bool, IsNewVoyage, false)
    OBSERVABLE(bool, IsOpenShopNpc, false)
    OBSERVABLE(bool, IsNewShopNpc, false)
    OBSERVABLE(bool, HasRooms, true)         // the current field can have rooms
    OBSERVABLE(bool, IsRobinNpcShop, false)  // the current field has Robin's shop
};
