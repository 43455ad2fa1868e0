/*
 * Runs the chat window that the square and the guild hall share: it shows lines, sends what the
 * player types and changes between three sizes. The derived classes supply the channel and the
 * neighbouring windows. Typed text stays in the draft until ChatSendMessage has got it past the
 * limit in IsChat. The size buttons set mChatBGSize and leave the rest to ChatBgSizeChange, which
 * brings the frame, buttons, HUD and gestures into line. OnAwakeUI must come first, since it
 * fetches the context that the others write to.
 */
#include "game/channel/chat/VtUIWindowChannelChat.h"

#include "core/state/VtNetworkState.h"
#include "core/text/VtUtilText.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Touch.h"
#include "engine/ui/UIInput.h"
#include "game/channel/chat/CDSquareChat.h"
#include "game/channel/VtChannelMgr.h"
#include "game/sound/VtUISoundManager.h"
#include "generated/enums/Ref_GameString.h"
#include "generated/enums/SendMessageType.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/widgets/VtUtilForeignText.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowChannelChat, VtUIWindow, FIELD(m_SlotLayout), FIELD(chatInput), FIELD(SendButton),
         FIELD(LettersLeft), FIELD(chatWidget), FIELD(ChatSize1), FIELD(ChatSize2), FIELD(ChatSizeMax), FIELD(btnMax),
         FIELD(btnMini), FIELD(btnFold), FIELD(Emoji), FIELD(Hint))
HANDLERS(VtUIWindowChannelChat, HANDLER(OnChange_Input), HANDLER(ChatSendMessage), HANDLER(OnButton_KeyBoard),
         HANDLER(OnButton_Emoji), HANDLER(OnButton_SquareChannelInfo), HANDLER(OnButton_ScrollDonw),
         HANDLER(OnScrollValueChange), HANDLER(OnButton_Max), HANDLER(OnButton_Min), HANDLER(OnButton_ChatList))
DESCRIBE(VtUIWindowChannelChatEmoji, VtUIWindow, FIELD(EmojiList), FIELD(EmojiBg))

using VtUtil::SetActive;

void VtUIWindowChannelChat::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    context = Channel()->Chat();
    SetContext(context);
}

void VtUIWindowChannelChat::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    context->SetIsShowChatList(true);
    // A minute is longer than fChatCheckTime, so the first eight attempts after opening pass. A
    // mute that is still running stays in force, because fChatBlockEndTime isn't reset here.
    fSeanMegTime.fill(VtNetworkState::CalculateServerUtcNow() - std::chrono::minutes(1));
    draft.Open(chatInput.Get(), {.purpose = context->GetType().name});
    // Needs the opened draft, from which it sets the send button and the counter.
    OnChange_Input();
    ChatBgSizeChange();
}

// The HUD may have opened together with this window. Despite its name, ShowHud closes the HUD again if the chat has its
// largest size.
void VtUIWindowChannelChat::OnShowBatchProcessing(const std::string& keyName, const VtUIModeArgs& args) {
    VtUIWindow::OnShowBatchProcessing(keyName, args);
    ShowHud();
}

void VtUIWindowChannelChat::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    CloseWindow(EmojiWindow());
}

// The list

void VtUIWindowChannelChat::ClearChatList() {
    chat.Clear();
    AddServiceNotices();
}

void VtUIWindowChannelChat::AddServiceNotices() {
    AddWrittenNotice(notice, VtString::Get(Ref_GameString::Square_Chat_Noti_Desc_Color));
    if (!IsConnected()) AddChatMessage(VtString::Get(Ref_GameString::Chat_Server_Error));
}

void VtUIWindowChannelChat::AddWrittenNotice(const Text& words, const Text& look) {
    constexpr size_t longest = 700, rowLength = 70;
    const std::string line = VtUtil::Trim(VtUtil::InOneParagraph(Utf16Prefix(words, longest)));
    for (std::string_view rest = line; !rest.empty();) {
        std::string_view row = Utf16Prefix(rest, rowLength);
        // Without a blank, rfind returns npos and substr keeps the full row, so an overlong word
        // is cut. The rest starts with a character that isn't a blank, so the row can't become
        // empty and the loop advances.
        if (row.size() < rest.size()) row = row.substr(0, row.rfind(' '));  // ends the row at a blank, if there is one
        AddChatMessage(VtString::GetWithFormat(look, VtUtil::AsWritten(row)));
        rest.remove_prefix(row.size());
        // If only blanks are left, the search returns npos; the minimum limits this to the
        // remaining length, as remove_prefix requires.
        rest.remove_prefix(std::min(rest.find_first_not_of(' '), rest.size()));
    }
}

void VtUIWindowChannelChat::OnButton_ScrollDonw() {
    chat.ShowNewest();
    context->SetIsShowScrollDownBtn(false);
}

void VtUIWindowChannelChat::OnScrollValueChange() {
    // Does nothing until OnAwakeUI has set the context.
    if (context) context->SetIsShowScrollDownBtn(!chat.IsNewestShown());
}

// Sending

bool VtUIWindowChannelChat::IsConnected() const { return Channel() && Channel()->IsChatServerConnecting; }

void VtUIWindowChannelChat::OnChange_Input() {
    constexpr int32_t counted = 20;  // LettersLeft counts down from this number
    VtUtil::SetEnable(SendButton.Get(), !draft.IsBlank());
    const int32_t left = draft.CountLeft();
    // With 21 letters left the label is empty; with 20 it shows the number.
    VtUtil::SetLabelText(LettersLeft.Get(), left <= counted ? std::to_string(left) : "");
}

void VtUIWindowChannelChat::ChatSendMessage() {
    VtChannelMgr* channel = Channel();
    if (!channel || !channel->IsHeard()) return AddChatMessage(VtString::Get(Ref_GameString::Chat_Server_Error));
    const std::optional<std::string> words = draft.GetReady();
    // The order matters: IsChat records an attempt, so it is asked only when there are words to
    // send. Refused words stay in the draft.
    if (!words || !IsChat()) return;
    channel->_SendMessageReq(SendMessageType::Message, *words);
    if (VtUISoundManager* sounds = VtUISoundManager::Get()) sounds->PlaySound("chat");
    draft.Discard();
}

bool VtUIWindowChannelChat::IsChat() {
    const Date now = VtNetworkState::CalculateServerUtcNow();
    // The first attempt after a mute passes without being recorded.
    if (fChatBlockEndTime && now > *fChatBlockEndTime) {
        fChatBlockEndTime.reset();
        return true;
    }
    if (!fChatBlockEndTime) {
        // The front is the attempt eight before this one. If the first comes at 0 seconds and the
        // ninth at 9, the ninth is refused and starts the mute. The rotation moves the oldest time
        // to the back, where the new one replaces it.
        const TimeSpan sinceOldest = now - fSeanMegTime.front();
        std::ranges::rotate(fSeanMegTime, fSeanMegTime.begin() + 1);
        fSeanMegTime.back() = now;
        if (sinceOldest > fChatCheckTime) return true;
        fChatBlockEndTime = now + fChatBlockDurTime;
    }
    // Attempts during a mute come straight here, so they don't prolong it.
    AddChatMessage(VtString::Get(Ref_GameString::Chat_Too_Tired));
    return false;
}

// Buttons

void VtUIWindowChannelChat::OnButton_KeyBoard() {
    if (chatInput) chatInput->Select(true);
}

void VtUIWindowChannelChat::OnButton_Emoji() {
    if (!Touch::Current().isSecond) ToggleWindow(EmojiWindow());  // ignores the second tap of a double tap
}

void VtUIWindowChannelChat::OnButton_SquareChannelInfo() {
    if (IsConnected())
        ShowWindow(InfoWindow());
    else
        AddChatMessage(VtString::Get(Ref_GameString::Chat_Server_Error));
}

void VtUIWindowChannelChat::OnButton_Max() {
    mChatBGSize = mChatBGSize == eChatBgSize::Min ? eChatBgSize::Normal : eChatBgSize::Max;
    ChatBgSizeChange();
}

void VtUIWindowChannelChat::OnButton_Min() {
    if (mChatBGSize == eChatBgSize::Max) mChatBGSize = eChatBgSize::Min;
    ChatBgSizeChange();
}

void VtUIWindowChannelChat::OnButton_ChatList() {
    mChatBGSize = eChatBgSize::Min;
    ChatBgSizeChange();
}

void VtUIWindowChannelChat::UncoverField() {
    if (mChatBGSize != eChatBgSize::Max) return;
    mChatBGSize = eChatBgSize::Normal;
    // A hidden window only stores the size, because OnShowAfter applies it at the next opening.
    if (IsShowState()) ChatBgSizeChange();
}

void VtUIWindowChannelChat::ShowHud() {
    const bool isMax = mChatBGSize == eChatBgSize::Max;
    // Touches only windows in the wrong state: shown ones at the largest size, hidden ones
    // otherwise.
    for (VtUIWindow* hud : HudWindows())
        if (hud && hud->IsShowState() == isMax) isMax ? hud->CloseWindow() : hud->ShowWindow();
}

void VtUIWindowChannelChat::ChatBgSizeChange() {
    if (!chatWidget) return;
    const bool isMax = mChatBGSize == eChatBgSize::Max;
    const Ref<UIWidget>& frame = isMax ? ChatSizeMax : mChatBGSize == eChatBgSize::Min ? ChatSize1 : ChatSize2;
    if (frame) chatWidget->SetAnchor(&frame->GetNode());
    UIRect::FollowAnchors();  // the list must know its height before it scrolls
    context->SetIsShowMaxBtn(!isMax);
    SetActive(btnMax.Get(), !isMax);
    SetActive(btnMini.Get(), isMax);
    SetActive(btnFold.Get(), mChatBGSize == eChatBgSize::Normal);
    // The smallest chat shows only one line, so it has no room for a scroll bar.
    if (m_SlotLayout) SetActive(m_SlotLayout->verticalScrollBar.Get(), mChatBGSize != eChatBgSize::Min);
    ShowHud();
    EventExecuteUpdateInfo();
    // A change of size leads back to the newest line, even if the player had scrolled up.
    OnButton_ScrollDonw();
    // The frame's move can shift the node to which the gestures are pinned. ResetLoc also adjusts
    // the list's foot to the new size.
    if (VtUIWindowChannelChatEmoji* gestures = EmojiWindow(); gestures && gestures->IsShowState()) gestures->ResetLoc();
}

// Gestures

void VtUIWindowChannelChat::EndAbove(UIWidget* gestures) {
    UIRect* list = m_SlotLayout ? m_SlotLayout->GetNode().GetParent()->Get<UIRect>() : nullptr;
    if (!list) return;
    // Saved at the first call, before the anchor is replaced below, so that it can be restored
    // later.
    if (!listFoot) listFoot = list->bottom;
    // Must be read before the height changes, since the change can move the end out of view.
    const bool wasNewestShown = chat.IsNewestShown();
    list->bottom = gestures && mChatBGSize == eChatBgSize::Max ? SideAnchor{gestures->GetNode(), 1, 4} : *listFoot;
    UIRect::FollowAnchors();
    if (wasNewestShown) OnButton_ScrollDonw();
}

void VtUIWindowChannelChatEmoji::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    ResetLoc();
}

void VtUIWindowChannelChatEmoji::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    if (VtUIWindowChannelChat* chat = ChatWindow()) chat->EndAbove(nullptr);
}

void VtUIWindowChannelChatEmoji::ResetLoc() {
    VtUIWindowChannelChat* chat = ChatWindow();
    for (const Ref<UIWidget>& part : {EmojiList, EmojiBg}) {
        if (!part || !chat) continue;
        // Only the vertical anchors follow the chat; the horizontal ones stay as they were.
        part->top.target = part->bottom.target = chat->Emoji;
        part->UpdateAnchors();
    }
    // Comes after the loop, because the list's foot is anchored to EmojiBg, which must be in place
    // first.
    if (chat) chat->EndAbove(EmojiBg.Get());
}
