/*
 * Keeps a bounded, scrolling list of chat lines and closes the gaps in it. Messages, gestures and
 * notices become marked-up text and pass through Insert, which chooses the place, the row's id and
 * whether to scroll. lastMessageId drives the repair: when a new message or CatchUp jumps past it,
 * FetchMissing requests the numbers in between, and the fetched lines return through
 * AddChatMessage_New with bMissMessage set. VtUILayoutChatSlot draws one row and reacts to clicks
 * on it.
 */
#include "game/channel/chat/ChatList.h"

#include "core/diagnostics/VtDebug.h"
#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/base/Format.h"
#include "engine/ui/Label.h"
#include "game/channel/ChannelPlayerInfo.h"
#include "game/channel/VtChannelMgr.h"
#include "game/player/Me.h"
#include "game/social/profile/VtRequestProfile.h"
#include "generated/data/DBC_UserEmotion.h"
#include "generated/enums/FieldType.h"
#include "ui/layout/ListRows.h"
#include "ui/widgets/VtUtilForeignText.h"

DESCRIBE(VtUILayoutChatSlot, VtUILayoutDrawItem, FIELD(labelChat))
HANDLERS(VtUILayoutChatSlot, HANDLER(OnDrawItemClick))

using ChatSlotData = VtUILayoutChatSlot::ChatSlotData;

namespace {

// The format takes the name as {0} and the words as {1}. A friend's line is yellow as a whole in
// the square, but in the hall only the name is, and the words stay white.
const char* GetLook(const Text& senderId, const ChannelPlayerInfo& sender) {
    const VtChannelMgr* channel = VtChannelMgr::Current();
    const bool isHall = channel && channel->GetFieldType() == FieldType::Association;
    if (IsMe(senderId)) return "[C7FF2B]{0}:[-][FFFFFF]{1}[-]";
    if (sender.bFriend) return isHall ? "[FFEE4E]{0}:[-][FFFFFF]{1}[-]" : "[FFEE4E]{0}:{1}[-]";
    return isHall ? "[A6B4FF]{0}:[-][FFFFFF]{1}[-]" : "[FFFFFF]{0}:[-][FFFFFF]{1}[-]";
}

// Shortens a line to the length that players can type. Manipulated games may send longer lines, which don't fit a row.
std::string FitRow(const Text& words) { return VtUtil::Beginning(words, 70); }

const ChatInfo& GetLine(const PagedList::Row& row) { return static_cast<const ChatSlotData&>(*row.data).chat; }

}  // namespace

eVtLayoutSpawnResult VtUILayoutChatSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    const ChatSlotData* row = GetDrawData<ChatSlotData>();
    if (!row || !labelChat) return eVtLayoutSpawnResult::None;
    // The line contains colour marks. A label that doesn't interpret marks would show them as text.
    const std::string& line = row->chat.message;
    labelChat->SetText(labelChat->GetMarks() ? line : Label::StripMarks(line));
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutChatSlot::OnDrawItemClick() {
    const ChatSlotData* row = GetDrawData<ChatSlotData>();
    // Notices have no sender whose profile could be shown.
    if (!row || row->chat.MsgType == SendMessageType::Notice || IsMe(row->chat.senderId)) return;
    VtTask::Request(VtRequest::_GetUserProfile(row->chat.senderId, ""));
}

void ChatList::AddChatMessage(const Text& msg) { Insert({.message = msg}); }

void ChatList::AddChatMessage_New(const Message2Csm& res, const ChannelPlayerInfo& player, bool bMissMessage) {
    // Only messages use their bare number as the row's id, so a gesture or notice can't be
    // mistaken for a double.
    if (lines.Find(std::to_string(res.messageId))) {
        if (!bMissMessage) VtDebug::Log(eVtDebug::Network, "{0} lines of the chat came twice.", ++doubles);
        return;
    }
    const Text& name = player.PlayerInfo_.nickname;
    Insert({res.messageId, res.senderId,
            Format(GetLook(res.senderId, player), VtUtil::AsWritten(name), VtUtil::AsWritten(FitRow(res.message))),
            name, SendMessageType::Message});
    if (bMissMessage) return;
    // If the last number is 5 and message 8 arrives, this requests 6 and 7, and the next line then
    // stores 8. Fetched lines have returned above, so they don't start further requests.
    FetchMissing(res.messageId - 1);
    lastMessageId = std::max(*lastMessageId, res.messageId);
}

void ChatList::CatchUp(int64_t newest) {
    // If the latest number has become smaller, the chat service has restarted, and counts its lines from the beginning.
    if (lastMessageId && newest < *lastMessageId) {
        Clear();
        lastMessageId = 0;
    }
    FetchMissing(newest);
}

void ChatList::FetchMissing(int64_t newest) {
    const std::optional<int64_t> previous = lastMessageId;
    // Stored before the request goes out, so that a message arriving in the meantime doesn't
    // request the same lines again.
    lastMessageId = std::max(previous.value_or(0), newest);
    if (!previous) return;
    // Requests no more lines than the list can hold. With room for 100, a previous number of 20
    // and a newest of 300, it starts at 201.
    const int64_t first = std::max(*previous, newest - int64_t(nChatMaxCount)) + 1;
    if (VtChannelMgr* channel = VtChannelMgr::Current(); channel && first <= newest)
        channel->_GetMessageReq(first, newest);
}

void ChatList::AddChatMessage_New(const Emotion2Csm& res, const DBC_UserEmotion& emotion, const Text& NickName) {
    const std::string sender = VtUtil::AsWritten(NickName);
    Text line;
    if (res.targetPlayerId.empty()) {
        line = VtString::GetWithFormat(emotion.GetChatMsg01(), sender);
    } else {
        const VtChannelMgr* channel = VtChannelMgr::Current();
        const ChannelPlayerInfo* target = channel ? channel->Players.GetChannelPlayer(res.targetPlayerId) : nullptr;
        if (!target) return;
        const std::string other = VtUtil::AsWritten(target->PlayerInfo_.nickname);
        // The local player isn't named: their own gesture names the target, one aimed at them
        // names the sender, and a gesture between two others names both.
        line = IsMe(res.senderId)         ? VtString::GetWithFormat(emotion.GetChatMsg02(), other)
               : IsMe(res.targetPlayerId) ? VtString::GetWithFormat(emotion.GetChatMsg03(), sender)
                                          : VtString::GetWithFormat(emotion.GetChatMsg04(), sender, other);
    }
    Insert({res.messageId, res.senderId, "[FFAF00]" + line + "[-]", NickName, SendMessageType::Emotion});
}

void ChatList::Insert(ChatInfo line) {
    const bool isSaid = line.MsgType == SendMessageType::Message;
    // Must be read before the row is added, because the new row moves the end of the list.
    const bool follows = IsNewestShown() || (isSaid && IsMe(line.senderId));
    const std::vector<PagedList::Row>& rows = lines.GetRows();
    // Messages are sorted by their ids. Notices and gestures are added at the end.
    const auto isLater = [&](const PagedList::Row& row) {
        return GetLine(row).MsgType == SendMessageType::Message && GetLine(row).messageId > line.messageId;
    };
    // With the rows 5, 6, a notice and 9, message 7 goes directly before 9 and after the notice.
    const size_t place = isSaid ? size_t(std::ranges::find_if(rows, isLater) - rows.begin()) : rows.size();
    const std::string id = isSaid ? std::to_string(line.messageId) : Format("notice {0}", ++lastNotice);
    const bool isFirst = rows.empty();
    // Connects at the first line and not in the constructor, because the layout may set the view's
    // Ref after the list has been built.
    if (isFirst) lines.Connect(view.Get(), {}, {.growsUp = true, .most = nChatMaxCount});
    lines.Add({&VtUILayoutChatSlot::type, std::make_shared<ChatSlotData>(std::move(line)), id}, place);
    if (isFirst) lines.Show(false);
    ShowHint(false);
    if (follows) ShowNewest();
}

void ChatList::ShowHint(bool isEmpty) const {
    // The pointer is null if the owner passed no hint; the Ref behind it is empty if the layout
    // set no node.
    if (hint && *hint) (*hint)->SetActive(isEmpty);
}

void ChatList::Clear() {
    lines.Restart();
    lastMessageId.reset();
    ShowHint(true);
}

void ChatList::FocusLayoutRect(int64_t messageId) {
    ScrollToFirst<ChatSlotData>(view.Get(), [&](const ChatSlotData& row) {
        return row.chat.MsgType == SendMessageType::Message && row.chat.messageId == messageId;
    });
}

void ChatList::ShowNewest() {
    if (view && !lines.GetRows().empty())
        view->FocusLayoutRect(lines.GetRows().back().item.get(), eVtLayoutAlign::Bottom, 0);
}

// Without a view, nothing can be scrolled away. A distance below 1 still counts as the end.
bool ChatList::IsNewestShown() const { return !view || view->mMaxPosition().y - view->GetShowPosition().y < 1; }
