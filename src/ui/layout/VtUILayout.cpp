/*
 * Builds a tree of groups, spaces and items, measures it, and has the tree give cells to whatever
 * is in view. BeginLayout drops the old tree and opens the outermost group; later calls fill it
 * through tempCurrentGroup and tempParentGroup, or attach directly to a given rectangle. EndLayout
 * only measures, and Refresh then walks the tree to show the cells. IsRelativeDirty links these
 * steps: while it is set, the next EndLayout or Refresh measures again. The tree can change while
 * Refresh walks it, so detached rectangles stay alive until the refresh ends.
 */
#include "ui/layout/VtUILayout.h"

#include "core/diagnostics/VtDebug.h"
#include "engine/asset/Fields.h"
#include "ui/layout/VtUILayoutDrawItem.h"
#include "ui/widgets/VtUISubState.h"

ENUM_VALUES(eVtLayoutDespawnKind, {"None", 0}, {"ClippingOut", 1})
ENUM_VALUES(eVtLayoutOverlayPos, {"Top", 0}, {"Left", 1}, {"Right", 2}, {"Bottom", 3})
DESCRIBE(VtUILayoutDrawItemPrefabInfo, void, FIELD(Prefab), FIELD(AdjustWidth), FIELD(AdjustHeight),
         FIELD(PremakeCount))
DESCRIBE(VtUILayout, Component, FIELD(m_LayoutBasePrefab), FIELD(AutolayoutItemPrefabNum),
         FIELD(AutolayoutGroupPrefabNum), FIELD(AutolayoutFramePrefabNum), FIELD(AutoLayoutDirection),
         FIELD(AutoLayoutItemCountForLine), FIELD(AutoLayoutGroupSpacing), FIELD(AutoLayoutGroupSizeFixMode),
         FIELD(OverlayPosKind), FIELD(OverlaySubState), FIELD(OverlaySubState_ShowName),
         FIELD(OverlaySubState_HideName), FIELD(OverlaySpace), FIELD(OverlayApplyThreshold), FIELD(OverlayShowPosMatch))

// Showing the cells can change their sizes. A refresh then measures the tree again, but at most this often.
static constexpr int MostPasses = 100;

void VtUILayout::OnCreated() {
    InitBasePrefab(false);
    OnAwakeLayout();
    if (OverlaySubState) OverlaySubState->IgnoreWindowShowHideAction = true;
}

void VtUILayout::OnDestroyed() {
    DropTree();
    mLayoutBasePrefabList.clear();
}

VtUILayout::Group VtUILayout::BeginLayout(eVtLayoutDir dir, Node* target) {
    InitBasePrefab(false);
    // The old cells go back to the pool before the attach target changes. The dirty flag set below
    // makes EndLayout measure even an empty list.
    DropTree();
    SetItemAttachTarget(target);
    IsRelativeDirty = true;
    mMainLayoutGroup = std::make_shared<VtUILayoutMain>(this, dir);
    tempCurrentGroup = mMainLayoutGroup;
    return mMainLayoutGroup;
}

void VtUILayout::EndLayout() {
    if (mMainLayoutGroup && IsRelativeDirty) Measure();
}

void VtUILayout::ClearLayout(bool) {
    DropTree();
    SetItemAttachTarget(nullptr);
}

// Discards all groups and items, and returns the items' cells to the pool.
void VtUILayout::DropTree() {
    // UnUseItemAll leaves the items pointing to their cells, so everything that leads to those
    // items is cleared right after it.
    UnUseItemAll();
    HaveItemList.clear();
    UniqueItemDic.clear();
    tempCurrentGroup = tempParentGroup = nullptr;
    // The member is emptied first, so a running Refresh sees that its tree is gone.
    if (const std::shared_ptr<VtUILayoutMain> old = std::exchange(mMainLayoutGroup, nullptr)) {
        old->Forget();  // items that windows still hold must not point to this layout any more
        KeepWhileRefreshing(old);
    }
}

VtUILayout::Group VtUILayout::Make(eVtLayoutDir dir, std::string name, eVtLayoutAlign align, const Type* basePrefabType,
                                   Data drawData) {
    InitBasePrefab(false);
    const Group group =
        std::make_shared<VtUILayoutGroup>(this, dir, std::move(name), align, basePrefabType, std::move(drawData));
    // A background cell's extra space becomes the group's inner spacing, half on each side: an
    // AdjustWidth of 10 gives 5 and 5. An unknown kind adds no spacing.
    if (const VtUILayoutBasePrefab* frame = basePrefabType ? GetBasePrefab(*basePrefabType) : nullptr)
        group->SetSpacing(frame->AdjustWidth / 2, frame->AdjustWidth / 2, frame->AdjustHeight / 2,
                          frame->AdjustHeight / 2);
    return group;
}

VtUILayout::Group VtUILayout::Open(eVtLayoutDir dir, std::string name, eVtLayoutAlign align, int insertPosition,
                                   const Type* basePrefabType, Data drawData) {
    if (!OpenGroup()) return nullptr;
    const Group group = Make(dir, std::move(name), align, basePrefabType, std::move(drawData));
    if (tempCurrentGroup) tempParentGroup = tempCurrentGroup;
    tempCurrentGroup = group;
    tempParentGroup->AttachChild(group, insertPosition);
    return group;
}

// Sizes the group, then reopens its parent. A call for the other direction changes nothing. After
// a group without a parent group is closed, no group is open, and AddItem returns null until one
// is opened again.
void VtUILayout::Close(eVtLayoutDir dir) {
    if (!tempCurrentGroup || tempCurrentGroup->mDir != dir) return;
    tempCurrentGroup->CalculateRelativeRect();
    ParentToCurrent();
}

// The parent is read from the tree, not from a stack of open groups, so a group at any depth can
// be reopened. Null closes everything.
void VtUILayout::SetCurrentGroup(Group group) {
    tempCurrentGroup = std::move(group);
    tempParentGroup = nullptr;
    VtUILayoutRect* above = tempCurrentGroup ? tempCurrentGroup->mParent() : nullptr;
    if (above && above->AsGroup())
        tempParentGroup = std::static_pointer_cast<VtUILayoutGroup>(above->shared_from_this());
}

// The by-value parameter takes the pointer over before SetCurrentGroup clears tempParentGroup and
// looks up the next group above.
void VtUILayout::ParentToCurrent() { SetCurrentGroup(std::move(tempParentGroup)); }

VtUILayout::Group VtUILayout::AttachVertical(VtUILayoutRect* parentRect, std::string name, eVtLayoutAlign align,
                                             int insertPosition, const Type* basePrefabType, Data drawData) {
    if (!parentRect) return nullptr;
    const Group group = Make(eVtLayoutDir::Vertical, std::move(name), align, basePrefabType, std::move(drawData));
    parentRect->AttachChild(group, insertPosition);
    return group;
}

VtUILayout::Group VtUILayout::AttachHorizontal(VtUILayoutRect* parentRect, std::string name, eVtLayoutAlign align,
                                               int insertPosition, const Type* basePrefabType, Data drawData) {
    const Group group =
        AttachVertical(parentRect, std::move(name), align, insertPosition, basePrefabType, std::move(drawData));
    // The group has no children yet when its direction is switched.
    if (group) group->mDir = eVtLayoutDir::Horizontal;
    return group;
}

void VtUILayout::AddSpace(float sizeX, float sizeY) { AttachSpace(OpenGroup(), sizeX, sizeY); }

void VtUILayout::AttachSpace(VtUILayoutRect* parentRect, float sizeX, float sizeY, int insertPosition) {
    if (parentRect) parentRect->AttachChild(std::make_shared<VtUILayoutSpace>(this, sizeX, sizeY), insertPosition);
}

VtUILayout::Item VtUILayout::AddItem(const Type& basePrefabType, Data drawData, int insertPosition) {
    return AttachItem(OpenGroup(), basePrefabType, std::move(drawData), insertPosition);
}

VtUILayout::Item VtUILayout::AttachItem(VtUILayoutRect* parentRect, const Type& basePrefabType, Data drawData,
                                        int insertPosition) {
    return AttachItem(parentRect, basePrefabType, std::move(drawData), eVtLayoutAlign::Center, 1, 1, insertPosition);
}

VtUILayout::Item VtUILayout::AttachItem(VtUILayoutRect* parentRect, const Type& basePrefabType, Data drawData,
                                        eVtLayoutAlign align, int wCount, int hCount, int insertPosition) {
    InitBasePrefab(false);
    const VtUILayoutBasePrefab* kind = GetBasePrefab(basePrefabType);
    if (!parentRect || !kind) return nullptr;
    const Item item = std::make_shared<VtUILayoutItem>(this, &basePrefabType, std::move(drawData), align);
    // The extra space is counted once per cell spanned, so a wide item lines up with single ones:
    // a width of 100 with an AdjustWidth of 10 and a wCount of 2 gives 220.
    item->mViewRect.width = (kind->Width + kind->AdjustWidth) * float(wCount);
    item->mViewRect.height = (kind->Height + kind->AdjustHeight) * float(hCount);
    parentRect->AttachChild(item, insertPosition);
    return item;
}

VtUILayout::Item VtUILayout::AttachItem(Item layoutItem, int insertPosition) {
    InitBasePrefab(false);
    const Type* type = layoutItem ? layoutItem->GetBasePrefabType() : nullptr;
    const VtUILayoutBasePrefab* kind = type ? GetBasePrefab(*type) : nullptr;
    if (!OpenGroup() || !kind) return nullptr;
    // The size is set anew for one cell, even if the item spanned several before.
    layoutItem->mViewRect.width = kind->Width + kind->AdjustWidth;
    layoutItem->mViewRect.height = kind->Height + kind->AdjustHeight;
    OpenGroup()->AttachChild(layoutItem, insertPosition);
    return layoutItem;
}

static int64_t KeyOf(const VtUILayoutItem& item) { return item.mDrawData() ? item.mDrawData()->UniqueKey() : -1; }

void VtUILayout::RegisterLayoutItem(VtUILayoutItem& item) {
    HaveItemList.push_back(std::static_pointer_cast<VtUILayoutItem>(item.shared_from_this()));
    // Items without data have the key -1, and keys below 1 can't be looked up. If a key occurs
    // twice, emplace keeps the first item.
    if (const int64_t key = KeyOf(item); key > 0) UniqueItemDic.emplace(key, &item);
}

// The caller must keep its own reference to the item: erasing the list entry releases one, and the
// item's key is read afterwards. An entry is erased only if it points to this very item, because
// another item may have the same key.
void VtUILayout::UnRegisterLayoutItem(VtUILayoutItem& item) {
    const auto found =
        std::find_if(HaveItemList.begin(), HaveItemList.end(), [&](auto& at) { return at.get() == &item; });
    if (found != HaveItemList.end()) HaveItemList.erase(found);
    // The key may have changed since the item was registered. In that case, all entries are searched.
    if (const auto own = UniqueItemDic.find(KeyOf(item)); own != UniqueItemDic.end() && own->second == &item)
        UniqueItemDic.erase(own);
    else
        std::erase_if(UniqueItemDic, [&](auto& entry) { return entry.second == &item; });
}

// The pointer isn't owning, so use it only while the item is registered.
VtUILayoutItem* VtUILayout::GetLayoutItem(int64_t uniqueKey) const {
    const auto found = UniqueItemDic.find(uniqueKey);
    return found == UniqueItemDic.end() ? nullptr : found->second;
}

// Outside a refresh, the reference is simply released on return.
void VtUILayout::KeepWhileRefreshing(std::shared_ptr<VtUILayoutRect> rect) {
    if (refreshing) detached.push_back(std::move(rect));
}

void VtUILayout::Measure() {
    // Cleared before the calculation, so that a change made during it still causes another
    // measurement. Needs a tree.
    IsRelativeDirty = false;
    ++measurement;
    mMainLayoutGroup->CalculateRelativeRect();
    mMainLayoutGroup->CalculateViewPos();
}

bool VtUILayout::Refresh(glm::vec2 pos) {
    position = pos;
    // A nested call only stores the position and sets the flag. The running loop then makes
    // another pass with both. Without a tree, the result is true unless a refresh is running.
    if (refreshing) IsRelativeDirty = true;
    if (refreshing || !mMainLayoutGroup) return !refreshing;
    struct Refreshing {
        VtUILayout& layout;
        explicit Refreshing(VtUILayout& layout) : layout(layout) { layout.refreshing = true; }
        ~Refreshing() {
            // Reset first, so that nothing is added to `detached` while it is being cleared.
            layout.refreshing = false;
            layout.detached.clear();
        }
    };
    {
        const Refreshing guard(*this);
        if (IsRelativeDirty) Measure();
        for (int pass = 1; mMainLayoutGroup; ++pass) {
            // This reference keeps the tree alive if showing a cell drops or rebuilds the list.
            const std::shared_ptr<VtUILayoutMain> tree = mMainLayoutGroup;
            tree->CalculateClipping(position + LayoutStartOffset(), LayoutClippingKind(), LayoutClipRealRect(), false);
            // Ends the loop once a pass has left the sizes unchanged, or the tree has been
            // dropped. Measure would otherwise dereference null.
            if (!IsRelativeDirty || !mMainLayoutGroup) break;
            Measure();
            // Passes 1 to 99 go round again. The 100th logs the error and stops, with the tree
            // measured but not clipped again.
            if (pass < MostPasses) continue;
            VtDebug::LogError(eVtDebug::UILayout, this,
                              "The cells of '{0}' change their sizes each time they are shown", GetNode().name);
            break;
        }
    }
    // Runs after the guard has gone, so a Refresh called from here is carried out in full.
    OnRefreshAfter();
    return true;
}
