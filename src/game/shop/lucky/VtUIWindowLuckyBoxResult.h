// Shows the prizes of VtLuckyBoxMgr's last draw or exchange, and the mileage points that the player has earned.
#pragma once

#include "game/shop/lucky/LuckyBoxSound.h"
#include "ui/window/VtUIWindow.h"

class VtUILayoutLBResult;

class VtUIWindowLuckyBoxResult final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowLuckyBoxResult)

public:
    void OnShowAfter() override;
    void OnShowActionFinish() override;
    void OnHideAfter() override;

    void OnButton_Confirm();
    void OnButton_Share();
    void StopSoundAll();

    Ref<Node> m_LBResultOneRootObj, m_LBResultTenRootObj;
    Ref<VtUILayoutLBResult> m_LBResultOne;
    List<Ref<VtUILayoutLBResult>> m_LBResultTen;
    List<LuckyBoxSound> m_LuckyBoxSounds;  // one for each grade of prize; the best prize decides which is played

private:
    void ShowPrizes();
    void ClearPrizes();
    Routine _PlaySound(size_t grade);
};
