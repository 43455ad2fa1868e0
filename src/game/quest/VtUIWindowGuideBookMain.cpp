/*
 * Describes VtUIWindowGuideBookMain as a VtUIWindow with no observed members; init calls NotBuilt.
 */
#include "game/quest/VtUIWindowGuideBookMain.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtUIWindowGuideBookMain, VtUIWindow)

void VtUIWindowGuideBookMain::init() { NotBuilt(); }
