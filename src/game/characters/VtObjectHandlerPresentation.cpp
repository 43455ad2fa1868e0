/*
 * Fits the visual that a handler has spawned to its surroundings: layer, transform, clipping,
 * drawing order and colour. PresentObject runs these steps in a fixed order after a spawn, and the
 * smaller methods refresh single parts later. They work on DepthChecker(), which is null while
 * nothing is spawned; PresentObject and ApplyClipping use it without a test, so a visual must
 * exist before they are called. The drawing order comes from the handler's VtUISortingOrderSetting
 * if it has one, otherwise from the layer name and order stored in the handler.
 */
#include "engine/physics/Collider.h"
#include "engine/ui/Panel.h"
#include "game/characters/VtObjectChar.h"
#include "game/characters/VtObjectHandler.h"
#include "game/field/objects/VtFieldObject.h"
#include "game/field/skeletons/VtSkelAnimControl.h"
#include "ui/render/VtRendererClippingByWidget.h"
#include "ui/render/VtUIOrderSetting.h"

void VtObjectHandler::PresentObject(bool isUpdateRenderer) {
    VtFieldDepthTrigger& visual = *DepthChecker();
    const bool isInUI = IsLayerUI() || IsLayerUICommon();
    // The type is set on each call, because the same visual may have been shown in the other place
    // before.
    visual.SetSpawnType(isInUI ? eVtSpawnType::UI : eVtSpawnType::Field);
    // A character in a window takes no touches. Otherwise, its clipped part would block touches on the field.
    if (mCharObject && !DisplayIsPet())
        for (const Ref<Collider>& body : visual.MyColliders())
            if (body) body->SetEnabled(!isInUI);
    if (!isInUI) {
        if (mCharObject) visual.SetCurrentStatus(VtFieldDepthTrigger::eStatus::Stand);
        using Checker = VtFieldDepthChecker;
        Checker::SettingDepth(Checker::Field | Checker::CalculateLayerKind);
    }
    Node& object = visual.GetNode();
    // Comparing the root's layer first saves a walk through the children when nothing has changed.
    if (object.GetLayer() != GetNode().GetLayer()) visual.SetLayerRecursively(GetNode().GetLayer());

    VtSkelAnimControl* control = mCharObject ? SkelAnimControl() : nullptr;
    // An attached visual follows the handler as its child, so it starts with a neutral local
    // transform; glm's quaternion constructor takes w first, which makes {1, 0, 0, 0} the
    // identity. UpdateObjectTransform then skips its copying for this option.
    if (HasOption(eOption::AttachToChild)) {
        object.SetParent(&GetNode(), false);
        object.SetLocalPosition(glm::vec3(0));
        object.SetLocalRotation({1, 0, 0, 0});
        if (control) control->SetLocalScaleByLossyScale(glm::vec3(1));
    }
    UpdateObjectTransform();
    // Fitting to the widget's rectangle comes after the plain copy of the transform, or the copy
    // would overwrite the fitted values.
    UpdateTransformByWidgetRect();
    ApplyClipping();
    ReSettingSortingOrder(isUpdateRenderer);
    if (control) control->SkeletonMeshRefresh();
}

// Copies the transform, since a visual that isn't attached doesn't move with the handler's node.
// It has to be called again after the handler moves.
void VtObjectHandler::UpdateObjectTransform() {
    VtFieldDepthTrigger* visual = DepthChecker();
    if (visual && !HasOption(eOption::AttachToChild)) {
        const glm::vec3 scale = GetNode().GetScale();
        visual->GetNode().SetPosition(GetNode().GetPosition());
        visual->GetNode().SetRotation(GetNode().GetRotation());
        if (VtSkelAnimControl* control = visual->SkelAnimControl()) {
            control->SetLocalScaleByLossyScale(scale);
            // The sign of x chooses the side: 1 gives left, while -1 and 0 give not left.
            if (ApplyMyLossyScale) control->SetIsDirLeft(scale.x > 0);
        } else {
            visual->GetNode().SetLocalScale(scale);
        }
    }
    // This stands outside the test above, so it applies to attached visuals too.
    if (HasOption(eOption::AlwaysUpdateTransfromRect)) UpdateTransformByWidgetRect();
}

void VtObjectHandler::UpdateTransformByWidgetRect() {
    VtFieldDepthTrigger* visual = DepthChecker();
    if (visual && TransformRect && HasOption(eOption::TransformByUIRect))
        visual->SetTransformByWidgetRect(TargetWidgetRectKind, *TransformRect, true);
}

void VtObjectHandler::ApplyClipping() {
    // One rectangle is enough; the other may stay null. With neither, the option has no effect.
    const bool isClipped = HasOption(eOption::ClippingByWidget) && (ClippingRectFirst || ClippingRectSecond);
    for (const auto& clipping : DepthChecker()->GetClippingByWidgets(isClipped)) {
        if (!clipping) continue;
        // An unclipped visual also passes through here, so that rectangles from an earlier use are
        // dropped before the component is disabled.
        clipping->FirstRect = isClipped ? ClippingRectFirst : nullptr;
        clipping->SecondRect = isClipped ? ClippingRectSecond : nullptr;
        clipping->FirstSoftness = ClippingFirstSoftness;
        clipping->SecondSoftness = ClippingSecondSoftness;
        clipping->UpdateMaterial();
        clipping->SetEnabled(isClipped);
    }
}

// Switches the clipping on or off but leaves the rectangles and softness as ApplyClipping set
// them.
void VtObjectHandler::SetEnable_RendererClippingByWidget(bool enable) {
    VtFieldDepthChecker* visual = HasOption(eOption::ClippingByWidget) ? GetBelow<VtFieldDepthChecker>() : nullptr;
    if (!visual) return;
    for (const auto& clipping : visual->GetClippingByWidgets(false))
        if (clipping) clipping->SetEnabled(enable);
}

void VtObjectHandler::SettingSortingOrder(const std::string& sortinglayerName, int32_t sortingOrder) {
    SortingLayerName = sortinglayerName;
    givenSortingOrder = sortingOrder;
    if (VtFieldDepthTrigger* visual = DepthChecker()) visual->SetSpriteDepth(sortinglayerName, sortingOrder);
    // While these two are equal, ReSettingSortingOrder knows that SortingOrder hasn't been changed
    // since it was applied.
    SortingOrder = runningSortingOrder = sortingOrder;
}

// Leaves the visual alone until the next ReSettingSortingOrder. For example, after
// SettingSortingOrder with 5, a call with 8 here leaves runningSortingOrder at 5, so the reset
// sees the difference and applies 8.
void VtObjectHandler::SettingSortingOrderOnlyValue(const std::string& sortinglayerName, int32_t sortingOrder) {
    SortingLayerName = sortinglayerName;
    SortingOrder = sortingOrder;
}

void VtObjectHandler::ReSettingSortingOrder(bool isUpdateRenderer) {
    const VtFieldDepthTrigger* visual = DepthChecker();
    if (!visual) return;
    MySortingOrderSetting = Get<VtUISortingOrderSetting>();
    if (VtUISortingOrderSetting* setting = MySortingOrderSetting.Get()) {
        // A list row's template can't refer to the panel of the list.
        if (!setting->m_Panel) setting->m_Panel = GetAbove<Panel>();
        // A reset is needed if the setting has no renderer yet or the visual's depth differs from
        // the setting's; otherwise the work is skipped.
        if (!setting->IsHaveChildRenderer() ||
            !visual->IsSameSpriteDepth(setting->Current_SortingLayerName(), setting->Current_SortingOrder()))
            setting->SortingOrderReSet(isUpdateRenderer);
    } else if (!visual->IsSameSpriteDepth(SortingLayerName, SortingOrder)) {
        SettingSortingOrder(SortingLayerName, SortingOrder == runningSortingOrder ? givenSortingOrder : SortingOrder);
    }
}

Node* VtObjectHandler::GetUpdateRendererTarget() const {
    const VtFieldDepthTrigger* visual = DepthChecker();
    return visual ? &visual->GetNode() : nullptr;
}

// Draws a window's overlapping characters in the order in which they were enabled.
void VtObjectHandler::UpdateZValueAutoSetting() {
    // The flag is cleared before the work starts, so further calls cost nothing until the list is
    // marked as modified again.
    if (!std::exchange(IsModified_ZValueAutoSettingList, false)) return;
    int32_t index = 0, inFront = 0, behind = 0;
    // Loops over a copy, so that a change to the list during the loop can't invalidate the
    // iteration.
    for (const Ref<VtObjectHandler>& handler : std::vector(ZValueAutoSettingList)) {
        if (!handler) continue;
        Node& node = handler->GetNode();
        // A positive gap spaces the characters by depth: with 10, they get z values of 0, -10 and
        // -20. Null entries use up no step.
        if (ZValueAutoSettingGap > 0)
            node.SetLocalPosition({glm::vec2(node.GetLocalPosition()), float(-index++) * ZValueAutoSettingGap});
        VtUISortingOrderSetting* setting = handler->MySortingOrderSetting.Get();
        // A negative gap selects sorting orders instead of depth, and 0 does neither.
        if (ZValueAutoSettingGap >= 0 || !setting) continue;
        using enum eSettingType;
        const eSettingType type = setting->m_SettingType;
        if (type == None || type == OnlyValue) continue;
        // Characters in front count 0, 1, 2 and the others 0, -1, -2, so the two groups grow away
        // from each other.
        setting->m_AddSortingOrder = type == Panel_Front || type == Widget_Front ? inFront++ : behind--;
        setting->SortingOrderReSet(false);
    }
}

void VtObjectHandler::SettingVisibleColor(const Color& newVisibleColor) {
    // Kept even without a visual, so that SpawnObject can apply it later if UseColor is set.
    VisibleColor = newVisibleColor;
    if (VtFieldDepthTrigger* visual = DepthChecker())
        visual->SetSpriteVisibleColor(eVisibleColor::InGame, VisibleColor);
}
