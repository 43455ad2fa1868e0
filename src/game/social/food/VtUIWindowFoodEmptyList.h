// The empty plates at home, to be cleared one by one or all at once.
#pragma once

#include "game/social/food/CDFoodEmpty.h"
#include "ui/window/VtUIWindow.h"

class VtDisplayResultInfo;
class VtUILayoutScrollView;

class VtUIWindowFoodEmptyList final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowFoodEmptyList)

public:
    void OnHideAfter() override;

    // Opens the window, and scrolls to a plate.
    void ShowFoodEmptyList(int64_t focusFieldObjUniqueKey);
    // Updates the list of empty plates. If no plates are left, closes the window.
    void UpdateScrollView(int64_t focusFieldObjUniqueKey, bool keepPosition);
    // Lets the rewards for the cleared plates fly to the HUD.
    void PlayRewardAction(VtDisplayResultInfo& rewards, const List<int64_t>& clearedKeys);

    void OnClickAllClear();
    void OnClickRenewList();

    // Set by the layout.
    Ref<VtUILayoutScrollView> m_emptyFoodLayout;
    Ref<Node> m_btnEmptyAll;

private:
    std::vector<CDFoodEmptySlot> GetClearable() const;
    void UpdateComission();
    void RequestAllClear();

    std::vector<CDFoodEmptySlot> m_foodEmptySlots;
    int32_t m_totalHeartCount = 0;
};
