// The exchange machine: what goes in, with a count for each, and what will come out. Once the server has answered, the
// machine works for a moment, and then the result opens.
#pragma once

#include "game/hud/RewardFlight.h"
#include "generated/net/player.h"
#include "ui/window/VtUIWindow.h"

class CDExchangeItemData;
class ProgressBar;
class VtUILayoutScrollView;
class VtUIMessageBox;
class VtUISwipeToggle;
struct VtExchangeData;

class VtUIWindowExchangeItem final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowExchangeItem)

public:
    // Replaces what is in the machine.
    void SetSelectedItemList(const std::vector<std::shared_ptr<VtExchangeData>>& chosen);
    void RemoveExchangeItemData(const CDExchangeItemData& entry);
    // Keeps the HUD's numbers as they are while the machine works.
    void ShowExchangeLoading(RewardFlight wait, UserMoney gained, bool isPartMailed);

    void OnButton_SelectItem();
    void OnButton_ExchangeItem();
    // Puts in as many of each as possible, or one.
    void SetMaxAllSelectCount() { SetAllCounts(true); }
    void ResetAllSelectCount() { SetAllCounts(false); }
    // The player has chosen one item's count. If it isn't the maximum, the switch for the maximum of all goes off.
    void OnCountChosen(const CDExchangeItemData& entry);

    void OnAwakeUI() override;
    void OnShowBefore() override;
    void OnHideBefore() override;
    void OnHideAfter() override;

    // Set by the layout.
    float exchangeLoadingTime = 2;  // in seconds
    Ref<VtUILayoutScrollView> ExchangeItemLayoutScroll, RewardItemLayoutScroll;
    Ref<VtUISubState> LoadingSubState;
    Ref<ProgressBar> LoadingProgressBar;
    Ref<VtUISwipeToggle> SelectAllSwipeToggle;

protected:
    // Closes an open question.
    void OnPause(bool paused) override;

private:
    class Working;

    void UpdateExchangeItemLayout(bool keepPosition);
    void SetAllCounts(bool isMost);
    void Exchange();
    Routine _ExchangeLoading(RewardFlight wait, UserMoney gained, bool isPartMailed);

    Ref<VtUIMessageBox> msgBox;
};
