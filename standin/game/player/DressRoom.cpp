/*
 * Manages the pieces in a player's dress room and describes the player's appearance. New pieces
 * get their key in MakeCloth and enter the player's record through StoreCloth, which doesn't look
 * at the space; callers that care ask CountFreeDressSlots first. DescribeLook reads the profile
 * and the equipped clothes and changes nothing.
 */
#include "standin/game/player/DressRoom.h"

#include "core/collections/VtKeyGenerator.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Type_ItemCharSkinType.h"
#include "generated/enums/VtDBChar_eEquip.h"
#include "generated/net/items.h"
#include "generated/net/player.h"

int32_t CountFreeDressSlots(const UserInfo& info) {
    int32_t used = 0;
    for (const auto& [key, cloth] : info.dressroomItems) {
        const Row<DBC_ItemData> item = DBC_ItemData::GetData(cloth.itemId, false);
        // Adds 1 only for a piece that nobody wears and whose table row says it uses a slot. A
        // piece without a row takes no space.
        used += cloth.avatarId == 0 && item && item->UseSlot;
    }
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
    // Returns the piece stored in the player's record, not the local copy, so changes through the
    // reference reach the record.
    return info.dressroomItems.Set(cloth.id, cloth);
}

GameFeed_Avatar DescribeLook(const UserInfo& info) {
    using enum Type_ItemCharSkinType;
    const UserProfile& profile = *info.profile;
    GameFeed_Avatar look;
    look.CI = profile.characterId;
    look.EC = profile.eyeColorId;
    look.HS = profile.hairSkinId;
    look.HC = profile.hairColorId;
    look.CS = profile.clothSkinId;
    look.BC = profile.bodyColorId;
    look.FS = profile.faceSkinId;
    for (const auto& [id, worn] : info.equipedDressroomItems) {
        const Row<DBC_ItemData> item = DBC_ItemData::GetData(worn.itemId, false);
        if (!item) continue;
        // Hair, eyes and clothes have fixed places, whatever slot the worn piece names. Other
        // pieces are placed by their slot number plus 2, so slot 3 becomes place 5. Two pieces
        // with the same place would leave only the later one in the look.
        const VtDBChar_eEquip slot = item->SkinType == HAIR      ? VtDBChar_eEquip::Hair
                                     : item->SkinType == EYE     ? VtDBChar_eEquip::Eye
                                     : item->SkinType == CLOTHES ? VtDBChar_eEquip::Clothes
                                                                 : VtDBChar_eEquip(2 + worn.slot);
        look.Equips[int32_t(slot)] = {worn.itemId, worn.skinColorIdA, worn.skinColorIdB};
    }
    return look;
}
