/*
 * Shows the villager and the text, and keeps the window locked from OnShowBefore until Close.
 */
#include "game/tutorial/VtUIWindowTutorialComment.h"

#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "game/characters/VtObjectHandler.h"
#include "game/tutorial/CDTutorial.h"

DESCRIBE(VtUIWindowTutorialComment, VtUIWindow, FIELD(NPC_Handler), FIELD(NPC_Rect), FIELD(Label_Comment),
         FIELD(offset_Y))

void VtUIWindowTutorialComment::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    SetWindowCloseLock(true);
}

void VtUIWindowTutorialComment::Close() {
    // The lock has to go first, because it is there to prevent closing.
    SetWindowCloseLock(false);
    CloseWindow();
}

void VtUIWindowTutorialComment::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    SetContext(CDTutorial::Get());
}

void VtUIWindowTutorialComment::SetNPCObject(int32_t npcId) {
    if (!NPC_Handler) return;
    // The clipping, display type and id are set before SpawnObject, which creates the villager
    // from them.
    NPC_Handler->ClippingRectSecond = NPC_Rect;
    NPC_Handler->SetDisplayType(VtObjectHandler::eDisplay::Npc);
    NPC_Handler->DisplayNpcID = npcId;
    NPC_Handler->SpawnObject();
}

void VtUIWindowTutorialComment::SetOffsetY(float y) {
    constexpr float depth = 500;
    offset_Y = y;
    // Keeps x, and replaces both height and depth.
    GetNode().SetLocalPosition({GetNode().GetLocalPosition().x, y, depth});
}
