/*
 * Describes VtUIWindowRoomQuest as a VtUIWindow with no observed members; its methods call
 * NotBuilt.
 */
#include "game/quest/VtUIWindowRoomQuest.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtUIWindowRoomQuest, VtUIWindow)

bool VtUIWindowRoomQuest::IsListOpenState() const { return NotBuilt(false); }

void VtUIWindowRoomQuest::UpdateQuestList() { NotBuilt(); }
