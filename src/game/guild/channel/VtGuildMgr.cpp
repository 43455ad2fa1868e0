#include "game/guild/channel/VtGuildMgr.h"

#include "data/text/VtString.h"
#include "game/NotBuilt.h"
#include "generated/enums/Ref_UIString.h"

DESCRIBE_EMPTY(VtGuildMgr, VtChannelMgr)

void VtGuildMgr::GetGuildInfo(bool reload) {
    NotBuilt();
    if (!reload) VtString::Notice(VtString::Get(Ref_UIString::Title_Coming_Soon));
}
