// A ring that shows the chance for one of an expedition's boxes.
#pragma once

#include "engine/scene/Component.h"

class Sprite;

class VtUIExploreRewardSlot final : public Component {
    CLASS_TYPE(VtUIExploreRewardSlot)

public:
    // Blue for 100 %, green from 50 %, red below that, and none for 0.
    void SetPercent(int32_t percent);

    // Set by the layout. The last covers what the chance leaves of the ring.
    Ref<Node> m_blueRing, m_greenRing, m_redRing;
    Ref<Sprite> m_filledRing;
};
