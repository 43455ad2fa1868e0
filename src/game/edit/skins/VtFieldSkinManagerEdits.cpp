// Changing wall and floor skins: putting them on, putting them away, selling them, and undoing all changes.
#include "engine/ui/Button.h"
#include "game/edit/CDEditMode.h"
#include "game/edit/CDEditModeField.h"
#include "game/edit/CDEditModeInventory.h"
#include "game/edit/CDSkinItem.h"
#include "game/edit/skins/VtFieldSkinManager.h"
#include "game/edit/skins/VtUIRoomSkinSlot.h"
#include "game/edit/VtUIWindowRoomBottomEdit.h"
#include "game/field/model/CDZone.h"
#include "game/items/VtUIWindowItemInfo.h"
#include "game/items/VtUIWindowPopupItemSell.h"
#include "game/player/CDProfile.h"
#include "game/player/Saturate.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_PriceType.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_UIString.h"
#include "generated/enums/Type_ItemPlaceSkinType.h"
#include "generated/enums/Type_ItemPlaceType.h"
#include "generated/net/field.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

namespace {

using Skin = VtFieldSkinManager::Skin;

// Both helpers dereference CDEditMode's copies unchecked, so they may be called only while an edit
// has them.
CDEditModeField& WorkingField() { return *CDEditMode::Get()->EditField; }

CDEditModeInventory& WorkingInventory() { return *CDEditMode::Get()->EditInventory; }

// The skin that is now on the same wall or floor as `place`; null if the wall or floor is bare.
Skin CurrentSkinAt(const Skin& place) {
    // Looks up by zone and skin type, not by item ID. A Skin that a popup has held for a while
    // therefore still leads to whatever is on that wall or floor now.
    Skin current;
    const bool found =
        place && WorkingField().GetSkinItem(place->Zone_UniqueKey, place->GetItemPlaceSkinType(), current);
    return found && current->Item_ID > 0 && current->ItemData() ? current : nullptr;
}

bool FitsInventory(const CDSkinItem& skin) {
    return WorkingInventory().IsCheck_InventorySlot(skin.ItemData(), 1, skin.Item_ID);
}

// Whether a skin can be sold. This is never possible in the guild's field, where IsUseDecoPanelty() is false.
bool IsForSale(Row<DBC_ItemData> item) { return item && item->IsSell && VtUIWindowRoomBottomEdit::IsUseDecoPanelty(); }

Text NameOf(const CDSkinItem& skin) { return skin.ItemData() ? skin.ItemData()->GetName() : Text(""); }

std::string AreaTitleOf(const CDSkinItem& skin) {
    const bool isFloor = skin.GetItemPlaceSkinType() == Type_ItemPlaceSkinType::FLOORSKIN;
    return VtString::Get(isFloor ? Ref_UIString::Title_floor : Ref_UIString::Title_wall);
}

// Writes the original floor and wall skin back to each zone, changed or not, so it doesn't depend
// on the change records.
void RestoreZoneSkins(CDEditModeField& field) {
    if (!field.originalField) return;
    for (const auto& [zoneId, original] : field.originalField->ZoneDic) {
        if (original->Zone_UniqueKey == 0) continue;
        const auto restore = [&](Type_ItemPlaceSkinType type, const Skin& skin) {
            field.AddSkinItem(
                ZoneSkinInfo{.zoneSeq = original->Zone_UniqueKey, .type = type, .skinItemId = skin->Item_ID});
        };
        restore(Type_ItemPlaceSkinType::FLOORSKIN, original->Skin_Floor);
        // Wall skins go by the type CEILINGSKIN here, as they do in VtUIRoomSkinSlot.
        restore(Type_ItemPlaceSkinType::CEILINGSKIN, original->Skin_Wall);
    }
    field.SellSkinDic.clear();
    field.RollBackToOriginZoneDic();
}

void RestoreSkinStacks(CDEditModeInventory& inventory) {
    // Each change is the net number of pieces gained or lost in the edit, and the opposite is
    // applied: -2 gives two pieces back, 3 takes three away. Items that aren't skins keep their
    // changes.
    for (const auto& [itemId, change] : inventory.GetEditMode_ModifiedInfo().stackItems) {
        const Row<DBC_ItemData> item = change != 0 ? DBC_ItemData::GetData(itemId, false) : nullptr;
        if (!item || item->PlaceType != Type_ItemPlaceType::SKINTYPE) continue;
        change < 0 ? inventory.AddStackItem(itemId, -change) : inventory.RemoveStackItem(itemId, change);
    }
    inventory.UpdateSlotCountInfo();
}

}  // namespace

bool VtFieldSkinManager::OnEdit_InvenToSkinSlotSetup(const Skin& newItem, bool showMsg) {
    // The field is asked last, after the cheap checks. If it refuses the skin, nothing has been
    // recorded or taken from the inventory yet.
    if (!newItem || newItem->Item_ClientKey < 1 || WorkingInventory().GetStackItemCount(newItem->Item_ID) < 1 ||
        !WorkingField().AddSkinItem(newItem))
        return false;
    AddInvenToZoneList(newItem->Item_ClientKey, newItem->Zone_UniqueKey, newItem->Item_ID);
    WorkingInventory().EditMode_RemoveItem(newItem->Item_ID);
    // This also empties the player's hand, so callers must pass a skin of their own and not rely
    // on tempInvenItem afterwards.
    NoteChange();
    if (showMsg) VtString::MsgBox(Ref_MessageBox::Item_Change_Success, {}, AreaTitleOf(*newItem), NameOf(*newItem));
    return true;
}

// The new skin leaves the inventory first, which may free the slot that the old one needs.
void VtFieldSkinManager::OnEdit_ChangeSkinItem(const Skin& oldItem, const Skin& newItem) {
    // The message is held back, because one that names both skins follows below. oldItem must be a
    // copy, as VtUIRoomSkinSlot::GetSkinItem makes, since the field already has the new skin after
    // this line.
    if (!oldItem || !OnEdit_InvenToSkinSlotSetup(newItem, false)) return;
    if (!FitsInventory(*oldItem)) {
        ResetChangeSkin(oldItem, newItem);  // restores the old skin, in case the game saves while the popup is open
        return CallPopup_Sell_byInvenFull(oldItem, newItem);
    }
    // OnEdit_SkinSlotToInven can't be used here: it puts away what is on the zone now, and that is
    // already the new skin.
    AddZoneToInvenList(oldItem->Item_ClientKey, oldItem->Zone_UniqueKey, oldItem->Item_ID);
    WorkingInventory().EditMode_AddItem(oldItem->ItemData(), oldItem->Item_UniqueKey, oldItem->Item_ID);
    // The call inside OnEdit_InvenToSkinSlotSetup came before the old skin reached the inventory,
    // so the skin list must be updated again.
    NoteChange();
    VtString::MsgBox(Ref_MessageBox::Item_Change_Storage_Success, {}, AreaTitleOf(*newItem), NameOf(*newItem),
                     NameOf(*oldItem));
}

void VtFieldSkinManager::CallPopup_Sell_byInvenFull(const Skin& oldItem, const Skin& newItem) {
    // Runs when the player answers, so it captures the skins by value.
    const auto sellAndReplace = [this, oldItem, newItem] {
        // Skin editing may have ended while the popup was open. The sale must come first:
        // ResetChangeSkin has put the old skin back, so that is the one CurrentSkinAt finds and
        // sells. If the sale fails, the new skin stays in the inventory.
        if (!isShowSkinEdit || !OnEdit_SkinSlotToSell(oldItem) || !OnEdit_InvenToSkinSlotSetup(newItem, false)) return;
        VtString::MsgBox(Ref_MessageBox::Item_Change_Sell_Success, {}, AreaTitleOf(*newItem), NameOf(*newItem),
                         NameOf(*oldItem));
    };
    const Row<DBC_ItemData> item = oldItem->ItemData();
    const Row<DBC_PriceType> currency = IsForSale(item) ? DBC_PriceType::GetData(item->SellPriceType, true) : nullptr;
    // The plain message without a choice appears if the old skin can't be sold, if its currency
    // has no data, or if the first box reports failure.
    if (!currency ||
        !VtString::MsgBox(Ref_MessageBox::Item_Change_Failed_Inventory_IsFull, OnOkYes(this, sellAndReplace),
                          item->GetName(), item->SellPriceValue, currency->GetName()))
        VtString::MsgBox(Ref_MessageBox::Item_Storage_Failed_Inventory_Is_Full);
}

void VtFieldSkinManager::ResetChangeSkin(const Skin& oldItem, const Skin& newItem) {
    // The zone has the new skin at this point, so this puts that one away. Room isn't checked,
    // because the skin has only just left the inventory.
    OnEdit_SkinSlotToInven(newItem, false, false);
    // The old skin needs no record: so far only the new skin's move has been recorded.
    WorkingField().AddSkinItem(oldItem);
    NoteChange();
}

bool VtFieldSkinManager::OnEdit_SkinSlotToInven(const Skin& skinItem, bool showMsg, bool ChekcSlot) {
    // Acts on the skin that is there now. A second click on the same button finds a bare wall or
    // floor and does nothing.
    const Skin current = CurrentSkinAt(skinItem);
    if (!current) return false;
    if (ChekcSlot && !FitsInventory(*current)) {
        VtString::MsgBox(Ref_MessageBox::Item_Storage_Failed_Inventory_Is_Full);
        return false;
    }
    AddZoneToInvenList(current->Item_ClientKey, current->Zone_UniqueKey, current->Item_ID);
    WorkingInventory().EditMode_AddItem(current->ItemData(), current->Item_UniqueKey, current->Item_ID);
    WorkingField().RemoveSkinItem(current.get());
    NoteChange();
    if (showMsg) VtString::MsgBox(Ref_MessageBox::Item_Store_Success, {}, NameOf(*current));
    return true;
}

bool VtFieldSkinManager::OnEdit_SkinSlotToSell(const Skin& SkinItem) {
    const Skin current = CurrentSkinAt(SkinItem);
    // EditMode_SellSkinItem gets the working profile, so the proceeds can be taken back on a
    // cancel. A refused sale leaves no record.
    if (!current || !IsForSale(current->ItemData()) ||
        !WorkingField().EditMode_SellSkinItem(current, *CDEditMode::Get()->EditProfile))
        return false;
    // TakeBackProceeds later subtracts the price recorded here, so it must be the one the sale
    // used.
    AddZoneToSellList(current->Item_ClientKey, current->Zone_UniqueKey, current->Item_ID,
                      current->ItemData()->SellPriceValue);
    NoteChange();
    return true;
}

void VtFieldSkinManager::ShowSkinsInfo(const VtUIRoomSkinSlot& skinSlot, eVtFieldAreaKind kind) {
    // A copy of the skin, so the buttons below still know the zone and type when they are pressed
    // later. A bare wall or floor has an Item_ID below 1 and opens no window.
    const Skin skin = skinSlot.GetSkinItem(kind);
    VtUIWindowItemInfo* info = skin->Item_ID > 0 ? VtUIMode::WindowItemInfo().Get() : nullptr;
    if (!info) return;
    // The info window takes an inventory item, so the skin is dressed up as a stack with the same
    // ID and client key.
    const auto stack = std::make_shared<CDInventoryStackItem>();
    stack->Item_ID = skin->Item_ID;
    stack->Item_ClientKey = skin->Item_ClientKey;
    // The first callback sells, the second puts the skin away with a check for room.
    info->ShowItemInfo(stack, Ref_UIString::Btn_Item_Keep,
                       {this, [this, skin](int64_t) { Call_Popup_Sell_Skin(skin); }},
                       {this, [this, skin](int64_t) { OnEdit_SkinSlotToInven(skin, true, true); }});
}

void VtFieldSkinManager::Call_Popup_Sell_Skin(const Skin& skin) {
    VtUIWindowPopupItemSell* popup = IsForSale(skin->ItemData()) ? VtUIMode::WindowItemSell().Get() : nullptr;
    if (!popup) return;
    const auto sell = [this, skin] {
        // The result isn't used: both windows close even if the sale is refused.
        OnEdit_SkinSlotToSell(skin);
        VtUIWindow::CloseWindow(VtUIMode::WindowItemInfo().IfShown());
        VtUIWindow::CloseWindow(VtUIMode::WindowItemSell().IfShown());
    };
    popup->ShowItemSellWindow(VtUIWindowPopupItemSell::_OnButtonSell(this, sell), skin->Item_ID, 1);
}

// Called when a skin has changed. Clears tempInvenItem, and updates the field, the skin list and the decoration points.
void VtFieldSkinManager::NoteChange() {
    // The held skin may just have been used up, so it must leave the hand before the skin list is
    // rebuilt.
    ClearTempInvenItem();
    WorkingField().UpdateZoneData();
    CDEditMode::Get()->SetIsCanRevert(true);
    CDEditMode::Get()->EditMode_CalculateDecoPoint();
    if (VtUIWindowRoomBottomEdit* window = VtUIMode::WindowRoomBottomEdit()) {
        window->UpdateInventoryUIOnlySkinItem(true, Type_ItemPlaceSkinType::Max, true);
        VtUtil::SetEnable(window->Button_Confirm.Get(), true);
    }
}

void VtFieldSkinManager::CancelSkinEdit() {
    // Must run before ClearSkinEdit, which deletes the sale records that it reads. The field and
    // the inventory are restored from their own data, not from these records.
    TakeBackProceeds();
    RestoreZoneSkins(WorkingField());
    RestoreSkinStacks(WorkingInventory());
    ClearSkinEdit();
    CDEditMode::Get()->EditMode_CalculateDecoPoint();
    if (VtUIWindowRoomBottomEdit* window = VtUIMode::WindowRoomBottomEdit()) window->UpdateInventoryUI(false);
}

void VtFieldSkinManager::TakeBackProceeds() const {
    const auto takeBack = [](int32_t itemId, int64_t amount) {
        // Pays a negative price in the item's own currency. The amount is limited to the int32_t
        // range first, because it can be a 64-bit product.
        if (const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, false))
            CDEditMode::Get()->EditProfile->SellPrice(item->SellPriceType, -SaturateToInt32(amount));
    };
    // A zone's sale is one piece, so the price is the whole amount. An inventory sale has a price
    // per piece: 3 pieces at 50 take back 150. Both lists are needed, because a skin put on and
    // sold in the same edit is recorded as an inventory sale.
    for (const auto& sale : tempZoneToSellSkins) takeBack(sale.Item_ID, sale.ItemPrice);
    for (const auto& sale : tempInvenToSellSkins) takeBack(sale.Item_ID, sale.ItemPrice * sale.Count);
}
