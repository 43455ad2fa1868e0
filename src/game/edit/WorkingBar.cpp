#include "game/edit/WorkingBar.h"

#include "game/craft/VtUIWindowCraftingLoading.h"
#include "game/edit/zones/VtUIWindowZoneOpenResult.h"
#include "generated/enums/eVtUIMode.h"
#include "ui/window/VtUIMode.h"

void VtRequest::ShowWorkResult() {
    // In one batch, the result appears at the moment when the progress bar disappears.
    const VtUIBatch batch("WorkResult", {eVtUIMode::ZoneOpen_Result});
    VtUIWindowCraftingLoading::Close();
    if (VtUIWindowZoneOpenResult* window = VtUIMode::WindowZoneOpenResult()) window->ShowZoneOpenResult();
}
