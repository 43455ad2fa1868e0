/*
 * Fills a row for adding friends and carries out the action that fits the person in it. Rows with
 * a SocialFriendInfo go through ShowSocialFriend and ShowState, and the others go through
 * ShowFoundPlayer. A tap follows the same split: a search result is followed or unfollowed, while
 * a messenger friend's current state selects an invitation, an explanation, a follow or a wake-up
 * message. The widgets are shared by both kinds of row, so each path has to set every one of them.
 */
#include "game/social/friends/VtUILayoutFriendAddSlot.h"

#include "core/settings/VtServerConstants.h"
#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "game/platform/social/SocialFriendInfo.h"
#include "game/platform/social/VtOrrinFriendInfo.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/social/friends/CDFriend.h"
#include "game/social/friends/CDFriendAdd.h"
#include "game/social/friends/VtRequestRelation.h"
#include "game/social/profile/VtUIFace.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/net/dbplayer.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUILayoutFriendAddSlot, VtUILayoutDrawItem, FIELD(m_NickName), FIELD(m_Face), FIELD(m_AddFriendWidget),
         FIELD(m_RemoveFriendWidget), FIELD(m_DisableFollowWidget), FIELD(m_InviteWidget), FIELD(m_DisableInviteWidget),
         FIELD(m_OrrinFriendWidget), FIELD(m_VisitLatelyWidget), FIELD(m_WakeUpSentWidget), FIELD(m_WakeUpWidget),
         FIELD(m_DisableWakeUpWidget))
HANDLERS(VtUILayoutFriendAddSlot, HANDLER(OnDrawItemClick))

namespace {

void Invite(const SocialFriendInfo& info) {
    // Checks the daily limit before the question, so that the player isn't asked to confirm an
    // invitation that can't be sent.
    if (!CDFriendAdd::Get()->IsPossibleTodayInvite()) {
        VtString::MsgBox(Ref_MessageBox::Friend_Invite_Failed_DailyLimit);
        return;
    }
    // Captures orrinProfile instead of the reference to info, because the answer can come after
    // this function has returned. The platform is also looked up only then.
    const auto invite = [profile = info.orrinProfile] {
        VtPlatformMgr* platform = VtPlatformMgr::Get();
        if (platform && profile) platform->OrrinInviteSendMessage(profile);
    };
    VtString::MsgBox(Ref_MessageBox::Friend_Invite_Ask, OnOkYes(invite), info.SocialNickname());
}

// Tells only the first reason that applies, in this order: the system, the friend's settings, the
// daily limit, the waiting time. If the system isn't supported and messages are blocked too, only
// the system is mentioned. If no test matches, nothing is shown.
void TellWhyNotInvited(const SocialFriendInfo& info) {
    if (!info.IsSupportOS())
        VtString::MsgBox(Ref_MessageBox::Orrin_Invite_Failed_OS);
    else if (!info.IsAllowMsg() || !info.IsInvite)
        VtString::MsgBox(Ref_MessageBox::Friend_Invite_Failed, {}, info.SocialNickname());
    else if (!info.IsPossibleTodayInviteCount())
        VtString::MsgBox(Ref_MessageBox::Friend_Invite_Failed_DailyLimit);
    else if (!info.IsCheckInviteTime())
        VtString::MsgBox(Ref_MessageBox::Friend_Invite_Failed_Waiting, {},
                         VtServerConstants::Get().ORRIN_INVITE_WAIT_TIME_DAY());
}

// The test for blocked messages comes first, so the player learns of it even when there is no
// platform object. If messages are allowed but the platform is missing, nothing happens.
void WakeUp(const SocialFriendInfo& info) {
    VtPlatformMgr* platform = VtPlatformMgr::Get();
    if (!info.IsAllowMsg())
        VtString::MsgBox(Ref_MessageBox::Friend_Wakeup_Failed, {}, info.Nickname());
    else if (platform)
        platform->OnOrrinFriendWakeUp(info.playerId, info.uuid, info.Nickname());
}

}  // namespace

// Both flags are worked out once, when the data is made. If the player follows this person later,
// the row needs new data or a changed IsFriend to show it. A match on either of the two ids is
// enough for the messenger mark.
VtUILayoutFriendAddSlot::FriendSlotData::FriendSlotData(const UserProfile& profile)
    : userProfile(std::make_shared<UserProfile>(profile)),
      IsFriend(CDFriend::Get()->IsNimboFriend(profile.playerId)),
      IsOrrinFriend(VtOrrinFriendInfo::Get().IsOrrinFriend(profile.playerId) ||
                    VtOrrinFriendInfo::Get().IsOrrinFriend(profile.player3Id)) {}

VtUILayoutFriendAddSlot::FriendSlotData::FriendSlotData(const VtFriendInfo& info)
    : friendInfo(std::make_shared<VtFriendInfo>(info)), IsFriend(info.IsFriend) {}

Text VtUILayoutFriendAddSlot::FriendSlotData::playerId() const {
    return userProfile ? userProfile->playerId : friendInfo ? friendInfo->UserId : Text("");
}

Text VtUILayoutFriendAddSlot::FriendSlotData::nickname() const {
    return userProfile ? userProfile->nickname : friendInfo ? friendInfo->NickName : Text("");
}

eVtLayoutSpawnResult VtUILayoutFriendAddSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    const FriendSlotData* data = GetDrawData<FriendSlotData>();
    if (data && data->socialFriendInfo)
        ShowSocialFriend(*data->socialFriendInfo);
    else if (data)
        ShowFoundPlayer(*data);
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutFriendAddSlot::ShowFoundPlayer(const FriendSlotData& data) {
    VtUtil::SetLabelText(m_NickName.Get(), data.nickname());
    // Needs userProfile or friendInfo to be set, because friendInfo is read without a check when
    // there is no userProfile.
    if (m_Face) data.userProfile ? m_Face->Show(*data.userProfile) : m_Face->Show(*data.friendInfo);
    // The row may have shown a messenger friend before, so the seven widgets that a search result
    // doesn't use are switched off. The three calls after the loop set the remaining ones.
    for (const Ref<Node>& other : {m_InviteWidget, m_DisableInviteWidget, m_DisableFollowWidget, m_VisitLatelyWidget,
                                   m_WakeUpSentWidget, m_WakeUpWidget, m_DisableWakeUpWidget})
        VtUtil::SetActive(other.Get(), false);
    VtUtil::SetActive(m_AddFriendWidget.Get(), !data.IsFriend);
    VtUtil::SetActive(m_RemoveFriendWidget.Get(), data.IsFriend);
    VtUtil::SetActive(m_OrrinFriendWidget.Get(), data.IsOrrinFriend);
}

void VtUILayoutFriendAddSlot::ShowSocialFriend(const SocialFriendInfo& info) {
    VtUtil::SetLabelText(m_NickName.Get(), info.SocialNickname());
    // socialBriefProfile is read only if the friend is registered in the game. For others the face
    // gets the messenger picture, marked as not coming from the game.
    if (m_Face && info.IsAppRegistered())
        m_Face->Show(*info.socialBriefProfile);
    else if (m_Face)
        m_Face->Show({.photo = info.SocialProfileUrl(), .isFromGame = false});
    // ShowState doesn't touch these two widgets, so they have to be set here, or they could keep
    // the state of the row's last person.
    VtUtil::SetActive(m_RemoveFriendWidget.Get(), false);
    VtUtil::SetActive(m_OrrinFriendWidget.Get(), true);
    ShowState();
}

void VtUILayoutFriendAddSlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    if (m_Face) m_Face->Clear();
}

// Reads the row's data again instead of taking a parameter, so it can also be called long after
// the row was filled. It leaves search results alone.
void VtUILayoutFriendAddSlot::ShowState() {
    const FriendSlotData* data = GetDrawData<FriendSlotData>();
    const SocialFriendInfo* info = data ? data->socialFriendInfo.get() : nullptr;
    if (!info) return;
    const bool isSleeping = info->IsSleep();
    // For a sleeping friend with the promotion on and isTime false, only the "sent" widget shows.
    // Once isTime is true, the "visit lately" mark returns, together with the enabled or disabled
    // wake-up button, depending on IsAllowMsg. With the promotion off, only the "visit lately"
    // mark shows.
    const bool canWake = isSleeping && VtServerConstants::Get().WAKEUP_PROMOTION();
    const bool isTime = info->IsCheckWakeUpTime();
    VtUtil::SetActive(m_VisitLatelyWidget.Get(), isSleeping && (isTime || !canWake));
    VtUtil::SetActive(m_WakeUpSentWidget.Get(), canWake && !isTime);
    VtUtil::SetActive(m_WakeUpWidget.Get(), canWake && isTime && info->IsAllowMsg());
    VtUtil::SetActive(m_DisableWakeUpWidget.Get(), canWake && isTime && !info->IsAllowMsg());

    using state = SocialFriendInfo::state;
    // One state can match at most one of these four tests. In the WakeUp state none matches, so
    // the row offers neither an invitation nor a follow.
    const state now = info->SocialFriendState();
    VtUtil::SetActive(m_InviteWidget.Get(), now == state::Invite);
    VtUtil::SetActive(m_DisableInviteWidget.Get(), now == state::Invite_Disable);
    VtUtil::SetActive(m_AddFriendWidget.Get(), now == state::Follow);
    VtUtil::SetActive(m_DisableFollowWidget.Get(), now == state::Follow_Disable);
}

void VtUILayoutFriendAddSlot::OnClick() {
    VtUILayoutDrawItem::OnClick();
    OnDrawItemClick();
}

void VtUILayoutFriendAddSlot::OnDrawItemClick() {
    const FriendSlotData* data = GetDrawData<FriendSlotData>();
    if (!data) return;
    const SocialFriendInfo* info = data->socialFriendInfo.get();
    if (!info) {
        // For a search result the tap is a toggle: it removes a friend who is already followed and
        // adds anyone else.
        const eEditState edit = data->IsFriend ? eEditState::RemoveFriend : eEditState::AddFriend;
        VtTask::Request(VtRequest::_Edit_Friend(data->playerId(), edit, data->nickname()));
        return;
    }
    // Asks for the state at the moment of the tap, with the same call that ShowState uses to
    // choose the button. If the info has changed since the row was drawn, the tap follows the new
    // state.
    switch (info->SocialFriendState()) {
        case SocialFriendInfo::state::Invite_Disable:
            return TellWhyNotInvited(*info);
        case SocialFriendInfo::state::Invite:
            return Invite(*info);
        case SocialFriendInfo::state::Follow:
            VtTask::Request(VtRequest::_FollowSocilFriend(info->playerId));
            return;
        case SocialFriendInfo::state::WakeUp:
            return WakeUp(*info);
        // A tap on a friend who can't be followed does nothing and gives no message.
        case SocialFriendInfo::state::Follow_Disable:
            return;
    }
}
