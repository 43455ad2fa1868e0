// A ring that shows the chance of getting one of an expedition's reward boxes.
#pragma once

#include "engine/scene/Component.h"

class Sprite;

class VtUIExploreRewardSlot final : public Component {
    CLASS_TYPE(VtUIExploreRewardSlot)

public:
    // Shows a blue ring for 100 %, a green ring from 50 %, a red ring below 50 %, and no ring for 0 %.
    void SetPercent(int32_t percent);

    // Set by the layout. m_filledRing covers part of the coloured ring: if the chance of the reward is 70 %, it covers
    // 30 % of the ring.
    Ref<Node> m_blueRing, m_greenRing, m_redRing;
    Ref<Sprite> m_filledRing;
};
