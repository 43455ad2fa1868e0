/*
 * Shows another player's profile and handles the visit, photo, relation and visitor buttons.
 * Either entry point fills the shared CDPopupFriendProfile first and then calls ShowPlayer, which
 * keeps the id, name and photos in shown and opens the window. The relation buttons read the
 * shared flags and send their change through Edit. UpdateByEditFriend then applies an edit to
 * those flags and refreshes the widgets.
 */
#include "game/social/profile/VtUIWindowPopupFriendProfile.h"

#include "core/settings/VtServerConstants.h"
#include "core/tasks/VtTask.h"
#include "engine/base/Flags.h"
#include "game/characters/VtObjectHandler.h"
#include "game/characters/VtUtilCharacter.h"
#include "game/pictures/VtUIWindowPopupPhotoPreview.h"
#include "game/platform/VtMailSender.h"
#include "game/server/IsLive.h"
#include "game/social/friends/CDFriend.h"
#include "game/social/friends/NimboFriendInfo.h"
#include "game/social/friends/VtRequestRelation.h"
#include "game/social/profile/CDPopupFriendProfile.h"
#include "game/social/profile/CDPopupProfile.h"
#include "game/social/profile/VtUIWindowPopupProfile.h"
#include "game/social/visit/CDFriendHome.h"
#include "game/social/visit/VtRequestVisit.h"
#include "game/social/visit/VtUIWindowFriendRoomTop.h"
#include "generated/enums/Ref_AnimationLists.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/net/dbplayer.h"
#include "generated/net/items.h"
#include "generated/net/player.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/window/VtUIHandlers.h"
#include "ui/window/VtUIMode.h"

DESCRIBE_EMPTY(VtUIWindowPopupFriendProfile, VtUIWindowProfileBase)
HANDLERS(VtUIWindowPopupFriendProfile, HANDLER(OnButton_CloseWindow), HANDLER(OnButton_VisitFriend),
         HANDLER(OnButton_FavoriteFriend), HANDLER(OnButton_Friend), HANDLER(OnButton_Block),
         HANDLER(OnButton_UserReport), HANDLER(OnButton_ShowVisitorList), HANDLER(OnButton_ShowFriendPicture_First),
         HANDLER(OnButton_ShowFriendPicture_Second), HANDLER(OnButton_ShowFriendPicture_Third),
         HANDLER(OnButton_ShowFriendPicture_Fourth), HANDLER(OnButton_ShowFriendPicture_Fifth))

void VtUIWindowPopupFriendProfile::ShowNimboFriendProfileWindow(std::shared_ptr<NimboFriendInfo> friendInfo,
                                                                int32_t todayVisitCount,
                                                                const List<UserDressroomItem>& equipedDressroomItems,
                                                                bool isMyVisitor) {
    const UserProfile* profile = friendInfo ? friendInfo->profile.Get() : nullptr;
    // Without a profile nothing has been touched yet, so a window that is already open keeps its
    // player.
    if (!profile) return;
    // Shares ownership of the record, which the photo buttons and the follower count use long
    // after this call.
    m_NimboFriendInfo = friendInfo;
    IsMyVisitor = isMyVisitor;
    CDPopupFriendProfile::Get()->SetNimboFriendProfile(*friendInfo, todayVisitCount);
    VtUtil::SetFriendChar(m_CharacterObjectHandler.Get(), profile, equipedDressroomItems);
    ShowCompanions(profile->starTree, profile->equippedPetId, profile->equippedPetEvolutionStep);
    ShowPlayer({profile->playerId,
                profile->nickname,
                {profile->profile1Url, profile->profile2Url, profile->profile3Url, profile->profile4Url,
                 profile->profile5Url}});
}

void VtUIWindowPopupFriendProfile::ShowFriendProfileWindow(const VtFriendInfo& friendInfo) {
    // Null marks the developer mode. Photo previews then don't open, OnButton_Friend checks the
    // other block list, and no follower count is changed.
    m_NimboFriendInfo = nullptr;
    IsMyVisitor = false;
    CDPopupFriendProfile::Get()->SetFriendProfile(friendInfo);
    if (friendInfo.FriendChar) VtUtil::SetFriendChar(m_CharacterObjectHandler.Get(), *friendInfo.FriendChar);
    ShowCompanions(friendInfo.StarTree, 0, 0);
    ShowPlayer({friendInfo.UserId,
                friendInfo.NickName,
                {friendInfo.ProfileURL, friendInfo.Profile2URL, friendInfo.Profile3URL}});
}

// Shows the part of a profile that the live mode and the developer mode have in common.
void VtUIWindowPopupFriendProfile::ShowPlayer(Shown player) {
    shown = std::move(player);
    // Must happen for each new player: OnButton_ShowVisitorList loads only while there are no
    // rows, so rows left from the previous player would stop it.
    visitors.Restart();
    if (m_VisitSubStateHandler) m_VisitSubStateHandler->OnSettingSubState();
    ShowPhotos(shown.photos);
    if (m_CharacterObjectHandler)
        m_CharacterObjectHandler->SettingStartAnimInfo(Ref_AnimationLists::hi01, {}, ePlayType::AutoSetting, true);
    // Comes after the entry point has filled the shared data and before the update below, so that
    // the widgets are refreshed with the right value.
    CDPopupFriendProfile::Get()->SetIsFriendHome(CDFriendHome::IsVisiting(shown.playerId));
    SetContext(CDPopupFriendProfile::Get());
    EventExecuteUpdateInfo();
    ShowWindow();
}

void VtUIWindowPopupFriendProfile::OnAwakeUI() {
    VtUIWindowProfileBase::OnAwakeUI();
    // Connected once, but the id is read each time a page is requested. The same connection
    // therefore serves whichever player is shown at that moment.
    visitors.Connect(VisitFriendLayout.Get(), [](ListPage page) {
        const Text& playerId = CDPopupFriendProfile::Get()->CurrentPlayerId;
        VtTask::Request(VtRequest::_GetFriendRoomVisitHistory(playerId, page, VisitorPage), VtTask::ALLOW_SAME_NAME);
    });
}

void VtUIWindowPopupFriendProfile::OnShowBefore() {
    VtUIWindowProfileBase::OnShowBefore();
    // Has to be noted before the own profile is closed, because afterwards nothing would tell
    // OnButton_CloseWindow to bring it back.
    VtUIWindowPopupProfile* own = VtUIMode::WindowProfile().IfShown();
    ShowProfileWhenClose = own;
    CloseWindow(own);
}

void VtUIWindowPopupFriendProfile::OnButton_CloseWindow() {
    CloseWindow();
    VtUIWindowPopupProfile* own = ShowProfileWhenClose ? VtUIMode::WindowProfile().Get() : nullptr;
    // The own profile returns through a new request, and only if it was open when this window
    // appeared.
    if (own) own->_Get_MyProfile(true);
}

void VtUIWindowPopupFriendProfile::OnButton_VisitFriend() {
    // The room's controls get their state before the visit is requested. IsMyVisitor was passed in
    // when the profile opened.
    if (VtUIWindowFriendRoomTop* hud = VtUIMode::WindowFriendRoomTop())
        IsMyVisitor ? hud->StateMyVisitor() : hud->StateFriendVisit();
    VtRequest::UserVisit(shown.playerId, false);
}

// Photos

void VtUIWindowPopupFriendProfile::ShowFriendPicture(int32_t number) {
    // Pictures are numbered from 1 and the list from 0, so picture 2 is photos[1].
    const Text& photo = shown.photos[size_t(number - 1)];
    if (!m_NimboFriendInfo || photo.empty()) return;
    // MoveProfileFriendButton starts its search from this number.
    CurrentShowUrl = number;
    CDPopupProfile::Get()->SetActiveMoveButton(number, m_NimboFriendInfo->profile.Get());
    if (VtUIWindowPopupPhotoPreview* preview = VtUIMode::WindowPhotoPreview()) preview->ShowFriendPhotoPreview(photo);
}

void VtUIWindowPopupFriendProfile::MoveProfileFriendButton(bool IsRight) {
    const int32_t step = IsRight ? 1 : -1;
    // Skips gaps. With photos at 1, 3 and 5, a step right from 1 passes the empty 2 and shows 3.
    // There is no wrapping: if no photo is left in that direction, the current one stays.
    for (int32_t number = CurrentShowUrl + step; number >= 1 && number <= std::ssize(shown.photos); number += step)
        if (!shown.photos[size_t(number - 1)].empty()) return ShowFriendPicture(number);
}

// Relations

void VtUIWindowPopupFriendProfile::Edit(eEditState state) {
    // Does nothing until a player with an id has been shown.
    if (!shown.playerId.empty()) VtTask::Request(VtRequest::_Edit_Friend(shown.playerId, state, shown.nickname));
}

void VtUIWindowPopupFriendProfile::OnButton_FavoriteFriend() {
    const CDPopupFriendProfile& profile = *CDPopupFriendProfile::Get();
    // Only a friend can be a favourite, so for others the button sends nothing. UpdateByEditFriend
    // keeps the same rule.
    if (profile.IsFriend()) Edit(profile.IsFavorite() ? eEditState::RemoveFavorite : eEditState::AddFavorite);
}

void VtUIWindowPopupFriendProfile::OnButton_Friend() {
    const CDPopupFriendProfile& profile = *CDPopupFriendProfile::Get();
    const CDFriend& friends = *CDFriend::Get();
    // The two modes look up blocked players in different lists.
    const bool isBlocked =
        m_NimboFriendInfo ? friends.IsBlockNimboFriend(shown.playerId) : friends.IsBlockFriend(shown.playerId);
    // Unfollowing and lifting a block ask first, while a plain follow is sent at once.
    if (profile.IsFriend())
        VtString::MsgBox(Ref_MessageBox::Friend_Unfollow_Ask, OnOkYes(this, [this] { Edit(eEditState::RemoveFriend); }),
                         profile.NickName());
    else if (isBlocked)
        VtString::MsgBox(Ref_MessageBox::Friend_Unblock_And_Add_Ask, OnOkYes(this, [this] { Edit(UnblockAndFollow); }),
                         profile.NickName());
    else
        Edit(eEditState::AddFriend);
}

void VtUIWindowPopupFriendProfile::OnButton_Block() {
    const CDPopupFriendProfile& profile = *CDPopupFriendProfile::Get();
    // Unblocking needs no confirmation. Blocking asks first, and if CDFriend refuses another
    // block, the player is told the maximum instead.
    if (profile.IsBlock())
        Edit(eEditState::RemoveBlock);
    else if (CDFriend::Get()->IsEnoughBlockFriendCount())
        VtString::MsgBox(Ref_MessageBox::Friend_Block_Ask, OnOkYes(this, [this] { Edit(eEditState::AddBlock); }),
                         profile.NickName());
    else
        VtString::MsgBox(Ref_MessageBox::Friend_Cannot_Block, {}, VtServerConstants::Get().USER_BLOCK_MAX());
}

void VtUIWindowPopupFriendProfile::OnButton_UserReport() { VtUserReporter::AskToReport(shown.nickname); }

void VtUIWindowPopupFriendProfile::UpdateByEditFriend(const Text& FriendId, eEditState EditState) {
    // The window may show someone else by the time an edit is applied, so edits for other ids are
    // ignored.
    if (FriendId.empty() || FriendId != shown.playerId) return;
    CDPopupFriendProfile& profile = *CDPopupFriendProfile::Get();
    // Taken before the flags change, since the follower count below needs the difference.
    const bool wasFriend = profile.IsFriend();
    // One edit can carry several flags, so they are tested separately. RemoveBlock together with
    // AddFriend ends with a friend who isn't blocked.
    if (HasFlag(EditState, eEditState::AddFavorite)) profile.SetIsFavorite(true);
    if (HasFlag(EditState, eEditState::RemoveFavorite)) profile.SetIsFavorite(false);
    if (HasFlag(EditState, eEditState::AddFriend)) profile.SetIsFriend(true);
    if (HasFlag(EditState, eEditState::RemoveFriend)) profile.SetIsFriend(false);
    // Runs after the friend flags, so a block wins over AddFriend in the same edit.
    if (HasFlag(EditState, eEditState::AddBlock)) {
        if (m_CharacterObjectHandler)
            m_CharacterObjectHandler->SettingStartAnimInfo(Ref_AnimationLists::sad01, {}, ePlayType::AutoSetting, true);
        profile.SetIsFriend(false);
        profile.SetIsBlock(true);
    } else if (HasFlag(EditState, eEditState::RemoveBlock)) {
        profile.SetIsBlock(false);
    }
    // Covers both ways of losing a friend, by unfollowing and by blocking.
    if (!profile.IsFriend()) profile.SetIsFavorite(false);
    // The server sends no new counts for the other player, so the count is updated here.
    if (m_NimboFriendInfo && m_NimboFriendInfo->socialInfo && m_NimboFriendInfo->socialInfo->counts) {
        // The difference is 1 for a new friend, -1 for a lost one and 0 otherwise. Changing a
        // favourite, or following someone who is already a friend, leaves the count alone.
        m_NimboFriendInfo->socialInfo->counts->followedCount += profile.IsFriend() - wasFriend;
        // Called after the count has changed, so that the shared data is given the new number.
        profile.UpdateByEditFriend(*m_NimboFriendInfo);
    }
    EventExecuteUpdateInfo();
}

// Visitors

// Loads the first page of visitors. When the page arrives, a strip opens and shows them.
void VtUIWindowPopupFriendProfile::OnButton_ShowVisitorList() {
    // Loaded rows aren't requested again, and a player without visits today has nothing to load.
    // RequireServer stands last, so it runs only when a request would really follow.
    if (visitors.GetRows().empty() && CDPopupFriendProfile::Get()->TodayVisited() > 0 && RequireServer())
        visitors.AskNext();
}
