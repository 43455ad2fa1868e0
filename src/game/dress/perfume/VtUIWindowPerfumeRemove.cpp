/*
 * Shows the details of a worn perfume and removes it after a question. SetInfo serves both the
 * opening of the window and a tap on a slot toggle. It selects the slot in the user's CDPerfume,
 * from which OnRemoveBtn later takes the perfume. Once open, the window also closes on a tap or a
 * drag elsewhere, unless the question has been asked.
 */
#include "game/dress/perfume/VtUIWindowPerfumeRemove.h"

#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Toggle.h"
#include "game/dress/CDPerfume.h"
#include "game/dress/perfume/PerfumeToggles.h"
#include "game/dress/VtRequestPerfume.h"
#include "game/items/slots/VtUIBuffInfo.h"
#include "game/player/CDUser.h"
#include "generated/data/DBC_BuffDesc.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_ValueFormatType.h"
#include "generated/enums/Ref_MessageBox.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/common/VtUIMessageBox.h"
#include "ui/layout/VtUILayoutScrollView.h"

DESCRIBE(VtUIWindowPerfumeRemove, VtUIWindow, FIELD(SlotToggles), FIELD(LayoutScroll))
HANDLERS(VtUIWindowPerfumeRemove, HANDLER(OnRemoveBtn), HANDLER(OnCloseEvent))

void VtUIWindowPerfumeRemove::SetInfo(int32_t slotIndex) {
    const CDUser* me = CDUser::Mine();
    const CDPerfume::Slot slot = me ? me->Perfume->GetPerfumeSlot(slotIndex) : nullptr;
    if (!slot || !slot->IsEnable()) return;
    SetContext(me->Perfume);
    // OnRemoveBtn acts on the slot that is selected here, not on the state of the toggles.
    me->Perfume->SelectSlot(slotIndex);
    // Sets the remaining time before the window appears, rather than at its first update.
    me->Perfume->UpdateTimeText();
    PerfumeToggles::Show(SlotToggles, slotIndex);
    ShowWindow();
    SetBuffListInfo(slotIndex);
}

void VtUIWindowPerfumeRemove::SetBuffListInfo(int32_t slotIndex) {
    using SlotData = VtUILayoutBuffSlot::ItemSlotData;
    // Relies on the checks in SetInfo: without a user or a slot, this line would dereference null.
    const Row<DBC_ItemData> item = CDUser::Mine()->Perfume->GetPerfumeSlot(slotIndex)->ItemData();
    if (!item || !LayoutScroll) return;
    std::vector<std::shared_ptr<SlotData>> rows;
    for (size_t i = 0; i < item->BuffDescArray.size(); ++i) {
        const Row<DBC_BuffDesc> buff = DBC_BuffDesc::GetData(item->BuffDescArray[i], true);
        // A buff without a description or a known value format gets no row, so there may be fewer
        // rows than buffs.
        if (!buff || !DBC_ValueFormatType::GetData(buff->ValueFormat, true)) continue;
        // The list of values may be shorter than the list of buffs. With three buffs and two
        // values, the third buff shows the amount 0.
        const int32_t* amount = item->BuffDescValueArray.At(int64_t(i));
        rows.push_back(std::make_shared<SlotData>(BuffWords(*buff, buff->GetDesc(), amount ? *amount : 0)));
    }
    LayoutScroll->AutoSettingLayout(false, int(rows.size()), rows);
    LayoutScroll->RefreshScrollView(true);
}

void VtUIWindowPerfumeRemove::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    PerfumeToggles::Watch(SlotToggles, {this, &VtUIWindowPerfumeRemove::SetInfo});
}

// Listens to taps only when the window is fully open. Otherwise, the tap that opens the window would also close it.
void VtUIWindowPerfumeRemove::OnShowActionFinish() {
    VtUIWindow::OnShowActionFinish();
    Touch::OnAnyClick().AddOnce({this, &VtUIWindowPerfumeRemove::OnClickEvent});
    Touch::OnAnyDrag().AddOnce({this, &VtUIWindowPerfumeRemove::OnDragEvent});
}

void VtUIWindowPerfumeRemove::OnUpdateUI() {
    VtUIWindow::OnUpdateUI();
    if (const CDUser* me = CDUser::Mine()) me->Perfume->UpdateTimeText();
}

void VtUIWindowPerfumeRemove::OnHideActionStart() {
    VtUIWindow::OnHideActionStart();
    // The listeners are removed as soon as the hiding starts, so taps during the closing animation
    // don't reach this window.
    Touch::OnAnyClick().Remove({this, &VtUIWindowPerfumeRemove::OnClickEvent});
    Touch::OnAnyDrag().Remove({this, &VtUIWindowPerfumeRemove::OnDragEvent});
}

void VtUIWindowPerfumeRemove::OnClickEvent(Node& touched) {
    // A tap inside the window finds this window above the touched node and leaves it open.
    if (touched.GetAbove<VtUIWindow>() != this) OnCloseEvent();
}

void VtUIWindowPerfumeRemove::OnCloseEvent() {
    // The message box lies outside this window, so without this check a tap on its buttons would
    // also close the window behind it.
    if (!question) CloseWindow();
}

void VtUIWindowPerfumeRemove::OnRemoveBtn() {
    const CDUser* me = CDUser::Mine();
    const CDPerfume::Slot slot = me ? me->Perfume->GetCurrentSlot() : nullptr;
    if (!slot) return;
    // The perfume may run out before the player confirms its removal.
    const auto isWorn = [slot, itemId = slot->ItemId] {
        // The id is compared as well as the status, because the same slot object may hold another
        // perfume by the time the player answers.
        return slot->ItemId == itemId && slot->CurrentStatus != CDPerfumeSlot::eStatus::End;
    };
    if (!isWorn()) return CloseWindow();
    // Calls CloseWindow directly, because OnCloseEvent does nothing while `question` is set. The
    // perfume is checked again at the answer, and if it has ended the window closes without a
    // request.
    const auto remove = [this, isWorn, itemId = slot->ItemId] {
        CloseWindow();
        if (isWorn()) VtTask::Request(VtRequest::_RemovePerfume(itemId));
    };
    question = VtString::MsgBox(Ref_MessageBox::UseItemRemove_Confirm, OnOkYes(this, remove),
                                me->Perfume->SelectedPerfumeName());
    // Gives the box the same condition, so that the question doesn't outlast the perfume it is
    // about.
    if (question) question->KeepWhile(isWorn);
}
