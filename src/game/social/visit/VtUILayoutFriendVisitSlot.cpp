/*
 * Fills one face of the strip from the row data attached to it and reacts to taps on it.
 * OnSpawnedDrawItem shows the name and picture from whichever source the row holds, then leaves
 * the icons to UpdateMarks. UpdateMarks reads the row data again itself, so it can also run alone
 * when a heart or dish changes. A tap leads either to a new visit or to a profile request,
 * depending on the source and the current field.
 */
#include "game/social/visit/VtUILayoutFriendVisitSlot.h"

#include "core/tasks/VtTask.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "game/field/objects/ObjectManager.h"
#include "game/social/friends/NimboFriendInfo.h"
#include "game/social/profile/VtRequestProfile.h"
#include "game/social/profile/VtUIFace.h"
#include "game/social/visit/CDVisitInfo.h"
#include "game/social/visit/VtRequestVisit.h"
#include "generated/net/dbplayer.h"
#include "ui/widgets/VtUtilUI.h"

using VtUtil::SetActive;

DESCRIBE(VtUILayoutFriendVisitSlot, VtUILayoutDrawItem, FIELD(NickName), FIELD(Face), FIELD(BookMark), FIELD(Heart),
         FIELD(EatFood), FIELD(LateVisit), FIELD(SquareShield), FIELD(m_OrrinFriendWidget))
HANDLERS(VtUILayoutFriendVisitSlot, HANDLER(OnDrawItemClick))
DESCRIBE(VtUILayoutGuildVisitSlot, VtUILayoutFriendVisitSlot, FIELD(m_GuildMaster))

VtUILayoutFriendVisitSlot::FriendSlotData::FriendSlotData(const VtFriendInfo& info)
    : friendInfo(std::make_shared<VtFriendInfo>(info)) {}

// The order of the checks decides which id wins if more than one source is set. With no source the
// result is empty, and OnDrawItemClick then ignores the tap.
Text VtUILayoutFriendVisitSlot::FriendSlotData::playerId() const {
    if (Channelplayerinfo) return Channelplayerinfo->playerId;
    return friendInfo ? friendInfo->UserId : friendInfoNimbo ? friendInfoNimbo->playerId() : Text("");
}

eVtLayoutSpawnResult VtUILayoutFriendVisitSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    const FriendSlotData* data = GetDrawData<FriendSlotData>();
    if (!data) return eVtLayoutSpawnResult::None;
    SetActive(SquareShield.Get(), data->Channelplayerinfo.has_value());
    // ShowChannelPlayer is virtual, so a guild slot adds its own mark during this call.
    if (data->Channelplayerinfo)
        ShowChannelPlayer(*data->Channelplayerinfo);
    else if (data->friendInfoNimbo)
        UpdateSlotInfo_Nimbo(*data->friendInfoNimbo);
    else if (data->friendInfo)
        UpdateSlotInfo(*data->friendInfo);
    // Needed for channel players too: they have neither kind of friend info, so this hides all
    // five icons on their faces.
    UpdateMarks();
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutFriendVisitSlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    if (Face) Face->Clear();
}

void VtUILayoutFriendVisitSlot::UpdateSlotInfo_Nimbo(const NimboFriendInfo& info) {
    VtUtil::SetLabelText(NickName.Get(), info.nickname());
    if (Face) Face->Show(info);
}

void VtUILayoutFriendVisitSlot::UpdateSlotInfo(const VtFriendInfo& info) {
    VtUtil::SetLabelText(NickName.Get(), info.NickName);
    if (Face) Face->Show(info);
}

void VtUILayoutFriendVisitSlot::ShowChannelPlayer(const ChannelPlayer& player) {
    VtUtil::SetLabelText(NickName.Get(), player.nickname);
    if (Face)
        Face->Show({.playerId = player.playerId,
                    .nickname = player.nickname,
                    .photo = player.profileUrl,
                    .level = player.level});
}

void VtUILayoutGuildVisitSlot::ShowChannelPlayer(const ChannelPlayer& player) {
    VtUILayoutFriendVisitSlot::ShowChannelPlayer(player);
    SetActive(m_GuildMaster.Get(), player.isGuildMaster);
}

void VtUILayoutFriendVisitSlot::UpdateMarks() {
    const FriendSlotData* data = GetDrawData<FriendSlotData>();
    const NimboFriendInfo* player = data ? data->friendInfoNimbo.get() : nullptr;
    const VtFriendInfo* local = data ? data->friendInfo.get() : nullptr;
    // A heart or a dish is shown only for NPCs and followed players.
    const bool isHost = player && (player->npc || player->IsFriend());
    // The developer-mode record counts only when there is no NimboFriendInfo.
    SetActive(BookMark.Get(), player ? player->IsFavorite() : local && local->IsFavorite);
    SetActive(Heart.Get(),
              player ? isHost && player->IsShowHeartIcon() : local && local->IsFriend && local->IsCanGetHeart);
    // isHost is false when player is null, so player is not dereferenced in that case.
    SetActive(EatFood.Get(), isHost && player->IsShowEatFoodIcon());
    // The test of player and local also protects data, which is null only when both of them are.
    SetActive(LateVisit.Get(), (player || local) && data->playerId() == CDVisitInfo::Get()->UserID());
    SetActive(m_OrrinFriendWidget.Get(), player && player->IsOrrinFriend);
}

void VtUILayoutFriendVisitSlot::OnDrawItemClick() {
    const FriendSlotData* data = GetDrawData<FriendSlotData>();
    if (!data || data->playerId().empty()) return;
    const Text playerId = data->playerId();
    const bool isInFriendHome = ObjectManager::GetCurFieldType() == FieldType::FriendHome;
    // The player is already in this home, so a tap on the current host's face does nothing.
    if (data->friendInfoNimbo && playerId == CDVisitInfo::Get()->UserID()) return;
    // For example, a visitor's face tapped in a friend's home starts a visit, while a channel
    // player has neither kind of friend info and gets the profile request.
    if (data->friendInfo || (data->friendInfoNimbo && isInFriendHome))
        VtRequest::UserVisit(playerId, false);
    else
        VtTask::Request(VtRequest::_GetUserProfile(playerId, ""));
}
