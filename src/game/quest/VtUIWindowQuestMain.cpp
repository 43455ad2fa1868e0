/*
 * Describes VtUIWindowQuestMain as a VtUIWindow with no observed members; UpdateQuestInfo calls
 * NotBuilt.
 */
#include "game/quest/VtUIWindowQuestMain.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtUIWindowQuestMain, VtUIWindow)

void VtUIWindowQuestMain::UpdateQuestInfo() { NotBuilt(); }
