/*
 * Places a tooltip window at an anchor point, then shifts it so that its board fits on the screen
 * or in a list. SetFollowTrans stores the options and the target, and UpdateTransform computes the
 * anchor, at once and again in each update while the tooltip follows its target. The shift moves
 * the whole window, so the tail or arrow is afterwards put back near the anchor, as far as the
 * board's width allows. The text tooltip gets its content from one shared context, which
 * ShowTooltip fills.
 */
#include "ui/common/VtUIWindowToolTip.h"

#include "core/state/VtGameReset.h"
#include "engine/asset/Fields.h"
#include "engine/ui/UIRoot.h"
#include "engine/ui/WidgetSpace.h"
#include "ui/widgets/VtUIChildWidgetAlign.h"
#include "ui/widgets/VtUITouchHider.h"

DESCRIBE(VtUIWindowToolTip, VtUIWindow, FIELD(m_Board), FIELD(m_Tail))
DESCRIBE(CDTooltipString, Context, OBSERVED(TooltipText), OBSERVED(IsUpArrow), OBSERVED(IsCustomColor))
DESCRIBE(VtUIWindowTooltipString, VtUIWindowToolTip, FIELD(WidgetAlign), FIELD(m_UpArrow), FIELD(m_DownArrow),
         FIELD(m_ArrowSize))

void VtUIWindowToolTip::SetFollowTrans(Node& target, eVtUITooltipOption option, Pivot pivot) {
    // The options come first, because IsTouchHider, IsFollow and the functions called below read
    // them.
    CurrentOption = option;
    if (VtUITouchHider* hider = Get<VtUITouchHider>()) hider->SetEnabled(IsTouchHider());
    TargetTrans = IsFollow() ? &target : nullptr;
    AttachPivot = pivot;
    UpdateTransform(target);
}

// Interpolates between the corners of the target's bounds. For bounds from x = 100 to x = 200 and
// a pivot offset of 0.5, the anchor is at x = 150. A target with empty bounds is represented by
// its own position.
glm::vec3 VtUIWindowToolTip::GetAnchorPoint(const Node& target) const {
    const Bounds bounds = UsePivot() ? WidgetSpace::BoundsBelow(target, nullptr) : Bounds();
    if (bounds.IsEmpty()) return target.GetPosition();
    const glm::vec2 part = UIWidget::PivotOffset(AttachPivot);
    return {glm::mix(glm::vec2(bounds.min), glm::vec2(bounds.max), part), target.GetPosition().z};
}

void VtUIWindowToolTip::UpdateTransform(const Node& target) {
    anchor = GetAnchorPoint(target);
    // Starts from the anchor each time, so that shifts from earlier frames don't add up.
    ReturnToAnchor();
    if (IsRestrictInCamera()) SetRestrictInCamera(GetNode(), true);
}

void VtUIWindowToolTip::MoveTo(glm::vec2 point) {
    anchor = point;
    ReturnToAnchor();
}

void VtUIWindowToolTip::ReturnToAnchor() { GetNode().SetPosition({anchor, GetNode().GetPosition().z}); }

void VtUIWindowToolTip::KeepWithin(const UIRect* list) {
    ReturnToAnchor();
    if (const std::optional<Rect> board = list ? GetBoardArea() : std::nullopt) {
        const std::array<glm::vec3, 4> corners = list->GetWorldCorners();
        // The column takes its y and height from the board itself, so this step moves the window
        // only sideways.
        const Rect column{corners[0].x, board->y, corners[2].x - corners[0].x, board->height};
        GetNode().SetPosition(GetNode().GetPosition() + glm::vec3(WidgetSpace::OffsetInto(column, *board), 0));
    }
    SetRestrictInCamera(GetNode(), true);
}

std::optional<Rect> VtUIWindowToolTip::GetBoardArea() const {
    const Bounds board = m_Board ? WidgetSpace::BoundsBelow(*m_Board, &GetNode()) : Bounds();
    if (board.IsEmpty()) return {};
    return Between(GetNode().ToWorld(board.min), GetNode().ToWorld(board.max));
}

bool VtUIWindowToolTip::Covers(const Node& node) const {
    const Bounds area = WidgetSpace::BoundsBelow(node, nullptr);
    const std::optional<Rect> board = GetBoardArea();
    return board && !area.IsEmpty() && board->Overlaps(Between(area.min, area.max));
}

// With a board from x = 0 to x = 200, a width of 78 and a root scale of 1, the result stays
// between 39 and 161, so an anchor at 190 gives 161. If the board is narrower than the tail, the
// lower limit exceeds the upper one. Then the outer min decides, a case in which std::clamp would
// be undefined.
float VtUIWindowToolTip::GetTailX(float anchorX, float width) const {
    const std::optional<Rect> board = GetBoardArea();
    if (!board) return anchorX;
    const UIRoot* root = UIRoot::FindAbove(GetNode());
    const float half = width * (root ? root->GetNode().GetScale().x : 1) * 0.5f;
    return std::min(std::max(anchorX, board->x + half), board->x + board->width - half);
}

void VtUIWindowToolTip::OnUpdateUI() {
    VtUIWindow::OnUpdateUI();
    if (IsFollow() && TargetTrans) UpdateTransform(*TargetTrans);
    if (!m_Tail) return;
    constexpr float Corners = 78;  // the tail's width plus the round corners of the board on both sides
    const glm::vec3 place = m_Tail->GetPosition();
    m_Tail->SetPosition({GetTailX(anchor.x, Corners), place.y, place.z});
}

void VtUIWindowToolTip::OnHideBefore() {
    VtUIWindow::OnHideBefore();
    // Ends the following, so a hidden tooltip holds no reference to its target.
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
        // With an up arrow the board hangs below the anchor, so it is aligned by its top. The
        // arrows are placed after this, because their x depends on where the board is.
        WidgetAlign->SetAlign(IsUpArrow ? Pivot::Top : Pivot::Bottom);
        WidgetAlign->ReAlign();
    }
    UpdateArrowTransPosition();
    EventExecuteUpdateInfo();
}

void VtUIWindowTooltipString::OnShowAfter() {
    VtUIWindowToolTip::OnShowAfter();
    SetContext(CDTooltipString::Get());
    // Fits the board again, because SetFollowTrans did so before the new text was set.
    SetRestrictInCamera(GetNode(), true);
}

void VtUIWindowTooltipString::OnUpdateUI() {
    VtUIWindowToolTip::OnUpdateUI();
    if (IsFollow()) UpdateArrowTransPosition();
}

// Measures the board, not the whole window. Without a visible board the window stays where it is.
void VtUIWindowTooltipString::SetRestrictInCamera(Node& targetTrans, bool) {
    if (const std::optional<Rect> board = GetBoardArea()) MoveIntoView(targetTrans, *board);
}

// The arrows need a target, so they stay put after the tooltip is hidden or if it doesn't follow.
void VtUIWindowTooltipString::UpdateArrowTransPosition() {
    if (!IsRestrictInCamera() || !TargetTrans) return;
    const float x = GetTailX(GetAnchorPoint(*TargetTrans).x, m_ArrowSize);
    for (const Ref<Node>& arrow : {m_UpArrow, m_DownArrow})
        if (arrow) arrow->SetPosition({x, arrow->GetPosition().y, arrow->GetPosition().z});
}
