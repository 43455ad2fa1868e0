// Gives items to the player. What the bag or the dress room can't take comes by mail, and the player is told.
#pragma once

#include "generated/net/items.h"
#include "standin/game/Rules.h"

class Bag;

// False for a stack that went by mail. The caller commits the bag.
bool GiveStack(Visit& visit, Bag& bag, int32_t itemId, int32_t count);
// Null for a piece that went by mail.
const UserDressroomItem* GiveCloth(Visit& visit, int32_t itemId);
