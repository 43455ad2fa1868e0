// A day of a login bonus. Layouts take it from Bonus/Day: as a list's cell, or by itself, filled with SetData.
#pragma once

#include "game/quest/bonus/CDLoginBonusRewardInfo.h"
#include "ui/layout/VtUILayoutDrawItem.h"

class Label;
class VtUIRewardInfoSetter;
class VtUISubState;

class VtUILayoutLoginBonusSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutLoginBonusSlot)

public:
    struct RewardSlotData : VtUILayoutItem::DrawData {
        RewardSlotData(const CDLoginBonusRewardInfo& reward, bool isReceived)
            : reward(reward), isReceived(isReceived) {}

        CDLoginBonusRewardInfo reward;
        bool isReceived;
    };

    void SetData(const RewardSlotData& data);
    // Plays the effect of receiving it.
    void Receive();
    // Removes the model of a piece of furniture.
    void Clear();

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;

    // Set by the layout.
    Ref<VtUIRewardInfoSetter> ItemIcon;
    Ref<Label> DayLabel;
    Ref<VtUISubState> SubState;
};
