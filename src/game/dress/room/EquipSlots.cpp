/*
 * Maps equip slots to kinds of items and back, and switches what the edited look shows at a slot.
 * ShowWorn and ShowIndicator both go through Set, which picks the setter from a table by the
 * slot's number, so the tables must follow the order of the enum.
 */
#include "game/dress/room/EquipSlots.h"

#include "game/dress/CDEditModeCharacterEquip.h"
#include "game/edit/CDEditMode.h"
#include "game/items/CDInventoryItem.h"
#include "game/items/VtUtilItem.h"
#include "generated/data/DBC_ItemData.h"

namespace {

using Look = CDEditModeCharacterEquip;
using Switch = void (Look::*)(const bool&);

// Indexed by VtDBChar_eEquip.
constexpr Switch WornSwitches[] = {&Look::SetIsEquipHair, &Look::SetIsEquipEye,  &Look::SetIsEquipDress,
                                   &Look::SetIsEquipAcc1, &Look::SetIsEquipAcc2, &Look::SetIsEquipAcc3,
                                   &Look::SetIsEquipAcc4};
constexpr Switch IndicatorSwitches[] = {
    &Look::SetIsIndicatorHair, &Look::SetIsIndicatorEye,  &Look::SetIsIndicatorDress, &Look::SetIsIndicatorAcc1,
    &Look::SetIsIndicatorAcc2, &Look::SetIsIndicatorAcc3, &Look::SetIsIndicatorAcc4};

void Set(std::span<const Switch> switches, VtDBChar_eEquip slot, bool isOn) {
    // The cast also turns negative values into large ones, so this one check ignores any slot
    // outside the table.
    if (size_t(slot) < switches.size()) (*CDEditMode::Get()->EditCharactrEquip.*switches[size_t(slot)])(isOn);
}

}  // namespace

int32_t EquipSlots::GetAccessoryNumber(VtDBChar_eEquip slot) {
    // Counts from Accessory1, so Accessory1 gives 1 and Accessory3 gives 3.
    return slot >= Accessory1 && slot <= Accessory4 ? int32_t(slot) - int32_t(Accessory1) + 1 : 0;
}

Type_ItemCharSkinType EquipSlots::GetSkinType(VtDBChar_eEquip slot) {
    if (slot == Hair) return Type_ItemCharSkinType::HAIR;
    if (slot == Eye) return Type_ItemCharSkinType::EYE;
    if (slot == Clothes) return Type_ItemCharSkinType::CLOTHES;
    return GetAccessoryNumber(slot) > 0 ? Type_ItemCharSkinType::ZACC : Type_ItemCharSkinType::ALL;
}

VtDBChar_eEquip EquipSlots::GetSavedSlot(const CDInventoryUniqItem& item) {
    const Row<DBC_ItemData> row = item.ItemData();
    if (!row) return Clothes;
    const VtDBChar_eEquip slot = VtUtil::ConvertEquipPart(row->SkinType, int32_t(item.AccessorySlot));
    // ConvertEquipPart can return Max. An accessory then goes into the first accessory slot and
    // anything else counts as clothes, so callers never get Max.
    return slot != Max ? slot : row->SkinType == Type_ItemCharSkinType::ZACC ? Accessory1 : Clothes;
}

void EquipSlots::ShowWorn(VtDBChar_eEquip slot, bool isWorn) { Set(WornSwitches, slot, isWorn); }

void EquipSlots::ShowIndicator(VtDBChar_eEquip slot, bool isShown) { Set(IndicatorSwitches, slot, isShown); }
