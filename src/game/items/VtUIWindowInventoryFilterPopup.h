// The popup that filters the furniture in the bag, the guild's storage and the exchange machine. Its three groups of
// options are the place, the special objects and the sort order. In each group the player chooses one option or "all".
#pragma once

#include "ui/widgets/VtUISmallWidgets.h"
#include "ui/window/VtUIWindowFilterPopup.h"

enum class eInventoryFilterFlag : int32_t {
    None = 0,
    PlaceType_FloorNormal = 1,
    PlaceType_FloorProps = 2,
    PlaceType_FloorCarpet = 4,
    PlaceType_RoomSkin = 8,
    PlaceType_WallNormal = 16,
    PlaceType_Default = 31,
    DecoSort_Asc = 32,
    DecoSort_Desc = 64,
    DecoSort_Default = 96,
    SpecialObject_Craft = 128,
    SpecialObject_Cash = 256,
    SpecialObject_Mailbox = 512,
    SpecialObject_Musicbox = 1024,
    SpecialObject_Dressroom = 2048,
    SpecialObject_Default = 3968,
    Default = 4095
};
ENUM_TYPE(eInventoryFilterFlag)
constexpr eInventoryFilterFlag operator|(eInventoryFilterFlag a, eInventoryFilterFlag b) {
    return eInventoryFilterFlag(int32_t(a) | int32_t(b));
}

// The options that the player has chosen in the popup. This class filters the items, and SortByDecoPoint sorts them.
class VtInventoryFlagFilterInfo : public VtFlagFilterInfo<eInventoryFilterFlag> {
public:
    using VtFlagFilterInfo::VtFlagFilterInfo;

    bool IsHaveFilter(eInventoryFilterFlag flags) const override { return IsSourceHaveFilter(FlagFilterValue, flags); }
    bool IsMatchFilterInGameData(const DBC_Base& row) const override;
    bool IsSourceHaveFilter(eInventoryFilterFlag source, eInventoryFilterFlag flags) const override {
        return (source | flags) == source;
    }
    // The flags of an item. `row` must be a DBC_ItemData.
    eInventoryFilterFlag GetAllIncludeFilterOptions(const DBC_Base& row) const override;
};

class VtUIWindowInventoryFilterPopup : public VtUIWindowFilterPopup<eInventoryFilterFlag> {
    CLASS_TYPE(VtUIWindowInventoryFilterPopup)

public:
    // Selects an option, and deselects the other options of the same group.
    void SelectFilter(int filter) override;
    void ResetFilter() override { SetInventoryFilterOption(eInventoryFilterFlag::Default); }
    int GetResetMaskOption(int filter) override;
    void OnChangedFilter() override;

    eInventoryFilterFlag InventoryFilterOption() const { return eInventoryFilterFlag(_selectedFilterValue); }
    void SetInventoryFilterOption(eInventoryFilterFlag value);

protected:
    void ApplyFilter() const override;
};

// One option of the popup.
class VtUIInventoryFilterHandler : public VtUIFilterHandler {
    CLASS_TYPE(VtUIInventoryFilterHandler)

public:
    virtual int FilterValue() const { return int(flagInvenFilterOption); }
    virtual void OnSelectFilter();

    eInventoryFilterFlag flagInvenFilterOption = eInventoryFilterFlag::None;
};
