// Lays out child nodes in cells of one size (WidgetGrid), or in rows and columns sized to fit (WidgetTable).
#pragma once

#include "engine/scene/Node.h"
#include "engine/ui/UIWidget.h"

enum class ChildOrder : uint8_t { None, Alphabetic, Horizontal, Vertical, Custom };
ENUM_TYPE(ChildOrder)

class Arranger : public Component {
    CLASS_TYPE(Arranger)

public:
    ChildOrder sorting = ChildOrder::None;
    // The order of the children for ChildOrder::Custom.
    std::function<bool(const Node& a, const Node& b)> comesBefore;
    bool hideInactive = true;  // inactive children take no space
    bool keepWithinPanel = false;
    // Fires after each layout.
    Event<> onReposition;

    // Reposition lays out the children now, RepositionLater in the next frame. Several calls of RepositionLater cause
    // one layout.
    void Reposition();
    void RepositionLater();
    // The children to lay out, in order.
    std::vector<Node*> GetChildren() const;

protected:
    void OnFirstFrame() override { Reposition(); }
    virtual void Place(const std::vector<Node*>& children) = 0;

private:
    Routine Wait();
    bool waits = false;
};

enum class GridArrangement : uint8_t {
    Horizontal,  // row by row
    Vertical,    // column by column
    CellSnap     // each child goes to the nearest cell
};
ENUM_TYPE(GridArrangement)

class WidgetGrid final : public Arranger {
    CLASS_TYPE(WidgetGrid)

public:
    GridArrangement arrangement = GridArrangement::Horizontal;
    float cellWidth = 200, cellHeight = 200;
    int32_t maxPerLine = 0;  // 0 for no limit
    // The cell that is centred on this node. For TopLeft, it is the top left cell.
    Pivot pivot = Pivot::TopLeft;

protected:
    void Place(const std::vector<Node*>& children) override;
};

class WidgetTable final : public Arranger {
    CLASS_TYPE(WidgetTable)

public:
    int32_t columns = 0;  // 0: all in one row
    bool growsUp = false;
    glm::vec2 padding{0};  // on each side of every cell
    Pivot pivot = Pivot::TopLeft;

protected:
    void Place(const std::vector<Node*>& children) override;
};
