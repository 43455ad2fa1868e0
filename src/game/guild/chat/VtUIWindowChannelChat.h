// The chat of a shared field. The square and the guild hall have one each, alike but for the few things below. The
// field's manager passes on what its channel says.
#pragma once

#include "ui/window/VtUIWindow.h"

struct ChannelPlayerInfo;
struct DBC_UserEmotion;
struct Emotion2Csm;
struct Message2Csm;

class VtUIWindowChannelChat : public VtUIWindow {
    CLASS_TYPE(VtUIWindowChannelChat)

public:
    // The game's own notices, and those of the server.
    void AddChatMessage(const Text& msg);
    // bMissMessage: the line was asked for later.
    void AddChatMessage_New(const Message2Csm& res, const ChannelPlayerInfo& player, bool bMissMessage);
    void AddChatMessage_New(const Emotion2Csm& res, const DBC_UserEmotion& emotion, const Text& NickName);
    // For a new channel. The list then begins with the server's notice, and says so when there is no channel.
    void ClearChatList();
    // Scrolls to a line.
    void FocusLayoutRect(int64_t messageId);

    Text notice;  // of the chat service; may be empty
};
