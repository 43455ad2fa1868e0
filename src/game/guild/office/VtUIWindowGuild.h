// The list of the guild's members.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowGuild final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowGuild)

public:
    // A message to a messenger friend was sent (code 0), or has failed.
    void SetFriendSlotByOrrinId(const std::string& uuid, int32_t code);
};
