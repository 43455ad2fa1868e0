#include "game/dress/BuffComparison.h"

#include "game/dress/CDChar.h"
#include "game/dress/CDEquipItem.h"
#include "game/dress/CDPerfume.h"
#include "game/items/slots/VtUIBuffInfo.h"
#include "game/pet/house/CDPet.h"
#include "game/pet/house/CDPetHouse.h"
#include "game/player/CDUser.h"
#include "ui/layout/VtUIListView.h"

namespace {

// Finds the buff that matches `wanted`. A buff about an item matches only a buff about the same item.
const BuffValueInfo* FindMatch(const BuffValues& buffs, const BuffValueInfo& wanted) {
    const auto found = std::ranges::find_if(buffs, [&](const BuffValueInfo& buff) {
        return buff.BuffDesc == wanted.BuffDesc && (!buff.UsedItemIdType() || buff.GetValue() == wanted.GetValue());
    });
    return found == buffs.end() ? nullptr : &*found;
}

}  // namespace

BuffValues GetWornBuffs(const CDChar& look) {
    BuffValues buffs;
    for (const auto& [slot, worn] : look.EquipItems()) VtUtil::AddBuffValueInfo(buffs, worn->ItemData());
    return buffs;
}

BuffValues GetPlayerBuffs(const CDChar& look, Row<DBC_ItemData> newPerfume, int32_t replacedSlot) {
    BuffValues buffs = GetWornBuffs(look);
    const CDUser* me = CDUser::Mine();
    if (!me) return buffs;
    for (const CDPerfume::Slot& slot : me->Perfume->PerfumeSlots())
        if (slot->SlotIndex != replacedSlot) VtUtil::AddBuffValueInfo(buffs, slot->ItemData());
    VtUtil::AddBuffValueInfo(buffs, newPerfume);
    if (const auto pet = me->PetHouse->GetEquipPet()) VtUtil::AddBuffValueInfo(buffs, pet->GetActiveBuff());
    return buffs;
}

BuffValues CompareBuffs(const BuffValues& before, const BuffValues& after) {
    using Status = BuffValueInfo::eBuffValueStatus;
    BuffValues rows;
    const auto add = [&](const BuffValueInfo& buff, int32_t value, int32_t change, Status status) {
        rows.push_back(
            {.BuffDesc = buff.BuffDesc, .DefaultValue = value, .ChangeValue = change, .ItemId = buff.ItemId});
        rows.back().UpdateStatus(status);
        // A buff without an amount can't increase or decrease. It can only be added or removed.
        if (change == 0 && status != Status::None)
            rows.back().UpdateStatus(status == Status::Increased ? Status::Added : Status::Removed);
    };
    for (const BuffValueInfo& old : before) {
        if (const BuffValueInfo* kept = FindMatch(after, old))
            add(*kept, kept->DefaultValue, kept->DefaultValue - old.DefaultValue, Status::None);
        else
            add(old, 0, -old.DefaultValue, Status::Decreased);
    }
    for (const BuffValueInfo& gained : after)
        if (!FindMatch(before, gained)) add(gained, gained.DefaultValue, gained.DefaultValue, Status::Increased);
    return rows;
}

void BuffRows::Show(VtUIListView* view, BuffValues buffs) {
    shown = std::move(buffs);
    std::ranges::stable_sort(shown, std::greater(), &BuffValueInfo::ChangeValue);
    if (view && view->IsRunning()) view->SetRealItemCount(int(shown.size()));
}

void BuffRows::Fill(VtUIListViewItem* item) const {
    auto* row = dynamic_cast<VtUIListViewItemBuff*>(item);
    if (!row) return;
    row->Empty();
    if (row->CurrentState() == VtUIListViewItem::eState::Normal && size_t(row->realIndex()) < shown.size())
        row->SetBuffInfo(shown[size_t(row->realIndex())]);
}
