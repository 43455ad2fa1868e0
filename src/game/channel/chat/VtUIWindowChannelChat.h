// The base of the chat windows of the square and the guild hall. ChannelPlayers adds the lines that the players of the
// channel write, including the local player's own lines.
#pragma once

#include "engine/base/Date.h"
#include "engine/ui/UIRect.h"
#include "game/channel/chat/ChatList.h"
#include "ui/widgets/TextDraft.h"
#include "ui/window/VtUIWindow.h"

class Button;
class CDChannelChat;
class Label;
class UIInput;
class UIWidget;
class VtChannelMgr;
class VtUIWindowChannelChatEmoji;
struct ChannelPlayerInfo;
struct DBC_UserEmotion;
struct Emotion2Csm;
struct Message2Csm;

class VtUIWindowChannelChat : public VtUIWindow {
    CLASS_TYPE(VtUIWindowChannelChat)

public:
    enum class eChatBgSize : int32_t { Min, Normal, Max };

    // Adds one of the game's own notices.
    void AddChatMessage(const Text& msg) { chat.AddChatMessage(msg); }
    // Adds a notice that the server has sent. A long notice is split into several rows.
    void AddWrittenNotice(const Text& words, const Text& look = "{0}");
    // bMissMessage: true for a line that the client missed at first and fetched later.
    void AddChatMessage_New(const Message2Csm& res, const ChannelPlayerInfo& player, bool bMissMessage) {
        chat.AddChatMessage_New(res, player, bMissMessage);
    }
    void AddChatMessage_New(const Emotion2Csm& res, const DBC_UserEmotion& emotion, const Text& NickName) {
        chat.AddChatMessage_New(res, emotion, NickName);
    }
    // Empties the list for a new channel, and then adds the service's notices.
    void ClearChatList();
    // Adds the chat service's notice and, if the player is in no channel, a line that says so.
    void AddServiceNotices();
    // Shrinks the chat from its largest size, so that an arriving player sees the square or the guild hall.
    void UncoverField();
    // Call this whenever the player enters the channel; `newest` is the number of its latest line.
    void CatchUp(int64_t newest) { chat.CatchUp(newest); }
    // Scrolls to a line.
    void FocusLayoutRect(int64_t messageId) { chat.FocusLayoutRect(messageId); }

    void OnAwakeUI() override;
    void OnShowAfter() override;
    void OnShowBatchProcessing(const std::string& keyName, const VtUIModeArgs& args) override;
    void OnHideAfter() override;

    void OnChange_Input();  // enables SendButton while there is something to send, and counts down LettersLeft
    // Sends the text and empties the input field. If sending fails, TakeBack puts the text back.
    void ChatSendMessage();
    void TakeBack(const Text& words) { draft.TakeBack(words); }
    // Keeps the chat's list above the gestures, which have their own window. Pass null when that window has closed.
    void EndAbove(UIWidget* gestures);
    void OnButton_KeyBoard();  // selects the input field
    void OnButton_Emoji();
    void OnButton_SquareChannelInfo();
    void OnButton_ScrollDonw();
    void OnScrollValueChange();
    // The chat has three sizes. In the largest size, it covers the square or the guild hall, and the HUD's windows are
    // closed.
    void OnButton_Max();       // selects the next larger size
    void OnButton_Min();       // changes from the largest size to the smallest
    void OnButton_ChatList();  // folds the chat to the smallest size
    eChatBgSize mChatBGSize = eChatBgSize::Normal;

    Text notice;  // the chat service's notice; may be empty

    // Set by the layout.
    Ref<VtUILayoutScrollView> m_SlotLayout;
    Ref<UIInput> chatInput;
    Ref<Button> SendButton;
    Ref<Label> LettersLeft;
    Ref<UIWidget> chatWidget;  // takes the size of ChatSize1, ChatSize2 or ChatSizeMax
    Ref<UIWidget> ChatSize1, ChatSize2, ChatSizeMax;
    Ref<Node> btnMax, btnMini, btnFold;
    Ref<Node> Emoji;  // where the window with the gestures is pinned
    Ref<Node> Hint;   // is shown while the list is empty

protected:
    // These differ between the square and the guild hall.
    virtual VtChannelMgr* Channel() const = 0;
    virtual VtUIWindowChannelChatEmoji* EmojiWindow() const = 0;
    virtual VtUIWindow* InfoWindow() const = 0;
    virtual std::vector<VtUIWindow*> HudWindows() const = 0;  // these are closed while the chat has its largest size

private:
    // Whether the player may send a line. Each call counts as an attempt to send. After too many attempts in a short
    // time, the player is muted for minutes.
    bool IsChat();
    // Whether the player is in the channel. This stays true while the connection is broken.
    bool IsConnected() const;
    void ChatBgSizeChange();
    void ShowHud();  // shows the HUD's windows, or closes them while the chat has its largest size

    static constexpr size_t nChatMaxCount = 100, nChatBlockCount = 8;
    static constexpr TimeSpan fChatCheckTime = std::chrono::seconds(10), fChatBlockDurTime = std::chrono::minutes(5);

    std::shared_ptr<CDChannelChat> context;
    std::optional<SideAnchor> listFoot;  // the list's lower anchor while the gestures' window is closed
    ChatList chat{m_SlotLayout, nChatMaxCount, &Hint};
    TextDraft draft;
    std::array<Date, nChatBlockCount> fSeanMegTime;  // the times of the last attempts to send, oldest first
    std::optional<Date> fChatBlockEndTime;
};

// The window in which the player chooses a gesture. This window is pinned to the chat.
class VtUIWindowChannelChatEmoji : public VtUIWindow {
    CLASS_TYPE(VtUIWindowChannelChatEmoji)

public:
    void OnShowAfter() override;
    void OnHideAfter() override;
    void ResetLoc();

    Ref<UIWidget> EmojiList, EmojiBg;  // set by the layout

protected:
    virtual VtUIWindowChannelChat* ChatWindow() const = 0;
};
