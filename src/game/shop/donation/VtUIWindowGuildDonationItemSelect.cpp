/*
 * Lets the player pick the item to donate from a list that the tabs filter. When the window is
 * shown, it starts with the unfiltered tab, and UpdateLayoutScroll builds the list from the
 * player's items. A pressed slot puts its item in `selected` and calls OnSelectItem, which hands
 * it to CDDonationItem, redraws the donation machine and closes the window.
 */
#include "game/shop/donation/VtUIWindowGuildDonationItemSelect.h"

#include "engine/asset/Fields.h"
#include "game/guild/office/VtUIWindowGuildOffice.h"
#include "game/shop/donation/CDDonationItem.h"
#include "game/shop/donation/VtUIWindowDonationItem.h"
#include "generated/data/DBC_ItemData.h"
#include "ui/layout/ListRows.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE_EMPTY(VtUIWindowGuildDonationItemSelect, VtUIWindowItemSelectBase)
DESCRIBE_EMPTY(VtUILayoutDonationItemSelectSlot, VtUILayoutOwnedItemSlot)
HANDLERS(VtUILayoutDonationItemSelectSlot, HANDLER(OnButton_SelectExchangeItem))

void VtUIWindowGuildDonationItemSelect::OnShowAfter() {
    // Max means "no filter" here. It must be set before the loop, which compares each tab with it.
    currentTabItemType = Ref_ItemType::Max;
    for (const Ref<VtUISelectTabHandler>& tab : tabHandlers)
        VtUtil::SetToggle(tab->Get<Toggle>(), tab->m_TabType == currentTabItemType);
    VtUIWindowItemSelect::OnShowAfter();
}

void VtUIWindowGuildDonationItemSelect::UpdateSelectTabByType(Ref_ItemType type) {
    // Only these two types are used as a filter; a tab of another type shows the full list.
    const bool isOwnTab = type == Ref_ItemType::PLACEITEM || type == Ref_ItemType::CLOTHITEM;
    VtUIWindowItemSelect::UpdateSelectTabByType(isOwnTab ? type : Ref_ItemType::Max);
}

void VtUIWindowGuildDonationItemSelect::UpdateLayoutScroll(bool isSaveScrollPos) {
    Candidates list = CDDonationItem::GetInventoryDonationItemList();
    if (currentTabItemType != Ref_ItemType::Max)
        std::erase_if(list,
                      [this](const auto& candidate) { return candidate->ItemData()->ItemType != currentTabItemType; });
    UpdateLayoutScrollDataList(list, isSaveScrollPos);
}

void VtUIWindowGuildDonationItemSelect::UpdateLayoutScrollDataList(const Candidates& list, bool isSaveScrollPos) {
    FillList<VtUILayoutOwnedItemSlot::ItemSlotData>(itemLayout.Get(), isSaveScrollPos, list);
    ShowNotes(list.empty());
    EventExecuteUpdateInfo();
}

void VtUIWindowGuildDonationItemSelect::OnSelectItem() {
    // The exchange leaves `selected` null, so the window doesn't hold on to the item after it
    // closes.
    CDDonationItem::Get()->SetDonateItem(std::exchange(selected, nullptr));
    VtUIWindowGuildOffice* office = VtUIMode::WindowGuildOffice().IfShown();
    // The choice is already stored, so if the office isn't shown, only the redraw is skipped.
    if (office && office->m_GuildDonation_Machine) office->m_GuildDonation_Machine->UpdateExchangeItem();
    CloseWindow();
}

void VtUILayoutDonationItemSelectSlot::OnButton_SelectExchangeItem() {
    const ItemSlotData* data = GetDrawData<ItemSlotData>();
    VtUIWindowGuildDonationItemSelect* window = data ? VtUIMode::WindowGuildDonationSelect().IfShown() : nullptr;
    if (!window) return;
    // OnSelectItem takes the item from `selected`, so this must come first.
    window->selected = data->exchangeData;
    window->OnSelectItem();
}
