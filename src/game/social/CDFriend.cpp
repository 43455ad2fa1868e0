#include "game/social/CDFriend.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(CDFriend, Context)

void CDFriend::SetByDB(const VtDBFriend& record) { NotBuilt(); }
