#include "game/quest/missions/CDDailyMissionMain.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(CDDailyMissionMain, Context)

void CDDailyMissionMain::DataInit(const UserDailyMissionInfo& info, bool isLogin) { NotBuilt(); }

void CDDailyMissionMain::CheckMissionOpenLevel() { NotBuilt(); }
