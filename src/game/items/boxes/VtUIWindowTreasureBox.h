// Shows what a box may hold, and has buttons to open or sell the box. Expeditions show the window without these
// buttons, as a preview of a reward. If the player can choose items, OnClick_Open opens VtUIWindowTreasureBoxSelect.
#pragma once

#include "data/store/Row.h"
#include "game/items/boxes/TreasureItemData.h"
#include "ui/window/VtUIWindow.h"

class CDInventoryStackItem;
class Label;
class Sprite;
class UIWidget;
class VtUILayoutScrollView;
struct DBC_ItemData;

// The base class of the box windows. They all show the box's icon, name and description, and a list of items.
class VtUIWindowTreasureBase : public VtUIWindow {
    CLASS_TYPE(VtUIWindowTreasureBase)

public:
    // Set by the layout; each may be missing.
    Ref<Sprite> BoxIcon;
    Ref<Label> BoxNameLabel, BoxDescLabel;
    Ref<VtUILayoutScrollView> ItemListLayout;

protected:
    void ShowBoxItem(const DBC_ItemData& item);
    void ShowEntries(const std::vector<TreasureItemData>& entries);
};

class VtUIWindowTreasureBox final : public VtUIWindowTreasureBase {
    CLASS_TYPE(VtUIWindowTreasureBox)

public:
    // Open the window for boxes in the inventory, or for the preview of a box. Do nothing if an argument is null.
    void ShowTreasureBox(std::shared_ptr<CDInventoryStackItem> stack, Row<DBC_BoxData> box, bool showRateButton);
    void ShowTreasureBox(Row<DBC_ItemData> item, Row<DBC_BoxData> box, bool showButtonGroup, bool showRateButton);

    // These functions describe the box that was shown last.
    int32_t GetBoxId() const;
    int32_t GetItemId() const;
    std::string GetItemIconId() const;
    // Adds up ItemRate over all entries with this item. Returns 0 if no entry has the item.
    int32_t GetBoxItemRate(int32_t itemId) const;
    Text BoxName;

    void OnClick_Open();
    void OnClick_Sell();
    void OnButton_TreasureBoxRateInfo();
    void Close() { CloseWindow(); }

    // Set by the layout.
    Ref<Label> ContentKindLabel;
    Ref<Node> Widget_ItemList, Widget_Blind_Info;
    Ref<Node> m_buttonGroup, Rate_Button;
    Ref<UIWidget> Body;  // its height depends on whether the buttons are shown

private:
    void SetItemList();

    std::shared_ptr<CDInventoryStackItem> mCurrentStackItem;  // null in a preview
    Row<DBC_ItemData> mItemData = nullptr;
    Row<DBC_BoxData> mBoxData = nullptr;
    std::vector<TreasureItemData> current_ItemList;  // empty for a box that hides its contents
};

// Shows the chance of each entry of a box.
class VtUIWindowTreasureBoxRate final : public VtUIWindowTreasureBase {
    CLASS_TYPE(VtUIWindowTreasureBoxRate)

public:
    void ShowTreasureBoxRate(const std::vector<TreasureItemData>& entries, const DBC_ItemData& boxItem);
    void OnHideAfter() override;

    Ref<Node> GroupsNote;  // set by the layout; shown if the box has several groups
};
