// A reward's icon with its amount and an effect around it.
#pragma once

#include "game/items/slots/VtUIItemIcon.h"

class Label;

class VtUIRewardInfoSetter final : public VtUIItemIcon {
    CLASS_TYPE(VtUIRewardInfoSetter)

public:
    void SetActive(bool active);
    void SetAmount(int32_t amount, int32_t rate = 1);
    void SetActive_EffectGroup(bool active);

    // Set by the layout; each may be missing.
    Ref<Label> m_AmountLabel;
    Ref<Node> m_EffectGroup;

    // Kept for the owner.
    int32_t itemId = 0;
    bool hasReward = false;
};
