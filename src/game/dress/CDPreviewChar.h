// A temporary character that shows how items look when they are worn, for example in item previews and shop banners.
#pragma once

#include "game/dress/CDChar.h"
#include "game/player/SharedContext.h"

class CDPreviewChar final : public CDChar, public SharedContext<CDPreviewChar> {
    CLASS_TYPE(CDPreviewChar)

public:
    // Copies `other` and puts the item on. If the item needs a different body, uses that body's default look instead.
    // If a table row is missing or the item fits no body, changes nothing and returns false.
    bool SetPreveiwItem(const CDChar& other, int32_t itemID, int32_t SkinColorIdA = 0, int32_t SkinColorIdB = 0);
    // Makes the character wear one more item. Ignores a colour that the item can't take. Returns null for an unknown
    // item.
    std::shared_ptr<CDEquipItem> PreivewItemEquip(int32_t itemID, int32_t SkinColorIdA = 0, int32_t SkinColorIdB = 0);

private:
    eEquip ChooseAccessorySlot(const DBC_ItemData& accessory) const;
};
