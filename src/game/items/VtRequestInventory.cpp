#include "game/items/VtRequestInventory.h"

#include "core/state/VtNetworkState.h"
#include "data/text/VtString.h"
#include "game/analytics/TallyPlayManager.h"
#include "game/dress/room/VtUIWindowDressRoom.h"
#include "game/edit/CDEditMode.h"
#include "game/edit/CDEditModeInventory.h"
#include "game/hud/CDHudDisplay.h"
#include "game/items/CDInventory.h"
#include "game/items/CDItemInfo.h"
#include "game/items/VtUIWindowInvenExpandResult.h"
#include "game/items/VtUIWindowInventory.h"
#include "game/items/VtUIWindowItemInfo.h"
#include "game/items/VtUIWindowPopupItemSell.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/server/RequestRules.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtLock.h"
#include "generated/enums/eVtWindowType.h"
#include "generated/enums/Ref_CmdResult.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/net/localitems.h"
#include "generated/net/player.h"
#include "generated/net/shop.h"
#include "net/PacketWait.h"
#include "net/VtCommandFunction.h"
#include "net/VtNetwork.h"
#include "ui/window/VtUIGlobalWindowMgr.h"
#include "ui/window/VtUIMode.h"

using VtRequest::OwnedItem;

namespace {

// Makes the handler of a reply. Connection failures are left to the reconnection and show no message of their own.
template <class RES, class Apply>
VtNimboEvent<RES> OnSuccess(Apply apply) {
    return [apply](Ref_CmdResult cmdResult, RES& res) {
        if (VtRequest::IsConnectionFailure(cmdResult)) return eCommonResponse::PassThrough;
        if (cmdResult != Ref_CmdResult::SUCCESS) return eCommonResponse::NextExecute;
        if (CDUser* player = CDUser::Mine()) apply(*player, res);
        return eCommonResponse::PassThrough;
    };
}

// The same for an expansion, which has one refusal with a message of its own.
template <class RES, class Apply>
VtNimboEvent<RES> OnExpanded(Ref_CmdResult noNeed, Apply apply) {
    return [noNeed, handler = OnSuccess<RES>(apply)](Ref_CmdResult cmdResult, RES& res) {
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

// The windows that show the item stay open while some of its stack is left.
void ShowWhatIsLeft(const CDInventory& inventory, const OwnedItem& item, bool keepScroll) {
    if (VtUIWindowInventory* bag = VtUIMode::WindowInventory().IfShown()) bag->UpdateSlotInfo(keepScroll);
    const Row<DBC_ItemData> shown = CDItemInfo::Get()->CurrentItemData();
    if (VtUIMode::WindowItemInfo().IsShown() && shown != DBC_ItemData::GetData(item.itemId, false)) return;
    if (const CDInventory::Stack stack = item.uniqueKey ? nullptr : inventory.GetStackItem(item.stackClientKey))
        CDItemInfo::Get()->UpdateItemSlotCount(stack->Item_Count());
    else
        CloseWindows(
            {eVtWindowType::invenroty_popup_info, eVtWindowType::invenroty_popup_recipe, eVtWindowType::Treasurebox});
}

void ShowSale(CDUser& player, const OwnedItem& item, const UserMoney& gained) {
    ShowWhatIsLeft(*player.Inventory, item, true);
    if (VtUIWindowPopupItemSell* popup = VtUIMode::WindowItemSell().IfShown()) {
        popup->DisplayResultObj(gained, player.Profile->GetCurrentMoney());
        popup->CloseWindow();
    }
    if (VtUIWindowDressRoom* dressRoom = VtUIMode::WindowDressRoom().IfShown()) dressRoom->UpdateDressItemList();
    player.LateUpdateInfo();
    CDHudDisplay::SettingEnd();
}

void Res_ItemSell_Nimbo(CDUser& player, const OwnedItem& item, const SellItemReq& req, const SellItemRes& res) {
    const UserMoney gained = player.Profile->GetAdjustValue(res.money);
    CDHudDisplay::SettingBegin(gained, true);
    player.Profile->SetByDB(res.money);
    TallyPlayManager::Instance().TPStashWarehouse_ItemSell(req, res, gained);
    player.Inventory->UpateRemoveStackItems(res.sellStackItems);
    player.Inventory->UpateRemoveUniqueItems(res.sellUniqItems);
    ShowSale(player, item, gained);
}

void Res_ItemSell_Client(CDUser& player, const OwnedItem& item, const Res_ItemSell& res) {
    const UserMoney gained{
        .gold = res.addGold, .heart = res.addHeart, .cashFree = res.addFreeCash, .cashPay = res.addPayCash};
    CDHudDisplay::SettingBegin(gained, true);
    player.Profile->AddPrice(res.addGold, res.addFreeCash, res.addPayCash, 0, res.addHeart);
    player.Inventory->UpdateRemoveItems(res.sellStackItems, res.sellUniqItems);
    ShowSale(player, item, gained);
}

// An edit may be open while the player buys slots, so its working copies follow.
void SetWallet(CDUser& player, const Box<UserMoney>& money) {
    player.Profile->SetByDB(money);
    CDEditMode::Get()->EditProfile->SetByDB(money);
}

void SetInventoryStep(CDInventory& inventory, int32_t step) {
    inventory.SetSlotCountInfo(inventory.StackItemList, step);
    CDEditMode::Get()->EditInventory->SetSlotCountInfo(inventory.StackItemList, step);
    CloseWindows({eVtWindowType::invenroty_popup_expand});
    if (VtUIWindowInventory* bag = VtUIMode::WindowInventory().IfShown()) {
        bag->SetExtendButtonEnable();
        bag->UpdateSlotInfo(true);
    }
}

void SetDressRoomStep(CDUser& player, int32_t step) {
    for (CDInventory* inventory :
         std::initializer_list<CDInventory*>{player.Inventory.get(), CDEditMode::Get()->EditInventory.get()}) {
        inventory->SetDressRoomExpandDataID(step);
        inventory->UpdateUniqueSlotCountInfo();
    }
    CloseWindows({eVtWindowType::invenroty_popup_expand, eVtWindowType::DressRoom_invenroty_popup_expand});
    if (VtUIWindowDressRoom* dressRoom = VtUIMode::WindowDressRoom().IfShown()) dressRoom->UpdateDressItemList();
    player.LateUpdateInfo();
}

void Announce(bool isInventory, int32_t step) {
    if (VtUIWindowInvenExpandResult* window = VtUIMode::WindowInventoryExpandResult()) window->Open(isInventory, step);
}

void Res_InventoryExtend_Nimbo(CDUser& player, const ExpandStackItemInventoryRes& res) {
    const UserMoney change = player.Profile->GetAdjustValue(res.money);
    const int32_t slotsBefore = player.Inventory->InventorySlotCount();
    SetInventoryStep(*player.Inventory, res.stackItemInventoryId);
    SetWallet(player, res.money);
    Announce(true, res.stackItemInventoryId);
    TallyPlayManager::Instance().TPStashWarehouse_ExpandStackItemInventory(slotsBefore, res, change);
}

void Res_InventoryExtend_Client(CDUser& player, const Res_InvenExpand& res) {
    SetInventoryStep(*player.Inventory, res.expandId);
    player.Profile->PaymentPrice(res.priceType, res.priceValue, false);
}

void Res_DressRoomInventoryExtend_Nimbo(CDUser& player, const ExpandDressroomRes& res) {
    SetWallet(player, res.money);
    SetDressRoomStep(player, res.dressroomId);
    Announce(false, res.dressroomId);
}

void Res_DressRoomInventoryExtend_Client(CDUser& player, const Res_DressroomInvenExpand& res) {
    player.Profile->PaymentPrice(res.priceType, res.priceValue, false);
    SetDressRoomStep(player, res.expandId);
}

}  // namespace

Routine VtRequest::_Item_Sell(OwnedItem item) {
    PacketWait wait(eVtLock::CheckOnce);
    if (VtNetwork::Kind == eVtNetworkKind::Nimbo) {
        SellItemReq req;
        if (item.uniqueKey)
            req.sellUniqItems.push_back(*item.uniqueKey);
        else
            req.sellStackItems[item.itemId] = item.count;
        co_await VtNetwork::RequestNimbo(req,
                                         OnSuccess<SellItemRes>([item, req](CDUser& player, const SellItemRes& res) {
                                             Res_ItemSell_Nimbo(player, item, req, res);
                                         }));
    } else {
        Req_ItemSell req;
        if (item.uniqueKey)
            req.sellUniqItems[*item.uniqueKey] = item.itemId;
        else
            req.sellStackItems[item.itemId] = item.count;
        co_await VtNetwork::Request(req, OnSuccess<Res_ItemSell>([item](CDUser& player, const Res_ItemSell& res) {
                                        Res_ItemSell_Client(player, item, res);
                                    }));
    }
}

Routine VtRequest::_Item_Use(OwnedItem item) {
    if (VtNetwork::Kind == eVtNetworkKind::Nimbo) co_return;
    PacketWait wait(eVtLock::CheckOnce);
    REQ_ITEM_USE req;
    if (item.uniqueKey)
        req.UseUniqItemDict[*item.uniqueKey] = item.itemId;
    else
        req.UseItemDict[item.itemId] = item.count;
    const auto Res_ItemUse = [item](CDUser& player, const RES_ITEM_USE& res) {
        player.Inventory->UpdateUseItems(res.UseItemDict, res.UseUniqItemDict);
        ShowWhatIsLeft(*player.Inventory, item, false);
    };
    co_await VtNetwork::Request(req, OnSuccess<RES_ITEM_USE>(Res_ItemUse));
}

Routine VtRequest::_Inven_Extend() {
    if (!CDUser::Mine()) co_return;
    PacketWait wait(eVtLock::CheckOnce);
    const int32_t step = CDUser::Mine()->Inventory->InventorySlotExpandID() + 1;
    if (VtNetwork::Kind == eVtNetworkKind::Nimbo) {
        ExpandStackItemInventoryReq req;
        req.stackItemInventoryId = step;
        co_await VtNetwork::RequestNimbo(req, OnExpanded<ExpandStackItemInventoryRes>(
                                                  Ref_CmdResult::NO_NEEDS_EXPAND_INVENTORY, Res_InventoryExtend_Nimbo));
    } else {
        Req_InvenExpand req;
        req.expandId = step;
        co_await VtNetwork::Request(req, OnSuccess<Res_InvenExpand>(Res_InventoryExtend_Client));
    }
}

Routine VtRequest::_DressRoom_Inven_Extend() {
    if (!CDUser::Mine()) co_return;
    PacketWait wait(eVtLock::CheckOnce);
    const int32_t step = CDUser::Mine()->Inventory->DressRoomExpandDataID() + 1;
    if (VtNetwork::Kind == eVtNetworkKind::Nimbo) {
        ExpandDressroomReq req;
        req.dressroomId = step;
        co_await VtNetwork::RequestNimbo(req, OnExpanded<ExpandDressroomRes>(Ref_CmdResult::NO_NEEDS_EXPAND_DRESSROOM,
                                                                             Res_DressRoomInventoryExtend_Nimbo));
    } else {
        Req_DressroomInvenExpand req;
        req.expandId = step;
        co_await VtNetwork::Request(req, OnSuccess<Res_DressroomInvenExpand>(Res_DressRoomInventoryExtend_Client));
    }
}
