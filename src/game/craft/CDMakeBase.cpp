/*
 * Turns a recipe and a chosen number of crafts into the values that a crafting window shows.
 * SetCraftingMakeWindow has to come first, because it stores the recipe and the yield of one
 * craft, and the later count updates multiply by that yield. UpdateContextData then sets the
 * limits and hands the count to ChangedCurrentSetMakeCount, which refreshes the item count, the
 * price and the material slots. Derived classes take part through SetProduct and SetValues, and
 * use SetMaterials, SetBuyPriceIconName and SetPrice to write their results back.
 */
#include "game/craft/CDMakeBase.h"

#include "data/rules/CraftMath.h"
#include "engine/asset/Fields.h"
#include "game/craft/CDCraftEntry.h"
#include "game/craft/VtUIItemMaterialSlot.h"
#include "game/craft/VtUIWindowMakeBase.h"
#include "game/items/slots/VtUICommonItemInfo.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/player/Saturate.h"
#include "game/shop/VtUtilPrice.h"
#include "generated/data/DBC_CraftingData.h"
#include "generated/data/DBC_ItemData.h"

DESCRIBE(CDMakeBase, Context, FIELD(TopItemInfo), OBSERVED(CraftingObjectName), OBSERVED(CraftingObjectLevel),
         OBSERVED(IsRecipeCrafting), OBSERVED(IsShowCraftingObjectTitle), OBSERVED(IsShowCraftingSelectButton),
         OBSERVED(IsFavoriteCrafting), OBSERVED(IsShowRareItemInfo), OBSERVED(IsShowLargeSlotBG),
         OBSERVED(IsShowSmallSlotBG), OBSERVED(IsMakePossibleUseMaterial), OBSERVED(CraftingMaxMakeCount),
         OBSERVED(CraftingSetMakeCount), OBSERVED(IsMinCount), OBSERVED(IsMaxCount), OBSERVED(IsShowBuffCraftCount),
         OBSERVED(GetUserExpValue), OBSERVED(GetUserBuffExpValue), OBSERVED(IsShowGetExp), OBSERVED(IsReduceGetExp),
         OBSERVED(IsShowBuffExp), OBSERVED(IsShowTooltipExp), OBSERVED(IsShowTooltipDotLine), OBSERVED(ReduceExpText),
         OBSERVED(BuffExpText), OBSERVED(TotalPriceValue), OBSERVED(ReducePriceValue), OBSERVED(IsShowReducePrice),
         OBSERVED(EnoughPrice), OBSERVED(SmallIconName), OBSERVED(IsShowQuestIcon), OBSERVED(IsShowZoneOpenIcon),
         OBSERVED(IsShowRequestIcon), OBSERVED(IsShowUpgradeIcon), OBSERVED(IsShowMainTargetCountInfo),
         OBSERVED(MainCurrentTargetCount), OBSERVED(MainRequireTargetCount), OBSERVED(IsShowPrevCountInfo),
         OBSERVED(PrevCurrentCount), OBSERVED(PrevRequireCount), OBSERVED(IsShowSubCountInfo),
         OBSERVED(SubCurrentCount), OBSERVED(SubRequireCount), OBSERVED(SubEnoughMaterialType),
         OBSERVED(IsShowPrevWidget), OBSERVED(IsShowNextWidget))

CDMakeBase::CDMakeBase() : TopItemInfo(std::make_shared<CDCommonItemInfo>()) {}

// The recipe and the yield are stored before SetProduct runs, so the derived class can already
// rely on them there. The entry must have a recipe, since it is dereferenced without a check.
void CDMakeBase::SetCraftingMakeWindow(VtUIWindowMakeBase& window, const CDCraftEntry& entry) {
    m_CurrentCraftingData = entry.dbcCraftingData;
    const DBC_CraftingData& recipe = *m_CurrentCraftingData;
    CurrentMakeCount = 1;
    GetItemValuePerOnce = YieldOf(recipe);
    SetProduct(window, entry);
    window.m_TopDataInfo->SetContext(TopItemInfo);
    SetIsFavoriteCrafting(CDCraftEntry::IsFavoriteRecipe(recipe));
    // A positive count isn't enough: at least one flag in RareItemUIShowArray must be set, too. A
    // recipe whose rare outputs are all unrevealed therefore shows no rare item info.
    SetIsShowRareItemInfo(recipe.RareItemCnt > 0 && std::ranges::any_of(recipe.RareItemUIShowArray, std::identity()));
    CDItemMaterialSlot::SetCraftingRareSlot(window.m_CraftingRareSlots, recipe, CraftingRareSlotList);
}

// The number of ids decides the layout and the background: 3 or more take the large one, 1 or 2
// the small one, and an empty list turns both off.
void CDMakeBase::SetMaterials(VtUIWindowMakeBase& window, const List<int32_t>& itemIds, const List<int32_t>& counts) {
    CDItemMaterialSlot::SetItemMaterialSlot(window.m_ItemMaterialSlots, itemIds, counts, ItemMaterialSlotList);
    VtUIItemMaterialSlot::SetMaterialPosition(window.m_ItemMaterialSlots, itemIds.size(), window.OddPosition,
                                              window.EvenPosition);
    SetIsShowLargeSlotBG(itemIds.size() > 2);
    SetIsShowSmallSlotBG(itemIds.size() == 1 || itemIds.size() == 2);
}

// The type is kept because SetPrice checks the player's funds against it. Call this before
// SetPrice, or the check uses the previous price type.
void CDMakeBase::SetBuyPriceIconName(Ref_PriceType priceType) {
    PriceType = priceType;
    SetSmallIconName(VtUtil::GetPriceIconName(priceType, true));
}

// With a null workbench, the name and level of the previous one stay in place.
void CDMakeBase::SetCraftingObjectInfo(Row<DBC_ItemData> workbench) {
    if (!workbench) return;
    SetCraftingObjectName(workbench->GetName());
    SetCraftingObjectLevel(workbench->Grade);
}

void CDMakeBase::SetRecipeCrafting(bool isRecipeCrafting) {
    SetIsRecipeCrafting(isRecipeCrafting);
    SetIsShowCraftingObjectTitle(!isRecipeCrafting);
    SetIsShowCraftingSelectButton(!isRecipeCrafting);
}

void CDMakeBase::UpdateContextData(const CDCraftEntry& entry, int32_t MakePossibleCount, int32_t makeCount,
                                   int32_t AddCount) {
    // Must be set before the call to ChangedCurrentSetMakeCount below, which reads it to decide
    // whether the material slots follow the count.
    SetIsMakePossibleUseMaterial(entry.IsCraftingMakePossible());
    // Converts crafts to items: 3 possible crafts with a yield of 5 give 15. The multiplication is
    // done in 64 bits, so a large product can't overflow before it is limited to the int32_t
    // range.
    SetCraftingMaxMakeCount(SaturateToInt32(int64_t(MakePossibleCount) * GetItemValuePerOnce));
    SetIsShowBuffCraftCount(entry.dbcCraftingData->CraftMax > 1 && AddCount > 0);
    CurrentMakeCount = makeCount;
    ChangedCurrentSetMakeCount(makeCount);
}

// Refreshes the shown values without storing the count in CurrentMakeCount; UpdateContextData does
// that itself before it calls this. Does nothing until a recipe has been set.
void CDMakeBase::ChangedCurrentSetMakeCount(int32_t makeCount) {
    if (!m_CurrentCraftingData) return;
    SetCraftingSetMakeCount(SaturateToInt32(int64_t(makeCount) * GetItemValuePerOnce));
    SetIsShowGetExp(true);
    SetValues(makeCount);
    // If the materials don't suffice, the slots keep the amounts they already show instead of
    // being scaled to the chosen count.
    if (IsMakePossibleUseMaterial())
        for (const auto& material : ItemMaterialSlotList) material->UpdateSelectedCount(makeCount);
}

// Both values must be written before EnoughPrice is worked out, because GetPayment subtracts one
// from the other. For a price of 500 and a reduction of 50, the player is checked for 450. Without
// a current user, EnoughPrice is false.
void CDMakeBase::SetPrice(int32_t price, int32_t reduction) {
    const CDUser* me = CDUser::Mine();
    SetTotalPriceValue(price);
    SetReducePriceValue(reduction);
    SetEnoughPrice(me && me->Profile->PaymentPrice(PriceType, GetPayment(), true));
}

int32_t CDMakeBase::GetCurrentItemId() const { return m_CurrentCraftingData ? ProductOf(*m_CurrentCraftingData) : 0; }

// IsSettingTarget overrides the other three flags: if it is false, all three counts are hidden.
void CDMakeBase::SetActiveTargetCount(bool IsSettingTarget, bool IsMain, bool IsPrev, bool IsSub) {
    SetIsShowMainTargetCountInfo(IsSettingTarget && IsMain);
    SetIsShowPrevCountInfo(IsSettingTarget && IsPrev);
    SetIsShowSubCountInfo(IsSettingTarget && IsSub);
}

void CDMakeBase::SetMainTargetCount(int32_t Current, int32_t Require) {
    SetMainCurrentTargetCount(Current);
    SetMainRequireTargetCount(Require);
}

void CDMakeBase::SetPrevTargetCount(int32_t Current, int32_t Require) {
    SetPrevCurrentCount(Current);
    SetPrevRequireCount(Require);
}

void CDMakeBase::SetSubTargetCount(int32_t Current, int32_t Require) {
    SetSubCurrentCount(Current);
    SetSubRequireCount(Require);
    // Owning exactly the required number is enough: 5 of 5 counts as enough, 4 of 5 as a lack.
    SetSubEnoughMaterialType(Current < Require ? Type_EnoughMaterial::LackMaterial
                                               : Type_EnoughMaterial::EnoughMaterial);
}

void CDMakeBase::SetActiveTargetMoveButton(bool Prev, bool Next) {
    SetIsShowPrevWidget(Prev);
    SetIsShowNextWidget(Next);
}
