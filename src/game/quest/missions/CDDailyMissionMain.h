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

    // Takes the whole board at a login, or while there is none. Otherwise only updates the missions that it knows.
    void DataInit(const UserDailyMissionInfo& info, bool isLogin);
    // Applies the changes that a reply brings. If the new level unlocks the missions and the reply has no board yet,
    // this asks for the first one.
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
    int64_t mainMissionTime() const;  // tells the server which day a claim is for; 0 without a board

    OBSERVABLE(bool, IsEnableComplete, false)  // the day's reward can be claimed
    OBSERVABLE(bool, IsLimitTime, false)       // the day is not over
    OBSERVABLE(Text, MissionRemainTime, "")
    List<Reward> TotalRewards;  // the day's own rewards, from the tables

private:
    int32_t missionOpenUserLevel() const;
    void Update();

    UserDailyMissionInfo CurrentDailyMissionInfo;
};
