/*
 * Fills the paging and text cells when they are spawned for an item. The paging cell calls its
 * data's onSeen, while the text cell writes one text into two labels and shows one of them.
 * Hooks::showsBirthday decides which, and OnFrame follows its later changes.
 */
#include "ui/layout/VtUILayoutSlots.h"

#include "core/Hooks.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE_EMPTY(VtUILayoutEmptySlot, VtUILayoutDrawItem)
DESCRIBE_EMPTY(VtUILayoutPagingSlot, VtUILayoutDrawItem)
DESCRIBE(VtUILayoutTextSlot, VtUILayoutDrawItem, FIELD(m_TextLabel), FIELD(m_TextLabel_Disable))

eVtLayoutSpawnResult VtUILayoutPagingSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    if (const SlotData* data = GetDrawData<SlotData>(); data && data->onSeen) data->onSeen();
    return eVtLayoutSpawnResult::None;
}

eVtLayoutSpawnResult VtUILayoutTextSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    if (const TextData* data = GetDrawData<TextData>()) {
        // Called even if CurrentState already matches, because the labels of a new cell may not
        // have been switched yet.
        ShowLabels(Hooks::showsBirthday());
        VtUtil::SetLabelText(m_TextLabel.Get(), data->Text);
        VtUtil::SetLabelText(m_TextLabel_Disable.Get(), data->Text);
    }
    EventExecuteUpdateInfo();
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutTextSlot::OnFrame() {
    if (const bool shown = Hooks::showsBirthday(); shown != CurrentState) ShowLabels(shown);
}

void VtUILayoutTextSlot::ShowLabels(bool shown) {
    CurrentState = shown;
    VtUtil::SetActive(m_TextLabel.Get(), shown);
    VtUtil::SetActive(m_TextLabel_Disable.Get(), !shown);
}
