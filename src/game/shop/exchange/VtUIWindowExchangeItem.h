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
    // Shows the machine at work, and then the result. Until then, `wait` keeps the HUD's numbers as they are.
    void ShowExchangeLoading(RewardFlight wait, UserMoney gained, bool isPartMailed);

    void OnButton_SelectItem();
    void OnButton_ExchangeItem();
    // These set the count of every item to the maximum, or to one.
    void SetMaxAllSelectCount() { SetAllCounts(true); }
    void ResetAllSelectCount() { SetAllCounts(false); }
    // Called when the player has chosen an item's count. If that isn't the maximum, this turns off the switch that sets
    // all counts to their maximum.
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
