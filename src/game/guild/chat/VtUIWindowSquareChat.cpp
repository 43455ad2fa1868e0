/*
 * Registers the square's chat window with VtUIWindowChannelChat as its base.
 */
#include "game/guild/chat/VtUIWindowSquareChat.h"

#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowSquareChat, VtUIWindowChannelChat)
