/*
 * Lists the guild levels with their benefits and member limits. Before the window appears, the
 * shared CDGuildLevelPopup builds its list from DBC_GuildLevelTable, and FillList makes the rows
 * from it. Each row compares its level with that of the player's guild. Hiding the window clears
 * the rows, while the shared list stays until the next opening rebuilds it.
 */
#include "game/guild/office/VtUIWindowGuildLevelPopup.h"

#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "game/guild/office/CDGuildOffince.h"
#include "game/guild/office/GuildRecords.h"
#include "generated/data/DBC_GuildLevelTable.h"
#include "ui/layout/ListRows.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE_EMPTY(CDGuildLevelPopup, Context)
DESCRIBE(VtUILayoutGuildLevelBenefitsSlot, VtUILayoutDrawItem, FIELD(m_LevelLabel), FIELD(m_BenefitLabel),
         FIELD(m_MembersLabel), FIELD(m_ReachedMark))
DESCRIBE(VtUIWindowGuildLevelPopup, VtUIWindow, FIELD(BenefitsLayoutScrollView))

using SlotData = VtUILayoutGuildLevelBenefitsSlot::GuildBenefitsListSlotData;

void CDGuildLevelPopup::SetLevelTableData() {
    // This runs at every opening. Without clearing, 10 levels would become 20 rows the second
    // time.
    BenfitsGuildInfo.clear();
    for (const Row<DBC_GuildLevelTable> row : DBC_GuildLevelTable::GetAll())
        BenfitsGuildInfo.push_back({TranslateGuildText(row->GuildBenefit), row->GuildLevel, row->Member});
}

eVtLayoutSpawnResult VtUILayoutGuildLevelBenefitsSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    const SlotData* data = GetDrawData<SlotData>();
    if (!data) return eVtLayoutSpawnResult::None;
    VtUtil::SetLabelText(m_LevelLabel.Get(), std::to_string(data->level.GuildLevel));
    VtUtil::SetLabelText(m_BenefitLabel.Get(), data->level.LevelBenefits);
    VtUtil::SetLabelText(m_MembersLabel.Get(), std::to_string(data->level.Member));
    // The current level counts as reached: in a guild of level 3, rows 1 to 3 have the mark and
    // row 4 doesn't.
    VtUtil::SetActive(m_ReachedMark.Get(), data->level.GuildLevel <= CDGuildOffince::Get()->GuildLevel());
    return eVtLayoutSpawnResult::None;
}

void VtUIWindowGuildLevelPopup::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    // Has to come before FillList, which reads the list that is built here.
    CDGuildLevelPopup::Get()->SetLevelTableData();
    FillList<SlotData>(BenefitsLayoutScrollView.Get(), false, CDGuildLevelPopup::Get()->BenfitsGuildInfo);
}

void VtUIWindowGuildLevelPopup::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    if (BenefitsLayoutScrollView) BenefitsLayoutScrollView->ClearLayout();
}
