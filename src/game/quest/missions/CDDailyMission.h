// One mission of the day, as the window lists it.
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
        COMPLETEDEFFECT  // claimed a moment ago: its row celebrates once
    };

    explicit CDDailyMission(const UserDailyMissionStep& step) { SetByDB(step); }
    // Items that are to be held or handed over are counted in the bag, everything else by the server.
    void SetByDB(const UserDailyMissionStep& step);
    Row<DBC_DailyMissionInfoTable> Data() const;  // null for an unknown mission

    int32_t missionId = 0;
    DailyMissionState CurrentState{};
    bool isBeingClaimed = false;                 // until the server has answered
    int64_t progressValue = 0, targetValue = 0;  // the progress is never above the target
    int64_t missionTime = 0;                     // tells the server which day a claim is for
    int32_t boardId = 0;                         // its place on the board
};
