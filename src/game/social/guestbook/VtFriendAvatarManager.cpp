#include "game/social/guestbook/VtFriendAvatarManager.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtFriendAvatarManager, Component)

void VtFriendAvatarManager::init() { NotBuilt(); }

void VtFriendAvatarManager::SpawnGuestBookAvatar(const GuestBook& book) { NotBuilt(); }

void VtFriendAvatarManager::DespawnAllImmediate() { NotBuilt(); }

void VtFriendAvatarManager::SetAllWandering(bool isWandering) { NotBuilt(); }

void VtFriendAvatarManager::CheckLastAvatars() { NotBuilt(); }

void VtFriendAvatarManager::SetActiveAll(bool isActive) { NotBuilt(); }
