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

DESCRIBE(VtUIWindowQuestResult, VtUIWindow, FIELD(ObjectHandlerNpc), FIELD(RewardInfos))

void VtUIWindowQuestResult::SetQuestInfo(FinishedQuest& done) {
    ShowWindow();
    SetContext(CDQuestMain::Get());
    CDQuestMain::Get()->DataInit();
    if (done.quest) ShowTexts(*done.quest);
    const List<Reward> rewards = done.Rewards();
    int32_t buffGold = 0, buffExp = 0;
    for (const Reward& reward : rewards) {
        if (reward.rewardType == Reward::REWARD_TYPE_GOLD) buffGold += reward.buffedValue;
        if (reward.rewardType == Reward::REWARD_TYPE_EXP) buffExp += reward.buffedValue;
    }
    CDQuestMain::Get()->SetBuffs(buffGold, buffExp);
    gains = std::move(done.gains);
    gains.rewards = done.Arrived(ShowRewards(RewardInfos, rewards));
    EventExecuteUpdateInfo();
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
    ObjectHandlerNpc->DisplayNpcID = row->ReqNpcId;
    if (!row->RewNpcAnim.empty()) ObjectHandlerNpc->SettingStartAnimInfo(row->RewNpcAnim);
    ObjectHandlerNpc->SpawnObject();
}

void VtUIWindowQuestResult::OnHideActionStart() {
    VtUIWindow::OnHideActionStart();
    gains.Fly(GetNode().GetPosition());
}

void VtUIWindowQuestResult::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    gains.LetGo();  // a forced close has no hide action
    if (ObjectHandlerNpc) ObjectHandlerNpc->DespawnObject(false);
}
