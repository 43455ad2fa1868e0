/*
 * Describes CDAchievement as a Context with no observed members; its methods go straight to
 * NotBuilt.
 */
#include "game/quest/CDAchievement.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(CDAchievement, Context)

void CDAchievement::SetByDB(const VtDBAchievement& record) { NotBuilt(); }

List<int32_t> CDAchievement::UpdateCollectionProgressAchievement(int32_t bookId, int32_t progressValue) {
    return NotBuilt(List<int32_t>());
}
