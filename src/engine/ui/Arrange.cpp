/*
 * Positions the children of a node as a grid or a table. Reposition collects and sorts them with
 * GetChildren, passes them to the Place of the subclass, and then informs the panel and scroll
 * area above. Both versions of Place lay out from the node's origin first and then Shift
 * everything to suit the pivot. RepositionLater reaches the same path through a routine, with the
 * flag waits joining repeated requests into one.
 */
#include "engine/ui/Arrange.h"

#include "engine/asset/Fields.h"
#include "engine/ui/Panel.h"
#include "engine/ui/ScrollArea.h"
#include "engine/ui/WidgetSpace.h"

ENUM_VALUES(ChildOrder, {"None", 0}, {"Alphabetic", 1}, {"Horizontal", 2}, {"Vertical", 3}, {"Custom", 4})
ENUM_VALUES(GridArrangement, {"Horizontal", 0}, {"Vertical", 1}, {"CellSnap", 2})
DESCRIBE(Arranger, Component, FIELD(sorting), FIELD(hideInactive), FIELD(keepWithinPanel))
DESCRIBE(WidgetGrid, Arranger, FIELD(arrangement), FIELD(cellWidth), FIELD(cellHeight), FIELD(maxPerLine), FIELD(pivot))
DESCRIBE(WidgetTable, Arranger, FIELD(columns), FIELD(growsUp), FIELD(padding), FIELD(pivot))

std::vector<Node*> Arranger::GetChildren() const {
    std::vector<Node*> children;
    for (Node* child : GetNode().GetChildren())
        if (!hideInactive || child->IsActive()) children.push_back(child);
    // The sort is stable, so children that compare equal keep their order under the node. Custom
    // without a comesBefore function keeps that order for all of them.
    const auto sort = [&](auto&& before) {
        std::stable_sort(children.begin(), children.end(), [&](Node* a, Node* b) { return before(*a, *b); });
    };
    switch (sorting) {
        case ChildOrder::Alphabetic:
            sort([](const Node& a, const Node& b) { return a.name < b.name; });
            break;
        case ChildOrder::Horizontal:
            sort([](const Node& a, const Node& b) { return a.GetLocalPosition().x < b.GetLocalPosition().x; });
            break;
        case ChildOrder::Vertical:
            // Larger y comes first, which lists the children from top to bottom.
            sort([](const Node& a, const Node& b) { return a.GetLocalPosition().y > b.GetLocalPosition().y; });
            break;
        case ChildOrder::Custom:
            if (comesBefore) sort(comesBefore);
            break;
        case ChildOrder::None:
            break;
    }
    return children;
}

void Arranger::Reposition() {
    // Cancels a pending RepositionLater: when its routine resumes, it finds the flag cleared and
    // doesn't lay out again.
    waits = false;
    Place(GetChildren());
    if (keepWithinPanel)
        if (Panel* panel = GetNode().GetAbove<Panel>()) panel->KeepInside(GetNode());
    // The area and the listeners come last because KeepInside may still move this node.
    if (ScrollArea* area = GetNode().GetAbove<ScrollArea>()) area->ContentChanged();
    onReposition();
}

void Arranger::RepositionLater() {
    if (!std::exchange(waits, true)) Start(Wait());
}

Routine Arranger::Wait() {
    // If the flag stayed set, RepositionLater would never start a routine again.
    struct Waiting {  // resets the flag even if the object is deactivated meanwhile
        bool& waits;
        ~Waiting() { waits = false; }
    } waiting{waits};
    co_await NextFrame();
    if (waits) Reposition();
}

namespace {
void Shift(const std::vector<Node*>& children, glm::vec2 by) {
    for (Node* child : children) child->SetLocalPosition(child->GetLocalPosition() + glm::vec3(by, 0));
}
}  // namespace

void WidgetGrid::Place(const std::vector<Node*>& children) {
    const glm::vec2 cell(cellWidth, cellHeight);
    int across = 0, down = 0, most = 0;
    for (Node* child : children) {
        glm::vec3 place = child->GetLocalPosition();
        if (arrangement == GridArrangement::CellSnap) {
            // With cells of 200, a coordinate of 290 snaps to 200 and 310 snaps to 400. An axis
            // whose cell size is 0 keeps its coordinate, which also avoids dividing by 0.
            for (int i = 0; i < 2; ++i)
                if (cell[i] > 0) place[i] = std::round(place[i] / cell[i]) * cell[i];
        } else {
            // across counts along the line and down counts the lines; a vertical grid swaps their
            // axes. y is negative because the lines run downwards.
            const bool rows = arrangement == GridArrangement::Horizontal;
            place = {cellWidth * float(rows ? across : down), -cellHeight * float(rows ? down : across), place.z};
            most = std::max(most, ++across);
            if (maxPerLine > 0 && across >= maxPerLine) across = 0, ++down;
        }
        child->SetLocalPosition(place);
    }
    if (pivot == Pivot::TopLeft || arrangement == GridArrangement::CellSnap || children.empty()) return;
    // The steps from the first cell to the last. A line that has just been filled leaves across at
    // 0 and down one too far. Five children with two per line give most 2 and down 2, so last is
    // (1, 2); four children give (1, 1).
    glm::vec2 last(most - 1, across == 0 ? down - 1 : down);
    if (arrangement == GridArrangement::Vertical) std::swap(last.x, last.y);
    const glm::vec2 offset = UIWidget::PivotOffset(pivot);
    Shift(children, {-offset.x * last.x * cellWidth, (1 - offset.y) * last.y * cellHeight});
}

// Places the children in cells. A column is as wide as its widest child, and a row is as high as its highest child.
void WidgetTable::Place(const std::vector<Node*>& children) {
    // At least 1, since an empty table would otherwise divide by 0 below.
    const size_t perRow = columns > 0 ? size_t(columns) : std::max<size_t>(children.size(), 1);
    std::vector<Bounds> cells;
    // The number of rows is rounded up: 5 children in 2 columns need (5 + 1) / 2 = 3 rows.
    std::vector<Bounds> columnBounds(std::min(perRow, children.size())),
        rowBounds((children.size() + perRow - 1) / perRow);
    for (size_t i = 0; i < children.size(); ++i) {
        Bounds bounds = WidgetSpace::BoundsBelow(*children[i], false, !hideInactive);
        // A child without any bounds counts as a point, so it still takes a cell.
        if (bounds.IsEmpty()) bounds.Add(glm::vec3(0));
        const glm::vec3 scale = children[i]->GetLocalScale(), a = bounds.min * scale, b = bounds.max * scale;
        // A negative scale swaps the corners, so sort them again.
        bounds = {glm::min(a, b), glm::max(a, b)};
        cells.push_back(bounds);
        columnBounds[i % perRow].Add(bounds);
        rowBounds[i / perRow].Add(bounds);
    }
    glm::vec2 at(0), whole(0);
    for (size_t i = 0; i < children.size(); ++i) {
        const Bounds &column = columnBounds[i % perRow], &row = rowBounds[i / perRow];
        const float middle = (row.Size().y - cells[i].Size().y) * 0.5f;
        const float y =
            growsUp ? at.y + padding.y + middle - cells[i].min.y : -at.y - padding.y - middle - cells[i].max.y;
        // The origins of a column's children line up, not their left edges. If one spans -50 to 50
        // and another 0 to 80, the column spans -50 to 80 and both origins lie 50 from its left.
        // Vertically, each child is centred in its row by its own height.
        children[i]->SetLocalPosition({at.x + padding.x - column.min.x, y, children[i]->GetLocalPosition().z});
        at.x += column.Size().x + 2 * padding.x;
        whole = {std::max(whole.x, at.x), at.y + row.Size().y + 2 * padding.y};
        if ((i + 1) % perRow == 0) at = {0, whole.y};
    }
    const glm::vec2 offset = UIWidget::PivotOffset(pivot);
    // Before this, the table extends right from the origin and either up or down. With an offset
    // of 0.5 and a height of 100, it moves down 50 if it grows up, and up 50 otherwise.
    Shift(children, {-offset.x * whole.x, growsUp ? -offset.y * whole.y : (1 - offset.y) * whole.y});
}
