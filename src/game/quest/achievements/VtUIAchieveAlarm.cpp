#include "game/quest/achievements/VtUIAchieveAlarm.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtUIAchieveAlarm, Component)

Routine VtUIAchieveAlarm::SetObtainAlarmByCollection(List<int32_t> ids) {
    NotBuilt();
    co_return;
}
