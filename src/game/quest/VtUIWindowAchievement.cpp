/*
 * Describes VtUIWindowAchievement as a VtUIWindow with no observed members; its methods call
 * NotBuilt.
 */
#include "game/quest/VtUIWindowAchievement.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtUIWindowAchievement, VtUIWindow)

bool VtUIWindowAchievement::IsListOpenState() const { return NotBuilt(false); }

void VtUIWindowAchievement::UpdateAchieveList() { NotBuilt(); }
