#include "game/quest/board/CDInviteNPC.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(CDInviteNPC, Context)

void CDInviteNPC::SetByDB(const UserInviteNpcFood& inviteNpcFood) { NotBuilt(); }

void CDInviteNPC::SetByDB(const VtDBInviteNPCFood& record) { NotBuilt(); }

DESCRIBE(CDInviteNPCSlot, Context, OBSERVED(NpcIcon), OBSERVED(GFLevel), OBSERVED(NpcId))

std::vector<std::shared_ptr<CDInviteNPCSlot>> CDInviteNPC::GetInviteNpcList() {
    NotBuilt();
    return {};
}

bool CDInviteNPC::isRemainCoolTime() const { return NotBuilt(false); }

Text CDInviteNPC::RemainTimeText() { return NotBuilt(""); }

int32_t CDInviteNPC::GetResetCoolTimePrice() const { return NotBuilt(0); }
