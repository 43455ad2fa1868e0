// Shows the icon and the amount of one reward of any kind. In layouts this is the part Item/Reward. ShowRewards fills a
// row of these parts.
#pragma once

#include "engine/base/Containers.h"
#include "game/items/slots/VtUIItemIcon.h"

class Label;
struct Reward;
struct RewardActionInfo;

class VtUIRewardInfoSetter final : public VtUIItemIcon {
    CLASS_TYPE(VtUIRewardInfoSetter)

public:
    // Shows a reward. `rate` multiplies money and experience. `clippingRect` clips furniture and pets.
    void SetReward(const Reward& reward, UIRect* clippingRect = nullptr, int32_t rate = 1);
    // Shows a picture in place of a reward that will be chosen at random later.
    void SetSurprise(const std::string& iconName);
    // Removes the reward from the display.
    void Clear();
    void SetActive(bool active);
    void SetAmount(int64_t amount, int32_t rate = 1);
    void SetActive_EffectGroup(bool active);

    // Set by the layout; each may be missing.
    Ref<Label> m_AmountLabel;
    Ref<Node> m_EffectGroup;
    Ref<Label> m_EffectLabel;  // the bonus from buffs; without this label, m_AmountLabel includes the bonus
    Ref<Node> m_Affection;     // shown only if the reward is a villager's affection

    int32_t itemId = 0;  // 0 if the reward is not an item
    bool hasReward = false;
};

// Shows the rewards in a row of widgets, and clears the widgets that are left over. Returns the rewards for a
// RewardFlight that starts at these widgets.
std::vector<RewardActionInfo> ShowRewards(const List<Ref<VtUIRewardInfoSetter>>& row, const List<Reward>& rewards,
                                          UIRect* clippingRect = nullptr, int32_t rate = 1);
