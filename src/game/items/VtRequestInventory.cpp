/*
 * Sells and uses the player's items, and buys more slots for the bag and the dress room. Each
 * request is a coroutine that builds a packet and waits for the reply. IsLive decides between two
 * sets of packets, and a handler for each reply brings both to the same result. The handlers first
 * change the data in CDUser, namely the inventory and the money, and then refresh the windows that
 * are open, because the windows read that data. The edit mode's copy of the inventory has to
 * follow each change of size.
 */
#include "game/items/VtRequestInventory.h"

#include "data/text/VtString.h"
#include "game/analytics/TallyPlayManager.h"
#include "game/dress/room/VtUIWindowDressRoom.h"
#include "game/edit/CDEditMode.h"
#include "game/edit/CDEditModeInventory.h"
#include "game/guild/hall/VtUIWindowGuildInventory.h"
#include "game/hud/RewardFlight.h"
#include "game/items/CDInventory.h"
#include "game/items/CDItemInfo.h"
#include "game/items/ItemsChanged.h"
#include "game/items/VtUIWindowInvenExpandResult.h"
#include "game/items/VtUIWindowInventory.h"
#include "game/items/VtUIWindowItemInfo.h"
#include "game/items/VtUIWindowPopupItemSell.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/player/Wallets.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtWindowType.h"
#include "generated/enums/Ref_CmdResult.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/net/items.h"
#include "generated/net/localitems.h"
#include "generated/net/player.h"
#include "generated/net/shop.h"
#include "net/VtCommandFunction.h"
#include "ui/window/VtUIGlobalWindowMgr.h"
#include "ui/window/VtUIMode.h"

using VtRequest::OwnedItem;

namespace {

// Creates the reply handler for buying more slots. The server answers `noNeed` if there are no more to buy.
template <class RES>
VtNimboEvent<RES> OnExpanded(Ref_CmdResult noNeed, void (*apply)(CDUser&, const RES&)) {
    // The lambda holds copies of both values, since the reply arrives after this function has
    // returned. The `noNeed` result is caught before the usual handler sees it, so the player gets
    // one specific message and `apply` isn't run.
    return [noNeed, handler = VtRequest::OnSuccessOrOffline(apply)](Ref_CmdResult cmdResult, RES& res) {
        if (cmdResult != noNeed) return handler.call(cmdResult, &res, nullptr);
        VtString::MsgBox(Ref_MessageBox::Expand_Failed);
        return eCommonResponse::PassThrough;
    };
}

void CloseWindows(std::initializer_list<eVtWindowType> types) {
    VtUIGlobalWindowMgr* windows = VtUIGlobalWindowMgr::Get();
    for (const eVtWindowType type : types)
        if (windows && windows->IsShowWindow(type)) windows->ShowWindow(type, false);
}

// Updates the windows after an item was sold or used. If that stack or piece of clothing is gone, closes the item's
// windows.
void ShowWhatIsLeft(const CDInventory& inventory, const OwnedItem& item, bool keepScroll) {
    // Call this after the inventory has been updated, because it looks up what remains. `item`
    // describes the stack or piece as it was when the request was sent.
    VtUtil::UpdateUIByChange();
    if (VtUIWindowInventory* bag = VtUIMode::WindowInventory().IfShown()) bag->UpdateSlotInfo(keepScroll);
    const Row<DBC_ItemData> shown = CDItemInfo::Get()->CurrentItemData();
    VtUIWindowItemInfo* info = VtUIMode::WindowItemInfo().IfShown();
    // If the window meanwhile shows another item, its count and popups must stay as they are. If
    // the window isn't shown, the code goes on, because the popups closed below can be open
    // without it.
    if (info && shown != DBC_ItemData::GetData(item.itemId, false)) return;
    // A piece of clothing has a unique key and no stack, so it always counts as gone. A stack is
    // looked up by its client key: after a sale of 3 out of 10 it is still found, and the count
    // shown becomes 7.
    if (const CDInventory::Stack stack = item.uniqueKey ? nullptr : inventory.GetStackItem(item.stackClientKey)) {
        CDItemInfo::Get()->UpdateItemSlotCount(stack->Item_Count());
        if (info) info->UpdateRecipeCounts();
    } else {
        CloseWindows(
            {eVtWindowType::invenroty_popup_info, eVtWindowType::invenroty_popup_recipe, eVtWindowType::Treasurebox});
    }
}

// The common end of both sale handlers. They must have updated the money and the inventory before
// they call it.
void ShowSale(CDUser& player, const OwnedItem& item, RewardFlight proceeds) {
    ShowWhatIsLeft(*player.Inventory, item, true);
    if (VtUIWindowPopupItemSell* popup = VtUIMode::WindowItemSell().IfShown()) {
        // The popup gets the proceeds before it closes. If the popup is no longer shown, the
        // proceeds aren't displayed, but the player's money has already been updated.
        popup->DisplayResultObj(std::move(proceeds));
        popup->CloseWindow();
    }
    if (VtUIWindowDressRoom* dressRoom = VtUIMode::WindowDressRoom().IfShown()) dressRoom->UpdateDressItemList();
    player.LateUpdateInfo();
}

void Res_ItemSell_Nimbo(CDUser& player, const SellItemRes& res, OwnedItem item, SellItemReq req) {
    // The reply holds the new balance, not the gain, so the difference must be taken before
    // SetByDB stores that balance. With 500 gold before and 620 in the reply, the gain is 120.
    // Taken afterwards, it would be 0.
    const UserMoney gained = player.Profile->GetAdjustValue(res.money);
    RewardFlight proceeds;
    proceeds.Add(gained);
    player.Profile->SetByDB(res.money);
    TallyPlayManager::Instance().TPStashWarehouse_ItemSell(req, res, gained);
    player.Inventory->UpateRemoveStackItems(res.sellStackItems);
    player.Inventory->UpateRemoveUniqueItems(res.sellUniqItems);
    ShowSale(player, item, std::move(proceeds));
}

// Here the reply holds the amounts to add, so they serve both as the proceeds to display and as
// the change to the profile.
void Res_ItemSell_Client(CDUser& player, const Res_ItemSell& res, OwnedItem item) {
    RewardFlight proceeds;
    proceeds.Add(
        UserMoney{.gold = res.addGold, .heart = res.addHeart, .cashFree = res.addFreeCash, .cashPay = res.addPayCash});
    // The order of the arguments differs from the order of the fields in UserMoney: both kinds of
    // cash come before the hearts.
    player.Profile->AddPrice(res.addGold, res.addFreeCash, res.addPayCash, 0, res.addHeart);
    player.Inventory->UpdateRemoveItems(res.sellStackItems, res.sellUniqItems);
    ShowSale(player, item, std::move(proceeds));
}

// Unlike a sale, this passes false for keepScroll when the bag is refreshed.
void Res_ItemUse(CDUser& player, const RES_ITEM_USE& res, OwnedItem item) {
    player.Inventory->UpdateUseItems(res.UseItemDict, res.UseUniqItemDict);
    ShowWhatIsLeft(*player.Inventory, item, false);
}

// Sets the bag's size. The edit mode has its own copy of the inventory, so the copy is changed, too.
void SetInventoryStep(CDInventory& inventory, int32_t step) {
    // Both calls use the player's own list of stacks, so the edit mode's copy is set up from the
    // same items and the same step.
    inventory.SetSlotCountInfo(inventory.StackItemList, step);
    CDEditMode::Get()->EditInventory->SetSlotCountInfo(inventory.StackItemList, step);
    CloseWindows({eVtWindowType::invenroty_popup_expand});
    if (VtUIWindowInventory* bag = VtUIMode::WindowInventory().IfShown()) {
        bag->SetExtendButtonEnable();
        bag->UpdateSlotInfo(true);
    }
    if (VtUIWindowGuildInventory* storage = VtUIMode::WindowGuildInventory().IfShown())
        storage->SetExtendButtonEnable();
}

void SetDressRoomStep(CDUser& player, int32_t step) {
    for (CDInventory* inventory :
         std::initializer_list<CDInventory*>{player.Inventory.get(), CDEditMode::Get()->EditInventory.get()}) {
        // The step must be stored first. UpdateUniqueSlotCountInfo takes no argument and so has to
        // work from what the inventory already holds.
        inventory->SetDressRoomExpandDataID(step);
        inventory->UpdateUniqueSlotCountInfo();
    }
    CloseWindows({eVtWindowType::invenroty_popup_expand, eVtWindowType::DressRoom_invenroty_popup_expand});
    if (VtUIWindowDressRoom* dressRoom = VtUIMode::WindowDressRoom().IfShown()) dressRoom->UpdateDressItemList();
    player.LateUpdateInfo();
}

// Shows the result of an expansion: of the bag if isInventory is true, otherwise of the dress
// room.
void Announce(bool isInventory, int32_t step) {
    if (VtUIWindowInvenExpandResult* window = VtUIMode::WindowInventoryExpandResult()) window->Open(isInventory, step);
}

void Res_InventoryExtend_Nimbo(CDUser& player, const ExpandStackItemInventoryRes& res) {
    // Read before SetInventoryStep changes it, because the report at the end needs the old number
    // of slots.
    const int32_t slotsBefore = player.Inventory->InventorySlotCount();
    // The money is updated before the check for a missing size, so the balance is right even if
    // the function returns early.
    const UserMoney change = SetWallets(player, res.money);
    if (res.stackItemInventoryId == 0) return;  // a reply without the new size must not shrink the bag
    SetInventoryStep(*player.Inventory, res.stackItemInventoryId);
    Announce(true, res.stackItemInventoryId);
    TallyPlayManager::Instance().TPStashWarehouse_ExpandStackItemInventory(slotsBefore, res, change);
}

// This reply names a price instead of a new balance, so the price is taken from the wallets here.
void Res_InventoryExtend_Client(CDUser& player, const Res_InvenExpand& res) {
    SetInventoryStep(*player.Inventory, res.expandId);
    PayFromWallets(player, res.priceType, res.priceValue);
}

void Res_DressRoomInventoryExtend_Nimbo(CDUser& player, const ExpandDressroomRes& res) {
    SetWallets(player, res.money);
    // As with the bag, a reply without a step changes only the money.
    if (res.dressroomId == 0) return;
    SetDressRoomStep(player, res.dressroomId);
    Announce(false, res.dressroomId);
}

void Res_DressRoomInventoryExtend_Client(CDUser& player, const Res_DressroomInvenExpand& res) {
    PayFromWallets(player, res.priceType, res.priceValue);
    SetDressRoomStep(player, res.expandId);
}

}  // namespace

Routine VtRequest::_Item_Sell(OwnedItem item) {
    // Lives in the coroutine's frame, so it lasts until the awaited request is done and is
    // released on every way out.
    PacketWait wait(eVtLock::CheckOnce);
    if (IsLive()) {
        SellItemReq req;
        // A piece of clothing is named by its unique key, and `count` isn't used for it. A stack
        // is named by its item id and the number to sell. Both kinds of packet follow this rule.
        if (item.uniqueKey)
            req.sellUniqItems.push_back(*item.uniqueKey);
        else
            req.sellStackItems[item.itemId] = item.count;
        // The handler also gets the request, because the report of the sale needs it besides the
        // reply.
        co_await VtNetwork::RequestNimbo(req, OnSuccessOrOffline(Res_ItemSell_Nimbo, item, req));
    } else {
        Req_ItemSell req;
        if (item.uniqueKey)
            req.sellUniqItems[*item.uniqueKey] = item.itemId;
        else
            req.sellStackItems[item.itemId] = item.count;
        co_await VtNetwork::Request(req, OnSuccessOrOffline(Res_ItemSell_Client, item));
    }
}

Routine VtRequest::_Item_Use(OwnedItem item) {
    // Returns before PacketWait is created, so on live neither a wait nor a request is started.
    if (IsLive()) co_return;
    PacketWait wait(eVtLock::CheckOnce);
    REQ_ITEM_USE req;
    if (item.uniqueKey)
        req.UseUniqItemDict[*item.uniqueKey] = item.itemId;
    else
        req.UseItemDict[item.itemId] = item.count;
    co_await VtNetwork::Request(req, OnSuccessOrOffline(Res_ItemUse, item));
}

Routine VtRequest::_Inven_Extend() {
    // The player is dereferenced below to find the current step, so there must be one.
    if (!CDUser::Mine()) co_return;
    PacketWait wait(eVtLock::CheckOnce);
    // Asks for the step after the current one: at step 4, it requests 5. The inventory keeps its
    // old step until a handler applies the reply, so a failed request leaves the size unchanged.
    const int32_t step = CDUser::Mine()->Inventory->InventorySlotExpandID() + 1;
    if (IsLive()) {
        ExpandStackItemInventoryReq req;
        req.stackItemInventoryId = step;
        co_await VtNetwork::RequestNimbo(
            req, OnExpanded(Ref_CmdResult::NO_NEEDS_EXPAND_INVENTORY, Res_InventoryExtend_Nimbo));
    } else {
        Req_InvenExpand req;
        req.expandId = step;
        co_await VtNetwork::Request(req, OnSuccessOrOffline(Res_InventoryExtend_Client));
    }
}

Routine VtRequest::_DressRoom_Inven_Extend() {
    if (!CDUser::Mine()) co_return;
    PacketWait wait(eVtLock::CheckOnce);
    // The dress room counts its steps separately from the bag, so buying one doesn't move the
    // other forward.
    const int32_t step = CDUser::Mine()->Inventory->DressRoomExpandDataID() + 1;
    if (IsLive()) {
        ExpandDressroomReq req;
        req.dressroomId = step;
        co_await VtNetwork::RequestNimbo(
            req, OnExpanded(Ref_CmdResult::NO_NEEDS_EXPAND_DRESSROOM, Res_DressRoomInventoryExtend_Nimbo));
    } else {
        Req_DressroomInvenExpand req;
        req.expandId = step;
        co_await VtNetwork::Request(req, OnSuccessOrOffline(Res_DressRoomInventoryExtend_Client));
    }
}
