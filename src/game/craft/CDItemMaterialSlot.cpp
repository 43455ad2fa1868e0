/*
 * Builds the rows for a recipe's materials and rare products and connects them to widgets. Both
 * list functions use BindRow, which creates a row, fills it through SetCraftingRecipeDetail and
 * makes it the widget's context. Rows also work without a widget, as plain data. The item id and
 * count kept in them let SumMaterials work out the needs of several crafts.
 */
#include "game/craft/CDItemMaterialSlot.h"

#include "engine/asset/Fields.h"
#include "game/craft/VtUIItemMaterialSlot.h"
#include "game/items/slots/CDOutGameItemSlot.h"
#include "game/items/slots/ItemTexts.h"
#include "game/player/Me.h"
#include "game/player/Saturate.h"
#include "generated/data/DBC_CraftingData.h"
#include "generated/data/DBC_ItemData.h"

DESCRIBE(CDItemMaterialSlot, Context, OBSERVED(RequireCountText), OBSERVED(ItemIconName), OBSERVED(ItemGrade),
         OBSERVED(IsShowGrade), OBSERVED(ItemGradeType), OBSERVED(IsEmptyMaterialSlot), OBSERVED(IsShowMaterialSlot),
         OBSERVED(EnoughMaterialType), OBSERVED(IsShowItemIcon), OBSERVED(IconAtlasType), FIELD(BaseItemInfo))

namespace {

constexpr size_t MostRareItems = 2;

// Binds a new row to a widget. If `itemId` is null, the row is empty and the widget hidden.
std::shared_ptr<CDItemMaterialSlot> BindRow(VtUIItemMaterialSlot* widget, const int32_t* itemId, int32_t count) {
    const auto row = std::make_shared<CDItemMaterialSlot>();
    if (widget) widget->GetNode().SetActive(itemId);
    row->SetCraftingRecipeDetail(widget, !itemId, itemId ? *itemId : 0, count, itemId);
    // Done last, so the widget receives a row that is already filled.
    if (widget) widget->SetContext(row);
    return row;
}

}  // namespace

CDItemMaterialSlot::CDItemMaterialSlot() : BaseItemInfo(std::make_shared<CDOutGameItemSlot>()) {}

// Without a widget the icon values keep their defaults, but the counts are filled.
CDItemMaterialSlot::CDItemMaterialSlot(int32_t itemId, int32_t count) : CDItemMaterialSlot() {
    SetCraftingRecipeDetail(nullptr, false, itemId, count, true);
}

void CDItemMaterialSlot::SetItemMaterialSlot(const Widgets& widgets, const List<int32_t>& ReqItemIDArray,
                                             const List<int32_t>& ReqItemValueArray, Slots& slots) {
    // The arrays belong together by index. If their lengths differ, the previous rows stay as they
    // are.
    if (ReqItemIDArray.size() != ReqItemValueArray.size()) return;
    slots.clear();
    // Runs to the longer of the two. With five widgets and three materials, the last two widgets
    // are hidden and get empty rows. With three widgets and five materials, the last two rows have
    // no widget but still count in SumMaterials.
    for (size_t i = 0; i < std::max(widgets.size(), ReqItemIDArray.size()); ++i) {
        const int32_t* itemId = ReqItemIDArray.At(i);
        slots.push_back(
            BindRow(i < widgets.size() ? widgets[i].Get() : nullptr, itemId, itemId ? ReqItemValueArray[i] : 0));
    }
}

void CDItemMaterialSlot::SetCraftingRareSlot(const Widgets& widgets, const DBC_CraftingData& recipe, Slots& slots) {
    slots.clear();
    const List<int32_t>&itemIds = recipe.RareItemIdArray, &flags = recipe.RareItemUIShowArray;
    // If the lengths differ, no item is shown and all widgets are hidden below.
    const size_t count = itemIds.size() == flags.size() ? itemIds.size() : 0;
    // The number of rows is also the index of the next free widget, so skipped items leave no gap:
    // flags 0, 1, 1, 1 put items 1 and 2 on widgets 0 and 1, and the limit of two stops the loop.
    for (size_t i = 0; i < count && slots.size() < std::min(widgets.size(), MostRareItems); ++i)
        if (flags[i]) slots.push_back(BindRow(widgets[slots.size()].Get(), &itemIds[i], 0));
    // Hides the remaining widgets. Their empty rows aren't added to `slots`.
    for (size_t i = slots.size(); i < widgets.size(); ++i) BindRow(widgets[i].Get(), nullptr, 0);
}

Dict<int32_t, int32_t> CDItemMaterialSlot::SumMaterials(const Slots& slots, int32_t times) {
    Dict<int32_t, int32_t> sums;
    for (const auto& slot : slots)
        if (!slot->IsEmptyMaterialSlot())
            sums[slot->ItemID] = SaturateToInt32(sums[slot->ItemID] + int64_t(times) * slot->ItemRequireCount);
    return sums;
}

void CDItemMaterialSlot::SetCraftingRecipeDetail(VtUIItemMaterialSlot* ItemSlot, bool isEmpty, int32_t itemId,
                                                 int32_t Count, bool IsActive) {
    SetIsShowMaterialSlot(IsActive);
    SetIsEmptyMaterialSlot(isEmpty);
    // Must be set before ItemData is called, which looks up this id.
    ItemID = itemId;
    const Row<DBC_ItemData> item = isEmpty ? nullptr : ItemData();
    // An unknown item is treated like an empty row: the widget is cleared and the counts aren't
    // updated.
    if (!item) {
        if (ItemSlot) ItemSlot->ShowItem(nullptr);
        return;
    }
    if (ItemSlot) SetIconSprite(*ItemSlot, *item);
    SetCounts(*item, Count);
}

void CDItemMaterialSlot::SetIconSprite(VtUIItemMaterialSlot& widget, const DBC_ItemData& item) {
    SetIsShowItemIcon(widget.ShowItem(&item));
    SetItemIconName(ItemTexts::GetIconName(item.AtlasType, item.IconId));
    SetIconAtlasType(item.AtlasType);
}

void CDItemMaterialSlot::SetCounts(const DBC_ItemData& item, int32_t count) {
    ItemRequireCount = count;
    ItemHaveCount = CountMine(ItemID, true, true);
    // Needs both counts from above. The text starts with the need of a single craft, and the
    // comparison below is made for a single craft as well.
    UpdateSelectedCount(1);
    SetEnoughMaterialType(ItemHaveCount < count ? Type_EnoughMaterial::LackMaterial
                                                : Type_EnoughMaterial::EnoughMaterial);
    BaseItemInfo->InitItemSlot(&item, 1);
}

// Changes only the text. With 7 owned and 2 needed per craft, five crafts give "7/10"; the 64-bit
// product can't overflow.
void CDItemMaterialSlot::UpdateSelectedCount(int32_t makeCount) {
    SetRequireCountText(Format("{0}/{1}", ItemHaveCount, int64_t(makeCount) * ItemRequireCount));
}

Row<DBC_ItemData> CDItemMaterialSlot::ItemData() const { return DBC_ItemData::GetData(ItemID, true); }
