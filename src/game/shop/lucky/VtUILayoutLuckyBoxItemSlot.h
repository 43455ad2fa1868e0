// A cell that shows one prize of a lucky box. Two subclasses add the prize's chance or its price in mileage points.
#pragma once

#include "game/shop/lucky/VtLuckyBoxData.h"
#include "ui/layout/VtUILayoutDrawItem.h"

class Label;
class UIRect;
class VtUILayoutLBResult;
class VtUILayoutScrollView;
struct DBC_LBGoods;

class VtUILayoutLuckyBoxItemSlot : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutLuckyBoxItemSlot)

public:
    struct ItemSlotData : VtUILayoutItem::DrawData {
        Row<DBC_LBGoods> m_dbcLBGoods = nullptr;
        LuckyBoxPtr m_luckyBoxData;
        int32_t m_nTotalRate = 0;  // the sum of the weights of all goods in the box
    };

    // Fills a list of such cells with a box's goods. If the box is null, clears the list.
    static void ShowGoods(VtUILayoutScrollView* view, const LuckyBoxPtr& box);

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;
    void OnClick() override;  // tapping the cell works like tapping the prize's icon

    // Set by the layout.
    Ref<VtUILayoutLBResult> m_LBResult;
    Ref<Node> m_LimitRootObj;  // the sold-out mark
    Ref<Label> m_NameLabel;

protected:
    virtual void ShowPrize();
    virtual void Draw(const ItemSlotData& data, UIRect* clippingRect);
};

class VtUILayoutLuckyBoxRateSlot final : public VtUILayoutLuckyBoxItemSlot {
    CLASS_TYPE(VtUILayoutLuckyBoxRateSlot)

public:
    // A chance in percent, with up to four decimals: 33.3333%.
    static std::string GetRateText(int32_t rate, int32_t totalRate);

    Ref<Label> m_labelRate;

private:
    void Draw(const ItemSlotData& data, UIRect* clippingRect) override;
};

class VtUILayoutLuckyBoxMPointItemSlot final : public VtUILayoutLuckyBoxItemSlot {
    CLASS_TYPE(VtUILayoutLuckyBoxMPointItemSlot)

private:
    void ShowPrize() override;
    void Draw(const ItemSlotData& data, UIRect* clippingRect) override;
};
