#include "game/guild/channel/VtGuildMgr.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtGuildMgr, VtChannelMgr)

void VtGuildMgr::GetGuildInfo(bool reload) { NotBuilt(); }
