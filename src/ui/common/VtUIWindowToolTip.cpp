#include "ui/common/VtUIWindowToolTip.h"

#include "core/state/VtGameReset.h"
#include "engine/asset/Fields.h"
#include "engine/ui/UIRoot.h"
#include "engine/ui/WidgetSpace.h"
#include "ui/widgets/VtUIChildWidgetAlign.h"
#include "ui/widgets/VtUITouchHider.h"

DESCRIBE_EMPTY(VtUIWindowToolTip, VtUIWindow)
DESCRIBE(CDTooltipString, Context, OBSERVED(TooltipText), OBSERVED(IsUpArrow), OBSERVED(IsCustomColor))
DESCRIBE(VtUIWindowTooltipString, VtUIWindowToolTip, FIELD(WidgetAlign), FIELD(m_Board), FIELD(m_UpArrow),
         FIELD(m_DownArrow), FIELD(m_ArrowSize))

void VtUIWindowToolTip::SetFollowTrans(Node& target, eVtUITooltipOption option, Pivot pivot) {
    CurrentOption = option;
    if (VtUITouchHider* hider = Get<VtUITouchHider>()) hider->SetEnabled(IsTouchHider());
    TargetTrans = IsFollow() ? &target : nullptr;
    AttachPivot = pivot;
    UpdateTransform(target);
}

glm::vec3 VtUIWindowToolTip::GetAnchorPoint(const Node& target) const {
    const Bounds bounds = UsePivot() ? WidgetSpace::BoundsBelow(target, nullptr) : Bounds();
    if (bounds.IsEmpty()) return target.GetPosition();
    const glm::vec2 part = UIWidget::PivotOffset(AttachPivot);
    return {glm::mix(glm::vec2(bounds.min), glm::vec2(bounds.max), part), target.GetPosition().z};
}

void VtUIWindowToolTip::UpdateTransform(const Node& target) {
    anchor = GetAnchorPoint(target);
    ReturnToAnchor();
    if (IsRestrictInCamera()) SetRestrictInCamera(GetNode(), true);
}

void VtUIWindowToolTip::ReturnToAnchor() { GetNode().SetPosition({anchor, GetNode().GetPosition().z}); }

void VtUIWindowToolTip::OnUpdateUI() {
    VtUIWindow::OnUpdateUI();
    if (IsFollow() && TargetTrans) UpdateTransform(*TargetTrans);
}

void VtUIWindowToolTip::OnHideBefore() {
    VtUIWindow::OnHideBefore();
    TargetTrans = nullptr;
}

static std::shared_ptr<CDTooltipString> shared;
static const VtGameReset reset(VtGameReset::Application, [] { shared.reset(); });

const std::shared_ptr<CDTooltipString>& CDTooltipString::Get() {
    if (!shared) shared = std::make_shared<CDTooltipString>();
    return shared;
}

void VtUIWindowTooltipString::ShowTooltip(const std::string& text, Node& target, Pivot pivot, bool enableTouchHider,
                                          bool IsUpArrow) {
    using Option = eVtUITooltipOption;
    SetFollowTrans(target,
                   Option::Follow | Option::Pivot | Option::RestrictInCamera |
                       (enableTouchHider ? Option::TouchHider : Option::None),
                   pivot);
    CDTooltipString::Get()->InitString(text);
    CDTooltipString::Get()->SetIsUpArrow(IsUpArrow);
    ShowWindow();
    if (WidgetAlign) {
        WidgetAlign->SetAlign(IsUpArrow ? Pivot::Top : Pivot::Bottom);
        WidgetAlign->ReAlign();
    }
    UpdateArrowTransPosition();
    EventExecuteUpdateInfo();
}

void VtUIWindowTooltipString::OnShowAfter() {
    VtUIWindowToolTip::OnShowAfter();
    SetContext(CDTooltipString::Get());
    SetRestrictInCamera(GetNode(), true);
}

void VtUIWindowTooltipString::OnUpdateUI() {
    VtUIWindowToolTip::OnUpdateUI();
    if (IsFollow()) UpdateArrowTransPosition();
}

std::optional<Rect> VtUIWindowTooltipString::GetBoardArea() const {
    const Bounds board = m_Board ? WidgetSpace::BoundsBelow(*m_Board, &GetNode()) : Bounds();
    if (board.IsEmpty()) return {};
    return Between(GetNode().ToWorld(board.min), GetNode().ToWorld(board.max));
}

void VtUIWindowTooltipString::SetRestrictInCamera(Node& targetTrans, bool) {
    if (const std::optional<Rect> board = GetBoardArea()) MoveIntoView(targetTrans, *board);
}

void VtUIWindowTooltipString::UpdateArrowTransPosition() {
    if (!IsRestrictInCamera() || !TargetTrans) return;
    float x = GetAnchorPoint(*TargetTrans).x;
    if (const std::optional<Rect> board = GetBoardArea()) {
        const UIRoot* root = UIRoot::FindAbove(GetNode());
        const float half = m_ArrowSize * (root ? root->GetNode().GetScale().x : 1) * 0.5f;
        x = std::min(std::max(x, board->x + half), board->x + board->width - half);
    }
    for (const Ref<Node>& arrow : {m_UpArrow, m_DownArrow})
        if (arrow) arrow->SetPosition({x, arrow->GetPosition().y, arrow->GetPosition().z});
}
