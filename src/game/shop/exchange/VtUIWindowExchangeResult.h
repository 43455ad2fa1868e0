// Shows what has come out of the exchange machine. After an animation, the player can take the rewards. The player's
// data has had them since the server's answer, but the HUD's numbers only rise when the icons land there.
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
    Ref<Node> m_normal, m_rare;  // the stamp that is shown: m_rare if a lucky extra came out
    Ref<VtUIButton> m_btnExchange;
    Ref<VtUILayoutScrollView> m_layoutScrollView;

private:
    Routine _WaitStampEffect();

    RewardFlight gains;
    bool isPartMailed = false;
};
