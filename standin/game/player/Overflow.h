// Gives items to the player. Items that don't fit into the bag or the dress room come by mail, and the player is told.
#pragma once

#include "generated/net/items.h"
#include "standin/game/Rules.h"

class Bag;

// Gives a stack. Returns false if it went by mail. Call bag.Commit() later.
bool GiveStack(RequestContext& context, Bag& bag, int32_t itemId, int32_t count);
// Gives a piece of clothing. Returns null if it went by mail.
const UserDressroomItem* GiveCloth(RequestContext& context, int32_t itemId);
