// The bar under the field while goods are bought by placing them: their price, and a slider that adds copies to the
// field or takes them back. VtUIWindowShopEditCircle begins and ends that mode.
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
    // Puts the first copies on the edit mode's field. False, with a message that says why, if the home can take none.
    bool SetShopEditBottom(Row<DBC_ShopGoods> goods, bool isFirstSetting);

    void OnShowAfter() override;
    void OnUpdateUI() override;
    void OnButton_AddCount();
    void OnButton_MinusCount();
    void OnChange_Slider();

    // Begins to place the same goods again, if the player may have one more and can pay for it. Otherwise, a call with
    // isAfterBuy closes the shop. A message then says why, unless only money is lacking.
    static bool CheckContinueShopEditBuy(int32_t goodsId, bool isAfterBuy);

    // Set by the layout.
    Ref<VtUIShopSlotInfo> m_ShopSlotInfo;
    Ref<VtUIItemIcon> m_ItemIcon;
    Ref<Slider> m_CountSlider;
    Ref<ContextHolder> m_Wallet;  // shows the money that would be left after the purchase
    Ref<Node> m_Hearts;
    Ref<Node> m_BadgePoints;  // shown in place of the hearts for goods that cost badges

private:
    int32_t StartCheckPrevHarvestInfo(int32_t maxCount, bool isFirstSetting);
    // Adds a copy to the field. True if it stands on the wanted tile.
    bool AddAttachObject(bool isStart, std::optional<TileCoord> wanted);
    // Adds or removes copies until there are `wanted` of them, or no space is left.
    void SetBuyCount(int32_t wanted);
    void UpdateShopInfo();

    Row<DBC_ShopGoods> m_ShopGoodsData = nullptr;
};
