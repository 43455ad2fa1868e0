/*
 * Lets the player swap a worn perfume for a new one. SetInfo stores the new item and opens the
 * window through the Perfume_Change mode. OnIconClick is the centre of the window: taps, the
 * showing of the window and TakeFreeSlot all go through it, and it updates the toggles, the shared
 * CDPerfumeChange and the list of buffs together. OnChangeBtn sends the request for the slot that
 * OnIconClick chose last.
 */
#include "game/dress/perfume/VtUIWindowPerfumeChange.h"

#include "core/tasks/VtTask.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Toggle.h"
#include "game/dress/CDPerfume.h"
#include "game/dress/perfume/PerfumeToggles.h"
#include "game/dress/VtRequestPerfume.h"
#include "game/player/CDUser.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtUIMode.h"
#include "ui/layout/VtUIListView.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(CDPerfumeChange, Context, OBSERVED(ChangeName), OBSERVED(ChangeIconId), OBSERVED(IsSelected),
         OBSERVED(SelectedName), OBSERVED(SelectedIconId))
DESCRIBE(VtUIWindowPerfumeChange, VtUIWindow, FIELD(SlotToggles), FIELD(BuffListView))
HANDLERS(VtUIWindowPerfumeChange, HANDLER(OnChangeBtn))

void CDPerfumeChange::InitChangeData(Row<DBC_ItemData> dbcItemData) {
    SetIsSelected(false);
    // OnIconClick passes null to clear only the selection. The name and icon of the new perfume
    // then stay as they are.
    if (!dbcItemData) return;
    SetChangeName(dbcItemData->GetName());
    SetChangeIconId(dbcItemData->IconId);
}

void CDPerfumeChange::SetSelectedData(Row<DBC_ItemData> dbcItemData) {
    if (!dbcItemData) return;
    SetIsSelected(true);
    SetSelectedName(dbcItemData->GetName());
    SetSelectedIconId(dbcItemData->IconId);
}

void VtUIWindowPerfumeChange::SetInfo(Row<DBC_ItemData> dbcItemData) {
    if (!dbcItemData) return;
    SetContext(CDPerfumeChange::Get());
    CDPerfumeChange::Get()->InitChangeData(dbcItemData);
    // Must be set before OnIconClick, which uses it to work out the new buffs.
    NewItemId = dbcItemData->ItemId;
    OnIconClick(0);
    if (VtUIMode::Current() == eVtUIMode::Perfume_Change)
        ShowWindow();
    else
        VtUIMode::Begin(eVtUIMode::Perfume_Change, VtUIMode::useWindowTask);
}

void VtUIWindowPerfumeChange::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    PerfumeToggles::Watch(SlotToggles, {this, &VtUIWindowPerfumeChange::OnIconClick});
}

// Fills the list of buffs again, because the list gets its final size when the window is shown.
void VtUIWindowPerfumeChange::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    OnIconClick(SelectedIndex);
}

void VtUIWindowPerfumeChange::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    // If another mode has already taken over, that mode is left alone.
    if (VtUIMode::Current() == eVtUIMode::Perfume_Change)
        VtUIMode::End(eVtUIMode::Perfume_Change, VtUIMode::useWindowTask);
}

void VtUIWindowPerfumeChange::OnIconClick(int32_t slotIndex) {
    const CDUser* me = CDUser::Mine();
    // With slots 0 and 2 taken and slot 1 free, a tap on 2 selects 1. Without a user, the tapped
    // index stands.
    if (const int32_t free = me ? me->Perfume->GetEmptySlot() : -1; free >= 0) slotIndex = free;  // prefer a free slot
    SelectedIndex = slotIndex;
    // Corrects the toggles when a free slot has replaced the tapped one. This doesn't call the
    // toggles' callbacks, so OnIconClick isn't entered again.
    PerfumeToggles::Show(SlotToggles, slotIndex);
    if (!me) return;
    BuffValues buffs = GetPlayerBuffs(*me->Char);
    CDPerfumeChange::Get()->InitChangeData(nullptr);
    if (const CDPerfume::Slot slot = me->Perfume->GetPerfumeSlot(slotIndex)) {
        CDPerfumeChange::Get()->SetSelectedData(slot->ItemData());
        // Compares the buffs of now with those that the character would have with the new perfume
        // in this slot. Without a slot, the list shows the present buffs alone.
        buffs = CompareBuffs(buffs, GetPlayerBuffs(*me->Char, DBC_ItemData::GetData(NewItemId, false), slotIndex));
    }
    ItemBuffs.Show(BuffListView.Get(), std::move(buffs));
}

void VtUIWindowPerfumeChange::OnChangeBtn() {
    if (!IsShowWindow()) return;
    CloseWindow();
    const CDUser* me = CDUser::Mine();
    // If a slot has become free, no perfume needs to be replaced.
    if (const CDPerfume::Slot slot = me ? me->Perfume->GetPerfumeSlot(SelectedIndex) : nullptr)
        VtTask::Request(VtRequest::_UsePerfume(NewItemId, me->Perfume->IsFullSlot() ? slot->ItemId : 0));
}
