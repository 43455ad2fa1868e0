// A cell for one day of the weekly login bonus. The other login bonuses use the derived classes.
#pragma once

#include "game/quest/bonus/CDLoginBonusRewardInfo.h"
#include "ui/layout/VtUILayoutDrawItem.h"

class Label;
class VtUIRewardInfoSetter;
class VtUISubState;

class VtUILayoutLoginBonusSlot : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutLoginBonusSlot)

public:
    struct RewardSlotData : VtUILayoutItem::DrawData {
        RewardSlotData(const CDLoginBonusRewardInfo& reward, bool isReceived)
            : reward(reward), isReceived(isReceived) {}

        CDLoginBonusRewardInfo reward;
        bool isReceived;
    };

    void SetData(const RewardSlotData& data);
    // Plays the effect of receiving the day's reward.
    void Receive();
    // Clears the icon, which may hold the model of a piece of furniture.
    void Clear();

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;

    // Set by the layout.
    Ref<VtUIRewardInfoSetter> ItemIcon;
    Ref<Label> DayLabel;
    Ref<VtUISubState> SubState;

protected:
    virtual std::string GetDayText(int32_t day) const;  // `day` counts from 1
};

class VtUILayoutLoginBonusMonthlySlot final : public VtUILayoutLoginBonusSlot {
    CLASS_TYPE(VtUILayoutLoginBonusMonthlySlot)
};

// Shows only the day's number: "3" instead of "Day 3".
class VtUILayoutLoginBonusRetentionSlot final : public VtUILayoutLoginBonusSlot {
    CLASS_TYPE(VtUILayoutLoginBonusRetentionSlot)

protected:
    std::string GetDayText(int32_t day) const override { return std::to_string(day); }
};
