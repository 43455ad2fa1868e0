/*
 * Measures the entries of a list, borrows a pooled cell from VtUILayout while an entry is visible,
 * and places the cell on the entry's rectangle. A refresh first measures the children and stacks
 * them inside their group, then fixes the view positions, and its clipping pass turns changes of
 * visibility into Spawn or Despawn. Spawn runs callbacks that may discard the entry or its cell,
 * so it holds its own references and tests the members again afterwards. If IsDirtyViewRect gets
 * set meanwhile, Spawn asks the layout for a new measurement.
 */
#include "ui/layout/VtUILayoutItem.h"

#include "engine/scene/Engine.h"
#include "engine/ui/UIWidget.h"
#include "ui/layout/VtUILayout.h"
#include "ui/layout/VtUILayoutDrawItem.h"

// A limit below 1 counts as 1, so a span is never empty: w = 5 with wMax = 3 gives 3, and w = 2
// with wMax = 0 gives 1.
void VtUILayoutItem::DrawData::SetLengthCount(int w, int h, int wMax, int hMax) {
    wCount = w > 0 ? std::max(std::min(w, wMax), 1) : 1;
    hCount = h > 0 ? std::max(std::min(h, hMax), 1) : 1;
}

VtUILayoutItem::VtUILayoutItem(VtUILayout* layout, const Type* baseItemType, std::shared_ptr<DrawData> drawData,
                               eVtLayoutAlign align)
    : VtUILayoutRect(layout, align), mBasePrefabType(baseItemType), m_DrawData(std::move(drawData)) {}

void VtUILayoutItem::CalculateRelativeRect() {
    // The flag is cleared even if a later test fails. An item that isn't dirty keeps its last
    // size.
    if (!std::exchange(IsDirtyViewRect, false) || !mLayout || !mBasePrefabType) return;
    const VtUILayoutBasePrefab* source = mLayout->GetBasePrefab(*mBasePrefabType);
    if (!source) return;
    // An existing cell is measured with its content. Without one, the prefab's size is used, which
    // can differ from the size after the spawn.
    const VtUILayoutDrawItem* item = GetDrawItem();
    mViewRect.width = (item ? item->drawWidth() : source->Width) + source->AdjustWidth;
    mViewRect.height = (item ? item->drawHeight() : source->Height) + source->AdjustHeight;
}

Object* VtUILayoutItem::GetDrawItemObject() const { return GetDrawItem(); }

// Spawns or despawns the item's cell. If this fails, the other cells still show their data.
void VtUILayoutItem::OnChangedVisible(bool visible) {
    // If Despawn left the cell in place, mInstObject is still set when the item becomes visible
    // again, and the cell stays as it is.
    if (!mLayout || !mBasePrefabType || visible == bool(mInstObject)) return;
    // Callbacks during the spawn may drop the last other reference to this item.
    const std::shared_ptr<VtUILayoutRect> self = shared_from_this();
    Engine::Guard("a cell of a list", [this, visible] { visible ? Spawn() : Despawn(); });
}

void VtUILayoutItem::Spawn() {
    const Ref<VtUILayout> layout = mLayout;
    const Ref<VtUILayoutDrawItem> lent = layout->UseItem(*mBasePrefabType, {mViewRect.x, mViewRect.y, 0}, *this);
    if (!mLayout) return;  // UseItem has run a callback that discarded this item
    mInstObject = lent;
    SettingItemPos();
    if (const Ref<VtUILayoutDrawItem> item = mInstObject) {
        item->EventExecuteUpdateInfo();
        // The update callbacks can take the cell away or swap it. A cell that no longer belongs to
        // this item must not get the hook.
        if (item == mInstObject) item->OnUpdateDrawItem(*this);
    }
    layout->OnLayoutEvent(eVtLayoutEvent::SpawnDrawItem, this, mInstObject.Get());
    if (mLayout && IsDirtyViewRect) mLayout->IsRelativeDirty = true;
}

void VtUILayoutItem::Despawn() {
    const Ref<VtUILayout> layout = mLayout;
    // With the other despawn kinds, the item keeps its cell while hidden.
    if (layout->LayoutDespawnKind() != eVtLayoutDespawnKind::ClippingOut) return;
    // OnChangedVisible has checked that there is a cell. The pointer is cleared first, so that
    // code run by UnUseItem finds the item without one.
    const Ref<VtUILayoutDrawItem> item = std::exchange(mInstObject, nullptr);
    layout->UnUseItem(*mBasePrefabType, *item);
    layout->OnLayoutEvent(eVtLayoutEvent::DespawnDrawItem, this, nullptr);
}

void VtUILayoutItem::OnChangedClippingRectIn(bool rectIn) {
    if (mInstObject) mInstObject->OnClippingRectInDrawItem(*this, rectIn);
}

// The cell is dropped without UnUseItem or an event, unlike in Despawn.
void VtUILayoutItem::Forget() {
    mInstObject = nullptr;
    VtUILayoutRect::Forget();
}

void VtUILayoutItem::SettingItemPos() {
    const UIWidget* widget = mInstObject ? mInstObject->mWidget() : nullptr;
    if (!widget) return;
    // The node is placed so that the widget's centre, not the node's origin, meets the centre of
    // the rectangle. With the rectangle's centre at (100, 40) and the widget's at (10, 0), the
    // node goes to (90, 40).
    glm::vec2 middle = widget->GetLocalRect().Center();
    if (&widget->GetNode() != &mInstObject->GetNode()) middle += glm::vec2(widget->GetNode().GetLocalPosition());
    mInstObject->GetNode().SetLocalPosition({mRealRect.Center() - middle, 0});
}

VtUILayoutGroup::VtUILayoutGroup(VtUILayout* layout, eVtLayoutDir dir, std::string name, eVtLayoutAlign align,
                                 const Type* baseItemType, std::shared_ptr<DrawData> drawData)
    : VtUILayoutItem(layout, baseItemType, std::move(drawData), align), mDir(dir), mName(std::move(name)) {}

void VtUILayoutGroup::SetSpacing(float left, float right, float top, float bottom) {
    ItemSpacingLeft = left, ItemSpacingRight = right, ItemSpacingTop = top, ItemSpacingBottom = bottom;
}

void VtUILayoutGroup::CalculateRelativeRect() {
    if (!Active()) return;
    const bool down = mDir == eVtLayoutDir::Vertical;
    float length = 0, breadth = 0;
    // FindChildren uses a binary search, which needs positions that never decrease. An inactive
    // child keeps an old offset, and a negative size steps backwards, so either one turns the
    // search off for this group.
    isInOrder = IsCalculateRect;
    for (const auto& child : mChildRect()) {
        if (IsCalculateRect) child->CalculateRelativeRect();
        if (!child->Active() || child->mViewRect.width < 0 || child->mViewRect.height < 0) isInOrder = false;
        if (!child->Active()) continue;
        if (IsCalculateRect) {
            child->mRelativeRect.x = down ? 0 : length;
            child->mRelativeRect.y = down ? length : 0;
        }
        length += down ? child->mViewRect.height : child->mViewRect.width;
        breadth = std::max(breadth, down ? child->mViewRect.width : child->mViewRect.height);
    }
    mViewRect.width = down ? breadth : length;
    mViewRect.height = down ? length : breadth;
    if (!IsCalculateRect) return;
    // The breadth is known only after the first loop. Each slot spans the full breadth, which
    // gives a narrower child room for its alignment: in a column 200 wide, a child of 120 has 80
    // to spare.
    for (const auto& child : mChildRect()) {
        child->mRelativeRect.width = down ? breadth : child->mViewRect.width;
        child->mRelativeRect.height = down ? child->mViewRect.height : breadth;
    }
}

// Finds the children that may be in view, plus one at each end. CalculateClipping then tests each of them exactly.
VtUILayoutRect::Span VtUILayoutGroup::FindChildren(glm::vec2 offset, const Rect& clipRect) const {
    const auto& all = mChildRect();
    if (!isInOrder) return {0, all.size()};
    const bool down = mDir == eVtLayoutDir::Vertical;
    // The clip rectangle is converted to view coordinates, where y points down. With offset.y =
    // 500 and a clip rectangle from y = -200 to 200, low is 300 and high is 700. If the children
    // are 100 high, first is child 3 and last is child 7, so the result is {2, 8}.
    const float low = down ? offset.y - clipRect.Top() : clipRect.x - offset.x,
                high = down ? offset.y - clipRect.y : clipRect.Right() - offset.x;
    const auto first = std::partition_point(all.begin(), all.end(), [&](const auto& child) {
        const Rect& at = child->mViewRect;
        return (down ? at.y + at.height : at.Right()) <= low;
    });
    const auto last = std::partition_point(
        first, all.end(), [&](const auto& child) { return (down ? child->mViewRect.y : child->mViewRect.x) < high; });
    return {size_t(first - all.begin()) - (first != all.begin()), size_t(last - all.begin()) + (last != all.end())};
}

void VtUILayoutGroup::SettingItemPos() {
    VtUILayoutDrawItem* item = GetDrawItem();
    UIWidget* widget = item ? item->mWidget() : nullptr;
    if (!widget) return;
    widget->SetSize({int(std::floor(mRealRect.width - ItemSpacingLeft - ItemSpacingRight)),
                     int(std::floor(mRealRect.height - ItemSpacingTop - ItemSpacingBottom))});
    // The widget is placed by its pivot, so its new size must be set before this. A 200 by 100
    // group with its corner at (0, 0) and spacings of 10 gives a 180 by 80 widget; a pivot offset
    // of (0.5, 0.5) puts it at (100, 50).
    glm::vec2 place = mRealRect.Corner() + glm::vec2(ItemSpacingLeft, ItemSpacingTop) +
                      widget->GetPivotOffset() * glm::vec2(widget->GetSize());
    if (&widget->GetNode() != &item->GetNode()) place -= glm::vec2(widget->GetNode().GetLocalPosition());
    item->GetNode().SetLocalPosition({place, 0});
}

VtUILayoutMain::VtUILayoutMain(VtUILayout* layout, eVtLayoutDir dir)
    : VtUILayoutGroup(layout, dir, "LayoutMain", eVtLayoutAlign::Center, nullptr, nullptr) {}

void VtUILayoutMain::CalculateRelativeRect() {
    VtUILayoutGroup::CalculateRelativeRect();
    // The root has no parent to give it a slot. A slot of its own size leaves no spare room, so
    // the alignment can't shift the content.
    mRelativeRect.width = mViewRect.width;
    mRelativeRect.height = mViewRect.height;
}

void VtUILayoutMain::CalculateViewPos() {
    // The base class adds to x and y, so the root has to start at zero.
    mViewRect.x = mViewRect.y = 0;
    VtUILayoutGroup::CalculateViewPos();
}
