#include "game/social/profile/VtUIWindowPopupFriendProfile.h"

#include "core/settings/VtServerConstants.h"
#include "core/tasks/VtTask.h"
#include "engine/asset/Fields.h"
#include "engine/base/Flags.h"
#include "engine/ui/Sprite.h"
#include "game/characters/VtObjectHandler.h"
#include "game/characters/VtUtilCharacter.h"
#include "game/platform/VtMailSender.h"
#include "game/social/friends/CDFriend.h"
#include "game/social/friends/NimboFriendInfo.h"
#include "game/social/friends/VtRequestRelation.h"
#include "game/social/profile/CDPopupFriendProfile.h"
#include "game/social/profile/CDPopupProfile.h"
#include "game/social/profile/VtUILayoutProfileVisitSlot.h"
#include "game/social/profile/VtUIWindowPopupProfile.h"
#include "game/social/visit/CDFriendHome.h"
#include "game/social/visit/VtRequestVisit.h"
#include "game/social/visit/VtUIWindowFriendRoomTop.h"
#include "game/timeline/images/VtUIUrlImageLoader.h"
#include "game/timeline/images/VtUIWindowPopupPhotoPreview.h"
#include "game/timeline/images/VtUtilPicture.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_AnimationLists.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/net/dbplayer.h"
#include "generated/net/items.h"
#include "generated/net/player.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIHandlers.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowPopupFriendProfile, VtUIWindow, FIELD(m_CharacterObjectHandler), FIELD(m_TreeObjectHandler),
         FIELD(m_PetObjectHandler), FIELD(m_TreeSprite), FIELD(m_MainUrlLoader), FIELD(m_MainUrlLoader2),
         FIELD(m_MainUrlLoader3), FIELD(m_MainUrlLoader4), FIELD(m_MainUrlLoader5), FIELD(m_UrlLoader),
         FIELD(m_UrlLoader2), FIELD(m_UrlLoader3), FIELD(m_UrlLoader4), FIELD(m_UrlLoader5), FIELD(VisitFriendLayout),
         FIELD(m_VisitSubStateHandler), FIELD(m_OpenVisitorsHandler))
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
    if (!profile) return;
    m_NimboFriendInfo = friendInfo;
    IsMyVisitor = isMyVisitor;
    CDPopupFriendProfile::Get()->SetNimboFriendProfile(*friendInfo, todayVisitCount);
    VtUtil::SetFriendChar(m_CharacterObjectHandler.Get(), profile, equipedDressroomItems);
    ShowStarTree(profile->starTree);
    if (m_PetObjectHandler) {
        m_PetObjectHandler->DespawnObject();  // that of the player before, if this one has none
        m_PetObjectHandler->SpawnPetObjectInUI(profile->equippedPetId, profile->equippedPetEvolutionStep,
                                               eWidgetRectKind::Large);
    }
    ShowPlayer({profile->playerId,
                profile->nickname,
                {profile->profile1Url, profile->profile2Url, profile->profile3Url, profile->profile4Url,
                 profile->profile5Url}});
}

void VtUIWindowPopupFriendProfile::ShowFriendProfileWindow(const VtFriendInfo& friendInfo) {
    m_NimboFriendInfo = nullptr;
    IsMyVisitor = false;
    CDPopupFriendProfile::Get()->SetFriendProfile(friendInfo);
    if (friendInfo.FriendChar) VtUtil::SetFriendChar(m_CharacterObjectHandler.Get(), *friendInfo.FriendChar);
    ShowStarTree(friendInfo.StarTree);
    if (m_PetObjectHandler) m_PetObjectHandler->DespawnObject();
    ShowPlayer({friendInfo.UserId,
                friendInfo.NickName,
                {friendInfo.ProfileURL, friendInfo.Profile2URL, friendInfo.Profile3URL}});
}

void VtUIWindowPopupFriendProfile::ShowStarTree(int32_t itemId) {
    const Row<DBC_ItemData> tree = DBC_ItemData::GetData(itemId, false);
    VtUtil::SetActive(m_TreeSprite.Get(), tree != nullptr);
    VtUtil::SetKit2dSprite(m_TreeObjectHandler.Get(), tree, m_TreeSprite.Get());
}

// What both modes have in common.
void VtUIWindowPopupFriendProfile::ShowPlayer(Shown player) {
    shown = std::move(player);
    visitors.Restart();
    if (m_VisitSubStateHandler) m_VisitSubStateHandler->OnSettingSubState();
    SetProfileImage();
    if (m_CharacterObjectHandler)
        m_CharacterObjectHandler->SettingStartAnimInfo(Ref_AnimationLists::hi01, {}, ePlayType::AutoSetting, true);
    CDPopupFriendProfile::Get()->SetIsFriendHome(CDFriendHome::IsVisiting(shown.playerId));
    SetContext(CDPopupFriendProfile::Get());
    EventExecuteUpdateInfo();
    ShowWindow();
}

void VtUIWindowPopupFriendProfile::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    visitors.Connect(VisitFriendLayout.Get(), [](ListPage page) {
        constexpr int32_t limit = 50;
        const Text& playerId = CDPopupFriendProfile::Get()->CurrentPlayerId;
        VtTask::Request(VtRequest::_GetFriendRoomVisitHistory(playerId, page, limit), true);
    });
}

void VtUIWindowPopupFriendProfile::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    VtUIWindowPopupProfile* own = VtUIMode::WindowProfile().IfShown();
    ShowProfileWhenClose = own;
    CloseWindow(own);
}

void VtUIWindowPopupFriendProfile::OnHideBefore() {
    VtUIWindow::OnHideBefore();
    for (const auto& loader : {m_MainUrlLoader, m_MainUrlLoader2, m_MainUrlLoader3, m_MainUrlLoader4, m_MainUrlLoader5,
                               m_UrlLoader, m_UrlLoader2, m_UrlLoader3, m_UrlLoader4, m_UrlLoader5})
        if (loader) loader->ReleaseLoadedTexture();
}

void VtUIWindowPopupFriendProfile::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    visitors.Restart();
}

void VtUIWindowPopupFriendProfile::OnButton_CloseWindow() {
    CloseWindow();
    VtUIWindowPopupProfile* own = ShowProfileWhenClose ? VtUIMode::WindowProfile().Get() : nullptr;
    if (own) own->_Get_MyProfile(true);
}

void VtUIWindowPopupFriendProfile::OnButton_VisitFriend() {
    if (VtUIWindowFriendRoomTop* hud = VtUIMode::WindowFriendRoomTop())
        IsMyVisitor ? hud->StateMyVisitor() : hud->StateFriendVisit();
    VtRequest::UserVisit(shown.playerId, false);
}

// Photos

// Also the empty ones: a photo of the previous player must not stay.
void VtUIWindowPopupFriendProfile::SetProfileImage() {
    const std::array large = {m_MainUrlLoader, m_MainUrlLoader2, m_MainUrlLoader3, m_MainUrlLoader4, m_MainUrlLoader5};
    const std::array small = {m_UrlLoader, m_UrlLoader2, m_UrlLoader3, m_UrlLoader4, m_UrlLoader5};
    for (size_t i = 0; i < shown.photos.size(); ++i) {
        VtUtil::SetProfileImage(shown.photos[i], large[i].Get(), nullptr, false, true, {}, true);
        VtUtil::SetProfileImage(shown.photos[i], small[i].Get(), nullptr, true, true, {}, true);
    }
}

void VtUIWindowPopupFriendProfile::ShowFriendPicture(int32_t number) {
    const Text& photo = shown.photos[size_t(number - 1)];
    if (!m_NimboFriendInfo || photo.empty()) return;
    CurrentShowUrl = number;
    CDPopupProfile::Get()->SetActiveMoveButton(number, m_NimboFriendInfo->profile.Get());
    if (VtUIWindowPopupPhotoPreview* preview = VtUIMode::WindowPhotoPreview()) preview->ShowFriendPhotoPreview(photo);
}

void VtUIWindowPopupFriendProfile::MoveProfileFriendButton(bool IsRight) {
    const int32_t step = IsRight ? 1 : -1;
    for (int32_t number = CurrentShowUrl + step; number >= 1 && number <= std::ssize(shown.photos); number += step)
        if (!shown.photos[size_t(number - 1)].empty()) return ShowFriendPicture(number);
}

// Relations

void VtUIWindowPopupFriendProfile::Edit(eEditState state) {
    if (!shown.playerId.empty()) VtTask::Request(VtRequest::_Edit_Friend(shown.playerId, state, shown.nickname));
}

void VtUIWindowPopupFriendProfile::OnButton_FavoriteFriend() {
    const CDPopupFriendProfile& profile = *CDPopupFriendProfile::Get();
    if (profile.IsFriend()) Edit(profile.IsFavorite() ? eEditState::RemoveFavorite : eEditState::AddFavorite);
}

void VtUIWindowPopupFriendProfile::OnButton_Friend() {
    const CDPopupFriendProfile& profile = *CDPopupFriendProfile::Get();
    const CDFriend& friends = *CDFriend::Get();
    const bool isBlocked =
        m_NimboFriendInfo ? friends.IsBlockNimboFriend(shown.playerId) : friends.IsBlockFriend(shown.playerId);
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
    if (FriendId.empty() || FriendId != shown.playerId) return;
    CDPopupFriendProfile& profile = *CDPopupFriendProfile::Get();
    const bool wasFriend = profile.IsFriend();
    if (HasFlag(EditState, eEditState::AddFavorite)) profile.SetIsFavorite(true);
    if (HasFlag(EditState, eEditState::RemoveFavorite)) profile.SetIsFavorite(false);
    if (HasFlag(EditState, eEditState::AddFriend)) profile.SetIsFriend(true);
    if (HasFlag(EditState, eEditState::RemoveFriend)) profile.SetIsFriend(false);
    if (HasFlag(EditState, eEditState::AddBlock)) {
        if (m_CharacterObjectHandler)
            m_CharacterObjectHandler->SettingStartAnimInfo(Ref_AnimationLists::sad01, {}, ePlayType::AutoSetting, true);
        profile.SetIsFriend(false);
        profile.SetIsBlock(true);
    } else if (HasFlag(EditState, eEditState::RemoveBlock)) {
        profile.SetIsBlock(false);
    }
    if (!profile.IsFriend()) profile.SetIsFavorite(false);
    // The server tells nothing of the other player's counts.
    if (m_NimboFriendInfo && m_NimboFriendInfo->socialInfo && m_NimboFriendInfo->socialInfo->counts) {
        m_NimboFriendInfo->socialInfo->counts->followedCount += profile.IsFriend() - wasFriend;
        profile.UpdateByEditFriend(*m_NimboFriendInfo);
    }
    EventExecuteUpdateInfo();
}

// Visitors

// The strip opens with its first page.
void VtUIWindowPopupFriendProfile::OnButton_ShowVisitorList() {
    if (visitors.GetRows().empty() && CDPopupFriendProfile::Get()->TodayVisited() > 0) visitors.AskNext();
}

void VtUIWindowPopupFriendProfile::SetVisitFriendLayoutView(const ListPage& page, List<UserVisitHistoryEx> historys) {
    std::vector<PagedList::Row> rows = VtUILayoutProfileVisitSlot::MakeRows(historys);
    const bool isFirstPage = page.Offset() == 0;
    if (!visitors.AddPage(page, std::move(rows), historys.size()) || !isFirstPage) return;
    if (m_OpenVisitorsHandler) m_OpenVisitorsHandler->OnSettingSubState();
    visitors.Show(false);
}
