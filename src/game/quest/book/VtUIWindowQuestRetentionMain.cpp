/*
 * Shows a group of quests as a list, with an extra reward for finishing them all and a countdown
 * to the earliest deadline. OnShowAfter picks the group, shows the villager and the reward, and
 * calls UpdateQuestList, which also runs when CDQuest changes and rebuilds m_QuestList each time.
 * StartCountdown reads that list, so it has to come afterwards. The time left in
 * CDQuestRetentionMain decides whether the reward can still be requested. When items or rewards
 * should fly, FindSlot looks up the row by its quest ID.
 */
#include "game/quest/book/VtUIWindowQuestRetentionMain.h"

#include "core/state/VtNetworkState.h"
#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "game/characters/VtObjectHandler.h"
#include "game/items/rewards/VtUIRewardInfoSetter.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/quest/book/CDQuest.h"
#include "game/quest/book/CDQuestInfo.h"
#include "game/quest/book/CDQuestRetention.h"
#include "game/quest/book/CDQuestRewardExtra.h"
#include "game/quest/book/CDQuestStepInfo.h"
#include "game/quest/book/FinishedQuest.h"
#include "game/quest/book/VtRequestQuest.h"
#include "game/quest/book/VtUILayoutQuestRetentionSlot.h"
#include "generated/data/DBC_NpcData.h"
#include "generated/data/DBC_QuestRewardExtraTable.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_UIString.h"
#include "net/RewardColumns.h"
#include "ui/layout/ListRows.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIQuestRetentionNpc, void, FIELD(DisplayNpcID), FIELD(dialogText))
DESCRIBE(VtUIWindowQuestRetentionMain, VtUIWindow, FIELD(objectHandler), FIELD(scrollView), FIELD(npcNewUser),
         FIELD(npcComebackUser), FIELD(npcNormalUser), FIELD(RewardInfos))
HANDLERS(VtUIWindowQuestRetentionMain, HANDLER(OnClickRewardComplete))

void VtUIWindowQuestRetentionMain::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    SetContext(CDQuestRetentionMain::Get());
    me->Quest->OnChanged.AddOnce({this, &VtUIWindowQuestRetentionMain::UpdateQuestList});
    // SetNPC doesn't need the group, but the two calls after it do.
    m_RewExtraGroupID = me->Quest->RetentionQuestRewGroupId();
    SetNPC();
    ShowExtraReward();
    UpdateQuestList();
}

void VtUIWindowQuestRetentionMain::SetNPC() {
    // OnShowAfter has already checked the user. Kind 1 picks npcNewUser, 2 picks npcComebackUser,
    // and any other value picks npcNormalUser.
    const int32_t kind = CDUser::Mine()->Profile->RetentionType();
    const VtUIQuestRetentionNpc& npc = kind == 1 ? npcNewUser : kind == 2 ? npcComebackUser : npcNormalUser;
    const Row<DBC_NpcData> row = DBC_NpcData::GetData(npc.DisplayNpcID, true);
    CDQuestRetentionMain::Get()->SetNpcName(row ? row->GetNpcName() : Text(""));
    CDQuestRetentionMain::Get()->SetDialogText(VtString::Get(npc.dialogText));
    if (!objectHandler) return;
    objectHandler->SetDisplayType(VtObjectHandler::eDisplay::Npc);
    objectHandler->DisplayNpcID = npc.DisplayNpcID;
    objectHandler->SpawnObject();
}

void VtUIWindowQuestRetentionMain::ShowExtraReward() {
    const Row<DBC_QuestRewardExtraTable> row = DBC_QuestRewardExtraTable::GetData(m_RewExtraGroupID, false);
    ShowRewards(RewardInfos, row ? GetRewards(*row) : List<Reward>());
}

void VtUIWindowQuestRetentionMain::UpdateQuestList() {
    const CDUser* me = CDUser::Mine();
    if (!me || !IsShowWindow()) return;
    m_QuestList.clear();
    if (const auto group = me->Quest->GetQuestRewardExtra(m_RewExtraGroupID))
        for (const auto& quest : group->QuestInfoList) m_QuestList.push_back(std::make_shared<CDQuestRetention>(quest));
    // Sorting by ID keeps the rows in the same order at each update, whatever the order in the
    // group.
    std::ranges::stable_sort(m_QuestList, {}, [](const auto& page) { return page->QuestInfo->m_QuestId; });
    // exchange returns the group of the last fill and stores the current one. If the last was 3
    // and the current is 4, this is false; at the next update of group 4 it is true.
    const bool isSameGroup = std::exchange(m_LastRewExtraGroupID, m_RewExtraGroupID) == m_RewExtraGroupID;
    FillList<VtUILayoutQuestRetentionSlot::ItemSlotData>(scrollView.Get(), isSameGroup, m_QuestList);
    CDQuestRetentionMain& shown = *CDQuestRetentionMain::Get();
    shown.SetIsRewardComplete(m_QuestList.empty());
    // all_of is true for an empty list, so without the first test a list with no quests would
    // offer the reward.
    shown.SetIsEnableComplete(!m_QuestList.empty() &&
                              std::ranges::all_of(m_QuestList, &CDQuestRetention::IsRewardComplete));
    StartCountdown();
    EventExecuteUpdateInfo();
}

void VtUIWindowQuestRetentionMain::StartCountdown() {
    // With a maximum of 9000 and quests that end at 7000 and 8000, end becomes 7000. Quests
    // without a limit don't change it. If end stays at Date::Max, no time limit is shown.
    int64_t end = CDQuest::MaxRetentionQuestLimitTime();
    for (const auto& page : m_QuestList)
        if (page->QuestInfo->HasLimitTime()) end = std::min(end, page->QuestInfo->endLimitTime);
    CDQuestRetentionMain::Get()->SetIsLimitTime(end < Date::Max().ToUnixMilliseconds());
    CDQuestRetentionMain::Get()->InitTimer(
        VtNetworkState::CalculateServerUtcNow(), Date::FromUnixMilliseconds(end),
        {this, [this] {
             // OnHideAfter doesn't stop the timer, so the time can run out while the window is
             // hidden, and then there is nothing to close.
             if (!IsShowWindow()) return;
             CallLater(0.2f, [] { VtUIMode::End(eVtUIMode::Quest_Retention, VtUIMode::useWindowTask); });
         }});
    // Shows the new time at once, without waiting for the next OnUpdateUI.
    CDQuestRetentionMain::Get()->UpdateTimeText();
}

void VtUIWindowQuestRetentionMain::OnUpdateUI() {
    VtUIWindow::OnUpdateUI();
    if (IsOpen()) CDQuestRetentionMain::Get()->UpdateTimeText();
}

void VtUIWindowQuestRetentionMain::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    if (objectHandler) objectHandler->DespawnObject(false);
    if (scrollView) scrollView->ClearLayout();
}

// Tells whether there is time left, not whether the window is shown.
bool VtUIWindowQuestRetentionMain::IsOpen() const { return CDQuestRetentionMain::Get()->RemainSeconds() > 0; }

void VtUIWindowQuestRetentionMain::OnClickRewardComplete() {
    // The window stays for another 0.2 seconds after the time is up, so a tap can still come too
    // late.
    if (!IsOpen()) {
        VtString::MsgBox(Ref_MessageBox::MissionBoard_GetRewFail_TimeOut);
        return;
    }
    List<int32_t> questIds;
    for (const auto& page : m_QuestList) questIds.push_back(page->QuestInfo->m_QuestId);
    VtTask::Request(VtRequest::_CompleteQuestRewardExtra(m_RewExtraGroupID, std::move(questIds)));
}

VtUILayoutQuestRetentionSlot* VtUIWindowQuestRetentionMain::FindSlot(int32_t questId) const {
    if (!scrollView) return nullptr;
    for (const VtUILayout::Item& item : scrollView->GetLayoutItems()) {
        const auto* row = item->GetDrawData<VtUILayoutQuestRetentionSlot::ItemSlotData>();
        // If the row has no draw item, dynamic_cast passes the null on, so callers see the same
        // result as for a quest that isn't in the list.
        if (row && row->Context->QuestInfo->m_QuestId == questId)
            return dynamic_cast<VtUILayoutQuestRetentionSlot*>(item->GetDrawItem());
    }
    return nullptr;
}

float VtUIWindowQuestRetentionMain::ActionMinusItem(const CDQuestInfo& quest) {
    VtUILayoutQuestRetentionSlot* slot = FindSlot(quest.m_QuestId);
    // Without a row, no items fly and there is nothing to wait for.
    return slot ? slot->ActionMinusItem() : 0;
}

void VtUIWindowQuestRetentionMain::PlayRewardAction(FinishedQuest& done) {
    // Without a quest or its row, the gains start from the window's own position, so the player
    // still sees them fly.
    if (VtUILayoutQuestRetentionSlot* slot = done.quest ? FindSlot(done.quest->m_QuestId) : nullptr)
        slot->PlayReward(done);
    else
        done.gains.Fly(GetNode().GetPosition());
}

int32_t VtUIWindowQuestRetentionMain::CurrentQuestRequireCount(int32_t CurrentTargetItemId) const {
    return CDQuest::RequiredByShortCut(CurrentTargetItemId);
}
