/*
 * Prepares one progress window for four kinds of work. The public Set...Window methods fill
 * MainGetItemInfo from their own data row, then give an icon and a name to Start, which binds the
 * info to the panel and resets the progress. SetPercentValue moves the progress from then on.
 */
#include "game/craft/CDCraftingLoading.h"

#include "engine/asset/Fields.h"
#include "game/items/slots/ItemTexts.h"
#include "game/items/slots/VtUICommonItemInfo.h"
#include "generated/data/DBC_CraftingData.h"
#include "generated/data/DBC_FieldList.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_ZoneList.h"

DESCRIBE(CDCraftingLoading, Context, OBSERVED(ItemIconName), OBSERVED(ItemName), OBSERVED(ItemProcessValue),
         OBSERVED(ItemProgressBarValue), OBSERVED(ItemProgressBarMax), FIELD(MainGetItemInfo))

CDCraftingLoading::CDCraftingLoading() : MainGetItemInfo(std::make_shared<CDCommonItemInfo>()) {}

void CDCraftingLoading::SetCraftingLoadingWindow(VtUICommonItemInfo& panel, const DBC_CraftingData& recipe) {
    // With neither products nor rare items there is nothing to show, so the window keeps its
    // previous data.
    if (recipe.GetItemIdArray.empty() && recipe.RareItemIdArray.empty()) return;
    MainGetItemInfo->SetCraftingDataInfo(panel, &recipe, 1);
    Start(panel, recipe.IconId, recipe.GetName());
}

void CDCraftingLoading::SetZoneOpenLoadingWindow(VtUICommonItemInfo& panel, const DBC_ZoneList& zone) {
    MainGetItemInfo->SetZoneListInfo(panel, &zone);
    Start(panel, zone.IconId, zone.GetName());
}

void CDCraftingLoading::SetDyeItemLoadingWindow(VtUICommonItemInfo& panel, const DBC_ItemData& dye) {
    MainGetItemInfo->SetDyeItemInfo(panel, &dye);
    Start(panel, ItemTexts::GetIconName(dye.AtlasType, dye.IconId), dye.GetName());
}

void CDCraftingLoading::SetRoomUpgradeLoadingWindow(VtUICommonItemInfo& panel, const DBC_FieldList& room) {
    MainGetItemInfo->SetRoomUpgradeInfo(panel, &room);
    Start(panel, room.FieldIcon, room.GetName());
}

void CDCraftingLoading::Start(VtUICommonItemInfo& panel, const std::string& iconName, const std::string& name) {
    panel.SetContext(MainGetItemInfo);
    SetItemIconName(iconName);
    SetItemName(name);
    // Clears the progress of the previous work: the number becomes 0 and the bar is full again.
    SetPercentValue(0);
}

// Expects 0 to 100 and doesn't clamp. The bar shrinks while the number grows: 25 gives a bar value
// of 0.75 and the number 25. The conversion drops fractions, so 99.9 is shown as 99.
void CDCraftingLoading::SetPercentValue(float PercentValue) {
    SetItemProgressBarValue(1 - PercentValue * 0.01f);
    SetItemProcessValue(int32_t(PercentValue));
}
