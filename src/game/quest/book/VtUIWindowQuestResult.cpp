/*
 * Fills the shared CDQuestMain and the reward slots from a FinishedQuest and takes over its gains.
 * SetQuestInfo initialises the page, writes texts and rewards, and tells the layout last. Without
 * a quest, the texts and the villager are left out, but the rewards still appear.
 */
#include "game/quest/book/VtUIWindowQuestResult.h"

#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "game/characters/VtObjectHandler.h"
#include "game/items/rewards/VtUIRewardInfoSetter.h"
#include "game/quest/book/CDQuestInfo.h"
#include "game/quest/book/CDQuestMain.h"
#include "game/quest/book/FinishedQuest.h"
#include "generated/data/DBC_NpcData.h"
#include "generated/data/DBC_QuestInfoTable.h"

DESCRIBE(VtUIWindowQuestResult, RewardWindow, FIELD(ObjectHandlerNpc), FIELD(RewardInfos))

void VtUIWindowQuestResult::SetQuestInfo(FinishedQuest& done) {
    ShowWindow();
    SetContext(CDQuestMain::Get());
    // The quest book uses the same CDQuestMain, so this must come before any text of the result is
    // set.
    CDQuestMain::Get()->DataInit();
    if (done.quest) ShowTexts(*done.quest);
    done.ShowRewardsIn(RewardInfos);
    gains = std::move(done.gains);
    // Must follow ShowRewardsIn, because it replaces the amounts of gold and experience in the
    // slots.
    ShowBuffs(done.Rewards());
    EventExecuteUpdateInfo();
}

// Shows how much gold and experience the buffs have added. The amounts beside the reward icons don't include this.
void VtUIWindowQuestResult::ShowBuffs(const List<Reward>& rewards) {
    // For gold with a statusValue of 100 and a buffedValue of 20, the slot shows 100 and 20 is
    // added to gold. A reward beyond the last slot still counts in the sums.
    int32_t gold = 0, exp = 0;
    for (size_t i = 0; i < rewards.size(); ++i) {
        const Reward& reward = rewards[i];
        const bool isGold = reward.rewardType == Reward::REWARD_TYPE_GOLD;
        if (!isGold && reward.rewardType != Reward::REWARD_TYPE_EXP) continue;
        (isGold ? gold : exp) += reward.buffedValue;
        if (i < RewardInfos.size() && RewardInfos[i]) RewardInfos[i]->SetAmount(reward.statusValue);
    }
    CDQuestMain::Get()->SetBuffs(gold, exp);
}

void VtUIWindowQuestResult::ShowTexts(const CDQuestInfo& quest) {
    const Row<DBC_QuestInfoTable> row = quest.QuestData();
    if (!row) return;
    CDQuestMain& page = *CDQuestMain::Get();
    page.SetQuestTitle(row->GetQuestTitle());
    page.SetRewDesc(VtString::GetWithFormat(row->GetRewDesc()));
    if (const Row<DBC_NpcData> npc = DBC_NpcData::GetData(row->ReqNpcId, true)) page.SetNpcName(npc->GetNpcName());
    if (!ObjectHandlerNpc) return;
    ObjectHandlerNpc->SetDisplayType(VtObjectHandler::eDisplay::Npc);
    // Set and spawned without comparing IDs, since OnHideAfter despawns the villager but keeps
    // DisplayNpcID.
    ObjectHandlerNpc->DisplayNpcID = row->ReqNpcId;
    if (!row->RewNpcAnim.empty()) ObjectHandlerNpc->SettingStartAnimInfo(row->RewNpcAnim);
    ObjectHandlerNpc->SpawnObject();
}

void VtUIWindowQuestResult::OnHideAfter() {
    RewardWindow::OnHideAfter();
    if (ObjectHandlerNpc) ObjectHandlerNpc->DespawnObject(false);
}
