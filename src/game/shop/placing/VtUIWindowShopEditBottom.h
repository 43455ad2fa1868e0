// The bar at the bottom of the screen while the player buys goods by placing them on the field. It shows the price, and
// a slider for the number of copies. VtUIWindowShopEditCircle begins and ends the placing.
#pragma once

#include "data/store/Row.h"
#include "game/field/grid/TileCoord.h"
#include "ui/window/VtUIWindow.h"

class Slider;
class VtUIItemIcon;
class VtUIShopSlotInfo;
struct DBC_ShopGoods;

class VtUIWindowShopEditBottom final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowShopEditBottom)

public:
    // Places the first copies of the goods in the home. If the home can't take any, shows why and returns false.
    bool SetShopEditBottom(Row<DBC_ShopGoods> goods, bool isFirstSetting);

    void OnShowAfter() override;
    void OnUpdateUI() override;
    void OnButton_AddCount();
    void OnButton_MinusCount();
    void OnChange_Slider();

    // If the player can buy these goods once more, shows another copy to place and returns true. If not, returns false,
    // and also closes the shop if isAfterBuy is true.
    static bool CheckContinueShopEditBuy(int32_t goodsId, bool isAfterBuy);

    // Set by the layout.
    Ref<VtUIShopSlotInfo> m_ShopSlotInfo;
    Ref<VtUIItemIcon> m_ItemIcon;
    Ref<Slider> m_CountSlider;
    Ref<ContextHolder> m_Wallet;  // shows the money that would be left after the purchase
    Ref<Node> m_Hearts;
    Ref<Node> m_BadgePoints;  // shown instead of m_Hearts if the goods cost badges

private:
    int32_t StartCheckPrevHarvestInfo(int32_t maxCount, bool isFirstSetting);
    // Adds a copy of the goods to the field. Returns true if the copy stands on the wanted tile.
    bool AddAttachObject(bool isStart, std::optional<TileCoord> wanted);
    // Adds or removes copies of the goods until `wanted` copies are on the field, or no space is left.
    void SetBuyCount(int32_t wanted);
    void UpdateShopInfo();

    Row<DBC_ShopGoods> m_ShopGoodsData = nullptr;
};
