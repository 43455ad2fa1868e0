// The player's bag: the stacks of one tab in a grid, followed by the free slots. Taps on them are handled by
// VtUILayoutInventorySlot. Whoever changes the inventory while the bag is shown calls UpdateSlotInfo.
#pragma once

#include "core/state/VtFlagFilterInfo.h"
#include "generated/enums/Type_InvenTapType.h"
#include "ui/window/VtUIWindow.h"

class Button;
class CDInventoryStackItem;
class Label;
class VtUILayoutItem;
class VtUILayoutScrollView;
enum class eInventoryFilterFlag : int32_t;
enum class eVtIndicatorOption : int32_t;
enum class Ref_ItemType : int32_t;

class VtUIWindowInventory final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowInventory)

public:
    // Opens it on the tab of all items.
    void OpenInventory();
    // Highlights items and scrolls to the first of them, from the next rebuild until the window hides.
    void FocusIndicatorByItemID(int32_t itemID, eVtIndicatorOption option);
    void FocusIndicatorByItemID(const List<int32_t>& itemIDs, eVtIndicatorOption option);
    void FocusIndicatorByItemType(Ref_ItemType itemType, eVtIndicatorOption option);

    // Shows the tab again, as far as a search or a filter leaves it.
    void UpdateSlotInfo(bool IsKeepScroll);
    void UpdateInventoryTabByType(Type_InvenTapType TabType);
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
    Ref<Node> m_NothingNote;  // shown when a tab, a filter or a search leaves no item
    Ref<Node> m_SearchNote;   // says what the list was narrowed down to
    Ref<Label> m_SearchWord;

private:
    using Stacks = std::vector<std::shared_ptr<CDInventoryStackItem>>;

    void OpenProcess();
    void ShowTab();
    Stacks GetTabStacks() const;
    Stacks Narrow(Stacks stacks) const;
    void ForgetSearch();
    void UpdateLayoutScroll(const Stacks& stacks, bool keepScroll);
    void UpdateIndicators();

    List<std::shared_ptr<VtUILayoutItem>> LayoutItemList;
    List<int32_t> FocusItemIDList;
    std::optional<Ref_ItemType> FocusItemType;
    eVtIndicatorOption FocusIndicatorOption{};
    bool FirstOpen = true;
    Type_InvenTapType m_CurrentItemTab = Type_InvenTapType::Max;
    // One of them at most.
    std::string LastSearchKeyword;
    std::shared_ptr<const VtFlagFilterInfo<eInventoryFilterFlag>> LastFilterInfo;
    // How the next showing begins.
    Type_InvenTapType m_AtferShowTabType = Type_InvenTapType::Max;
    bool IsKeepScrollAfterShow = false;
};
