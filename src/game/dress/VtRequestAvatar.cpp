/*
 * Sends the player's avatar requests and applies the replies. Each routine holds a PacketWait,
 * pauses briefly, then asks the game server or the local server, depending on IsLive. The two
 * servers use different record types, so most replies have a handler for each, and both end in the
 * same display function. Handlers follow one order: store the new data, rebuild the look from it,
 * then redraw characters and windows.
 */
#include "game/dress/VtRequestAvatar.h"

#include "data/text/VtString.h"
#include "game/analytics/TallyPlayManager.h"
#include "game/analytics/TPRecords.h"
#include "game/channel/VtChannelMgr.h"
#include "game/characters/VtObjectHandler.h"
#include "game/dress/BuffComparison.h"
#include "game/dress/CDAvatarPreset.h"
#include "game/dress/CDChar.h"
#include "game/dress/preset/VtUIWindowAvatarPreset.h"
#include "game/dress/room/VtUIWindowDressRoom.h"
#include "game/edit/CDEditMode.h"
#include "game/edit/rooms/VtUIWindowRoomNameEdit.h"
#include "game/field/objects/ObjectManager.h"
#include "game/items/CDInventory.h"
#include "game/items/VtUIWindowInvenExpandResult.h"
#include "game/pet/expedition/CDVoyage.h"
#include "game/pet/expedition/VtUIWindowVoyageMain.h"
#include "game/player/CDProfile.h"
#include "game/player/Wallets.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/net/dbplayer.h"
#include "generated/net/items.h"
#include "generated/net/localitems.h"
#include "generated/net/player.h"
#include "ui/window/VtUIMode.h"

namespace {

// The pause between taking the PacketWait and sending the request.
constexpr double SendDelay = 0.5, ListSendDelay = 0.2;  // seconds

CDAvatarPreset& Presets() { return *CDAvatarPreset::Get(); }

// All avatars go into the presets, but only the one in use is also copied to me.Avatar, from which
// the look is built.
void SetAvatar(CDUser& me, const UserAvatar& avatar) {
    Presets().SetAvatar(avatar);
    if (avatar.isUse) me.Avatar->SetByDB(&avatar);
}

void SetAvatar(CDUser& me, const VtDBAvatar& avatar) {
    Presets().SetAvatar(avatar);
    if (avatar.IsUse) me.Avatar->SetByDB(avatar);
}

// Rebuilds the player's look from the avatar in use and its items.
void RebuildLook(CDUser& me) {
    // The items are looked up by the id of me.Avatar, so the avatar and the items' avatar ids must
    // be up to date before this call.
    me.Char->SetByDB(me.Avatar.get(), me.Inventory->GetUniqItemByAvatarID(me.Avatar->AvatarId));
    me.Inventory->UpdateUniqueSlotCountInfo();
}

void RedrawPlayer(CDUser& me) {
    VtObjectHandler::InitObjectAll(VtObjectHandler::eDisplay::MyChar);
    me.LateUpdateEffectBuff();
}

void RedrawPresets() {
    if (VtUIWindowAvatarPreset* window = VtUIMode::WindowAvatarPreset().IfShown()) window->ReflashInfo();
}

// `changedCharId` tells the dressing room whether the avatar now has another character, not just
// other clothes.
void RedrawWindows(bool changedCharId) {
    RedrawPresets();
    if (VtUIWindowDressRoom* room = VtUIMode::WindowDressRoom().IfShown()) room->UpdatePreviewChar(changedCharId);
}

// OnResGetAvatarList and OnResAvatarNameChange handle the replies of both the game server and the local server.
template <class RES>
void OnResGetAvatarList(CDUser&, const RES& res) {
    // The new list must be in place before the voyage data and the two windows are updated.
    Presets().SetList(res.userAvatarList);
    CDVoyage::Get()->UpdateVoyageAvatar();
    if (VtUIWindowAvatarPreset* window = VtUIMode::WindowAvatarPreset().IfShown()) window->UpdateInfo();
    if (VtUIWindowVoyageMain* voyage = VtUIMode::WindowVoyageMain().IfShown()) voyage->UpdateInfo();
}

template <class RES>
void OnResAvatarNameChange(CDUser& me, const RES& res) {
    // A new name doesn't affect the look, so only the preset window is redrawn.
    if (!res.userAvatar) return;
    SetAvatar(me, *res.userAvatar);
    RedrawPresets();
}

void ShowChangedAvatar(CDUser& me) {
    // RebuildLook overwrites me.Char, so the old id has to be read first for the comparison below.
    const int32_t oldCharId = me.Char->Char_ID();
    RebuildLook(me);
    RedrawPlayer(me);
    RedrawWindows(me.Char->Char_ID() != oldCharId);
    if (VtUIWindowAvatarPreset* window = VtUIMode::WindowAvatarPreset().IfShown())
        window->OnSwitched(me.Avatar->AvatarId);
    // Sent after RebuildLook, when me.Char already has the new look.
    VtRequest::SendLookToChannel();
    VtString::MsgBox(Ref_MessageBox::AvatarInventory_Preset_Change);
}

void OnResCharChange_Nimbo(CDUser& me, const CharChangeRes& res) {
    if (!res.modifiedUserAvatarInfo) return;
    // All records are stored before anything is shown. The one marked as in use replaces
    // me.Avatar, wherever it comes in the sequence.
    for (const auto& [id, avatar] : res.modifiedUserAvatarInfo->updated) SetAvatar(me, avatar);
    ShowChangedAvatar(me);
}

void OnResCharChange_Client(CDUser& me, const RES_CHAR_CHANGE& res) {
    for (const VtDBAvatar& avatar : res.modifiedUserAvatarInfo) SetAvatar(me, avatar);
    ShowChangedAvatar(me);
}

// `avatarId` is 0 if the reply had no avatar. The new avatar must already be in the presets,
// because it is looked up there by its id.
void ShowNewAvatar(int32_t avatarId) {
    if (VtUIWindowDressRoom* room = VtUIMode::WindowDressRoom()) room->LeaveAvatarPreset(true);
    VtUIWindow::CloseWindow(VtUIMode::WindowRoomNameEdit().IfShown());
    VtUIWindow::ShowWindow(VtUIMode::WindowAvatarPreset().Get());
    const CDAvatarPreset::Avatar added = Presets().GetAvatar(avatarId);
    if (VtUIWindowInvenExpandResult* result = VtUIMode::WindowInventoryExpandResult())
        result->OpenAvatarStorage(added.get());
}

void OnResAvatarSlotExpand_Nimbo(CDUser& me, const AvatarSlotExpandRes& res) {
    // The result of SetWallets is needed for the tally record below, so the wallets are set first.
    const UserMoney adjustMoney = SetWallets(me, res.userMoney);
    me.LateUpdateInfo();
    if (res.userAvatar) {
        TallyPlayManager::Instance().TPStashZone_ExpandAvatarSlot(*res.userAvatar, adjustMoney);
        Presets().AddAvatar(*res.userAvatar);
    }
    ShowNewAvatar(res.userAvatar ? res.userAvatar->avatarId : 0);
}

void OnResAvatarSlotExpand_Client(CDUser& me, const RES_AVATAR_SLOT_EXPAND& res) {
    // The reply brings a whole profile instead of just the money. Edit mode has its own copy,
    // which gets the same data so that the two don't differ.
    me.Profile->SetByDB(res.Profile);
    CDEditMode::Get()->EditProfile->SetByDB(res.Profile);
    me.LateUpdateInfo();
    if (res.userAvatar) Presets().AddAvatar(*res.userAvatar);
    ShowNewAvatar(res.userAvatar ? res.userAvatar->AvatarId : 0);
}

void ShowUndressed() {
    CDVoyage::Get()->UpdateVoyageAvatar();
    // Undressing leaves the character id as it is, hence false.
    RedrawWindows(false);
    VtString::MsgBox(Ref_MessageBox::AvatarInventory_Undress_Success);
}

void OnResUnequipAllAvatarEquipedItem_Nimbo(CDUser& me, const UnequipAllAvatarEquipedItemRes& res,
                                            bool IsCurAvatarChanged) {
    TPEquipItemModifiedInfo changedItems;
    changedItems.SetByDB(res);
    // Must be read before the items change and RebuildLook runs. Afterwards, me.Char no longer has
    // the old buffs to compare with.
    const BuffValues before = GetWornBuffs(*me.Char);
    if (res.modifiedUserDressroomItemInfo)
        for (const auto& [key, record] : res.modifiedUserDressroomItemInfo->updated)
            if (const CDInventory::Unique item = me.Inventory->GetUniqItemByUniqueKey(key)) item->SetByDB(record);
    RebuildLook(me);

    TPBuffModifiedInfo changedBuffs;
    // For an avatar that isn't in use, the player's look and buffs stay the same. There is then
    // nothing to redraw or to tell the channel, and the tally gets null for the buffs.
    if (IsCurAvatarChanged) {
        RedrawPlayer(me);
        VtRequest::SendLookToChannel();
        changedBuffs.SetModifiedInfo(before, GetWornBuffs(*me.Char));
    }
    TallyPlayManager::Instance().TPStashZone_EquipItemChanged(changedItems,
                                                              IsCurAvatarChanged ? &changedBuffs : nullptr);
    ShowUndressed();
}

void OnResUnequipAllAvatarEquipedItem_Client(CDUser& me, const RES_UNEQUIP_ALL_AVATAR_EQUIPED_ITEM& res,
                                             bool IsCurAvatarChanged) {
    // This reply lists only the items' keys. With avatar id 0, an item no longer belongs to the
    // avatar when RebuildLook collects the avatar's items.
    for (const int64_t key : res.changedItemUniqueKeys) me.Inventory->SetUniqItemAvatarId(key, 0);
    RebuildLook(me);
    if (IsCurAvatarChanged) RedrawPlayer(me);
    ShowUndressed();
}

}  // namespace

Routine VtRequest::_GetAvatarList() {
    // `wait` is a local of the routine, so it lasts through the pause and the request until the
    // routine ends. The same holds for the routines below.
    PacketWait wait(eVtLock::CheckOnce);
    co_await Seconds(ListSendDelay);
    if (IsLive())
        co_await VtNetwork::RequestNimbo(GetAvatarListReq(), OnSuccess(OnResGetAvatarList<GetAvatarListRes>));
    else
        co_await VtNetwork::Request(REQ_GET_AVATAR_LIST(), OnSuccess(OnResGetAvatarList<RES_GET_AVATAR_LIST>));
}

// Nothing changes locally when the request is sent. The switch happens when the reply's handler
// stores the avatars.
Routine VtRequest::_CharChange(int32_t avatarId) {
    PacketWait wait(eVtLock::CheckOnce);
    co_await Seconds(SendDelay);
    if (IsLive()) {
        CharChangeReq req;
        req.avatarId = avatarId;
        co_await VtNetwork::RequestNimbo(req, OnSuccess(OnResCharChange_Nimbo));
    } else {
        REQ_CHAR_CHANGE req;
        req.avatarId = avatarId;
        co_await VtNetwork::Request(req, OnSuccess(OnResCharChange_Client));
    }
}

// The name is passed by value, because the routine still needs it after the pause, when the
// caller's string may be gone.
Routine VtRequest::_AvatarNameChange(int32_t avatarId, std::string avatarName) {
    PacketWait wait(eVtLock::CheckOnce);
    co_await Seconds(SendDelay);
    if (IsLive()) {
        AvatarNameChangeReq req;
        req.avatarId = avatarId;
        req.avatarName = avatarName;
        co_await VtNetwork::RequestNimbo(req, OnSuccess(OnResAvatarNameChange<AvatarNameChangeRes>));
    } else {
        REQ_AVATAR_NAME_CHANGE req;
        req.avatarId = avatarId;
        req.avatarName = avatarName;
        co_await VtNetwork::Request(req, OnSuccess(OnResAvatarNameChange<RES_AVATAR_NAME_CHANGE>));
    }
}

// The shared pointer keeps the avatar alive during the pause. It must not be null, as it is cloned
// without a check.
Routine VtRequest::_AvatarSlotExpand(std::shared_ptr<CDAvatar> cdAvatar) {
    PacketWait wait(eVtLock::CheckOnce);
    co_await Seconds(SendDelay);
    if (IsLive()) {
        AvatarSlotExpandReq req;
        req.userAvatar = cdAvatar->Clone_Nimbo();
        co_await VtNetwork::RequestNimbo(req, KeepIfUnsent(OnSuccess(OnResAvatarSlotExpand_Nimbo)));
    } else {
        REQ_AVATAR_SLOT_EXPAND req;
        req.userAvatar = cdAvatar->Clone_Client();
        co_await VtNetwork::Request(req, OnSuccess(OnResAvatarSlotExpand_Client));
    }
}

Routine VtRequest::_UnequipAllAvatarEquipedItem(int32_t avatarId) {
    PacketWait wait(eVtLock::CheckOnce);
    co_await Seconds(SendDelay);
    // Determined before sending and handed to the reply's handler, which thus learns whether the
    // avatar was in use at this moment. Without a user, it is false.
    const bool isInUse = CDUser::Mine() && CDUser::Mine()->Avatar->AvatarId == avatarId;
    if (IsLive()) {
        UnequipAllAvatarEquipedItemReq req;
        req.avatarId = avatarId;
        co_await VtNetwork::RequestNimbo(req, OnSuccess(OnResUnequipAllAvatarEquipedItem_Nimbo, isInUse));
    } else {
        REQ_UNEQUIP_ALL_AVATAR_EQUIPED_ITEM req;
        req.avatarId = avatarId;
        co_await VtNetwork::Request(req, OnSuccess(OnResUnequipAllAvatarEquipedItem_Client, isInUse));
    }
}

// Does nothing if there is no current channel. Call it after the look has been rebuilt.
void VtRequest::SendLookToChannel() {
    if (VtChannelMgr* channel = VtChannelMgr::Current()) channel->DressChange_ModifyPlayer2Req();
}
