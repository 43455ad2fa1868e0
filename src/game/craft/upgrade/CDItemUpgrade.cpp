/*
 * Fills the upgrade window for a workbench with its current grade, its next grade and what the
 * step costs. SetItemUpgradeUI does the whole setup and looks up the next item first, since nearly
 * everything else depends on it. UpdateUIByItemChange repeats just the part that changes with the
 * player's items and money, and it reuses the decoration check from the setup. At the top grade
 * there is no next item, so the window shows the current one and allows no upgrade.
 */
#include "game/craft/upgrade/CDItemUpgrade.h"

#include "core/time/VtUtilTime.h"
#include "engine/asset/Fields.h"
#include "game/craft/CDCraftingDetailSlot.h"
#include "game/craft/upgrade/VtUIWindowItemUpgrade.h"
#include "game/craft/VtUIItemMaterialSlot.h"
#include "game/craft/Workbench.h"
#include "game/field/model/CDFieldObject.h"
#include "game/items/slots/VtUICommonItemInfo.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/player/ContextUtills.h"
#include "game/shop/PriceIcons.h"
#include "generated/data/DBC_CraftingData.h"
#include "generated/data/DBC_ItemData.h"

DESCRIBE(CDItemUpgrade, Context, FIELD(TopItemInfo), OBSERVED(ItemName), OBSERVED(ItemDesc), OBSERVED(ItemGrade),
         OBSERVED(ItemNextGrade), OBSERVED(ItemDecoPoint), OBSERVED(ItemNextDecoPoint), OBSERVED(GrowthTimeText),
         OBSERVED(ItemUpgradePrice), OBSERVED(EnoughPrice), OBSERVED(LargeIconName), OBSERVED(MediumIconName),
         OBSERVED(SmallIconName), OBSERVED(IsRangeDecoPoint), OBSERVED(RequireDecoPoint), OBSERVED(IsPossibleUpgrade),
         OBSERVED(IsOpenCraftingByUpgrade), OBSERVED(IsExistMaterial), OBSERVED(IsShowLargeSlotBG),
         OBSERVED(IsShowSmallSlotBG))

CDItemUpgrade::CDItemUpgrade() : TopItemInfo(std::make_shared<CDCommonItemInfo>()) {}

void CDItemUpgrade::SetItemUpgradeUI(const CDFieldObject& object, VtUIWindowItemUpgrade& window) {
    const Row<DBC_ItemData> item = object.ItemData();
    nextItem = Workbench::GetNextGrade(item);
    // The top panel shows the item after the upgrade, or the current item at the top grade. Name
    // and description below are read from this panel's data, so it must be filled first.
    TopItemInfo->SetItemDataInfo(*window.m_TopDataInfo, nextItem ? nextItem : item, 1);
    window.m_TopDataInfo->SetContext(TopItemInfo);
    SetItemName(TopItemInfo->ItemName());
    SetItemDesc(TopItemInfo->ItemDesc());
    SetItemGrade(std::to_string(item->Grade));
    SetItemDecoPoint(std::to_string(item->DecoPoint));
    SetItemNextGrade(nextItem ? std::to_string(nextItem->Grade) : "MAX");
    SetItemNextDecoPoint(nextItem ? std::to_string(nextItem->DecoPoint) : "");
    // Runs before the exit for the top grade, so that recipes from an earlier bench are cleared
    // there too.
    FindOpenedRecipes();
    if (!nextItem) {
        SetMaterials(window, *item);
        return SetIsPossibleUpgrade(false);
    }
    SetGrowthTimeText(VtUtil::GetLabelTime(nextItem->GrowthTime));
    SetBuyPriceIconName(nextItem->BuyPriceType);
    SetItemUpgradePrice(nextItem->BuyPriceValue);
    // Must come before UpdateUIByItemChange, which reads IsRangeDecoPoint to decide whether the
    // upgrade is possible.
    CheckDecoPoints(object);
    UpdateUIByItemChange(window);
}

void CDItemUpgrade::FindOpenedRecipes() {
    OpenCraftingList.clear();
    if (nextItem) OpenCraftingList = Workbench::GetRecipesOfGrade(nextItem->CraftObjType, *nextItem);
    for (const auto& slot : OpenCraftingList) {
        const DBC_CraftingData& recipe = *slot->dbcCraftingData;
        slot->SetIsOpenCrafting(
            ContextUtills::IsCheckOpenCondition(recipe.OpenDataIdArray, recipe.OpenValueArray, nullptr, true));
        // These slots show what the upgrade unlocks, not what can be made now, so they carry no
        // count.
        slot->SetIsShowCount(false);
    }
    SetIsOpenCraftingByUpgrade(!OpenCraftingList.empty());
}

void CDItemUpgrade::UpdateUIByItemChange(VtUIWindowItemUpgrade& window) {
    const CDUser* me = CDUser::Mine();
    if (!nextItem || !me) return;
    SetMaterials(window, *nextItem);
    // A single lacking material is enough to fail. An item that needs no materials passes, since
    // nothing is counted.
    EnoughMaterial = std::ranges::count(ItemMaterialSlotList, Type_EnoughMaterial::LackMaterial,
                                        &CDItemMaterialSlot::EnoughMaterialType) == 0;
    // Money isn't part of this result. It goes into EnoughPrice, so the two can differ.
    SetIsPossibleUpgrade(IsRangeDecoPoint() && EnoughMaterial);
    SetEnoughPrice(me->Profile->PaymentPrice(nextItem->BuyPriceType, nextItem->BuyPriceValue, true));
}

void CDItemUpgrade::SetBuyPriceIconName(Ref_PriceType priceType) { SetPriceIcons(*this, priceType); }

void CDItemUpgrade::CheckDecoPoints(const CDFieldObject& object) {
    const CDUser* me = CDUser::Mine();
    // The points matter only if the next grade has fewer than the current one. Otherwise the total
    // stays 0, which counts as in range with nothing required.
    const bool losesPoints = me && nextItem->DecoPoint < object.ItemData()->DecoPoint;
    const int32_t total =
        losesPoints ? me->GetCalculateDecoPoint(nextItem->ItemId, nullptr, {}, {object.FieldObject_ClientKey}) : 0;
    // A negative total blocks the upgrade, and its size is shown as the requirement: -20 gives
    // false and 20, while 15 gives true and 15.
    SetIsRangeDecoPoint(total >= 0);
    SetRequireDecoPoint(std::abs(total));
}

void CDItemUpgrade::SetMaterials(VtUIWindowItemUpgrade& window, const DBC_ItemData& item) {
    const size_t count = item.ReqItemIdArray.size();
    CDItemMaterialSlot::SetItemMaterialSlot(window.m_ItemMaterialSlots, item.ReqItemIdArray, item.ReqItemValueArray,
                                            ItemMaterialSlotList);
    VtUIItemMaterialSlot::SetMaterialPosition(window.m_ItemMaterialSlots, count, window.OddPosition,
                                              window.EvenPosition);
    SetIsExistMaterial(count > 0);
    // Three or more materials use the large background, one or two the small one, and none leaves
    // both hidden.
    SetIsShowLargeSlotBG(count > 2);
    SetIsShowSmallSlotBG(count == 1 || count == 2);
}
