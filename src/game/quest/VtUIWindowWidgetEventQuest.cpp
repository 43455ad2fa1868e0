/*
 * Describes VtUIWindowWidgetEventQuest as a plain Component, not a window, with no observed
 * members; its methods call NotBuilt.
 */
#include "game/quest/VtUIWindowWidgetEventQuest.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtUIWindowWidgetEventQuest, Component)

void VtUIWindowWidgetEventQuest::UpdatrEventQuest() { NotBuilt(); }

void VtUIWindowWidgetEventQuest::SetEventQuestArrow(bool bol) { NotBuilt(); }
