/*
 * Works on a copy of the player's item counts, so that a request can try changes and still be
 * refused. The constructor reads the record into `before` and `counts`; Take and Add change only
 * `counts`, and the space check compares the two. Commit then writes the differences into the
 * record, so whatever is thrown earlier leaves the record as it was.
 */
#include "standin/game/player/Bag.h"

#include "data/rules/ItemLimit.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/net/items.h"
#include "generated/net/player.h"
#include "standin/game/Rules.h"

int64_t CountSlots(const Dict<int32_t, int32_t>& stock) {
    int64_t slots = 0;
    for (const auto& [itemId, count] : stock) {
        const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, false);
        if (!item || !item->UseSlot) continue;
        const int64_t stackSize = VtUtil::GetStackSize(*item);
        // Rounds up, since a partly filled stack needs a whole slot: with a stack size of 100, 101
        // items take (101 + 99) / 100 = 2 slots, and 0 items take none.
        slots += (count + stackSize - 1) / stackSize;
    }
    return slots;
}

Bag::Bag(UserInfo& info) : info(info) {
    for (const auto& [itemId, stack] : info.stackItemInventory) before.Set(itemId, stack.count);
    counts = before;
}

int32_t Bag::Count(int32_t itemId) const {
    const int32_t* count = counts.Find(itemId);
    return count ? *count : 0;
}

void Bag::Take(int32_t itemId, int32_t count) {
    Require(count >= 0);
    if (Count(itemId) < count) throw Refusal{Ref_CmdResult::NOT_ENOUGH_ITEM};
    counts[itemId] -= count;
}

void Bag::Add(int32_t itemId, int32_t count) {
    // The sum is made in 64 bits, because in 32 bits it could overflow before the comparison.
    Require(count >= 0 && int64_t(Count(itemId)) + count <= INT32_MAX);
    counts[itemId] += count;
}

bool Bag::HasSpace() const {
    return CountSlots(counts) <= std::max<int64_t>(info.currentSlotCountOfStackItemInventory, CountSlots(before));
}

void Bag::RequireSpace() const {
    if (!HasSpace()) throw Refusal{Ref_CmdResult::OVER_MAX_SLOT_SIZE};
}

ModifiedInfo<int32_t, UserStackItem> Bag::Commit() {
    RequireSpace();
    ModifiedInfo<int32_t, UserStackItem> changes;
    for (const auto& [itemId, count] : counts) {
        const int32_t* held = before.Find(itemId);
        if (count == (held ? *held : 0)) continue;
        // Take leaves a count of zero in `counts`. The record must not keep an empty stack, so the
        // entry is removed there and reported by its id alone.
        if (count == 0) {
            info.stackItemInventory.Remove(itemId);
            changes.removed.push_back(itemId);
            continue;
        }
        UserStackItem& stack = info.stackItemInventory[itemId];
        stack.itemId = itemId;
        stack.count = count;
        (held ? changes.updated : changes.added).Set(itemId, stack);
    }
    // From here on the written counts are the base, so a second Commit reports only later changes.
    before = counts;
    return changes;
}
