/*
 * Keeps the tree of rectangles and runs the passes that turn sizes into positions and positions
 * into visibility. Changes to the tree or to the active state only mark the layout as dirty; the
 * next passes work out the new places. A rectangle is visible if it is active and not clipped, and
 * the hooks run only when that state changes. Because these hooks can change the tree, the loops
 * around them use indexes and the layout pointer is tested again.
 */
#include "ui/layout/VtUILayoutRect.h"

#include "ui/layout/VtUILayout.h"

ENUM_VALUES(eVtLayoutDir, {"Vertical", 0}, {"Horizontal", 1})
ENUM_VALUES(eVtLayoutAlign, {"TopLeft", 0}, {"Top", 1}, {"TopRight", 2}, {"Left", 3}, {"Center", 4}, {"Right", 5},
            {"BottomLeft", 6}, {"Bottom", 7}, {"BottomRight", 8})
ENUM_VALUES(eVtLayoutClippingKind, {"None", 0}, {"Clipping", 1}, {"ConstrainButDontClip", 2})

VtUILayoutRect::VtUILayoutRect(VtUILayout* layout, eVtLayoutAlign align) : mLayout(layout), mAlign(align) {}

// Children can outlive this rectangle through shared pointers held elsewhere, and must not keep a
// dangling parent.
VtUILayoutRect::~VtUILayoutRect() {
    for (const auto& child : children) child->parent = nullptr;
}

bool VtUILayoutRect::IsInChildren(const VtUILayoutRect& rect) const {
    for (const VtUILayoutRect* at = rect.parent; at; at = at->parent)
        if (at == this) return true;
    return false;
}

void VtUILayoutRect::AttachChild(std::shared_ptr<VtUILayoutRect> rect, int insertPosition) {
    // Attaching an ancestor would close a loop, and the walks up and down the tree would never
    // end.
    if (!rect || rect.get() == this || rect->IsInChildren(*this)) return;
    // The position counts after this removal. Moving A to position 2 in A, B, C leaves B, C first,
    // and then gives B, C, A; position 1 gives B, A, C.
    if (rect->parent) rect->parent->DetachChild(*rect);
    if (mLayout) {
        if (VtUILayoutItem* item = rect->AsItem()) mLayout->RegisterLayoutItem(*item);
        mLayout->IsRelativeDirty = true;
    }
    rect->SetLayout(mLayout.Get());
    rect->parent = this;
    rect->depth = depth + 1;
    rect->SetActiveByParent(Active());
    const bool last = insertPosition < 0 || size_t(insertPosition) >= children.size();
    children.insert(last ? children.end() : children.begin() + insertPosition, std::move(rect));
}

void VtUILayoutRect::DetachChild(VtUILayoutRect& rect) {
    if (rect.parent != this) return;
    const auto found =
        std::find_if(children.begin(), children.end(), [&](auto& child) { return child.get() == &rect; });
    // The caller's reference may depend on the pointer in the list, so the child is held here
    // before its entry is erased. Its mLayout stays set, because Detach still needs it to give
    // back the cells.
    const std::shared_ptr<VtUILayoutRect> child = std::move(*found);
    children.erase(found);
    child->parent = nullptr;
    if (!mLayout) return;
    mLayout->IsRelativeDirty = true;
    if (VtUILayoutItem* item = child->AsItem()) mLayout->UnRegisterLayoutItem(*item);
    mLayout->KeepWhileRefreshing(child);
}

void VtUILayoutRect::Detach() {
    if (!parent) return;
    // The parent may hold the last reference to this rectangle.
    const std::shared_ptr<VtUILayoutRect> self = shared_from_this();
    parent->DetachChild(*this);
    SetVisibleRecursively(false);
}

void VtUILayoutRect::DetachChildAll() {
    // Detach erases from the list of children, so the loop runs over a copy.
    for (const auto& child : std::vector(children)) {
        child->DetachChildAll();
        child->Detach();
    }
}

void VtUILayoutRect::SetLayout(VtUILayout* layout) {
    // A subtree shares one layout, so the walk can stop here.
    if (mLayout == layout) return;
    mLayout = layout;
    for (const auto& child : children) child->SetLayout(layout);
}

void VtUILayoutRect::Forget() {
    mLayout = nullptr;
    // The flags are reset directly, without SetVisible, so no hook runs and no cell goes back to
    // the pool.
    m_bVisible = m_bClippingRectIn = false;
    for (const auto& child : children) child->Forget();
}

void VtUILayoutRect::SetActive(bool active) {
    if (m_ActiveSelf != active) {
        if (mLayout) mLayout->IsRelativeDirty = true;
        m_ActiveSelf = active;
        for (const auto& child : children) child->SetActiveByParent(Active());
    }
    // This affects only the rectangle itself. Its descendants change their visibility when the
    // clipping pass reaches them.
    SetVisible(Active() && !m_bClipped);
}

void VtUILayoutRect::SetActiveByParent(bool active) {
    if (m_ActiveByParent == active) return;
    m_ActiveByParent = active;
    // Children get the combined state. If this rectangle is switched off itself, activating its
    // parent leaves them inactive.
    for (const auto& child : children) child->SetActiveByParent(Active());
}

void VtUILayoutRect::SetVisible(bool visible) {
    if (m_bVisible == visible) return;
    // The new state is stored before the hook runs, so a nested call with the same value does
    // nothing.
    m_bVisible = visible;
    OnChangedVisible(visible);
}

void VtUILayoutRect::SetClipped(bool clipped) {
    m_bClipped = clipped;
    SetVisible(Active() && !clipped);
}

void VtUILayoutRect::SetClippingRectIn(bool rectIn) {
    if (m_bClippingRectIn == rectIn) return;
    m_bClippingRectIn = rectIn;
    OnChangedClippingRectIn(rectIn);
}

void VtUILayoutRect::SetVisibleRecursively(bool visible) {
    SetVisible(visible);
    for (size_t i = 0; i < children.size(); ++i)
        if (const std::shared_ptr<VtUILayoutRect> child = children[i]) child->SetVisibleRecursively(visible);
}

void VtUILayoutRect::CalculateViewPos() {
    const glm::vec2 room(mRelativeRect.width - mViewRect.width, mRelativeRect.height - mViewRect.height);
    // The parent has already put x and y at the slot's corner. The remainder of mAlign selects the
    // column and the quotient the row, each moving by none, half or all of the spare room. Right
    // is 5, so with 80 by 20 to spare, x grows by 80 and y by 10.
    mViewRect.x += room.x * 0.5f * float(int(mAlign) % 3);
    mViewRect.y += room.y * 0.5f * float(int(mAlign) / 3);
    for (const auto& child : children) {
        child->mViewRect.x = mViewRect.x + child->mRelativeRect.x;
        child->mViewRect.y = mViewRect.y + child->mRelativeRect.y;
        child->CalculateViewPos();
    }
}

void VtUILayoutRect::CalculateRealRect(glm::vec2 offset) {
    // The y axis is flipped, and y becomes the lower edge: offset.y = 300, a view y of 50 and a
    // height of 20 give 230.
    mRealRect = {offset.x + mViewRect.x, offset.y - mViewRect.y - mViewRect.height, mViewRect.width, mViewRect.height};
}

// Gives cells to the items in view. If filling a cell changes the tree, VtUILayout::Refresh calls this function again.
void VtUILayoutRect::CalculateClipping(glm::vec2 offset, eVtLayoutClippingKind kind, const Rect& clipRect,
                                       bool parentOut) {
    bool out = parentOut;
    if (!out) {
        CalculateRealRect(offset);
        out = !clipRect.Overlaps(mRealRect);
    }
    const bool hides = kind == eVtLayoutClippingKind::Clipping;
    // This comes before CalculateItemPos, because it can spawn the cell that has to be moved.
    SetClipped(out && hides);
    SetClippingRectIn(!out);
    // A hook may have made the layout forget this tree.
    if (!mLayout) return;
    if (!m_bClipped) CalculateItemPos();
    if (children.empty()) return;

    // If the list has scrolled but not changed, only the children near the old or the new view can appear or disappear.
    Span span = !hides ? Span{0, children.size()} : out ? Span{0, 0} : FindChildren(offset, clipRect);
    const Span before = std::exchange(maybeIn, span);
    const uint32_t tree = hides ? mLayout->GetMeasurement() : 0;
    // A new measurement makes the old range useless, so all children are visited. Otherwise,
    // children that were in the old range must also be visited to learn that they are out: ranges
    // {2, 8} and {5, 11} give {2, 11}. If the whole group is out, the old range alone is enough.
    if (std::exchange(measured, tree) != tree || !hides)
        span = {0, children.size()};
    else if (span.first == span.last)
        span = before;
    else if (before.first != before.last)
        span = {std::min(span.first, before.first), std::max(span.last, before.last)};
    // The size is read again at each step, because filling a cell may remove children.
    for (size_t i = span.first; i < std::min(span.last, children.size()); ++i)
        children[i]->CalculateClipping(offset, kind, clipRect, out);
}

VtUILayoutSpace::VtUILayoutSpace(VtUILayout* layout, float sizeX, float sizeY)
    : VtUILayoutRect(layout, eVtLayoutAlign::Center) {
    // The size is set only here, since a spacer's measuring pass does nothing.
    mViewRect.width = mRealRect.width = sizeX;
    mViewRect.height = mRealRect.height = sizeY;
}
