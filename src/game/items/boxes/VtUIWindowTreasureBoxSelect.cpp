/*
 * Runs the two steps of opening a choice box: picking a fixed number of items, then confirming
 * them. ShowTreasureSelectBox stores the stack and box and empties the choices; SelectItem and
 * DeselectItem then change the list, and SetSelectCountLabel brings the counter, the open button
 * and the cells back in line with it. A complete choice goes to the confirmation window, which
 * keeps its own list of item ids and sends the request. Closing the confirmation starts the
 * selection again through init().
 */
#include "game/items/boxes/VtUIWindowTreasureBoxSelect.h"

#include "core/tasks/VtTask.h"
#include "data/rules/BoxGroups.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "game/items/boxes/VtRequestBox.h"
#include "game/items/boxes/VtUILayoutTreasureItemSlot.h"
#include "game/items/CDInventoryItem.h"
#include "generated/data/DBC_BoxData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_MessageBox.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowTreasureBoxSelect, VtUIWindowTreasureBase, FIELD(Label_LimitCount), FIELD(Label_SelectCount),
         FIELD(Button_Open))
HANDLERS(VtUIWindowTreasureBoxSelect, HANDLER(OnClick_Open), HANDLER(Close))
DESCRIBE_EMPTY(VtUIWindowTreasureBoxSelectConfirm, VtUIWindowTreasureBase)
HANDLERS(VtUIWindowTreasureBoxSelectConfirm, HANDLER(OnClick_Open), HANDLER(Close))

void VtUIWindowTreasureBoxSelect::ShowTreasureSelectBox(std::shared_ptr<CDInventoryStackItem> stack,
                                                        Row<DBC_BoxData> box) {
    // The item row must be read before std::move below, which leaves the stack parameter null.
    const Row<DBC_ItemData> item = stack ? stack->ItemData() : nullptr;
    if (!item || !box) return;
    mCurrentStackItem = std::move(stack);
    mCurrentBoxData = box;
    BoxName = item->GetName();
    // LimitCount, not SelRewItemCnt, governs the window from here on. If the two differ, the
    // mismatch is only logged and the window still opens.
    LimitCount = GetChoiceCount(*box);
    if (LimitCount != box->SelRewItemCnt)
        LogError(Format("Box {0} asks for {1} choices but offers {2}", box->BoxId, box->SelRewItemCnt, LimitCount));
    SelectItemList.clear();
    ShowBoxItem(*item);
    VtUtil::SetLabelText(Label_LimitCount.Get(), std::to_string(LimitCount));
    ShowWindow();
    ShowEntries(TreasureItemData::ListOf(*box));
    // Comes last because it needs the new LimitCount and the emptied list, and has the cells of
    // the list check themselves against them.
    SetSelectCountLabel();
}

void VtUIWindowTreasureBoxSelect::SelectItem(const SelectTreasureItem& choice) {
    // The limit is tested before duplicates, so with 2 of 2 chosen even an item that is already in
    // the list brings up the message.
    if (CurrentCount() >= LimitCount) {
        VtString::MsgBox(Ref_MessageBox::Box_Select_Fail, {}, CurrentCount());
    } else if (!IsSelectedItem(choice.ItemId)) {
        SelectItemList.push_back(choice);
        SetSelectCountLabel();
    }
}

void VtUIWindowTreasureBoxSelect::DeselectItem(int32_t itemId) {
    std::erase_if(SelectItemList, [itemId](const SelectTreasureItem& choice) { return choice.ItemId == itemId; });
    SetSelectCountLabel();
}

bool VtUIWindowTreasureBoxSelect::IsSelectedItem(int32_t itemId) const {
    return std::ranges::count(SelectItemList, itemId, &SelectTreasureItem::ItemId) > 0;
}

void VtUIWindowTreasureBoxSelect::SetSelectCountLabel() {
    // With 1 of 3 chosen the label reads (1/3) and the button stays disabled until it reads (3/3).
    VtUtil::SetLabelText(Label_SelectCount.Get(), Format("({0}/{1})", CurrentCount(), LimitCount));
    VtUtil::SetEnable(Button_Open.Get(), IsComplete());
    if (!ItemListLayout) return;
    for (auto* cell : ItemListLayout->FindDrawItems<VtUILayoutTreasureItemSelectSlot>(true, true))
        cell->CheckSelected();
}

void VtUIWindowTreasureBoxSelect::OnClick_Open() {
    // A complete choice also guarantees a stack: LimitCount starts at 0, which never counts as
    // complete, and changes only after a non-null stack has been stored.
    if (!IsComplete() || !IsShowState()) return;
    if (VtUIWindowTreasureBoxSelectConfirm* question = VtUIMode::WindowTreaseurSelectConfirm())
        question->ShowTreasureBox(SelectItemList, mCurrentStackItem->Item_ID);
}

void VtUIWindowTreasureBoxSelectConfirm::ShowTreasureBox(const std::vector<SelectTreasureItem>& choices,
                                                         int32_t boxItemId) {
    mItemId = boxItemId;
    if (const Row<DBC_ItemData> item = DBC_ItemData::GetData(boxItemId, true)) ShowBoxItem(*item);
    SelectItemList.clear();
    // The ids are copied, each one once, so the request doesn't depend on the selection window's
    // list, which init() empties.
    for (const SelectTreasureItem& choice : choices)
        if (!SelectItemList.Contains(choice.ItemId)) SelectItemList.push_back(choice.ItemId);
    ShowWindow();
    ShowEntries(choices);
}

void VtUIWindowTreasureBoxSelectConfirm::OnClick_Open() {
    if (IsShowState()) VtTask::Request(VtRequest::OpenSelectBox(mItemId, SelectItemList));
}

void VtUIWindowTreasureBoxSelectConfirm::Close() {
    // A repeated call on a hidden window stops here and so can't wipe choices made since.
    if (!IsShowState()) return;
    if (VtUIWindowTreasureBoxSelect* selection = VtUIMode::WindowTreaseurSelectBox()) selection->init();
    CloseWindow();
}
