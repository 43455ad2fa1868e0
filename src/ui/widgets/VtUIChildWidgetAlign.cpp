/*
 * Lays out a node's children in three steps: gives them a common size if wanted, places them, and
 * shifts the finished block to the side or centre that m_ChildAlign names. ReAlign drives this.
 * The placing is done by an Arranger on the same node, which reports back through onReposition, or
 * by one of the Reposition methods, and both ways end in OnOtherRepositionComplete. Because that
 * last step measures the result and moves it, the table methods need not care where the block as a
 * whole lies. The same measuring code serves single cells and the whole block, so
 * m_CalculateOption affects both.
 */
#include "ui/widgets/VtUIChildWidgetAlign.h"

#include "core/collections/VtUtilList.h"
#include "engine/asset/Fields.h"
#include "engine/base/Flags.h"
#include "engine/ui/Panel.h"
#include "engine/ui/ScrollArea.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/WidgetSpace.h"
#include "ui/widgets/VtUtilUI.h"

// These numbers repeat the enum values in the header, so a change has to be made in both places.
ENUM_VALUES(VtUIChildWidgetAlign_eRepositionType, {"None", 0}, {"Table", 1}, {"Grid", 2}, {"TableLimitWidth", 3})
ENUM_VALUES(VtUIChildWidgetAlign_eRowAlign, {"Left", 0}, {"Center", 1}, {"Right", 2})
ENUM_VALUES(VtUIChildWidgetAlign_Direction, {"Down", 0}, {"Up", 1})
ENUM_VALUES(VtUIChildWidgetAlign_eChildAutoSize, {"None", 0}, {"MinWidth", 1}, {"MaxWidth", 2}, {"MinHeight", 3},
            {"MaxHeight", 4})
ENUM_VALUES(VtUIChildWidgetAlign_eOption, {"None", 0}, {"MinWidth", 1}, {"MinHeight", 2}, {"MaxWidth", 4},
            {"MaxHeight", 8}, {"CalculateDepth", 16}, {"CheckActiveInHierarchy", 32})
DESCRIBE(VtUIChildWidgetAlign, Component, FIELD(RepositionType), FIELD(sorting), FIELD(columns), FIELD(LimitWidth),
         FIELD(RowAlign), FIELD(direction), FIELD(padding), FIELD(arrangement), FIELD(maxPerLine), FIELD(cellWidth),
         FIELD(cellHeight), FIELD(m_HideInActive), FIELD(m_IgnoreAnchoredChild), FIELD(m_ChildAutoSize),
         FIELD(m_CalculateOption), FIELD(m_CalculateMaxDepth), FIELD(m_ChildAlign), FIELD(m_ChildEachAlign),
         FIELD(m_ChildBoundToWidgetSize), FIELD(m_MinWidth), FIELD(m_MinHeight), FIELD(m_MaxWidth), FIELD(m_MaxHeight),
         FIELD(m_AdjustWidgetWidth), FIELD(m_AdjustWidgetHeight), FIELD(m_AdjustWidgetLeft), FIELD(m_AdjustWidgetRight),
         FIELD(m_AdjustWidgetBottom), FIELD(m_AdjustWidgetTop), FIELD(m_AdjustSpriteSizeByBorder),
         FIELD(keepWithinPanel), FIELD(eventOnReAlign))
HANDLERS(VtUIChildWidgetAlign, HANDLER(ReAlign))

namespace {

constexpr Bounds AtOrigin{glm::vec3(0), glm::vec3(0)};

int Rounded(float value) { return int(std::nearbyint(value)); }  // rounds halves to even

Arranger* FindArranger(const Node& node) {
    // If the node has both components, the grid wins and the table is not used.
    if (WidgetGrid* grid = node.Get<WidgetGrid>()) return grid;
    return node.Get<WidgetTable>();
}

}  // namespace

void VtUIChildWidgetAlign::ReAlign() {
    const Ref<VtUIChildWidgetAlign> self(this);
    const auto inner = VtUtil::FindFirstChilds<VtUIChildWidgetAlign>(&GetNode());
    // Inner aligners go first, because they may resize widgets that are measured here. Their
    // callbacks can destroy other aligners or this one, hence the copy made of Refs and the test
    // of `self` after the loop.
    for (const Ref<VtUIChildWidgetAlign>& first : std::vector<Ref<VtUIChildWidgetAlign>>(inner.begin(), inner.end()))
        if (first) first->ReAlign();
    if (!self) return;

    mCompleteWaiting = false;
    // Must come before any placing, since the cells are measured from the new sizes.
    SizeChildren();
    if (Arranger* arranger = FindArranger(GetNode())) {
        arranger->SetEnabled(true);
        arranger->hideInactive = m_HideInActive;
        // AddOnce does nothing if the callback is already registered.
        arranger->onReposition.AddOnce({this, &VtUIChildWidgetAlign::OnOtherRepositionComplete});
        arranger->Reposition();
        // The arranger's callback does the final step, so falling through would align the children
        // twice. RepositionType is ignored on this path.
        return;
    }
    const std::vector<Node*> children = GetChildList();
    // With no children nothing is placed, but the final step still runs, so the widget is resized
    // and the events fire.
    const eRepositionType how = children.empty() ? eRepositionType::None : RepositionType;
    if (how == eRepositionType::Table)
        RepositionByTable(children, m_ChildEachAlign, m_CalculateOption, m_CalculateMaxDepth);
    if (how == eRepositionType::Grid) RepositionByGrid(children, m_ChildEachAlign);
    if (how == eRepositionType::TableLimitWidth)
        RepositionByTableLimitWidth(children, m_ChildEachAlign, m_CalculateOption, m_CalculateMaxDepth, RowAlign);
    OnOtherRepositionComplete();
}

// Lays the children out if the node was inactive at the last ReAlign.
void VtUIChildWidgetAlign::OnFrame() {
    if (mCompleteWaiting) ReAlign();
}

void VtUIChildWidgetAlign::OnOtherRepositionComplete() {
    // On an inactive node, the alignment and both events are put off. OnFrame then repeats the
    // whole ReAlign, not just this step.
    mCompleteWaiting = !GetNode().IsActive();
    if (mCompleteWaiting) return;

    const Bounds block =
        CalculateRelativeWidgetBoundsStart2(&GetNode(), true, !m_HideInActive, m_CalculateOption, m_CalculateMaxDepth);
    // The padding is needed for the offset below. It is 0 on all sides if the widget is not fitted
    // to the children.
    const Margins room = FitWidget(block);
    const glm::vec2 side = UIWidget::PivotOffset(m_ChildAlign);
    const glm::vec3 middle = block.Center();
    // Suppose the block spans x from 10 to 110. Left alignment with a left padding of 5 gives an
    // offset of 5 - 10 = -5, so the block starts at 5. Centring with paddings of 20 and 10 gives
    // (20 - 10) / 2 - 60 = -55, so the block's middle lies at 5, which leaves the wider gap on the
    // left.
    local_addpos.x = side.x == 0   ? float(room.left) - block.min.x
                     : side.x == 1 ? float(-room.right) - block.max.x
                                   : float(room.left - room.right) / 2 - middle.x;
    local_addpos.y = side.y == 1   ? float(-room.top) - block.max.y
                     : side.y == 0 ? float(room.bottom) - block.min.y
                                   : float(room.bottom - room.top) / 2 - middle.y;
    for (Node* child : GetNode().GetChildren())
        if (child->Get<UIWidget>()) child->SetLocalPosition(child->GetLocalPosition() + local_addpos);

    // A callback in onReAlign may destroy this aligner, so no member may be touched afterwards
    // without this check.
    const Ref<VtUIChildWidgetAlign> self(this);
    onReAlign();
    if (!self) return;
    if (Panel* panel = keepWithinPanel ? GetNode().GetAbove<Panel>() : nullptr) {
        panel->KeepInside(GetNode());
        if (ScrollArea* area = panel->Get<ScrollArea>()) area->UpdateScrollBars();
    }
    VtUtil::InvalidateUI(GetNode(), true);

    // Resets mCurrent even if a handler throws. mCurrent is set for eventOnReAlign only, so
    // callbacks in onReAlign can't rely on it.
    struct Running {
        ~Running() { mCurrent = nullptr; }
    } running;
    mCurrent = this;
    eventOnReAlign();
}

bool VtUIChildWidgetAlign::IsLeftOut(const UIRect* rect) const {
    // A node without a UIRect is never left out. A disabled rect is, whatever the flags say, while
    // an anchored one is left out only on request.
    return rect && (!rect->IsEnabled() || (m_IgnoreAnchoredChild && rect->IsAnchored()));
}

std::vector<Node*> VtUIChildWidgetAlign::GetChildList() {
    std::vector<Node*> children;
    for (Node* child : GetNode().GetChildren())
        if (!IsLeftOut(child->Get<UIRect>()) && (!m_HideInActive || child->IsActiveInScene()))
            children.push_back(child);
    const auto sortBy = [&](auto&& key) {
        // The stable sort keeps children with equal keys in their order under the node.
        std::stable_sort(children.begin(), children.end(), [&](Node* a, Node* b) { return key(*a) < key(*b); });
    };
    if (sorting == Sorting::Horizontal) sortBy([](const Node& child) { return child.GetLocalPosition().x; });
    // Negated so that the highest child comes first: y values of 10 and -40 become the keys -10
    // and 40.
    if (sorting == Sorting::Vertical) sortBy([](const Node& child) { return -child.GetLocalPosition().y; });
    // The qualified call bypasses overrides, so Alphabetic sorts by name even in a subclass that
    // has its own Sort. Custom uses the virtual call.
    if (sorting == Sorting::Alphabetic) VtUIChildWidgetAlign::Sort(children);
    if (sorting == Sorting::Custom) Sort(children);
    return children;
}

void VtUIChildWidgetAlign::Sort(std::vector<Node*>& list) {
    std::stable_sort(list.begin(), list.end(), [](Node* a, Node* b) { return VtUtil::SortByName(*a, *b) < 0; });
}

void VtUIChildWidgetAlign::SizeChildren() {
    if (m_ChildAutoSize == eChildAutoSize::None) return;
    // Minimum and maximum are taken for width and height separately, so they may come from
    // different children. With widths of 80, 120 and 100, MinWidth makes the children 80 wide and
    // MaxWidth makes them 120 wide.
    std::optional<glm::ivec2> least, most;
    for (const Node* child : GetNode().GetChildren()) {
        const UIWidget* widget = child->Get<UIWidget>();
        if (!widget || !widget->IsEnabled() || !child->IsActive()) continue;
        least = glm::min(least.value_or(widget->GetSize()), widget->GetSize());
        most = glm::max(most.value_or(widget->GetSize()), widget->GetSize());
    }
    // No active child has an enabled widget, so there is no size to copy and the children stay as
    // they are.
    if (!least) return;
    // Unlike the loop above, this one also resizes inactive children and disabled widgets.
    for (const Node* child : GetNode().GetChildren()) {
        UIWidget* widget = child->Get<UIWidget>();
        if (!widget) continue;
        if (m_ChildAutoSize == eChildAutoSize::MinWidth) widget->SetWidth(least->x);
        if (m_ChildAutoSize == eChildAutoSize::MaxWidth) widget->SetWidth(most->x);
        if (m_ChildAutoSize == eChildAutoSize::MinHeight) widget->SetHeight(least->y);
        if (m_ChildAutoSize == eChildAutoSize::MaxHeight) widget->SetHeight(most->y);
    }
}

// Resizes this node's widget to the children plus the padding, and returns the padding.
VtUIChildWidgetAlign::Margins VtUIChildWidgetAlign::FitWidget(const Bounds& block) {
    UIWidget* widget = m_ChildBoundToWidgetSize ? Get<UIWidget>() : nullptr;
    if (!widget) return {};
    // Halves are rounded to even: an m_AdjustWidgetWidth of 5 adds 2 on each side, and 7 adds 4.
    const int halfWidth = Rounded(float(m_AdjustWidgetWidth) * 0.5f),
              halfHeight = Rounded(float(m_AdjustWidgetHeight) * 0.5f);
    Margins room{halfWidth + m_AdjustWidgetLeft, halfWidth + m_AdjustWidgetRight, halfHeight + m_AdjustWidgetBottom,
                 halfHeight + m_AdjustWidgetTop};
    if (const Sprite* sprite = m_AdjustSpriteSizeByBorder ? Get<Sprite>() : nullptr) {
        const glm::vec4 border = sprite->GetBorder();
        room = {Rounded(border.x), Rounded(border.y), Rounded(border.w), Rounded(border.z)};
    }
    // The fraction is dropped before the padding is added: a block 100.7 wide with 5 on each side
    // gives 110.
    int width = int(std::floor(block.Size().x)) + room.left + room.right;
    int height = int(std::floor(block.Size().y)) + room.bottom + room.top;
    // The limits apply to the size including the padding. The maximum is applied last, so it wins
    // over a larger minimum: with limits of 200 and 150, the width is 150.
    if (Has(eOption::MinWidth)) width = std::max(width, m_MinWidth);
    if (Has(eOption::MinHeight)) height = std::max(height, m_MinHeight);
    if (Has(eOption::MaxWidth)) width = std::min(width, m_MaxWidth);
    if (Has(eOption::MaxHeight)) height = std::min(height, m_MaxHeight);
    widget->SetSize({width, height});
    return room;
}

Bounds VtUIChildWidgetAlign::MeasureCell(const Node& child, eOption option, int maxDepth) const {
    // Measured in the child's own space and then scaled, so the box is relative to the child's
    // position. That lets the table methods subtract its edges to find where the child must go.
    const Bounds bounds = CalculateRelativeWidgetBoundsStart2(&child, false, !m_HideInActive, option, maxDepth);
    const glm::vec3 a = bounds.min * child.GetLocalScale(), b = bounds.max * child.GetLocalScale();
    return {glm::min(a, b), glm::max(a, b)};  // a mirrored child's corners lie the other way round
}

void VtUIChildWidgetAlign::PlaceInRow(Node& child, float x, float rowStart, const Bounds& cell,
                                      const Bounds& row) const {
    // Centres the cell in the height of its row. Take a row 60 high that starts at 100, a cell
    // from -20 to 20 and a padding.y of 5. The inset is 5 + 10 = 15, so Down gives y = -100 - 20 -
    // 15 = -135, and Up gives 135. rowStart is a distance from the origin and not negative in
    // either direction.
    const float inset = padding.y + (row.Size().y - cell.Size().y) / 2;
    const float y = direction == Direction::Down ? -rowStart - cell.max.y - inset : rowStart - cell.min.y + inset;
    child.SetLocalPosition({x, y, child.GetLocalPosition().z});
}

// Places the children in cells. A cell is as wide as the widest child in its column, and as high as the highest child
// in its row.
void VtUIChildWidgetAlign::RepositionByTable(const std::vector<Node*>& children, Pivot, eOption option, int maxDepth) {
    const size_t perRow = columns > 0 ? size_t(columns) : children.size();
    // One row more than the division gives, for an incomplete last row: 7 children in 3 columns
    // need 7 / 3 + 1 = 3 rows. With 6 children the third entry stays unused. The std::max prevents
    // a division by zero when the list is empty.
    std::vector<Bounds> cells, columnBounds(std::min(perRow, children.size()), AtOrigin),
        rowBounds(children.size() / std::max<size_t>(perRow, 1) + 1, AtOrigin);
    // All cells must be measured before the first child is placed, because a later child can still
    // widen a column or heighten a row.
    for (size_t i = 0; i < children.size(); ++i) {
        cells.push_back(MeasureCell(*children[i], option, maxDepth));
        columnBounds[i % perRow].Add(cells[i]);
        rowBounds[i / perRow].Add(cells[i]);
    }
    glm::vec2 at(0);
    for (size_t i = 0; i < children.size(); ++i) {
        const Bounds &column = columnBounds[i % perRow], &row = rowBounds[i / perRow];
        // Subtracting column.min.x puts the column's left edge, not the child's origin, behind the
        // padding. For a column from -50 to 50 with a padding.x of 10, the first child goes to x =
        // 60 and the next column starts at 120.
        PlaceInRow(*children[i], at.x + padding.x - column.min.x, at.y, cells[i], row);
        at.x += column.Size().x + 2 * padding.x;
        if ((i + 1) % perRow == 0) at = {0, at.y + row.Size().y + 2 * padding.y};
    }
}

void VtUIChildWidgetAlign::RepositionByTableLimitWidth(const std::vector<Node*>& children, Pivot, eOption option,
                                                       int maxDepth, eRowAlign rowAlign) {
    struct ChildInfo {
        Node* myTrans;
        Bounds myBounds;
    };
    struct RowInfo {
        Bounds RowBounds;
        float width = 0;
        std::vector<ChildInfo> ChildInfoList;
    };
    std::vector<RowInfo> rows;
    float widest = 0;
    for (Node* child : children) {
        const Bounds bounds = MeasureCell(*child, option, maxDepth);
        const float width = bounds.Size().x + 2 * padding.x;
        // With a LimitWidth of 250 and children that take 110 each, the third would bring the row
        // to 330 and so starts a new one. A child wider than the limit still gets a row, which it
        // has to itself if the others have a positive width.
        if (rows.empty() || rows.back().width + width > float(LimitWidth)) rows.emplace_back();
        RowInfo& row = rows.back();
        row.RowBounds.Add(bounds);
        row.ChildInfoList.push_back({child, bounds});
        widest = std::max(widest, row.width += width);
    }
    float y = 0;
    for (const RowInfo& row : rows) {
        // The free space beside this row, compared with the widest row and not with LimitWidth.
        // For rows of 220 and 110, the second starts at 110 when aligned right and at 55 when
        // centred.
        const float left = widest - row.width;
        float x = rowAlign == eRowAlign::Left ? 0 : rowAlign == eRowAlign::Right ? left : left / 2;
        for (const auto& [child, bounds] : row.ChildInfoList) {
            // The left padding is left out here. That shifts all rows equally, and the final
            // alignment moves the whole block anyway.
            PlaceInRow(*child, x - bounds.min.x, y, bounds, row.RowBounds);
            x += bounds.Size().x + 2 * padding.x;
        }
        y += row.RowBounds.Size().y + 2 * padding.y;
    }
}

void VtUIChildWidgetAlign::RepositionByGrid(const std::vector<Node*>& list, Pivot) {
    const glm::vec2 cell(cellWidth, cellHeight);
    int inLine = 0, line = 0;
    for (Node* child : list) {
        glm::vec3 place = child->GetLocalPosition();
        if (arrangement == Arrangement::CellSnap) {
            for (int i = 0; i < 2; ++i)
                if (cell[i] > 0) place[i] = std::nearbyint(place[i] / cell[i]) * cell[i];
        } else {
            const bool rows = arrangement == Arrangement::Horizontal;
            place = {cellWidth * float(rows ? inLine : line), -cellHeight * float(rows ? line : inLine), place.z};
        }
        child->SetLocalPosition(place);
        // If maxPerLine is 0, the line never ends and all children share it.
        if (++inLine >= maxPerLine && maxPerLine > 0) inLine = 0, ++line;
    }
}

Bounds VtUIChildWidgetAlign::CalculateRelativeWidgetBoundsStart2(const Node* root, bool ignoreRoot,
                                                                 bool considerInactive, eOption option,
                                                                 int maxDepth) const {
    Bounds bounds;
    // Depth counts from the first node measured: the root here, its children below. So with a
    // maximum depth of 1, a cell and the finished block both cover the children's own widgets and
    // nothing deeper.
    if (root && !ignoreRoot) AddBounds(*root, glm::mat4(1), considerInactive, option, 0, maxDepth, bounds);
    if (root && ignoreRoot)
        for (const Node* child : root->GetChildren())
            AddBounds(*child, WidgetSpace::Between(*child, root), considerInactive, option, 0, maxDepth, bounds);
    // Callers use the size and edges without a test, so they get a box of size 0 instead of an
    // empty one.
    return bounds.IsEmpty() ? AtOrigin : bounds;
}

void VtUIChildWidgetAlign::AddBounds(const Node& node, const glm::mat4& matrix, bool considerInactive, eOption option,
                                     int depth, int maxDepth, Bounds& bounds) const {
    if (HasFlag(option, eOption::CalculateDepth) && depth >= maxDepth) return;
    const bool isActive = HasFlag(option, eOption::CheckActiveInHierarchy) ? node.IsActiveInScene() : node.IsActive();
    // Returning here drops everything below the node too. If considerInactive is set, neither
    // inactive nor left-out nodes are skipped.
    if (!considerInactive && (!isActive || IsLeftOut(node.Get<UIRect>()))) return;
    // The corners are transformed one by one, so a rotated widget adds the upright box around it.
    if (const UIWidget* widget = node.Get<UIWidget>(); widget && widget->IsEnabled())
        for (const glm::vec3& corner : widget->GetLocalCorners()) bounds.Add(glm::vec3(matrix * glm::vec4(corner, 1)));
    // `matrix` leads from this node's space to that of the measured root, so each level multiplies
    // its own step on the right.
    for (const Node* child : node.GetChildren())
        AddBounds(*child, matrix * WidgetSpace::Between(*child, &node), considerInactive, option, depth + 1, maxDepth,
                  bounds);
}
