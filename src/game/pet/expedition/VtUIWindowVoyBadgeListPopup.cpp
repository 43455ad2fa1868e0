/*
 * Opens the window and hands all rows of DBC_VoyGradeDesc to its list, so the badges shown follow
 * that table without any filter here.
 */
#include "game/pet/expedition/VtUIWindowVoyBadgeListPopup.h"

#include "engine/asset/Fields.h"
#include "game/pet/expedition/VtUILayoutVoyExploreSlots.h"
#include "generated/data/DBC_VoyGradeDesc.h"
#include "ui/layout/ListRows.h"

DESCRIBE(VtUIWindowVoyBadgeListPopup, VtUIWindow, FIELD(m_scrollView))
HANDLERS(VtUIWindowVoyBadgeListPopup, HANDLER(OnButton_Confirm))

void VtUIWindowVoyBadgeListPopup::OnShowWindow() {
    ShowWindow();
    FillList<VtUILayoutVoyExploreBadgeInfoSlot::SlotData>(m_scrollView.Get(), true, DBC_VoyGradeDesc::GetAll());
}
