/*
 * Shows a popup with opening conditions beside a point in the UI. SetOpenCondition fills the
 * model, picks one of four alternative roots, moves it to the point and hides the others.
 * OnUpdateUI then keeps the active root on the screen.
 */
#include "game/hud/VtUIWindowOpenCondition.h"

#include "engine/asset/Fields.h"
#include "engine/ui/Panel.h"
#include "game/hud/CDUIOpenConditionRoot.h"
#include "game/hud/VtUIOpenConditionRoot.h"
#include "generated/data/DBC_OpenTooltipType.h"

DESCRIBE(VtUIWindowOpenCondition, VtUIWindow, FIELD(Center), FIELD(Left), FIELD(Right), FIELD(RightSide))

void VtUIWindowOpenCondition::SetOpenCondition(const glm::vec3& uiWorldPos,
                                               const std::shared_ptr<CDUIOpenConditionRoot>& conditions,
                                               Ref_OpenTooltipType tooltipType, OpenConditionPosition position) {
    const Row<DBC_OpenTooltipType> tooltip = DBC_OpenTooltipType::GetData(tooltipType, true);
    // An unknown type leaves the model and the popup unchanged.
    if (!tooltip) return;
    conditions->SetOpenDesc(LocalizeFormat(tooltip->Desc));
    conditions->SetAtlasType(tooltip->AtlasType);
    conditions->SetIconName(tooltip->MediumIcon);

    GetNode().SetActive(true);  // the panel has a size only while it is active
    if (const Panel* panel = basePanel()) {
        // None lets the point decide. Another value forces that root, and this is the only way to
        // get RightSide.
        const VtUIOpenConditionRoot* chosen = GetOpenConditionRootByType(
            position == OpenConditionPosition::None ? ChoosePosition(*panel, uiWorldPos) : position);
        for (const Ref<VtUIOpenConditionRoot>& root : {Center, Left, Right, RightSide}) {
            if (!root) continue;
            if (root.Get() == chosen) root->GetNode().SetPosition(uiWorldPos);
            root->GetNode().SetActive(root.Get() == chosen);
        }
    }
    SetContext(conditions);
    ShowWindow();
}

// Keeps the popup on the screen in every frame, because the popup grows when its lines are created.
void VtUIWindowOpenCondition::OnUpdateUI() {
    VtUIWindow::OnUpdateUI();
    for (const Ref<VtUIOpenConditionRoot>& root : {Center, Left, Right, RightSide})
        if (root && root->GetNode().IsActive()) SetRestrictInCamera(root->GetNode(), false);
}

// Measures where the point lies across the panel, from 0 at the left edge to 1 at the right. On a
// panel from -2 to 2, a point at -1 gives 0.25 and selects Left, and a point at 0 gives 0.5 and
// selects Center. If the layout lacks Left, such a point falls through to Center, and without
// Center to Right.
OpenConditionPosition VtUIWindowOpenCondition::ChoosePosition(const Panel& panel, const glm::vec3& uiWorldPos) const {
    const std::array<glm::vec3, 4> corners = panel.GetWorldCorners();
    const float relativeX = (uiWorldPos.x - corners[0].x) / (corners[2].x - corners[0].x);
    if (relativeX < 0.33f && Left) return OpenConditionPosition::Left;
    if (relativeX < 0.66f && Center) return OpenConditionPosition::Center;
    return OpenConditionPosition::Right;
}

VtUIOpenConditionRoot* VtUIWindowOpenCondition::GetOpenConditionRootByType(OpenConditionPosition position) const {
    switch (position) {
        case OpenConditionPosition::Center:
            return Center.Get();
        case OpenConditionPosition::Left:
            return Left.Get();
        case OpenConditionPosition::Right:
            return Right.Get();
        case OpenConditionPosition::RightSide:
            return RightSide.Get();
        default:
            // No root matches, so SetOpenCondition hides all of them.
            return nullptr;
    }
}
