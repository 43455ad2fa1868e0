// A window's list of the last chat lines in the square or the guild hall. ChannelPlayers passes new lines to the chat
// window, even if the window is hidden, and to VtUIWindowPetAction while the player catches a pet. The lines that
// players write are sorted by their numbers, and none appears twice.
//
//     Ref<VtUILayoutScrollView> m_SlotLayout;  // set by the layout
//     ChatList chat{m_SlotLayout, 10};
//
// The optional third argument is a node that is shown while the list is empty.
#pragma once

#include "generated/enums/SendMessageType.h"
#include "ui/layout/PagedList.h"
#include "ui/layout/VtUILayoutDrawItem.h"

class Label;
class VtUILayoutScrollView;
struct ChannelPlayerInfo;
struct DBC_UserEmotion;
struct Emotion2Csm;
struct Message2Csm;

struct ChatInfo {
    int64_t messageId = 0;  // unique within its channel; 0 for the game's own notices
    Text senderId;
    Text message;  // may contain colour marks, such as [ff0000]
    Text NickName;
    SendMessageType MsgType = SendMessageType::Notice;
};

class VtUILayoutChatSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutChatSlot)

public:
    struct ChatSlotData final : VtUILayoutItem::DrawData {
        explicit ChatSlotData(ChatInfo line) : chat(std::move(line)) {}
        ChatInfo chat;
    };

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    // Shows the profile of the player who said the line.
    void OnDrawItemClick();

    Ref<Label> labelChat;  // set by the layout
};

class ChatList {
public:
    ChatList(const Ref<VtUILayoutScrollView>& view, size_t mostLines, const Ref<Node>* hint = nullptr)
        : view(view), nChatMaxCount(mostLines), hint(hint) {}

    // Add a line. The list scrolls to its end if the end was visible, or if the player has written the line.
    void AddChatMessage(const Text& msg);  // one of the game's own notices
    // A player's line. bMissMessage is true for a line that was missing and had to be fetched.
    void AddChatMessage_New(const Message2Csm& res, const ChannelPlayerInfo& player, bool bMissMessage);
    // Adds a line that describes a player's gesture. Does nothing if the gesture is for a player who has left the
    // channel.
    void AddChatMessage_New(const Emotion2Csm& res, const DBC_UserEmotion& emotion, const Text& NickName);
    void Clear();
    // Call this whenever the player enters the channel. `newest` is the number of the channel's latest line. If the
    // player returns to the channel, this fetches the lines that the player has missed.
    void CatchUp(int64_t newest);

    // Scrolls to the line with this number.
    void FocusLayoutRect(int64_t messageId);
    void ShowNewest();
    bool IsNewestShown() const;

private:
    void FetchMissing(int64_t newest);
    void Insert(ChatInfo line);
    void ShowHint(bool isEmpty) const;

    const Ref<VtUILayoutScrollView>& view;
    const size_t nChatMaxCount;
    const Ref<Node>* const hint;
    PagedList lines;
    std::optional<int64_t> lastMessageId;  // the number of the latest line that the channel has reported
    int64_t lastNotice = 0;                // counts the notices and gestures, to give each an id
    int doubles = 0;                       // how many lines the channel has sent twice
};
