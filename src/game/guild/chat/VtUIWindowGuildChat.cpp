/*
 * Registers the guild hall's chat window with VtUIWindowChannelChat as its base.
 */
#include "game/guild/chat/VtUIWindowGuildChat.h"

#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowGuildChat, VtUIWindowChannelChat)
