/*
 * Draws the rows of a guest book and opens their menus. When the list spawns a row, the row reads
 * its data, sets the buttons, fills its balloons and then realigns them, in that order, since a
 * balloon's height depends on its footer. The click handlers read the row's data again and pass
 * the entry on to the menu or the answer window. What a menu offers depends on who wrote the entry
 * and whose book it is in.
 */
#include "game/social/guestbook/VtUILayoutGuestBookSlot.h"

#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "game/hud/CDLevelInfo.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/player/Me.h"
#include "game/social/guestbook/VtUIGuestBookSpeech.h"
#include "game/social/guestbook/VtUIWindowGuestBookMain.h"
#include "game/social/guestbook/VtUIWindowGuestBookSetting.h"
#include "game/social/guestbook/VtUIWindowGuestBookWrite.h"
#include "game/social/visit/CDFriendHome.h"
#include "game/startup/VtGlobalUserMgr.h"
#include "generated/net/timeline.h"
#include "ui/widgets/VtUIChildWidgetAlign.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUILayoutGuestBookSlot, VtUILayoutDrawItem, FIELD(Top), FIELD(Bottom), FIELD(align))
HANDLERS(VtUILayoutGuestBookSlot, HANDLER(OnClick_Reply), HANDLER(OnClick_Setting), HANDLER(OnClick_Setting_Comment))
DESCRIBE(VtUILayoutGuestBookNoticeSlot, VtUILayoutDrawItem, FIELD(Top), FIELD(align))
HANDLERS(VtUILayoutGuestBookNoticeSlot, HANDLER(OnClick_Setting))

namespace {

using Speaker = VtUIGuestBookSpeech::Speaker;

bool IsOwnBook(const GuestBook& entry) { return entry.hostId == MyId(); }

bool IsMine(const GuestBook& entry) { return entry.guestId == MyId(); }

Speaker WriterOf(const GuestBook& entry) { return {entry.guestId, entry.nickname, entry.level}; }

// The host, who writes all answers in the guest book.
Speaker HostOf(const GuestBookSlotData& data) {
    const Text& hostId = data.mGuestBook->hostId;
    const CDUser* me = CDUser::Mine();
    if (me && hostId == me->Profile->UserID()) return {hostId, me->Profile->NickName(), me->LevelInfo->UserLevel()};
    const CDFriendHome* visited = VtGlobalUserMgr::Get()->FriendData();
    // The visited home's data counts only once it is initialised and belongs to this host.
    if (visited && visited->IsInit && visited->Friend_UserId() == hostId)
        return {hostId, visited->Profile->NickName(), visited->LevelInfo->UserLevel()};
    // The host is neither the player nor the one being visited, for example when a notice leads to
    // an entry in another book. The level stays 0, which hides the badge.
    return {hostId, data.hostName};
}

// Shows the later of the two times: an entry written at 100 and changed at 250 shows 250.
void ShowEntry(VtUIGuestBookSpeech& speech, const GuestBookSlotData& data, UIRect* clip) {
    const GuestBook& entry = *data.mGuestBook;
    speech.Show(WriterOf(entry), data.cdMainContent, std::max(entry.regTime, entry.modTime),
                entry.type == GuestBook::Type::PRIVATE, clip);
}

void OpenMenu(const GuestBook& entry, GuestBookSettingType type, GuestBookMenu menu) {
    if (VtUIWindowGuestBookSetting* window = VtUIMode::WindowGuestBookSetting()) window->Init(entry, type, menu);
}

}  // namespace

eVtLayoutSpawnResult VtUILayoutGuestBookSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    const GuestBookSlotData* data = GetDrawData<GuestBookSlotData>();
    if (!data || !Top || !Bottom) return eVtLayoutSpawnResult::None;
    const GuestBook& entry = *data->mGuestBook;
    // Villagers' entries have no menu. Only the host can answer an entry.
    Top->SetButtons(!entry.guestId.starts_with("npc"), !data->cdComment && !data->isAlarm && IsOwnBook(entry));
    ShowEntry(*Top, *data, GetListRect(*this));
    // Both balloons need their final heights before ReAlign runs.
    ShowAnswer(*data);
    if (align) align->ReAlign();
    return eVtLayoutSpawnResult::UpdateRect;
}

// An answer is as secret as the entry it belongs to, and its menu is for the host alone. Without
// an answer the balloon is hidden and cleared, so that the figure of an earlier answer doesn't
// stay behind.
void VtUILayoutGuestBookSlot::ShowAnswer(const GuestBookSlotData& data) {
    VtUtil::SetActive(Bottom.Get(), data.cdComment.has_value());
    if (!data.cdComment) return Bottom->Clear();
    const GuestBook& entry = *data.mGuestBook;
    Bottom->SetButtons(IsOwnBook(entry) && !data.isAlarm, false);
    Bottom->Show(HostOf(data), *data.cdComment, entry.commentTime, entry.type == GuestBook::Type::PRIVATE,
                 GetListRect(*this));
}

void VtUILayoutGuestBookSlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    if (Top) Top->Clear();
    if (Bottom) Bottom->Clear();
}

void VtUILayoutGuestBookSlot::OnClick_Reply() {
    const GuestBookSlotData* data = GetDrawData<GuestBookSlotData>();
    // If the row has no data, window is null as well, so one check covers both cases.
    if (VtUIWindowGuestBookWrite* window = data ? VtUIMode::WindowGuestBookWrite().Get() : nullptr)
        window->InitComment(data->mGuestBook->guestBookId);
}

// In the player's own book, a visitor's entry can be reported and deleted but not edited. In
// another's book, the player's own entry can be deleted and edited, and somebody else's can just
// be reported. A row opened from a notice offers deletion alone.
void VtUILayoutGuestBookSlot::OnClick_Setting() {
    const GuestBookSlotData* data = GetDrawData<GuestBookSlotData>();
    if (!data) return;
    const GuestBook& entry = *data->mGuestBook;
    const auto type = data->cdComment ? GuestBookSettingType::Normal_With_Comment : GuestBookSettingType::Normal;
    if (data->isAlarm)
        OpenMenu(entry, type, {.showDelete = true, .isOpenByActivity = true});
    else
        OpenMenu(entry, type,
                 {.showReport = !IsMine(entry),
                  .showDelete = IsMine(entry) || IsOwnBook(entry),
                  .showEdit = IsMine(entry),
                  .isOpenByFriendHome = !IsOwnBook(entry)});
}

// Doesn't check the owner again, because ShowAnswer shows the answer's menu button just in the
// player's own book.
void VtUILayoutGuestBookSlot::OnClick_Setting_Comment() {
    if (const GuestBookSlotData* data = GetDrawData<GuestBookSlotData>())
        OpenMenu(*data->mGuestBook, GuestBookSettingType::Comment, {.showDelete = true, .showEdit = true});
}

eVtLayoutSpawnResult VtUILayoutGuestBookNoticeSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    const GuestBookNoticeData* data = GetDrawData<GuestBookNoticeData>();
    if (!data || !Top) return eVtLayoutSpawnResult::None;
    // The footer is requested for every notice, so it adds its height if the layout has one.
    Top->SetButtons(!data->mGuestBook->guestId.starts_with("npc"), true);
    ShowEntry(*Top, *data, GetListRect(*this));
    if (align) align->ReAlign();
    return eVtLayoutSpawnResult::UpdateRect;
}

void VtUILayoutGuestBookNoticeSlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    if (Top) Top->Clear();
}

// Editing depends on the book's owner here, not on the writer as it does for entries. A visitor
// who didn't write the notice can just report it.
void VtUILayoutGuestBookNoticeSlot::OnClick_Setting() {
    const GuestBookNoticeData* data = GetDrawData<GuestBookNoticeData>();
    if (!data) return;
    const GuestBook& notice = *data->mGuestBook;
    OpenMenu(notice, GuestBookSettingType::Notice,
             {.showReport = !IsMine(notice),
              .showDelete = IsMine(notice) || IsOwnBook(notice),
              .showEdit = IsOwnBook(notice)});
}
