#include "game/quest/achievements/VtRequestAchievement.h"

#include "data/indexes/VtNetGameData.h"
#include "game/NotBuilt.h"
#include "game/platform/VtPlatformMgr.h"
#include "generated/data/DBC_GoogleAchieveTable.h"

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

void VtRequest::AddGoogleAchievement(Type_GoogleAchieveSteptype stepType, int32_t numSteps) {
    VtPlatformMgr* platform = VtPlatformMgr::Get();
    const RowList<DBC_GoogleAchieveTable> achievements = VtNetGameData::Get().GetGoogleAchieveTable(stepType);
    if (!platform || !achievements) return;
    for (const Row<DBC_GoogleAchieveTable> achievement : *achievements)
        platform->Google_Achievements_Increment(achievement->googleAchiID_Live, numSteps);
}
