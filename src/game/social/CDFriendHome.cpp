#include "game/social/CDFriendHome.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(CDFriendHome, Context)

bool CDFriendHome::IsFriend() const { return NotBuilt(false); }

bool CDFriendHome::IsExistSale() const { return NotBuilt(false); }
