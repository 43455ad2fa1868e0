// Furniture in the player's bag that can be reformed. dbcReformData describes the furniture after the reform.
#pragma once

#include "game/craft/CDCraftEntry.h"

class CDInventoryStackItem;
struct DBC_ReformItemData;

class CDReformDetailSlot final : public CDCraftEntry {
    CLASS_TYPE(CDReformDetailSlot)

public:
    using Stack = std::shared_ptr<CDInventoryStackItem>;

    CDReformDetailSlot() = default;
    CDReformDetailSlot(Stack stack, Row<DBC_ReformItemData> reform, Row<DBC_CraftingData> recipe);
    void SetCraftingDetailSlot(Stack stack, Row<DBC_ReformItemData> reform, Row<DBC_CraftingData> recipe);

    // The level of the player's guild, which unlocks the reform grades. 0 if the player has no guild, or if the guild
    // isn't loaded yet.
    static int32_t GetGuildLevel();
    // How many decoration points this reform adds to the item.
    static int32_t GetDecoGain(const DBC_ReformItemData& reform);

    int32_t GetListId() const override;
    Row<DBC_ItemData> GetItem() const override;
    bool IsOpen() const override { return IsOpenReform(); }
    bool IsOwned() const;

    OBSERVABLE(bool, IsOpenReform, false)
    Stack ReformData;
    Row<DBC_ReformItemData> dbcReformData = nullptr;

private:
    void UpdateIsOpen() override { SetIsOpenReform(true); }
    int32_t CountPossible() const override;
};
