#include "game/social/friends/VtUILayoutFriendAddSlot.h"

#include "core/settings/VtServerConstants.h"
#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "game/platform/social/SocialFriendInfo.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/social/friends/CDFriendAdd.h"
#include "game/social/friends/VtRequestRelation.h"
#include "game/timeline/VtUIUrlImageLoader.h"
#include "game/timeline/VtUtilPicture.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Type_MessageBoxResult.h"
#include "ui/widgets/VtUtilForeignText.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUILayoutFriendAddSlot, VtUILayoutDrawItem, FIELD(m_NickName), FIELD(m_Level), FIELD(m_ProfileImage),
         FIELD(m_DefaultImage), FIELD(m_AddFriendWidget), FIELD(m_DisableFollowWidget), FIELD(m_InviteWidget),
         FIELD(m_DisableInviteWidget), FIELD(m_VisitLatelyWidget), FIELD(m_WakeUpSentWidget), FIELD(m_WakeUpWidget),
         FIELD(m_DisableWakeUpWidget))
HANDLERS(VtUILayoutFriendAddSlot, HANDLER(OnDrawItemClick))

namespace {

void Invite(const SocialFriendInfo& info) {
    if (!CDFriendAdd::Get()->IsPossibleTodayInvite()) {
        VtString::MsgBox(Ref_MessageBox::Friend_Invite_Failed_DailyLimit);
        return;
    }
    const auto answered = [profile = info.orrinProfile](VtUIMessageBox*, Type_MessageBoxResult result) {
        VtPlatformMgr* platform = VtPlatformMgr::Get();
        if (result == Type_MessageBoxResult::OkYes && platform && profile) platform->OrrinInviteSendMessage(profile);
    };
    VtString::MsgBox(Ref_MessageBox::Friend_Invite_Ask, answered, VtUtil::AsWritten(info.SocialNickname()));
}

void TellWhyNotInvited(const SocialFriendInfo& info) {
    if (!info.IsSupportOS())
        VtString::MsgBox(Ref_MessageBox::Orrin_Invite_Failed_OS);
    else if (!info.IsAllowMsg() || !info.IsInvite)
        VtString::MsgBox(Ref_MessageBox::Friend_Invite_Failed, {}, VtUtil::AsWritten(info.SocialNickname()));
    else if (!info.IsPossibleTodayInviteCount())
        VtString::MsgBox(Ref_MessageBox::Friend_Invite_Failed_DailyLimit);
    else if (!info.IsCheckInviteTime())
        VtString::MsgBox(Ref_MessageBox::Friend_Invite_Failed_Waiting, {},
                         VtServerConstants::Get().ORRIN_INVITE_WAIT_TIME_DAY());
}

void WakeUp(const SocialFriendInfo& info) {
    VtPlatformMgr* platform = VtPlatformMgr::Get();
    if (!info.IsAllowMsg())
        VtString::MsgBox(Ref_MessageBox::Friend_Wakeup_Failed, {}, VtUtil::AsWritten(info.Nickname()));
    else if (platform)
        platform->OnOrrinFriendWakeUp(info.playerId, info.uuid, info.Nickname());
}

}  // namespace

SocialFriendInfo* VtUILayoutFriendAddSlot::Friend() const {
    const FriendSlotData* data = GetDrawData<FriendSlotData>();
    return data ? data->socialFriendInfo.get() : nullptr;
}

eVtLayoutSpawnResult VtUILayoutFriendAddSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    const SocialFriendInfo* info = Friend();
    if (!info) return eVtLayoutSpawnResult::None;
    VtUtil::SetLabelText(m_NickName.Get(), VtUtil::AsWritten(info->SocialNickname()));
    const bool isPlayer = info->IsAppRegistered();
    VtUtil::SetActive(m_Level.Get(), isPlayer);
    if (isPlayer) VtUtil::SetLabelText(m_Level.Get(), std::to_string(info->socialBriefProfile->level));
    VtUtil::SetActive(m_DefaultImage.Get(), !m_ProfileImage || info->SocialProfileUrl().empty());
    // The game's photos have small versions on its image server; the messenger's are small already.
    if (m_ProfileImage)
        VtUtil::SetProfileImage(info->SocialProfileUrl(), m_ProfileImage.Get(), nullptr, isPlayer, isPlayer);
    ShowState();
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutFriendAddSlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    if (m_ProfileImage) m_ProfileImage->ReleaseLoadedTexture();
}

void VtUILayoutFriendAddSlot::ShowState() {
    const SocialFriendInfo* info = Friend();
    if (!info) return;
    const bool isSleeping = info->IsSleep();
    const bool canWake = isSleeping && VtServerConstants::Get().WAKEUP_PROMOTION();
    const bool isTime = info->IsCheckWakeUpTime();
    VtUtil::SetActive(m_VisitLatelyWidget.Get(), isSleeping && (isTime || !canWake));
    VtUtil::SetActive(m_WakeUpSentWidget.Get(), canWake && !isTime);
    VtUtil::SetActive(m_WakeUpWidget.Get(), canWake && isTime && info->IsAllowMsg());
    VtUtil::SetActive(m_DisableWakeUpWidget.Get(), canWake && isTime && !info->IsAllowMsg());

    using state = SocialFriendInfo::state;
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
    const SocialFriendInfo* info = Friend();
    if (!info) return;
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
        case SocialFriendInfo::state::Follow_Disable:
            return;
    }
}
