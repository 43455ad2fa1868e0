// The data of a crafting window for the chosen number of crafts: product, materials, price, experience, and how far a
// chain of crafts has come. CDCraftingMake fills it for a recipe, CDReformMake for a reform.
#pragma once

#include "game/craft/CDItemMaterialSlot.h"

class CDCommonItemInfo;
class CDCraftEntry;
class VtUIWindowMakeBase;
enum class Ref_PriceType : int32_t;

class CDMakeBase : public Context {
    CLASS_TYPE(CDMakeBase)

public:
    CDMakeBase();

    // Stores the entry's recipe, and shows the recipe's product, materials and rare outputs in the window.
    void SetCraftingMakeWindow(VtUIWindowMakeBase& window, const CDCraftEntry& entry);
    // Shows the workbench's name and grade. Null is ignored.
    void SetCraftingObjectInfo(Row<DBC_ItemData> workbench);
    // If the recipe comes from an item in the bag, hides the workbench's name and the button that returns to the
    // crafting list.
    void SetRecipeCrafting(bool isRecipeCrafting);
    void UpdateContextData(const CDCraftEntry& entry, int32_t MakePossibleCount, int32_t makeCount, int32_t AddCount);
    // Shows the price and the experience for this many crafts. For 0, shows the values of one craft.
    void ChangedCurrentSetMakeCount(int32_t makeCount);
    // The id of the recipe's first product, or 0 if there is no recipe.
    int32_t GetCurrentItemId() const;
    // The price after the discount from buffs.
    int32_t GetPayment() const { return TotalPriceValue() - ReducePriceValue(); }

    void SetActiveTargetCount(bool IsSettingTarget, bool IsMain, bool IsPrev, bool IsSub);
    void SetMainTargetCount(int32_t Current, int32_t Require);
    void SetPrevTargetCount(int32_t Current, int32_t Require);
    void SetSubTargetCount(int32_t Current, int32_t Require);
    void SetActiveTargetMoveButton(bool Prev, bool Next);

    Row<DBC_CraftingData> m_CurrentCraftingData = nullptr;
    Ref_PriceType PriceType{};
    int32_t CurrentMakeCount = 0;
    int32_t GetItemValuePerOnce = 1;  // one craft makes this many of the recipe's first product
    std::shared_ptr<CDCommonItemInfo> TopItemInfo;
    CDItemMaterialSlot::Slots ItemMaterialSlotList, CraftingRareSlotList;

    OBSERVABLE(std::string, CraftingObjectName, "")
    OBSERVABLE(int32_t, CraftingObjectLevel, 0)
    OBSERVABLE(bool, IsRecipeCrafting, false)
    OBSERVABLE(bool, IsShowCraftingObjectTitle, false)
    OBSERVABLE(bool, IsShowCraftingSelectButton, false)
    OBSERVABLE(bool, IsFavoriteCrafting, false)
    OBSERVABLE(bool, IsShowRareItemInfo, false)
    OBSERVABLE(bool, IsShowLargeSlotBG, false)  // true if more than two materials are needed
    OBSERVABLE(bool, IsShowSmallSlotBG, false)
    OBSERVABLE(bool, IsMakePossibleUseMaterial, false)

    // CraftingMaxMakeCount and CraftingSetMakeCount are numbers of produced items, not of crafts.
    OBSERVABLE(int32_t, CraftingMaxMakeCount, 0)
    OBSERVABLE(int32_t, CraftingSetMakeCount, 0)
    OBSERVABLE(bool, IsMinCount, false)
    OBSERVABLE(bool, IsMaxCount, false)
    OBSERVABLE(bool, IsShowBuffCraftCount, false)

    OBSERVABLE(int32_t, GetUserExpValue, 0)  // experience from crafting, or decoration points from a reform
    OBSERVABLE(int32_t, GetUserBuffExpValue, 0)
    OBSERVABLE(bool, IsShowGetExp, false)
    OBSERVABLE(bool, IsReduceGetExp, false)
    OBSERVABLE(bool, IsShowBuffExp, false)
    OBSERVABLE(bool, IsShowTooltipExp, false)
    OBSERVABLE(bool, IsShowTooltipDotLine, false)
    OBSERVABLE(std::string, ReduceExpText, "")  // the tooltip's two lines
    OBSERVABLE(std::string, BuffExpText, "")

    OBSERVABLE(int32_t, TotalPriceValue, 0)
    OBSERVABLE(int32_t, ReducePriceValue, 0)  // the discount from buffs
    OBSERVABLE(bool, IsShowReducePrice, false)
    OBSERVABLE(bool, EnoughPrice, false)
    OBSERVABLE(std::string, SmallIconName, "")

    // Values for a chain of crafts (VtCraftingStepMgr). One of the icons shows what the final product is for.
    OBSERVABLE(bool, IsShowQuestIcon, false)
    OBSERVABLE(bool, IsShowZoneOpenIcon, false)
    OBSERVABLE(bool, IsShowRequestIcon, false)
    OBSERVABLE(bool, IsShowUpgradeIcon, false)
    OBSERVABLE(bool, IsShowMainTargetCountInfo, false)  // "Main" is the final product
    OBSERVABLE(int32_t, MainCurrentTargetCount, 0)
    OBSERVABLE(int32_t, MainRequireTargetCount, 0)
    OBSERVABLE(bool, IsShowPrevCountInfo, false)  // "Prev" is the previous step
    OBSERVABLE(int32_t, PrevCurrentCount, 0)
    OBSERVABLE(int32_t, PrevRequireCount, 0)
    OBSERVABLE(bool, IsShowSubCountInfo, false)  // "Sub" is the current step
    OBSERVABLE(int32_t, SubCurrentCount, 0)
    OBSERVABLE(int32_t, SubRequireCount, 0)
    OBSERVABLE(Type_EnoughMaterial, SubEnoughMaterialType, Type_EnoughMaterial::EnoughMaterial)
    OBSERVABLE(bool, IsShowPrevWidget, false)
    OBSERVABLE(bool, IsShowNextWidget, false)

protected:
    // Fills TopItemInfo, and calls SetMaterials and SetBuyPriceIconName.
    virtual void SetProduct(VtUIWindowMakeBase& window, const CDCraftEntry& entry) = 0;
    // Sets the price, and the experience or decoration points that the player gets.
    virtual void SetValues(int32_t makeCount) = 0;

    void SetMaterials(VtUIWindowMakeBase& window, const List<int32_t>& itemIds, const List<int32_t>& counts);
    void SetBuyPriceIconName(Ref_PriceType priceType);
    void SetPrice(int32_t price, int32_t reduction = 0);
};
