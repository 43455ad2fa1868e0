#include "game/analytics/TallyPlayManager.h"
#include "game/NotBuilt.h"

void TallyPlayManager::TPStashZone_CharEdit(const UserMoney& adjustMoney,
                                            const TPCharPartsModifiedInfo& charModifiedInfo) {
    NotBuilt();
}

void TallyPlayManager::TPStashZone_EquipItemChanged(const TPEquipItemModifiedInfo& equipModifiedInfo,
                                                    const TPBuffModifiedInfo* buffModifiedInfo) {
    NotBuilt();
}

void TallyPlayManager::TPStashZone_ExpandAvatarSlot(const UserAvatar& userAvatar, const UserMoney& adjustMoney) {
    NotBuilt();
}

void TallyPlayManager::TPStashZone_OpenZone(const OpenZoneRes& res, const UserMoney& adjustMoney) { NotBuilt(); }

void TallyPlayManager::TPStashZone_BuyRoom(int32_t fieldId, const UserMoney& adjustMoney) { NotBuilt(); }
