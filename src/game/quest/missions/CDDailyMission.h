// A daily mission, as the window of the daily missions lists it.
#pragma once

#include "data/store/Row.h"

struct DBC_DailyMissionInfoTable;
struct UserDailyMissionStep;

struct CDDailyMission {
    enum class DailyMissionState {
        PROGRESSING,
        COMPLETED,  // the reward can be claimed
        REWARDED,
        EXPIRED,         // no longer listed
        COMPLETEDEFFECT  // claimed, but the list hasn't played the effect yet
    };

    explicit CDDailyMission(const UserDailyMissionStep& step) { SetByDB(step); }
    // Copies the server's record. But if this mission is unfinished and asks for items, its progress is counted from
    // the items in the bag and the dress room.
    void SetByDB(const UserDailyMissionStep& step);
    Row<DBC_DailyMissionInfoTable> Data() const;  // null for an unknown mission

    int32_t missionId = 0;
    DailyMissionState CurrentState{};
    bool isBeingClaimed = false;                 // the server hasn't answered the claim yet
    int64_t progressValue = 0, targetValue = 0;  // the progress is never above the target
    int64_t missionTime = 0;                     // when the mission's day ends, in Unix milliseconds
    int32_t boardId = 0;                         // the mission's place in the list
};
