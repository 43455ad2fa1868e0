/*
 * Turns messages and emotions of a channel into coloured lines, keeps them in order of message id
 * and shows them in a scroll view if one is set. Each kind of line ends in Insert, which sorts it
 * in, drops duplicates and trims the list. Ordinary messages also reveal gaps in the ids, for
 * which the channel is asked.
 */
#include "game/guild/chat/ChatList.h"

#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/base/Format.h"
#include "engine/ui/Label.h"
#include "game/guild/channel/ChannelPlayerInfo.h"
#include "game/guild/channel/VtChannelMgr.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/social/friends/CDFriend.h"
#include "generated/data/DBC_UserEmotion.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/widgets/VtUtilForeignText.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUILayoutChatSlot, VtUILayoutDrawItem, FIELD(labelChat))

using ChatSlotData = VtUILayoutChatSlot::ChatSlotData;

// False for everybody while there is no player data.
static bool IsMe(const Text& playerId) { return CDUser::Mine() && CDUser::Mine()->Profile->UserID() == playerId; }

eVtLayoutSpawnResult VtUILayoutChatSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    if (const ChatSlotData* row = GetDrawData<ChatSlotData>()) VtUtil::SetLabelText(labelChat.Get(), row->chat.message);
    return eVtLayoutSpawnResult::None;
}

void ChatList::AddChatMessage(const Text& msg) { Insert({.message = msg}); }

void ChatList::AddChatMessage_New(const Message2Csm& res, const ChannelPlayerInfo& player, bool bMissMessage) {
    const Text& name = player.PlayerInfo_.nickname;
    // The player's own lines are tested first, then those of friends. Only a friend's line has
    // name and message in one colour; the others keep the message white.
    const char* look = IsMe(res.senderId)                             ? "[C7FF2B]{0}:[-][FFFFFF]{1}[-]"
                       : CDFriend::Get()->IsNimboFriend(res.senderId) ? "[FFEE4E]{0}:{1}[-]"
                                                                      : "[FFFFFF]{0}:[-][FFFFFF]{1}[-]";
    Insert({res.messageId, res.senderId, Format(look, VtUtil::AsWritten(name), VtUtil::AsWritten(res.message)), name,
            SendMessageType::Message});
    // Lines that fill a gap, and late or repeated ones, must not move lastMessageId back or ask
    // for older lines again.
    if (bMissMessage || res.messageId <= lastMessageId) return;
    // After id 10, a message with id 15 asks for 11 to 14. The second bound keeps the request to
    // what the list can hold: with a limit of 100, a jump from 10 to 500 asks for 400 to 499 only.
    const int64_t firstMissing = std::max(lastMessageId + 1, res.messageId - int64_t(nChatMaxCount));
    // A lastMessageId of 0 means that no message has come yet, so the first one asks for nothing.
    // Neither does a direct successor: 11 after 10 gives a firstMissing of 11, which isn't below
    // 11.
    if (VtChannelMgr* channel = VtChannelMgr::Current(); channel && lastMessageId > 0 && firstMissing < res.messageId)
        channel->_GetMessageReq(firstMissing, res.messageId - 1);
    lastMessageId = res.messageId;
}

void ChatList::AddChatMessage_New(const Emotion2Csm& res, const DBC_UserEmotion& emotion, const Text& NickName) {
    const std::string sender = VtUtil::AsWritten(NickName);
    Text line;
    if (res.targetPlayerId.empty()) {
        line = VtString::GetWithFormat(emotion.GetChatMsg01(), sender);
    } else {
        const VtChannelMgr* channel = VtChannelMgr::Current();
        const ChannelPlayerInfo* target = channel ? channel->Players.Find(res.targetPlayerId) : nullptr;
        // Without the target's entry there is no nickname to put in, so the line is left out.
        if (!target) return;
        const std::string other = VtUtil::AsWritten(target->PlayerInfo_.nickname);
        // The wording depends on the player's part: as sender they read the target's name, as
        // target the sender's, and as onlooker both.
        line = IsMe(res.senderId)         ? VtString::GetWithFormat(emotion.GetChatMsg02(), other)
               : IsMe(res.targetPlayerId) ? VtString::GetWithFormat(emotion.GetChatMsg03(), sender)
                                          : VtString::GetWithFormat(emotion.GetChatMsg04(), sender, other);
    }
    // Emotions are sorted among the messages by id but don't advance lastMessageId.
    Insert({res.messageId, res.senderId, "[FFAF00]" + line + "[-]", NickName, SendMessageType::Emotion});
}

void ChatList::Insert(ChatInfo line) {
    auto place = lines.end();
    // Searches from the end, since new lines mostly belong there. With 5, 7 and 9 in the list, 8
    // goes before 9, and a second 7 is dropped. A line without a positive id is simply added last.
    if (line.messageId > 0) {
        while (place != lines.begin() && (*std::prev(place))->chat.messageId > line.messageId) --place;
        if (place != lines.begin() && (*std::prev(place))->chat.messageId == line.messageId) return;
    }
    lines.insert(place, std::make_shared<ChatSlotData>(std::move(line)));
    // One line comes in at a time, so removing one is enough. A line older than all in a full list
    // is itself the one removed.
    if (lines.size() > nChatMaxCount) lines.pop_front();
    // The lines are kept even without a view.
    if (!view) return;
    const std::vector<std::shared_ptr<ChatSlotData>> rows(lines.begin(), lines.end());
    const auto items = view->AutoSettingLayout(true, int(rows.size()), rows);
    // Scrolls to the last line after each insertion, also when the new line went in further up.
    if (!items.empty()) view->FocusLayoutRect(items.back().get(), eVtLayoutAlign::Bottom, 0);
}

void ChatList::Clear() {
    lines.clear();
    // Makes the next message count as the first, so no request reaches back over the cleared
    // lines.
    lastMessageId = 0;
    if (view) view->ClearLayout();
}
