#include "game/devtools/localdb/LocalAchievements.h"

#include "game/NotBuilt.h"

void LocalDB::InitAchievements(VtDBUser& user) { NotBuilt(); }
