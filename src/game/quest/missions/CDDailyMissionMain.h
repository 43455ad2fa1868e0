// The missions of the day. Each has a reward, and once all of those are claimed, the day's own reward is available.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/ChangeEvent.h"
#include "game/player/SharedContext.h"
#include "generated/net/quest.h"
#include "generated/net/reward.h"

class CDDailyMissionMain final : public Context, public SharedContext<CDDailyMissionMain> {
    CLASS_TYPE(CDDailyMissionMain)

public:
    // Raised when all missions are replaced, but not when a single one changes, so that the rows don't move while the
    // player taps them.
    ChangeEvent OnNewBoard;

    // Replaces all missions at a login, or if there are none yet. Otherwise only updates those that are already listed.
    void DataInit(const UserDailyMissionInfo& info, bool isLogin);
    // Applies the changes that a reply brings. If the player's new level unlocks the daily missions and the reply has
    // none yet, this requests them.
    void DataInit(const Box<UserDailyMissionInfo>& info, const List<LevelUpInfo>& levelUps);
    // Shows the HUD's mission icon once the player's level allows it, and until the day's reward is taken.
    void CheckMissionOpenLevel();

    // Called when the reward of a mission, or that of the day, has been claimed.
    void SetMissionEachReward(int32_t missionId);
    void SetDayRewarded();

    // Updates the time that is left of the day. False once it is over.
    bool UpdateRemainTime();

    const Dict<int32_t, UserDailyMissionStep>& Missions() const {
        return CurrentDailyMissionInfo.userDailyMissionSteps;
    }
    int64_t mainMissionTime() const;  // tells the server which day a claim is for; 0 without missions

    OBSERVABLE(bool, IsEnableComplete, false)  // the day's reward can be claimed
    OBSERVABLE(bool, IsLimitTime, false)       // the day is not over
    OBSERVABLE(Text, MissionRemainTime, "")
    List<Reward> TotalRewards;  // for finishing all missions of the day

private:
    int32_t missionOpenUserLevel() const;
    void Update();

    UserDailyMissionInfo CurrentDailyMissionInfo;
};
