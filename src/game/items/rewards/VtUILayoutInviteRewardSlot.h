// A reward for inviting a certain number of friends. m_DoneMark shows that the player has invited enough friends.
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

    // Set by the layout. If the reward has a picture, m_ImageLoader shows the picture, and m_ItemIcon is empty.
    Ref<VtUIUrlImageLoader> m_ImageLoader;
    Ref<VtUIItemIcon> m_ItemIcon;
    Ref<Label> m_RewardCountLabel, m_InviteCountLabel;
    Ref<Node> m_DoneMark;
};
