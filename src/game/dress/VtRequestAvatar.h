// The requests about the player's avatars. Queue them with VtTask::Request.
#pragma once

#include <memory>

#include "engine/scene/Routine.h"

class CDAvatar;

namespace VtRequest {

Routine _GetAvatarList();
// Switches the player to another avatar.
Routine _CharChange(int32_t avatarId);
Routine _AvatarNameChange(int32_t avatarId, std::string avatarName);
// Buys one more avatar slot. The new avatar gets the name and the body parts of `cdAvatar`.
Routine _AvatarSlotExpand(std::shared_ptr<CDAvatar> cdAvatar);
// Takes off all of an avatar's clothes, and puts them back into the dress room.
Routine _UnequipAllAvatarEquipedItem(int32_t avatarId);

// Shows the player's new look to the other players in the same channel. Call it after each change of the look.
void SendLookToChannel();

}  // namespace VtRequest
