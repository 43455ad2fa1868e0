/*
 * Counts the slots left in a player's dress room and stores new pieces there under fresh keys.
 */
#include "standin/game/DressRoom.h"

#include "core/collections/VtKeyGenerator.h"
#include "generated/data/DBC_ItemData.h"

int32_t CountFreeDressSlots(const UserInfo& info) {
    int32_t used = 0;
    for (const auto& [key, cloth] : info.dressroomItems) {
        const Row<DBC_ItemData> item = DBC_ItemData::GetData(cloth.itemId, false);
        // Adds 1 only for a piece with avatarId 0 whose item row exists and has UseSlot set.
        used += cloth.avatarId == 0 && item && item->UseSlot;
    }
    // StoreCloth doesn't look at this count, so the result can be negative.
    return info.currentSlotCountOfDressroom - used;
}

UserDressroomItem MakeCloth(int32_t itemId) {
    UserDressroomItem cloth;
    cloth.id = VtKeyGenerator::Instance().NewKey();
    cloth.itemId = itemId;
    return cloth;
}

UserDressroomItem& StoreCloth(UserInfo& info, int32_t itemId) {
    const UserDressroomItem cloth = MakeCloth(itemId);
    return info.dressroomItems.Set(cloth.id, cloth);
}
