// The welcome event's window, with a row for each day.
#pragma once

#include "engine/base/Date.h"
#include "game/shop/promotion/CDWelcomeEventPromotion.h"
#include "ui/layout/VtUILayoutDrawItem.h"
#include "ui/window/VtUIWindow.h"

class Label;
class UIRect;
class VtUIItemIcon;
class VtUILayoutScrollView;

namespace VtRequest {

// Claims today's reward. The request doesn't name the reward, because the server knows the day.
Routine _GetWelcomeEventPromotion_EachReward();

}  // namespace VtRequest

class VtUIWindowWelcomeEventPromotion final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowWelcomeEventPromotion)

public:
    Ref<VtUILayoutScrollView> PromotionScrollView;
    Ref<UIRect> scrollRect;
    Ref<Label> m_RemainTime;

    static void OpenWelcomePromotion();
    void OnShowAfter() override;
    void OnUpdateUI() override;
    void OnHideAfter() override;

    // Works out what can be claimed, and rebuilds the rows.
    void Refresh();
    void OnClickStepRewardComplete();
    // Redraws the row of a step that has just been claimed.
    void EventExecuteSlotStateChange(const std::string& condi);

private:
    void UpdateLayoutScroll(const CDWelcomeEventPromotion& event);

    Date ExpireTime;
    bool isRunning = false;  // the event hasn't ended yet
};

class VtUILayoutWelcomeEventPromotionSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutWelcomeEventPromotionSlot)

public:
    struct ItemSlotData : VtUILayoutItem::DrawData {
        CDWelcomeEventPromotion::Step PtomotionData;
        Ref<UIRect> FirstRect;  // clips the rewards
    };

    int32_t MaxSlotCount = 3;
    Ref<Label> Label_Day_Title;
    Ref<Node> Reward_Clear, Btn_Reward;
    List<Ref<VtUIItemIcon>> ItemSlot;  // this list and Reward_Amount have one entry for each reward
    List<Ref<Label>> Reward_Amount;
    int32_t condition = -1;  // this row's day; 0 is the first day

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void UpdateLayout();
    void OnClick_GetReward();
};
