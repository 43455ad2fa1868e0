// Lays out the children of its node as a table, a grid or wrapping rows. Then moves all children together, until their
// side or centre lies at the node's position (m_ChildAlign). Can also resize the node's widget to fit the children.
// Windows call ReAlign after they have filled a row of labels, icons or slots:
//
//     rewards->ReAlign();
//
// If the node also has a WidgetGrid or a WidgetTable, that component arranges the children.
#pragma once

#include "engine/asset/Messages.h"
#include "engine/ui/Arrange.h"

class VtUIChildWidgetAlign : public Component {
    CLASS_TYPE(VtUIChildWidgetAlign)

public:
    enum class eRepositionType : int32_t { None = 0, Table = 1, Grid = 2, TableLimitWidth = 3 };
    enum class eRowAlign : int32_t { Left = 0, Center = 1, Right = 2 };
    enum class Direction : int32_t { Down = 0, Up = 1 };
    using Arrangement = GridArrangement;
    using Sorting = ChildOrder;
    enum class eChildAutoSize : int32_t { None = 0, MinWidth = 1, MaxWidth = 2, MinHeight = 3, MaxHeight = 4 };
    // Flags. The first four enable limits for the size of this node's widget. The others say what is measured.
    enum class eChildBoundToWidgetSizeOption : int32_t {
        None = 0,
        MinWidth = 1,
        MinHeight = 2,
        MaxWidth = 4,
        MaxHeight = 8,
        CalculateDepth = 16,         // measures only the top m_CalculateMaxDepth levels of nodes
        CheckActiveInHierarchy = 32  // skips nodes with an inactive ancestor
    };
    using eOption = eChildBoundToWidgetSizeOption;

    // The aligner whose eventOnReAlign is running, or null.
    static inline Ref<VtUIChildWidgetAlign> mCurrent;

    // How the children are laid out.
    eRepositionType RepositionType = eRepositionType::None;
    Sorting sorting = Sorting::None;
    int32_t columns = 0;     // how many columns a table has; 0 for a single row
    int32_t LimitWidth = 0;  // the width at which rows wrap
    eRowAlign RowAlign = eRowAlign::Center;
    Direction direction = Direction::Down;              // Down puts each row below the previous one
    glm::vec2 padding{0};                               // around each child; grids ignore it
    Arrangement arrangement = Arrangement::Horizontal;  // how the children fill a grid
    int32_t maxPerLine = 0;                             // 0 for no limit
    float cellWidth = 200, cellHeight = 200;

    // Which children are laid out, and how they are measured.
    bool m_HideInActive = true;  // skips inactive children
    bool m_IgnoreAnchoredChild = false;
    eChildAutoSize m_ChildAutoSize = eChildAutoSize::None;  // gives all children the same width or height
    eOption m_CalculateOption = eOption::CalculateDepth;
    int32_t m_CalculateMaxDepth = 1;

    // The children's alignment, and the size of this node's widget.
    Pivot m_ChildAlign = Pivot::Center;
    Pivot m_ChildEachAlign = Pivot::Center;  // for subclasses that override RepositionByGrid
    bool m_ChildBoundToWidgetSize = false;   // if false, the following limits and padding have no effect
    int32_t m_MinWidth = 0, m_MinHeight = 0, m_MaxWidth = 0, m_MaxHeight = 0;
    // Padding around the children. The left padding, for example, is m_AdjustWidgetLeft + m_AdjustWidgetWidth / 2.
    int32_t m_AdjustWidgetWidth = 0, m_AdjustWidgetHeight = 0;
    int32_t m_AdjustWidgetLeft = 0, m_AdjustWidgetRight = 0, m_AdjustWidgetBottom = 0, m_AdjustWidgetTop = 0;
    // If true, the border of this node's sprite is used as the padding, instead of the m_AdjustWidget values.
    bool m_AdjustSpriteSizeByBorder = false;
    bool keepWithinPanel = false;

    // After each layout, onReAlign fires first, and then eventOnReAlign.
    Callback<> onReAlign;
    EventList eventOnReAlign;

    // Lays out the children now, nested aligners first. If this node itself is inactive, the children are laid out in
    // the first frame in which it is active. If only a node above is inactive, call ReAlign again once that node is
    // active.
    void ReAlign();
    // The second step of ReAlign: aligns the children after they have been laid out.
    void OnOtherRepositionComplete();
    // The children to lay out, in order.
    std::vector<Node*> GetChildList();

    void SetAlign(Pivot wanted) { m_ChildAlign = wanted; }  // takes effect at the next ReAlign
    // The offset applied to the children by the last alignment.
    const glm::vec3& GetLocalAddPos() const { return local_addpos; }

    // The local bounds of the widgets on `root` and below it. If there are none, a box of size 0 at the origin.
    // ignoreRoot leaves out the widget on `root` itself.
    Bounds CalculateRelativeWidgetBoundsStart2(const Node* root, bool ignoreRoot, bool considerInactive, eOption option,
                                               int maxDepth) const;

protected:
    // Sorts the children for Sorting::Custom: by name, unless a subclass has an order of its own.
    virtual void Sort(std::vector<Node*>& list);
    virtual void RepositionByGrid(const std::vector<Node*>& list, Pivot eachAlign);
    void RepositionByTable(const std::vector<Node*>& children, Pivot eachAlign, eOption option, int maxDepth);
    void RepositionByTableLimitWidth(const std::vector<Node*>& children, Pivot eachAlign, eOption option, int maxDepth,
                                     eRowAlign rowAlign);

    void OnFrame() override;

private:
    struct Margins {
        int left = 0, right = 0, bottom = 0, top = 0;
    };
    bool Has(eOption flag) const { return (int32_t(m_CalculateOption) & int32_t(flag)) != 0; }
    bool IsLeftOut(const UIRect* rect) const;
    Bounds MeasureCell(const Node& child, eOption option, int maxDepth) const;
    void PlaceInRow(Node& child, float x, float rowStart, const Bounds& cell, const Bounds& row) const;
    void SizeChildren();
    Margins FitWidget(const Bounds& block);
    void AddBounds(const Node& node, const glm::mat4& matrix, bool considerInactive, eOption option, int depth,
                   int maxDepth, Bounds& bounds) const;

    glm::vec3 local_addpos{0};
    bool mCompleteWaiting = false;
};
using VtUIChildWidgetAlign_eRepositionType = VtUIChildWidgetAlign::eRepositionType;
using VtUIChildWidgetAlign_eRowAlign = VtUIChildWidgetAlign::eRowAlign;
using VtUIChildWidgetAlign_Direction = VtUIChildWidgetAlign::Direction;
using VtUIChildWidgetAlign_eChildAutoSize = VtUIChildWidgetAlign::eChildAutoSize;
using VtUIChildWidgetAlign_eOption = VtUIChildWidgetAlign::eChildBoundToWidgetSizeOption;
ENUM_TYPE(VtUIChildWidgetAlign_eRepositionType)
ENUM_TYPE(VtUIChildWidgetAlign_eRowAlign)
ENUM_TYPE(VtUIChildWidgetAlign_Direction)
ENUM_TYPE(VtUIChildWidgetAlign_eChildAutoSize)
ENUM_TYPE(VtUIChildWidgetAlign_eOption)
