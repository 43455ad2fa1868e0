// A player's clothes. Clothes take no slot of the dress room while an avatar wears them.
#pragma once
#include "generated/net/items.h"
#include "generated/net/player.h"

struct PlayerState;

// All avatars but the one in use, by id.
const Dict<int32_t, UserAvatar>& ListRestingAvatars(const PlayerState& player);
// How many slots of the dress room are free; negative if it is overfull.
int32_t CountFreeDressSlots(const UserInfo& info);
// Makes a new piece of clothing with a key of its own. Nobody owns it yet.
UserDressroomItem MakeCloth(int32_t itemId);
// Puts a new piece into the dress room, even if there is no free slot.
UserDressroomItem& StoreCloth(UserInfo& info, int32_t itemId);
// What the player looks like, in the form that is stored in posts and guest books.
GameFeed_Avatar DescribeLook(const UserInfo& info);
