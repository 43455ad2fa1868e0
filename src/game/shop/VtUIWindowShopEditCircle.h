// The ring of buttons around goods that are bought by placing them.
#pragma once

#include "data/Row.h"
#include "ui/window/VtUIWindow.h"

struct DBC_ShopGoods;
enum class Goods_BuyPlaceType : int32_t;

class VtUIWindowShopEditCircle final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowShopEditCircle)

public:
    // Begins to place the goods.
    void ShowCircleUI(Row<DBC_ShopGoods> goods, Goods_BuyPlaceType buyPlace, bool isFirstSetting = true);

    bool IsShopEdit = false;  // goods are being placed
};
