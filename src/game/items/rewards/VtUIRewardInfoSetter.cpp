#include "game/items/rewards/VtUIRewardInfoSetter.h"

#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUIRewardInfoSetter, VtUIItemIcon, FIELD(m_AmountLabel), FIELD(m_EffectGroup))

void VtUIRewardInfoSetter::SetActive(bool active) { GetNode().SetActive(active); }

void VtUIRewardInfoSetter::SetAmount(int32_t amount, int32_t rate) {
    VtUtil::SetLabelText(m_AmountLabel.Get(), std::to_string(int64_t(amount) * rate));
}

void VtUIRewardInfoSetter::SetActive_EffectGroup(bool active) { VtUtil::SetActive(m_EffectGroup.Get(), active); }
