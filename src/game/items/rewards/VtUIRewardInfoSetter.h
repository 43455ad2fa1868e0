// Shows one reward of any kind: its icon with the amount, and perhaps an effect around it. Layouts take it from
// Item/Reward. A window that has a row of these fills it with ShowRewards; a list has them in cells
// (VtUILayoutRewardSlot).
#pragma once

#include "engine/base/Containers.h"
#include "game/items/slots/VtUIItemIcon.h"

class Label;
struct Reward;
struct RewardActionInfo;

class VtUIRewardInfoSetter final : public VtUIItemIcon {
    CLASS_TYPE(VtUIRewardInfoSetter)

public:
    // Money and experience are shown times the rate. Furniture and pets are cut off at the rectangle, if one is given.
    void SetReward(const Reward& reward, UIRect* clippingRect = nullptr, int32_t rate = 1);
    // Shows a picture in place of a reward that is still to be drawn from several.
    void SetSurprise(const std::string& iconName);
    // Shows nothing, until the next reward.
    void Clear();
    void SetActive(bool active);
    void SetAmount(int64_t amount, int32_t rate = 1);
    void SetActive_EffectGroup(bool active);

    // Set by the layout; each may be missing.
    Ref<Label> m_AmountLabel;
    Ref<Node> m_EffectGroup;
    Ref<Label> m_EffectLabel;  // the part that buffs add; the amount then leaves it out
    Ref<Node> m_Affection;     // marks a villager's affection

    int32_t itemId = 0;  // 0 for other rewards
    bool hasReward = false;
};

// Fills a row in the order of the rewards, and clears the rest of it. Returns the rewards, ready to fly from the row.
std::vector<RewardActionInfo> ShowRewards(const List<Ref<VtUIRewardInfoSetter>>& row, const List<Reward>& rewards,
                                          UIRect* clippingRect = nullptr, int32_t rate = 1);
