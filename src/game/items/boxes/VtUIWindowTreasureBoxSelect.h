// Lets the player choose items from a box, and then asks to confirm. Opening the window again forgets earlier choices.
#pragma once

#include "game/items/boxes/VtUIWindowTreasureBox.h"

class Button;

using SelectTreasureItem = TreasureItemData;

class VtUIWindowTreasureBoxSelect final : public VtUIWindowTreasureBase {
    CLASS_TYPE(VtUIWindowTreasureBoxSelect)

public:
    // Opens the selection. Does nothing without the stack or the box.
    void ShowTreasureSelectBox(std::shared_ptr<CDInventoryStackItem> stack, Row<DBC_BoxData> box);
    // Begins again with the same box.
    void init() { ShowTreasureSelectBox(mCurrentStackItem, mCurrentBoxData); }

    // Adds an item to the player's choices. If the player has already chosen enough items, shows a message instead.
    void SelectItem(const SelectTreasureItem& choice);
    void DeselectItem(int32_t itemId);
    bool IsSelectedItem(int32_t itemId) const;
    int32_t CurrentCount() const { return int32_t(SelectItemList.size()); }
    Text BoxName;

    void OnClick_Open();
    void Close() { CloseWindow(); }

    // Set by the layout.
    Ref<Label> Label_LimitCount, Label_SelectCount;
    Ref<Button> Button_Open;

private:
    bool IsComplete() const { return LimitCount > 0 && CurrentCount() == LimitCount; }
    void SetSelectCountLabel();

    std::shared_ptr<CDInventoryStackItem> mCurrentStackItem;
    Row<DBC_BoxData> mCurrentBoxData = nullptr;
    int32_t LimitCount = 0;
    std::vector<SelectTreasureItem> SelectItemList;  // in the order of choosing
};

class VtUIWindowTreasureBoxSelectConfirm final : public VtUIWindowTreasureBase {
    CLASS_TYPE(VtUIWindowTreasureBoxSelectConfirm)

public:
    void ShowTreasureBox(const std::vector<SelectTreasureItem>& choices, int32_t boxItemId);

    void OnClick_Open();
    // Closes the confirmation, and lets the player choose anew.
    void Close();

private:
    int32_t mItemId = 0;
    List<int32_t> SelectItemList;
};
