// A list of any length: a tree of rectangles, and the cells that show the few of them that are seen. Cells are made
// from templates, one for each class of draw item, lent to the items in view and taken back for the next ones.
//
// A window builds its list anew whenever its data change, and hears of everything through onLayoutEvent:
//
//     view->BeginLayoutScroll(eVtLayoutDir::Vertical, true);
//     for (const auto& friendData : friends) view->AddItem<VtUILayoutFriendSlot>(friendData);
//     view->EndLayoutScroll();
//     view->RefreshScrollView(true);
//
// This class by itself shows everything; VtUILayoutScrollView adds the view and its movement.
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

// A kind of cell as a layout names it.
struct VtUILayoutDrawItemPrefabInfo {
    Ref<Template> Prefab;                       // with a draw item and a widget
    int32_t AdjustWidth = 0, AdjustHeight = 0;  // room around each cell
    int32_t PremakeCount = 0;                   // made at once, before they are needed
    RECORD_TYPE(VtUILayoutDrawItemPrefabInfo)
};

// The same as the list knows it.
struct VtUILayoutBasePrefab {
    const Type* PrefabType;  // the class of its draw item
    Ref<Object> mObject;
    float Width, Height;
    int ArrayNum;
    int CreateIndex = 0;  // how many were made
    float AdjustWidth, AdjustHeight;
};

class VtUILayout : public Component {
    CLASS_TYPE(VtUILayout)

public:
    using Data = std::shared_ptr<VtUILayoutItem::DrawData>;
    using Item = std::shared_ptr<VtUILayoutItem>;
    using Group = std::shared_ptr<VtUILayoutGroup>;

    // ---- What the window's layout says
    List<VtUILayoutDrawItemPrefabInfo> m_LayoutBasePrefab;
    // Lists that are built by themselves (VtUILayoutScrollView::AutoSettingLayout): which of the kinds above are the
    // cells, the frame of each line and that of the whole (-1: none), and how lines are made of them.
    int32_t AutolayoutItemPrefabNum = 0, AutolayoutGroupPrefabNum = -1, AutolayoutFramePrefabNum = -1;
    eVtLayoutDir AutoLayoutDirection = eVtLayoutDir::Vertical;
    int32_t AutoLayoutItemCountForLine = 1;
    int32_t AutoLayoutGroupSpacing = 0;
    bool AutoLayoutGroupSizeFixMode = false;  // keeps the free places of the last line
    // A header or footer over one side of the list, in room that is kept free for it. It goes while the player reads on
    // and comes when the list is scrolled back by more than the threshold.
    eVtLayoutOverlayPos OverlayPosKind = eVtLayoutOverlayPos::Top;
    Ref<VtUISubState> OverlaySubState;
    std::string OverlaySubState_ShowName = "LayoutOverlay_Show", OverlaySubState_HideName = "LayoutOverlay_Hide";
    int32_t OverlaySpace = 0;
    float OverlayApplyThreshold = 2;
    bool OverlayShowPosMatch = false;  // it comes only at the very end

    // ---- Building. What is added goes into the group that was opened last.
    // An empty tree. Cells hang below the target, or the layout's own object.
    Group BeginLayout(eVtLayoutDir dir, Node* target = nullptr);
    void EndLayout();
    // A group with a kind has a frame behind its children, with half of the kind's extra room on each side. None, and
    // nothing happens, while no layout is open.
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
    // Close the open group, if it has this direction.
    void EndVertical() { Close(eVtLayoutDir::Vertical); }
    void EndHorizontal() { Close(eVtLayoutDir::Horizontal); }
    void SetCurrentGroup(Group group);
    void ParentToCurrent();
    void AddSpace(float sizeX, float sizeY);
    // None for a kind that the list doesn't have, and while no group is open.
    Item AddItem(const Type& basePrefabType, Data drawData, int insertPosition = -1);
    template <class T>
    Item AddItem(Data drawData, int insertPosition = -1) {
        return AddItem(T::type, std::move(drawData), insertPosition);
    }
    // One that exists already; it keeps its alignment.
    Item AttachItem(Item layoutItem, int insertPosition = -1);
    // The same under a certain rectangle; the open group stays open.
    Group AttachVertical(VtUILayoutRect* parentRect, std::string name = {},
                         eVtLayoutAlign align = eVtLayoutAlign::Center, int insertPosition = -1,
                         const Type* basePrefabType = nullptr, Data drawData = nullptr);
    Group AttachHorizontal(VtUILayoutRect* parentRect, std::string name = {},
                           eVtLayoutAlign align = eVtLayoutAlign::Center, int insertPosition = -1,
                           const Type* basePrefabType = nullptr, Data drawData = nullptr);
    void AttachSpace(VtUILayoutRect* parentRect, float sizeX, float sizeY, int insertPosition = -1);
    Item AttachItem(VtUILayoutRect* parentRect, const Type& basePrefabType, Data drawData, int insertPosition = -1);
    // As large as so many cells side by side and one above the other.
    Item AttachItem(VtUILayoutRect* parentRect, const Type& basePrefabType, Data drawData, eVtLayoutAlign align,
                    int wCount, int hCount, int insertPosition = -1);
    // Gives the tree up and takes all cells back, to be used again.
    void ClearLayout(bool withDrawItem = true);

    // ---- The tree
    Group MainLayoutGroup() const { return mMainLayoutGroup; }
    float TotalWidth() const { return mMainLayoutGroup ? mMainLayoutGroup->mViewRect.width : 0; }
    float TotalHeight() const { return mMainLayoutGroup ? mMainLayoutGroup->mViewRect.height : 0; }
    float MainTopSpace() const { return SpaceAt(eVtLayoutOverlayPos::Top); }
    float MainBottomSpace() const { return SpaceAt(eVtLayoutOverlayPos::Bottom); }
    float MainLeftSpace() const { return SpaceAt(eVtLayoutOverlayPos::Left); }
    float MainRightSpace() const { return SpaceAt(eVtLayoutOverlayPos::Right); }
    // All items and groups, in the order in which they came; and the first one whose data have a key, or null.
    const std::vector<Item>& GetLayoutItems() const { return HaveItemList; }
    VtUILayoutItem* GetLayoutItem(int64_t uniqueKey) const;
    // Measures the tree if it has changed, and gives cells to what is in view now that the content lies at a place.
    // False when a cell or listener asks for it during a refresh: that one sees to it.
    bool Refresh(glm::vec2 pos);
    bool IsRelativeDirty = false;                            // the next refresh measures the tree
    uint32_t GetMeasurement() const { return measurement; }  // another one each time it was measured
    bool IsWaitRefresh = false;                              // it was to be refreshed while it couldn't be seen

    // ---- Events
    Callback<eVtLayoutEvent, VtUILayoutItem*, VtUILayoutDrawItem*> onLayoutEvent;
    virtual void OnLayoutEvent(eVtLayoutEvent layoutEvent, VtUILayoutItem* item, VtUILayoutDrawItem* drawItem) {
        onLayoutEvent(layoutEvent, item, drawItem);
    }

    // ---- Kinds of cells
    // Takes them from the layout, once unless forced.
    void InitBasePrefab(bool force);
    // One more kind, made from an object. Answers its class; an object without a draw item isn't taken.
    const Type& RegisterBasePrefab(Node& item, int arrayNum, float width, float height, float adjustWidth,
                                   float adjustHeight, int preMakeCount);
    void UnRegisterBasePrefabAll() { mLayoutBasePrefabList.clear(); }
    const VtUILayoutBasePrefab* GetBasePrefab(int arrayNum) const;
    const VtUILayoutBasePrefab* GetBasePrefab(const Type& basePrefabType) const;

    // ---- Cells
    // Lends one to an item; null when none can be made. Its item calls these.
    VtUILayoutDrawItem* UseItem(const Type& basePrefabType, glm::vec3 localPos, VtUILayoutItem& owner);
    void UnUseItem(const Type& basePrefabType, VtUILayoutDrawItem& item);
    // Without telling the items: only before the tree is given up.
    void UnUseItemAll();
    void DestroyUsedItem() { DestroyItems(mUsedItemDic); }
    void DestroyRemainItem() { DestroyItems(mRemainItemDic); }
    void DestroyItemAll();
    // Destroys the spare cells of all lists, or of those that aren't there now, if start-up has allowed it.
    static void DestroyAllDespawned(bool onlyInActive);
    static inline bool IsDestroyAllDespawned = false;
    // The cells of a class: those in use, then the others too unless only those are wanted. With those of classes that
    // derive from it, if wanted.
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

    // ---- What the kind of list decides
    virtual Rect LayoutClipRealRect() { return m_LayoutClipViewRect; }
    virtual eVtLayoutClippingKind LayoutClippingKind() { return eVtLayoutClippingKind::None; }
    virtual eVtLayoutDespawnKind LayoutDespawnKind() { return eVtLayoutDespawnKind::ClippingOut; }
    virtual glm::vec2 LayoutStartOffset() { return glm::vec2(0); }
    virtual void OnRefreshAfter() {}
    virtual void OnAwakeLayout() {}
    virtual void OnStartLayout() {}
    virtual void OnUpdateLayout() {}
    virtual void OnLateUpdateLayout() {}
    // Touches that cells pass on.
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
    // An item of the tree, and one that leaves it.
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
    glm::vec2 position{0};                                  // of the content, as the last refresh wants it
    std::vector<std::shared_ptr<VtUILayoutRect>> detached;  // while cells are given out
};
