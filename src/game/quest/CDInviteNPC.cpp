/*
 * Describes CDInviteNPC as a Context with no observed members; both SetByDB overloads call
 * NotBuilt.
 */
#include "game/quest/CDInviteNPC.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(CDInviteNPC, Context)

void CDInviteNPC::SetByDB(const UserInviteNpcFood& inviteNpcFood) { NotBuilt(); }

void CDInviteNPC::SetByDB(const VtDBInviteNPCFood& record) { NotBuilt(); }
