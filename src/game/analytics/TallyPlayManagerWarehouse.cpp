#include "game/analytics/TallyPlayManager.h"
#include "game/NotBuilt.h"

void TallyPlayManager::TPStashWarehouse_ItemSell(const SellItemReq& req, const SellItemRes& res,
                                                 const UserMoney& adjustMoney) {
    NotBuilt();
}

void TallyPlayManager::TPStashWarehouse_ExpandStackItemInventory(int32_t prevSlotCount,
                                                                 const ExpandStackItemInventoryRes& res,
                                                                 const UserMoney& adjustMoney) {
    NotBuilt();
}
