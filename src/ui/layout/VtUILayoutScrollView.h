// A scrolling list in a clipped panel. Only its visible part has cells. A window can add the items one by one, as
// VtUILayout.h shows, or pass the data of all items at once:
//
//     view->AutoSettingLayout(keepPosition, int(quests.size()), quests);
#pragma once

#include "engine/ui/Tween.h"
#include "engine/ui/UIWidget.h"
#include "ui/layout/VtUILayout.h"
#include "ui/layout/VtUIScroller.h"

class Panel;

enum class VtUILayoutScrollView_eResizeKind : int32_t { None = 0, AutoGroup = 1, SettingGroup = 2 };
ENUM_TYPE(VtUILayoutScrollView_eResizeKind)

// SizeList[n] is the panel's size for n lines of cells.
struct VtUILayoutScrolLViewResizeList {
    List<glm::vec2> SizeList;
    RECORD_TYPE(VtUILayoutScrolLViewResizeList)
};

class VtUILayoutScrollView : public VtUILayout, public VtUIScroller {
    CLASS_TYPE(VtUILayoutScrollView)

public:
    using eResizeKind = VtUILayoutScrollView_eResizeKind;
    enum class eRefreshState { None, Start, Dirty };

    VtUILayoutScrollView() : VtUIScroller(*this, Movement::Vertical, 300) {}

    // Set by the window's layout.
    eVtLayoutClippingKind ClippingKind = eVtLayoutClippingKind::Clipping;
    eVtLayoutDespawnKind DespawnKind = eVtLayoutDespawnKind::ClippingOut;
    // The alignment of the list in the view, and of the lines of cells in the list.
    eVtLayoutAlign align = eVtLayoutAlign::Center;
    eResizeKind ResizeKind = eResizeKind::None;
    VtUILayoutScrolLViewResizeList ResizeByGroupSizeList;
    Pivot ResizePivot = Pivot::Center;  // the point that stays fixed when resizing
    int32_t ResizeGroupCount = 1;
    float dragEffectMaxWidth = 100, dragEffectMaxHeight = 100;  // the largest overshoot
    TweenMethod focusMoveMethod = TweenMethod::Linear;
    bool UseCenterChild = false;  // snaps the nearest cell to the centre after scrolling
    glm::vec2 m_drawOffset{0};    // moves the content to the right and up
    bool SetStopDrag = false;     // if true, dragging the cells or the space between them doesn't move the list
    Event<> onRefreshFinished;

    Group BeginLayoutScroll(eVtLayoutDir dir, bool clearPosition, Node* attachTarget = nullptr);
    void EndLayoutScroll() { EndLayout(); }
    // Lays out the list again. A hidden list is laid out when it is next shown. ignoreClamp allows a scroll position
    // beyond the content.
    void RefreshScrollView(bool updateScrollBars, bool ignoreClamp = false);
    void ApplyStartPosition();

    // Builds a grid of equal cells. Without drawData, each cell gets an AutoDrawItemData with the cell's index.
    List<Item> AutoSettingLayoutArray(bool keepPosition, int itemCount, const std::vector<Data>* drawData = nullptr);
    List<Item> AutoSettingLayout(bool keepPosition, int itemCount) {
        return AutoSettingLayoutArray(keepPosition, itemCount);
    }
    template <class T>
    List<Item> AutoSettingLayout(bool keepPosition, int itemCount, const std::vector<std::shared_ptr<T>>& drawData) {
        const std::vector<Data> data(drawData.begin(), drawData.end());
        return AutoSettingLayoutArray(keepPosition, itemCount, &data);
    }
    // Resizes the panel to the size at index ResizeGroupCount of ResizeByGroupSizeList.
    void ProcessResizeByGroup();
    // Arranges cells of different sizes (see DrawData::SetLengthCount) in lines. Later cells fill gaps in
    // earlier lines, and cells of fillerType fill the rest. Returns the items, or none if itemType is unknown.
    template <class T>
    List<Item> SetBlockLayoutView(const Type& itemType, const Type* fillerType,
                                  const std::vector<std::shared_ptr<T>>& drawData, int cellsPerLine, eVtLayoutDir dir,
                                  eVtLayoutAlign lineAlign, int insertPosition = -1) {
        return PackBlocks(itemType, fillerType, {drawData.begin(), drawData.end()}, cellsPerLine, dir, lineAlign,
                          insertPosition);
    }

    void SetShowPosition(glm::vec2 showPosition, glm::vec2 overshoot, bool updateScrollBars, bool force) override;
    void SetShowPosition(glm::vec2 showPosition) { m_showPosition = showPosition; }  // takes effect at the next refresh
    // Scrolls until a rectangle is aligned in the view, as far as the scroll range allows. Always returns false.
    bool FocusLayoutRect(const VtUILayoutRect* rect, eVtLayoutAlign focusAlign, float seconds);
    void DragCenterChild();
    void SetOverlaySubState(bool show, bool instant);

    Panel* mPanel();
    bool IsHaveLayoutClipRect();
    glm::vec2 mMaxPosition();
    glm::vec2 mScrollPosRatio();
    bool shouldMoveHorizontally() override;
    bool shouldMoveVertically() override;
    bool IsInClippingRect(float worldX, float worldY);
    bool IsInClippingRect(const Rect& worldRect);
    // Sets x and y to the number of cells that fit into the view. False if `kind` is null or the view has no panel.
    bool GetBasePrefabShowCount(const VtUILayoutBasePrefab* kind, int& x, int& y);
    void EventExecuteUpdateInfos();
    // The cell in use that is nearest to the middle of the panel, or null.
    template <class T>
    T* GetCenterLayoutItem() {
        T* nearest = nullptr;
        float least = std::numeric_limits<float>::max();
        for (T* item : FindDrawItems<T>(true, true))
            if (const float distance = DistanceToPanel(*item); distance < least) least = distance, nearest = item;
        return nearest;
    }

    Rect LayoutClipRealRect() override;
    eVtLayoutClippingKind LayoutClippingKind() override;
    eVtLayoutDespawnKind LayoutDespawnKind() override { return DespawnKind; }
    glm::vec2 LayoutStartOffset() override;
    void OnRefreshAfter() override;
    void OnAwakeLayout() override;
    void OnPressLayoutItem(bool pressed) override { Press(pressed); }
    void OnDragLayoutItem(glm::vec2) override;
    void OnScrollLayoutItem(float amount) override { Scroll(amount); }

    // In automatically built lists, AutoDrawItemData holds a cell's index, and AutoDrawGroupData a line's index.
    struct AutoDrawItemData : VtUILayoutItem::DrawData {
        explicit AutoDrawItemData(int index) : index(index) {}
        int32_t RealIndex() const override { return index; }
        int index;
    };
    struct AutoDrawGroupData : AutoDrawItemData {
        using AutoDrawItemData::AutoDrawItemData;
    };

protected:
    void OnDisabled() override { ForgetPress(); }
    void OnLateFrame() override;
    glm::vec2 GetRange() override { return mMaxPosition(); }
    glm::vec2 GetVisiblePart() override;
    glm::vec2 GetMostOvershoot() const override { return {dragEffectMaxWidth, dragEffectMaxHeight}; }
    bool IsLocked() const override;
    void OnMoveStarted() override { onDragStarted(); }
    void OnMoveEnded() override { DragCenterChild(); }

private:
    List<Item> PackBlocks(const Type& itemType, const Type* fillerType, std::vector<Data> drawData, int cellsPerLine,
                          eVtLayoutDir dir, eVtLayoutAlign lineAlign, int insertPosition);
    void ShowContent(bool updateScrollBars, bool ignoreClamp);
    void MoveOverlay(glm::vec2 to, bool force);
    void MoveFocus();
    float DistanceToPanel(const Component& item);
    void OnClipMoved(Panel&) { RefreshScrollView(true); }
    void OnScrollBarChanged() { FollowScrollBars(); }

    Ref<Panel> m_Panel;
    eRefreshState LateUpdateRefreshState = eRefreshState::None;
    glm::vec2 m_focusStartPosition{0}, m_focusEndPosition{0};
    float m_focusDuration = 0, m_focusElapsedTime = 0;
    int m_RealItemCount = 0;
    std::vector<std::shared_ptr<AutoDrawItemData>> AutoDrawItemDataDic;    // by index
    std::vector<std::shared_ptr<AutoDrawGroupData>> AutoDrawGroupDataDic;  // by line
};
