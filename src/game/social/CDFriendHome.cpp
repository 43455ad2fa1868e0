#include "game/social/CDFriendHome.h"

DESCRIBE_EMPTY(CDFriendHome, Context)
