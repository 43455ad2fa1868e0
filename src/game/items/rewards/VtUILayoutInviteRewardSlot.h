// The reward for a number of invited friends, with a mark once the player has invited that many.
#pragma once

#include "ui/layout/VtUILayoutDrawItem.h"

class Label;
class VtUIItemIcon;
class VtUIUrlImageLoader;
struct PromotionReward;

class VtUILayoutInviteRewardSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutInviteRewardSlot)

public:
    struct InviteRewardData : VtUILayoutItem::DrawData {
        Box<PromotionReward> promotionReward;
        int32_t CurrentInviteCount = 0;
    };

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;

    // Set by the layout. A reward with a picture of its own shows that instead of the icon.
    Ref<VtUIUrlImageLoader> m_ImageLoader;
    Ref<VtUIItemIcon> m_ItemIcon;
    Ref<Label> m_RewardCountLabel, m_InviteCountLabel;
    Ref<Node> m_DoneMark;
};
