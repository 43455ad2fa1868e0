/*
 * Keeps one perfume slot for each buff group and adds up the buffs of all slots. UsePerfume fills
 * a slot and works out its end time. Expiry then takes two steps: UpdatePerfumes marks a slot
 * whose time is over, and ExpiredPerfume later removes the marked slots.
 */
#include "game/devtools/localdb/LocalPerfumes.h"

#include "core/time/VtTimeSystem.h"
#include "data/rules/VtUtilBuff.h"
#include "engine/base/Flags.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/net/dbitems.h"
#include "generated/net/dbplayer.h"

namespace LocalDB {

// The buff group of a perfume that the player wears. Null if the player doesn't wear this perfume.
static const int32_t* FindGroup(const VtDBPerfume& perfumes, int32_t itemId) {
    for (const auto& [group, slot] : perfumes.Slots)
        if (slot.ItemId == itemId) return &group;
    return nullptr;
}

static bool Remove(VtDBPerfume& perfumes, int32_t itemId) {
    const int32_t* group = FindGroup(perfumes, itemId);
    // The key is copied first, because `group` points into the very entry that Remove erases.
    return group && perfumes.Slots.Remove(int32_t(*group));
}

RES_USE_PERFUME_eResult UsePerfume(VtDBPerfume& perfumes, int32_t itemId, int32_t removeItemId) {
    // This happens before the new item is looked up, so the old perfume comes off even if the
    // result is NotPerfumeItem.
    Remove(perfumes, removeItemId);
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, true);
    if (!item) return RES_USE_PERFUME_eResult::NotPerfumeItem;
    VtDBPerfumeSlot slot;
    slot.ItemId = itemId;
    slot.GroupId = item->BuffItemGroupId;
    slot.BuffTime = item->BuffTime;
    // A negative BuffTime means that the perfume never runs out. The functions for expiry test
    // BuffTime first, so the MinValue in EndTime doesn't make it look expired.
    const bool isEndless = slot.BuffTime < 0;
    slot.StartTime = isEndless ? VtTimeSystem::MinValue : VtTimeSystem::UtcNow();
    slot.EndTime = isEndless ? VtTimeSystem::MinValue : slot.StartTime + std::chrono::seconds(slot.BuffTime);
    perfumes.Slots.Remove(slot.GroupId);
    perfumes.Slots.Add(slot.GroupId, slot);
    return RES_USE_PERFUME_eResult::Success;
}

RES_REMOVE_PERFUME_eResult RemovePerfume(VtDBPerfume& perfumes, int32_t itemId) {
    using enum RES_REMOVE_PERFUME_eResult;
    return Remove(perfumes, itemId) ? Success : UnDefinedError;
}

bool UpdatePerfumes(VtDBPerfume& perfumes, eVtDBUpdate updateKind) {
    if (!HasFlag(updateKind, eVtDBUpdate::PerfumeTime)) return false;
    bool isChanged = false;
    for (auto& [group, slot] : perfumes.Slots) {
        // Slots that are already marked are skipped, so each expiry is reported as a change only
        // once.
        if (slot.BuffTime < 0 || slot.IsExpired || slot.EndTime > VtTimeSystem::UtcNow()) continue;
        slot.IsExpired = isChanged = true;
    }
    return isChanged;
}

void ExpiredPerfume(VtDBPerfume& perfumes) {
    // The keys are collected first, since removing entries inside the loop would disturb the
    // iteration.
    std::vector<int32_t> over;
    for (const auto& [group, slot] : perfumes.Slots)
        if (slot.BuffTime >= 0 && slot.IsExpired) over.push_back(group);
    for (const int32_t group : over) perfumes.Slots.Remove(group);
}

int32_t GetBuffValue(const VtDBPerfume& perfumes, Ref_BuffDesc buffDesc) {
    int32_t sum = 0;
    for (const auto& [group, slot] : perfumes.Slots)
        for (const int32_t value : VtUtil::GetItemBuffValues(DBC_ItemData::GetData(slot.ItemId, false), buffDesc))
            sum += value;
    return sum;
}

}  // namespace LocalDB
