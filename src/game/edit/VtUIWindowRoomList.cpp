/*
 * Marks the room list window as not built; refreshing it only calls NotBuilt.
 */
#include "game/edit/VtUIWindowRoomList.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowRoomList, VtUIWindow)

void VtUIWindowRoomList::RefreshHavInfos() { NotBuilt(); }
