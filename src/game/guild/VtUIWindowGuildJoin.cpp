/*
 * Describes the join window as a VtUIWindow with no members listed.
 */
#include "game/guild/VtUIWindowGuildJoin.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtUIWindowGuildJoin, VtUIWindow)

void VtUIWindowGuildJoin::OnShowWindow() { NotBuilt(); }
