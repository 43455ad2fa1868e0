/*
 * Fills the write form of the base class for a new entry or a change, and sends the result. The
 * target given to Open is a host's id for a new entry but an entry's id for a change, so code that
 * reads Target has to look at EditType first.
 */
#include "game/social/guestbook/VtUIWindowGuestBookFriendWrite.h"

#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "game/field/objects/ObjectManager.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/social/friends/CDFriend.h"
#include "game/social/guestbook/GuestBookTexts.h"
#include "game/social/guestbook/VtRequestGuestBook.h"
#include "game/social/guestbook/VtUIWindowGuestBookMain.h"
#include "game/social/visit/CDFriendHome.h"
#include "game/social/visit/VtUIWindowFriendRoomTop.h"
#include "game/startup/VtGlobalUserMgr.h"
#include "generated/enums/Ref_GameString.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_UIString.h"

DESCRIBE_EMPTY(VtUIWindowGuestBookFriendWrite, VtUIWindowGuestBookWriteBase)
HANDLERS(VtUIWindowGuestBookFriendWrite, HANDLER(OnSubmit))

using Edit = GuestBookEditType;

void VtUIWindowGuestBookFriendWrite::InitByFriendId(const Text& friendId, const Text& friendName) {
    const bool isVisit = ObjectManager::GetCurFieldType() == FieldType::FriendHome;
    // An empty id stands for the visited host, so it needs a visit.
    if (friendId.empty() && !isVisit) return;
    const CDProfile& visited = *VtGlobalUserMgr::Get()->FriendData()->Profile;
    // The id and the name fall back separately. Pass both or neither, or a given id can be paired
    // with the visited host's name.
    const Text& host = friendId.empty() ? visited.UserID() : friendId;
    const Text& name = friendName.empty() ? visited.NickName() : friendName;
    Open({.type = Edit::WRITE, .purpose = host, .hasToggle = true},
         VtString::GetWithFormat(VtString::Get(Ref_UIString::Title_Guestbook_Other), name));
}

void VtUIWindowGuestBookFriendWrite::InitModify(const GuestBook& entry) {
    if (ObjectManager::GetCurFieldType() != FieldType::FriendHome) return;
    // Content that can't be read opens the form with no words.
    const std::optional<GuestBookWords> before = ReadGuestBookText(entry.content);
    Open({.type = Edit::MODIFY,
          .purpose = entry.guestBookId,
          .words = before ? before->words : "",
          .hasToggle = true,
          .isOn = entry.type == GuestBook::Type::PRIVATE},
         VtString::Get(Ref_GameString::Title_Guestbook_Modify));
}

void VtUIWindowGuestBookFriendWrite::OnSubmit() {
    // Only a new entry is checked, as the target of a change is not a player's id.
    if (EditType() == Edit::WRITE && CDFriend::Get()->IsBlockerNimboFriend(Target()))
        return VtUIWindowFriendRoomTop::LeaveBlocked(Ref_MessageBox::Blocked_User_Visit_Failed);
    // Logged before GetReady, so a try that yields no text is logged too.
    VtPlatformMgr::Write_SummaryLog(eSummaryLog::guestBook_writeContentToFriendGuestBook);
    const std::optional<GuestBookJson> text = GetReady();
    if (!text) return;
    if (EditType() == Edit::MODIFY)
        VtTask::Request(VtRequest::GuestBook_Modify(Target(), *text, true));
    else
        VtTask::Request(VtRequest::GetGuestBook_Write(
            Target(), *text, IsToggleOn() ? GuestBook::Type::PRIVATE : GuestBook::Type::GENERAL));
}

// Finish gets both the message for a failed write and the main window's method that adds the entry
// to the open book.
void VtUIWindowGuestBookFriendWrite::OnRegistGuestbookComplete(const Box<GuestBook>& entry) {
    Finish(true, entry, Ref_MessageBox::Guestbook_Write_Failed, &VtUIWindowGuestBookMain::AddOneGuestBookData);
}
