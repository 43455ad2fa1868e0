// The villagers who can be invited to a meal, and the countdown from one invitation to the next.
#pragma once

#include "data/store/Row.h"
#include "game/player/CDTimer.h"
#include "game/player/SharedContext.h"

struct DBC_NpcInviteScriptTable;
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

class CDInviteNPC final : public CDTimer, public SharedContext<CDInviteNPC> {
    CLASS_TYPE(CDInviteNPC)

public:
    void SetByDB(const UserInviteNpcFood& inviteNpcFood);
    void SetByDB(const VtDBInviteNPCFood& record);

    // The villagers who would accept an invitation, given the player's level and how much they like the player.
    std::vector<std::shared_ptr<CDInviteNPCSlot>> GetInviteNpcList() const;
    bool isRemainCoolTime() const { return RealRemainSeconds() > 0; }
    // The price in cash for ending the wait now.
    int32_t GetResetCoolTimePrice() const;
    // Picks a random row with the villager's words and animation for the meal. Null if no row fits `gfLevel`.
    static Row<DBC_NpcInviteScriptTable> GetNpcInviteScripte(int32_t npcId, int32_t gfLevel);

protected:
    // Refreshes the item information window, which hides its list of villagers until the countdown has ended.
    void OnCompleteTimer() override;
};
