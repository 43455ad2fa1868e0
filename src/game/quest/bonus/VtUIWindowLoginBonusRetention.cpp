/*
 * Shows a returning player's login bonus, with a villager and a countdown. Showing the window
 * fills it from the player's LoginBonusRetention and spawns the villager, each UI update rewrites
 * the remaining time, and hiding the window removes the villager and then calls
 * ReceiveRewardComplete on the same bonus.
 */
#include "game/quest/bonus/VtUIWindowLoginBonusRetention.h"

#include "core/time/VtUtilTime.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "game/characters/VtObjectHandler.h"
#include "game/player/CDUser.h"
#include "game/quest/bonus/CDLoginBonusRetention.h"
#include "generated/data/DBC_NpcData.h"
#include "generated/enums/Ref_GameString.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUIWindowLoginBonusRetention, VtUIWindowLoginBonus, FIELD(m_ObjectHandlerNpc), FIELD(m_RemainTime))

void VtUIWindowLoginBonusRetention::OnShowAfter() {
    VtUIWindowLoginBonus::OnShowAfter();
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    CDLoginBonusRetention& bonus = *me->LoginBonusRetention;
    SetContext(me->LoginBonusRetention);
    // If the table has no row for the villager, the bonus keeps the name it had, and the days are
    // still shown.
    if (const Row<DBC_NpcData> npc = DBC_NpcData::GetData(m_ObjectHandlerNpc->DisplayNpcID, true))
        bonus.SetNpcName(npc->GetNpcName());
    m_ObjectHandlerNpc->SpawnObject();
    ShowDays(bonus.rewardInfoList, bonus.lastRewardDay, bonus.rewardResult);
}

void VtUIWindowLoginBonusRetention::OnUpdateUI() {
    VtUIWindowLoginBonus::OnUpdateUI();
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    const Date end = me->LoginBonusRetention->expireTime;
    // The window can stay open past the end time; the label then changes from the countdown to the
    // expired text.
    VtUtil::SetLabelText(m_RemainTime.Get(), VtUtil::IsRemainTime(end) ? Text(VtUtil::GetRemainTime(end))
                                                                       : VtString::Get(Ref_GameString::Time_Expired));
}

void VtUIWindowLoginBonusRetention::OnHideAfter() {
    VtUIWindowLoginBonus::OnHideAfter();
    m_ObjectHandlerNpc->DespawnObject(true);
    if (const CDUser* me = CDUser::Mine()) me->LoginBonusRetention->ReceiveRewardComplete();
}
