/*
 * Runs the countdown between two invitations and decides which villagers can be invited meanwhile
 * or afterwards. Both SetByDB overloads feed the same base timer from different records, and the
 * seconds left on it determine the price of ending the wait. When the timer runs out,
 * OnCompleteTimer updates the item window if it is shown. The list of guests and the choice of
 * script don't look at the timer, so callers have to check isRemainCoolTime themselves.
 */
#include "game/quest/board/CDInviteNPC.h"

#include "core/state/VtNetworkState.h"
#include "data/rules/GuestTerms.h"
#include "engine/base/Random.h"
#include "game/hud/CDLevelInfo.h"
#include "game/items/VtUIWindowItemInfo.h"
#include "game/player/CDGFInfo.h"
#include "game/player/CDUser.h"
#include "game/shop/VtUtilPrice.h"
#include "generated/data/DBC_NpcData.h"
#include "generated/data/DBC_NpcInviteScriptTable.h"
#include "generated/net/dbplayer.h"
#include "generated/net/farming.h"
#include "ui/window/VtUIMode.h"

DESCRIBE_EMPTY(CDInviteNPC, CDTimer)
DESCRIBE(CDInviteNPCSlot, Context, OBSERVED(NpcIcon), OBSERVED(GFLevel), OBSERVED(NpcId))

void CDInviteNPC::SetByDB(const UserInviteNpcFood& inviteNpcFood) {
    InitTimer(VtNetworkState::CalculateServerUtcNow(), Date::FromUnixMilliseconds(inviteNpcFood.releaseCoolTime));
}

void CDInviteNPC::SetByDB(const VtDBInviteNPCFood& record) {
    InitTimer(VtNetworkState::CalculateServerUtcNow(), Date::FromUnixMilliseconds(record.ReleaseCoolTime));
}

std::vector<std::shared_ptr<CDInviteNPCSlot>> CDInviteNPC::GetInviteNpcList() const {
    std::vector<std::shared_ptr<CDInviteNPCSlot>> guests;
    const CDUser* me = CDUser::Mine();
    if (!me) return guests;
    for (const Row<DBC_NpcData> npc : DBC_NpcData::GetAll()) {
        const Row<DBC_NpcInviteRewTable> terms = GetGuestTerms(npc->NpcId);
        const int32_t level = me->GFInfo->GetGFLevelByNPCId(npc->NpcId);
        // The test for missing terms must stay first, because the later tests read the row. Levels
        // equal to a minimum are enough.
        if (!terms || !npc->IsInvitable || !me->GFInfo->CheckHaveNPC(npc->NpcId) || level < terms->NpcGFMinLv ||
            me->LevelInfo->UserLevel() < terms->ReqLevel)
            continue;
        const auto& slot = guests.emplace_back(std::make_shared<CDInviteNPCSlot>());
        slot->SetNpcIcon(npc->NpcIcon);
        slot->SetGFLevel(level);
        slot->SetNpcId(npc->NpcId);
        slot->SortIndex = npc->SortIndex;
    }
    // A stable sort keeps villagers with the same SortIndex in the order of the table.
    std::ranges::stable_sort(guests, {}, &CDInviteNPCSlot::SortIndex);
    return guests;
}

int32_t CDInviteNPC::GetResetCoolTimePrice() const { return VtUtil::GetResetCoolTimePrice(float(RealRemainSeconds())); }

Row<DBC_NpcInviteScriptTable> CDInviteNPC::GetNpcInviteScripte(int32_t npcId, int32_t gfLevel) {
    std::vector<Row<DBC_NpcInviteScriptTable>> lines;
    // Both bounds are inclusive: a row from 3 to 5 fits the levels 3, 4 and 5. Rows may overlap,
    // so every match is collected before one is drawn.
    for (const Row<DBC_NpcInviteScriptTable> row : DBC_NpcInviteScriptTable::GetAll())
        if (row->NpcId == npcId && row->NpcGFMinLv <= gfLevel && gfLevel <= row->NpcGFMaxLv) lines.push_back(row);
    return lines.empty() ? nullptr : lines[Random::Index(lines.size())];
}

void CDInviteNPC::OnCompleteTimer() {
    if (VtUIWindowItemInfo* info = VtUIMode::WindowItemInfo().IfShown()) info->SetSubState();
}
