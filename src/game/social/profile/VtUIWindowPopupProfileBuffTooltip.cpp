/*
 * Lists the player's current buffs as lines of text. The list is built anew each time the window
 * is shown, after the context has been set again. Whether it came out empty is stored in
 * CDEditMode, the window's context.
 */
#include "game/social/profile/VtUIWindowPopupProfileBuffTooltip.h"

#include "engine/asset/Fields.h"
#include "game/dress/BuffComparison.h"
#include "game/dress/CDEditModeCharacterEquip.h"
#include "game/edit/CDEditMode.h"
#include "game/items/slots/VtUIBuffInfo.h"
#include "game/player/CDUser.h"
#include "generated/data/DBC_BuffDesc.h"
#include "generated/data/DBC_ValueFormatType.h"
#include "ui/layout/VtUILayoutScrollView.h"

DESCRIBE(VtUIWindowPopupProfileBuffTooltip, VtUIWindow, FIELD(LayoutScroll))

void VtUIWindowPopupProfileBuffTooltip::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    SetContext(CDEditMode::Get());
}

void VtUIWindowPopupProfileBuffTooltip::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    SetContext(CDEditMode::Get());  // after a new login, Get() returns another object
    UpdateList();
}

void VtUIWindowPopupProfileBuffTooltip::UpdateList() {
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    std::vector<VtUILayout::Data> rows;
    for (const BuffValueInfo& buff : GetPlayerBuffs(*me->Char)) {
        const Row<DBC_BuffDesc> row = DBC_BuffDesc::GetData(buff.BuffDesc, true);
        // Skips a buff that has no description or no known value format. Skipped buffs don't count
        // below: of three buffs with one skipped, two rows remain, and if all are skipped, the
        // list is marked as empty.
        if (!row || !DBC_ValueFormatType::GetData(row->ValueFormat, true)) continue;
        rows.push_back(
            std::make_shared<VtUILayoutBuffSlot::ItemSlotData>(BuffWords(*row, row->GetDesc(), buff.GetValue())));
    }
    CDEditMode::Get()->EditCharactrEquip->SetIsBuffEmpty(rows.empty());
    if (LayoutScroll) LayoutScroll->AutoSettingLayoutArray(false, int(rows.size()), &rows);
}
