#include "game/social/profile/CDProfileGreeting.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(CDProfileGreeting, Context)

void CDProfileGreeting::SetByDB(const UserInfo& userInfo) { NotBuilt(); }

std::string CDProfileGreeting::GetVisitMessage(Type_FriendScriptType kind) const { return NotBuilt(std::string()); }
