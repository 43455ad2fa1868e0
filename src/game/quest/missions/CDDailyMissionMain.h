// Today's missions and their rewards.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

struct UserDailyMissionInfo;

class CDDailyMissionMain final : public Context, public SharedContext<CDDailyMissionMain> {
    CLASS_TYPE(CDDailyMissionMain)

public:
    // Takes the whole board at a login, and a change otherwise.
    void DataInit(const UserDailyMissionInfo& info, bool isLogin);
    // Shows the HUD's mission icon once the player's level allows it.
    void CheckMissionOpenLevel();
};
