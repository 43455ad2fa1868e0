// A list's cell with one reward (VtUIRewardInfoSetter). Outside a list, SetData fills it.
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
        Ref<UIRect> m_rect;        // clips furniture and pets; if null, the list does
        bool isDailyShow = false;  // shows returning players their higher money and experience
    };

    void SetData(const ItemSlotData* data);

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;

    // Set by the layout.
    Ref<VtUIRewardInfoSetter> ItemIcon;
};
