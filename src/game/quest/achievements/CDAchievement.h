// The player's achievements and titles. The server counts the progress of most achievements. The client counts only the
// progress of collection books. The player gets a title for each claimed achievement, and can wear one title.
#pragma once

#include "data/store/Row.h"
#include "game/player/CDTimer.h"
#include "game/player/ChangeEvent.h"
#include "generated/net/quest.h"

struct DBC_AchieveInfoTable;
struct VtDBAchievement;
struct VtDBAchievementInfo;

// The player's progress in a step, as the server counts it.
struct CDAchievementStepInfo {
    int32_t StepId = 0;
    int64_t ProgressValue = 0;
    bool IsComplete = false;  // live service: the reward is claimed; developer mode: the goal is reached
};

struct CDAchievementInfo {
    Row<DBC_AchieveInfoTable> AchievementData() const;
    // The fraction of the goal that has been reached; 0 if there is no goal.
    float GetProgressValue() const;

    int32_t m_AchievementId = 0;
    bool IsEnableComplete = false;  // reached, and its reward can be claimed
    bool RewardComplete = false;    // claimed, so the player owns the title
    CDAchievementStepInfo StepInfo;
    int64_t ProgressValue = 0, CompleteValue = 0;  // the progress, and the value that it must reach
    // The period in which the achievement can be reached, if it has a time limit. The times are in Unix milliseconds.
    bool IsUseTimeLimit = false;
    int64_t mStartLimitTime = 0, mEndLimitTime = 0;
};

// All achievements by id. The timer counts down to the nearest deadline of an achievement with a time limit.
class CDAchievement final : public CDTimer {
    CLASS_TYPE(CDAchievement)

public:
    using Info = std::shared_ptr<CDAchievementInfo>;

    ChangeEvent OnChanged;

    // Set all achievements from the reply to a request, or from a message that the server sent by itself.
    void SetByNimbo(const GetAchievementRes& res);
    void SetByNimbo(const UserAchievementInfo& userAchievementInfo);
    // Applies changed achievements from a reply. If needAlarm is true, announces those that the player has reached.
    void SetAchievementInfo(const Dict<int32_t, UserAchievement>& changes, bool needAlarm);
    // Stores the periods of achievements with a time limit. The login reply contains these periods.
    void SetLimitTimes_Nimbo(List<PeriodicEvent> periods) { periodicAchievementsTemp = std::move(periods); }
    // Applies the periods from SetLimitTimes_Nimbo to all achievements that are loaded already.
    void UpdateLimiTimes_Nimbo();

    // Like SetByNimbo and SetAchievementInfo above, but for the developer mode's records.
    void SetByDB(const VtDBAchievement& record);
    void SetAchievementInfo(const Dict<int32_t, VtDBAchievementInfo>& changes, bool needAlarm);

    // Sets the progress of a collection book's achievements. Returns the ids of the achievements that the player has
    // just reached, so that the caller can announce them.
    List<int32_t> UpdateCollectionProgressAchievement(int32_t bookId, int32_t progressValue);
    // Marks an achievement's reward as claimed.
    void SetRewarded(int32_t id);
    void RemoveAchievement(int32_t id) { m_AchievementInfoDict.Remove(id); }

    Info GetAchievementInfo(int32_t id) const;  // null if unknown
    const Dict<int32_t, Info>& AchievementInfoDict() const { return m_AchievementInfoDict; }
    // Whether the player owns a title.
    bool IsHasTitle() const;
    // Whether all achievements have been loaded. A few may be known earlier, from other replies.
    bool IsLoaded() const { return m_AchievementInfoDict.size() >= 10; }

private:
    Info Take(int32_t id);
    void UpdateAchievementState();
    static void ShowObtainAlarm(const List<int32_t>& ids);

    Dict<int32_t, Info> m_AchievementInfoDict;
    List<PeriodicEvent> periodicAchievementsTemp;
};
