// A list cell that shows one reward in a VtUIRewardInfoSetter. To use the cell outside a list, call SetData.
#pragma once

#include "generated/net/reward.h"
#include "ui/layout/VtUILayoutDrawItem.h"

class UIRect;
class VtUIRewardInfoSetter;

class VtUILayoutRewardSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutRewardSlot)

public:
    struct ItemSlotData : VtUILayoutItem::DrawData {
        ItemSlotData() = default;
        explicit ItemSlotData(const Reward& reward, bool isDailyShow = false)
            : reward(reward), isDailyShow(isDailyShow) {}

        Reward reward;
        Ref<UIRect> m_rect;        // clips furniture and pets to this area; if null, to the list's area
        bool isDailyShow = false;  // a reward for a daily mission; new and returning players get more
    };

    void SetData(const ItemSlotData* data);

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;

    // Set by the layout.
    Ref<VtUIRewardInfoSetter> ItemIcon;
};
