/*
 * Sends the room requests and applies the replies to the player's data. The requests are
 * coroutines that send one of two message types, depending on IsLive, and both replies lead to the
 * same kind of update. The handlers change CDUser first and refresh the windows afterwards,
 * because the windows draw from that data. An upgrade instead keeps its reply until the progress
 * bar is full.
 */
#include "game/edit/rooms/VtRequestRoom.h"

#include "game/analytics/TallyPlayManager.h"
#include "game/craft/VtUIWindowCraftingLoading.h"
#include "game/edit/CDEditMode.h"
#include "game/edit/CDRoomInfo.h"
#include "game/edit/rooms/RoomOffer.h"
#include "game/edit/rooms/VtUIWindowRoomList.h"
#include "game/edit/WorkingBar.h"
#include "game/edit/zones/CDUIZoneOpen.h"
#include "game/field/model/CDField.h"
#include "game/items/VtUIWindowInvenExpandResult.h"
#include "game/player/CDHome.h"
#include "game/player/CDProfile.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "game/startup/screens/VtUIWindowRoomSwapLoading.h"
#include "game/startup/VtGlobalUserMgr.h"
#include "generated/data/DBC_FieldList.h"
#include "generated/data/DBC_ShopGoods.h"
#include "generated/net/dbhome.h"
#include "generated/net/field.h"
#include "generated/net/localhome.h"
#include "generated/net/player.h"
#include "generated/net/shop.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/window/VtUIMode.h"

namespace {

bool MayChangeRooms() { return CDUser::Mine() && !CDEditMode::Get()->IsEditMode(); }

void RefreshOwnedRooms() {
    if (VtUIWindowRoomList* list = VtUIMode::WindowRoomList().IfShown()) list->RefreshHavInfos();
}

// The tag is stored even while the list is closed, and comes before the refresh because the slots
// ask for it when they are drawn.
void AnnounceNewRoom(int32_t uniqueKey, int32_t fieldId) {
    VtUIWindowRoomList::AddNewTag(uniqueKey);
    if (VtUIWindowRoomList* list = VtUIMode::WindowRoomList().IfShown()) list->RefreshBuyInfos();
    if (VtUIWindowInvenExpandResult* popup = VtUIMode::WindowInventoryExpandResult()) popup->OpenRoom(fieldId);
}

void OnRes_RoomBuy_Nimbo(CDUser& me, const BuyFieldRes& res) {
    // Taken before UpdateRoomBuy applies the reply, so that it is worked out against the balance
    // from before the purchase.
    const UserMoney adjustMoney = me.Profile->GetAdjustValue(res.userMoney);
    me.UpdateRoomBuy(res);
    TallyPlayManager::Instance().TPStashZone_BuyRoom(res.fieldId, adjustMoney);
    if (res.field) AnnounceNewRoom(res.field->fieldSeq, res.fieldId);
}

void OnRes_RoomBuy_Client(CDUser& me, const RES_ROOM_ADD& res) {
    me.UpdateRoomBuy(res);
    if (res.m_dbRoomInfo) AnnounceNewRoom(res.m_dbRoomInfo->Field_UniqueKey, res.m_dbRoomInfo->Field_ID);
}

// A template, since the two servers answer with different types. Taking the lock hands it to the
// loading window, so input stays blocked after _Room_Swap has ended. If there is no window, the
// lock stays with _Room_Swap.
template <class RES>
void OnRes_RoomSwap(CDUser& me, const RES& res, int32_t roomFieldId, const ScreenLock::Offer& lock) {
    me.UpdateRoomSwap(res);
    if (VtUIWindowRoomSwapLoading* window = VtUIMode::WindowRoomSwapLoading())
        window->ShowRoomSwapLoading(roomFieldId, lock.Take());
}

void Rename(CDUser& me, int32_t uniqueKey, const std::string& name) {
    if (const CDHome::RoomInfo room = me.Home->GetRoomInfoByUniqueKey(uniqueKey)) room->SetRoomName(name);
    RefreshOwnedRooms();
}

eCommonResponse OnRes_RoomSetName_Nimbo(Ref_CmdResult cmdResult, const FieldNameChangeRes& res,
                                        const std::string& name) {
    // An unchanged name isn't an error for the player, so this result skips the common handling of
    // failures.
    if (cmdResult == Ref_CmdResult::CURRENT_FIELDNAME_SAME) return eCommonResponse::PassThrough;
    if (cmdResult != Ref_CmdResult::SUCCESS || !CDUser::Mine()) return eCommonResponse::NextExecute;
    // The name comes from the request, and the reply only tells which field it belongs to.
    Rename(*CDUser::Mine(), res.fieldSeq, name);
    return eCommonResponse::PassThrough;
}

void OnRes_RoomSetName_Client(CDUser& me, const RES_ROOM_SETNAME& res, std::string name) {
    if (res.Roominfo) Rename(me, res.Roominfo->Field_UniqueKey, name);
}

}  // namespace

Routine VtRequest::_Room_Buy(Row<DBC_ShopGoods> goods, Row<DBC_FieldList> field) {
    if (!MayChangeRooms() || !goods || !field) co_return;
    // Worked out anew, since the number of rooms or the balance may have changed while the player
    // was confirming the purchase.
    const RoomOffer offer(*field);
    if (!offer.CheckPurchase()) co_return;
    // Held across the wait for the reply, until the coroutine ends. It comes after the checks, so
    // a refused purchase doesn't take it.
    const VtUIInputLock lock(eVtLock::_RoomBuy);
    if (IsLive()) {
        BuyFieldReq req;
        req.shopId = goods->ShopID;
        req.fieldId = field->FieldId;
        req.totalFieldPrice = offer.price;
        co_await VtNetwork::RequestNimbo(req, OnSuccess(OnRes_RoomBuy_Nimbo));
    } else {
        REQ_ROOM_ADD req;
        req.m_fieldID = field->FieldId;
        co_await VtNetwork::Request(req, OnSuccess(OnRes_RoomBuy_Client));
    }
}

Routine VtRequest::_Room_Swap(std::shared_ptr<CDRoomInfo> roominfo, std::shared_ptr<CDField> velmoraField) {
    if (!MayChangeRooms() || !roominfo || !velmoraField) co_return;
    const VtUIInputLock lock(eVtLock::_RoomSwap);
    if (VtGlobalUserMgr* users = VtGlobalUserMgr::Get()) users->DespawnEveryNPCs();
    if (IsLive()) {
        SwapZoneReq req;
        req.roomFieldSeq = roominfo->Field_UniqueKey;
        req.fieldSeq = velmoraField->Field_UniqueKey;
        // ForHandler lets the reply's handler pass the lock on to the loading window.
        co_await VtNetwork::RequestNimbo(req,
                                         OnSuccess(OnRes_RoomSwap<SwapZoneRes>, roominfo->Field_ID, lock.ForHandler()));
    } else {
        REQ_ROOM_SWAP req;
        req.m_room = roominfo->Field_UniqueKey;
        co_await VtNetwork::Request(req,
                                    OnSuccess(OnRes_RoomSwap<RES_ROOM_SWAP>, roominfo->Field_ID, lock.ForHandler()));
    }
}

Routine VtRequest::_Room_Upgrade(std::shared_ptr<CDRoomInfo> roominfo) {
    if (!MayChangeRooms() || !roominfo || !roominfo->FieldData()) co_return;
    if (VtUIWindowCraftingLoading* bar = VtUIMode::WindowCraftingLoading())
        bar->ShowRoomUpgradeLoadingWindow(roominfo->FieldData());
    // Has to come before UpdateRoomUpgrade, while roominfo still describes the room as it was.
    CDUIZoneOpen::Get()->SetRoomUpgrade(*roominfo);

    // One box for each message type, of which at most one gets filled. The handler shares
    // ownership of its box, so the reply outlives the handler.
    const auto live = std::make_shared<Box<FieldUpgradeRes>>();
    const auto local = std::make_shared<Box<RES_ROOM_UPGRADE>>();
    if (IsLive()) {
        FieldUpgradeReq req;
        req.fieldSeq = roominfo->Field_UniqueKey;
        co_await VtNetwork::RequestNimbo(req, KeepReply(live));
    } else {
        REQ_ROOM_UPGRADE req;
        req.m_RoomFieldUniqueKey = roominfo->Field_UniqueKey;
        co_await VtNetwork::Request(req, KeepReply(local));
    }
    // Two empty boxes mean that the request failed. KeepReply has left the failure to the common
    // handling, so only the bar has to go.
    if (!*live && !*local) co_return VtUIWindowCraftingLoading::Close();

    // The new level is applied only when the bar is full. Otherwise it could show up while the bar
    // is still running.
    co_await VtUIWindowCraftingLoading::_Finish();
    // The user is fetched again, since the one from the start may be gone after the two waits.
    if (CDUser* me = CDUser::Mine()) {
        *live ? me->UpdateRoomUpgrade(**live) : me->UpdateRoomUpgrade(**local);
        me->UpdateRoomDeconInfo();
    }
    RefreshOwnedRooms();
    ShowWorkResult();
}

Routine VtRequest::_Room_SetName(int32_t roomFieldUniqueKey, std::string roomName) {
    const PacketWait wait(eVtLock::CheckOnce);
    if (IsLive()) {
        FieldNameChangeReq req;
        req.fieldSeq = roomFieldUniqueKey;
        req.fieldName = roomName;
        // Not wrapped in OnSuccess, because this handler has to see the result code for an
        // unchanged name.
        co_await VtNetwork::RequestNimbo(req, {OnRes_RoomSetName_Nimbo, roomName});
    } else {
        REQ_ROOM_SETNAME req;
        req.m_roomFieldUniqueKey = roomFieldUniqueKey;
        req.m_roomName = roomName;
        co_await VtNetwork::Request(req, OnSuccess(OnRes_RoomSetName_Client, roomName));
    }
}
