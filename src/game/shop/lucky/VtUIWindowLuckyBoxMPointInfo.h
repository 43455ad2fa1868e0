// The goods of a lucky box with their prices in mileage points. A tap on an item opens VtUIWindowLuckyBoxMPointChange.
#pragma once

#include "game/shop/lucky/VtLuckyBoxData.h"
#include "ui/window/VtUIWindow.h"

class Label;
class VtUILayoutScrollView;

class VtUIWindowLuckyBoxMPointInfo final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowLuckyBoxMPointInfo)

public:
    void ShowMPointInfo(LuckyBoxPtr box);
    const LuckyBoxPtr& luckyBoxData() const { return m_luckyBoxData; }

    void OnShowAfter() override;
    void OnHideAfter() override;

    Ref<VtUILayoutScrollView> m_itemScrollView;
    Ref<Label> m_luckyBoxNameLabel, m_userMPointLabel;

private:
    LuckyBoxPtr m_luckyBoxData;
};
