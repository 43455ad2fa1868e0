// A virtualised list of any length. It is a tree of rectangles, and only the visible rectangles have cells. Cells are
// pooled copies of templates. Each class of draw item has its own template.
//
// A window rebuilds its list whenever its data changes, and gets all events through onLayoutEvent:
//
//     view->BeginLayoutScroll(eVtLayoutDir::Vertical, true);
//     for (const auto& friendData : friends) view->AddItem<VtUILayoutFriendSlot>(friendData);
//     view->EndLayoutScroll();
//     view->RefreshScrollView(true);
//
// VtUILayoutScrollView adds clipping and scrolling. Without it, all items count as visible.
#pragma once

#include "engine/asset/Template.h"
#include "ui/layout/VtUILayoutItem.h"

class VtUILayoutDrawItem;
class VtUISubState;

enum class eVtLayoutDespawnKind : int32_t { None = 0, ClippingOut = 1 };
enum class eVtLayoutEvent : int32_t {
    SpawnDrawItem = 0,
    DespawnDrawItem = 1,
    ClickDrawItem = 2,
    DraggingStart = 3,
    DraggingClipRectIn = 4,
    DraggingClipRectOut = 5,
    DraggingEnd = 6,
    DraggingOriginalRectIn = 7,
    DraggingOriginalRectOut = 8
};
enum class eVtLayoutOverlayPos : int32_t { Top = 0, Left = 1, Right = 2, Bottom = 3 };
ENUM_TYPE(eVtLayoutDespawnKind)
ENUM_TYPE(eVtLayoutOverlayPos)

// A kind of cell, as declared in a layout.
struct VtUILayoutDrawItemPrefabInfo {
    Ref<Template> Prefab;                       // the cell's template; needs a VtUILayoutDrawItem and a UIWidget
    int32_t AdjustWidth = 0, AdjustHeight = 0;  // extra space around each cell
    int32_t PremakeCount = 0;                   // how many cells are made in advance
    RECORD_TYPE(VtUILayoutDrawItemPrefabInfo)
};

// The list's run-time data about one kind of cell.
struct VtUILayoutBasePrefab {
    const Type* PrefabType;  // the class of the cell's VtUILayoutDrawItem
    Ref<Object> mObject;
    float Width, Height;
    int ArrayNum;         // the kind's index in m_LayoutBasePrefab
    int CreateIndex = 0;  // the number of cells made so far
    float AdjustWidth, AdjustHeight;
};

class VtUILayout : public Component {
    CLASS_TYPE(VtUILayout)

public:
    using Data = std::shared_ptr<VtUILayoutItem::DrawData>;
    using Item = std::shared_ptr<VtUILayoutItem>;
    using Group = std::shared_ptr<VtUILayoutGroup>;

    // Set by the window's layout.
    List<VtUILayoutDrawItemPrefabInfo> m_LayoutBasePrefab;
    // VtUILayoutScrollView::AutoSettingLayout uses these fields.
    // Indexes into m_LayoutBasePrefab for the cells, the lines' backgrounds and the list's background.
    int32_t AutolayoutItemPrefabNum = 0, AutolayoutGroupPrefabNum = -1, AutolayoutFramePrefabNum = -1;
    eVtLayoutDir AutoLayoutDirection = eVtLayoutDir::Vertical;
    int32_t AutoLayoutItemCountForLine = 1;
    int32_t AutoLayoutGroupSpacing = 0;
    bool AutoLayoutGroupSizeFixMode = false;  // pads the last line of cells with empty space to full length
    // The overlay is a header or footer at one end of the list. It hides when the player scrolls away from this end,
    // and appears again when the player scrolls back.
    eVtLayoutOverlayPos OverlayPosKind = eVtLayoutOverlayPos::Top;
    Ref<VtUISubState> OverlaySubState;
    std::string OverlaySubState_ShowName = "LayoutOverlay_Show", OverlaySubState_HideName = "LayoutOverlay_Hide";
    int32_t OverlaySpace = 0;          // free space in the list for the overlay
    float OverlayApplyThreshold = 2;   // the overlay ignores shorter scroll movements
    bool OverlayShowPosMatch = false;  // the overlay reappears only when the player has scrolled all the way back

    // Starts an empty list, and opens its outermost group. The cells are placed below `target`, or below this
    // component's own node if `target` is null.
    Group BeginLayout(eVtLayoutDir dir, Node* target = nullptr);
    void EndLayout();
    // Open a group, or return null if no layout is open. If basePrefabType is given, a cell of that class is the
    // group's background.
    Group BeginVertical(std::string name = {}, eVtLayoutAlign align = eVtLayoutAlign::Center, int insertPosition = -1,
                        const Type* basePrefabType = nullptr, Data drawData = nullptr) {
        return Open(eVtLayoutDir::Vertical, std::move(name), align, insertPosition, basePrefabType,
                    std::move(drawData));
    }
    Group BeginHorizontal(std::string name = {}, eVtLayoutAlign align = eVtLayoutAlign::Center, int insertPosition = -1,
                          const Type* basePrefabType = nullptr, Data drawData = nullptr) {
        return Open(eVtLayoutDir::Horizontal, std::move(name), align, insertPosition, basePrefabType,
                    std::move(drawData));
    }
    // Close the open group. EndVertical does nothing if the group is horizontal, and EndHorizontal does nothing if it
    // is vertical.
    void EndVertical() { Close(eVtLayoutDir::Vertical); }
    void EndHorizontal() { Close(eVtLayoutDir::Horizontal); }
    void SetCurrentGroup(Group group);
    void ParentToCurrent();
    void AddSpace(float sizeX, float sizeY);
    // Adds an item to the open group. Null for an unknown kind of cell, or if no group is open.
    Item AddItem(const Type& basePrefabType, Data drawData, int insertPosition = -1);
    template <class T>
    Item AddItem(Data drawData, int insertPosition = -1) {
        return AddItem(T::type, std::move(drawData), insertPosition);
    }
    // Adds an existing item, which keeps its alignment.
    Item AttachItem(Item layoutItem, int insertPosition = -1);
    // Add a group, a space or an item to the given rectangle, without changing the open group.
    Group AttachVertical(VtUILayoutRect* parentRect, std::string name = {},
                         eVtLayoutAlign align = eVtLayoutAlign::Center, int insertPosition = -1,
                         const Type* basePrefabType = nullptr, Data drawData = nullptr);
    Group AttachHorizontal(VtUILayoutRect* parentRect, std::string name = {},
                           eVtLayoutAlign align = eVtLayoutAlign::Center, int insertPosition = -1,
                           const Type* basePrefabType = nullptr, Data drawData = nullptr);
    void AttachSpace(VtUILayoutRect* parentRect, float sizeX, float sizeY, int insertPosition = -1);
    Item AttachItem(VtUILayoutRect* parentRect, const Type& basePrefabType, Data drawData, int insertPosition = -1);
    // Adds an item that spans wCount by hCount cells.
    Item AttachItem(VtUILayoutRect* parentRect, const Type& basePrefabType, Data drawData, eVtLayoutAlign align,
                    int wCount, int hCount, int insertPosition = -1);
    // Discards the tree and returns all cells to the pool.
    void ClearLayout(bool withDrawItem = true);

    Group MainLayoutGroup() const { return mMainLayoutGroup; }
    float TotalWidth() const { return mMainLayoutGroup ? mMainLayoutGroup->mViewRect.width : 0; }
    float TotalHeight() const { return mMainLayoutGroup ? mMainLayoutGroup->mViewRect.height : 0; }
    float MainTopSpace() const { return SpaceAt(eVtLayoutOverlayPos::Top); }
    float MainBottomSpace() const { return SpaceAt(eVtLayoutOverlayPos::Bottom); }
    float MainLeftSpace() const { return SpaceAt(eVtLayoutOverlayPos::Left); }
    float MainRightSpace() const { return SpaceAt(eVtLayoutOverlayPos::Right); }
    // All items and groups in the order they were added. GetLayoutItem returns the first one with the given key, or
    // null.
    const std::vector<Item>& GetLayoutItems() const { return HaveItemList; }
    VtUILayoutItem* GetLayoutItem(int64_t uniqueKey) const;
    // Moves the content to `pos`, and gives cells to the items in view. Returns false if a refresh is already running.
    // The running refresh then uses the new position.
    bool Refresh(glm::vec2 pos);
    bool IsRelativeDirty = false;                            // the next refresh measures the tree of groups and items
    uint32_t GetMeasurement() const { return measurement; }  // changes each time the tree is measured
    bool IsWaitRefresh = false;                              // a refresh was requested while the list was hidden

    Callback<eVtLayoutEvent, VtUILayoutItem*, VtUILayoutDrawItem*> onLayoutEvent;
    virtual void OnLayoutEvent(eVtLayoutEvent layoutEvent, VtUILayoutItem* item, VtUILayoutDrawItem* drawItem) {
        onLayoutEvent(layoutEvent, item, drawItem);
    }

    // Reads the kinds of cells from m_LayoutBasePrefab. Later calls do this again only with `force`.
    void InitBasePrefab(bool force);
    // Registers a node as a kind of cell. The node must have a draw item. Returns the draw item's class.
    const Type& RegisterBasePrefab(Node& item, int arrayNum, float width, float height, float adjustWidth,
                                   float adjustHeight, int preMakeCount);
    void UnRegisterBasePrefabAll() { mLayoutBasePrefabList.clear(); }
    const VtUILayoutBasePrefab* GetBasePrefab(int arrayNum) const;
    const VtUILayoutBasePrefab* GetBasePrefab(const Type& basePrefabType) const;

    // Takes a cell from the pool for an item. Null if no cell can be made.
    VtUILayoutDrawItem* UseItem(const Type& basePrefabType, glm::vec3 localPos, VtUILayoutItem& owner);
    void UnUseItem(const Type& basePrefabType, VtUILayoutDrawItem& item);
    // Puts all cells back into the pool. The items still point to their cells, so discard the items right afterwards.
    void UnUseItemAll();
    void DestroyUsedItem() { DestroyItems(mUsedItemDic); }
    void DestroyRemainItem() { DestroyItems(mRemainItemDic); }
    void DestroyItemAll();
    // Destroys the pooled cells of all lists, or only those of inactive lists if onlyInActive is true. Does nothing
    // unless IsDestroyAllDespawned is set.
    static void DestroyAllDespawned(bool onlyInActive);
    static inline bool IsDestroyAllDespawned = false;
    // Returns the cells of class T. With onlyUsedItem, leaves out the cells in the pool.
    // With checkAssignableFrom, includes cells of derived classes.
    template <class T>
    std::vector<T*> FindDrawItems(bool onlyUsedItem, bool checkAssignableFrom) const {
        std::vector<T*> found;
        for (const Cells* cells : {&mUsedItemDic, &mRemainItemDic}) {
            for (const auto& [type, items] : *cells)
                if (type == &T::type || (checkAssignableFrom && type->Is(T::type)))
                    for (const Ref<VtUILayoutDrawItem>& item : items)
                        if (item) found.push_back(static_cast<T*>(item.Get()));
            if (onlyUsedItem) break;
        }
        return found;
    }
    Node& ItemAttachTarget();
    void SetItemAttachTarget(Node* target);

    // Overridden by scrolling lists.
    virtual Rect LayoutClipRealRect() { return m_LayoutClipViewRect; }
    virtual eVtLayoutClippingKind LayoutClippingKind() { return eVtLayoutClippingKind::None; }
    virtual eVtLayoutDespawnKind LayoutDespawnKind() { return eVtLayoutDespawnKind::ClippingOut; }
    virtual glm::vec2 LayoutStartOffset() { return glm::vec2(0); }
    virtual void OnRefreshAfter() {}
    virtual void OnAwakeLayout() {}
    virtual void OnStartLayout() {}
    virtual void OnUpdateLayout() {}
    virtual void OnLateUpdateLayout() {}
    // Called when a cell forwards a touch.
    virtual void OnPressLayoutItem(bool pressed) {}
    virtual void OnDragLayoutItem(glm::vec2 delta) {}
    virtual void OnScrollLayoutItem(float amount) {}

protected:
    friend class VtUILayoutRect;
    void OnCreated() override;
    void OnFirstFrame() override { OnStartLayout(); }
    void OnFrame() override { OnUpdateLayout(); }
    void OnLateFrame() override { OnLateUpdateLayout(); }
    void OnDestroyed() override;
    // Called when an item joins or leaves the tree.
    void RegisterLayoutItem(VtUILayoutItem& item);
    void UnRegisterLayoutItem(VtUILayoutItem& item);

    Rect m_LayoutClipViewRect;

private:
    using Cells = Dict<const Type*, std::vector<Ref<VtUILayoutDrawItem>>>;

    Group Open(eVtLayoutDir dir, std::string name, eVtLayoutAlign align, int insertPosition, const Type* basePrefabType,
               Data drawData);
    void Close(eVtLayoutDir dir);
    Group Make(eVtLayoutDir dir, std::string name, eVtLayoutAlign align, const Type* basePrefabType, Data drawData);
    VtUILayoutRect* OpenGroup() const { return tempCurrentGroup ? tempCurrentGroup.get() : tempParentGroup.get(); }
    float SpaceAt(eVtLayoutOverlayPos side) const { return OverlayPosKind == side ? float(OverlaySpace) : 0; }
    void DropTree();
    void Measure();
    void KeepWhileRefreshing(std::shared_ptr<VtUILayoutRect> rect);

    const Type* AddBasePrefab(const Node& sample, Object& source, int arrayNum, glm::vec2 size, glm::vec2 adjust,
                              int preMakeCount);
    VtUILayoutDrawItem* MakeItem(VtUILayoutBasePrefab& source, Node& parent);
    void Park(std::vector<Ref<VtUILayoutDrawItem>>& spare, const Ref<VtUILayoutDrawItem>& item);
    static void DestroyItems(Cells& cells);

    std::vector<VtUILayoutBasePrefab> mLayoutBasePrefabList;
    bool mInitBasePrefab = false;
    Cells mUsedItemDic, mRemainItemDic;
    Ref<Node> m_ItemAttachTarget, m_ItemUseNode, m_ItemUnUnseNode;

    std::shared_ptr<VtUILayoutMain> mMainLayoutGroup;
    Group tempParentGroup, tempCurrentGroup;
    std::vector<Item> HaveItemList;
    std::unordered_map<int64_t, VtUILayoutItem*> UniqueItemDic;

    uint32_t measurement = 0;
    bool refreshing = false;
    glm::vec2 position{0};                                  // the content's position at the last refresh
    std::vector<std::shared_ptr<VtUILayoutRect>> detached;  // kept alive until the refresh ends
};
