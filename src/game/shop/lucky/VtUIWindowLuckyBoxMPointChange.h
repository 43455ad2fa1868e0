// Asks whether to exchange mileage points for a prize of the box that VtUIWindowLuckyBoxMPointInfo shows.
#pragma once

#include "data/store/Row.h"
#include "ui/window/VtUIWindow.h"

class Label;
class VtUILayoutLBResult;
struct DBC_LBGoods;

class VtUIWindowLuckyBoxMPointChange final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowLuckyBoxMPointChange)

public:
    // Opens the popup for a prize. Does nothing if `goods` is null, if its item is unknown, or if the price is 0.
    void ShowMPointChange(Row<DBC_LBGoods> goods, int32_t mPoint);

    void OnShowAfter() override;
    void OnHideAfter() override;
    void OnButton_Change();

    Ref<VtUILayoutLBResult> m_LBResult;
    Ref<Label> m_userMPointLabel;  // shows the price, despite its name
    Ref<Label> m_itemNameLabel, m_itemChangeDescLabel;

private:
    Row<DBC_LBGoods> m_dbcGoods = nullptr;
    int32_t m_MPoint = 0;
};
