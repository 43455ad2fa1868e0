// The base class of the windows for the player's bag and the guild's storage. It shows the stacks of one tab in a grid,
// and the player can search or filter them. VtUILayoutInventorySlot handles taps on the stacks.
#pragma once

#include "core/state/VtFlagFilterInfo.h"
#include "generated/enums/Type_InvenTapType.h"
#include "ui/window/VtUIWindow.h"

class Button;
class CDInventory;
class CDInventoryStackItem;
class Label;
class VtUILayoutItem;
class VtUILayoutScrollView;
enum class eInventoryFilterFlag : int32_t;
enum class eVtUIMode : int32_t;

class VtUIWindowInventoryBase : public VtUIWindow {
    CLASS_TYPE(VtUIWindowInventoryBase)

public:
    // Rebuilds the tab's list, keeping its search or filter.
    void UpdateSlotInfo(bool IsKeepScroll);
    void UpdateInventoryTabByType(Type_InvenTapType TabType);
    // Enables the button if the player's bag can still grow.
    void SetExtendButtonEnable();
    // Show only the matching items until the player leaves the tab. An empty keyword shows all items.
    void OnInventoryItemSearch(const std::string& searchKeyword);
    void OnInventoryItemFilter(const VtFlagFilterInfo<eInventoryFilterFlag>& filter);

    void OnShowAfter() override;
    void OnShowActionFinish() override;
    void OnHideBefore() override;
    void OnHideAfter() override;

    void OnButton_ShowExtendWindow();
    void OnButton_ItemSearch();
    void OnButton_ItemFilter();
    // Ends a search or a filter.
    void OnButton_ShowAll();

    // Set by the layout.
    Ref<Button> m_InventoryExtendButton;  // offers the player a larger bag, even in the window of the guild's storage
    Ref<VtUILayoutScrollView> InventoryLayout;
    Ref<Node> m_widgetInventoryFilter;
    Ref<Node> m_NothingNote;   // shown when there are no items to list
    Ref<Node> m_NotFoundNote;  // replaces m_NothingNote when a filter or a search finds nothing; may be null
    Ref<Node> m_SearchNote;    // shown while a search or a filter is active
    Ref<Label> m_SearchWord;

protected:
    using Stacks = std::vector<std::shared_ptr<CDInventoryStackItem>>;

    VtUIWindowInventoryBase(eVtUIMode mode, Type_InvenTapType firstTab)
        : mode(mode), firstTab(firstTab), m_CurrentItemTab(firstTab), m_AtferShowTabType(firstTab) {}

    // The inventory that the window lists; null without a player.
    virtual CDInventory* GetInventory() const = 0;
    virtual Stacks GetTabStacks() const;
    virtual int32_t CountFreeSlots() const { return 0; }  // the empty cells to show after the stacks
    virtual void OnListed() {}

    // Opens the window in its own UI mode, on the first tab.
    void OpenOnFirstTab();
    // Returns to the first tab, and ends a search or a filter.
    void ShowFirstTab();

    List<std::shared_ptr<VtUILayoutItem>> LayoutItemList;

private:
    void OpenProcess();
    void ShowTab();
    Stacks Narrow(Stacks stacks) const;
    void ForgetSearch();
    void UpdateLayoutScroll(const Stacks& stacks, bool keepScroll);

    const eVtUIMode mode;
    const Type_InvenTapType firstTab;
    bool FirstOpen = true;
    Type_InvenTapType m_CurrentItemTab;
    // The active search or filter: at most one of the next two members is set.
    std::string LastSearchKeyword;
    std::shared_ptr<const VtFlagFilterInfo<eInventoryFilterFlag>> LastFilterInfo;
    // The next time the window opens, it shows this tab. IsKeepScrollAfterShow then keeps the scroll position of the
    // list.
    Type_InvenTapType m_AtferShowTabType;
    bool IsKeepScrollAfterShow = false;
};
