// This window shows a reward that the player has just received. The reward is in the mailbox.
#pragma once

#include "engine/scene/Callback.h"
#include "game/quest/bonus/CDLoginBonusRewardResult.h"
#include "ui/window/VtUIWindow.h"

class Label;
class VtUIRewardInfoSetter;

class VtUIWindowLoginBonusResult final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowLoginBonusResult)

public:
    static VtUIWindowLoginBonusResult* Find();

    // Sets the reward, but doesn't open the window. `onHide` is called once, when the player closes the window.
    void SetReward(const CDLoginBonusRewardResult& result, Callback<> onHide = {});
    void OnShowBefore() override;
    void OnHideBefore() override;
    void OnHideAfter() override;
    void OnButton_ShowItemNamePopup();

    // Set by the layout.
    Ref<VtUIRewardInfoSetter> ItemIcon;
    Ref<Label> m_DayLabel, m_MessageLabel;
    Ref<Node> m_ToolTipStringTrans;  // the arrow of the reward's tooltip points at this node

private:
    std::optional<CDLoginBonusRewardResult> m_info;
    Callback<> _OnHideBeforeCallback;
};
