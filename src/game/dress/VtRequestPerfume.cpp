/*
 * Sends the requests that use, remove and expire perfumes, and brings the player's data and the
 * open windows up to date from the replies. Each routine chooses between the game server's
 * protocol and the developer mode's with IsLive. The two protocols answer with different types, so
 * each has its own thin handler, and both handlers end in the same display function. The handlers
 * store the new perfumes first and refresh the windows afterwards, so that the windows read the
 * new state.
 */
#include "game/dress/VtRequestPerfume.h"

#include "game/channel/VtChannelMgr.h"
#include "game/craft/VtUIWindowCraftingMake.h"
#include "game/dress/CDPerfume.h"
#include "game/dress/perfume/VtUIWindowPerfumeChange.h"
#include "game/dress/room/VtUIWindowDressRoom.h"
#include "game/farm/CDFarmData.h"
#include "game/items/CDInventory.h"
#include "game/items/TellAboutItem.h"
#include "game/items/VtUIWindowInventory.h"
#include "game/quest/board/VtUIWindowRequest.h"
#include "game/quest/board/VtUIWindowRequestInfo.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "game/social/profile/VtUIWindowPopupProfileBuffTooltip.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/net/dbitems.h"
#include "generated/net/items.h"
#include "generated/net/localitems.h"
#include "ui/window/VtUIMode.h"

namespace {

// The pause between locking the screen and sending the request. _ExpiredPerfume has no lock and
// sends at once.
constexpr double SendDelay = 0.5;  // seconds

// Frees a slot while a request replaces the perfume in it. If the request fails, the slot gets its old perfume back.
class ReplacedSlot {
public:
    // Without a player, or with an id of 0 or less, no slot is looked up, and the destructor has
    // nothing to restore.
    explicit ReplacedSlot(int32_t itemId) {
        if (CDUser* me = CDUser::Mine(); me && itemId > 0) slot = me->Perfume->FindPerfume(itemId);
        if (slot) slot->CurrentStatus = CDPerfumeSlot::eStatus::RemoveByClient;
    }
    ~ReplacedSlot() {
        // RemoveByClient is the mark that the constructor left. Any other status means that the
        // slot has been changed since, and writing Used would overwrite that newer state.
        if (!slot || slot->CurrentStatus != CDPerfumeSlot::eStatus::RemoveByClient) return;
        slot->CurrentStatus = CDPerfumeSlot::eStatus::Used;
        slot->UpdateStatus();
    }

private:
    CDPerfume::Slot slot;
};

// Takes the game server's dictionary of buffs, while the overload below takes the developer mode's
// boxed record. The type of the reply's field decides which one runs. Both store the perfumes
// before they ask for the buffs and the info to be updated.
void SetPerfumes(CDUser& me, const Dict<int32_t, UserItemConsumingBuff>& perfumes) {
    me.Perfume->SetByDB(perfumes);
    me.LateUpdateEffectBuff();
    me.LateUpdateInfo();
    VtChannelMgr::ShowChangesToOthers();
}

void SetPerfumes(CDUser& me, const Box<VtDBPerfume>& perfumes) {
    me.SetPerfumeByDB(perfumes);
    me.LateUpdateEffectBuff();
    me.LateUpdateInfo();
}

// Call this after the inventory has been updated, because an open bag refreshes its slots here.
void ShowUsed(int32_t itemId) {
    TellAboutItem(Ref_MessageBox::UseItemUse_Noti, itemId);
    if (VtUIWindowInventory* bag = VtUIMode::WindowInventory().IfShown()) bag->UpdateSlotInfo(true);
}

// Refreshes the request board, since the player's buffs change the rewards on it.
void RefreshRequestBoard() {
    if (VtUIWindowRequest* board = VtUIMode::WindowRequestMain().IfShown()) board->SetByUpdateList(true);
    if (VtUIWindowRequestInfo* info = VtUIMode::WindowRequestInfo().IfShown()) info->ShowWindowForce();
}

void ShowRemoved(int32_t itemId) {
    TellAboutItem(Ref_MessageBox::UseItemRemove_Noti, itemId);
    RefreshRequestBoard();
}

void OnResUsePerfume_Nimbo(CDUser& me, const UseItemBuffRes& res, int32_t itemId) {
    me.Inventory->SetByModifiedInfo(res.stackItemInfo.Get());
    SetPerfumes(me, res.itemConsumingBuffInfo);
    ShowUsed(itemId);
}

void OnResUsePerfume_Client(CDUser& me, const RES_USE_PERFUME& res, int32_t itemId) {
    me.Inventory->SetByModifiedInfo(res.InventoryModifiedInfo.Get(), me.PostBox.get());
    SetPerfumes(me, res.Perfume);
    ShowUsed(itemId);
}

void OnResRemovePerfume_Nimbo(CDUser& me, const RemoveItemBuffRes& res, int32_t itemId) {
    SetPerfumes(me, res.itemConsumingBuffInfo);
    ShowRemoved(itemId);
}

void OnResRemovePerfume_Client(CDUser& me, const RES_REMOVE_PERFUME& res, int32_t itemId) {
    SetPerfumes(me, res.Perfume);
    ShowRemoved(itemId);
}

// Refreshes what may still count the expired perfume's buffs. It must run after SetPerfumes.
// Windows that aren't shown are skipped, but the farm data is updated in any case.
void ShowExpired() {
    RefreshRequestBoard();
    if (VtUIWindowPerfumeChange* change = VtUIMode::WindowPerfumeChange().IfShown()) change->TakeFreeSlot();
    if (VtUIWindowPopupProfileBuffTooltip* list = VtUIMode::WindowProfileBuffTooltip().IfShown()) list->UpdateList();
    // Removes the expired perfume's effect and buffs from the dress room.
    if (VtUIWindowDressRoom* room = VtUIMode::WindowDressRoom().IfShown()) {
        room->UpdateCharacterEffectBuff();
        room->EditEquipBuffValue();
    }
    if (VtUIWindowCraftingMake* make = VtUIMode::WindowCraftingMake().IfShown()) make->UpdateValues();
    CDFarmData::Get()->UpdateFarmData();
}

// NoticeExpired has to come before SetPerfumes, which replaces the perfumes with the reply's list.
// Afterwards, the expired ones could no longer be found there.
void OnResExpiredPerfume_Nimbo(CDUser& me, const DisplayItemBuffExpiredRes& res) {
    me.Perfume->NoticeExpired();
    SetPerfumes(me, res.itemConsumingBuffInfo);
    ShowExpired();
}

void OnResExpiredPerfume_Client(CDUser& me, const RES_EXPIRED_PERFUME& res) {
    me.Perfume->NoticeExpired();
    SetPerfumes(me, res.Perfume);
    ShowExpired();
}

}  // namespace

// The coroutine keeps `replaced` alive across both waits, so the old perfume's slot stays free
// until the request has ended. For example, a removeItemId of 502 marks the slot of perfume 502 as
// RemoveByClient. If the request fails, the mark is still there at the end, and the slot goes back
// to Used. A removeItemId of 0 marks nothing.
Routine VtRequest::_UsePerfume(int32_t itemId, int32_t removeItemId) {
    const ReplacedSlot replaced(removeItemId);
    PacketWait wait(eVtLock::CheckOnce);
    co_await Seconds(SendDelay);
    if (IsLive()) {
        UseItemBuffReq req;
        req.itemId = itemId;
        req.removeItemId = removeItemId;
        co_await VtNetwork::RequestNimbo(req, OnSuccess(OnResUsePerfume_Nimbo, itemId));
    } else {
        REQ_USE_PERFUME req;
        req.ItemId = itemId;
        req.RemoveItemId = removeItemId;
        co_await VtNetwork::Request(req, OnSuccess(OnResUsePerfume_Client, itemId));
    }
}

// Needs no ReplacedSlot: the worn perfume keeps its status until the reply's list replaces it, so
// a failed request leaves nothing to undo.
Routine VtRequest::_RemovePerfume(int32_t itemId) {
    PacketWait wait(eVtLock::CheckOnce);
    co_await Seconds(SendDelay);
    if (IsLive()) {
        RemoveItemBuffReq req;
        req.itemId = itemId;
        co_await VtNetwork::RequestNimbo(req, OnSuccess(OnResRemovePerfume_Nimbo, itemId));
    } else {
        REQ_REMOVE_PERFUME req;
        req.itemId = itemId;
        co_await VtNetwork::Request(req, OnSuccess(OnResRemovePerfume_Client, itemId));
    }
}

// A timer sends this request, perhaps while the player is busy. So there is no PacketWait, which would lock the screen.
Routine VtRequest::_ExpiredPerfume() {
    // The request names no perfumes. The list in the reply alone decides which ones are left.
    if (IsLive())
        co_await VtNetwork::RequestNimbo(DisplayItemBuffExpiredReq(), OnSuccess(OnResExpiredPerfume_Nimbo));
    else
        co_await VtNetwork::Request(REQ_EXPIRED_PERFUME(), OnSuccess(OnResExpiredPerfume_Client));
}
