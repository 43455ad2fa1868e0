#include "game/quest/achievements/CDAchievement.h"

#include "game/NotBuilt.h"
#include "generated/net/dbprogress.h"

DESCRIBE_EMPTY(CDAchievement, Context)

void CDAchievement::SetByDB(const VtDBAchievement& record) { NotBuilt(); }

List<int32_t> CDAchievement::UpdateCollectionProgressAchievement(int32_t bookId, int32_t progressValue) {
    return NotBuilt(List<int32_t>());
}

void CDAchievement::SetByNimbo(const UserAchievementInfo& userAchievementInfo) { NotBuilt(); }

void CDAchievement::SetAchievementInfo(const Dict<int32_t, UserAchievement>& changes, bool notify) { NotBuilt(); }

void CDAchievement::SetAchievementInfo(const Dict<int32_t, VtDBAchievementInfo>& changes, bool notify) { NotBuilt(); }

int32_t CDAchievement::GetAchievementCount() const { return NotBuilt(0); }
