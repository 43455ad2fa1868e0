/*
 * Builds a filter from flag bits and tests items against it. A tap on an option runs through
 * OnSelectFilter to SelectFilter, which replaces the bits of that option's group in
 * _selectedFilterValue and then refreshes the options. ApplyFilter hands the result to the
 * callback. VtInventoryFlagFilterInfo derives an item's own flags from its row and compares them
 * with the place and special object groups, while the DecoSort group excludes no item.
 */
#include "game/items/VtUIWindowInventoryFilterPopup.h"

#include "data/indexes/VtNetGameData.h"
#include "data/store/DBC_Base.h"
#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/Ref_UiLinkType.h"
#include "generated/enums/Type_ItemFloorType.h"
#include "generated/enums/Type_ItemPlaceLocateType.h"
#include "generated/enums/Type_ItemPlaceType.h"

// Each group's Default is the sum of its single flags, such as 1 + 2 + 4 + 8 + 16 = 31, and
// Default is the sum of the three groups: 31 + 96 + 3968 = 4095. A new flag must also be added to
// these sums, because the masks below rely on them.
ENUM_VALUES(eInventoryFilterFlag, {"None", 0}, {"PlaceType_FloorNormal", 1}, {"PlaceType_FloorProps", 2},
            {"PlaceType_FloorCarpet", 4}, {"PlaceType_RoomSkin", 8}, {"PlaceType_WallNormal", 16},
            {"PlaceType_Default", 31}, {"DecoSort_Asc", 32}, {"DecoSort_Desc", 64}, {"DecoSort_Default", 96},
            {"SpecialObject_Craft", 128}, {"SpecialObject_Cash", 256}, {"SpecialObject_Mailbox", 512},
            {"SpecialObject_Musicbox", 1024}, {"SpecialObject_Dressroom", 2048}, {"SpecialObject_Default", 3968},
            {"Default", 4095})
DESCRIBE_EMPTY(VtUIWindowInventoryFilterPopup, VtUIWindowFilterPopupBase)
DESCRIBE(VtUIInventoryFilterHandler, VtUIFilterHandler, FIELD(flagInvenFilterOption))
HANDLERS(VtUIInventoryFilterHandler, HANDLER(OnSelectFilter))

namespace {

using enum eInventoryFilterFlag;

// Gives an item at most one place flag. A skin is recognised before its location is looked at, and
// the floor type counts only for items that stand on the floor.
eInventoryFilterFlag GetPlaceFlag(const DBC_ItemData& item) {
    if (item.PlaceType == Type_ItemPlaceType::SKINTYPE) return PlaceType_RoomSkin;
    if (item.PlaceLocate == Type_ItemPlaceLocateType::WALLTYPE) return PlaceType_WallNormal;
    if (item.PlaceLocate != Type_ItemPlaceLocateType::FLOORTYPE) return None;
    if (item.FloorType == Type_ItemFloorType::FUNITURE) return PlaceType_FloorNormal;
    if (item.FloorType == Type_ItemFloorType::PROPS) return PlaceType_FloorProps;
    return item.FloorType == Type_ItemFloorType::CARPET ? PlaceType_FloorCarpet : None;
}

// Whether an item passes one group of the filter. If the player has chosen one option of the group, the item must have
// this option's flag. If the player has chosen "all", every item passes.
bool Passes(eInventoryFilterFlag itemFlags, eInventoryFilterFlag filter, eInventoryFilterFlag group) {
    const uint32_t chosen = uint32_t(filter) & uint32_t(group);
    // In the place group, a choice of 31 passes every item, and a choice of 2 passes only items
    // with flag 2. If several bits are chosen, bit_floor keeps the highest, so 6 counts as 4. If
    // none is chosen, it gives 0 and no item passes.
    return chosen == uint32_t(group) || (uint32_t(itemFlags) & std::bit_floor(chosen));
}

}  // namespace

eInventoryFilterFlag VtInventoryFlagFilterInfo::GetAllIncludeFilterOptions(const DBC_Base& row) const {
    // The cast isn't checked, so callers must pass a row of DBC_ItemData.
    const auto& item = static_cast<const DBC_ItemData&>(row);
    eInventoryFilterFlag flags = GetPlaceFlag(item);
    const auto add = [&](bool has, eInventoryFilterFlag flag) { flags = flags | (has ? flag : None); };
    add(VtNetGameData::Get().InContainItemInCraftingReward(item.ItemId, 0), SpecialObject_Craft);
    // Unlike the place flags, these can add up: a crafting reward that is also sold for cash gets
    // 128 + 256 = 384.
    add(item.BuyPriceType == Ref_PriceType::CASH, SpecialObject_Cash);
    add(item.UiLinkType == Ref_UiLinkType::MAILBOX, SpecialObject_Mailbox);
    add(item.UiLinkType == Ref_UiLinkType::MUSICBOX, SpecialObject_Musicbox);
    add(item.UiLinkType == Ref_UiLinkType::WARDROBE, SpecialObject_Dressroom);
    return flags;
}

bool VtInventoryFlagFilterInfo::IsMatchFilterInGameData(const DBC_Base& row) const {
    const eInventoryFilterFlag flags = GetAllIncludeFilterOptions(row);
    // An item has to pass both groups. One without any flag is rejected even where both groups are
    // set to "all".
    return flags != None && Passes(flags, FlagFilterValue, PlaceType_Default) &&
           Passes(flags, FlagFilterValue, SpecialObject_Default);
}

void VtUIWindowInventoryFilterPopup::SelectFilter(int filter) {
    // The mask clears only the group of the tapped option. From 4095, tapping 2 leaves 4095 & ~31
    // = 4064 and gives 4066, so the other two groups keep their choice.
    SetInventoryFilterOption(eInventoryFilterFlag((_selectedFilterValue & GetResetMaskOption(filter)) | filter));
}

int VtUIWindowInventoryFilterPopup::GetResetMaskOption(int filter) {
    for (const eInventoryFilterFlag group : {PlaceType_Default, DecoSort_Default, SpecialObject_Default})
        if (filter != 0 && (filter & int(group)) == filter) return ~int(group);
    return 0;
}

void VtUIWindowInventoryFilterPopup::SetInventoryFilterOption(eInventoryFilterFlag value) {
    _selectedFilterValue = int(value);
    OnChangedFilter();
}

void VtUIWindowInventoryFilterPopup::OnChangedFilter() {
    for (const Ref<VtUIFilterHandler>& handler : _filterHandlers)
        if (auto* option = dynamic_cast<VtUIInventoryFilterHandler*>(handler.Get())) {
            const int value = option->FilterValue();
            // Inverting the mask gives back the bits of the option's group. With 4066 selected,
            // 4066 & 31 = 2 marks option 2 but neither option 1 nor the "all" option 31.
            option->ChangeActiveObject((_selectedFilterValue & ~GetResetMaskOption(value)) == value);
        }
}

void VtUIWindowInventoryFilterPopup::ApplyFilter() const {
    // The filter passed here is a temporary, so a receiver has to copy what it keeps, as the
    // inventory window does with FlagFilterValue.
    if (_callbackOnFilter) _callbackOnFilter(VtInventoryFlagFilterInfo(InventoryFilterOption()));
}

void VtUIInventoryFilterHandler::OnSelectFilter() {
    if (auto* popup = GetAbove<VtUIWindowFilterPopupBase>()) popup->SelectFilter(FilterValue());
}
