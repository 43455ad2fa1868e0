// The dress room's seven equip slots: which item goes into which slot, and what the layout shows at each slot.
#pragma once

#include "generated/enums/Type_ItemCharSkinType.h"
#include "generated/enums/VtDBChar_eEquip.h"

class CDInventoryUniqItem;

namespace EquipSlots {

using enum VtDBChar_eEquip;
inline constexpr VtDBChar_eEquip All[] = {Hair, Eye, Clothes, Accessory1, Accessory2, Accessory3, Accessory4};
inline constexpr VtDBChar_eEquip Accessories[] = {Accessory1, Accessory2, Accessory3, Accessory4};

// The server's number for an accessory slot, from 1 to 4; 0 for the other slots.
int32_t GetAccessoryNumber(VtDBChar_eEquip slot);
// The kind of item that fits into a slot. Returns ALL if slot is Max.
Type_ItemCharSkinType GetSkinType(VtDBChar_eEquip slot);
// The slot for an item, by its kind and its AccessorySlot. Items of an unknown kind count as clothes.
VtDBChar_eEquip GetSavedSlot(const CDInventoryUniqItem& item);

void ShowWorn(VtDBChar_eEquip slot, bool isWorn);
// Shows or hides the mark on a slot. The mark means that the player can put the current or dragged item there.
void ShowIndicator(VtDBChar_eEquip slot, bool isShown);

}  // namespace EquipSlots
