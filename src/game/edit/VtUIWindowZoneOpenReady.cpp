/*
 * Marks this window as not built; ShowZoneOpenReady ignores zoneID and calls NotBuilt.
 */
#include "game/edit/VtUIWindowZoneOpenReady.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowZoneOpenReady, VtUIWindow)

void VtUIWindowZoneOpenReady::ShowZoneOpenReady(int32_t zoneID) { NotBuilt(); }
