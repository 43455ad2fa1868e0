/*
 * Shows the weekly login bonus with two figures, the player's avatar and a villager. Showing the
 * window lists the days and spawns both figures standing, closing the result switches them to a
 * cheer, and hiding the window removes both.
 */
#include "game/quest/bonus/VtUIWindowLoginBonusWeekly.h"

#include "engine/asset/Fields.h"
#include "game/characters/VtObjectHandler.h"
#include "game/player/CDUser.h"
#include "game/quest/bonus/CDLoginBonus.h"

DESCRIBE(VtUIWindowLoginBonusWeekly, VtUIWindowLoginBonus, FIELD(m_ObjectHandlerPlayer), FIELD(m_ObjectHandlerNpc))

void VtUIWindowLoginBonusWeekly::OnShowAfter() {
    VtUIWindowLoginBonus::OnShowAfter();
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    const CDLoginBonus& bonus = *me->LoginBonus;
    ShowDays(bonus.rewardList, bonus.dayNum, bonus.curResult);
    // The day can name its own sender, which has to be set before SpawnObject below. If the day
    // has no entry or its sender's id is 0, DisplayNpcID stays as it was.
    if (const CDLoginBonusRewardInfo* day = bonus.rewardList.At(bonus.dayNum); day && day->senderNpcID > 0)
        m_ObjectHandlerNpc->DisplayNpcID = day->senderNpcID;
    for (VtObjectHandler* figure : {m_ObjectHandlerPlayer.Get(), m_ObjectHandlerNpc.Get()}) {
        figure->SettingStartAnimInfo("stand01");
        figure->SpawnObject();
    }
}

void VtUIWindowLoginBonusWeekly::OnResultClosed() {
    for (VtObjectHandler* figure : {m_ObjectHandlerPlayer.Get(), m_ObjectHandlerNpc.Get()})
        figure->SettingStartAnimInfo("happy01");
}

void VtUIWindowLoginBonusWeekly::OnHideAfter() {
    VtUIWindowLoginBonus::OnHideAfter();
    for (VtObjectHandler* figure : {m_ObjectHandlerPlayer.Get(), m_ObjectHandlerNpc.Get()}) figure->DespawnObject(true);
}
