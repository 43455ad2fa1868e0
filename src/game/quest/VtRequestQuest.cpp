/*
 * Defines three request routines that call NotBuilt and end; the co_return is what makes them
 * coroutines.
 */
#include "game/quest/VtRequestQuest.h"

#include "game/NotBuilt.h"

Routine VtRequest::GetAchievementMap(bool needCheckCollection) {
    NotBuilt();
    co_return;
}

Routine VtRequest::GetUserCollectionBookItems(bool isLogin) {
    NotBuilt();
    co_return;
}

Routine VtRequest::_GetDailyMission(bool isFirstCreate) {
    NotBuilt();
    co_return;
}
