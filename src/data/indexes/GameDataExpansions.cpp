/*
 * Boils the expansion tables down to plain numbers, which the IsNext checks then compare without
 * touching a table. The last row stands for the limit, so the rows must come in ascending order.
 * The numbers don't follow the tables by themselves: after a reload both methods have to run
 * again.
 */
#include "data/indexes/GameDataExpansions.h"

#include "generated/data/DBC_AvatarInventoryExpandData.h"
#include "generated/data/DBC_DressroomExpandData.h"
#include "generated/data/DBC_InventoryExpandData.h"
#include "generated/data/DBC_MarketExpandData.h"
#include "generated/data/DBC_PetHouseExpend.h"

// The value of a column in the last row of a table, or 0 if the table is empty.
template <class T>
static int32_t Last(int32_t T::* column) {
    const Rows<T> rows = T::GetAll();
    return rows.empty() ? 0 : rows[rows.size() - 1]->*column;
}

void GameDataExpansions::SetInventoryExtendData() {
    // Inventory and dress room are checked by step, so the row count matters: with 5 rows, step 3
    // has a successor (3 < 4) and step 4 has none.
    InventoryExpandData_MaxCount = int32_t(DBC_InventoryExpandData::GetAll().size());
    InventorySlotMaxCount = Last(&DBC_InventoryExpandData::MaxCnt);
    DressRoomExpandData_MaxCount = int32_t(DBC_DressroomExpandData::GetAll().size());
    DressRoomSlotMaxCount = Last(&DBC_DressroomExpandData::MaxCnt);
    PetHouseExpandData_LastID = Last(&DBC_PetHouseExpend::PetHouseId);
    AvatarExpandData_LastID = Last(&DBC_AvatarInventoryExpandData::AvatarId);
}

void GameDataExpansions::SetMarketExpandData() { MarketExpandMaxId = Last(&DBC_MarketExpandData::MarketId); }
