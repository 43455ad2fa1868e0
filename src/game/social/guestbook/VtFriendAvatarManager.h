// Lets those who have written in the guest book walk the player's home.
#pragma once

#include "core/state/Singleton.h"

struct GuestBook;

class VtFriendAvatarManager final : public VtSingleton<VtFriendAvatarManager> {
    CLASS_TYPE(VtFriendAvatarManager)

public:
    // Replaces the visitors with the recent writers.
    void init();
    // Keeps a new entry; its writer may come at once.
    void SpawnGuestBookAvatar(const GuestBook& book);
    void DespawnAllImmediate();
    // Shows or hides every visitor.
    void SetActiveAll(bool isActive);
    // Lets every visitor wander, or stand still.
    void SetAllWandering(bool isWandering);
    // When the player comes home: lets the recent writers come if there are unread entries.
    void CheckLastAvatars();
};
