/*
 * Keeps the folded-out quest list in step with the player's quests. Showing the window, a change
 * reported by the player's quest data and unfolding the list all lead to UpdateQuestList, which
 * rebuilds the list from scratch. It does so only while the window is shown and its sub-state is
 * QuestOpen.
 */
#include "game/quest/book/VtUIWindowRoomQuest.h"

#include "engine/asset/Fields.h"
#include "engine/ui/UIWidget.h"
#include "game/player/CDUser.h"
#include "game/quest/book/CDQuest.h"
#include "game/quest/book/CDQuestInfo.h"
#include "game/quest/book/VtUILayoutQuestSlot.h"
#include "generated/data/DBC_QuestInfoTable.h"
#include "ui/layout/ListRows.h"
#include "ui/widgets/VtUISubState.h"

DESCRIBE(VtUIWindowRoomQuest, VtUIWindow, FIELD(QuestSlotLayout), FIELD(ListRect), FIELD(Frame), FIELD(FrameHeights),
         FIELD(UISubState), FIELD(QuestTypeMain), FIELD(QuestTypeSub), FIELD(QuestTypeEvent))
HANDLERS(VtUIWindowRoomQuest, HANDLER(OnClcikQuestListOpen), HANDLER(OnClcikQuestListClose))

void VtUIWindowRoomQuest::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    CDUser* me = CDUser::Mine();
    if (!me) return;
    SetContext(me->Quest);
    me->Quest->OnChanged.AddOnce({this, &VtUIWindowRoomQuest::UpdateQuestList});
    me->Quest->UpdateStepTypeGiveItem();
    UpdateQuestList();
}

bool VtUIWindowRoomQuest::IsListOpenState() const {
    return UISubState && UISubState->LastSubStateName() == "QuestOpen";
}

// Fills the list. It leaves out quests for an extra reward, which have a window of their own.
void VtUIWindowRoomQuest::UpdateQuestList() {
    const CDUser* me = CDUser::Mine();
    if (!me || !IsShowWindow() || !IsListOpenState()) return;
    QuestInfoList.clear();
    // A quest whose table row is missing stays in the list, since only a row can mark it as an
    // extra reward.
    for (const auto& [id, quest] : me->Quest->QuestInfoDict())
        if (const Row<DBC_QuestInfoTable> row = quest->QuestData(); !row || !row->IsRewExtra)
            QuestInfoList.push_back(quest);
    // Sorts by state first, and the quest id settles the order within one state.
    std::ranges::stable_sort(QuestInfoList, {},
                             [](const auto& quest) { return std::pair(quest->questSortState(), quest->m_QuestId); });
    // With 3 heights, 5 quests use the third, and an empty list uses the first. The check for
    // empty FrameHeights also keeps the clamp's upper bound from falling below 1.
    if (Frame && !FrameHeights.empty())
        Frame->SetHeight(FrameHeights[std::clamp(QuestInfoList.size(), size_t(1), FrameHeights.size()) - 1]);
    FillList<VtUILayoutQuestSlot::ItemSlotData>(QuestSlotLayout.Get(), true, QuestInfoList, ListRect.Get());
}

void VtUIWindowRoomQuest::OnClcikQuestListOpen() {
    // The state must change before the update, which returns early unless the list is open.
    if (UISubState) UISubState->SetState("QuestOpen");
    UpdateQuestList();
}

void VtUIWindowRoomQuest::OnClcikQuestListClose() {
    if (UISubState) UISubState->SetState("QuestClose");
    if (CDUser* me = CDUser::Mine()) me->Quest->UpdateQuestState();
}
