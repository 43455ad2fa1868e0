/*
 * Turns a villager's unlock ids into a list of readable names and shows them under a title that
 * fits their kind. SetData does the work in one pass and opens the window itself, and hiding the
 * window clears the list again.
 */
#include "game/quest/guide/VtUIWindowGuideBookLockInfo.h"

#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/quest/guide/VtUILayoutBookPageSlots.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_NpcData.h"
#include "generated/data/DBC_QuestInfoTable.h"
#include "generated/enums/Ref_GameString.h"
#include "ui/layout/ListRows.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUIWindowGuideBookLockInfo, VtUIWindow, FIELD(LockSprite), FIELD(TitleLabel), FIELD(ListScrollView))

void VtUIWindowGuideBookLockInfo::SetData(int32_t npcId) {
    constexpr int32_t byQuests = 1, byItems = 2;
    const Row<DBC_NpcData> npc = DBC_NpcData::GetData(npcId, true);
    // The window lists the quests or items that unlock a villager. It doesn't open if the villager needs neither.
    if (!npc || (npc->NpcOpenType != byQuests && npc->NpcOpenType != byItems)) return;
    const bool needsItems = npc->NpcOpenType == byItems;
    std::vector<Text> list;
    // Each id is looked up in one table only, chosen by NpcOpenType, so at most one of the two
    // rows is set. An id without a row is left out: with type 2 and three ids, of which one is
    // unknown, two item names are listed.
    for (const int32_t id : npc->NpcOpenValueArray) {
        const Row<DBC_ItemData> item = needsItems ? DBC_ItemData::GetData(id, true) : nullptr;
        const Row<DBC_QuestInfoTable> quest = needsItems ? nullptr : DBC_QuestInfoTable::GetData(id, true);
        if (item || quest) list.push_back(item ? item->GetName() : quest->GetQuestTitle());
    }
    VtUtil::SetSpriteName(LockSprite.Get(), npc->NpcObjName + "_lock");
    VtUtil::SetLabelText(TitleLabel.Get(), VtString::Get(needsItems ? Ref_GameString::Collection_NPC_NeedItem
                                                                    : Ref_GameString::Collection_NPC_NeedQuest));
    // The window opens only after the villager and the type have been checked, so an unsuitable id
    // leaves it closed.
    ShowWindow();
    FillList<VtUILayoutGuideBookLockSlot::ItemSlotData>(ListScrollView.Get(), false, list);
}

void VtUIWindowGuideBookLockInfo::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    if (ListScrollView) ListScrollView->ClearLayout();
}
