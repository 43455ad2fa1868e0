/*
 * Runs the windows in which a player ticks pieces of a season's or a guild's set and buys them.
 * ShowSet builds the pieces through the subclass's MakePieces, and the list's cells draw them. A
 * tick is kept in the piece's data: a cell reports a change to the window, which updates the
 * selection and the totals in CDShopSeasonOffInfo. The buy button asks for payment and then passes
 * the selection to VtRequest. When the purchase succeeds, the request's handler calls the static
 * MsgBuySelectItem, which can't rely on the window still being open.
 */
#include "game/shop/sets/VtUIWindowSetPieces.h"

#include "core/tasks/VtTask.h"
#include "core/text/VtUtilText.h"
#include "data/indexes/VtNetGameData.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Toggle.h"
#include "game/analytics/VtTrackingMgr.h"
#include "game/farm/parking/CDGreenHouseObject.h"
#include "game/guild/office/CDGuild.h"
#include "game/guild/office/CDGuildOffince.h"
#include "game/guild/office/VtRequestGuild.h"
#include "game/items/CDInventory.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "game/items/slots/VtUIItemIcon.h"
#include "game/items/VtUIWindowItemInfo.h"
#include "game/shop/goods/ShopRows.h"
#include "game/shop/sets/SetContexts.h"
#include "game/shop/VtUtilPrice.h"
#include "generated/data/DBC_GuildShopSetItem.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_SeasonShopSetItem.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/Type_AtlasType.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/render/VtUIAtlasManager.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowSetPieces, VtUIWindow, FIELD(ItemLayout), FIELD(m_IconSprite), FIELD(m_SelectAllToggle))
HANDLERS(VtUIWindowSetPieces, HANDLER(OnToggleSelectAll), HANDLER(OnButton_BuySelectItems))
DESCRIBE_EMPTY(VtUIWindowShopSeasonOffInfo, VtUIWindowSetPieces)
DESCRIBE_EMPTY(VtUIWindowShopGuildSetInfo, VtUIWindowSetPieces)
DESCRIBE(VtUILayoutShopSeasonOffItemSlot, VtUILayoutDrawItem, FIELD(m_ItemIcon), FIELD(m_NameLabel),
         FIELD(m_PriceLabel), FIELD(m_Toggle))
HANDLERS(VtUILayoutShopSeasonOffItemSlot, HANDLER(OnToggleSeasonOffItem), HANDLER(OnDrawItemClick))
DESCRIBE(VtUILayoutShopGuildSetItemSlot, VtUILayoutShopSeasonOffItemSlot, FIELD(m_PurchasedMark))

namespace {

template <class SetRow>
Text NameOfSet(int32_t setId) {
    // A set without a row gives an empty name, so the purchase message still appears.
    const Row<SetRow> set = SetRow::GetData(setId, false);
    return set ? set->GetName() : Text("");
}

// Tells the player what was bought: a single piece by its own name, several by the name of their set.
template <class SetRow, class PieceRow>
void TellPurchase(const SetSelection& bought) {
    Text name = NameOfSet<SetRow>(bought.setId);
    // With indexes {7}, the name is found from piece row 7 through its ItemId. With {7, 9}, the
    // set's name stays. If either row is missing for a single piece, the name is empty and doesn't
    // fall back to the set's.
    if (bought.setItemIndexes.size() == 1) {
        const Row<PieceRow> piece = PieceRow::GetData(bought.setItemIndexes[0], false);
        const Row<DBC_ItemData> item = piece ? DBC_ItemData::GetData(piece->ItemId, false) : nullptr;
        name = item ? item->GetName() : Text("");
    }
    VtString::MsgBox(Ref_MessageBox::Shop_Buy_Inven_Success, {}, name);
}

}  // namespace

void ShowSetBanner(Sprite* sprite, Type_SetItemType kind, const std::string& bannerResName) {
    // For the kind NONE, or without an atlas manager, the resource name itself is used as the
    // sprite name. Other kinds look it up in the season shop's atlas, for guild sets too if they
    // use this function.
    const VtUIAtlasManager* atlases = kind != Type_SetItemType::NONE ? VtUIAtlasManager::Get() : nullptr;
    VtUtil::SetSpriteName(sprite, atlases
                                      ? atlases->GetSpriteName(Type_AtlasType::SEASONSHOP, bannerResName, "dummyBanner")
                                      : bannerResName);
}

void VtUIWindowSetPieces::ShowSet(const Text& name, const Text& desc) {
    // This comes before RefreshLayoutItem because the totals set there read the discount from the
    // same context. The caller must have set SaleRate and selection.setId, since both are read
    // from here on.
    CDShopSeasonOffInfo::Get()->SetSeasonOffInfo(name, desc, SaleRate);
    RefreshLayoutItem();
    SetContext(CDShopSeasonOffInfo::Get());
    ShowWindow();
}

void VtUIWindowSetPieces::RefreshLayoutItem() {
    // Only the set's id survives; ticks, total and the select-all state start afresh. MakePieces
    // needs the id just below.
    selection = {.setId = selection.setId};
    if (m_SelectAllToggle) m_SelectAllToggle->Set(false, false);
    pieces = MakePieces();
    // Pieces without item data are dropped before the layout sees them. CheckExistingGreenHouse
    // relies on this when it reads m_ItemData without a check.
    std::erase_if(pieces, [](const auto& piece) { return !piece->m_ItemData; });
    if (ItemLayout) ItemLayout->AutoSettingLayout(false, int(pieces.size()), pieces);
    CDShopSeasonOffInfo::Get()->InitSeasonOffBuyInfo(0, 0, 0);
}

// Every change of a tick passes through here, from a single cell or from select-all, which keeps
// the piece, the selection and the totals in step. A piece that the guild owns is left alone.
void VtUIWindowSetPieces::OnToggleSeasonOffItem(SetPieceSlotData& piece) {
    if (piece.m_isPurchased) return;
    piece.IsToggle = !piece.IsToggle;
    // Removing the index first means that it can't be in the list twice. Unticking 3 in {3, 5}
    // leaves {5}, and ticking it again gives {5, 3}.
    std::erase(selection.setItemIndexes, piece.SetItemIndex);
    if (piece.IsToggle) selection.setItemIndexes.push_back(piece.SetItemIndex);
    CDShopSeasonOffInfo::Get()->UpdateSeasonOffBuyInfo(piece.IsToggle, piece.OrignPrice, piece.CurrentPrice);
    // The total is read back from the context, so the price to pay is the one on screen.
    selection.totalPrice = CDShopSeasonOffInfo::Get()->CurrentPrice();
    CheckChangeToggleSelectAll();
}

void VtUIWindowSetPieces::CheckChangeToggleSelectAll() {
    // Purchased pieces count as well. As they can't be ticked here, a list with an unticked
    // purchased piece never becomes "all selected".
    selection.isSelectAll = std::ranges::all_of(pieces, &SetPieceSlotData::IsToggle);
    if (m_SelectAllToggle) m_SelectAllToggle->Set(selection.isSelectAll, false);
}

void VtUIWindowSetPieces::OnToggleSelectAll() {
    const bool ticks = !selection.isSelectAll;
    // Goes on only if the toggle already shows the wanted state. A call while the toggle still
    // agrees with the selection changes nothing.
    if (m_SelectAllToggle && m_SelectAllToggle->GetValue() != ticks) return;
    // Unticks all pieces before ticking any, so that the selection has them in the order of the list.
    for (const bool tick : {false, ticks})
        for (const std::shared_ptr<SetPieceSlotData>& piece : pieces)
            if (piece->IsToggle != tick) OnToggleSeasonOffItem(*piece);
    CheckChangeToggleSelectAll();  // unticks m_SelectAllToggle if the guild already owns any piece
    // The loop changed the pieces, not the cells, so the cells on screen must be told to show the
    // new ticks.
    if (ItemLayout)
        for (auto* cell : ItemLayout->FindDrawItems<VtUILayoutShopSeasonOffItemSlot>(true, true)) cell->ShowTick();
}

void VtUIWindowSetPieces::OnButton_BuySelectItems() {
    if (selection.setItemIndexes.empty())
        VtString::MsgBox(Ref_MessageBox::SeasonShop_CheckBox_Failed);
    else
        VtUtil::AskToPay(Currency(), selection.totalPrice, {this, [this] { _BuySelectItems(); }});
}

void VtUIWindowSetPieces::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    // While the shop's mode still exists, the pieces and ticks are kept although the window is
    // hidden. They are cleared only once the shop is gone as well, and then the set's id goes too.
    if (VtUtil::IsExistModeNow({ShopMode()})) return;
    pieces.clear();
    selection = {};
    if (ItemLayout) ItemLayout->ClearLayout();
}

VtUIWindowSetPieces::Pieces VtUIWindowShopSeasonOffInfo::MakePieces() const {
    Pieces made;
    // A set without rows gives an empty list. SaleRate is passed to each piece, so a changed rate
    // takes effect only when the pieces are made again.
    if (const auto rows = VtNetGameData::Get().GetSeasonShopItemById(selection.setId))
        for (const auto row : *rows) made.push_back(std::make_shared<ShopSeasonOffItemSlotData>(row, SaleRate));
    return made;
}

Ref_PriceType VtUIWindowShopSeasonOffInfo::Currency() const { return Ref_PriceType::CASH; }

eVtUIMode VtUIWindowShopSeasonOffInfo::ShopMode() const { return eVtUIMode::Shop_Main; }

void VtUIWindowShopSeasonOffInfo::_BuySelectItems() {
    // The selection is checked again because this runs from the payment callback, some time after
    // the button's own check.
    if (!selection.setItemIndexes.empty()) VtTask::Request(VtRequest::_BuySeasonShopItems(selection));
}

void VtUIWindowShopSeasonOffInfo::MsgBuySelectItem(const SetSelection& bought) {
    TellPurchase<DBC_SeasonShopSetInfo, DBC_SeasonShopSetItem>(bought);
    // Tracking is given Name_Kor, not the text from GetName() that the player sees, together with
    // the number of pieces.
    if (const Row<DBC_SeasonShopSetInfo> set = DBC_SeasonShopSetInfo::GetData(bought.setId, false))
        VtTrackingMgr::PurchaseSeasoOffItem(set->Name_Kor, int32_t(bought.setItemIndexes.size()));
}

VtUIWindowSetPieces::Pieces VtUIWindowShopGuildSetInfo::MakePieces() const {
    Pieces made;
    if (const auto rows = VtNetGameData::Get()._Get_GuildSetItemById(selection.setId))
        for (const auto row : *rows)
            made.push_back(std::make_shared<ShopGuildSetItemSlotData>(row, SaleRate, CheckPurchased(row->ItemId)));
    return made;
}

bool VtUIWindowShopGuildSetInfo::CheckPurchased(int32_t itemId) const {
    // Only the greenhouse set has pieces that count as already owned. Such a piece is either the
    // current greenhouse object or an item in the guild's inventory, so both places are searched.
    if (selection.setId != CDGuildOffince::GreenHouseID) return false;
    return CDGreenHouseObject::Get()->GreenHouseObject_ItemID() == itemId ||
           std::ranges::any_of(CDGuild::Get()->guildInventory->GetStackItemList(),
                               [itemId](const CDInventory::Stack& stack) { return stack->Item_ID == itemId; });
}

Ref_PriceType VtUIWindowShopGuildSetInfo::Currency() const { return Ref_PriceType::STARJEWEL; }

eVtUIMode VtUIWindowShopGuildSetInfo::ShopMode() const { return eVtUIMode::Guild_Shop; }

void VtUIWindowShopGuildSetInfo::_BuySelectItems() {
    // For the greenhouse set, a request checks for an existing greenhouse first. Other sets go
    // straight to the purchase.
    if (selection.setId == CDGuildOffince::GreenHouseID)
        VtTask::Request(VtRequest::_CheckExistingGreenHouse());
    else
        ResponseBuySelectedGreenHouse();
}

bool VtUIWindowShopGuildSetInfo::CheckExistingGreenHouse(const List<int32_t>& guildItemIds) const {
    // True as soon as one ticked piece is among the given items; unticked pieces don't matter.
    return std::ranges::any_of(pieces, [&](const std::shared_ptr<SetPieceSlotData>& piece) {
        return piece->IsToggle && guildItemIds.Contains(piece->m_ItemData->ItemId);
    });
}

void VtUIWindowShopGuildSetInfo::ResponseBuySelectedGreenHouse() {
    // Despite its name, this buys from any guild set, because _BuySelectItems calls it directly
    // for the others.
    if (!selection.setItemIndexes.empty()) VtTask::Request(VtRequest::_BuyGuildSetItems(selection));
}

void VtUIWindowShopGuildSetInfo::MsgBuySelectItem(const SetSelection& bought) {
    TellPurchase<DBC_GuildShopSetInfo, DBC_GuildShopSetItem>(bought);
    VtUIWindowShopGuildSetInfo* window = VtUIMode::WindowGuildShopSetInfo().IfShown();
    // Greenhouse pieces are made again so that the bought ones appear as purchased. This also
    // clears the ticks and totals.
    if (window && bought.setId == CDGuildOffince::GreenHouseID) window->RefreshLayoutItem();
}

eVtLayoutSpawnResult VtUILayoutShopSeasonOffItemSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    if (const SetPieceSlotData* piece = GetDrawData<SetPieceSlotData>(); piece && piece->m_ItemData) {
        VtUtil::SetLabelText(m_NameLabel.Get(), piece->m_ItemData->GetName());
        VtUtil::SetLabelText(m_PriceLabel.Get(), VtUtil::GetComma(piece->CurrentPrice));
        if (m_ItemIcon) m_ItemIcon->SetItem(piece->m_ItemData, 0, 0, GetListRect(*this));
        // The tick comes from the piece's data, so a cell that spawns again, for example after
        // scrolling, shows the state the player left.
        ShowTick();
    }
    EventExecuteUpdateInfo();
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutShopSeasonOffItemSlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    if (m_ItemIcon) m_ItemIcon->DespawnObject();
}

void VtUILayoutShopSeasonOffItemSlot::OnToggleSeasonOffItem() {
    SetPieceSlotData* piece = GetDrawData<SetPieceSlotData>();
    VtUIWindowSetPieces* window = GetAbove<VtUIWindowSetPieces>();
    // Passes on only a real difference between the toggle and the piece. Without this check, a
    // toggle that was merely set to match the data could flip the piece back.
    if (piece && window && m_Toggle && m_Toggle->GetValue() != piece->IsToggle) window->OnToggleSeasonOffItem(*piece);
}

void VtUILayoutShopSeasonOffItemSlot::ShowTick() {
    if (const SetPieceSlotData* piece = GetDrawData<SetPieceSlotData>(); piece && m_Toggle)
        m_Toggle->Set(piece->IsToggle, false);
}

void VtUILayoutShopSeasonOffItemSlot::OnDrawItemClick() {
    const SetPieceSlotData* piece = GetDrawData<SetPieceSlotData>();
    VtUIWindowItemInfo* info = piece && piece->m_ItemData ? VtUIMode::WindowItemInfo().Get() : nullptr;
    if (info) info->SetShowItemInfo({.Item_ID = piece->m_ItemData->ItemId});
}

eVtLayoutSpawnResult VtUILayoutShopGuildSetItemSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    // The base class fills the cell first, including its tick. Then either the toggle or the
    // purchased mark is shown, so an owned piece offers nothing to tick.
    const eVtLayoutSpawnResult result = VtUILayoutShopSeasonOffItemSlot::OnSpawnedDrawItem(ownerItem);
    if (const SetPieceSlotData* piece = GetDrawData<SetPieceSlotData>()) {
        VtUtil::SetActive(m_Toggle.Get(), !piece->m_isPurchased);
        VtUtil::SetActive(m_PurchasedMark.Get(), piece->m_isPurchased);
    }
    return result;
}

void VtUILayoutShopGuildSetItemSlot::OnDrawItemClick() {
    const SetPieceSlotData* piece = GetDrawData<SetPieceSlotData>();
    // A tap on an owned piece explains why it can't be bought, instead of opening the item's
    // details.
    if (piece && piece->m_isPurchased)
        VtString::MsgBox(Ref_MessageBox::Already_Have_Greenhouse);
    else
        VtUILayoutShopSeasonOffItemSlot::OnDrawItemClick();
}
