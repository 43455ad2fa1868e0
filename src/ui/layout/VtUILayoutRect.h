// What a list holds, as a tree of rectangles: groups that stack their children, items that stand for one cell each, and
// spaces. Sizes flow up from the items, places flow down from the root, and then each rectangle is tested against the
// view, so that only items that are seen get a cell (VtUILayout lends it to them).
//
// Two spaces: views have their origin at the upper left corner of the root, y down; real rectangles lie in the space of
// the layout's object, y up, moved by how far the list has scrolled.
//
// Parents own their children. Whoever keeps a rectangle shares it, and it lives on without its tree.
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
// What becomes of rectangles outside the view: they stay, they are hidden, or they stay and are told so.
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
    eVtLayoutAlign mAlign;  // where it lies in the slot that its parent gives it
    Rect mRealRect;         // as of the last refresh in which it was in view, came into it or left it
    Rect mViewRect;         // its place in the view, and its own size
    Rect mRelativeRect;     // the slot: its offset from the parent, and its size

    // ---- The tree
    VtUILayoutRect* mParent() const { return parent; }
    const std::vector<std::shared_ptr<VtUILayoutRect>>& mChildRect() const { return children; }
    int mDepth() const { return depth; }
    bool IsInChildren(const VtUILayoutRect& rect) const;  // at any depth
    // Takes a rectangle from where it is. Below 0 it becomes the last.
    void AttachChild(std::shared_ptr<VtUILayoutRect> rect, int insertPosition = -1);
    // Leaves what is seen of the child as it is. Detach also takes its cell away.
    void DetachChild(VtUILayoutRect& rect);
    void Detach();
    void DetachChildAll();  // all below, from the bottom up
    // The tree is given up: nothing in it shows anything any more.
    virtual void Forget();

    // ---- What is seen
    // Whether it and all above it are switched on.
    bool Active() const { return m_ActiveSelf && m_ActiveByParent; }
    void SetActive(bool active);
    bool mVisible() const { return m_bVisible; }
    bool mClipped() const { return m_bClipped; }
    bool mClippingRectIn() const { return m_bClippingRectIn; }
    void SetVisibleRecursively(bool visible);

    // ---- The passes of a refresh, in this order
    virtual void CalculateRelativeRect() = 0;
    virtual void CalculateViewPos();
    void CalculateClipping(glm::vec2 offset, eVtLayoutClippingKind kind, const Rect& clipRect, bool parentOut);

    virtual VtUILayoutItem* AsItem() { return nullptr; }
    virtual VtUILayoutGroup* AsGroup() { return nullptr; }

protected:
    void CalculateRealRect(glm::vec2 offset);
    // The children from one number up to another that may lie in the clip rectangle: all, unless they stand in order.
    struct Span {
        size_t first, last;
    };
    virtual Span FindChildren(glm::vec2 offset, const Rect& clipRect) const { return {0, children.size()}; }
    // Puts what it shows into its place.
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
    // The children outside of this are known to be out of view, as long as the tree is that of this measurement.
    Span maybeIn{0, 0};
    uint32_t measured = 0;
};

// Keeps some room free.
class VtUILayoutSpace final : public VtUILayoutRect {
public:
    VtUILayoutSpace(VtUILayout* layout, float sizeX, float sizeY);
    void CalculateRelativeRect() override {}
};
