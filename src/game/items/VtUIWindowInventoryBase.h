// What the player's bag and the guild's storage have in common: the stacks of one tab in a grid, which a search or a
// filter narrows down. Taps on them are handled by VtUILayoutInventorySlot.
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
    // Enables the button if the player's own bag can grow. The button expands that bag even in the guild's storage.
    void SetExtendButtonEnable();
    // Narrow the tab down, until the player leaves it. An empty search shows all.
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
    Ref<Button> m_InventoryExtendButton;
    Ref<VtUILayoutScrollView> InventoryLayout;
    Ref<Node> m_widgetInventoryFilter;
    Ref<Node> m_NothingNote;   // shown when a tab, a filter or a search leaves no item
    Ref<Node> m_NotFoundNote;  // replaces m_NothingNote when a filter or a search finds nothing; may be null
    Ref<Node> m_SearchNote;    // says what the list was narrowed down to
    Ref<Label> m_SearchWord;

protected:
    using Stacks = std::vector<std::shared_ptr<CDInventoryStackItem>>;

    VtUIWindowInventoryBase(eVtUIMode mode, Type_InvenTapType firstTab)
        : mode(mode), firstTab(firstTab), m_CurrentItemTab(firstTab), m_AtferShowTabType(firstTab) {}

    // The inventory that the window lists; null without a player.
    virtual CDInventory* GetInventory() const = 0;
    virtual Stacks GetTabStacks() const;
    virtual int32_t CountFreeSlots() const { return 0; }  // shown after the stacks
    virtual void OnListed() {}

    // Opens the window in its own UI mode, on the first tab.
    void OpenOnFirstTab();
    // Back to the first tab, without a search or a filter.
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
    // At most one of these is set.
    std::string LastSearchKeyword;
    std::shared_ptr<const VtFlagFilterInfo<eInventoryFilterFlag>> LastFilterInfo;
    // The tab that is shown when the window opens next, and whether its list then keeps the scroll position.
    Type_InvenTapType m_AtferShowTabType;
    bool IsKeepScrollAfterShow = false;
};
