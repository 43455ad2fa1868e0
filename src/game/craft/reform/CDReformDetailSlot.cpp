/*
 * Joins a stack of items in the bag with its reform row and its recipe, so that the crafting list
 * and the reform window can treat it as one entry. SetCraftingDetailSlot stores all three, and the
 * getters read them back on each call. The static helpers need no entry: they work from the guild
 * data and the tables.
 */
#include "game/craft/reform/CDReformDetailSlot.h"

#include "game/channel/VtGuildMgr.h"
#include "game/guild/office/CDGuildOffince.h"
#include "game/items/CDInventoryItem.h"
#include "game/items/slots/ItemTexts.h"
#include "game/player/CDUser.h"
#include "game/player/Me.h"
#include "generated/data/DBC_CraftingData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_ReformItemData.h"
#include "generated/net/guild.h"

DESCRIBE(CDReformDetailSlot, CDCraftEntry, OBSERVED(IsOpenReform))

CDReformDetailSlot::CDReformDetailSlot(Stack stack, Row<DBC_ReformItemData> reform, Row<DBC_CraftingData> recipe) {
    SetCraftingDetailSlot(std::move(stack), reform, recipe);
}

void CDReformDetailSlot::SetCraftingDetailSlot(Stack stack, Row<DBC_ReformItemData> reform,
                                               Row<DBC_CraftingData> recipe) {
    // The stack and both rows have to be stored first, because GetItem and the update below read
    // them.
    ReformData = std::move(stack);
    dbcReformData = reform;
    dbcCraftingData = recipe;
    SetIsShowCraftingSlot(bool(ReformData));
    if (const Row<DBC_ItemData> item = GetItem()) SetCraftingIconName(item->IconId);
    UpdateCraftingDetailSlotInfo();
    SetIsToggle(false);
}

int32_t CDReformDetailSlot::GetGuildLevel() {
    // A level below 1 counts as unknown here, and the guild manager is asked instead.
    if (const int32_t level = CDGuildOffince::Get()->GuildLevel(); level >= 1) return level;
    return VtGuildMgr::IsInstancing() && VtGuildMgr::Get()->GuildInfo ? VtGuildMgr::Get()->GuildInfo->level : 0;
}

int32_t CDReformDetailSlot::GetDecoGain(const DBC_ReformItemData& reform) {
    const int32_t grade = ItemTexts::GetReformLevel(reform.ItemId);
    // From grade 2 on, the gain is measured against the row one grade lower: 120 points after 90
    // give 30. A missing row gives 0.
    if (grade > 1) {
        const Row<DBC_ReformItemData> before = DBC_ReformItemData::GetData(reform.ItemId - ReformGradeStep, false);
        return before ? reform.DecoPoint - before->DecoPoint : 0;
    }
    // Grade 1 has no lower reform row, so the item table's points for the same id are the base.
    const Row<DBC_ItemData> plain = grade == 1 ? DBC_ItemData::GetData(reform.ItemId, false) : nullptr;
    return plain ? reform.DecoPoint - plain->DecoPoint : 0;
}

int32_t CDReformDetailSlot::GetListId() const { return ReformData ? ReformData->Item_ID : 0; }

Row<DBC_ItemData> CDReformDetailSlot::GetItem() const { return ReformData ? ReformData->ItemData() : nullptr; }

bool CDReformDetailSlot::IsOwned() const {
    constexpr bool onlyInBag = true;
    return CountMine(GetListId(), onlyInBag) > 0;
}

int32_t CDReformDetailSlot::CountPossible() const {
    const CDUser* me = CDUser::Mine();
    if (!me || !dbcReformData || !IsOwned()) return 0;
    return me->GetMakePossibleCount(dbcReformData->ItemId, dbcCraftingData->GetItemValueArray,
                                    dbcReformData->ReqItemIdArray, dbcReformData->ReqItemValueArray);
}
