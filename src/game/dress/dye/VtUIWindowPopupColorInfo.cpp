/*
 * Turns one or two colour ids into names and sample colours, and shows them in a popup at a given
 * point. SetPopupColorInfo builds a new context for each call and stores the point, and
 * OnShowAfter places the tooltip there once the window is shown.
 */
#include "game/dress/dye/VtUIWindowPopupColorInfo.h"

#include "data/indexes/VtUtilColorList.h"
#include "engine/asset/Fields.h"
#include "generated/data/DBC_ColorListData.h"

DESCRIBE(CDPopupColorInfo, Context, OBSERVED(ColorName), OBSERVED(ColorValue), OBSERVED(IsShowColorB),
         OBSERVED(ColorNameB), OBSERVED(ColorValueB), OBSERVED(IsShowNumberIcon))
DESCRIBE(VtUIWindowPopupColorInfo, VtUIWindow, FIELD(m_TooltipWidget))

CDPopupColorInfo::CDPopupColorInfo(int32_t colorId, int32_t colorId_B) {
    if (const Row<DBC_ColorListData> color = colorId ? DBC_ColorListData::GetData(colorId, true) : nullptr) {
        SetColorName(color->GetName());
        SetColorValue(VtUtil::GetColorById(colorId));
    }
    if (const Row<DBC_ColorListData> color = colorId_B ? DBC_ColorListData::GetData(colorId_B, true) : nullptr) {
        SetColorNameB(color->GetName());
        SetColorValueB(VtUtil::GetColorById(colorId_B));
        SetIsShowColorB(true);
    }
    // Depends on the id alone, not on whether its row was found. Ids 5 and 0 show no number icon.
    SetIsShowNumberIcon(colorId_B != 0);
}

void VtUIWindowPopupColorInfo::SetPopupColorInfo(const glm::vec3& uiWorldPos, int32_t colorId, int32_t colorId_B) {
    // A popup that is still open is closed first, so that ShowWindow starts afresh with the new
    // point and colours.
    if (IsShowState()) ForceCloseWindow();
    point = uiWorldPos;
    SetContext(std::make_shared<CDPopupColorInfo>(colorId, colorId_B));
    ShowWindow();
}

void VtUIWindowPopupColorInfo::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    EventExecuteUpdateInfo();
    if (!m_TooltipWidget) return;
    // Only x and y follow the point. The widget keeps its own z, and so its depth.
    m_TooltipWidget->SetPosition({point.x, point.y, m_TooltipWidget->GetPosition().z});
    SetRestrictInCamera(*m_TooltipWidget, true);
}
