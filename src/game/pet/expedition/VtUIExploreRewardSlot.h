// A ring that shows the chance of getting one of an expedition's reward boxes.
#pragma once

#include "engine/scene/Component.h"

class Sprite;

class VtUIExploreRewardSlot final : public Component {
    CLASS_TYPE(VtUIExploreRewardSlot)

public:
    // Blue for 100 %, green from 50 %, red below that, and none for 0.
    void SetPercent(int32_t percent);

    // Set by the layout. For a chance of 70 %, m_filledRing covers 30 % of the coloured ring.
    Ref<Node> m_blueRing, m_greenRing, m_redRing;
    Ref<Sprite> m_filledRing;
};
