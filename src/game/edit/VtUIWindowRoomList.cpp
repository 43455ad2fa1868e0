#include "game/edit/VtUIWindowRoomList.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtUIWindowRoomList, VtUIWindow)

void VtUIWindowRoomList::RefreshHavInfos() { NotBuilt(); }
