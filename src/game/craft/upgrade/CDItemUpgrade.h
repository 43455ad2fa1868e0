// The data of the upgrade window: an object's next grade, and what it costs. Price, materials and time are those of the
// next grade's row.
#pragma once

#include "game/craft/CDItemMaterialSlot.h"
#include "game/player/SharedContext.h"

class CDCommonItemInfo;
class CDCraftingDetailSlot;
class CDFieldObject;
class VtUIWindowItemUpgrade;
enum class Ref_PriceType : int32_t;

class CDItemUpgrade final : public Context, public SharedContext<CDItemUpgrade> {
    CLASS_TYPE(CDItemUpgrade)

public:
    CDItemUpgrade();

    // Shows the object's next grade in the window. At the top grade, shows the object as it is.
    void SetItemUpgradeUI(const CDFieldObject& object, VtUIWindowItemUpgrade& window);
    // Counts the materials and the money anew.
    void UpdateUIByItemChange(VtUIWindowItemUpgrade& window);
    void SetBuyPriceIconName(Ref_PriceType priceType);
    // The object's next grade, or null at the top grade.
    Row<DBC_ItemData> NextItemData() const { return nextItem; }

    std::shared_ptr<CDCommonItemInfo> TopItemInfo;
    CDItemMaterialSlot::Slots ItemMaterialSlotList;
    bool EnoughMaterial = false;
    std::vector<std::shared_ptr<CDCraftingDetailSlot>> OpenCraftingList;  // recipes that the next grade unlocks

    OBSERVABLE(std::string, ItemName, "")
    OBSERVABLE(std::string, ItemDesc, "")
    OBSERVABLE(std::string, ItemGrade, "")
    OBSERVABLE(std::string, ItemNextGrade, "")
    OBSERVABLE(std::string, ItemDecoPoint, "")
    OBSERVABLE(std::string, ItemNextDecoPoint, "")
    OBSERVABLE(std::string, GrowthTimeText, "")
    OBSERVABLE(int32_t, ItemUpgradePrice, 0)
    OBSERVABLE(bool, EnoughPrice, false)
    OBSERVABLE(std::string, LargeIconName, "")  // of the currency
    OBSERVABLE(std::string, MediumIconName, "")
    OBSERVABLE(std::string, SmallIconName, "")
    OBSERVABLE(bool, IsRangeDecoPoint, true)  // false if the home has too few decoration points for the upgrade
    OBSERVABLE(int32_t, RequireDecoPoint, 0)  // how many points the home lacks; valid only if IsRangeDecoPoint is false
    OBSERVABLE(bool, IsPossibleUpgrade, false)
    OBSERVABLE(bool, IsOpenCraftingByUpgrade, false)
    OBSERVABLE(bool, IsExistMaterial, false)
    OBSERVABLE(bool, IsShowLargeSlotBG, false)  // more than two materials
    OBSERVABLE(bool, IsShowSmallSlotBG, false)

private:
    void FindOpenedRecipes();
    void CheckDecoPoints(const CDFieldObject& object);
    void SetMaterials(VtUIWindowItemUpgrade& window, const DBC_ItemData& item);

    Row<DBC_ItemData> nextItem = nullptr;
};
