// Shows the colours of a dye on a copy of the avatar, without using up the dye. The player selects areas of the hair
// and the clothes, and taps a colour. The player opens this window from the item information.
#pragma once

#include "data/store/Row.h"
#include "ui/window/VtUIWindow.h"

class VtObjectHandler;
class VtUILayoutScrollView;
struct DBC_ItemData;

class VtUIWindowDyePreview final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowDyePreview)

public:
    // Opens the window for a dye. Null does nothing.
    void ShowDyePreview(Row<DBC_ItemData> dbcDyeItem);
    // The colour that the preview shows.
    int32_t dyeSkinColorId() const { return m_dyeSkinColorId; }
    void SetDyeSkinColorId(int32_t colorId);

    void OnShowAfter() override;
    void OnHideAfter() override;

    // The first four functions select or deselect an area. If the dye doesn't work on the area, the player is told.
    void OnButton_selectHair();
    void OnButton_selectHiarAcc();
    void OnButton_selectCloth01();
    void OnButton_selectCloth02();
    void OnButton_turnLeftButton();
    void OnButton_turnRightButton();

    // Set by the layout.
    Ref<VtUILayoutScrollView> m_scrollView;
    Ref<VtObjectHandler> m_objMyCharHandler;

private:
    void UpdateScrollView();
    void FindAreas();
    void ToggleArea(bool isDyeable, Observable<bool>& isSelected);
    void UpdateCharEquipItem();

    Row<DBC_ItemData> m_dyeItemData = nullptr;
    int32_t m_dyeSkinColorId = 0;
};
