// The chat of the square.
#pragma once

#include "game/channel/chat/VtUIWindowChannelChat.h"

// Holds no state of its own: the base class runs the chat and asks these overrides which channel
// manager and which windows belong to the square.
class VtUIWindowSquareChat final : public VtUIWindowChannelChat {
    CLASS_TYPE(VtUIWindowSquareChat)

protected:
    VtChannelMgr* Channel() const override;
    VtUIWindowChannelChatEmoji* EmojiWindow() const override;
    VtUIWindow* InfoWindow() const override;
    std::vector<VtUIWindow*> HudWindows() const override;
};

class VtUIWindowSquareChatEmoji final : public VtUIWindowChannelChatEmoji {
    CLASS_TYPE(VtUIWindowSquareChatEmoji)

protected:
    VtUIWindowChannelChat* ChatWindow() const override;
};
