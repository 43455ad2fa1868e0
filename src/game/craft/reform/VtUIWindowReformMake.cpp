/*
 * Shows one reform and sends it to the server once the player agrees. The window serves two flows,
 * told apart by the flag in CDReformMake: from the crafting list it relies on the base class for
 * the list, the bench and the way back, and in the guild flow it uses VtUIWindowGuildReformSelect
 * instead. Whoever opens the window must therefore set the flag first. Pressing the make button
 * runs the checks, then the payment, then the request.
 */
#include "game/craft/reform/VtUIWindowReformMake.h"

#include "core/tasks/VtTask.h"
#include "game/craft/reform/CDReformDetailSlot.h"
#include "game/craft/reform/CDReformMake.h"
#include "game/craft/reform/VtUIWindowGuildReformSelect.h"
#include "game/craft/VtRequestCraft.h"
#include "game/craft/VtUIWindowCraftingDetail.h"
#include "game/craft/Workbench.h"
#include "game/items/VtUtilItem.h"
#include "game/shop/VtUtilPrice.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_ReformItemData.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_PriceType.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/window/VtUIMode.h"

DESCRIBE_EMPTY(VtUIWindowReformMake, VtUIWindowMakeBase)

static bool IsInGuildFlow() { return CDReformMake::Get()->IsGuildReformMake; }

void VtUIWindowReformMake::SetCraftingMakeWindow(std::shared_ptr<CDReformDetailSlot> detailInfo,
                                                 std::shared_ptr<CDFieldObject> workbench, MakeWindowOptions options) {
    // An incomplete entry opens nothing. Later steps, such as SetProduct and OnButton_MakeItem,
    // use the reform row without another check.
    if (detailInfo && detailInfo->ReformData && detailInfo->dbcReformData && detailInfo->dbcCraftingData)
        Show(std::move(detailInfo), std::move(workbench), options);
}

void VtUIWindowReformMake::SetRecipeCraftingMakeWindow(std::shared_ptr<CDReformDetailSlot> detailInfo) {
    SetCraftingMakeWindow(std::move(detailInfo), nullptr, {.IsSetTarget = false, .IsRecipeCrafting = true});
}

bool VtUIWindowReformMake::CheckLimitCount() const {
    return VtUIWindowMakeBase::CheckLimitCount(m_detailInfo->GetListId(), GetCurrentMakeCount());
}

void VtUIWindowReformMake::OnShowBefore() {
    VtUIWindowMakeBase::OnShowBefore();
    // GetList returns null in the guild flow, so this step is skipped there.
    if (VtUIWindowCraftingDetail* list = GetList()) list->ReturnTo(CraftingObject);
}

void VtUIWindowReformMake::OnButton_MakeItem() {
    // The cast relies on SetCraftingMakeWindow, which passes a CDReformDetailSlot to Show.
    const auto entry = std::static_pointer_cast<CDReformDetailSlot>(m_detailInfo);
    if (!entry) return;
    const DBC_ReformItemData& reform = *entry->dbcReformData;
    // The furniture that is being reformed leaves the bag, too.
    List<int32_t> consumedIds = reform.ReqItemIdArray, consumedCounts = reform.ReqItemValueArray;
    // The lists are copies, so the table row stays as it is. Two materials become three entries,
    // the last being one piece of the old furniture, whose place in the bag can then count as
    // freed.
    consumedIds.push_back(entry->GetListId());
    consumedCounts.push_back(1);
    // The checks stop at the first that fails, so the position is tested before the count and the
    // bag space.
    if (!Workbench::CheckPosition(Ref_CraftType(reform.CraftType)) || !CheckCount() ||
        !VtUtil::IsEnoghInventorySlot(reform.ItemId, 1, consumedIds, consumedCounts))
        return;
    // The lambda holds its own pointer to the entry, so the request still has it if the window
    // changes while the player answers.
    const auto start = [entry] { VtTask::Request(VtRequest::_Request_Reform(entry)); };
    const auto ask = [this, start] { VtString::MsgBox(Ref_MessageBox::Do_Reform_Confirm, OnOkYes(this, start)); };
    // If the price is in cash, ConfirmPayment already asks the player. Otherwise, `ask` does.
    VtUtil::ConfirmPayment(reform.PriceType, reform.PriceValue,
                           reform.PriceType == Ref_PriceType::CASH ? Callback<>(this, start) : Callback<>(this, ask));
}

void VtUIWindowReformMake::OnButton_BackToCraftingSelect() {
    if (!IsInGuildFlow()) return VtUIWindowMakeBase::OnButton_BackToCraftingSelect();
    // GetMode gives the same mode in both flows, so this closes the reform window and reopens the
    // selection.
    VtUIWindowGuildReformSelect::ReturnFrom({GetMode()});
}

eVtUIMode VtUIWindowReformMake::GetMode() const { return eVtUIMode::Guild_Craft_Ready; }

std::shared_ptr<CDMakeBase> VtUIWindowReformMake::GetData() const { return CDReformMake::Get(); }

VtUIWindowCraftingDetail* VtUIWindowReformMake::GetList() const {
    return IsInGuildFlow() ? nullptr : VtUIWindowMakeBase::GetList();
}

Row<DBC_ItemData> VtUIWindowReformMake::GetWorkbenchItem() const {
    if (!IsInGuildFlow()) return VtUIWindowMakeBase::GetWorkbenchItem();
    const VtUIWindowGuildReformSelect* selection = VtUIMode::WindowGuildReformSelect();
    // The guild flow knows its bench by item id, so the row is looked up from that. It is null if
    // the selection window is missing.
    return selection ? DBC_ItemData::GetData(selection->CraftingObjectItemId, false) : nullptr;
}
