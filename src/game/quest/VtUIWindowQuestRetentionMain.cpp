/*
 * Describes VtUIWindowQuestRetentionMain as a VtUIWindow with no observed members; UpdateQuestList
 * calls NotBuilt.
 */
#include "game/quest/VtUIWindowQuestRetentionMain.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtUIWindowQuestRetentionMain, VtUIWindow)

void VtUIWindowQuestRetentionMain::UpdateQuestList() { NotBuilt(); }
