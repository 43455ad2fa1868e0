// Opens when the player uses a perfume while all slots are taken. The player chooses the perfume to replace, and sees
// how the buffs would change.
#pragma once

#include "game/dress/BuffComparison.h"
#include "game/player/SharedContext.h"
#include "ui/window/VtUIWindow.h"

class Toggle;

class CDPerfumeChange final : public Context, public SharedContext<CDPerfumeChange> {
    CLASS_TYPE(CDPerfumeChange)

public:
    void InitChangeData(Row<DBC_ItemData> dbcItemData);
    void SetSelectedData(Row<DBC_ItemData> dbcItemData);

    OBSERVABLE(Text, ChangeName, "")  // of the new perfume
    OBSERVABLE(Text, ChangeIconId, "")
    OBSERVABLE(bool, IsSelected, false)
    OBSERVABLE(Text, SelectedName, "")  // the name of the worn perfume that the new perfume would replace
    OBSERVABLE(Text, SelectedIconId, "")
};

class VtUIWindowPerfumeChange final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowPerfumeChange)

public:
    // Opens the window for a new perfume, with the first slot chosen. Null does nothing.
    void SetInfo(Row<DBC_ItemData> dbcItemData);

    void OnAwakeUI() override;
    void OnShowAfter() override;
    void OnHideAfter() override;
    void OnListViewItemChanged(VtUIListViewItem* item) override { ItemBuffs.Fill(item); }

    void OnIconClick(int32_t slotIndex);
    // Called when a worn perfume has run out. Selects the slot that is empty now.
    void TakeFreeSlot() { OnIconClick(SelectedIndex); }
    void OnChangeBtn();

    // Set by the layout.
    List<Ref<Toggle>> SlotToggles;
    Ref<VtUIListView> BuffListView;

private:
    int32_t SelectedIndex = -1;
    int32_t NewItemId = 0;
    BuffRows ItemBuffs;
};
