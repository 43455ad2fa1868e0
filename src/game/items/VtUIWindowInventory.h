// Shows the player's bag, with its free slots last. Code that changes the inventory while the bag is shown must call
// UpdateSlotInfo.
#pragma once

#include "game/items/VtUIWindowInventoryBase.h"

enum class eVtIndicatorOption : int32_t;
enum class Ref_ItemType : int32_t;

class VtUIWindowInventory final : public VtUIWindowInventoryBase {
    CLASS_TYPE(VtUIWindowInventory)

public:
    VtUIWindowInventory();

    // Opens the bag on the tab of all items.
    void OpenInventory() { OpenOnFirstTab(); }
    // Whenever the window fills its list, it highlights these items and scrolls to the first of them. Hiding the window
    // ends this.
    void FocusIndicatorByItemID(int32_t itemID, eVtIndicatorOption option);
    void FocusIndicatorByItemID(const List<int32_t>& itemIDs, eVtIndicatorOption option);
    void FocusIndicatorByItemType(Ref_ItemType itemType, eVtIndicatorOption option);

    void OnHideBefore() override;

private:
    CDInventory* GetInventory() const override;
    int32_t CountFreeSlots() const override;
    void OnListed() override;

    List<int32_t> FocusItemIDList;
    std::optional<Ref_ItemType> FocusItemType;
    eVtIndicatorOption FocusIndicatorOption{};
};
