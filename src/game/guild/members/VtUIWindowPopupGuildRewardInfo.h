// Shows the rewards for check-ins on several days in a row, and the time until the next day begins.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"
#include "ui/window/VtUIWindow.h"

class Label;

struct CDGuildAttentionRewardInfo {
    int32_t RewardType;
    int32_t Condition;  // how many days in a row the player must check in
    int32_t Itemid, ItemCount;
};

class CDGuildAttentionReward final : public Context, public SharedContext<CDGuildAttentionReward> {
    CLASS_TYPE(CDGuildAttentionReward)

public:
    void SetAttentionReward();

    List<CDGuildAttentionRewardInfo> AttentionReward;  // in the order of the table
};

class VtUIWindowPopupGuildRewardInfo final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowPopupGuildRewardInfo)

public:
    void ShowRewardPopUp() { ShowWindow(); }
    void OnShowBefore() override;
    void OnUpdateUI() override;

    // Set by the layout. The first label of each list is for the first reward, and so on.
    List<Ref<Label>> m_RewardNames, m_RewardCounts, m_RewardConditions;
};
