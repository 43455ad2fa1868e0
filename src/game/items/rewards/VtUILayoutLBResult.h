// One prize of a lucky box, with its amount. Rare prizes glow. In layouts, this is the part Item/Prize.
#pragma once

#include "data/store/Row.h"
#include "game/items/slots/VtUIItemAmount.h"

class UIRect;
class VtUIItemIcon;
struct DBC_LBGoods;
struct Reward;

class VtUILayoutLBResult final : public VtUIItemAmount {
    CLASS_TYPE(VtUILayoutLBResult)

public:
    void SetLBResult(Row<DBC_LBGoods> goods, UIRect* clippingRect, bool isSoldOut = false);
    // Shows a prize with its price in mileage points.
    void SetMPointLBResult(Row<DBC_LBGoods> goods, int32_t mPoint, UIRect* clippingRect);
    // Shows a reward that the server has given. Taps on it do nothing.
    void SetGivenReward(const Reward* reward, UIRect* clippingRect, bool isSoldOut = false);
    void DespawnObject();

    // Opens the item information window. For money, only shows the name.
    void OnButton_ShowResultInfo();
    void OnButton_ShowItemName();
    void OnButton_ShowMPointChangePopup();

    // Set by the layout.
    Ref<Node> m_ItemRootObj, m_RareEffect, m_SuperRareEffect;
    Ref<VtUIItemIcon> m_item;

private:
    bool SetGoods(Row<DBC_LBGoods> goods, UIRect* clippingRect, bool isSoldOut);
    void ShowPrize(int32_t itemId);

    Row<DBC_LBGoods> m_dbcGoods = nullptr;
    Ref<UIRect> m_ParentClippingRc;
    bool m_bSoldOut = false;
    int32_t m_MPoint = 0;
};
