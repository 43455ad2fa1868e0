/*
 * Binds the room HUD to the current room and turns its two buttons into a leave request and a call
 * to the swap window.
 */
#include "game/edit/rooms/VtUIWindowRoomMenu.h"

#include "core/tasks/VtTask.h"
#include "engine/asset/Fields.h"
#include "game/edit/CDRoomInfo.h"
#include "game/edit/rooms/VtUIWindowRoomSwap.h"
#include "game/field/change/VtRequestField.h"
#include "game/field/objects/ObjectManager.h"
#include "game/player/CDHome.h"
#include "game/player/CDUser.h"
#include "ui/window/VtUIMode.h"

DESCRIBE_EMPTY(VtUIWindowRoomMenu, VtUIWindow)
HANDLERS(VtUIWindowRoomMenu, HANDLER(OnButton_RoomLeave), HANDLER(OnButton_RoomSwap))

static CDHome::RoomInfo CurrentRoom() { return CDUser::Mine() ? CDUser::Mine()->Home->CurrentRoominfo() : nullptr; }

// Without a user CurrentRoom gives null, and the context is then set to null.
void VtUIWindowRoomMenu::SetRoominfo() { SetContext(CurrentRoom()); }

void VtUIWindowRoomMenu::OnButton_RoomLeave() {
    if (ObjectManager::GetCurFieldType() != FieldType::Velmora) VtTask::Request(VtRequest::_Room_Leave(0));
}

void VtUIWindowRoomMenu::OnButton_RoomSwap() {
    // The room is looked up again at the press, not remembered from SetRoominfo.
    if (VtUIWindowRoomSwap* window = VtUIMode::WindowRoomSwap()) window->ShowRoomSwap(CurrentRoom());
}
