// Inviting an NPC to a meal, and the wait until the next invitation.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

struct UserInviteNpcFood;
struct VtDBInviteNPCFood;

// A villager who can be invited.
class CDInviteNPCSlot final : public Context {
    CLASS_TYPE(CDInviteNPCSlot)

public:
    OBSERVABLE(std::string, NpcIcon, "")
    OBSERVABLE(int32_t, GFLevel, 0)
    OBSERVABLE(int32_t, NpcId, 0)
    int32_t SortIndex = 0;
};

class CDInviteNPC final : public Context, public SharedContext<CDInviteNPC> {
    CLASS_TYPE(CDInviteNPC)

public:
    void SetByDB(const UserInviteNpcFood& inviteNpcFood);
    void SetByDB(const VtDBInviteNPCFood& record);

    std::vector<std::shared_ptr<CDInviteNPCSlot>> GetInviteNpcList();
    bool isRemainCoolTime() const;
    Text RemainTimeText();
    // The cash that ends the wait now.
    int32_t GetResetCoolTimePrice() const;
};
