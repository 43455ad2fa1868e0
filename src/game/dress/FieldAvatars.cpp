/*
 * Switches the player's avatar and the friends' avatars on or off together, and skips either one
 * if it doesn't exist at the moment.
 */
#include "game/dress/FieldAvatars.h"

#include "game/characters/VtObjectHandler.h"
#include "game/social/guestbook/VtFriendAvatarManager.h"

void ShowFieldAvatars(bool isShown) {
    if (VtObjectHandler* avatar = VtObjectHandler::UniqueRoomCharHandler.Get()) avatar->SetIsObjectActive(isShown);
    if (VtFriendAvatarManager::IsInstancing()) VtFriendAvatarManager::Get()->SetActiveAll(isShown);
}
