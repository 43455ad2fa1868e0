// Lists the items that the player can put into the exchange machine. The player ticks the items to exchange.
#pragma once

#include "game/shop/exchange/VtUILayoutOwnedItemSlot.h"
#include "ui/window/VtUIWindowItemSelect.h"

enum class eDressroomFilterFlag : int32_t;
enum class eInventoryFilterFlag : int32_t;
template <class T>
class VtFlagFilterInfo;

// The tab that the window opens on: the one that was open before, or the default.
enum class VtUIWindowExchangeItemSelect_eShowTabType : int32_t { Keep = 0, Reset = 1 };
ENUM_TYPE(VtUIWindowExchangeItemSelect_eShowTabType)

class VtUIWindowExchangeItemSelect final : public VtUIWindowItemSelect<std::shared_ptr<VtExchangeData>> {
    CLASS_TYPE(VtUIWindowExchangeItemSelect)

public:
    using Candidates = std::vector<std::shared_ptr<VtExchangeData>>;
    using eShowTabType = VtUIWindowExchangeItemSelect_eShowTabType;

    void OnAwakeUI() override;
    void OnShowBefore() override;
    void OnShowAfter() override;
    void OnHideBefore() override;

    void UpdateLayoutScroll(bool isSaveScrollPos) override;
    // Shows those candidates of the list that belong to the current tab.
    void UpdateLayoutScrollDataList(const Candidates& list, bool isSaveScrollPos) override;
    // Furniture and clothes have tabs of their own; any other type selects the tab for everything.
    void UpdateSelectTabByType(Ref_ItemType tabItemType) override;
    // Puts all ticked items into the machine, even those that a search or a filter hides now.
    void OnSelectItem() override;

    void OnButton_Select();
    void OnButton_ResetSelect();
    void OnButton_Search();
    void OnButton_FurnitureItemFilter();
    void OnButton_DressItemFilter();

    // These show only the matching candidates, until the player chooses another tab, search or filter.
    void OnExchangeItemSearch(const std::string& keyword);
    void OnExchangeFurnitureItemFilter(const VtFlagFilterInfo<eInventoryFilterFlag>& filter);
    void OnExchangeDressItemFilter(const VtFlagFilterInfo<eDressroomFilterFlag>& filter);

    // Set by the layout.
    Ref<Node> wdg_FurnitureFilterGroup, wdg_DressFilterGroup;
    int32_t maxSelectCount = 50;
    eShowTabType onShowTabType = eShowTabType::Reset;
    int32_t defaultTabHandlerIndex = 0;
};

// An item that can be exchanged. A tap ticks it and shows its name.
class VtUILayoutExchangeItemSlot final : public VtUILayoutOwnedItemSlot {
    CLASS_TYPE(VtUILayoutExchangeItemSlot)

public:
    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnButton_SelectExchangeItem();

    // Set by the layout.
    Ref<Node> m_toggleGroup;             // the tick
    Ref<Node> widgetSpecialExchangable;  // marks items that are exchanged for furniture or clothes
    // Where the tooltip goes. Below the cell, the tooltip's arrow points up. Above the cell, it points down.
    Ref<Node> wdg_upArrowToolTipPosition, wdg_downArrowToolTipPosition;
    bool isToolTipUpArrow = true;  // whether the tooltip prefers the place below the cell

private:
    void AttachToolTip(const DBC_ItemData& item);
};
