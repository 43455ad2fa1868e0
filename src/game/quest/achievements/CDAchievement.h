// The player's achievements and titles.
#pragma once

#include "engine/bind/Context.h"
#include "generated/net/quest.h"

struct UserAchievement;
struct UserAchievementInfo;
struct VtDBAchievement;
struct VtDBAchievementInfo;

class CDAchievement final : public Context {
    CLASS_TYPE(CDAchievement)

public:
    void SetByDB(const VtDBAchievement& record);
    // Sets the progress of a collection book's achievements. Returns the ids that have just become completable.
    List<int32_t> UpdateCollectionProgressAchievement(int32_t bookId, int32_t progressValue);

    void SetByNimbo(const UserAchievementInfo& userAchievementInfo);
    // Applies the changes that a reply reports. The second form is the developer mode's.
    void SetAchievementInfo(const Dict<int32_t, UserAchievement>& changes, bool notify);
    void SetAchievementInfo(const Dict<int32_t, VtDBAchievementInfo>& changes, bool notify);
    int32_t GetAchievementCount() const;
    List<PeriodicEvent> periodicAchievementsTemp;  // from the login
};
