/*
 * Describes the window as not built, and its one method calls NotBuilt.
 */
#include "game/guild/office/VtUIWindowGuild.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowGuild, VtUIWindow)

void VtUIWindowGuild::SetFriendSlotByOrrinId(const std::string& uuid, int32_t code) { NotBuilt(); }
