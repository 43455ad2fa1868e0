// Shows the rewards from the exchange machine. The player's data already includes them. When the window closes, reward
// icons fly to the HUD, and the numbers there rise.
#pragma once

#include "game/hud/RewardFlight.h"
#include "ui/window/VtUIWindow.h"

class VtUIButton;
class VtUILayoutScrollView;

class VtUIWindowExchangeResult final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowExchangeResult)

public:
    // `gained` is the money received from the exchange, before the fee is deducted.
    void ShowResult(const UserMoney& gained, bool isPartMailed);
    void OnButton_GetReward();

    void OnShowBefore() override;
    void OnShowActionFinish() override;
    void OnHideBefore() override;
    void OnHideActionStart() override;
    void OnHideAfter() override;

    // Set by the layout.
    Ref<Node> m_normal, m_rare;  // two stamps; m_rare is shown if there is a rare reward, otherwise m_normal
    Ref<VtUIButton> m_btnExchange;
    Ref<VtUILayoutScrollView> m_layoutScrollView;

private:
    Routine _WaitStampEffect();

    RewardFlight gains;
    bool isPartMailed = false;
};
