/*
 * Shows the outcome held in the shared CDUIZoneOpen, moves the focus to an opened zone when
 * bCameraMove asks for it, and lets the player close the window or write about the zone on the
 * timeline.
 */
#include "game/edit/zones/VtUIWindowZoneOpenResult.h"

#include "engine/asset/Fields.h"
#include "game/edit/zones/CDUIZoneOpen.h"
#include "game/edit/zones/FocusZone.h"
#include "game/timeline/write/VtUIWindowTimelineWrite.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_GameFeed.h"
#include "ui/window/VtUIMode.h"

DESCRIBE_EMPTY(VtUIWindowZoneOpenResult, VtUIWindow)
HANDLERS(VtUIWindowZoneOpenResult, HANDLER(OnButton_Confirm), HANDLER(OnButton_Share))

void VtUIWindowZoneOpenResult::ShowZoneOpenResult() {
    if (!VtUIMode::IsCanBegin(eVtUIMode::ZoneOpen_Result)) return;
    VtUIMode::Begin(eVtUIMode::ZoneOpen_Result, VtUIMode::useWindowTask);
    const CDUIZoneOpen& result = *CDUIZoneOpen::Get();
    // IsRoomUpgrade is tested first, so a room upgrade leaves bCameraMove set for the next opened
    // zone. Otherwise the exchange clears the flag, and the focus moves once for each time it is
    // set.
    if (!result.IsRoomUpgrade() && std::exchange(bCameraMove, false)) SetFocusZone(result.Zone_ID());
}

void VtUIWindowZoneOpenResult::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    SetContext(CDUIZoneOpen::Get());
    if (!CDUIZoneOpen::Get()->IsRoomUpgrade()) CDUIZoneOpen::Get()->SetIsBtnShare(true);
}

void VtUIWindowZoneOpenResult::OnButton_Confirm() {
    VtUIMode::EndList(VtUIMode::useWindowTask, {eVtUIMode::ZoneOpen_Result, eVtUIMode::ZoneOpen});
}

void VtUIWindowZoneOpenResult::OnButton_Share() {
    if (VtUIWindowTimelineWrite* writer = VtUIMode::WindowTimelineWrite())
        writer->SetGameFeedWrite_ZoneOpen(Ref_GameFeed::ZONEOPEN, CDUIZoneOpen::Get()->Zone_ID());
}
