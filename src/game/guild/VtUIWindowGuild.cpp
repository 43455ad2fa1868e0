/*
 * Describes the window as a VtUIWindow with no members listed.
 */
#include "game/guild/VtUIWindowGuild.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtUIWindowGuild, VtUIWindow)

void VtUIWindowGuild::SetFriendSlotByOrrinId(const std::string& uuid, int32_t code) { NotBuilt(); }
