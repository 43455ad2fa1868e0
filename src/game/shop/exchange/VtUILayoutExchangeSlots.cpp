/*
 * Draws the rows of the exchange machine's three lists and handles taps on them. A row reads its
 * data when it spawns and gives its icons back when it despawns. Changes of count go from the
 * buttons or the slider through ChooseCount to CDExchangeItem, which clamps the number and
 * recomputes the totals, and then to the window. The reward and result rows share a base class
 * that draws the icon and shows the name, and they differ in where the item id comes from.
 */
#include "game/shop/exchange/VtUILayoutExchangeSlots.h"

#include "core/text/VtUtilText.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "game/items/slots/VtUIItemIcon.h"
#include "game/shop/exchange/VtUIWindowExchangeItem.h"
#include "generated/data/DBC_ExchangeItemData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_MessageBox.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/common/VtUIWindowToolTip.h"
#include "ui/widgets/SliderCount.h"
#include "ui/widgets/VtUIChildWidgetAlign.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUILayoutExchangeListSlot, VtUILayoutDrawItem, FIELD(exchangeItemIcon), FIELD(bonusItemIcons),
         FIELD(bonusAlign), FIELD(amountSlider))
HANDLERS(VtUILayoutExchangeListSlot, HANDLER(OnButton_Minus), HANDLER(OnButton_Plus), HANDLER(OnSliederChange_Amount),
         HANDLER(OnButton_BonusItem), HANDLER(OnButton_ItemCancel))
DESCRIBE(VtUILayoutExchangeGainSlot, VtUILayoutDrawItem, FIELD(m_item))
HANDLERS(VtUILayoutExchangeGainSlot, HANDLER(OnButton_Click))
DESCRIBE_EMPTY(VtUILayoutExchangeRewardSlot, VtUILayoutExchangeGainSlot)
DESCRIBE(VtUILayoutExchangeResultSlot, VtUILayoutExchangeGainSlot, FIELD(m_amount), FIELD(m_effRare))

namespace {

void ShowName(int32_t itemId, Node& target) {
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, false);
    // An unknown item, such as id 0 from a row without data, shows no tooltip unless the table has
    // a row for it.
    if (VtUIWindowTooltipString* tooltip = item ? VtUIMode::WindowTooltipString().Get() : nullptr)
        tooltip->ShowTooltip(item->GetName(), target, Pivot::Center, true, false);
}

const List<int32_t>& GetRareItems(const CDExchangeItemData& entry) {
    // The entry must not be empty: ExchangeData and the table row are dereferenced unchecked.
    // Entries in ExchangeItemDataList were built from an existing row, so they meet this.
    return DBC_ExchangeItemData::GetData(entry.ExchangeData->m_itemId, false)->RareItemIdArray;
}

}  // namespace

// Returns null while the row has no data, so callers check it before they touch the entry.
CDExchangeItemData* VtUILayoutExchangeListSlot::Entry() const {
    const SlotData* data = GetDrawData<SlotData>();
    return data ? data->ExchangeItemData.get() : nullptr;
}

eVtLayoutSpawnResult VtUILayoutExchangeListSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    if (const CDExchangeItemData* entry = Entry()) {
        // Binding needs the shared pointer, not the plain one from Entry.
        SetContext(GetDrawData<SlotData>()->ExchangeItemData);
        const VtExchangeData& item = *entry->ExchangeData;
        if (exchangeItemIcon)
            exchangeItemIcon->SetItem(item.m_itemId, item.m_colorA, item.m_colorB, GetListRect(*this));
        SettingAmountUI();
        SettingBonusRewardUI();
    }
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutExchangeListSlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    if (exchangeItemIcon) exchangeItemIcon->DespawnObject();
    for (const Ref<VtUIItemIcon>& icon : bonusItemIcons)
        if (icon) icon->DespawnObject();
}

void VtUILayoutExchangeListSlot::SettingAmountUI() {
    if (const CDExchangeItemData* entry = Entry())
        MoveSlider(amountSlider.Get(), entry->SelectedItemCount(), entry->MinItemCount(), entry->MaxItemCount());
}

void VtUILayoutExchangeListSlot::SettingBonusRewardUI() {
    // Needs an entry, which the caller has already checked.
    const List<int32_t>& rareItems = GetRareItems(*Entry());
    for (size_t i = 0; i < bonusItemIcons.size(); ++i) {
        if (!bonusItemIcons[i]) continue;
        // An id of 0 marks an unused place. With three icons and the ids 501 and 0, just the first
        // icon is shown.
        const bool isShown = i < rareItems.size() && rareItems[i] != 0;
        VtUtil::SetActive(bonusItemIcons[i].Get(), isShown);
        if (isShown) bonusItemIcons[i]->SetItem(rareItems[i], GetListRect(*this));
    }
    // Comes after the loop, because the loop decides which icons are visible.
    if (bonusAlign) bonusAlign->ReAlign();
}

void VtUILayoutExchangeListSlot::AddAmount(int32_t pieces) {
    CDExchangeItemData* entry = Entry();
    if (!entry) return;
    // The sum may leave the allowed range, because ChooseCount ends in a clamp: at a maximum of 5,
    // the plus button asks for 6 and the count stays at 5.
    ChooseCount(*entry, entry->SelectedItemCount() + pieces);
    // The count didn't come from the slider here, so the slider has to be moved to the clamped
    // value.
    SettingAmountUI();
}

void VtUILayoutExchangeListSlot::OnSliederChange_Amount() {
    if (CDExchangeItemData* entry = Entry()) ChooseCount(*entry, ReadSlider(amountSlider.Get()));
}

void VtUILayoutExchangeListSlot::ChooseCount(CDExchangeItemData& entry, int32_t count) {
    // The count and the totals must be updated first, so that the window finds the new values in
    // OnCountChosen.
    CDExchangeItem::Get()->ChangeExchangeItemDataCount(entry, count);
    if (VtUIWindowExchangeItem* machine = VtUIMode::WindowExchangeMain().IfShown()) machine->OnCountChosen(entry);
}

void VtUILayoutExchangeListSlot::OnButton_BonusItem() {
    const CDExchangeItemData* entry = Entry();
    if (!entry || !Button::current) return;
    const List<int32_t>& rareItems = GetRareItems(*entry);
    // Finds the tapped icon by comparing its node with that of the current button. The shorter of
    // the two lists sets the limit, since the layout may have more icons than the item has rare
    // rewards.
    for (size_t i = 0; i < std::min(bonusItemIcons.size(), rareItems.size()); ++i)
        if (bonusItemIcons[i] && &bonusItemIcons[i]->GetNode() == &Button::current->GetNode())
            return ShowName(rareItems[i], bonusItemIcons[i]->GetNode());
}

void VtUILayoutExchangeListSlot::OnButton_ItemCancel() {
    if (!Entry()) return;
    // Holds the entry by shared pointer and doesn't capture the row, so the answer applies to the
    // right entry even if the row has despawned or shows another item by then.
    const auto remove = [entry = GetDrawData<SlotData>()->ExchangeItemData] {
        // If the machine's window is no longer shown when the answer comes, the entry stays.
        if (VtUIWindowExchangeItem* machine = VtUIMode::WindowExchangeMain().IfShown())
            machine->RemoveExchangeItemData(*entry);
    };
    VtString::MsgBox(Ref_MessageBox::ExchangeItem_Single_Cancel_Ask, OnOkYes(CDExchangeItem::Get().get(), remove),
                     Entry()->SelectedItemName());
}

eVtLayoutSpawnResult VtUILayoutExchangeGainSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    // GetItemId is virtual, so this draws the item of the derived row.
    if (m_item) m_item->SetItem(GetItemId(), GetListRect(*this));
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutExchangeGainSlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    if (m_item) m_item->DespawnObject();
}

void VtUILayoutExchangeGainSlot::OnButton_Click() { ShowName(GetItemId(), GetNode()); }

eVtLayoutSpawnResult VtUILayoutExchangeRewardSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutExchangeGainSlot::OnSpawnedDrawItem(ownerItem);
    // UpdateRewards reuses the reward objects, so a bound row follows a new total without being
    // spawned again.
    if (const ItemSlotData* data = GetDrawData<ItemSlotData>()) SetContext(data->m_RewardData);
    return eVtLayoutSpawnResult::None;
}

int32_t VtUILayoutExchangeRewardSlot::GetItemId() const {
    const ItemSlotData* data = GetDrawData<ItemSlotData>();
    return data ? data->m_RewardData->ItemId() : 0;
}

eVtLayoutSpawnResult VtUILayoutExchangeResultSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutExchangeGainSlot::OnSpawnedDrawItem(ownerItem);
    if (const SlotData* data = GetDrawData<SlotData>()) {
        // The result line is a copy and isn't bound, so the amount and the rare effect are set
        // once per spawn.
        VtUtil::SetLabelText(m_amount.Get(), VtUtil::GetComma(data->m_resultData.m_count));
        VtUtil::SetActive(m_effRare.Get(), data->m_resultData.m_isRare);
    }
    return eVtLayoutSpawnResult::None;
}

int32_t VtUILayoutExchangeResultSlot::GetItemId() const {
    const SlotData* data = GetDrawData<SlotData>();
    // Id 0 stands for a row without data, as in the other gain rows.
    return data ? data->m_resultData.m_itemId : 0;
}
