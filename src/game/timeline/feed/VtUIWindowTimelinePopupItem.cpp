/*
 * Lists items and rewards in a scroll view. SetItemList opens the window and makes a row of data
 * for each content. A slot reads its row's data when it is spawned and again when it is clicked.
 */
#include "game/timeline/feed/VtUIWindowTimelinePopupItem.h"

#include "engine/asset/Fields.h"
#include "game/items/rewards/VtUIRewardInfoSetter.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "ui/common/VtUIWindowToolTip.h"
#include "ui/layout/ListRows.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowTimelinePopupItem, VtUIWindow, FIELD(ItemScrollView))
DESCRIBE(VtUILayoutTimelinePopupItemSlot, VtUILayoutDrawItem, FIELD(ItemIcon))

using ItemSlotData = VtUILayoutTimelinePopupItemSlot::ItemSlotData;

void VtUIWindowTimelinePopupItem::SetItemList(const std::vector<FeedContent>& contents) {
    ShowWindow();
    FillList<ItemSlotData>(ItemScrollView.Get(), false, contents);
}

void VtUIWindowTimelinePopupItem::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    if (ItemScrollView) ItemScrollView->ClearLayout();
}

eVtLayoutSpawnResult VtUILayoutTimelinePopupItemSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    const ItemSlotData* data = GetDrawData<ItemSlotData>();
    if (data && ItemIcon) data->content.ShowIn(*ItemIcon, GetListRect(*this));
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutTimelinePopupItemSlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    // Spawning leaves the icon alone if there is no data, so a reused slot would still show its
    // earlier item without this.
    if (ItemIcon) ItemIcon->Clear();
}

void VtUILayoutTimelinePopupItemSlot::OnClick() {
    VtUILayoutDrawItem::OnClick();
    const ItemSlotData* data = GetDrawData<ItemSlotData>();
    // Without data, or for content without a name, the text is empty and no tooltip is shown.
    const Text name = data ? data->content.GetName() : Text("");
    if (VtUIWindowTooltipString* tooltip = name.empty() ? nullptr : VtUIMode::WindowTooltipString().Get())
        tooltip->ShowTooltip(name, GetNode(), Pivot::Top, true, false);
}
