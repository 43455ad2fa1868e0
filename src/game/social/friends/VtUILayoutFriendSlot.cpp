/*
 * Fills a row of the friends window and handles its two actions, opening the profile and sending a
 * wake-up message. OnSpawnedDrawItem picks ShowNimboFriend or ShowFriend by the kind of data, then
 * aligns the title line and sets the wake-up widgets. UpdateMarks and UpdateSlotAfterWakeUp read
 * the row's current data again, so they can refresh parts of a visible row without filling it
 * anew.
 */
#include "game/social/friends/VtUILayoutFriendSlot.h"

#include "core/settings/VtServerConstants.h"
#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/server/IsLive.h"
#include "game/social/friends/NimboFriendInfo.h"
#include "game/social/profile/VtRequestProfile.h"
#include "game/social/profile/VtUIFace.h"
#include "game/social/profile/VtUIWindowPopupFriendProfile.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/net/dbplayer.h"
#include "generated/net/player.h"
#include "net/VtNetConstants.h"
#include "ui/widgets/VtUIChildWidgetAlign.h"
#include "ui/widgets/VtUtilForeignText.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUILayoutFriendSlot, VtUILayoutDrawItem, FIELD(m_NickName), FIELD(m_TodayMessage), FIELD(m_Face),
         FIELD(m_RecommandWidget), FIELD(m_FavoriteWidget), FIELD(m_BothFollowWidget), FIELD(m_HeartWidget),
         FIELD(m_FoodWidget), FIELD(m_OrrinFriendWidget), FIELD(m_VisitLatelyWidget), FIELD(m_WakeUpSentWidget),
         FIELD(m_WakeUpWidget), FIELD(m_DisableWakeUpWidget), FIELD(m_TitleLine), FIELD(m_LastVisitWidget),
         FIELD(m_LastVisitDays), FIELD(m_LastVisitText))
HANDLERS(VtUILayoutFriendSlot, HANDLER(OnButton_WakeUpFriend))

using VtUtil::SetActive;
using VtUtil::SetLabelText;

VtUILayoutFriendSlot::FriendSlotData::FriendSlotData(const VtFriendInfo& info)
    : friendInfo(std::make_shared<VtFriendInfo>(info)) {}

Text VtUILayoutFriendSlot::FriendSlotData::playerId() const {
    if (friendInfo) return friendInfo->UserId;
    // A NimboFriendInfo may come without a briefProfile. The id is then empty.
    return nimbofriendInfo->briefProfile ? nimbofriendInfo->briefProfile->playerId : Text("");
}

Text VtUILayoutFriendSlot::FriendSlotData::nickname() const {
    return friendInfo ? friendInfo->NickName : nimbofriendInfo->nickname();
}

eVtLayoutSpawnResult VtUILayoutFriendSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    const FriendSlotData* data = GetDrawData<FriendSlotData>();
    if (!data) return eVtLayoutSpawnResult::None;
    SetLabelText(m_NickName.Get(), data->nickname());
    if (data->friendInfo)
        ShowFriend(*data->friendInfo);
    else
        ShowNimboFriend(*data->nimbofriendInfo);
    // Aligns the line after all marks are set. UpdateMarks has aligned it once, but the messenger
    // mark is set after that, and ShowFriend doesn't align at all.
    if (m_TitleLine) m_TitleLine->ReAlign();
    UpdateSlotAfterWakeUp();
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutFriendSlot::ShowNimboFriend(const NimboFriendInfo& info) {
    SetActive(m_RecommandWidget.Get(), info.IsRecommand);
    // The recommended mark wins: a friend who is both recommended and a favorite shows only that
    // one.
    SetActive(m_FavoriteWidget.Get(), !info.IsRecommand && info.IsFavorite());
    UpdateMarks();
    SetActive(m_OrrinFriendWidget.Get(), info.IsOrrinFriend);
    ShowTodayMessage(info.briefProfile ? info.briefProfile->todayWord : Text(""));
    if (m_Face) m_Face->Show(info);

    const bool isShown = info.IsShowLastVisitVelmoraTime();
    SetActive(m_LastVisitWidget.Get(), isShown);
    // With the whole widget hidden, its labels needn't be filled or aligned.
    if (!isShown) return;
    const int32_t days = info.LastVisitVelmoraDate();
    // The number shows from 1 up to one less than Visit_DaysLater. For 0 days, or for
    // Visit_DaysLater and more, it is hidden and only the text from LastVisitVelmoraString()
    // remains.
    SetActive(m_LastVisitDays.Get(), days >= 1 && days < VtNetConstants::Visit_DaysLater);
    SetLabelText(m_LastVisitDays.Get(), std::to_string(days));
    SetLabelText(m_LastVisitText.Get(), info.LastVisitVelmoraString());
    // Comes last, because the alignment depends on which labels are visible and on their texts.
    if (m_LastVisitWidget) m_LastVisitWidget->ReAlign();
}

void VtUILayoutFriendSlot::UpdateMarks() {
    const FriendSlotData* data = GetDrawData<FriendSlotData>();
    const NimboFriendInfo* info = data ? data->nimbofriendInfo.get() : nullptr;
    // Rows that hold a VtFriendInfo stop here, since ShowFriend sets their marks itself.
    if (!info) return;
    SetActive(m_BothFollowWidget.Get(), info->IsBothFollow());
    SetActive(m_HeartWidget.Get(), info->IsShowHeartIcon());
    SetActive(m_FoodWidget.Get(), info->IsShowEatFoodIcon());
    if (m_TitleLine) m_TitleLine->ReAlign();
}

void VtUILayoutFriendSlot::ShowFriend(const VtFriendInfo& info) {
    SetActive(m_RecommandWidget.Get(), info.IsRecommand);
    SetActive(m_FavoriteWidget.Get(), !info.IsRecommand && info.IsFavorite);
    SetActive(m_BothFollowWidget.Get(), info.FollowState == VtFriendInfo::eFollowState::Both_Follow);
    SetActive(m_HeartWidget.Get(), !info.IsRecommand && info.IsCanGetHeart);
    // The dish, messenger and last-visit widgets aren't used for this kind of data. They are
    // switched off explicitly, because the row may have shown somebody else before.
    SetActive(m_FoodWidget.Get(), false);
    SetActive(m_OrrinFriendWidget.Get(), false);
    SetActive(m_LastVisitWidget.Get(), false);
    ShowTodayMessage(info.TodayMessage);
    if (m_Face) m_Face->Show(info);
}

void VtUILayoutFriendSlot::ShowTodayMessage(const Text& message) {
    constexpr size_t longest = 24;
    SetLabelText(m_TodayMessage.Get(), VtUtil::Beginning(message, longest, longest));
}

void VtUILayoutFriendSlot::UpdateSlotAfterWakeUp() {
    const FriendSlotData* data = GetDrawData<FriendSlotData>();
    if (!data) return;
    const NimboFriendInfo* info = data->nimbofriendInfo.get();
    // Relies on one of the two pointers being set: without a NimboFriendInfo, friendInfo is read
    // directly.
    const bool isAsleep = info ? !info->IsLatelyVisit() : !data->friendInfo->IsLatelyVisit;
    // Only a sleeping messenger friend can be promoted, and only while the promotion is on. This
    // flag also implies that info isn't null, which the && chains below rely on when they read it.
    // A row with a VtFriendInfo can therefore show the "visit lately" mark, but no wake-up widget.
    const bool isPromoted = isAsleep && info && info->IsOrrinFriend && VtServerConstants::Get().WAKEUP_PROMOTION();
    const bool canWake = isPromoted && info->IsCheckWakeUpTime, isSent = isPromoted && !info->IsCheckWakeUpTime;
    // If isPromoted is true and IsCheckWakeUpTime is false, the "sent" widget replaces the "visit
    // lately" mark and today's message stays. If both are true, the mark shows with one of the two
    // wake-up buttons, and today's message is hidden.
    SetActive(m_VisitLatelyWidget.Get(), isAsleep && !isSent);
    SetActive(m_WakeUpSentWidget.Get(), isSent);
    SetActive(m_WakeUpWidget.Get(), canWake && info->IsAllowMsg);
    SetActive(m_DisableWakeUpWidget.Get(), canWake && !info->IsAllowMsg);
    SetActive(m_TodayMessage.Get(), !canWake);
}

void VtUILayoutFriendSlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    if (m_Face) m_Face->Clear();
}

void VtUILayoutFriendSlot::OnClick() {
    VtUILayoutDrawItem::OnClick();
    const FriendSlotData* data = GetDrawData<FriendSlotData>();
    if (!data) return;
    // A NimboFriendInfo row requests the profile from the server. A VtFriendInfo row passes the
    // data it already has to the popup, and does nothing if there is no popup.
    if (!data->friendInfo)
        VtTask::Request(VtRequest::_GetUserProfile(data->playerId(), data->nickname()));
    else if (VtUIWindowPopupFriendProfile* popup = VtUIMode::WindowFriendProfile())
        popup->ShowFriendProfileWindow(*data->friendInfo);
}

void VtUILayoutFriendSlot::OnButton_WakeUpFriend() {
    const FriendSlotData* data = GetDrawData<FriendSlotData>();
    const NimboFriendInfo* info = data ? data->nimbofriendInfo.get() : nullptr;
    // Without a uuid the friend can't be addressed, so the button does nothing and gives no
    // message.
    if (!info || info->uuid.empty()) return;
    VtPlatformMgr* platform = VtPlatformMgr::Get();
    // A friend who blocks messages is reported in either mode, but a message goes out only in live
    // mode and with a platform object.
    if (!info->IsAllowMsg)
        VtString::MsgBox(Ref_MessageBox::Friend_Wakeup_Failed, {}, info->nickname());
    else if (platform && IsLive())
        platform->OnOrrinFriendWakeUp(info->player3Id(), info->uuid, info->nickname());
}
