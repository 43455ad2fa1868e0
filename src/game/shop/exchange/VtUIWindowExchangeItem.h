// The window of the exchange machine. It lists the items to exchange, and the expected rewards. After the server's
// reply, the window shows a progress bar, and then opens VtUIWindowExchangeResult.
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
    // Shows a progress bar, and then the result. Meanwhile, `wait` freezes the numbers in the HUD.
    void ShowExchangeLoading(RewardFlight wait, UserMoney gained, bool isPartMailed);

    void OnButton_SelectItem();
    void OnButton_ExchangeItem();
    // These set the count of every item to the maximum, or to one.
    void SetMaxAllSelectCount() { SetAllCounts(true); }
    void ResetAllSelectCount() { SetAllCounts(false); }
    // Called when the player has chosen an item's count. A count below the maximum switches SelectAllSwipeToggle off.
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
    // Closes the message box that asks for confirmation, if it is open.
    void OnPause(bool paused) override;

private:
    class Working;

    void UpdateExchangeItemLayout(bool keepPosition);
    void SetAllCounts(bool isMost);
    void Exchange();
    Routine _ExchangeLoading(RewardFlight wait, UserMoney gained, bool isPartMailed);

    Ref<VtUIMessageBox> msgBox;
};
