/*
 * Changes the icon on a skin button and records in isItemInstalled whether a skin's icon or the
 * default one was set last.
 */
#include "game/edit/skins/VtUISkinSlotHandler.h"

#include "engine/asset/Fields.h"
#include "engine/ui/Sprite.h"
#include "game/edit/skins/VtUIRoomSkinSlot.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUISkinSlotHandler, Component, FIELD(roomSkinSlot), FIELD(mSprite), FIELD(skinType), FIELD(defaultIconName))

bool VtUISkinSlotHandler::SetSprite(const std::string& spriteName) {
    if (!mSprite) return false;
    VtUtil::SetSpriteName(mSprite.Get(), spriteName);
    isItemInstalled = true;
    return true;
}

bool VtUISkinSlotHandler::ResetSprite() {
    // SetSprite() sets isItemInstalled to true, so the flag has to be cleared after this call.
    const bool isShown = SetSprite(defaultIconName);
    isItemInstalled = false;
    return isShown;
}
