// The cell of a CDCraftEntry: its item, lock, count and marks. Derived classes decide what a tap does, and what
// happens when the player drags the cell onto a workbench.
#pragma once

#include "ui/layout/VtUILayoutDrawItem.h"

class CDCraftEntry;
class Label;
class ToggledObjects;
class VtObjectHandler;
class VtUIBaseItemSlotInfo;
enum class eVtIndicatorOption : int32_t;
enum class OpenConditionPosition : int32_t;
enum class Ref_OpenTooltipType : int32_t;
struct TIndicatorOption;

class VtUILayoutCraftEntrySlot : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutCraftEntrySlot)

public:
    struct ItemSlotData : VtUILayoutItem::DrawData {
        explicit ItemSlotData(std::shared_ptr<CDCraftEntry> entry) : Item(std::move(entry)) {}
        std::shared_ptr<CDCraftEntry> Item;
        eVtIndicatorOption IndicatorOption{};  // options of the tutorial's highlight; None for no highlight
    };

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;
    // Updates the number in the cell's corner.
    void UpdateCount();
    // Marks the cell if its entry is the selected one.
    void SetToggleSelf();
    // Shows the tutorial's highlight if it belongs to this cell. `tutorialOption` may be null.
    void UpdateIndicator(const TIndicatorOption* tutorialOption);

    // Handles a tap. During a tutorial, only the highlighted cell reacts.
    void OnDrawItemClick();
    // Opens the window where the player crafts the entry. For a locked entry, tells what unlocks it.
    void DrawItemClick();
    void OnButton_ShowItemNamePopup();
    // Goes from the item information to the workbench. In a room, shows a message instead.
    void OnButton_ItemInfoToCrafting();

    bool IsCanDragDrop() override;
    Node* MakeDraggingCloneObject(Node* parent, Node& source) override;
    void OnDragDropClone(Node& source) override;
    void OnDragDropMove(glm::vec2 delta) override;

    // Set by the layout; each may be missing.
    Ref<VtUIBaseItemSlotInfo> m_BaseItemInfo;
    Ref<VtObjectHandler> m_ObjectHandler;
    Ref<Label> m_ItemCountLabel;
    Ref<Node> m_CountWidget, m_OpenLockedWidget, m_ToolTipStringTrans;
    Ref<ToggledObjects> m_ToggledObject;
    bool IsChangeAlpha = true;  // whether a locked entry is shown pale
    glm::vec3 m_DragDropCloneLocalScale{1};
    List<Ref<Node>> DragDropInvisibleList;

protected:
    using Entry = std::shared_ptr<CDCraftEntry>;

    // The cell's entry, or null if the entry has no recipe.
    Entry GetEntry() const;
    // Closes the upgrade window, and selects the entry in the crafting list.
    static void Select(const CDCraftEntry& entry);

    // The number for the cell's corner, or 0 to hide the number.
    virtual int32_t GetCount(const CDCraftEntry& entry) const = 0;
    virtual void ShowItem(VtUIBaseItemSlotInfo& slot, const CDCraftEntry& entry) const = 0;
    virtual void OpenCondition(const CDCraftEntry& entry) const = 0;
    // Open, SetCurrentDragCrafting and GoToWorkbench are called only for unlocked entries.
    virtual void Open(const Entry& entry) const = 0;
    virtual void SetCurrentDragCrafting(const Entry& entry) const = 0;
    virtual void GoToWorkbench(const Entry& entry) const {}

private:
    void OnClick() override { onTap(); }
    void SetAlpha(bool isOpen);

    EventList onTap;
    bool isShowIndicator = false;
};

// Shows a popup with the conditions for a recipe or an upgrade, and which of them the player meets.
void ShowOpenConditions(const Node& at, const List<int32_t>& openDataIds, const List<int32_t>& openValues,
                        Ref_OpenTooltipType tooltipType, OpenConditionPosition position = {});
