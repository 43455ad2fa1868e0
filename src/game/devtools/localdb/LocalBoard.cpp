#include "game/devtools/localdb/LocalBoard.h"

#include "game/NotBuilt.h"

bool LocalDB::CheckRequestItems(VtDBUser& user, bool isUpdateOnly) { return NotBuilt(false); }
