/*
 * Describes VtUIWindowRequestInfo as a VtUIWindow with no observed members; UpdateUIByItemChange
 * calls NotBuilt.
 */
#include "game/quest/VtUIWindowRequestInfo.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtUIWindowRequestInfo, VtUIWindow)

void VtUIWindowRequestInfo::UpdateUIByItemChange() { NotBuilt(); }
