// A list's content is a tree of rectangles. Groups stack their children, cells show the items, and spaces are empty.
// A refresh computes the sizes from the bottom up, and then the positions from the top down. After that, the items in
// view get their cells from VtUILayout.
//
// There are two coordinate spaces. View rectangles are relative to the root's upper left corner, and y points down.
// Real rectangles are in the space of the layout's node, where y points up. They move when the list scrolls.
//
// Parents own their children by shared pointers. If a window keeps such a pointer, the rectangle outlives its tree.
#pragma once

#include "engine/base/Geometry.h"
#include "engine/base/Type.h"
#include "engine/scene/Object.h"

class VtUILayout;
class VtUILayoutItem;
class VtUILayoutGroup;

enum class eVtLayoutDir : int32_t { Vertical = 0, Horizontal = 1 };
enum class eVtLayoutAlign : int32_t {
    TopLeft = 0,
    Top = 1,
    TopRight = 2,
    Left = 3,
    Center = 4,
    Right = 5,
    BottomLeft = 6,
    Bottom = 7,
    BottomRight = 8
};
// With Clipping, an item outside the view gives up its cell. With the other kinds, every item has a cell.
enum class eVtLayoutClippingKind : int32_t { None = 0, Clipping = 1, ConstrainButDontClip = 2 };
ENUM_TYPE(eVtLayoutDir)
ENUM_TYPE(eVtLayoutAlign)
ENUM_TYPE(eVtLayoutClippingKind)

class VtUILayoutRect : public std::enable_shared_from_this<VtUILayoutRect> {
public:
    VtUILayoutRect(VtUILayout* layout, eVtLayoutAlign align);
    virtual ~VtUILayoutRect();
    VtUILayoutRect(const VtUILayoutRect&) = delete;

    Ref<VtUILayout> mLayout;
    eVtLayoutAlign mAlign;  // where the rectangle lies in the slot that its parent gives it
    Rect mRealRect;         // the rectangle in the layout node's space; updated only while in view
    Rect mViewRect;         // the rectangle, relative to the content's upper left corner
    Rect mRelativeRect;     // this rectangle's slot in its parent: the offset from the parent, and the size

    VtUILayoutRect* mParent() const { return parent; }
    const std::vector<std::shared_ptr<VtUILayoutRect>>& mChildRect() const { return children; }
    int mDepth() const { return depth; }
    bool IsInChildren(const VtUILayoutRect& rect) const;  // at any depth
    // Moves a rectangle here from its current parent. If the position is negative, the rectangle is added at the end.
    void AttachChild(std::shared_ptr<VtUILayoutRect> rect, int insertPosition = -1);
    // Remove a rectangle from its parent.
    void DetachChild(VtUILayoutRect& rect);  // the child keeps its cell
    void Detach();                           // removes this rectangle, and returns its cells to the pool
    void DetachChildAll();                   // detaches all descendants, the lowest first
    // Clears the pointers to the layout and the cells. The layout calls this when it discards its groups and items.
    virtual void Forget();

    // Whether the rectangle and all its ancestors are active.
    bool Active() const { return m_ActiveSelf && m_ActiveByParent; }
    void SetActive(bool active);
    bool mVisible() const { return m_bVisible; }
    bool mClipped() const { return m_bClipped; }
    bool mClippingRectIn() const { return m_bClippingRectIn; }
    void SetVisibleRecursively(bool visible);

    // The passes of a refresh, in order.
    virtual void CalculateRelativeRect() = 0;
    virtual void CalculateViewPos();
    void CalculateClipping(glm::vec2 offset, eVtLayoutClippingKind kind, const Rect& clipRect, bool parentOut);

    virtual VtUILayoutItem* AsItem() { return nullptr; }
    virtual VtUILayoutGroup* AsGroup() { return nullptr; }

protected:
    void CalculateRealRect(glm::vec2 offset);
    // The range of children that may overlap the clip rectangle; all children if they aren't sorted by position.
    struct Span {
        size_t first, last;
    };
    virtual Span FindChildren(glm::vec2 offset, const Rect& clipRect) const { return {0, children.size()}; }
    // Moves the cell to this rectangle.
    virtual void CalculateItemPos() {}
    virtual void OnChangedClippingRectIn(bool rectIn) {}
    virtual void OnChangedVisible(bool visible) {}

private:
    void SetLayout(VtUILayout* layout);
    void SetActiveByParent(bool active);
    void SetVisible(bool visible);
    void SetClipped(bool clipped);
    void SetClippingRectIn(bool rectIn);

    VtUILayoutRect* parent = nullptr;
    std::vector<std::shared_ptr<VtUILayoutRect>> children;
    int depth = 0;
    bool m_ActiveByParent = true, m_ActiveSelf = true;
    bool m_bClippingRectIn = false, m_bClipped = false, m_bVisible = false;
    // After the last call of CalculateClipping, all children outside this range were out of view.
    Span maybeIn{0, 0};
    uint32_t measured = 0;  // the value of GetMeasurement() for which maybeIn is valid
};

// An empty spacer.
class VtUILayoutSpace final : public VtUILayoutRect {
public:
    VtUILayoutSpace(VtUILayout* layout, float sizeX, float sizeY);
    void CalculateRelativeRect() override {}
};
