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
    // Raised when the missions are replaced, but not when one changes: the rows keep their places under the finger.
    ChangeEvent OnNewBoard;

    // Takes the whole board at a login, and a change otherwise. A change brings no new missions.
    void DataInit(const UserDailyMissionInfo& info, bool isLogin);
    // Takes the changes that came with a reply and its new levels. At the level that unlocks missions, it asks for the
    // first board unless the reply has it.
    void DataInit(const Box<UserDailyMissionInfo>& info, const List<LevelUpInfo>& levelUps);
    // Shows the HUD's mission icon once the player's level allows it, and until the day's reward is taken.
    void CheckMissionOpenLevel();

    // Called when the reward of a mission, or that of the day, has been claimed.
    void SetMissionEachReward(int32_t missionId);
    void SetDayRewarded();

    // Counts the day down. False once it is over.
    bool UpdateRemainTime();

    const Dict<int32_t, UserDailyMissionStep>& Missions() const {
        return CurrentDailyMissionInfo.userDailyMissionSteps;
    }
    int64_t mainMissionTime() const;  // tells the server which day a claim is for; 0 without a board

    OBSERVABLE(bool, IsEnableComplete, false)  // the day's reward can be claimed
    OBSERVABLE(bool, IsLimitTime, false)       // the day is not over
    OBSERVABLE(Text, MissionRemainTime, "")
    List<Reward> TotalRewards;  // of the day, as the tables have them

private:
    int32_t missionOpenUserLevel() const;
    void Update();

    UserDailyMissionInfo CurrentDailyMissionInfo;
};
