/*
 * Fills a member's row from the NimboGuildInfo in its draw data, and handles taps on the row and
 * on its wake-up button. OnSpawnedDrawItem sets all marks and labels, and leaves the wake-up
 * widgets to UpdateSlotByWakeUp, which can also run alone after a message attempt. The slot keeps
 * no copy of the member: each handler fetches the draw data again, and does nothing if there is
 * none.
 */
#include "game/guild/members/VtUILayoutGuildSlot.h"

#include "core/settings/VtServerConstants.h"
#include "core/tasks/VtTask.h"
#include "data/rules/GuildTerms.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "game/guild/members/VtRequestGuildMembers.h"
#include "game/guild/office/NimboGuildInfo.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/server/IsLive.h"
#include "game/social/profile/VtRequestProfile.h"
#include "game/social/profile/VtUIFace.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_UIString.h"
#include "generated/net/player.h"
#include "net/VtNetConstants.h"
#include "ui/widgets/VtUIChildWidgetAlign.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUILayoutGuildSlot, VtUILayoutDrawItem, FIELD(m_Face), FIELD(m_FriendNickNameLabel),
         FIELD(m_GuiildPositionLabel), FIELD(m_LastVisitVelmoraDateLabel), FIELD(m_LastVisitVelmoraLabel),
         FIELD(m_TitleLine), FIELD(m_LastVisitVelmoraWidget), FIELD(m_GuildMasterWidget), FIELD(m_GuildEditorWidget),
         FIELD(m_OwnUserCheckWidget), FIELD(m_BothFollowWidget), FIELD(m_OrrinFriendWidget), FIELD(m_GuildLampOnWidget),
         FIELD(m_GuildLampOffWidget), FIELD(m_VisitGuideMark), FIELD(m_VisitLatelyWidget), FIELD(m_WakeUpIconWidget),
         FIELD(m_WakeUpButtonWidget), FIELD(m_WakeUpDisableButtonWidget))
HANDLERS(VtUILayoutGuildSlot, HANDLER(OnDrawItemClick), HANDLER(OnButton_WakeUpFriend))

using VtUtil::SetActive;
using VtUtil::SetLabelText;

eVtLayoutSpawnResult VtUILayoutGuildSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    const GuildSlotData* data = GetDrawData<GuildSlotData>();
    if (!data) return eVtLayoutSpawnResult::None;
    const NimboGuildInfo& member = *data->guildInfo;
    SetActive(m_GuildMasterWidget.Get(), member.type == GuildTerms::Master);
    SetActive(m_GuildEditorWidget.Get(), member.type == GuildTerms::Editor);
    // If the player is the master or editor, that mark is shown instead, so at most one of these
    // three is visible.
    SetActive(m_OwnUserCheckWidget.Get(), member.IsMe() && member.type == GuildTerms::PlainMember);
    // Exactly one of the next three is shown: the lit lamp after a check-in, the unlit lamp for
    // others who have not checked in, or the guide mark if it is the player who has not.
    SetActive(m_GuildLampOnWidget.Get(), member.isTodayAttend);
    SetActive(m_GuildLampOffWidget.Get(), !member.isTodayAttend && !member.IsMe());
    SetActive(m_VisitGuideMark.Get(), member.IsMe() && !member.isTodayAttend);
    SetActive(m_BothFollowWidget.Get(), member.BothFollower);
    SetActive(m_OrrinFriendWidget.Get(), member.IsOrrinFriends);
    SetLabelText(m_GuiildPositionLabel.Get(), member.GuildPositionName);
    // A member without a profile gets the withdrawal text in place of a name, and an empty face.
    SetLabelText(m_FriendNickNameLabel.Get(),
                 member.profile ? member.profile->nickname : VtString::Get(Ref_UIString::Title_Guild_Withdrawal));
    if (m_Face) member.profile ? m_Face->Show(*member.profile) : m_Face->Clear();
    UpdateSlotByWakeUp();

    const int32_t days = member.LastVisitVelmoraDate();
    SetActive(m_LastVisitVelmoraWidget.Get(), member.IsShowLastVisitVelmoraTime());
    // The number is visible from 1 to Visit_DaysLater - 1. If that constant were 7, a visit 6 days
    // ago would show 6, while 0 or 7 days would hide the number.
    SetActive(m_LastVisitVelmoraDateLabel.Get(), days >= 1 && days < VtNetConstants::Visit_DaysLater);
    SetLabelText(m_LastVisitVelmoraDateLabel.Get(), std::to_string(days));
    SetLabelText(m_LastVisitVelmoraLabel.Get(), member.LastVisitVelmoraString());
    // Aligned last, because the texts and active states set above can change the space that the
    // children take.
    if (m_LastVisitVelmoraWidget) m_LastVisitVelmoraWidget->ReAlign();
    if (m_TitleLine) m_TitleLine->ReAlign();
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutGuildSlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    if (m_Face) m_Face->Clear();
}

// A member who visited lately shows none of these widgets. An inactive one shows
// m_VisitLatelyWidget alone, unless they are a messenger friend and the promotion is on. Then
// IsCheckWakeUpTime decides: if true, a button joins that widget, enabled or disabled by
// IsAllowMsg; if false, the sent icon replaces both. For example, true with IsAllowMsg false gives
// m_VisitLatelyWidget and the disabled button.
void VtUILayoutGuildSlot::UpdateSlotByWakeUp() {
    const GuildSlotData* data = GetDrawData<GuildSlotData>();
    if (!data) return;
    const NimboGuildInfo& member = *data->guildInfo;
    const bool isAsleep = !member.IsLatelyVisit();
    const bool isPromoted = isAsleep && member.IsOrrinFriends && VtServerConstants::Get().WAKEUP_PROMOTION();
    const bool canWake = isPromoted && member.IsCheckWakeUpTime, isSent = isPromoted && !member.IsCheckWakeUpTime;
    SetActive(m_VisitLatelyWidget.Get(), isAsleep && !isSent);
    SetActive(m_WakeUpIconWidget.Get(), isSent);
    SetActive(m_WakeUpButtonWidget.Get(), canWake && member.IsAllowMsg);
    SetActive(m_WakeUpDisableButtonWidget.Get(), canWake && !member.IsAllowMsg);
}

void VtUILayoutGuildSlot::OnClick() {
    VtUILayoutDrawItem::OnClick();
    OnDrawItemClick();
}

// Once isTodayAttend is set, a tap on the player's own row sends nothing. The flag is not set
// here, but by VtUIWindowGuild::SetGuildList(true) when the answer arrives.
void VtUILayoutGuildSlot::OnDrawItemClick() {
    const GuildSlotData* data = GetDrawData<GuildSlotData>();
    if (!data) return;
    const NimboGuildInfo& member = *data->guildInfo;
    if (!member.IsMe())
        VtTask::Request(VtRequest::_GetUserProfile(member.playerId, ""));
    else if (!member.isTodayAttend)
        VtTask::Request(VtRequest::_Attend_GuildMember());
}

void VtUILayoutGuildSlot::OnButton_WakeUpFriend() {
    const GuildSlotData* data = GetDrawData<GuildSlotData>();
    if (!data || !data->guildInfo->profile || data->guildInfo->Uuid.empty()) return;
    const NimboGuildInfo& member = *data->guildInfo;
    const UserBriefProfile& profile = *member.profile;
    VtPlatformMgr* platform = VtPlatformMgr::Get();
    // A member who does not accept messages only causes a message box with their nickname.
    // Otherwise the platform gets player3Id, or playerId if that is empty. The row is not updated
    // here; VtUIWindowGuild::SetFriendSlotByOrrinId finds it by Uuid.
    if (!member.IsAllowMsg)
        VtString::MsgBox(Ref_MessageBox::Friend_Wakeup_Failed, {}, profile.nickname);
    else if (platform && IsLive())
        platform->OnOrrinFriendWakeUp(profile.player3Id.empty() ? profile.playerId : profile.player3Id, member.Uuid,
                                      profile.nickname);
}
