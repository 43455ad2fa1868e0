// The chat of the square.
#pragma once

#include "game/guild/chat/VtUIWindowChannelChat.h"

class VtUIWindowSquareChat final : public VtUIWindowChannelChat {
    CLASS_TYPE(VtUIWindowSquareChat)
};
