// A material that is needed for a craft, an upgrade or a new zone, with the number required and the number owned. The
// number owned isn't updated when the player's items change.
#pragma once

#include "data/store/Row.h"
#include "engine/bind/Context.h"
#include "generated/enums/Type_AtlasType.h"
#include "generated/enums/Type_EnoughMaterial.h"
#include "generated/enums/Type_ItemGradeType.h"

class CDOutGameItemSlot;
class VtUIItemMaterialSlot;
struct DBC_CraftingData;
struct DBC_ItemData;

class CDItemMaterialSlot final : public Context {
    CLASS_TYPE(CDItemMaterialSlot)

public:
    using Widgets = List<Ref<VtUIItemMaterialSlot>>;
    using Slots = std::vector<std::shared_ptr<CDItemMaterialSlot>>;

    CDItemMaterialSlot();
    // Makes the data of a cell (VtUILayoutMaterialItemSlot) in a list of materials.
    CDItemMaterialSlot(int32_t itemId, int32_t count);

    // Shows the materials in the widgets, and hides the widgets that are left over. Puts the widgets' data into
    // `slots`. Does nothing if the id and value lists differ in length.
    static void SetItemMaterialSlot(const Widgets& widgets, const List<int32_t>& ReqItemIDArray,
                                    const List<int32_t>& ReqItemValueArray, Slots& slots);
    // Shows the first two rare outputs that the recipe reveals, and hides the other widgets.
    static void SetCraftingRareSlot(const Widgets& widgets, const DBC_CraftingData& recipe, Slots& slots);
    // The total of each material that is needed for `times` crafts, by item id.
    static Dict<int32_t, int32_t> SumMaterials(const Slots& slots, int32_t times);

    void SetCraftingRecipeDetail(VtUIItemMaterialSlot* ItemSlot, bool isEmpty, int32_t itemId, int32_t Count,
                                 bool IsActive);
    void SetIconSprite(VtUIItemMaterialSlot& widget, const DBC_ItemData& item);
    // Shows how much of the material is needed for `makeCount` crafts. Doesn't check again whether the player has
    // enough.
    void UpdateSelectedCount(int32_t makeCount);
    Row<DBC_ItemData> ItemData() const;

    OBSERVABLE(std::string, RequireCountText, "")
    OBSERVABLE(std::string, ItemIconName, "")
    OBSERVABLE(std::string, ItemGrade, "")
    OBSERVABLE(bool, IsShowGrade, false)
    OBSERVABLE(Type_ItemGradeType, ItemGradeType, Type_ItemGradeType::NONE)
    OBSERVABLE(bool, IsEmptyMaterialSlot, false)
    OBSERVABLE(bool, IsShowMaterialSlot, false)
    OBSERVABLE(Type_EnoughMaterial, EnoughMaterialType, Type_EnoughMaterial::EnoughMaterial)
    OBSERVABLE(bool, IsShowItemIcon, false)  // false if the widget shows the furniture itself, not an icon
    OBSERVABLE(Type_AtlasType, IconAtlasType, Type_AtlasType{})

    int32_t ItemID = 0;
    int32_t ItemRequireCount = 0;  // for one craft or upgrade
    int32_t ItemHaveCount = 0;
    std::shared_ptr<CDOutGameItemSlot> BaseItemInfo;

private:
    void SetCounts(const DBC_ItemData& item, int32_t count);
};
