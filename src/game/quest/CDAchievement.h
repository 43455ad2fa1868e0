// The player's achievements and titles.
#pragma once

#include "engine/bind/Context.h"

struct VtDBAchievement;

class CDAchievement final : public Context {
    CLASS_TYPE(CDAchievement)

public:
    void SetByDB(const VtDBAchievement& record);
    // Sets the progress of a collection book's achievements. Returns the ids that have just become completable.
    List<int32_t> UpdateCollectionProgressAchievement(int32_t bookId, int32_t progressValue);
};
