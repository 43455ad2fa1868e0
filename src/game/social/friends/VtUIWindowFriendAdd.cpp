/*
 * Runs a window with a tab for messenger friends, a tab for a search by nickname, and a panel of
 * invitation rewards. OnShowBefore empties the lists and picks the first tab, and OnShowAfter
 * displays it and asks the platform for messenger friends. Their rows arrive through
 * UpdateSocialLayoutScrollView, and search results through SetSearchFriendList. SocialItemDatas
 * and FriendSearchItemDatas hold the rows of the two tabs, and a changed relation is applied to
 * both. After rows are added or removed, ShowSocialList or ShowSearchList must run to fill the
 * scroll view again.
 */
#include "game/social/friends/VtUIWindowFriendAdd.h"

#include "core/tasks/VtTask.h"
#include "core/text/VtUtilText.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/base/Utf16.h"
#include "engine/ui/Button.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/UIInput.h"
#include "game/items/rewards/VtUILayoutInviteRewardSlot.h"
#include "game/items/slots/VtUICommonItemInfo.h"
#include "game/platform/social/SocialFriendInfo.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/server/IsLive.h"
#include "game/server/VtRequestEtcData.h"
#include "game/social/friends/CDFriend.h"
#include "game/social/friends/CDFriendAdd.h"
#include "game/social/friends/VtRequestRelation.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_UIString.h"
#include "generated/net/dbplayer.h"
#include "ui/layout/ListRows.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

ENUM_VALUES(eFriendAddTabType, {"None", 0}, {"SocialFriend", 1}, {"SeachFriend", 2})
DESCRIBE(VtUIFriendTabHandler, Component, FIELD(m_TabType))
HANDLERS(VtUIFriendTabHandler, HANDLER(UpdateTabByType))
DESCRIBE(VtUIWindowFriendAdd, VtUIWindow, FIELD(SocialLayoutScrollView), FIELD(InviteRewardLayoutScrollView),
         FIELD(FriendSearchLayoutScrollView), FIELD(m_IsOrrinFriendWidget), FIELD(m_SearchResultFailWidget),
         FIELD(m_SearchInput), FIELD(OrrinInviteButton), FIELD(m_NextRewardDataInfo), FIELD(m_RewardPanel),
         FIELD(IsUseBindingPromotionUI))
HANDLERS(VtUIWindowFriendAdd, HANDLER(OnButton_InviteOrrinFriend), HANDLER(OnButton_SearchFriend))

namespace {

using SlotData = VtUILayoutFriendAddSlot::FriendSlotData;
using RewardData = VtUILayoutInviteRewardSlot::InviteRewardData;

// Decides the first tab, the state of the invite button and whether friends are requested. It
// needs a platform, a login for which IsIdpOrrin2 is true, and live mode.
bool HasMessengerFriends() {
    const VtPlatformMgr* platform = VtPlatformMgr::Get();
    return platform && platform->IsIdpOrrin2() && IsLive();
}

std::shared_ptr<SocialFriendInfo> DescribeFriend(const PzPlayer& player, const List<UserBriefProfile>& profiles) {
    // A profile matches by either of its two ids. A player with an empty playerId gets no profile,
    // because one whose player3Id is also empty would otherwise match.
    const auto profile = std::ranges::find_if(profiles, [&](const UserBriefProfile& one) {
        return !player.playerId.empty() && (one.playerId == player.playerId || one.player3Id == player.playerId);
    });
    const bool hasProfile = profile != profiles.end();
    auto info = std::make_shared<SocialFriendInfo>(
        player, hasProfile ? Box<UserBriefProfile>(*profile) : Box<UserBriefProfile>(), false, hasProfile);
    info->SetIsCheckInviteTime(VtUtil::IsPossibleInviteFriend(info->uuid));
    return info;
}

// Whether a row is about this player. playerId can be the player's id on the platform or in the game.
bool IsPlayer(const SocialFriendInfo& info, const Text& playerId) {
    return info.playerId == playerId || (info.socialBriefProfile && info.socialBriefProfile->playerId == playerId);
}

}  // namespace

void VtUIWindowFriendAdd::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    for (VtUIFriendTabHandler* tab : GetNode().GetAllBelow<VtUIFriendTabHandler>(true))
        tab->SetUpdateFunc({this, &VtUIWindowFriendAdd::UpdateFriendTabByType});
}

void VtUIWindowFriendAdd::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    ClearLists();
    m_CurrentTabType = HasMessengerFriends() ? eFriendAddTabType::SocialFriend : eFriendAddTabType::SeachFriend;
    // While this is true, ShowEmptyWidgets keeps m_IsOrrinFriendWidget hidden. Without messenger
    // friends there is nothing to wait for, so the notice may show at once.
    isAwaitingFriends = HasMessengerFriends();
    VtUtil::SetEnable(OrrinInviteButton.Get(), HasMessengerFriends());
    if (m_SearchInput) m_SearchInput->SetValue("");
}

void VtUIWindowFriendAdd::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    ShowTab();
    ShowEmptyWidgets();
    SetInviteRewardInfo();
    SetContext(CDFriendAdd::Get());
    VtPlatformMgr::Write_SummaryLog(eSummaryLog::socialAction_clickFriendAddition);
    if (VtPlatformMgr* platform = HasMessengerFriends() ? VtPlatformMgr::Get() : nullptr)
        platform->SetOrrinFriendInfos();
}

void VtUIWindowFriendAdd::OnHideBefore() {
    VtUIWindow::OnHideBefore();
    CDFriendAdd::Get()->ResetOffSet();
}

void VtUIWindowFriendAdd::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    ClearLists();
}

// Runs before showing and after hiding, so that rows from one visit don't appear in the next. A
// view that the layout hasn't set is skipped.
void VtUIWindowFriendAdd::ClearLists() {
    SocialItemDatas.clear();
    FriendSearchItemDatas.clear();
    for (const Ref<VtUILayoutScrollView>& list :
         {SocialLayoutScrollView, InviteRewardLayoutScrollView, FriendSearchLayoutScrollView})
        if (list) list->ClearLayout();
}

void VtUIWindowFriendAdd::ShowTab() {
    // Turns on the toggle whose type equals m_CurrentTabType and turns off the others, so that
    // field must be set first.
    for (VtUIFriendTabHandler* tab : GetNode().GetAllBelow<VtUIFriendTabHandler>(true))
        VtUtil::SetToggle(tab->Get<Toggle>(), tab->m_TabType == m_CurrentTabType);
}

void VtUIWindowFriendAdd::ShowEmptyWidgets() {
    VtUtil::SetActive(m_IsOrrinFriendWidget.Get(), SocialItemDatas.empty() && !isAwaitingFriends);
    VtUtil::SetActive(m_SearchResultFailWidget.Get(), FriendSearchItemDatas.empty());
}

void VtUIWindowFriendAdd::UpdateFriendTabByType(eFriendAddTabType tab) {
    ShowEmptyWidgets();
    // Ignores calls while the window isn't in the Show state, and calls for the current tab.
    // m_CurrentTabType changes before ShowTab sets the toggles, so if that triggers a call for the
    // new tab, it ends here too.
    if (CurUIState() != UIState::Show || tab == m_CurrentTabType) return;
    m_CurrentTabType = tab;
    if (tab == eFriendAddTabType::SocialFriend && !HasMessengerFriends())
        VtString::Notice(VtString::Get(Ref_UIString::Dsc_Friend_NoMessenger));
    ShowTab();
}

// Each call appends its rows to those already listed. Only the new rows are sorted, so earlier
// ones keep their places. If notFollowIds is empty but not None, no player gets a row.
void VtUIWindowFriendAdd::UpdateSocialLayoutScrollView(const List<std::string>& notFollowIds,
                                                       const List<PzPlayer>& players,
                                                       const List<UserBriefProfile>& profiles) {
    isAwaitingFriends = false;
    List<std::shared_ptr<SocialFriendInfo>> page;
    for (const PzPlayer& player : players)
        if (notFollowIds.IsNone() || notFollowIds.Contains(player.playerId))
            page.push_back(DescribeFriend(player, profiles));
    CDFriendAdd::SortSocialFriendInfo(page);
    SocialItemDatas.insert(SocialItemDatas.end(), page.begin(), page.end());
    ShowSocialList();
}

void VtUIWindowFriendAdd::EndAwaitingFriends() {
    // std::exchange returns the old value, so the widgets are refreshed only if the window was
    // still waiting. A second call does nothing.
    if (std::exchange(isAwaitingFriends, false)) ShowEmptyWidgets();
}

void VtUIWindowFriendAdd::ShowSocialList() {
    FillList<SlotData>(SocialLayoutScrollView.Get(), true, SocialItemDatas);
    ShowEmptyWidgets();
}

void VtUIWindowFriendAdd::SetFriendSlotByplayerId(const std::string& playerId) {
    for (const std::shared_ptr<SocialFriendInfo>& info : SocialItemDatas)
        if (info->playerId == playerId) info->SetIsFollow(true);
    RefreshSocialSlots();
}

void VtUIWindowFriendAdd::SetFriendSlotByOrrinId(const std::string& uuid, int32_t code) {
    for (const std::shared_ptr<SocialFriendInfo>& info : SocialItemDatas) {
        if (info->uuid != uuid) continue;
        // Each code is stored, but only 0 clears the two flags below. After a failure they stay as
        // they were.
        info->code = code;
        if (code != 0) continue;
        info->SetIsCheckInviteTime(false);
        info->SetIsCheckWakeUpTime(false);
    }
    RefreshSocialSlots();
}

// Updates the existing slots without filling the scroll view again. This is enough when data
// inside the rows has changed, but not when rows were added or removed.
void VtUIWindowFriendAdd::RefreshSocialSlots() {
    if (!SocialLayoutScrollView) return;
    for (VtUILayoutFriendAddSlot* slot : SocialLayoutScrollView->FindDrawItems<VtUILayoutFriendAddSlot>(true, true))
        slot->ShowState();
}

void VtUIWindowFriendAdd::OnButton_InviteOrrinFriend() {
    if (VtPlatformMgr* platform = VtPlatformMgr::Get()) platform->OrrinInviteSendMessage(nullptr);
}

void VtUIWindowFriendAdd::SetInviteRewardInfo() {
    CDFriendAdd& invitations = *CDFriendAdd::Get();
    // If IsUseBindingPromotionUI is false, the rewards are offered whatever IsShowPromotionUI
    // returns. The panel also needs at least one entry in InviteFriendRewardMaster.
    const bool isOffered = !IsUseBindingPromotionUI || invitations.IsShowPromotionUI();
    VtUtil::SetActive(m_RewardPanel.Get(), isOffered && !invitations.InviteFriendRewardMaster.empty());
    // Cleared before the early return, so that rewards from an earlier call don't remain once they
    // are no longer offered.
    if (InviteRewardLayoutScrollView) InviteRewardLayoutScrollView->ClearLayout();
    if (!isOffered) return;
    invitations.SetInviteRewardInfo(m_NextRewardDataInfo.Get());

    std::vector<std::shared_ptr<RewardData>> rewards;
    for (const PromotionReward& reward : invitations.InviteFriendRewardMaster) {
        rewards.push_back(std::make_shared<RewardData>());
        rewards.back()->promotionReward = reward;
        rewards.back()->CurrentInviteCount = invitations.CurrentInviteCount();
    }
    if (InviteRewardLayoutScrollView)
        InviteRewardLayoutScrollView->AutoSettingLayout(false, int(rewards.size()), rewards);
    // Brings the next reward into view. With conditions 1, 3 and 5 and a NextInviteCount of 3, the
    // second row is the target. The dereference relies on the loop above, which gives each row its
    // promotionReward.
    ScrollToFirst<RewardData>(InviteRewardLayoutScrollView.Get(), [&](const RewardData& row) {
        return CDFriendAdd::GetCondition(*row.promotionReward) == invitations.NextInviteCount();
    });
}

void VtUIWindowFriendAdd::ClearInviteReward() {
    VtUtil::SetActive(m_RewardPanel.Get(), false);
    if (InviteRewardLayoutScrollView) InviteRewardLayoutScrollView->ClearLayout();
}

void VtUIWindowFriendAdd::OnButton_SearchFriend() {
    constexpr size_t shortest = 2;
    if (!m_SearchInput) return;
    // Trimmed before it is measured, so " a " has length 1 and brings up the message box, while
    // "ab" is searched for. The length is in UTF-16 units rather than bytes.
    const std::string nickname = VtUtil::Trim(m_SearchInput->GetValue());
    if (Utf16Length(nickname) < shortest)
        VtString::MsgBox(Ref_MessageBox::Friend_Search_Failed_Short);
    else
        VtTask::Request(VtRequest::_Friend_Search(nickname));
}

void VtUIWindowFriendAdd::SetSearchFriendList(List<UserProfile> profiles) {
    // Higher levels come first, and playerId decides between equal ones. Levels 5, 20 and 20 are
    // compared as -5, -20 and -20, so both players of level 20 precede the other.
    std::ranges::stable_sort(profiles, {}, [](const UserProfile& one) {
        return std::tuple(-int64_t(one.level), std::string_view(one.playerId));
    });
    FriendSearchItemDatas.clear();
    for (const UserProfile& profile : profiles) FriendSearchItemDatas.push_back(std::make_shared<SlotData>(profile));
    ShowSearchList(false);
}

// Keeps the order of `infos`, unlike the overload above, which sorts.
void VtUIWindowFriendAdd::SetSearchFriendList(const List<VtFriendInfo>& infos) {
    FriendSearchItemDatas.clear();
    for (const VtFriendInfo& info : infos) FriendSearchItemDatas.push_back(std::make_shared<SlotData>(info));
    ShowSearchList(false);
}

void VtUIWindowFriendAdd::ShowSearchList(bool keepPosition) {
    VtUtil::SetActive(m_SearchResultFailWidget.Get(), FriendSearchItemDatas.empty());
    if (!FriendSearchLayoutScrollView) return;
    FriendSearchLayoutScrollView->AutoSettingLayout(keepPosition, int(FriendSearchItemDatas.size()),
                                                    FriendSearchItemDatas);
}

// Returns end() if the player has no row, so callers must check for that. Adding or erasing rows
// can invalidate the iterator.
std::vector<VtUIWindowFriendAdd::SearchRow>::iterator VtUIWindowFriendAdd::FindSearchRow(const Text& playerId) {
    return std::ranges::find(FriendSearchItemDatas, playerId, [](const SearchRow& row) { return row->playerId(); });
}

// The messenger's tab takes the follow state from CDFriend rather than from `state`, so CDFriend
// must be updated before this call. A blocked person leaves both tabs, while a followed or
// unfollowed one stays listed.
void VtUIWindowFriendAdd::UpdateSearchFriendList(const Text& playerId, eEditState state) {
    // The tab of messenger friends may show this person, too.
    for (const std::shared_ptr<SocialFriendInfo>& info : SocialItemDatas)
        if (IsPlayer(*info, playerId)) info->SetIsFollow(CDFriend::Get()->IsNimboFriend(playerId));
    RefreshSocialSlots();
    if (state == eEditState::AddBlock) return RemoveSearchFriend(playerId);
    const auto row = FindSearchRow(playerId);
    if (row == FriendSearchItemDatas.end()) return;
    if (state == eEditState::AddFriend) (*row)->IsFriend = true;
    if (state == eEditState::RemoveFriend) (*row)->IsFriend = false;
    ShowSearchList(true);
}

void VtUIWindowFriendAdd::RemoveSearchFriend(const Text& playerId) {
    // The messenger's list is filled again only if a row was removed. The search tab is handled
    // separately, because a person can be on one tab, on both or on neither.
    if (std::erase_if(SocialItemDatas, [&](const auto& info) { return IsPlayer(*info, playerId); }) > 0)
        ShowSocialList();
    const auto row = FindSearchRow(playerId);
    if (row == FriendSearchItemDatas.end()) return;
    FriendSearchItemDatas.erase(row);
    ShowSearchList(true);
}
