/*
 * Turns a chance in percent into at most one coloured ring and a cover over the rest.
 */
#include "game/pet/expedition/VtUIExploreRewardSlot.h"

#include "engine/asset/Fields.h"
#include "engine/ui/Sprite.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUIExploreRewardSlot, Component, FIELD(m_blueRing), FIELD(m_greenRing), FIELD(m_redRing), FIELD(m_filledRing))

void VtUIExploreRewardSlot::SetPercent(int32_t percent) {
    VtUtil::SetActive(m_blueRing.Get(), percent == 100);
    VtUtil::SetActive(m_greenRing.Get(), percent >= 50 && percent != 100);
    VtUtil::SetActive(m_redRing.Get(), percent > 0 && percent < 50);
    // The cast avoids integer division: 45 gives 0.55, not 1.
    if (m_filledRing) m_filledRing->SetFillAmount(1 - float(percent) / 100);
}
