#include "game/edit/WorkingBar.h"

#include "game/craft/VtUIWindowCraftingLoading.h"
#include "game/edit/zones/VtUIWindowZoneOpenResult.h"
#include "generated/enums/eVtUIMode.h"
#include "ui/window/VtUIMode.h"

void VtRequest::ShowWorkResult() {
    // The batch opens the result window as soon as the window with the progress bar has closed.
    const VtUIBatch batch("WorkResult", {eVtUIMode::ZoneOpen_Result});
    VtUIWindowCraftingLoading::Close();
    if (VtUIWindowZoneOpenResult* window = VtUIMode::WindowZoneOpenResult()) window->ShowZoneOpenResult();
}
