/*
 * Shows a box's contents and starts its opening or sale. Both ShowTreasureBox overloads end in the
 * one that takes an item row, which stores the box, sets up the widgets, shows the window and
 * calls SetItemList to build and sort the entries. The entries stay in current_ItemList, where
 * GetBoxItemRate and the rate window's button read them. Open and sell act on mCurrentStackItem,
 * which is null in a preview, so they do nothing there.
 */
#include "game/items/boxes/VtUIWindowTreasureBox.h"

#include "core/tasks/VtTask.h"
#include "data/rules/BoxGroups.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/UIWidget.h"
#include "game/field/objects/ObjectManager.h"
#include "game/items/boxes/VtRequestBox.h"
#include "game/items/boxes/VtUILayoutTreasureItemSlot.h"
#include "game/items/boxes/VtUIWindowTreasureBoxSelect.h"
#include "game/items/CDInventoryItem.h"
#include "game/items/slots/ItemTexts.h"
#include "game/items/VtUIWindowItemInfo.h"
#include "game/items/VtUIWindowPopupItemSell.h"
#include "generated/data/DBC_BoxData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtWindowType.h"
#include "generated/enums/FieldType.h"
#include "generated/enums/Ref_GameString.h"
#include "ui/layout/CenterRow.h"
#include "ui/layout/ListRows.h"
#include "ui/render/VtUtilAtlas.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowTreasureBase, VtUIWindow, FIELD(BoxIcon), FIELD(BoxNameLabel), FIELD(BoxDescLabel),
         FIELD(ItemListLayout))
DESCRIBE(VtUIWindowTreasureBox, VtUIWindowTreasureBase, FIELD(ContentKindLabel), FIELD(Widget_ItemList),
         FIELD(Widget_Blind_Info), FIELD(m_buttonGroup), FIELD(Rate_Button), FIELD(Body))
HANDLERS(VtUIWindowTreasureBox, HANDLER(OnClick_Open), HANDLER(OnClick_Sell), HANDLER(OnButton_TreasureBoxRateInfo),
         HANDLER(Close))
DESCRIBE(VtUIWindowTreasureBoxRate, VtUIWindowTreasureBase, FIELD(GroupsNote))

void VtUIWindowTreasureBase::ShowBoxItem(const DBC_ItemData& item) {
    VtUtil::SetAtlasSprite(BoxIcon.Get(), item.AtlasType, item.IconId);
    VtUtil::SetLabelText(BoxNameLabel.Get(), item.GetName());
    VtUtil::SetLabelText(BoxDescLabel.Get(), ItemTexts::GetDescription(item));
}

void VtUIWindowTreasureBase::ShowEntries(const std::vector<TreasureItemData>& entries) {
    if (!ItemListLayout) return;
    // The old cells must go first so that the new entries replace them. Centring comes last, once
    // the row is filled.
    ItemListLayout->ClearLayout();
    FillList<VtUILayoutTreasureItemSlot::ItemSlotData>(ItemListLayout.Get(), false, entries);
    CenterRow(*ItemListLayout);
}

void VtUIWindowTreasureBox::ShowTreasureBox(std::shared_ptr<CDInventoryStackItem> stack, Row<DBC_BoxData> box,
                                            bool showRateButton) {
    if (!stack || !stack->ItemData() || !box) return;
    ShowTreasureBox(stack->ItemData(), box, true, showRateButton);
    // This must follow the call above, because the other overload resets the stack to null. In the
    // reverse order the open and sell buttons would do nothing.
    mCurrentStackItem = std::move(stack);
}

void VtUIWindowTreasureBox::ShowTreasureBox(Row<DBC_ItemData> item, Row<DBC_BoxData> box, bool showButtonGroup,
                                            bool showRateButton) {
    if (!item || !box) return;
    // Drops the stack of a box shown earlier; otherwise a preview could open or sell that one.
    mCurrentStackItem = nullptr;
    mItemData = item;
    mBoxData = box;
    BoxName = item->GetName();
    ShowBoxItem(*item);
    // Either the list or the notice for hidden contents is shown, never both.
    VtUtil::SetActive(Widget_ItemList.Get(), box->IsPreview);
    VtUtil::SetActive(Widget_Blind_Info.Get(), !box->IsPreview);
    VtUtil::SetActive(m_buttonGroup.Get(), showButtonGroup);
    constexpr int HeightWithButtons = 860, HeightWithoutButtons = 696;
    if (Body) Body->SetHeight(showButtonGroup ? HeightWithButtons : HeightWithoutButtons);
    VtUtil::SetActive(Rate_Button.Get(),
                      showRateButton && box->IsPreview && !IsSelectBox(*box));  // no odds if the player picks the items
    ShowWindow();
    SetItemList();
}

// Needs mBoxData, which ShowTreasureBox sets before it calls this.
void VtUIWindowTreasureBox::SetItemList() {
    const DBC_BoxData& box = *mBoxData;
    current_ItemList = box.IsPreview ? TreasureItemData::ListOf(box) : std::vector<TreasureItemData>();
    // Sorts by rate, then item id, then count, all ascending: rate 5 with item 20, rate 5 with
    // item 10 and rate 1 with item 30 become items 30, 10, 20. Entries equal in all three keep the
    // table's order. In a choice box the rates are 0, so the ids decide.
    std::ranges::stable_sort(current_ItemList, {}, [](const TreasureItemData& entry) {
        return std::tuple(entry.ItemRate, entry.ItemId, entry.ItemCount);
    });
    // Counted from the table row and not from current_ItemList, so the text has the right number
    // even if the contents are hidden.
    const auto groups = int32_t(GetRandomGroups(box).size());
    VtUtil::SetLabelText(ContentKindLabel.Get(),
                         IsSelectBox(box) ? VtString::Get(Ref_GameString::Box_Select_Desc, GetChoiceCount(box))
                                          : VtString::Get(Ref_GameString::Box_Random_Desc, groups));
    ShowEntries(current_ItemList);
}

// These getters give 0 or an empty string until a box has been shown. Closing the window doesn't
// reset them here.
int32_t VtUIWindowTreasureBox::GetBoxId() const { return mBoxData ? mBoxData->BoxId : 0; }
int32_t VtUIWindowTreasureBox::GetItemId() const { return mItemData ? mItemData->ItemId : 0; }
std::string VtUIWindowTreasureBox::GetItemIconId() const { return mItemData ? std::string(mItemData->IconId) : ""; }

// An item listed twice with rates 3 and 5 gives 8. These are the raw ItemRate values, not
// percentages, and a box with hidden contents gives 0 for every item.
int32_t VtUIWindowTreasureBox::GetBoxItemRate(int32_t itemId) const {
    int32_t sum = 0;
    for (const TreasureItemData& entry : current_ItemList)
        if (entry.ItemId == itemId) sum += entry.ItemRate;
    return sum;
}

void VtUIWindowTreasureBox::OnClick_Open() {
    // The stack is set only after mBoxData, so this test also covers the use of mBoxData below.
    if (!mCurrentStackItem || !IsShowState()) return;
    // A random box is requested at once. A choice box sends nothing yet and hands the stack to the
    // selection window. This window stays open meanwhile; a successful reply closes it.
    if (!IsSelectBox(*mBoxData))
        VtTask::Request(VtRequest::OpenRandomBox(mCurrentStackItem->Item_ID));
    else if (VtUIWindowTreasureBoxSelect* selection = VtUIMode::WindowTreaseurSelectBox())
        selection->ShowTreasureSelectBox(mCurrentStackItem, mBoxData);
}

void VtUIWindowTreasureBox::OnClick_Sell() {
    const FieldType field = ObjectManager::GetCurFieldType();
    // Selling works only while the current field is Velmora or a room.
    if (!mCurrentStackItem || !IsShowState() || (field != FieldType::Velmora && field != FieldType::Room)) return;
    VtUIWindowItemInfo* seller = VtUIMode::WindowItemInfo();
    VtUIWindowPopupItemSell* popup = VtUIMode::WindowItemSell();
    // Both windows must exist before either is changed, so a missing popup doesn't leave the item
    // window with a new stack.
    if (!seller || !popup) return;
    // The item window gets the stack before the popup opens with the item's id and the stack's
    // full count.
    seller->SetCurrentStackItem(mCurrentStackItem);
    popup->ShowItemSellWindow(mCurrentStackItem->Item_ID, mCurrentStackItem->Item_Count());
}

void VtUIWindowTreasureBox::OnButton_TreasureBoxRateInfo() {
    VtUIGlobalWindowMgr* windows = VtUIGlobalWindowMgr::Get();
    if (!windows || !mItemData) return;
    // The rate window gets the list as sorted by SetItemList, so both windows show the same order.
    if (auto* popup = windows->GetWindow<VtUIWindowTreasureBoxRate>(eVtWindowType::TreasureBox_popup_Rate))
        popup->ShowTreasureBoxRate(current_ItemList, *mItemData);
}

void VtUIWindowTreasureBoxRate::ShowTreasureBoxRate(const std::vector<TreasureItemData>& entries,
                                                    const DBC_ItemData& boxItem) {
    ShowBoxItem(boxItem);
    // Without a list there is nothing to show, so the window doesn't open.
    if (!ItemListLayout) return;
    // Comparing with the first entry is enough: groups 1, 1, 2 show the note and 1, 1 don't. For
    // an empty list the test never runs, so entries[0] isn't read.
    VtUtil::SetActive(GroupsNote.Get(), std::ranges::any_of(entries, [&](const TreasureItemData& entry) {
                          return entry.itemGroup != entries[0].itemGroup;
                      }));
    ShowWindow();
    ShowEntries(entries);
}

void VtUIWindowTreasureBoxRate::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    // The cells aren't kept while the window is hidden; ShowEntries fills the list anew at the
    // next opening.
    if (ItemListLayout) ItemListLayout->ClearLayout();
}
