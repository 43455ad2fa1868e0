/*
 * Closes market windows, checks the dress room for space and books received items into the
 * inventory. It keeps no state: the windows, the popup and, for the check, the player are looked
 * up at the time of the call.
 */
#include "game/shop/market/MarketSteps.h"

#include "data/text/VtString.h"
#include "game/items/CDInventory.h"
#include "game/items/VtUIWindowPopupExtend.h"
#include "game/player/CDUser.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_MessageBox.h"
#include "ui/window/VtUIMode.h"

void MarketSteps::CloseWindow(eVtWindowType type) {
    VtUIGlobalWindowMgr* windows = VtUIGlobalWindowMgr::Get();
    if (windows && windows->IsShowWindow(type)) windows->ShowWindow(type, false);
}

void MarketSteps::EndSelection() { VtUIMode::End(eVtUIMode::Market_Select, VtUIMode::useWindowTask); }

bool MarketSteps::CheckDressRoom(const DBC_ItemData& item) {
    const CDUser* player = CDUser::Mine();
    // An item needs a free place only if it has a UseSlot and IsUnique is set. Without a player,
    // nothing is checked.
    if (!item.UseSlot || !item.IsUnique || !player || !player->Inventory->IsDressRoomInvenFull()) return true;
    OfferDressRoomSlots();
    return false;
}

void MarketSteps::OfferDressRoomSlots() {
    VtUIWindowPopupExtend* popup = VtUIMode::WindowPopupExtend();
    // The message covers a missing popup as well as one that can't open.
    if (!popup || !popup->ShowDressRoomExtendWindow()) VtString::MsgBox(Ref_MessageBox::MailBox_Failed_No_Dressroom);
}

void MarketSteps::AddItems(CDUser& player, const Box<UserStackItem>& stack, const Box<UserDressroomItem>& clothes) {
    player.Inventory->SetByModifiedInfo(stack.Get());
    player.Inventory->SetByModifiedInfo(clothes.Get());
}
