// A list of equal cells with a fixed set of slots, which the layout places once in a grid: as the view moves, they take
// over the entries that come into it. Bound to a collection (Path), each slot carries the context of its entry, and the
// bindings below it show that. Without one, the window says how many entries there are and fills the slots itself:
//
//     tabs->onListViewItemChanged.Add({this, &VtUIWindowShop::OnTabChanged});
//     tabs->SetRealItemCount(int(categories.size()));
//
// The grid (a WidgetGrid or VtUIChildWidgetAlign) lies on the view's own object, which moves below a panel with a
// region. For cells of different kinds and sizes see VtUILayoutScrollView.
#pragma once

#include "engine/ui/Tween.h"
#include "ui/layout/VtUIScroller.h"
#include "ui/widgets/WidgetBindings.h"

class Panel;
class VtUIHostWindow;
class VtUIListView;

// A slot. Windows derive theirs from it.
class VtUIListViewItem : public ContextHolder, public TouchReceiver {
    CLASS_TYPE(VtUIListViewItem)

public:
    // Normal: it shows an entry. The others: its cell is past the last entry, or outside the list's grid.
    enum class eState : int32_t { None = 0, Normal = 1, OutRealIndex = 2, OutListArea = 3 };

    int m_listIndex = -1;                          // among the slots
    int realIndex() const { return m_RealIndex; }  // of its entry
    void SetRealIndex(int index);                  // tells of a change
    void SetForceRealIndex(int index);             // tells in any case
    eState CurrentState() const { return m_ItemState; }
    void SetCurrentState(eState state);
    VtUIListView* GetListView();

    virtual void AwakeItem() {}  // once, when its view is made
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

    // ---- Entries
    int RealItemCount() const { return m_RealItemCount; }
    // Measures the list anew; the view goes to its start position.
    void SetRealItemCount(int count);
    int ShowCountX() { return CountVisible(0); }
    int ShowCountY() { return CountVisible(1); }
    // Gives the slots their entries, if the view has come to others.
    void UpdateItems();
    // Puts the slots into the grid as the layout has it now.
    void Reposition();

    // ---- Moving the view
    void SetShowPosition(glm::vec2 showPosition, glm::vec2 overshoot, bool updateScrollBars, bool force) override;
    void SetRealIndexOffsetX(int column);
    // Brings an entry into the view: 0 its upper or left end, 1 the other one. True when that takes time; false when it
    // is there, also because it was before.
    bool FocusItemByRealIndex(int index, float seconds, float ratio, TweenMethod method);
    bool shouldMoveHorizontally() override { return m_maxPosition.x > 0; }
    bool shouldMoveVertically() override { return m_maxPosition.y > 0; }

    // ---- What is seen: entries in the order of their slots; -1 when there are none.
    std::vector<int> GetVisibleRealIndexList() const;
    int GetVisibleRealIndexMin() const;
    int GetVisibleRealIndexMax() const;
    int GetVisibleRealIndexCenter() const;
    // The slots, if all of them are of that class.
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
        bool isVertical = false;  // column by column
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
    std::vector<glm::vec3> places;  // of the slots while the view is at the start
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

// Passes touches of another object on to a list view: the chosen one, or the nearest above.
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
