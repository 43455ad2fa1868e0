// Exchanges mileage points for a prize.
#pragma once

#include "data/Row.h"
#include "ui/window/VtUIWindow.h"

struct DBC_LBGoods;

class VtUIWindowLuckyBoxMPointChange final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowLuckyBoxMPointChange)

public:
    void ShowMPointChange(Row<DBC_LBGoods> goods, int32_t mPoint);
};
