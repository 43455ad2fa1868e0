#include "game/social/guestbook/VtFriendAvatarManager.h"

#include "core/settings/Constants.h"
#include "game/NotBuilt.h"
#include "game/social/guestbook/CDGuestBook.h"

DESCRIBE_EMPTY(VtFriendAvatarManager, Component)

void VtFriendAvatarManager::init() { NotBuilt(); }

void VtFriendAvatarManager::SpawnGuestBookAvatar(const GuestBook& book) {
    List<GuestBook>& recent = CDGuestBook::Get()->recentGuestBooks;
    const size_t mostBefore = Constants::IsStartTutorial ? 3 : 0;  // a tutorial lets nobody in, so they gather
    if (recent.size() > mostBefore) recent.erase(recent.begin());
    recent.push_back(book);
}

void VtFriendAvatarManager::DespawnAllImmediate() { NotBuilt(); }

void VtFriendAvatarManager::SetAllWandering(bool isWandering) { NotBuilt(); }

void VtFriendAvatarManager::CheckLastAvatars() { NotBuilt(); }

void VtFriendAvatarManager::SetActiveAll(bool isActive) { NotBuilt(); }
