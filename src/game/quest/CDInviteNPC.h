// Inviting an NPC to a meal, and the wait until the next invitation.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

struct UserInviteNpcFood;
struct VtDBInviteNPCFood;

class CDInviteNPC final : public Context, public SharedContext<CDInviteNPC> {
    CLASS_TYPE(CDInviteNPC)

public:
    void SetByDB(const UserInviteNpcFood& inviteNpcFood);
    void SetByDB(const VtDBInviteNPCFood& record);
};
