// The base class for the windows of the three login bonuses. Each window lists the days and opens a second window
// with today's reward.
#pragma once

#include "game/quest/bonus/CDLoginBonusRewardResult.h"
#include "game/quest/bonus/VtUILayoutLoginBonusSlot.h"
#include "ui/window/VtUIWindow.h"

class VtUIButton;
class VtUILayoutScrollView;

class VtUIWindowLoginBonus : public VtUIWindow {
    CLASS_TYPE(VtUIWindowLoginBonus)

public:
    void OnShowBefore() override;
    void OnShowActionFinish() override;
    void OnHideAfter() override;

    // Set by the layout: either a list for the days, or a fixed slot for each day.
    Ref<VtUILayoutScrollView> RewardScrollView;
    List<Ref<VtUILayoutLoginBonusSlot>> m_DailyRewardList;
    Ref<VtUIButton> CloseButton;
    float m_SubstateSettingTime = 1;  // seconds until an animation marks today's reward
    float m_EffectWaitTime = 1.5;     // seconds that the animation for today's reward takes

protected:
    using Slot = VtUILayoutLoginBonusSlot;

    // Marks the days up to lastDay as received. If `result` is set, an animation marks lastDay a little later.
    void ShowDays(const List<CDLoginBonusRewardInfo>& days, int32_t lastDay,
                  const std::optional<CDLoginBonusRewardResult>& result);
    // Called when the player has closed the result.
    virtual void OnResultClosed() {}

private:
    Slot* FindSlotOfToday() const;
    Routine _ShowResultEffect();

    std::vector<std::shared_ptr<Slot::RewardSlotData>> shownDays;
    std::shared_ptr<Slot::RewardSlotData> today;  // today's entry in shownDays, or null
    std::optional<CDLoginBonusRewardResult> todaysResult;
};
