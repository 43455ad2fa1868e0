/*
 * Marks the zone edit window as not built: each method only calls NotBuilt and ignores its
 * arguments. Nothing here changes isExpandInven or OnFinishZoneEdit either, so both stay false
 * unless other code sets them, and callers can't rely on these methods to update them.
 */
#include "game/edit/VtUIWindowZoneEdit.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowZoneEdit, VtUIWindow)

void VtUIWindowZoneEdit::InitZoneObjectList() { NotBuilt(); }

void VtUIWindowZoneEdit::RefreshObjectList() { NotBuilt(); }

void VtUIWindowZoneEdit::ResetBallonOnHideCircleUI(bool needRefresh) { NotBuilt(); }

void VtUIWindowZoneEdit::OnReleaseObject(int32_t zoneId) { NotBuilt(); }

void VtUIWindowZoneEdit::showEditUI() { NotBuilt(); }

void VtUIWindowZoneEdit::hideEditUI() { NotBuilt(); }

void VtUIWindowZoneEdit::SetNormalMode() { NotBuilt(); }

void VtUIWindowZoneEdit::SetFocusEditMode() { NotBuilt(); }

void VtUIWindowZoneEdit::OnClick_ExpandInven_Close() { NotBuilt(); }

void VtUIWindowZoneEdit::ResetBallonMode() { NotBuilt(); }

void VtUIWindowZoneEdit::SetSelectZoneItemsColor(bool isSelect) { NotBuilt(); }

void VtUIWindowZoneEdit::UpdateInventoryOnlyZoneItem(int32_t zoneId, bool saveScrollPos, bool byBallonClick) {
    NotBuilt();
}
