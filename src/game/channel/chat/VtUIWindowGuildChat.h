// The chat of the guild hall, with a button for furnishing the hall.
#pragma once

#include "game/channel/chat/VtUIWindowChannelChat.h"

class VtUIWindowGuildChat final : public VtUIWindowChannelChat {
    CLASS_TYPE(VtUIWindowGuildChat)

public:
    void OnShowAfter() override;

    // Starts furnishing the hall. Only the guild's master and its decorator may do so.
    void OnButton_Edit();

    Ref<Node> btnEdit;  // set by the layout

protected:
    VtChannelMgr* Channel() const override;
    VtUIWindowChannelChatEmoji* EmojiWindow() const override;
    VtUIWindow* InfoWindow() const override;
    std::vector<VtUIWindow*> HudWindows() const override;
};

class VtUIWindowGuildChatEmoji final : public VtUIWindowChannelChatEmoji {
    CLASS_TYPE(VtUIWindowGuildChatEmoji)

protected:
    VtUIWindowChannelChat* ChatWindow() const override;
};
