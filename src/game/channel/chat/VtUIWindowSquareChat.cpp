/*
 * Ties the shared channel chat to the square without adding behaviour. The overrides hand the base
 * class the square's channel manager, its info window and the HUD windows that belong with the
 * chat, while the chat window and the emoji window each name the other as partner.
 */
#include "game/channel/chat/VtUIWindowSquareChat.h"

#include "game/channel/chat/VtUIWindowChannelInfo.h"
#include "game/channel/VtSquareMgr.h"
#include "game/channel/VtUIWindowSquarehudGroupRT.h"
#include "game/hud/VtUIWindowRoomTop.h"
#include "ui/window/VtUIMode.h"

DESCRIBE_EMPTY(VtUIWindowSquareChat, VtUIWindowChannelChat)
DESCRIBE_EMPTY(VtUIWindowSquareChatEmoji, VtUIWindowChannelChatEmoji)

VtChannelMgr* VtUIWindowSquareChat::Channel() const { return VtSquareMgr::Get(); }
VtUIWindowChannelChatEmoji* VtUIWindowSquareChat::EmojiWindow() const { return VtUIMode::WindowSquareChatEmoji(); }
VtUIWindow* VtUIWindowSquareChat::InfoWindow() const { return VtUIMode::WindowChannelInfo(); }
std::vector<VtUIWindow*> VtUIWindowSquareChat::HudWindows() const {
    return {VtUIMode::WindowRoomTop(), VtUIMode::WindowSquarehudGroupRT()};
}

VtUIWindowChannelChat* VtUIWindowSquareChatEmoji::ChatWindow() const { return VtUIMode::WindowSquareChatlist(); }
