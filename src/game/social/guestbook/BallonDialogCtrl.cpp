/*
 * Gives a node one speech balloon, which is spawned by the first SetContent, reused by later ones
 * and moved along with the node each late frame. Disabling the component closes it.
 */
#include "game/social/guestbook/BallonDialogCtrl.h"

#include "core/scene/VtCamera.h"
#include "engine/scene/Node.h"
#include "game/social/guestbook/GuestBookTexts.h"
#include "generated/enums/eVtUISubState.h"
#include "ui/window/VtUIWindowBalloonDialog.h"

DESCRIBE_EMPTY(BallonDialogCtrl, Component)

void BallonDialogCtrl::SetContent(const std::string& text, Callback<> onClick) {
    VtUIGlobalDialogMgr* dialogs = VtUIGlobalDialogMgr::Get();
    if (!balloon && dialogs) balloon = dialogs->Spawn_Dialog(VtUIGlobalDialogMgr::ePrefabKind::Dialog01);
    if (!balloon) return;
    // Moves the balloon into place now, so that it needn't wait for the next late frame.
    Follow();
    balloon->SetDialogText(eVtUISubState::Dialog_Visitor, ShortenGuestBookText(text), VtUIWindowBalloonDialog::Forever,
                           std::move(onClick));
}

void BallonDialogCtrl::Follow() {
    if (balloon) balloon->GetNode().SetPosition(VtCamera::FieldPos_To_UIPos(GetNode().GetPosition(), true));
}

void BallonDialogCtrl::OnDisabled() {
    // The field is emptied before the balloon closes, so a later SetContent spawns a new one.
    if (const Ref<VtUIWindowBalloonDialog> last = std::exchange(balloon, nullptr)) last->CloseBalloon(true);
}

void BallonDialogCtrl::DespawnSelf() { Node::DestroyNow(*this); }
