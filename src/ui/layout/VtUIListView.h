// A list of cells of the same size. It has a fixed number of slots, which show other entries when the view scrolls. If
// `Path` binds the list to a collection, the bindings in each slot show the slot's entry. Otherwise, the window sets
// the number of entries and fills the slots itself:
//
//     list->onListViewItemChanged.Add({this, &VtUIWindowCheatConsole::OnItemConsolelotIndexChanged});
//     list->SetRealItemCount(int(lines.size()));
//
// The grid (a WidgetGrid or VtUIChildWidgetAlign) is on the view's own node, which moves inside a clipped panel. For
// cells of different kinds and sizes see VtUILayoutScrollView.
#pragma once

#include "engine/ui/Tween.h"
#include "ui/layout/VtUIScroller.h"
#include "ui/widgets/WidgetBindings.h"

class Panel;
class VtUIListView;

// A slot of the list. Windows derive their own slots from it.
class VtUIListViewItem : public ContextHolder, public TouchReceiver {
    CLASS_TYPE(VtUIListViewItem)

public:
    // Normal slots show an entry. OutRealIndex slots are the free cells after the last entry. OutListArea slots lie
    // outside the list.
    enum class eState : int32_t { None = 0, Normal = 1, OutRealIndex = 2, OutListArea = 3 };

    int m_listIndex = -1;                          // index among the slots
    int realIndex() const { return m_RealIndex; }  // the index of the entry that the slot shows
    void SetRealIndex(int index);                  // calls OnListViewItemChanged if the index is new
    void SetForceRealIndex(int index);             // always calls OnListViewItemChanged
    eState CurrentState() const { return m_ItemState; }
    void SetCurrentState(eState state);
    VtUIListView* GetListView();

    virtual void AwakeItem() {}  // called once, when the list view is made
    virtual void OnListViewItemClick();
    virtual void OnListViewItemChanged();
    virtual void OnListViewItemStateChanged();

    void OnClick() override { OnListViewItemClick(); }
    void OnPress(bool pressed) override;
    void OnDrag(glm::vec2 delta) override;
    void OnScroll(float amount) override;

private:
    Ref<VtUIListView> view;
    int m_RealIndex = -1;
    eState m_ItemState = eState::None;
};

class VtUIListView : public CollectionBinding, public VtUIScroller {
    CLASS_TYPE(VtUIListView)

public:
    VtUIListView() : VtUIScroller(*this, Movement::Horizontal, 35) {}

    glm::vec2 m_drawOffset{0};  // moves the content to the right and up
    Event<VtUIListViewItem*> onListViewItemClick, onListViewItemChanged;

    int RealItemCount() const { return m_RealItemCount; }
    // Sets the number of entries. Scrolls to the start position.
    void SetRealItemCount(int count);
    int ShowCountX() { return CountVisible(0); }
    int ShowCountY() { return CountVisible(1); }
    // Reassigns entries to the slots if the view has scrolled to other entries.
    void UpdateItems();
    // Applies new settings of the grid component. This changes RealItemCount, so call SetRealItemCount afterwards.
    void Reposition();

    void SetShowPosition(glm::vec2 showPosition, glm::vec2 overshoot, bool updateScrollBars, bool force) override;
    void SetRealIndexOffsetX(int column);
    // Scrolls to an entry that is out of view. Ratio 1 puts the entry at the top or left end of the view. A smaller
    // ratio puts the entry further down or right. Returns true if the scrolling is animated.
    bool FocusItemByRealIndex(int index, float seconds, float ratio, TweenMethod method);
    bool shouldMoveHorizontally() override { return m_maxPosition.x > 0; }
    bool shouldMoveVertically() override { return m_maxPosition.y > 0; }

    // The indices of the entries that have a slot now, unsorted. Some of these entries may be just out of view.
    // If no entry has a slot, Min, Max and Center return -1.
    std::vector<int> GetVisibleRealIndexList() const;
    int GetVisibleRealIndexMin() const;
    int GetVisibleRealIndexMax() const;
    int GetVisibleRealIndexCenter() const;
    // All slots, cast to T. If any slot has another class, the vector is empty.
    template <class T>
    std::vector<T*> GetListItems() const {
        std::vector<T*> items;
        for (const Ref<VtUIListViewItem>& item : m_Items)
            if (T* fits = dynamic_cast<T*>(item.Get())) items.push_back(fits);
        return items.size() == m_Items.size() ? items : std::vector<T*>();
    }
    Panel* mPanel();

    void OnListViewItemClick(VtUIListViewItem* item) { onListViewItemClick(item); }
    void OnListViewItemChanged(VtUIListViewItem* item);

protected:
    void Bind() override;
    void OnItemInsert(int, Context&) override { isDirty_Collection = true; }
    void OnItemRemove(int) override { isDirty_Collection = true; }
    void OnItemsClear() override { isDirty_Collection = true; }
    virtual void OnItemChanged();

    void OnCreated() override;
    void OnDisabled() override;
    void OnLateFrame() override;
    glm::vec2 GetRange() override { return m_maxPosition; }
    glm::vec2 GetVisiblePart() override;
    glm::vec2 GetMostOvershoot() const override { return grid.cell; }

private:
    struct Grid {
        glm::vec2 cell{0};
        int maxPerLine = 0;
        bool isVertical = false;  // the slots are arranged column by column
    };
    void ReadGrid();
    void ArrangeSlots();
    int CountVisible(int axis);
    glm::ivec2 CellOf(int listIndex) const;
    void SetFirstCell(glm::ivec2 cell);
    void PlaceContainer();
    void MoveFocus();
    void OnScrollBarChanged() { FollowScrollBars(); }

    std::vector<Ref<VtUIListViewItem>> m_Items;
    std::vector<glm::vec3> places;  // the slots' positions when not scrolled
    Grid grid;
    Ref<Panel> panel;
    Ref<Component> window;
    glm::vec3 InitLocalPosition{0};
    glm::vec2 initClipSize{0}, m_fixedOffset{0}, m_maxPosition{0};
    int m_RealItemCount = 0;
    glm::ivec2 showCount{0}, listItemCount{0}, firstCell{0};
    bool m_RealIndexOffsetDirty = false, m_UpdateItemForce = false;
    bool isDirty_Collection = false;

    bool m_FocusMove = false;
    float m_FocusMoveSeconds = 0, m_FocusMoveElapsedSeconds = 0;
    glm::vec2 m_FocusMoveStartPosition{0}, m_FocusMoveTargetPosition{0};
    TweenMethod m_FocusMoveMethod = TweenMethod::Linear;
};

// Forwards its node's touches to a list view: the given one, or the nearest ancestor.
class VtUIListViewDrag final : public Component, public TouchReceiver {
    CLASS_TYPE(VtUIListViewDrag)

public:
    Ref<VtUIListView> listView;

    void OnPress(bool pressed) override;
    void OnDrag(glm::vec2 delta) override;
    void OnScroll(float amount) override;

private:
    VtUIListView* Find();
};
