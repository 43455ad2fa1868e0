// The expansion limits of the inventory, dress room, pet house, avatars and market slots. A limit is 0 if its table is
// empty.
#pragma once

#include <cstdint>

class GameDataExpansions {
public:
    int32_t InventoryExpandData_MaxCount = 0;  // how many expansion steps there are
    int32_t InventorySlotMaxCount = 0;         // how many slots the fully expanded inventory has
    int32_t DressRoomExpandData_MaxCount = 0;
    int32_t DressRoomSlotMaxCount = 0;
    int32_t PetHouseExpandData_LastID = 0;
    int32_t AvatarExpandData_LastID = 0;
    int32_t MarketExpandMaxId = 0;

    // Whether another expansion step follows the given one. Steps are numbered from 0.
    bool IsNextInventoryExpandData(int32_t step) const { return step < InventoryExpandData_MaxCount - 1; }
    bool IsNextDressRoomExpandData(int32_t step) const { return step < DressRoomExpandData_MaxCount - 1; }
    // Whether there is another expansion after the one with this id.
    bool IsNextPetHouseExpandData(int32_t id) const { return id < PetHouseExpandData_LastID; }
    bool IsNextAvatarExpandData(int32_t id) const { return id < AvatarExpandData_LastID; }

protected:
    void SetInventoryExtendData();
    void SetMarketExpandData();
};
