/*
 * Drives the HUD of a visited home: the strip of friends or visitors, the buttons to the
 * neighbouring friends, and the heart and dish marks. UserVisit brings up the HUD on arrival, and
 * UpdateList then refills the strip if it is open and works out the neighbours. Live friends come
 * from CDFriend, while live visitors arrive in pages through Res_GetVisitHistory_Nimbo; outside
 * live mode both lists come from CDVisitInfo. CDVisitInfo is also the window's context, so the
 * methods publish their results by setting values there. bMyFriendVisit selects which of the two
 * lists the strip shows.
 */
#include "game/social/visit/VtUIWindowFriendRoomTop.h"

#include "core/collections/VtUtilList.h"
#include "core/settings/VtServerConstants.h"
#include "core/tasks/VtTask.h"
#include "data/indexes/VtUtilTestData.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Toggle.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/change/VtRequestField.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/platform/social/VtOrrinFriendInfo.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/server/IsLive.h"
#include "game/social/friends/CDFriend.h"
#include "game/social/friends/NimboFriendInfo.h"
#include "game/social/friends/VtRequestRelation.h"
#include "game/social/friends/VtUIWindowFriend.h"
#include "game/social/friends/VtUtilFriend.h"
#include "game/social/profile/VtRequestProfile.h"
#include "game/social/profile/VtUIFace.h"
#include "game/social/visit/CDFriendHome.h"
#include "game/social/visit/CDVisitInfo.h"
#include "game/social/visit/VtRequestVisit.h"
#include "game/social/visit/VtUILayoutFriendVisitSlot.h"
#include "game/startup/VtGlobalUserMgr.h"
#include "generated/data/DBC_PresentShopInfo.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/eVtUISubState.h"
#include "generated/enums/Ref_BalloonIconType.h"
#include "generated/enums/Ref_GameString.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/net/dbplayer.h"
#include "generated/net/localaccount.h"
#include "generated/net/social.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/common/VtUIMessageBox.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/widgets/VtUISubState.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowFriendRoomTop, VtUIWindow, FIELD(UISubState), FIELD(FriendLayoutScrollView), FIELD(ToggleFriend),
         FIELD(ToggleMyVisitor), FIELD(ToggleSort), FIELD(PrevFace), FIELD(NextFace))
HANDLERS(VtUIWindowFriendRoomTop, HANDLER(OnOpenList), HANDLER(OnCloseList), HANDLER(OnClickFriendList),
         HANDLER(OnClickMyVisitorList), HANDLER(OnClickSortToggle), HANDLER(OnPrevVisit), HANDLER(OnNextVisit),
         HANDLER(OnFriendAdd), HANDLER(OnClickProfile), HANDLER(OnTavrin))

namespace {

using SlotData = VtUILayoutFriendVisitSlot::FriendSlotData;

// Asks for the object on every call instead of keeping a reference, because a new login replaces
// it.
CDVisitInfo& Info() { return *CDVisitInfo::Get(); }

// Waits until the player's messenger friends are loaded, and then updates the list. These friends have a mark in the
// list.
Routine OrrinFriendsWaitProcess(Ref<VtUIWindowFriendRoomTop> hud) {
    co_await VtOrrinFriendInfo::WaitForResponse();
    // The window may have gone during the wait, so it is tested here and not before.
    if (hud) hud->UpdateList();
}

// Searches the NPCs first, then the friends. The result shares the list's own entry, so a change
// made through it shows up wherever that entry is used. It is null for a host in neither list,
// such as a visitor who isn't a friend.
CDFriend::Friend FindEntry(const Text& playerId) {
    for (const auto* friends : {&CDFriend::Get()->NimboNpcFriends, &CDFriend::Get()->NimboFriends})
        for (const CDFriend::Friend& one : *friends)
            if (one->playerId() == playerId) return one;
    return nullptr;
}

// Whether the shown home still offers a heart other than the one that was just taken.
bool HasAnotherHeart(int64_t takenObjectKey) {
    const VtUIPanelFieldBalloon* balloons = VtUIPanelFieldBalloon::instance.Get();
    // Balloons are listed by client key, but the taken heart is known by its unique key, so each
    // balloon's object has to be looked up before the two can be compared. A balloon without an
    // object doesn't count.
    return balloons && std::ranges::any_of(balloons->GetKeys(Ref_BalloonIconType::FRIENDHEART), [&](int64_t key) {
               const VtPlacementObject* object = ObjectManager::instance->GetFurnitureByClientKey(key);
               return object && object->FieldObject_UniqueKey() != takenObjectKey;
           });
}

}  // namespace

void VtUIWindowFriendRoomTop::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    SetContext(CDVisitInfo::Get());
    // The pager calls this function for each page that it needs. The rows are handed back to it
    // with AddPage, together with the same page value.
    visitors.Connect(FriendLayoutScrollView.Get(), [](ListPage page) {
        VtTask::Request(VtRequest::_GetVisitHistoryReq(page), VtTask::ALLOW_SAME_NAME);
    });
}

void VtUIWindowFriendRoomTop::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    SetContext(CDVisitInfo::Get());  // after a new login, Get() returns another object
    ScrollPositionMyFriend = {};
    // The sort choice is shared with VtUIWindowFriend and may have changed there.
    // OnClickSortToggle copies the toggle back into it, so an outdated toggle would overwrite the
    // player's choice.
    if (ToggleSort) ToggleSort->Set(VtUIWindowFriend::IsHeartSort, false);
}

void VtUIWindowFriendRoomTop::OnShowActionFinish() {
    VtUIWindow::OnShowActionFinish();
    // Without a user, the flag keeps its previous value.
    if (const CDUser* me = CDUser::Mine())
        Info().SetMyHeartFull(me->Profile->Heart() >= VtServerConstants::Get().USER_HEART_MAX());
}

void VtUIWindowFriendRoomTop::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    ClearLayoutScrollView(true);
    Info().SetIsShowHeartCount(false);
}

void VtUIWindowFriendRoomTop::ClearLayoutScrollView(bool withDrawItem) {
    if (FriendLayoutScrollView) FriendLayoutScrollView->ClearLayout(withDrawItem);
}

bool VtUIWindowFriendRoomTop::IsListOpen() const {
    // The name must match the state that OnOpenList sets. UpdateList leaves the strip alone when
    // this is false.
    return UISubState && UISubState->LastSubStateName() == "Friends_List_Show";
}

void VtUIWindowFriendRoomTop::UserVisit() {
    if (VtUIPanelFieldBalloon* balloons = VtUIPanelFieldBalloon::instance.Get())
        balloons->RemoveBalloon(Ref_BalloonIconType::SHORTCUT);
    // When the player goes straight from one home to the next, the window is already showing and
    // the mode isn't begun again.
    if (!IsShowWindow()) VtUIMode::Begin(eVtUIMode::Friend_home, VtUIMode::useWindowTask);
    RaiseGiftTag();
    // In live mode the list and the neighbour buttons are updated only after the wait for the
    // messenger friends has ended.
    if (IsLive())
        VtTask::StartRoutine(OrrinFriendsWaitProcess(this));
    else
        UpdateList();
}

// Marks the gift button as new if any goods in the gift shop have a tag. Later visits don't mark the button again.
void VtUIWindowFriendRoomTop::RaiseGiftTag() {
    // bShowGiftTag is cleared only when tagged goods are found. A visit without a gift button, or
    // a shop without tagged goods, leaves the check open for the next visit.
    if (!Info().IsGift() || !bShowGiftTag) return;
    for (const Row<DBC_PresentShopInfo> present : DBC_PresentShopInfo::GetAll())
        if (VtUtil::IsDBCShow(present->IsShow, present->IsTestData) && present->IconTag != 0) {
            Info().SetIsGiftTag(true);
            bShowGiftTag = false;
            return;
        }
}

void VtUIWindowFriendRoomTop::UpdateList() {
    // FillStrip has to come first, because FocusHost searches the items that it lays out. The
    // neighbour buttons are updated even while the list is closed.
    if (IsListOpen()) {
        FillStrip(false);
        FocusHost();
    }
    UpdateShortcut();
}

void VtUIWindowFriendRoomTop::UpdateByEdit() {
    // Only the friends are sorted. The NPCs are kept in a separate list and stay in front of them.
    CDFriend::SortFriend(CDFriend::Get()->NimboFriends, VtUIWindowFriend::IsHeartSort);
    UpdateList();
}

// The rows of the friend list. In the developer mode, this function also makes the rows of the visitor list.
std::vector<VtUILayout::Data> VtUIWindowFriendRoomTop::GetRows() const {
    std::vector<VtUILayout::Data> rows;
    // Outside live mode, bMyFriendVisit picks the list here. In live mode FillStrip calls this
    // function only for friends.
    if (!IsLive()) {
        for (const VtFriendInfo& one : bMyFriendVisit ? Info().FriendInfoList : Info().MyVisitorList)
            rows.push_back(std::make_shared<SlotData>(one));
        return rows;
    }
    const CDFriend& friends = *CDFriend::Get();
    for (const Friend& npc : friends.NimboNpcFriends) rows.push_back(std::make_shared<SlotData>(npc));
    for (const Friend& one : friends.NimboFriends)
        if (!VtUtil::IsBlockOrBlocker(one->playerId())) rows.push_back(std::make_shared<SlotData>(one));
    return rows;
}

// Shows the rows of the selected list and sets the message for an empty one. Visitors in live mode
// come from the pager, and all other rows are built anew by GetRows.
void VtUIWindowFriendRoomTop::FillStrip(bool keepPosition) {
    if (!FriendLayoutScrollView) return;
    if (IsLive() && !bMyFriendVisit) {
        // Res_GetVisitHistory_Nimbo already leaves out blocked players when a page arrives. This
        // removes those who were blocked after their page was loaded.
        visitors.RemoveIf<SlotData>(
            [](const SlotData& visitor) { return VtUtil::IsBlockOrBlocker(visitor.playerId()); });
        visitors.Show(keepPosition);
        Info().SetIsListNone(visitors.IsEmpty());
    } else {
        const std::vector<VtUILayout::Data> rows = GetRows();
        FriendLayoutScrollView->AutoSettingLayoutArray(keepPosition, int(rows.size()), &rows);
        Info().SetIsListNone(rows.empty());
    }
    Info().SetListNoneMsg(
        VtString::Get(bMyFriendVisit ? Ref_GameString::Dsc_friend_none : Ref_GameString::Dsc_visitor_none));
}

// Scrolls to the first face whose id is the host's. If the host isn't in the strip, the position
// doesn't change.
void VtUIWindowFriendRoomTop::FocusHost() {
    if (!FriendLayoutScrollView) return;
    for (const VtUILayout::Item& item : FriendLayoutScrollView->GetLayoutItems())
        if (const SlotData* row = item->GetDrawData<SlotData>(); row && row->playerId() == Info().UserID())
            return void(FriendLayoutScrollView->FocusLayoutRect(item.get(), eVtLayoutAlign::Left, 0));
}

// Updates the buttons that lead to the previous and the next friend in the friend list.
void VtUIWindowFriendRoomTop::UpdateShortcut() {
    if (!IsLive()) {
        const List<VtFriendInfo>& friends = Info().FriendInfoList;
        // If the host isn't a friend, the search ends at the list's size, isFriend is false, and
        // both neighbours are cleared. For a host at index 0, the previous index is -1, and the
        // code relies on At() giving null for it.
        const int64_t host = std::ranges::find(friends, Info().UserID(), &VtFriendInfo::UserId) - friends.begin();
        const bool isFriend = host < std::ssize(friends);
        const VtFriendInfo* previous = isFriend ? friends.At(host - 1) : nullptr;
        const VtFriendInfo* next = isFriend ? friends.At(host + 1) : nullptr;
        Info().SetPrevUserID(previous ? previous->UserId : "");
        Info().SetNextUserID(next ? next->UserId : "");
        Info().SetIsPrevUserHeart(previous && previous->IsCanGetHeart);
        Info().SetIsNextUserHeart(next && next->IsCanGetHeart);
        return EventExecuteUpdateInfo();
    }
    // This is a copy, so the removal below doesn't touch the lists in CDFriend.
    List<Friend> order = CDFriend::Get()->NimboNpcFriends;
    order.insert(order.end(), CDFriend::Get()->NimboFriends.begin(), CDFriend::Get()->NimboFriends.end());
    // Friends without a brief profile are skipped. With A, B and C in order and no profile for B,
    // a visit to A gets C as the next friend.
    std::erase_if(order, [](const Friend& one) { return !one->briefProfile; });
    const auto isHost = [](const Friend& one) { return one->playerId() == Info().UserID(); };
    const int64_t host = std::ranges::find_if(order, isHost) - order.begin();
    const auto at = [&](int64_t index) {
        // The host must be checked as well as the index. With three friends and a host who isn't
        // one of them, host is 3, and index 2 would wrongly offer the last friend as the previous
        // one.
        const Friend* found = host < std::ssize(order) ? order.At(index) : nullptr;
        return found ? *found : nullptr;
    };
    ShowNeighbours(at(host - 1), at(host + 1));
}

// Either neighbour may be null: its id becomes empty and its marks are turned off, while its face
// keeps the last picture. EventExecuteUpdateInfo comes last, when all the values are set.
void VtUIWindowFriendRoomTop::ShowNeighbours(const Friend& previous, const Friend& next) {
    Info().SetPrevUserID(previous ? previous->playerId() : "");
    Info().SetNextUserID(next ? next->playerId() : "");
    Info().SetIsPrevUserHeart(previous && previous->IsShowHeartIcon());
    Info().SetIsNextUserHeart(next && next->IsShowHeartIcon());
    Info().SetIsPrevEatFood(previous && previous->IsShowEatFoodIcon());
    Info().SetIsNextEatFood(next && next->IsShowEatFoodIcon());
    if (previous && PrevFace) PrevFace->Show(*previous);
    if (next && NextFace) NextFace->Show(*next);
    EventExecuteUpdateInfo();
}

void VtUIWindowFriendRoomTop::OnOpenList() {
    // The state has to change before the list is filled, because UpdateList skips the strip unless
    // IsListOpen() is true.
    if (UISubState) UISubState->SetState(eVtUISubState::Friends_List_Show);
    if (ToggleFriend) ToggleFriend->Set(bMyFriendVisit, false);
    if (ToggleMyVisitor) ToggleMyVisitor->Set(!bMyFriendVisit, false);
    if (!bMyFriendVisit) return OnClickMyVisitorList();
    VtPlatformMgr::Write_SummaryLog(eSummaryLog::visitAction_searchFriendList);
    OnClickSortToggle();
}

void VtUIWindowFriendRoomTop::OnCloseList() {
    if (UISubState) UISubState->SetState(eVtUISubState::Window_Show);
}

void VtUIWindowFriendRoomTop::OnClickFriendList() {
    // Must be set before OnClickSortToggle, which otherwise returns without refilling the strip.
    bMyFriendVisit = true;
    OnClickSortToggle();
    // Comes after the refill, which starts the strip afresh and moves it to the host. The saved
    // position would be lost if it were restored earlier.
    if (FriendLayoutScrollView) FriendLayoutScrollView->SetShowPosition(ScrollPositionMyFriend, {}, true, true);
}

void VtUIWindowFriendRoomTop::OnClickMyVisitorList() {
    // Saves the position only when the friend list is the one being left. OnOpenList also calls
    // this method with the visitors already selected, and their position must not replace that of
    // the friends.
    if (bMyFriendVisit && FriendLayoutScrollView) ScrollPositionMyFriend = FriendLayoutScrollView->GetShowPosition();
    bMyFriendVisit = false;
    // The pager is restarted before UpdateList, because FillStrip shows the rows that the pager
    // holds.
    visitors.Restart();
    UpdateList();
}

// Sorts the friends. The visitors keep their order, the newest first.
void VtUIWindowFriendRoomTop::OnClickSortToggle() {
    // The choice is stored even while the visitors are shown, so it applies when the player
    // returns to the friends.
    if (ToggleSort) VtUIWindowFriend::IsHeartSort = ToggleSort->GetValue();
    if (!bMyFriendVisit) return;
    // Live rows are made from the first list and developer-mode rows from the second, so both are
    // sorted.
    CDFriend::SortFriend(CDFriend::Get()->NimboFriends, VtUIWindowFriend::IsHeartSort);
    CDFriend::SortFriend(Info().FriendInfoList, VtUIWindowFriend::IsHeartSort);
    UpdateList();
}

// Turns a page of visits into rows for the pager. Each row's key joins the player's id and the
// visit time, so two visits by the same player, such as "p7/100" and "p7/200", have different
// keys.
void VtUIWindowFriendRoomTop::Res_GetVisitHistory_Nimbo(const ListPage& page, List<UserVisitHistoryEx> historys) {
    std::vector<PagedList::Row> rows;
    for (const UserVisitHistoryEx& visitor : VtUtil::SortUserVisitHistory(historys))
        if (!VtUtil::IsBlockOrBlocker(visitor.playerId))
            rows.push_back({&VtUILayoutFriendVisitSlot::type,
                            std::make_shared<SlotData>(std::make_shared<NimboFriendInfo>(
                                visitor, NimboSocialEntity::RelationType::NO_RELATION)),
                            visitor.playerId + "/" + std::to_string(visitor.visitTime)});
    // Passes the number of visits received, not the number of rows: with 20 visits, 3 of them by
    // blocked players, the pager gets 17 rows and the count 20. AddPage runs even if the player
    // has switched to the friends, but then the empty-list flag belongs to the friends and is left
    // alone.
    if (visitors.AddPage(page, std::move(rows), historys.size()) && !bMyFriendVisit)
        Info().SetIsListNone(visitors.IsEmpty());
}

// Refreshes the icons on the existing faces instead of refilling the strip, so the player's scroll
// position stays as it is.
void VtUIWindowFriendRoomTop::UpdateMarks() {
    if (FriendLayoutScrollView)
        for (VtUILayoutFriendVisitSlot* slot :
             FriendLayoutScrollView->FindDrawItems<VtUILayoutFriendVisitSlot>(true, true))
            slot->UpdateMarks();
    UpdateShortcut();  // updates the marks on the buttons for the previous and the next friend
}

void VtUIWindowFriendRoomTop::UpdateTodayHeartCount(const UserHarvestFriendHeart& harvestHeartInfo, int32_t) {
    if (const Friend host = FindEntry(harvestHeartInfo.friendId)) {
        // A reference into the shared friend entry, so the new count is in place when UpdateMarks
        // runs below. With a limit of 3 and one heart taken, the count becomes 2 if the home has
        // another heart, and 3 if it has none.
        int32_t& taken = host->SocialContents().todayHeartCount;
        // If this home has no other heart, pretends that the player has taken all of today's hearts from this host.
        // This hides the host's heart mark.
        taken = HasAnotherHeart(harvestHeartInfo.friendFieldObjectId)
                    ? taken + 1
                    : VtServerConstants::Get().DAILY_HEART_BALLOON_MAX_PER_FRIEND();
    }
    UpdateMarks();
}

// Stores nothing itself. The icons are read from the friend entries, so these must be up to date
// before the call.
void VtUIWindowFriendRoomTop::UpdateEatFood() { UpdateMarks(); }

// Uses the neighbour that UpdateShortcut stored last. The id is empty if there is no previous
// friend.
void VtUIWindowFriendRoomTop::OnPrevVisit() { VtRequest::UserVisit(Info().PrevUserID()); }

void VtUIWindowFriendRoomTop::OnNextVisit() { VtRequest::UserVisit(Info().NextUserID()); }

void VtUIWindowFriendRoomTop::OnFriendAdd() {
    VtTask::Request(VtRequest::_Edit_Friend(Info().UserID(), eEditState::AddFriend, ""));
}

void VtUIWindowFriendRoomTop::OnClickProfile() {
    // Both the visited player's data and its profile are dereferenced, so they must be loaded
    // before this button can be used.
    const CDProfile& host = *VtGlobalUserMgr::Get()->FriendData()->Profile;
    VtTask::Request(VtRequest::_GetUserProfile(host.UserID(), host.NickName()));
}

void VtUIWindowFriendRoomTop::OnTavrin() {
    // The next time the list is opened, it starts with the friends again.
    bMyFriendVisit = true;
    VtTask::Request(VtRequest::_GoToVelmora());
}

void VtUIWindowFriendRoomTop::LeaveBlocked(Ref_MessageBox why) {
    // `why` replaces the message Friend_Cannot_Visit, which a refused request may have opened.
    VtUIGlobalCommon* common = VtUIGlobalCommon::Get();
    // If this message is already open, a second call changes nothing.
    if (common && common->GetMsgBox(why)) return;
    if (VtUIMessageBox* refusal = common ? common->GetMsgBox(Ref_MessageBox::Friend_Cannot_Visit) : nullptr)
        refusal->CloseMsgBox();
    VtUIWindowFriendRoomTop* hud = VtUIMode::WindowFriendRoomTop();
    // The message is opened only if the HUD exists, because confirming it calls OnTavrin on that
    // window to leave the home.
    if (hud) VtString::MsgBox(why, OnOkYes(hud, [hud] { hud->OnTavrin(); }));
}
