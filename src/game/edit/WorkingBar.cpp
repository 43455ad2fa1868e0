#include "game/edit/WorkingBar.h"

#include "game/craft/VtUIWindowCraftingLoading.h"
#include "game/edit/zones/VtUIWindowZoneOpenResult.h"
#include "generated/enums/eVtUIMode.h"
#include "ui/window/VtUIMode.h"

void VtRequest::ShowWorkResult() {
    // Replaces the progress bar by the result in one batch. Otherwise the window behind them would briefly appear.
    const VtUIBatch batch("WorkResult", {eVtUIMode::ZoneOpen_Result});
    VtUIWindowCraftingLoading::Close();
    if (VtUIWindowZoneOpenResult* window = VtUIMode::WindowZoneOpenResult()) window->ShowZoneOpenResult();
}
