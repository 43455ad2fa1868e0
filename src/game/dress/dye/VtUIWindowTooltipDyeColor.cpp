/*
 * Adds a colour sample to the string tooltip. Both public functions set `colors` and then call
 * Show, which picks the palette widget or the single sprite and opens the base tooltip. OnUpdateUI
 * afterwards recolours the sprite whenever `colors` moves on to another colour.
 */
#include "game/dress/dye/VtUIWindowTooltipDyeColor.h"

#include "data/indexes/VtUtilColorList.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Sprite.h"
#include "game/dress/dye/VtUICustomColorInfo.h"
#include "generated/data/DBC_ColorListData.h"
#include "generated/data/DBC_ItemData.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUIWindowTooltipDyeColor, VtUIWindowTooltipString, FIELD(DyeColor), FIELD(CustomColor), FIELD(ChangeTime))

void VtUIWindowTooltipDyeColor::ShowTooltip(Row<DBC_ColorListData> dbcColorData, Node& TooltipTrans,
                                            bool enableTouchHider) {
    if (!dbcColorData) return;
    // Drops the cycle of a dye that was shown earlier. Otherwise OnUpdateUI would go on painting
    // that dye's colours over this single colour.
    colors = {};
    Show(dbcColorData->GetName(), dbcColorData->ColorId, TooltipTrans, enableTouchHider);
}

void VtUIWindowTooltipDyeColor::ShowTooltipColor(Row<DBC_ItemData> ItemData, Node& TooltipTrans,
                                                 bool enableTouchHider) {
    if (!ItemData) return;
    colors = DyeColorCycle(*ItemData);
    Show(ItemData->GetName(), colors.FirstColorId(), TooltipTrans, enableTouchHider);
}

void VtUIWindowTooltipDyeColor::Show(const std::string& name, int32_t colorId, Node& target, bool enableTouchHider) {
    // For a dye, this tests its first colour only, and that result decides which widget is used
    // for as long as the tooltip is open.
    const bool isPalette = VtUtil::IsCustomColorId(colorId);
    CDTooltipString::Get()->SetIsCustomColor(isPalette);
    VtUtil::SetCustomColor(CustomColor.Get(), colorId, 0);
    VtUtil::SetActive(DyeColor.Get(), !isPalette);
    VtUtil::SetWidgetColor(DyeColor.Get(), VtUtil::GetColorById(colorId));
    VtUIWindowTooltipString::ShowTooltip(name, target, Pivot::Bottom, enableTouchHider, true);
}

void VtUIWindowTooltipDyeColor::OnUpdateUI() {
    VtUIWindowTooltipString::OnUpdateUI();
    // Step gives a value only when a new colour is due, so the sprite keeps its colour on the
    // other updates.
    if (const std::optional<int32_t> colorId = colors.Step(ChangeTime))
        VtUtil::SetWidgetColor(DyeColor.Get(), VtUtil::GetColorById(*colorId));
}
