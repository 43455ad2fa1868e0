#include "game/social/friends/VtUIWindowFriendAdd.h"

#include "core/state/VtNetworkState.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Button.h"
#include "game/NotBuilt.h"
#include "game/platform/social/SocialFriendInfo.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/server/VtRequestEtcData.h"
#include "game/social/friends/CDFriendAdd.h"
#include "game/social/friends/VtUILayoutFriendAddSlot.h"
#include "ui/layout/ListRows.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowFriendAdd, VtUIWindow, FIELD(SocialLayoutScrollView), FIELD(m_IsOrrinFriendWidget),
         FIELD(OrrinInviteButton))
HANDLERS(VtUIWindowFriendAdd, HANDLER(OnButton_InviteOrrinFriend))

namespace {

bool HasMessengerFriends() {
    const VtPlatformMgr* platform = VtPlatformMgr::Get();
    return platform && platform->IsIdpOrrin2() && VtNetworkState::Kind == eVtNetworkKind::Nimbo;
}

}  // namespace

void VtUIWindowFriendAdd::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    VtUtil::SetEnable(OrrinInviteButton.Get(), HasMessengerFriends());
}

void VtUIWindowFriendAdd::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    ShowList();
    SetContext(CDFriendAdd::Get());
    VtPlatformMgr* platform = VtPlatformMgr::Get();
    if (!platform) return;
    platform->Write_SummaryLog(eSummaryLog::socialAction_clickFriendAddition);
    if (HasMessengerFriends()) platform->SetOrrinFriendInfos();
}

void VtUIWindowFriendAdd::OnHideBefore() {
    VtUIWindow::OnHideBefore();
    CDFriendAdd::Get()->ResetOffSet();
    ClearLayoutScrollView(true);
}

void VtUIWindowFriendAdd::ClearLayoutScrollView(bool withDrawData) {
    SocialItemDatas.clear();
    if (SocialLayoutScrollView) SocialLayoutScrollView->ClearLayout(withDrawData);
}

void VtUIWindowFriendAdd::OnButton_InviteOrrinFriend() {
    if (VtPlatformMgr* platform = VtPlatformMgr::Get()) platform->OrrinInviteSendMessage(nullptr);
}

void VtUIWindowFriendAdd::UpdateSocialLayoutScrollView(const List<std::string>& notFollowIds,
                                                       const List<PzPlayer>& players,
                                                       const List<UserBriefProfile>& profiles) {
    for (const PzPlayer& player : players) {
        if (!notFollowIds.IsNone() && !notFollowIds.Contains(player.playerId)) continue;
        const auto profile = std::ranges::find_if(profiles, [&](const UserBriefProfile& one) {
            return !player.playerId.empty() && (one.playerId == player.playerId || one.player3Id == player.playerId);
        });
        const bool hasProfile = profile != profiles.end();
        auto info = std::make_shared<SocialFriendInfo>(
            player, hasProfile ? Box<UserBriefProfile>(*profile) : Box<UserBriefProfile>(), false, hasProfile);
        info->SetIsCheckInviteTime(VtUtil::IsPossibleInviteFriend(info->uuid));
        SocialItemDatas.push_back(std::move(info));
    }
    CDFriendAdd::SortSocialFriendInfo(SocialItemDatas);
    ShowList();
}

void VtUIWindowFriendAdd::ShowList() {
    VtUtil::SetActive(m_IsOrrinFriendWidget.Get(), SocialItemDatas.empty());
    if (!SocialLayoutScrollView) return;
    FillList<VtUILayoutFriendAddSlot::FriendSlotData>(SocialLayoutScrollView.Get(), true, SocialItemDatas);
    SocialLayoutScrollView->RefreshScrollView(true);
}

void VtUIWindowFriendAdd::SetFriendSlotByplayerId(const std::string& playerId) {
    for (const std::shared_ptr<SocialFriendInfo>& info : SocialItemDatas)
        if (info->playerId == playerId) info->SetIsFollow(true);
    RefreshSlots();
}

void VtUIWindowFriendAdd::SetFriendSlotByOrrinId(const std::string& uuid, int32_t code) {
    for (const std::shared_ptr<SocialFriendInfo>& info : SocialItemDatas) {
        if (info->uuid != uuid) continue;
        info->code = code;
        if (code != 0) continue;
        info->SetIsCheckInviteTime(false);
        info->SetIsCheckWakeUpTime(false);
    }
    RefreshSlots();
}

void VtUIWindowFriendAdd::RefreshSlots() {
    if (!SocialLayoutScrollView) return;
    for (VtUILayoutFriendAddSlot* slot : SocialLayoutScrollView->FindDrawItems<VtUILayoutFriendAddSlot>(true, true))
        slot->ShowState();
}

void VtUIWindowFriendAdd::SetInviteRewardInfo() { NotBuilt(); }

void VtUIWindowFriendAdd::SetSearchFriendList(List<UserProfile> profiles) { NotBuilt(); }

void VtUIWindowFriendAdd::UpdateSearchFriendList(const Text& playerId, eEditState state) { NotBuilt(); }

void VtUIWindowFriendAdd::RemoveSearchFriend(const Text& playerId) { NotBuilt(); }
