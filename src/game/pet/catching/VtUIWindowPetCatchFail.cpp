/*
 * Shows the icon of the food that was used up, and ends the catching mode when the window has been
 * hidden.
 */
#include "game/pet/catching/VtUIWindowPetCatchFail.h"

#include "engine/asset/Fields.h"
#include "engine/ui/Sprite.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtUIMode.h"
#include "ui/render/VtUtilAtlas.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowPetCatchFail, VtUIWindow, FIELD(m_foodSprite))

void VtUIWindowPetCatchFail::ShowPetCatchFail(int32_t foodItemId) {
    // An unknown item leaves the icon unchanged, but the window must still open, because the game
    // ends on its hiding.
    if (const Row<DBC_ItemData> item = DBC_ItemData::GetData(foodItemId, false))
        VtUtil::SetAtlasSprite(m_foodSprite.Get(), item->AtlasType, item->IconId);
    ShowWindow();
}

void VtUIWindowPetCatchFail::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    VtUIMode::End(eVtUIMode::Pet_Taming, VtUIMode::useWindowTask);
}
