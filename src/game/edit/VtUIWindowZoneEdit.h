// Lists the objects of one zone, to find them or to put them all away. It works on the room edit's working copies.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowZoneEdit final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowZoneEdit)

public:
    void InitZoneObjectList();
    // Lists the zones' objects again, after one was put away or sold.
    void RefreshObjectList();
    void ResetBallonOnHideCircleUI(bool needRefresh);
    void OnReleaseObject(int32_t zoneId);
    // For the zones' signs.
    void ResetBallonMode();
    void SetSelectZoneItemsColor(bool isSelect);
    void UpdateInventoryOnlyZoneItem(int32_t zoneId, bool saveScrollPos, bool byBallonClick);
    void showEditUI();
    void hideEditUI();

    bool isExpandInven = false;
    bool OnFinishZoneEdit = false;  // it has hidden, and the room edit window has not been shown since
    void SetNormalMode();
    void SetFocusEditMode();
    void OnClick_ExpandInven_Close();
};
