/*
 * Registers the common base of the chat windows for the square and the guild hall, and defines its
 * entry points for notices, player messages, emotions, clearing and scrolling. Each of their
 * bodies is a single call to NotBuilt().
 */
#include "game/guild/chat/VtUIWindowChannelChat.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtUIWindowChannelChat, VtUIWindow)

void VtUIWindowChannelChat::AddChatMessage(const Text& msg) { NotBuilt(); }

void VtUIWindowChannelChat::AddChatMessage_New(const Message2Csm& res, const ChannelPlayerInfo& player,
                                               bool bMissMessage) {
    NotBuilt();
}

void VtUIWindowChannelChat::AddChatMessage_New(const Emotion2Csm& res, const DBC_UserEmotion& emotion,
                                               const Text& NickName) {
    NotBuilt();
}

void VtUIWindowChannelChat::ClearChatList() { NotBuilt(); }

void VtUIWindowChannelChat::FocusLayoutRect(int64_t messageId) { NotBuilt(); }
