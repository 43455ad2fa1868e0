// The ring of buttons around goods that the player buys by placing them on the field.
#pragma once

#include "data/store/Row.h"
#include "ui/window/VtUIWindow.h"

class Button;
struct DBC_ShopGoods;
enum class Goods_BuyPlaceType : int32_t;

class VtUIWindowShopEditCircle final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowShopEditCircle)

public:
    // Begins to place the goods. isFirstSetting is false when the placing goes on after a purchase.
    void ShowCircleUI(Row<DBC_ShopGoods> goods, Goods_BuyPlaceType buyPlace, bool isFirstSetting = true);

    void OnShowBefore() override;
    void OnShowAfter() override;
    void OnUpdateUI() override;
    void OnButton_ShowItemInfo();
    void OnButton_Flip();
    // Ends the placing without buying, and closes the UI mode Shop_Edit.
    void OnButton_Cancel();
    // Buys all copies if the player can pay for them. A price in gems has to be confirmed first.
    void OnButton_Purchase();
    void OnPurchaseProcess();
    // Removes the unpaid copies from the field, and ends the placing. The UI mode Shop_Edit stays open.
    void HideCircleUI();
    // Does the same as HideCircleUI, and shows the characters again.
    void EndPlacing();
    void OnHideAfter() override;

    bool IsShopEdit = false;  // goods are being placed
    Row<DBC_ShopGoods> ShopGoodsData = nullptr;
    Goods_BuyPlaceType BuyPlaceType{};

    // Set by the layout.
    Ref<Node> Ring;
    Ref<Button> FlipButton, InfoButton, ConfirmButton, CancelButton;

private:
    void Follow();
};
