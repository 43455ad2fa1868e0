// The chat of the guild hall. It also leads out of the hall, and to its furnishing.
#pragma once

#include "game/guild/chat/VtUIWindowChannelChat.h"

class VtUIWindowGuildChat final : public VtUIWindowChannelChat {
    CLASS_TYPE(VtUIWindowGuildChat)
};
