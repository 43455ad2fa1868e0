// The HUD's buttons for the popup promotions and for the welcome event.
#pragma once

#include "engine/scene/Component.h"

class Label;

// The button for the list of promotions. Hidden if there are no promotions.
class VtCashPromotionBtnCtrl final : public Component {
    CLASS_TYPE(VtCashPromotionBtnCtrl)

public:
    Ref<Node> m_Button;
    Ref<Node> m_CountBadge;
    Ref<Node> m_Caption;  // shown in place of m_RemainTime if no promotion has an end date
    Ref<Label> m_CountLabel, m_RemainTime;

    void SetPromotionCount(int32_t count);
    void OnClick_FirstBuyPromotion();

private:
    void OnEnabled() override;
    void OnFrame() override;
    void SetActiveButton(bool isActivated);

    bool m_isActivated = false;
};

class VtWelcomeEventPromotionBtnCtrl final : public Component {
    CLASS_TYPE(VtWelcomeEventPromotionBtnCtrl)

public:
    void OnClick_WelcomePromotion();
};
