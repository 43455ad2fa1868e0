/*
 * Draws one notice as a row: its time, a sentence about what happened, the face of the player
 * concerned, and a background that tells new notices from read ones. OnSpawnedDrawItem passes the
 * row's SlotData to NoticeUpdate, which fills the widgets and gets the sentence through Describe
 * and FindWords. OnClick writes the read state into that same SlotData, so drawing the row again
 * from it gives the read colour. A timeline notice then goes to the server as a request, any other
 * to the guest book activity window if there is one.
 */
#include "game/timeline/notices/VtUILayoutTimelinePlayerNoticeSlot.h"

#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/social/guestbook/VtUIWindowGuestBookActivity.h"
#include "game/social/profile/VtUIFace.h"
#include "game/timeline/comments/VtRequestComment.h"
#include "generated/enums/Ref_GameString.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/widgets/WriteTime.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUILayoutTimelinePlayerNoticeSlot, VtUILayoutDrawItem, FIELD(laTime), FIELD(laMessage), FIELD(Bg),
         FIELD(m_Face), FIELD(NewBgColor), FIELD(DefaultBgColor))

namespace {

using enum PlayerNotice::NoticeType;
using Group = PlayerNotice::NoticeGroup;

// The texts for a notice about one player, and for a notice about several.
struct Words {
    Ref_GameString one, several;
};

// Gives nothing for a type without a sentence, and for the two LOVE types outside the timeline;
// the row's message is then empty. Types that have no separate text for several players name the
// same string twice, so Describe can choose by count without a special case.
std::optional<Words> FindWords(const PlayerNotice& notice) {
    using enum Ref_GameString;
    const bool isTimeline = notice.noticeGroup == Group::TIMELINE;
    switch (notice.noticeType) {
        case COMMENT:
            if (isTimeline) return Words{Alarm_Timeline_Reply_To_Writer, Alarm_Timeline_Reply_To_Writer_Combined};
            return Words{Alarm_Guestbook_Reply, Alarm_Guestbook_Reply};
        case LOVE_ARTICLE:
            if (isTimeline) return Words{Alarm_Timeline_Agree, Alarm_Timeline_Agree_Combined};
            return std::nullopt;
        case LOVE_COMMENT:
            if (isTimeline) return Words{Alarm_Timeline_Reply_Agree, Alarm_Timeline_Reply_Agree_Combined};
            return std::nullopt;
        case COMMENT_REPLY:
            return Words{Alarm_Guestbook_Reply, Alarm_Guestbook_Reply};
        case ADD_FOLLOWER:
            return Words{Alarm_Guestbook_Add_Follower, Alarm_Guestbook_Add_Follower};
        case GUILD_KICKOUT:
            return Words{Except_Guild, Except_Guild};
        case GUILD_ALLOW_JOIN:
            return Words{Accept_Guild_Admission, Accept_Guild_Admission};
        case GUILD_REJECT_JOIN:
            return Words{Refuse_Guild_Admission, Refuse_Guild_Admission};
        case GUILD_LEVEL_UP:
            return Words{Guild_LevelUp, Guild_LevelUp};
        case GUILD_TRANSFER_MASTER:
            return Words{Get_LeaderPos, Get_LeaderPos};
        case GUILD_NEW_REQUEST_JOIN:
            return Words{New_Member_Request, New_Member_Request};
        default:
            return std::nullopt;
    }
}

std::string Describe(const PlayerNotice& notice) {
    const std::optional<Words> words = FindWords(notice);
    if (!words) return "";
    // A combinedCount of 0 picks the text `one`, while 1 already picks `several`. Both texts
    // receive the nickname and the count, in this order.
    return VtString::GetWithFormat(VtString::Get(notice.combinedCount < 1 ? words->one : words->several),
                                   notice.noticePlayerNickname, notice.combinedCount);
}

}  // namespace

eVtLayoutSpawnResult VtUILayoutTimelinePlayerNoticeSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    if (const SlotData* data = GetDrawData<SlotData>()) NoticeUpdate(data->mNotice);
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutTimelinePlayerNoticeSlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    if (m_Face) m_Face->Clear();
}

void VtUILayoutTimelinePlayerNoticeSlot::NoticeUpdate(const PlayerNotice& notice) {
    ShowWriteTime(laTime.Get(), notice.modTime);
    VtUtil::SetLabelText(laMessage.Get(), Describe(notice));
    VtUtil::SetWidgetColor(Bg.Get(),
                           notice.noticeState == PlayerNotice::NoticeState::NEW ? NewBgColor : DefaultBgColor);
    // Depends on the numeric order of NoticeType, so a new type has to be placed on the correct
    // side of ADD_FOLLOWER. For a guild notice the face gets an empty player id, but still the
    // nickname, photo and level.
    const bool hasProfile = notice.noticeType <= ADD_FOLLOWER;  // higher types come from a guild
    if (m_Face)
        m_Face->Show({.playerId = hasProfile ? notice.noticePlayerId : "",
                      .nickname = notice.noticePlayerNickname,
                      .photo = notice.noticeProfileUrl,
                      .level = notice.noticePlayerLevel});
}

void VtUILayoutTimelinePlayerNoticeSlot::OnClick() {
    VtUILayoutDrawItem::OnClick();
    SlotData* data = GetDrawData<SlotData>();
    if (!data) return;
    // Set at once, without waiting for the server, and before the notice is passed on below.
    data->mNotice.noticeState = PlayerNotice::NoticeState::READ;
    VtUtil::SetWidgetColor(Bg.Get(), DefaultBgColor);
    // Strictly less than ADD_FOLLOWER, unlike the test in NoticeUpdate: a notice about a new
    // follower has a player to show but no post, so its contentId must not be sent as a post id.
    const Text postId = data->mNotice.noticeType < ADD_FOLLOWER ? data->mNotice.contentId : "";
    if (data->mNotice.noticeGroup == Group::TIMELINE)
        VtTask::Request(VtRequest::_Timeline_ReadPlayerNotice(data->mNotice.noticeSeq, postId));
    else if (VtUIWindowGuestBookActivity* window = VtUIMode::WindowGuestBookActivity())
        window->OpenNotice(data->mNotice);
}
