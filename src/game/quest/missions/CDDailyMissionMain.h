// The daily missions. When the player has claimed the rewards of all missions, there is another reward for the day.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/ChangeEvent.h"
#include "game/player/SharedContext.h"
#include "generated/net/quest.h"
#include "generated/net/reward.h"

class CDDailyMissionMain final : public Context, public SharedContext<CDDailyMissionMain> {
    CLASS_TYPE(CDDailyMissionMain)

public:
    // Raised when all missions are replaced. The window then sorts its rows again. Changes of single missions don't
    // raise this event, so the rows don't move while the player taps them.
    ChangeEvent OnNewBoard;

    // Replaces all missions if isLogin is true or there are none yet. Otherwise only updates the known missions.
    void DataInit(const UserDailyMissionInfo& info, bool isLogin);
    // Updates the missions with `info`. If a level-up unlocks missions and `info` has none, requests the missions.
    void DataInit(const Box<UserDailyMissionInfo>& info, const List<LevelUpInfo>& levelUps);
    // Shows the HUD's mission icon if the player's level allows missions and the day's reward isn't claimed yet.
    void CheckMissionOpenLevel();

    // Called when the reward for a mission or for the whole day has been claimed.
    void SetMissionEachReward(int32_t missionId);
    void SetDayRewarded();

    // Updates the remaining time of the day. Returns false if the day is over.
    bool UpdateRemainTime();

    const Dict<int32_t, UserDailyMissionStep>& Missions() const {
        return CurrentDailyMissionInfo.userDailyMissionSteps;
    }
    int64_t mainMissionTime() const;  // when the missions' day ends, in Unix milliseconds; 0 without missions

    OBSERVABLE(bool, IsEnableComplete, false)  // the day's reward can be claimed
    OBSERVABLE(bool, IsLimitTime, false)       // whether there is still time for the missions
    OBSERVABLE(Text, MissionRemainTime, "")
    List<Reward> TotalRewards;  // for finishing all missions of the day

private:
    int32_t missionOpenUserLevel() const;
    void Update();

    UserDailyMissionInfo CurrentDailyMissionInfo;
};
